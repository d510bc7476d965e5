// Of the module Festival: the offers that come back at every festival in a new skin.

#include "src/Absent/AmazingStampController.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

// ---- The lobby deal. One of its skins gives a lobby style away. ----

constexpr int kFreeStyleSkin = 2, kFreeStyleId = 22;

bool isFreeStyleSkin() { return activityCenter().getActivityTID("c_21101") == kFreeStyleSkin; }
// Owning style 22 counts only while skin 2 runs; under another skin the owner gets the usual
// button and popup.
bool hasFreeStyle() { return isFreeStyleSkin() && ZorlexVaultControl::getInstance().isGetFreeStyleID(kFreeStyleId); }

// Uses the same test as the tap, so more_styles appears exactly when the tap leads to
// showMoreStyles; both other texts go with the popup.
std::string lobbyDealButton() {
    if (!isFreeStyleSkin()) return cards::kGetCoins;
    return hasFreeStyle() ? "COMMON_BUTTON.more_styles" : "COMMON_BUTTON.get_now";
}

void showMoreStyles() {
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::c_21101_2_profile}, {"msg", "from_21101_2_to_profile"}}));
    ZorlexVaultControl::getInstance().showZorlexDialog(Value::map({{"second_tab_index", 2}}));
}

// ---- The free prizes ----

bool isFestivalOnePlusTwoOffered() {
    const auto& festival = activity<ActivityComponent_Festival>();
    // A purchase does not end the offer by itself: with a flag other than 0 the card stays until
    // the free prizes are collected.
    return festival.getOnePlusTwoFreeData()["purchase_flag"] == 0 || festival.isOnePlusTwoFreeUncollected();
}

bool isFestivalOnePlusOneOffered() {
    // All three conditions must hold, and the last is negated: once the novice end status is set,
    // the card goes away.
    return activity<ActivityComponent_Festival>().onePlusOneFreeAdCanShow() && cards::hasLevel(9) &&
           !AmazingStampController::getInstance().getNoviceEndStatus();
}

// ---- The endless offers ----

bool isStarMilestoneAhead() {
    const Value& record = activity<ActivityComponent_EndlessDeal>().getEndlessDealDeluxeData();
    // The milestones are the keys of the map, so each is turned from text into a number before
    // comparing. With 30 stars and keys 10 and 50 the result is true; with 50 stars it is false,
    // as reaching a milestone no longer counts as ahead. The result switches the card's button on
    // or off.
    for (const auto& milestone : record["star_prize_collected"].fields())
        if (record["current_star"].asNumber() < Value(milestone.key).asNumber()) return true;
    return false;
}

bool isFestivalTrainRunning() {
    const Value& rewards = activity<ActivityComponent_EndlessTrain>().getEndlessTrainData()["reward_info"];
    // A missing reward_info counts as running; only a list that is present and empty ends the
    // train.
    return !rewards || !rewards.empty();
}

void onFestivalTrainFinished() {
    // refreshLobby returns a function, which the second parentheses run at once. The store's item
    // list is told separately through the event.
    cards::refreshLobby("c_21099_finish")();
    activities::pushEvent(EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST);
}

bool hasFestivalEndlessSale() {
    // The key alone is enough, even if the list under it is empty.
    return activity<ActivityComponent_EndlessDeal>().getEndlessSalesData().has("store_list");
}

}

ActivityRuleTable rulesOfFestivalSkins() {
    using namespace cards;
    return {
        {"c_21101",
         {.getStrFunc = lobbyDealButton, .touchFunc = either(hasFreeStyle, showMoreStyles, popupOf("c_21101"))}},
        {"c_21085", {.enable_func = isFestivalOnePlusTwoOffered}},
        {"c_21096", {.buttonEnableFunc = isStarMilestoneAhead}},
        {"c_21099", {.enable_func = isFestivalTrainRunning, .refreshFunc = onFestivalTrainFinished}},
        {"c_21106", {.enable_func = hasFestivalEndlessSale}},
        {"c_60001", {.touchFunc = moneyBank(60001, "lobby_l")}},
        {"c_21084", {.enable_func = isFestivalOnePlusOneOffered}},
    };
}

}
