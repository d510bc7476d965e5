/*
 * Keeps the state of three sales and draws it as plain popups. Each `load` registers popups whose
 * fill functions read the kept state when a page is built, so a setter only has to store the new
 * values. The coupons also push events when their index moves on, and the sale with picks sends a
 * command and takes its new flags from the reply. A free function divides the players into two
 * groups by their user id.
 */
#include "src/Systems/ActComps/Festival/FestivalSales.h"

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

constexpr int kFestivalCoupons = 3;
constexpr const char* kCollectSalePick = "collect_sale_pick_coins";

void fillMarkDownResult(PlainPage& page) {
    // The drawn bonus travels in the popup's own data, so this page needs nothing from the
    // component.
    const Value& result = page.data["show_data"];
    page.headline = {"PLAIN_POPUP.x_percent_more", {result["ratio"].asInt()}};
    page.text = {"FESTIVAL.mark_down_result"};
    page.prize = result;
    page.buttons = {plain::ok()};
}

}

// ---- The mark-down ----

void MarkDown::load() {
    const auto fillPoster = [this](PlainPage& page) {
        // Until a percentage has come `_upTo` is 0, and the page goes without a headline.
        if (_upTo > 0) page.headline = {"FESTIVAL.up_to_x_more", {_upTo}};
        page.text = {"FESTIVAL.mark_down_about"};
        page.buttons = {plain::store()};
    };
    addPlainPopup({.key = "independence_sale_popup", .fill = fillPoster});
    addPlainPopup({.key = "independence_sale_collect", .fill = fillMarkDownResult});
}

// ---- The coupons ----

void FestivalCoupon::load() {
    addPlainPopup({.key = "labor_day_coupon_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .refreshOn = festival::events({EVENTNAMES::LABOR_DAY_COUPON::REFRESH})});
}

void FestivalCoupon::setActivity21002Data(const Value& data) {
    const Value& record = data["festival_coupon21020"];
    if (!record) return;
    // A record may bring the ratios, the index or both; what it lacks keeps its old value.
    if (record.has("ratio1"))
        _ratios = {record["ratio1"].asNumber(), record["ratio2"].asNumber(), record["ratio3"].asNumber()};
    if (record.has("index")) {
        const int index = static_cast<int>(record["index"].asInt());
        // Only a step of one from a known index counts. From 1 to 2 unlocks the second coupon and
        // refreshes the popup; from 3 to 4 refreshes it but unlocks nothing, as there is no fourth
        // coupon. The first index to arrive finds `_index` empty, which equals no number, so it is
        // no step.
        const bool hasStepped = index >= 2 && _index == index - 1;
        _hasUnlocked |= hasStepped && index <= kFestivalCoupons;
        _index = index;
        if (hasStepped) activities::pushEvent(EVENTNAMES::LABOR_DAY_COUPON::REFRESH);
    }
    // An empty index compares as less than any number, so nothing is hidden before the first one
    // has come.
    if (_index > kFestivalCoupons) activities::pushEvent(EVENTNAMES::LABOR_DAY_COUPON::HIDE_LOBBY);
}

int FestivalCoupon::getActivity21002Index() const { return _index.value_or(kFestivalCoupons + 1); }

void FestivalCoupon::fill(PlainPage& page) const {
    const int current = getActivity21002Index();
    page.text = {"FESTIVAL.coupons_about"};
    if (_index > kFestivalCoupons) page.finish({"COUPONS.used"});
    for (int coupon = 1; const double ratio : _ratios) {
        // With coupon 2 on offer, 1 is done, 2 is lit and 3 is locked.
        page.choices.push_back({.text = {"PLAIN_POPUP.x_percent_more", {ratio}},
                                .icon = "ticket",
                                .done = current > coupon,
                                .locked = coupon > current,
                                .lit = coupon == current});
        ++coupon;
    }
    page.buttons = {plain::store()};
}

// ---- The sale's picks ----

void CollectSalePick::load() {
    festival::route(kCollectSalePick, [this](const Value& reply) { onCollectSalePickCoins(reply); });
    addPlainPopup({.key = "birthday_sale_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .pays = {{kCollectSalePick, "prize"}}});
}

void CollectSalePick::sendCollectSalePickCoins(Place type) {
    // The pick is marked before the reply arrives, so the page can show it as done at once. Places
    // count from 1 and the list from 0: Bank, 3, sets entry 2.
    if (_record.has("pick_collect_list")) _record.edit("pick_collect_list").set(type - 1, 1);
    activities::send(kCollectSalePick, Value::map({{"type", type}}));
}

void CollectSalePick::fill(PlainPage& page) {
    if (!_record) return;
    page.text = {"FESTIVAL.sale_pick_about"};
    // Each button captures its own copy of the place, which the loop variable would not outlive.
    for (const Place place : {Activity, Store, Bank})
        page.lines.push_back({.text = {"FESTIVAL.sale_places", {place}},
                              .prize = Value::map({{"coins", _record["pick_coins"]}}),
                              .button = plain::collect([this, place] { sendCollectSalePickCoins(place); }),
                              .done = _record["pick_collect_list"][place - 1] == 1});
    if (page.hasAllDone()) page.finish();
    page.buttons = {plain::bank()};  // the sale's coins are there
}

bool getNewYearSaleABTest() {
    // With neither sale playable everyone gets true. While one runs, only odd user ids do: 1001
    // gets true, 1002 false.
    if (activities::firstPlayable({"new_year_sale", "australia_day_sale"}).empty()) return true;
    return User::getInstance().getUserId() % 2 == 1;
}

}
