/*
 * Registers the rule and refresh popups by key, together with the package they belong to, then has
 * the reward track's popups registered as well.
 */
#include "src/Common/DownloadTypes.h"
#include "src/Systems/Razodod/Popups/BC_Main_Rule_Pop.h"
#include "src/Systems/Razodod/Popups/BC_Refresh_Mission_Pop.h"
#include "src/Systems/Razodod/RazododResources.h"
#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

// One call covers both groups, so the caller need not load the track's popups itself.
void loadRazododPopups() {
    const PopupPackage package{DOWNLOAD_TYPE::MISSIONS, std::string(RazododResources::kPackage)};
    popups().mergePopupConfig({{"razodod_uzederezu_info_pop", {popup<BC_Main_Rule_Pop>, package}},
                               {"razodod_uzederezu_mission_refresh", {popup<BC_Refresh_Mission_Pop>, package}}});
    loadRazododTrackPopups();
}

}
