/*
 * Holds one purchasable offer and sells it. keep() merely stores the raw offer; info() turns it
 * into store data when first asked, and buy() and button() go through info().
 */
#include "src/Hosts/ActivityCenter/StoreOffer.h"

#include "src/Common/Prices.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

#include <utility>

namespace ravo {

Value StoreOffer::describe(const Value& offer) {
    const int64_t id = offer["item_id"].asInt();
    const Value row = STORE_ITEMS(id);
    // An id the store doesn't know gives an empty value, which leaves the earlier offer in force.
    if (!row) return {};
    return Value::map({{"item", getProductId(id)}, {"price", getPurchasePrice(row)}, {"id", id}, {"benefit", offer}});
}

void StoreOffer::keep(const Value& offer) {
    if (!offer) return;
    info();  // the earlier one stays when the store lacks this one
    _unread = offer;
}

const Value& StoreOffer::info() const {
    // The exchange empties _unread, so an offer is described once however often this is called.
    if (const Value offer = std::exchange(_unread, {})) keepBlock(describe(offer), _info);
    return _info;
}

void StoreOffer::buy(Once<> callback) {
    if (!info()) return callback.drop();
    // The callback is shared because the purchase needs a copyable function, and it is parked
    // instead of run here.
    const auto park = [this, bought = SharedCallback(std::move(callback))] { _bought.park(bought); };
    PurchaseControl::getInstance().buy(
        {.storeId = _info["id"].asInt(), .callback = park, .buyTag = ACTIVITY_CENTER_PURCHASE});
}

PlainButton StoreOffer::button(std::function<void()> tap) {
    if (!tap) tap = [this] { buy(); };
    PlainButton button = plain::buy(info()["benefit"]).after(std::move(tap));
    button.then = PlainButton::Then::Stay;
    return button;
}

}
