/*
 * Enters the zone's popups into the popup config, pairing each key with its popup class and the
 * download package it belongs to, and then adds the zone's footer entry.
 */
#include "src/Systems/ChallengeZone/ChallengeZone.h"

#include "src/Common/DownloadTypes.h"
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
    // Shared by the entries below except "b_pick_prize", which names the package "b_system_common"
    // instead. A popup whose layout lies elsewhere needs its own package in the same way.
    const PopupPackage zone{DOWNLOAD_TYPE::SYSTEM, "b_zone"};
    popups().mergePopupConfig({
        {"b_zone", {popup<ActivityB_Zone_Dialog>, zone}},
        {"b_zone_confirm", {popup<ActivityB_Zone_Confirm_Pop>, zone}},
        {"b_zone_info", {popup<ActivityB_Zone_Info_Pop>, zone}},
        {"b_zone_rank", {popup<ActivityB_Zone_Rank_Dialog>, zone}},
        {"b_zone_season_result", {popup<ActivityB_Zone_Season_Result_Pop>, zone}},
        {"b_zone_end", {popup<ActivityB_Zone_End_Pop>, zone}},
        {"b_zone_prize", {popup<ActivityB_Zone_Prize_Pop>, zone}},
        {"b_pick_prize", {popup<ActivityB_Rank_Choose_Prize_Pop>, {DOWNLOAD_TYPE::SYSTEM, "b_system_common"}}},
    });
    addZoneFooterEntry();
}

}
