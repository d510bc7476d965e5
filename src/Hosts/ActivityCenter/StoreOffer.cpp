#include "src/Hosts/ActivityCenter/StoreOffer.h"

#include "src/Common/Prices.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

Value StoreOffer::describe(const Value& offer) {
    const int64_t id = offer["item_id"].asInt();
    const Value row = STORE_ITEMS(id);
    if (!row) return {};
    return Value::map({{"item", getProductId(id)}, {"price", getPurchasePrice(row)}, {"id", id}, {"benefit", offer}});
}

void StoreOffer::keep(const Value& offer) { keepBlock(describe(offer), _info); }

void StoreOffer::buy(Once<> callback) {
    if (!_info) return callback.drop();
    const auto park = [this, bought = SharedCallback(std::move(callback))] { _bought.park(bought); };
    PurchaseControl::getInstance().buy(
        {.storeId = _info["id"].asInt(), .callback = park, .buyTag = ACTIVITY_CENTER_PURCHASE});
}

PlainButton StoreOffer::button(std::function<void()> tap) {
    if (!tap) tap = [this] { buy(); };
    PlainButton button = plain::buy(_info["benefit"]).after(std::move(tap));
    button.then = PlainButton::Then::Stay;
    return button;
}

}
