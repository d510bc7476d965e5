// The yearly festival series, from the birthday week to Valentine's Day.

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

cards::Sprites birthdayChallengeLastDay() {
    // The language mark is left in the path. The same path goes to the picture and to its
    // final-day placing, so the two cannot drift apart.
    const std::string path = "activities/birthday_challenge{language}/nopack/stpatricks_lobby_lbl01.png";
    // Shown with less than a day left: 86,399 seconds passes and exactly 86,400 does not. There is
    // no lower bound, so a time of 0 passes as well.
    return cards::sprite(path, cards::finalDayTag(path),
                         [] { return activityCenter().getActivityLeftTime("birthday_challenge") < 86400; });
}

void showCouponBlastRows(LobbyCard& card) {
    constexpr float kScale = 0.8f, kRowHeight = 66;
    // Two rows of coupons: the store and emerald coupons share the upper one, and the money bank
    // coupon has the lower one to itself.
    const Value rows[] = {Value::map({{"coupon_store", 1}, {"coupon_emerald", 1}}),
                          Value::map({{"coupon_money_bank", 1}})};
    for (int i = 0; i < 2; ++i) {
        Node* row = libUI::createNode(card.slot("coupons"), {.z = i + 1, .scale = kScale});
        // Filling the row also returns its width, which is known only then, so the row is placed
        // after this call.
        const float width =
            updateCommonReward(row, rows[i], {.hideLabel = true, .hideOne = true, .can_show_info = false});
        // Centres the row by its scaled width: a width of 200 gives x = -200 * 0.8 / 2 = -80. The
        // first row lies at y = 66 * 0.6 = 39.6 and the second at 66 * -0.4 = -26.4, so they stay
        // 66 apart whatever the scale.
        row->setPosition({-width * kScale / 2, kRowHeight * (0.6f - static_cast<float>(i))});
    }
}

// The two theme cards that use this differ only in the clip's folder. Both hang it on
// "spine_huoji" with the same animation and order.
cards::Extras themeChallengeTurkey(const std::string& clip) {
    const std::string path = "activities/thanksgiving_theme/spines/" + clip + "/spine";
    return cards::extraSkeleton("spine_huoji", {.path = path, .animationName = "animation1", .zOrder = 1}, true);
}

bool hasHalloweenPass() { return activity<ActivityComponent_Halloween>().pass.getHalloweenPassData()["pay"] == 1; }
bool hasThanksgivingPass() { return activity<ActivityComponent_ThanksGiving>().pass.getThanksgivingPassUnlock(); }

double thanksgivingPassPrice() {
    return activity<ActivityComponent_ThanksGiving>().getThanksgivingPassBenefitData()["value"].asNumber();
}

// The activity is enabled only while the count is above zero, so using up the last delivery turns
// it off.
bool isChristmasDeliveryLeft() {
    return activity<ActivityComponent_Christmas>().getChristmasDeliveryData()["count"].asInt() > 0;
}

/// Until the last day's reward is taken.
bool isChristmasCountdownRunning() {
    // The index counts from zero, so 27 stands for the 28th day. It is also the fallback when the
    // record gives no index, and then the signing record decides.
    constexpr int kLastIndex = 27;
    const Value& record = activity<ActivityComponent_Christmas>().getChristmasCountDownData();
    const int64_t index = record["index"].asInt(kLastIndex);
    // Before the last day the index alone is enough: 26 is running whatever has been signed. At 27
    // the entry for that day is read, and only a 0 there, a reward not yet taken, keeps the
    // activity on.
    return index < kLastIndex || record["sign_record"][index] == 0;
}

bool isPickOneDeluxeUnsold() { return !activity<ActivityComponent_VersionFestival>().getActivity60033HavePurchased(); }

}

ActivityRuleTable rulesOfVersionFestival() {
    using namespace cards;
    // This price stands on the pass card until the pass is unlocked. The card's text and its
    // button both ask hasThanksgivingPass, so they change together.
    const Text price = bonus(thanksgivingPassPrice, Bonus::Dollars);
    return {
        {"emerald_zorlex",
         {.new_node = layoutNode("activities/emerald_zorlex/ui/lobby",
                                 {{"ratio", bonus(emeraldSalePercent, Bonus::Mul), 0.05f}}),
          .touchFunc = store({.enterAs = "emerald_zorlex", .is_chips = true})}},
        {"birthday_cbo", {.showLabel = bonusLabel(cboDeluxePercent, Bonus::Factor)}},
        {"birthday_challenge", {.showSpriteFunc = birthdayChallengeLastDay()}},
        {"birthday_cake", {.touchFunc = popup("birthday_cake_game_popup", Open::Front)}},
        {"birthday_cbo_single",
         {.enable_func = [] { return activity<ActivityComponent_CBO>().cBoHalloweenAdCanShow(); }}},
        {"halloween_pass",
         {.new_node = layoutNode("activities/halloween_pass/ui/halloween_pass_lobby"),
          .getStrFunc = choose(hasHalloweenPass, "COMMON_BUTTON.lets_go", "COMMON_BUTTON.get_now")}},
        {"haunt_the_house_start",
         {.new_node = layoutNode("activities/haunt_the_house_start/ui/haunt_the_house_lobby")}},
        {"halloween_coupon_blast", {.spineSpecialFunc = showCouponBlastRows}},
        {"christmas_delivery", {.enable_func = isChristmasDeliveryLeft}},
        {"thanksgiving_theme_1", {.spineSpecialFunc = themeChallengeTurkey("380_huoji_hong")}},
        {"thanksgiving_theme_3", {.spineSpecialFunc = themeChallengeTurkey("380_huoji_lv")}},
        {"thanksgiving_pass",
         {.new_node = layoutNode("activities/thanksgiving_pass/ui/lobby_node",
                                 {{"hd_fnt01", choose(hasThanksgivingPass, "", price)}}),
          .getStrFunc = choose(hasThanksgivingPass, "COMMON_BUTTON.lets_go", "ZORLEX_VAULT.unlock")}},
        {"christmas_countdown",
         {.enable_func = isChristmasCountdownRunning, .touchFunc = popup("christmas_countdown_popup", Open::Front)}},
        {"pick_one_promotion", {.enable_func = isPickOneDeluxeUnsold}},
    };
}

}
