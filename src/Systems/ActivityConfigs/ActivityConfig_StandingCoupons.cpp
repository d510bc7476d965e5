// Of the module Independence: the coupons and the banks.

#include "engine/scene/Label.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

const ActivityComponent_Coupon& standingCoupons() { return activity<ActivityComponent_Coupon>(); }

ActivityRules emeraldCouponRules() {
    using namespace cards;
    const Coupon coupon{"emerald", 67};
    // Captures the coupon by copy, since the rules keep this function after the local is gone. It
    // gates the card, its label and the touch, so the three cannot disagree about the coupon.
    const auto isAvailable = [coupon] { return coupon.isAvailable(); };
    const auto percent = [] { return standingCoupons().getActivityEmeraldCouponPercent().asNumber(); };
    // The touch asks again at that moment: a coupon still available is redeemed, and one that has
    // gone leads to the popup.
    return {.enable_func = isAvailable,
            .showLabel = bonusLabel(percent, Bonus::Mul, {.shown = isAvailable}),
            .touchFunc = either(isAvailable, redeem(coupon), popupOf("emerald_coupon", "lobby_h"))};
}

double discountCouponPercent() {
    const Value& record = standingCoupons().getStoreCouponDiscountData();
    // The first ratio wins and the maximum discount is the fallback: a first ratio of 30 with a
    // maximum of 50 gives 30, and without that ratio the result is 50.
    return record["ratio_list"][0].asNumber(record["max_discount"].asNumber());
}

ActivityRules discountCouponRules() {
    using namespace cards;
    const Coupon coupon{"multi_store", 70};
    const auto clips = [coupon]() -> std::vector<LobbyCardSpine> {
        const auto clip = [](const std::string& name, const char* animation) {
            return LobbyCardSpine{"activities/store_coupon_discount/spines_l/" + name + "/spine", animation};
        };
        // The backdrop is the same in both cases. The second clip depends on the coupon: test_a
        // with animation2 while it is held, test_b with animation1 otherwise. The check runs on
        // each call, so a used coupon changes the art.
        return {clip("bg_display", "animation1"),
                coupon.isHeld() ? clip("test_a", "animation2") : clip("test_b", "animation1")};
    };
    // The common coupon card supplies the base, and the clips and label are set afterwards. This
    // order matters, because building the base later would overwrite them.
    ActivityRules rules = couponCard({.coupons = {coupon}, .otherwise = store(), .from = "lobby"});
    rules.spineConfigFunc = clips;
    // The label is tied to holding the coupon, the same condition that selects test_a.
    rules.showLabel = bonusLabel(discountCouponPercent, Bonus::Factor, {.shown = holds(coupon)});
    return rules;
}

ActivityRules stampStoreCouponRules() {
    using namespace cards;
    const Coupon coupon{"store_stamp", 1000};
    const auto isAvailable = [coupon] { return coupon.isAvailable(); };
    // The default page is looked up on the touch and not when the rules are built, so the store
    // opens on the page that is current then.
    const auto openStore = [] {
        StoreControl& shop = StoreControl::getInstance();
        shop.showStoreDialog(Value::map({{"page_index", shop.getPageDefaultIndex()}, {"from", "lobby"}, {"delay", 0}}));
    };
    // Availability decides both the button text and the touch, so "redeem" goes with the coupon
    // popup and "get coins" with the store. The refresh uses a different test: it does nothing
    // while the coupon is held and refreshes the lobby card otherwise.
    return {.enable_func = [] { return !AmazingStampController::getInstance().getNoviceEndStatus(); },
            .spineSpecialFunc =
                extraSkeleton("spine", {.path = "activities/stamp_coupon/spines/lobby_title/spine", .zOrder = 1}),
            .getStrFunc = choose(isAvailable, kRedeem, kGetCoins),
            .touchFunc = either(isAvailable, popupOf("stamp_coupon", "lobby"), openStore),
            .refreshFunc = either(holds(coupon), {}, refreshLobby("ld_stamp_coupon"))};
}

/// While a festival has several coupons, there is a record in place of the number.
double bonusCouponPercent() {
    const Value& percent = standingCoupons().getActivityCouponPercent();
    // A record of {"store_ratio": 25} and a plain 25 both come out as 25, so the label need not
    // know which form arrived.
    return (percent.isMap() ? percent["store_ratio"] : percent).asNumber();
}

std::string bonusCouponButton() {
    // The group numbers are one behind the pictures: group 1 gets btn_2 and group 2 gets btn_3.
    // Any other group falls back to btn_1.
    const std::string name =
        cards::pick(standingCoupons().getStoreCouponThreeABCTest(), {{1, "btn_2"}, {2, "btn_3"}}, "btn_1");
    return "activities/store_coupon_3/images/" + name + ".png";
}

/// The package's art has the signs around the number; a poster has not.
std::vector<LobbyCardLabel> priceCutLabel() {
    const auto addSigns = [](Label& number) {
        // A discount of 30 becomes "-30%". An empty text is left alone, or the poster would show a
        // bare "-%". The signs are put around whatever text is there, so this expects the plain
        // number.
        if (LobbyCard::of(number)->isPoster() && !number.text().empty()) number.setText("-" + number.text() + "%");
    };
    return {{.text = CouponController::getInstance().getDiscountStoreCouponMaxData().asText(),
             .slot = LobbyCardLabel::Slot{.name = "label1"},
             .handleLabel = addSigns}};
}

}

ActivityRuleTable rulesOfStandingCoupons() {
    using namespace cards;
    // The percentages are read inside functions, so the labels can pick up a coupon that changes
    // after the table is built.
    const auto bankPercent = [] { return standingCoupons().getActivityBankCouponPercent().asNumber(); };
    const auto chipsBankPercent = [] { return standingCoupons().getChipsBankCoupon(); };
    // For store_prize_cut the test is negated, because no_show_lobby hides the card when it
    // returns true: without an inbox discount the card stays out of the lobby.
    return {
        {"emerald_coupon", emeraldCouponRules()},
        {"store_coupon_discount", discountCouponRules()},
        {"stamp_coupon", stampStoreCouponRules()},
        {"badge_coupon", storeCouponCard("badge_coupon", 34, 87, store({.from = "20067"}))},
        {"badge_moneybank", {.showLabel = label(bankBonus("0")), .touchFunc = moneyBank(60001, "lobby_l")}},
        {"money_bank_coupon", {.showLabel = bonusLabel(bankPercent, Bonus::FactorCut)}},
        {"chips_bank_coupon",
         {.showLabel = bonusLabel(chipsBankPercent, Bonus::FactorCut),
          .touchFunc = couponOr({"chips_bank", 52}, popupOf("chips_bank_coupon", "lobby_h"))}},
        {"store_coupon_3",
         {.showSpriteFunc = sprite(bonusCouponButton, {.pos = Vec2{0, -165}, .isButton = true}),
          .showLabel = bonusLabel(bonusCouponPercent, Bonus::FactorCut),
          .touchFunc = couponOr({"store", 7}, popupOf("store_coupon_3"))}},
        {"store_prize_cut",
         {.no_show_lobby = [] { return !CouponController::getInstance().isInboxDiscountAvailable(); },
          .showLabel = priceCutLabel}},
    };
}

}
