/*
 * Keeps the list of level bundles, decides which one is current and offers it at login, on a new
 * day or when coins run out. Replies enter through setSpecialGradeBundleData, which stores them
 * and sends UPDATE_DATA so that an open popup fills again. The current bundle is never stored:
 * getSpecialGradeBundleData searches the sorted list on each call, so a purchase or a passed end
 * time moves the offer on to the next level by itself. The popup, its countdown and the
 * availability check all rest on that search.
 */
#include "src/Systems/ActComps/Independence/GradeBundle.h"

#include "src/Common/Prices.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kBundlePopDayKey = "special_grade_bundle_login_pop";
constexpr double kBundlePopSeconds = 48 * 3600;

// Only gaps are filled, so what the server sent wins over the local store table. A bundle whose
// item has no row there keeps its missing storeKey or price; purchaseFlag is present in every
// case.
Value withProductDefaults(Value bundle) {
    const int64_t item = bundle["item_id"].asInt();
    if (const Value row = STORE_ITEMS(item)) {
        if (!bundle.has("storeKey")) bundle.set("storeKey", getProductId(item));
        if (!bundle.has("price")) bundle.set("price", getPurchasePrice(row));
    }
    if (!bundle.has("purchaseFlag")) bundle.set("purchaseFlag", 0);
    return bundle;
}

}

void GradeBundle::load() {
    addPlainPopup({.key = "special_grade_bundle_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .refreshOn = {std::string(EVENTNAMES::SPECIAL_GRADE_BUNDLE::UPDATE_DATA)},
                   .timeLeft = [this] { return activities::leftUntil(getSpecialGradeBundleData()["end_time"]); }});
    const auto offer = [this](const Value& config, Once<> next) {
        // Under KEEP_ALIVE being available is enough, and the day is not used up. Any other origin
        // goes through canPopSpecialGradeBundleDialog, which accepts LOGIN alone.
        const bool isNewDay = config["from"].text() == FROM::KEEP_ALIVE;
        if (isNewDay ? !isSpecialGradeBundleAvailabel() : !canPopSpecialGradeBundleDialog(config)) return next();
        showSpecialGradeBundleDialog({}, config, std::move(next));
    };
    LobbyThemeControl::getInstance().addEnterHandler("special_grade_bundle", offer, EnterOrder::Offers);
    DialogControl::getInstance().setSource(
        DialogControl::Offer::special_grade_bundle,
        {[this] { return isSpecialGradeBundleAvailabel(); },
         [this](Once<> next) {
             showSpecialGradeBundleDialog({.is_tail = true}, Value::map({{"from", "ooc"}}), std::move(next));
         }});
}

void GradeBundle::setSpecialGradeBundleData(const Value& data, std::string_view from) {
    if (from == "store_info")
        _state.storeInfo = data;
    else
        takeBundles(data);
    activities::pushEvent(EVENTNAMES::SPECIAL_GRADE_BUNDLE::UPDATE_DATA, Value::map({{"from", from}}));
}

void GradeBundle::takeBundles(const Value& data) {
    // The list is replaced as a whole, so a purchaseFlag set locally lasts only until the next
    // list arrives with the server's own.
    _state.bundles.clear();
    for (const Value& bundle : data["bundle_list"].items())
        if (bundle.isMap()) _state.bundles.push_back(withProductDefaults(bundle));
    // The search for the current bundle takes the first match and relies on this order. Levels 10,
    // 30, 20 become 30, 20, 10; once 30 is bought, 20 is offered. Bundles of equal level stay in
    // the server's order.
    std::ranges::stable_sort(_state.bundles, std::greater(),
                             [](const Value& bundle) { return bundle["level"].asInt(); });
    _state.activeTs = data["today_ts"].asNumber();
}

void GradeBundle::setSpecialGradeBundlePurchaseFlag(int64_t level) {
    for (Value& bundle : _state.bundles)
        if (bundle["level"].asInt() == level) bundle.set("purchaseFlag", 1);
}

Value GradeBundle::getSpecialGradeBundleData() const {
    // A bundle with exactly 0 seconds left still counts; it drops out once the time left is
    // negative.
    for (const Value& bundle : _state.bundles)
        if (bundle["purchaseFlag"].asInt() == 0 && getTsLeftTime(bundle["end_time"]) >= 0) return bundle;
    return {};
}

bool GradeBundle::isSpecialGradeBundleAvailabel() const {
    return activities::canPlay("special_grade_bundle") && getSpecialGradeBundleData();
}

Value GradeBundle::getSpecialGradeBundleStoreInfo() const {
    // When no bundle is current, `vip_point` is set from an empty value.
    return catalogue::orEmpty(_state.storeInfo).set("vip_point", getSpecialGradeBundleData()["vip_point"]);
}

bool GradeBundle::canPopSpecialGradeBundleDialog(const Value& config) {
    if (!isSpecialGradeBundleAvailabel() || config["from"].text() != FROM::LOGIN) return false;
    const auto today = static_cast<int64_t>(User::getInstance().getLastDayTs());
    if (today == libMM::getIntegerForKey(kBundlePopDayKey)) return false;
    // The server clock is in milliseconds and activeTs in seconds. An activeTs of 1000000 and a
    // clock of 1003600000 give an age of 3600, which passes; an age of 172800 or more is too old,
    // and so is the result of an activeTs still at 0.
    const double age = getServerTime() / 1000 - _state.activeTs;
    if (age <= 0 || age >= kBundlePopSeconds) return false;
    // Written last, so that a refusal above does not cost the player the day. A second call on the
    // same day answers false.
    libMM::setIntegerForKey(kBundlePopDayKey, today);
    return true;
}

void GradeBundle::showSpecialGradeBundleDialog(PopOrder popOrder, const Value& config, Once<> callback) {
    using activities::Queue;
    // With neither flag the popup opens at once. If both are set, the tail wins.
    activities::openPopup("special_grade_bundle_popup", !popOrder.is_tail && !popOrder.is_front, config,
                          std::move(callback), popOrder.is_tail ? Queue::Tail : Queue::Front);
}

void GradeBundle::fill(PlainPage& page) {
    const Value bundle = getSpecialGradeBundleData();
    if (!bundle) {
        page.text = {"CATALOGUE.bundle_about"};
        return;
    }
    const int64_t level = bundle["level"].asInt();
    page.headline = {"CATALOGUE.bundle_value", {bundle["value"].asText("1")}};
    page.text = {"CATALOGUE.bundle_level", {level}};
    page.prize = getSpecialGradeBundleStoreInfo();
    // The level is fixed when the page is filled, so the purchase marks the bundle that was shown,
    // even if another has become current by then.
    page.sell(bundle, {.bought = [this, level] { setSpecialGradeBundlePurchaseFlag(level); }});
}

}
