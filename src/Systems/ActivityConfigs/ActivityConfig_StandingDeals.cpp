// Of the module Independence: the store's sales, boosters and endless offers.

#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

// ---- Sales ----

/// The art of one stall leaves less room for the number.
cards::Labels standingSaleLabel(int activityId, std::string narrowStall) {
    // Captures the id and stall name by value, as the font function runs after these parameters
    // are gone. The stall is compared on each call: a match raises the number from y = -100 to -70
    // and shrinks it to 0.8.
    const auto font = [=]() -> LobbyCardFont {
        if (cards::stall(activityId) == narrowStall) return {.pos = Vec2{0, -70}, .scale = 0.8f};
        return {.pos = Vec2{0, -100}};
    };
    return cards::bonusLabel(cards::saleFactor, cards::Bonus::Times, {.fontFunc = font});
}

ActivityRules storeBlastRules() {
    using namespace cards;
    const std::string folder = "activities/store_blast/";
    // Used for the background and for the skeleton, which keeps both in the same group's art. The
    // further clip in customized_func is the same for both groups.
    const auto isGroupB = [] { return activity<ActivityComponent_BlastDeluxe>().getStoreBlastABTest(); };
    return {
        .bgFunc = choose(isGroupB, folder + "lobby_display2.png", folder + "lobby_display1.png"),
        .spineConfigFunc = skeleton(choose(isGroupB, folder + "spines_l/bg_B/spine", folder + "spines_l/bg_A/spine")),
        .customized_func = skeletonAt(folder + "spines_v/bg/spine", {}, "animation1")};
}

/// Nothing for a kind of prize that has no picture.
std::vector<LobbyCardSpine> bonusWinnerClip() {
    const Value record = activityCenter().getActivityDataById(20007, "data");
    // The numbers do not follow the order of the list: a "stamp" prize plays animation4 and an
    // "atw" prize animation1.
    const std::string animation =
        cards::pick(record["prize_type"].text(),
                    {{"base", "animation3"}, {"stamp", "animation4"}, {"byd", "animation2"}, {"atw", "animation1"}});
    if (animation.empty()) return {};
    return {{.path = "activities/bonus_winner/spines_l/bg_display/spine", .animationName = animation}};
}

const StorePromotions& standingPromotions() { return activity<ActivityComponent_Independence>().promotions; }

bool isTimeLimitedDealOffered() {
    // Time left is not enough: a user status of 2 ends the offer early.
    return standingPromotions().getTimeLimtedDealLeftTime() > 0 &&
           StoreControl::getInstance().getTimeLimtedDealUserStatus() != 2;
}

bool areStoreBundlesOffered() {
    // The checks run from left to right, so the store is asked about hot deals only after the
    // level and the new-user test have passed.
    return cards::hasLevel(9) && cards::isPastNewUser() && StoreControl::getInstance().getHotDealsEnable();
}

ActivityRules coinBoosterOfferRules() {
    // An unknown ratio counts as 0, so the label always has a number to work with.
    const auto percent = [] { return activity<ActivityComponent_CBO>().getCboMaxRatio().value_or(0); };
    // The component says when the card can show, while no_show_lobby says when to hide it, hence
    // the negation. The cbo_halloween card uses the same answer as its enable_func.
    return {.no_show_lobby = [] { return !activity<ActivityComponent_CBO>().cBoHalloweenAdCanShow(); },
            .showLabel = cards::bonusLabel(percent, cards::Bonus::Mul)};
}

// ---- VIP ----

/// The emblem and the name of the level that the boost gives.
std::vector<LobbyCardSprite> statusBoostSprites() {
    constexpr int kTopLevel = 7;
    const int own = User::getInstance().vip_level;
    // The boost gives one level more, up to the top: level 3 shows 4, and level 7 stays at 7.
    const int level = own < kTopLevel ? own + 1 : own;
    const std::string sheet = "activities/status_boost/textures/icon";
    return {{.path = fmt::format("#{}/20035_ad_vip0{}.png", sheet, level),
             .packPath = sheet + ".plist",
             .standInPicture = fmt::format("commonpics/ico_common_vip{}_1.png", std::clamp(level, 1, kTopLevel))},
            {.path = fmt::format("#{}/20035_ad_vip00{}.png", sheet, level),
             .pos = Vec2{0, -100},
             .packPath = sheet + ".plist",
             .standInText = fmt::format("VIP {}", level)}};
}

cards::Content vipResetContent() {
    // Reads the multiplier on each call, which lets the text change when it is refreshed on
    // REFRESH_DATA.
    const auto factor = [] { return VipDetailControl::getInstance().getVipNewValue()["vip_lastm_mul"].asNumber(); };
    return cards::layoutNode("activities/vip_reset/ui/lobby_node",
                             {{.child = "ratio",
                               .text = cards::bonus(factor, cards::Bonus::Times),
                               .refreshOn = EVENTNAMES::VIP_RESET::REFRESH_DATA}});
}

// ---- Endless offers ----

cards::Test hasStoreList(const Value& (ActivityComponent_EndlessDeal::*record)() const) {
    // Takes the getter as a member pointer, so one helper serves three different records. The
    // component is fetched anew each time, and the brackets around .* are needed because the call
    // would otherwise bind first.
    return [record] { return (activity<ActivityComponent_EndlessDeal>().*record)().has("store_list"); };
}

std::string endlessDeluxeAnimation() {
    // The places are those of en, de, jp and cn in gradeBundleRules, so the third, for Japanese,
    // gets animation2 and the second gets animation3.
    return cards::byLanguage("animation1", "animation3", "animation2", "animation4");
}

/// It ends only when its rewards and its first stage prize are known to be taken.
bool isEndlessTrainRunning() {
    const Value& record = activity<ActivityComponent_EndlessTrain>().getEndlessTrainData();
    const Value& firstStage = record["stage_prize"][0];
    // Missing data keeps the card on. This has to come before the last line, which reads both
    // fields and would otherwise judge a record that has not fully arrived.
    if (!record.has("reward_info") || !firstStage) return true;
    // Either sign of an open reward is enough: entries left in reward_info, or a first stage with
    // collect at 0. An empty reward_info with collect at 1 ends the train.
    return !record["reward_info"].empty() || firstStage["collect"] == 0;
}

}

ActivityRuleTable rulesOfStandingDeals() {
    using namespace cards;
    using Endless = ActivityComponent_EndlessDeal;
    // Reads the same stall as the label in this row, so the animation and the position of the
    // number switch together when stall 20038 is "all".
    const auto isMondayForAll = [] { return stall(20038) == "all"; };
    // For limited_time_promotion the promotion gives a duration while end_time needs a moment, so
    // the server's clock is added: at 1000 seconds with 600 left the end is 1600. The three rows
    // using hasStoreList differ in the record they check, and each stays off until its record has
    // a store list.
    return {
        {"lazy_monday_sale",
         {.spineConfigFunc = skeleton("activities/lazy_monday_sale/spines/lobby/spine",
                                      choose(isMondayForAll, "animation2", "animation1")),
          .showLabel = standingSaleLabel(20038, "all")}},
        {"store_blast", storeBlastRules()},
        {"store_normal_deal", {.showLabel = standingSaleLabel(20041, "multi")}},
        {"emerald_sale",
         {.showLabel = bonusLabel(emeraldSalePercent, Bonus::Mul, {.breath = LobbyCardLabel::Breath{.delay = 0.5f}}),
          .touchFunc = store({.from = "emerald_sale", .enterAs = "emerald_sale", .is_chips = true})}},
        {"status_boost", {.showSpriteFunc = statusBoostSprites}},
        {"bonus_winner", {.spineConfigFunc = bonusWinnerClip}},
        {"generic_cbo", {.showLabel = bonusLabel(cboDeluxePercent, Bonus::Percent)}},
        {"limited_time_promotion",
         {.enable_func = isTimeLimitedDealOffered,
          .end_time = [] { return serverSeconds() + standingPromotions().getTimeLimtedDealLeftTime(); }}},
        {"coin_booster_offer", coinBoosterOfferRules()},
        {"store_bundle_v2_ac", {.enable_func = areStoreBundlesOffered}},
        {"badge_sale", {.touchFunc = store({.from = "20066"})}},
        {"boosted_coins", {.enable_func = [] { return standingPromotions().canShowBoostedCoins(); }}},
        {"vip_reset", {.new_node = vipResetContent()}},
        {"endless_deal", {.enable_func = hasStoreList(&Endless::getEndlessPromotionData)}},
        {"endless_sales", {.enable_func = hasStoreList(&Endless::getEndlessSalesData)}},
        {"endless_deluxe_common",
         {.enable_func = hasStoreList(&Endless::getEndlessDeluxeCommonData),
          .spineConfigFunc =
              skeleton("activities/endless_deluxe_common/spines_l/bg_display/spine", endlessDeluxeAnimation)}},
        {"endless_train",
         {.enable_func = isEndlessTrainRunning,
          .spineSpecialFunc =
              extraSkeleton("spine", {.path = "activities/endless_train/spines/logo/spine", .zOrder = 1})}},
    };
}

}
