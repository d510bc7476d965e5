/*
 * Keeps the coupons that the server last sent and works out which can still be used, which one is
 * active and what it does to the store's goods. Lookups go through usableCoupons, so coupons that
 * have run out or are tied up in an order drop out without a new reply. activateCoupon remembers a
 * kind and an id; withBonus and couponFor then apply them to store data that the caller passes in,
 * until finishPurchase clears the id.
 */
#include "src/Hosts/Coupon/CouponController.h"

#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityRecords.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace ravo {

namespace {

// Rounds down to whole units: 999 raised by 15 percent is 1148.85 and becomes 1148. A missing
// field stays missing.
void raiseAmount(Value& item, std::string_view field, double percent) {
    if (item.has(field)) item.set(field, std::floor(item[field].asNumber() * (100 + percent) / 100));
}

/// A pack's `percent` says how much more than the plain rate it gives.
Value raisedPacks(const Value& packs, std::string_view goods, double percent) {
    Value raised = Value::list();
    for (Value pack : packs.items()) {
        raiseAmount(pack, goods, percent);
        // The two bonuses multiply: a pack at 20 percent with a coupon of 10 gives 120 * 110 / 100
        // - 100, which is 32 and not 30.
        pack.set("percent", std::floor((100 + pack["percent"].asNumber()) * (100 + percent) / 100) - 100);
        pack.set("coupon_percent", percent);
        raised.push(std::move(pack));
    }
    return raised;
}

/// The record of the store that a kind of coupon raises.
std::string_view goodsOf(std::string_view kind) {
    // withBonus and openGoodsOf branch on the same kinds, so a new kind must be added to all
    // three, or it counts as one for coin packs.
    if (kind == "piggy") return "piggy_bank";
    if (kind == "chips_bank") return "emerald_bank";
    return kind == "emerald" ? "chip_items" : "coin_items";
}

bool holdsItem(const Value& goods, int64_t storeId) {
    // Searches at any depth, because a bank is a single record, coin packs are a list and chip
    // packs are a list of groups.
    return goods["item_id"] == storeId ||
           std::ranges::any_of(goods.items(), [=](const Value& each) { return holdsItem(each, storeId); });
}

void openGoodsOf(std::string_view kind, const Value& from) {
    if (kind == "piggy")
        activityWays().openMoneyBank(Value::map({{"from", from.asText("coupon")}}));
    else if (kind == "chips_bank")
        activityWays().openEmeraldsBank();
    else
        activityWays().openStore(Value::map({{kind == "emerald" ? "is_chips" : "is_coins", true}, {"from", from}}));
}

}

void CouponController::reset() {
    _coupons = _activeId = {};
    _activeKind.clear();
}

// ---- What he holds ----

void CouponController::updateStoreInfo(const Value& store_info) {
    if (!keepBlock(store_info["coupons"], _coupons)) return;
    activities::pushEvent(EVENTNAMES::STORE_COUPONII::REFRESH);
    activities::pushEvent(EVENTNAMES::INBOX::UPDATE_COUPON);
}

std::vector<Value> CouponController::usableCoupons(std::string_view kind) const {
    std::vector<Value> usable;
    std::map<int64_t, int64_t> alike;  // coupons that were won share their id
    for (const Value& coupon : _coupons[kind].items()) {
        const bool hasRunOut = coupon.has("end_ts") && getTsLeftTime(coupon["end_ts"]) <= 0;
        if (!coupon.isMap() || hasRunOut) continue;
        const Value& id = coupon["cid"];
        // An open order names an id, not a record, so the first coupons with that id count as
        // spent: of three that share an id with one spent, the last two remain. Those that have
        // run out are skipped before the count and do not absorb a spent one.
        if (++alike[id.asInt()] > PurchaseControl::getInstance().spentCoupons(id)) usable.push_back(coupon);
    }
    return usable;
}

/// The first usable coupon whose field is as wanted; any one when nothing is wanted.
Value CouponController::find(std::string_view kind, std::string_view field, const Value& wanted) const {
    for (const Value& coupon : usableCoupons(kind))
        if (!wanted || coupon[field] == wanted) return coupon;
    return {};
}

bool CouponController::isCouponExist(std::string_view kind, const Value& options) const {
    return find(kind, "type", options["ctype"]).isMap();
}

Value CouponController::getCouponCidByType(std::string_view kind, const Value& type) const {
    return find(kind, "type", type)["cid"];
}

bool CouponController::isCouponAvailable(std::string_view kind, const Value& id) const {
    // The id is tested first, because find takes an empty one to mean any coupon of the kind.
    return id && find(kind, "cid", id);
}

double CouponController::getCouponPercent(std::string_view kind) const {
    // The coupon is looked up afresh, so the bonus falls to 0 as soon as it runs out or an order
    // uses it up, even while its id is still active.
    return kind == _activeKind && _activeId ? find(kind, "cid", _activeId)["ratio"].asNumber() : 0;
}

Value CouponController::getDiscountStoreCouponMaxData() const {
    double largest = 0;
    for (const Value& coupon : _coupons["store_discount"].items())
        if (isCouponAvailable("store_discount", coupon["cid"])) largest = std::max(largest, coupon["ratio"].asNumber());
    // No usable price cut gives an empty value instead of 0.
    return largest > 0 ? Value(largest) : Value();
}

// ---- Using one ----

void CouponController::activateCoupon(std::string_view kind, const Value& options) {
    const Value id = getCouponCidByType(kind, options["ctype"]);
    // When none is held, a coupon that was active before stays active.
    if (!id) return;
    _activeKind = kind;
    _activeId = id;
    RecordControl::getInstance().setCouponScene(options["from"]);
    // Kind and id are set by now, so whoever hears this event or builds the opened page reads the
    // new bonus.
    activities::pushEvent(EVENTNAMES::STORE::COUPON_CHANGED);
    openGoodsOf(kind, options["from"]);
}

void CouponController::showActiveDialogs(std::string_view kind, std::string_view key, const Value& activityId) {
    activities::openPopup(key, false, Value::map({{"kind", kind}, {"activity_id", activityId}}));
}

Value CouponController::withBonus(Value info) const {
    const double percent = getCouponPercent(_activeKind);
    if (percent <= 0) return info;
    if (_activeKind == "piggy") {
        if (!info.has("piggy_bank")) return info;
        Value& bank = info.edit("piggy_bank");
        raiseAmount(bank, "coins", percent);
        raiseAmount(bank, "max_coins", percent);
        // Here the percents add up, unlike those of the packs: 50 with a coupon of 20 becomes 70.
        bank.set("percent", bank["percent"].asNumber() + percent);  // the bank's cards take it off again
    } else if (_activeKind == "chips_bank") {
        if (info.has("emerald_bank")) raiseAmount(info.edit("emerald_bank"), "emeralds", percent);
    } else if (_activeKind == "emerald") {
        Value groups = Value::list();
        // Each group is raised by itself, which keeps the list of lists that the chip store's data
        // has.
        for (const Value& packs : info["chip_items"].items()) groups.push(raisedPacks(packs, "chips", percent));
        info.set("chip_items", groups);
    } else {
        info.set("coin_items", raisedPacks(info["coin_items"], "coins", percent));
    }
    return info;
}

Value CouponController::couponFor(int64_t storeId, const Value& store_info) const {
    return holdsItem(store_info[goodsOf(_activeKind)], storeId) ? _activeId : Value();
}

void CouponController::finishPurchase(const Value& usedCoupon) {
    // A receipt that names another coupon leaves the active one alone. The kind may stay behind,
    // since getCouponPercent also asks for an id.
    if (!usedCoupon || usedCoupon != _activeId) return;
    _activeId = {};
    activities::pushEvent(EVENTNAMES::STORE::COUPON_CHANGED);
}

void CouponController::onSalesChanged() {
    // The records are the same as before, but usableCoupons subtracts what orders have spent, so
    // the inbox has to count again.
    activities::pushEvent(EVENTNAMES::INBOX::UPDATE_COUPON);
    screenRefresh().mark(ScreenPart::Cards);
}

// ---- The beginner's coupons ----

void CouponController::onStoreOpened() { libMM::setIntegerForKey("beginner_coupon_first_enter_store", 1); }

void CouponController::onStoreClosed() { activities::pushEvent(EVENTNAMES::STORE::CLOSED); }

}
