// Of the module Festival: the coupons and the money-bank offers.

#include "src/Common/Prices.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/CreatorUI/KitText.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kFromCard = "lobbydisplay";

cards::Tap listCoupons(const std::string& kind, int activityId) {
    // Copies kind as well, because the caller's string may be gone by the time the card is tapped.
    return [=] { CouponController::getInstance().showActiveDialogs(kind, "coupon_discount_active", activityId); };
}

// The bank coupons differ only in coupon type and activity id; with no usable coupon the tap lists
// the active ones of that kind.
ActivityRules festivalBankCoupon(int ctype, int activityId) {
    return cards::couponCard({.coupons = {{"piggy", ctype}},
                              .otherwise = listCoupons("piggy", activityId),
                              .from = kFromCard,
                              .button = "COMMON_BUTTON.open_now"});
}

// Returns the coupons still available. The birthday tap goes by how many there are, the
// Oktoberfest card hides when there are none.
std::vector<cards::Coupon> trioCouponsLeft(int emeraldType, int storeType, int bankType) {
    std::vector<cards::Coupon> coupons = {{"emerald", emeraldType}, {"store", storeType}, {"piggy", bankType}};
    std::erase_if(coupons, [](const cards::Coupon& coupon) { return !coupon.isAvailable(); });
    return coupons;
}

void tapBirthdayCoupons() {
    const std::vector<cards::Coupon> left = trioCouponsLeft(43, 41, 42);
    // popupOf, redeem and store each return a tap, and the trailing parentheses run it. Several
    // coupons need a choice in the popup, a single one is redeemed at once, and with none left the
    // tap opens the store.
    if (left.size() > 1)
        cards::popupOf("birthday_coupon", "lobby_h")();
    else if (left.size() == 1)
        cards::redeem(left.front(), "lobby_h")();
    else
        cards::store({.from = "birthday_coupon_lobby", .enterAs = "birthday_coupon"})();
}

/// Without the package's art, an icon over each number says what the coupon is for.
void showOktoberfestRatios(LobbyCard& card) {
    constexpr float kWidth = 92;
    // The slot numbers do not follow the order of the coupons: label1 belongs to the store, label2
    // to the emeralds and label3 to the bank.
    constexpr struct {
        const char *slot, *ratio, *prize;
    } kCoupons[] = {{"label2", "chip_ratio", "coupon_emerald"},
                    {"label3", "bank_ratio", "coupon_money_bank"},
                    {"label1", "store_ratio", "coupon_store"}};

    const Value& record = activity<ActivityComponent_Coupon>().getActivityCouponPercent();
    for (const auto& coupon : kCoupons) {
        const bool isStandIn = !card.hasSlot(coupon.slot);
        // A clip that lacks a slot merely loses that number, unless the card is a poster, where
        // the prize icon is added first.
        if (isStandIn && !card.isPoster()) continue;
        if (isStandIn) cards::addPrizeToSlot(card, coupon.slot, Value::map({{coupon.prize, 1}}), 1);
        // In a slot of the clip the number sits at the centre; under an icon it moves down to -46
        // to leave room.
        const Vec2 place{0, isStandIn ? -46.f : 0};
        Label& text = *card.slot(coupon.slot).addChild(makeStyledLabel("title", 60), 2);
        text.setName("label");
        text.setPosition(place);
        text.setText(getMulByPercent(record[coupon.ratio].asNumber()));
        // Has to follow setText, because the fitting to a width of 92 depends on the final text.
        libUI::adjustLabelByWidth(&text, kWidth);
    }
}

std::string australiaCouponClip() {
    // The language picks one of four clips, for example bg_de.
    return ActivityUtils::getSpinePathL("australia_day_coupon", "bg_" + cards::byLanguage("en", "de", "jp", "cn"));
}

double australiaCouponPercent() { return activity<ActivityComponent_Coupon>().getActivityStoreCouponPercent(); }
// Indexes up to 3 open the popup; from 4 on the tap leads to the store.
bool isLaborDayCouponLeft() { return activity<ActivityComponent_Festival>().getActivity21002Index() < 4; }

}

ActivityRuleTable rulesOfFestivalCoupons() {
    using namespace cards;
    // The functions in the table capture these coupons by value, since both locals end with this
    // call.
    const Coupon emerald{"emerald", 77};
    // Without this coupon the card is hidden, so its tap needs no fallback. The refresh does
    // nothing while the coupon is held and reloads the lobby afterwards.
    const Coupon australia{"store", 38};
    return {
        {"mb_independence", {.touchFunc = moneyBank(21024, "lobby_h")}},
        {"moneybank_sale", {.touchFunc = moneyBank(21102, "lobby_h")}},
        {"balloon_fiesta_coupon", festivalBankCoupon(74, 21104)},
        {"thanksgiving_mb_coupon", festivalBankCoupon(76, 21107)},
        {"emerald_special_coupon",
         {.no_show_lobby = [emerald] { return !emerald.isAvailable(); },
          .touchFunc = couponOr(emerald, listCoupons("emerald", 21110), kFromCard)}},
        {"christmas_coupon", couponCard({.coupons = {{"multi_store", 78}}, .otherwise = store(), .from = kFromCard})},
        {"oktoberfest_coupon",
         {.no_show_lobby = [] { return trioCouponsLeft(53, 31, 61).empty(); },
          .spineSpecialFunc = showOktoberfestRatios}},
        {"australia_day_coupon",
         {.no_show_lobby = [australia] { return !australia.isHeld(); },
          .spineConfigFunc = skeleton(australiaCouponClip),
          .showLabel = bonusLabel(australiaCouponPercent, Bonus::MulOrZero),
          .touchFunc = couponOr(australia, {}),
          .refreshFunc = either(holds(australia), {}, refreshLobby("ld_australia_day_coupon"))}},
        {"birthday_coupon", {.touchFunc = tapBirthdayCoupons}},
        {"labor_day_coupon",
         {.touchFunc =
              either(isLaborDayCouponLeft, popupOf("labor_day_coupon", "lobby_ad"), store({.from = "lobby_ad"}))}},
    };
}

}
