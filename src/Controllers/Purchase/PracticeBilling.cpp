/*
 * Stands in for a shop by keeping orders in a local store. Buying opens the sheet; Pay writes an
 * open order to the store, and closing the sheet reports the outcome. An order stays among the
 * open ones, and is reported by unfinished, until finish erases it, so a purchase that was paid
 * but not delivered survives a restart.
 */
#include "src/Controllers/Purchase/PracticeBilling.h"

#include "engine/scene/Label.h"
#include "src/Common/Native.h"
#include "src/Common/Prices.h"
#include "src/Common/ServerClock.h"
#include "src/Model/JsonStore.h"
#include "src/UI/PopupController.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

namespace {

constexpr std::string_view kPracticeOrders = "practice_orders";  // {count, open: {<order>: {product, time}}}

JsonStore practiceStore() { return JsonStore("spinindex.db"); }

/// Orders of older versions are the product alone.
Billing::Purchase practicePurchase(std::string_view order, const Value& stored) {
    const std::string product = stored.isText() ? stored.asText() : stored["product"].asText();
    Value receipt = Value::map({{"practice", 1}, {"order", order}, {"product", product}});
    if (stored.has("time")) receipt.set("time", stored["time"]);
    return {product, std::string(order), json::write(receipt)};
}

/// The time keeps order ids apart after a reinstall, when the count begins again.
Billing::Purchase placePracticeOrder(const Value& bought) {
    // The whole record is read, changed and written back, so count and open orders are saved
    // together. The order is stored before it is returned, and thus before the buyer hears of it.
    Value orders = practiceStore().get(kPracticeOrders);
    const int64_t count = orders["count"].asInt() + 1;
    const std::string order =
        fmt::format("practice-{}-{:.0f}-{}", hash(getDeviceId()).substr(0, 8), app().clock().now(), count);
    orders.set("count", count).edit("open").set(order, bought);
    practiceStore().set(kPracticeOrders, orders);
    return practicePurchase(order, bought);
}

/// A product's suffix is its price in cents.
double practicePrice(std::string_view product) {
    // A product ending in ".499" costs 4.99. Without a dot, rfind gives npos, adding 1 wraps to 0,
    // and the whole name is read as the number.
    return Value(product.substr(product.rfind('.') + 1)).asNumber() / 100;
}

}

void PracticeBilling::buy(const std::string& product, Function<void(Outcome, const Purchase&)> done) {
    // Shared between the sheet's Pay and the closing callback. It stays empty unless Pay ran, and
    // an empty order is what tells Cancelled from Done.
    const auto paid = std::make_shared<Purchase>();
    const Value bought = Value::map({{"product", product}, {"time", std::floor(getServerTime() / 1000)}});
    const PracticeSheet::Calls calls{.pay = [paid, bought] { *paid = placePracticeOrder(bought); }};
    const PopupData data = PopupData(Value::map({{"price", practicePrice(product)}})).with(calls);
    // The callback is mutable so that it can move done onward, which makes it good for one call
    // only.
    popups().popupDialogDirectly("practice_purchase", data, [paid, done = std::move(done)]() mutable {
        app().post(
            [paid, done = std::move(done)] { done(paid->order.empty() ? Outcome::Cancelled : Outcome::Done, *paid); });
    });
}

void PracticeBilling::unfinished(Function<void(const std::vector<Purchase>&)> found) {
    // The open orders are read when the posted call runs, not when it is posted.
    app().post([found = std::move(found)] { found(openOrders()); });
}

// Only the open order goes; the count stays, so its number is not given out again.
void PracticeBilling::finish(const Purchase& purchase) {
    Value orders = practiceStore().get(kPracticeOrders);
    orders.edit("open").erase(purchase.order);
    practiceStore().set(kPracticeOrders, orders);
}

std::vector<Billing::Purchase> PracticeBilling::openOrders() {
    const Value orders = practiceStore().get(kPracticeOrders);
    std::vector<Purchase> open;
    for (const auto& [order, bought] : orders["open"].fields()) open.push_back(practicePurchase(order, bought));
    return open;
}

PracticeSheet::PracticeSheet(const PopupData& data)
    : CreatorNode("store/ui/practice_purchase"), _price(data["price"].asNumber()), _calls(data.take<Calls>()) {}

void PracticeSheet::loadControls() {
    at<Label>("root.price").setText(convertPrice(_price));
    onTap("root.btn_cancel", [this] { hide(); });
    // Pay has to come before hide, because the closing callback judges the purchase by the order
    // that pay fills in. Cancel and the back key just hide.
    onTap("root.btn_pay", [this] {
        if (_calls.pay) _calls.pay();
        hide();
    });
}

}
