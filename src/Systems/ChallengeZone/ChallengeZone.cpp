#include "src/Systems/ChallengeZone/ChallengeZone.h"

#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Systems/ChallengeZone/ZoneConfirm.h"
#include "src/Systems/ChallengeZone/ZoneDialog.h"
#include "src/Systems/ChallengeZone/ZoneFooterIcon.h"
#include "src/Systems/ChallengeZone/ZoneRules.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadChallengeZone() {
    const PopupPackage zone{DOWNLOAD_TYPE::SYSTEM, "b_zone"};
    popups().mergePopupConfig({
        {"b_zone", {popup<ZoneDialog>, zone}},
        {"b_zone_confirm", {popup<ZoneConfirm>, zone}},
        {"b_zone_info", {popup<ZoneRules>, zone}},
    });
    popups().addAbsentPopups({"b_zone_end", "b_zone_prize", "b_zone_rank", "b_zone_season_result"});
    addZoneFooterEntry();
}

}
