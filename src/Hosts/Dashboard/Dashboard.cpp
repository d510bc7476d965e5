#include "src/Hosts/Dashboard/Dashboard.h"

#include "src/Common/DownloadTypes.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Dashboard/DashboardDialog.h"
#include "src/Journey/FeatureSteps.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadDashboard() {
    const PopupPackage missions{DOWNLOAD_TYPE::MISSIONS, "razodod_uzederezu_v2"};
    popups().mergePopupConfig({{"dashboard", {popup<DashboardDialog>, missions}}});
    // As another feature does it: also while a collect has locked the close button.
    addJourneyStep("dashboard close", [](const StepWords&) {
        EventCenter::getInstance().pushEvent(EVENTNAMES::MISSION_PASS::HIDE_DIALOG);
        return std::string();
    });
}

}
