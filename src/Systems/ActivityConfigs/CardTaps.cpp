// The builders that read the game's state and act on it: sources, choices, taps, coupons, the starter pack.

#include "src/Absent/UserGuideControl.h"
#include "src/Common/Prices.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>
#include <cctype>
#include <ranges>

namespace ravo::cards {

namespace {

// Steps up to this number count as a coupon left. CouponLadder::index returns one more, 5, for
// everything beyond them.
constexpr int kStarterCoupons = 4;

// A coupon with `stallOf` set turns into its "multi_store" form when that activity's stall is
// anything but "all". Without `stallOf` the stall is not asked. Callers resolve this at each use,
// so a change of stall takes effect without rebuilding the card.
Coupon chosenCoupon(const Coupon& coupon) {
    if (coupon.stallOf && stall(coupon.stallOf) != "all") return {"multi_store", coupon.multiStoreType};
    return coupon;
}

Value withSource(Value data, const std::string& from) {
    // An empty source leaves the key out altogether instead of storing an empty text.
    if (!from.empty()) data.set("from", from);
    return data;
}

}

// ---- Sources ----

double salePercent() { return StoreControl::getInstance().getActivityCPromotionRatio(); }
double saleFactor() { return StoreControl::getInstance().getActivityCPromotionRatio(true); }
double cboDeluxePercent() { return StoreControl::getInstance().getAtwCboData()[2]["balloon_bonus_ratio"].asNumber(); }
double emeraldSalePercent() { return StoreControl::getInstance().getEmeraldsRatioData(); }
bool hasNoOfferPromotion() { return !StoreControl::getInstance().isOfferPromotion(); }
bool isPastNewUser() { return !UserGuideControl::getInstance().isNewUser(); }
bool hasLevel(int level) { return User::getInstance().getLevel() >= level; }

Text bankBonus(std::string withoutBank) {
    return [=] {
        const Value& percent = StoreControl::getInstance().getPiggyPurchaseData()["percent"];
        // Without a numeric percentage the caller's own text is shown, and no coupon is looked up.
        if (!percent.isNumber()) return withoutBank;
        // The floor of 0 keeps a negative coupon value from raising the bonus. A percentage of 120
        // with a coupon of 20 gives 100, and with -1 it stays 120.
        const double coupon = std::max(CouponController::getInstance().getCouponPercent("piggy"), 0.0);
        return getMulByPercent(percent.asNumber() - coupon);
    };
}

std::string stall(int activityId) {
    return activity<ActivityComponent_ACommon>().getPromotionStallByActivityID(activityId);
}

// One foreign character empties the whole text instead of being cut out: "a_1" stays as it is,
// while "a/b" gives "".
std::string pathWord(std::string_view text) {
    // The parameter is unsigned because isalnum is undefined for negative characters, and the
    // limit of 128 keeps a locale from admitting letters beyond ASCII.
    const auto isPlain = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '_'); };
    return std::string(std::ranges::all_of(text, isPlain) ? text : "");
}

// ---- Choices ----

std::string pick(std::string_view key, std::initializer_list<std::pair<std::string_view, std::string_view>> table,
                 std::string_view otherwise) {
    // The table is searched in order, so the first of two equal keys wins.
    for (const auto& [each, value] : table)
        if (each == key) return std::string(value);
    return std::string(otherwise);
}

std::string pick(int64_t key, std::initializer_list<std::pair<int64_t, std::string_view>> table,
                 std::string_view otherwise) {
    for (const auto& [each, value] : table)
        if (each == key) return std::string(value);
    return std::string(otherwise);
}

// English serves every language outside the table and also stands in for a translation that is
// passed as an empty text.
std::string byLanguage(std::string_view english, std::string_view german, std::string_view japanese,
                       std::string_view chinese) {
    const std::string own =
        pick(LanguageController::getInstance().getLanguageKey(),
             {{LANGUAGE::GERMAN, german}, {LANGUAGE::JAPANESE, japanese}, {LANGUAGE::CHINESE, chinese}});
    return own.empty() ? std::string(english) : own;
}

// The test runs on each call, and only the chosen text is evaluated.
Text choose(Test test, Text yes, Text no) {
    return [=] { return test() ? yes() : no(); };
}

// ---- Taps ----

Tap store(StoreTap options) {
    // The data is put together once, when the tap is built, and each tap sends that same set.
    // `from_supply` is added only when it holds something.
    Value data = Value::map(
        {{options.is_chips ? "is_chips" : "is_coins", true}, {"delay", options.delay}, {"from", options.from}});
    if (options.from_supply) data.set("from_supply", options.from_supply);
    const Tap open = [data] { StoreControl::getInstance().showStoreDialog(data); };
    return options.enterAs.empty() ? open : enteringAs(options.enterAs, open);
}

Tap storeAs(const std::string& name) { return store({.from = name, .enterAs = name}); }

Tap moneyBank(Value source, Value from_supply) {
    Value data = Value::map({{"from", source}});
    if (from_supply) data.set("from_supply", from_supply);
    return [data] { StoreControl::getInstance().showPiggyOffer(data); };
}

Tap popupOf(std::string name, std::string from) {
    return [=] { activityPopups().showActivityDialog(name, 0, {}, false, withSource({}, from)); };
}

Tap popup(std::string key, Open how, Value data) {
    const auto queue = how == Open::Front ? activities::Queue::Front : activities::Queue::Tail;
    // Open::AtOnce is passed as a flag of its own. The queue is the tail for everything except
    // Open::Front.
    return [=] { activities::openPopup(key, how == Open::AtOnce, data, {}, queue); };
}

Tap enteringAs(std::string name, Tap tap) {
    return [=] {
        // The name is set before the tap runs, so that whatever the tap opens already finds it.
        // The tap is called without a test and must not be empty.
        activityLobby().setEnterStoreActivity(name);
        tap();
    };
}

// The test is made at the moment of the tap. An empty choice does nothing, which storeCouponCard
// and starterPack rely on when they leave one side out.
Tap either(Test test, Tap yes, Tap no) {
    return [=] {
        if (const Tap& tap = test() ? yes : no) tap();
    };
}

Tap refreshLobby(std::string tag) {
    return [=] {
        // The tag has to be in place before the refresh that follows it.
        LobbyThemeControl::getInstance().setLobbyViewRefreshTag(tag);
        LobbyThemeControl::getInstance().refreshLobbyThemeView();
    };
}

// ---- Coupons ----

bool Coupon::isHeld() const {
    const Coupon coupon = chosenCoupon(*this);
    return CouponController::getInstance().isCouponExist(coupon.kind, Value::map({{"ctype", coupon.ctype}}));
}

bool Coupon::isAvailable() const {
    const Coupon coupon = chosenCoupon(*this);
    const CouponController& coupons = CouponController::getInstance();
    // Availability is asked by coupon id, so the id is first looked up from the kind and the type,
    // whereas isHeld asks by type directly.
    return coupons.isCouponAvailable(coupon.kind, coupons.getCouponCidByType(coupon.kind, coupon.ctype));
}

Coupon couponByStall(int activityId, int storeType, int multiStoreType) {
    return {"store", storeType, activityId, multiStoreType};
}

Test holds(Coupon coupon) {
    return [=] { return coupon.isHeld(); };
}

Tap redeem(Coupon coupon, std::string from) {
    return [=] {
        // The form is chosen at the tap and not when the tap is built, so it agrees with what
        // isHeld answers at that moment.
        const Coupon chosen = chosenCoupon(coupon);
        CouponController::getInstance().activateCoupon(chosen.kind,
                                                       withSource(Value::map({{"ctype", chosen.ctype}}), from));
    };
}

Tap couponOr(Coupon coupon, Tap otherwise, std::string from) {
    return either(holds(coupon), redeem(coupon, std::move(from)), std::move(otherwise));
}

ActivityRules couponCard(CouponCard card) {
    Text button = card.button;
    Tap tap = card.otherwise;
    // Each round wraps the button and tap made so far, so going backwards leaves the first coupon
    // outermost and asked first. For coupons A and B the result is: A if held, else B if held,
    // else the card's own button and tap.
    for (const Coupon& coupon : card.coupons | std::views::reverse) {
        button = choose(holds(coupon), kRedeem, button);
        tap = couponOr(coupon, tap, card.from);
    }
    return {.getStrFunc = button, .touchFunc = tap};
}

ActivityRules storeCouponCard(const std::string& name, int storeType, int multiStoreType, Tap otherwise) {
    const Coupon coupon{"store", storeType};
    ActivityRules rules =
        couponCard({.coupons = {coupon, {"multi_store", multiStoreType}}, .otherwise = std::move(otherwise)});
    // While the "store" coupon is held a refresh does nothing; otherwise the lobby is refreshed
    // under the tag. The "multi_store" coupon plays no part in this test.
    rules.refreshFunc = either(holds(coupon), {}, refreshLobby("ld_" + name));
    return rules;
}

// ---- The starter pack ----

int CouponLadder::index() const {
    const int64_t sent = activity<ActivityComponent_CActivityInB>().getActBoosterCouponData().asInt(missingIndex);
    // The clamp comes before the narrowing to int. A sent 9 becomes 5, which means past the last
    // coupon, and -1 becomes 0.
    return static_cast<int>(std::clamp<int64_t>(sent, 0, kStarterCoupons + 1));
}

double CouponLadder::ratio() const {
    const Value& ratios = activity<ActivityComponent_CActivityInB>().getActBoosterCouponRatioData();
    // With `lastRatio` set, a step without a ratio falls back to the highest step from 4 down to 1
    // that has one. At index 5 with ratios for steps 1 to 3, the ratio of step 3 is used.
    if (ratios[index()] || !lastRatio) return ratios[index()].asNumber();
    for (int step = kStarterCoupons; step > 0; --step)
        if (ratios[step]) return ratios[step].asNumber();
    return 0;
}

// This asks a default CouponLadder, so the `missingIndex` of a pack's own ladder has no influence
// here.
bool isStarterCouponLeft() { return CouponLadder{}.index() <= kStarterCoupons; }

// Lays the pack over `rest`: the tap, button and label are replaced only where the pack supplies
// them, and otherwise those of `rest` remain.
ActivityRules starterPack(StarterPack pack, ActivityRules rest) {
    if (pack.waiting.tap || pack.usedUp.tap)
        rest.touchFunc = either(isStarterCouponLeft, pack.waiting.tap, pack.usedUp.tap);
    if (!pack.waiting.button.empty())
        rest.getStrFunc = choose(isStarterCouponLeft, pack.waiting.button, pack.usedUp.button);
    if (pack.label) {
        LabelStyle style = *pack.label;
        // The earlier condition is copied into the new one before it is overwritten, so the label
        // needs both a coupon left and the style's own test.
        style.shown = [also = style.shown] { return isStarterCouponLeft() && (!also || also()); };
        rest.showLabel = bonusLabel([ladder = pack.ladder] { return ladder.ratio(); }, pack.format, style);
    }
    return rest;
}

}
