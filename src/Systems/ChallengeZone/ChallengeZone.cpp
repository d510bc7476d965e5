#include "src/Systems/ChallengeZone/ChallengeZone.h"

#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Systems/ChallengePage/ChallengePage.h"
#include "src/Systems/ChallengeZone/LeagueDialog.h"
#include "src/Systems/ChallengeZone/PrizeChoice.h"
#include "src/Systems/ChallengeZone/SeasonPopups.h"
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
        {"b_zone_rank", {popup<LeagueDialog>, zone}},
        {"b_zone_season_result", {popup<SeasonResultPopup>, zone}},
        {"b_zone_end", {popup<SeasonEndPopup>, zone}},
        {"b_zone_prize", {popup<SeasonPrizePopup>, zone}},
        {"b_pick_prize", {popup<PrizeChoice>, {DOWNLOAD_TYPE::SYSTEM, "b_system_common"}}},
    });
    addZoneFooterEntry();
    loadChallengePage();
}

}
