/*
 * Takes the player from a mission to the place where it can be fulfilled. The functions keep no
 * state: they ask the controllers for what is current and pass the request on to the one that owns
 * the dialog. Where a `from` value goes along, it names the place the player came from. Some
 * routes have a second choice when the first has nothing to offer, such as the stamp album for an
 * empty infinity machine.
 */
#include "src/Systems/Razodod/MissionGo.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/MansionQuestController.h"
#include "src/Absent/MansionTournamentController.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Absent/RewardsCenterController.h"
#include "src/Common/ChallengeTags.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/Rooms.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/Razodod/RazododTips.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

namespace ravo::missionGo {

void coinStore(std::string_view from) {
    StoreControl::getInstance().showStoreDialog(Value::map({{"is_coins", true}, {"from", from}}));
}

void stampAlbum() { AmazingStampController::getInstance().showStampsDialog(Value::map({{"from", "bc"}})); }

// A count of zero or less leads to the album instead. Without a current season the machine opens
// for season index 14.
void infinityMachine() {
    auto& stamps = AmazingStampController::getInstance();
    if (stamps.getInfinityMachineCount() <= 0) return stampAlbum();
    stamps.showInfinityMachineDialog(stamps.getSectionSeasonBySeasonIndex(stamps.getCurrentSeason().value_or(14)));
}

void scratchCards() {
    RewardsCenterController::getInstance().showRewardsCenterDialog(
        Value::map({{"pageIndex", 3}, {"from", "RazododUzederezu"}}));
}

void mansion() { MansionQuestController::getInstance().enterMansion(); }

void video() {
    // Asked once, so that the recorded message and the branch below agree even if a video arrives
    // or expires in between.
    const bool hasVideo = adControl().canShowAds(ADType::REWARDVIDEO);
    adControl().recordADBtnClick(Value::map(
        {{"pid", PID::razodod_uzederezu_ad_click}, {"msg", hasVideo ? "show_ad_success" : "show_ad_failed"}}));
    if (hasVideo)
        adControl().showAds(ADType::REWARDVIDEO, ADSource::BCMission);
    else
        razodod().showMissionRefreshDialog();
}

void videoFromMissionPass() {
    MissionPassNewController::getInstance().showRazododUzederezuDialog(
        Value::map({{"from", "mp"}, {"index", 5}, {"msg", "task_2014"}}));
}

void vault() { ZorlexVaultControl::getInstance().showZorlexDialog(); }

// The source names the mission by its full type: 2014 gives "task_2014". ARCHER and JOURNEY return
// before it is built and open without one.
void seasonalGame(std::string_view tag, int missionType) {
    if (tag == ACTIVITY_B::ARCHER || tag == ACTIVITY_B::JOURNEY) return challengeHub().showActivityDialog(tag);
    Value source = Value::map({{"from", "bc"}, {"msg", "task_" + std::to_string(missionType)}});
    if (tag == ACTIVITY_B::BLAST) {
        // The blast dialog belongs to the game's own controller; while there is none, the tap does
        // nothing.
        if (BActivityCtl* blast = challengeHub().game(tag)) blast->showBlastPickDialog(false, source, {});
        return;
    }
    if (tag == ACTIVITY_B::ROCKET) source.set("delay", 0);
    challengeHub().showActivityDialog(tag, source);
}

void unlockPremium() {
    // Recorded before the choice, so the tap counts whether it ends at the deal or at the store.
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::c_31006}, {"from", "btn_unlock"}, {"msg", "locked"}}));
    PromotionControl& promotion = PromotionControl::getInstance();
    if (promotion.isPromotion())
        promotion.showDealDialog(Value::map({{"from", "bc_2"}}));
    else
        coinStore("bc_2");
}

void preSale() {
    // Both the missions and the mission pass dialog are told to hide before the popup is
    // requested.
    leaveMissions();
    EventCenter::getInstance().pushEvent(EVENTNAMES::MISSION_PASS::HIDE_DIALOG);
    activityPopups().showActivityDialog("theme_pre_sale", 0, {}, false, Value::map({{"from", "bc"}}));
}

void leaveMissions() { EventCenter::getInstance().pushEvent(EVENTNAMES::MISSION_PASS::HIDE_MISSION); }

// The two mansion modes are ruled out first, whatever theme is current. A mission's theme then
// matches in its normal or its lounge form, and a current theme of 0 matches nothing.
bool isPlaying(int themeId) {
    if (MansionQuestController::getInstance().isInMansionTheme() ||
        MansionTournamentController::getInstance().isInMansionTournamentTheme())
        return false;
    const int played = RazododTips::getInstance().currentTheme();
    return played != 0 && (played == getNormalThemeId(themeId) || played == getLoungeThemeId(themeId));
}

}
