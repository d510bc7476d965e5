/*
 * Registers the popup named "dashboard" and ties it to a package of the missions type, so that the
 * popup controller can open DashboardDialog.
 */
#include "src/Systems/Dashboard/Dashboard.h"

#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Systems/Dashboard/DashboardDialog.h"
#include "src/Systems/Razodod/RazododResources.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadDashboard() {
    const PopupPackage challenge{DOWNLOAD_TYPE::MISSIONS, std::string(RazododResources::kPackage)};
    popups().mergePopupConfig({{"dashboard", {popup<DashboardDialog>, challenge}}});
}

}
