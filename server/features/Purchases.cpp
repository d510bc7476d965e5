// Verifies practice receipts, keeps what was bought until it is collected, and takes chips for the features.
//
// A player's record "purchases": {count, total, last, max, time, orders: {<order>: p_identify}, open: [reply + sale]}.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"

#include <algorithm>
#include <cmath>

namespace ravo::server {

namespace {

// Takes a purchase through two commands. "new_pay" checks the receipt, lets a seller fill the sale
// and sets it aside in "open"; "collect_store" later takes it out, books the coins and chips and
// runs the shop's listeners. Between the two, the login reply offers the oldest open purchase, so
// one that was interrupted is not lost. "consume_chips" is separate and passes a request to the
// feature that sells for chips.
constexpr int kReceiptVerified = 0;
constexpr int kReceiptRejected = 1;
constexpr size_t kLongestOrder = 64;
constexpr std::string_view kProductPrefix = "games.ravo.client.";

Value payStatus(int status, const std::string& order) { return Value::map({{"status", status}, {"order_id", order}}); }

bool isOrderOfAnother(Request& request, const std::string& order) {
    return std::ranges::any_of(request.server.accounts().all(), [&](const Account* account) {
        // The player himself is left out, because newPay has already answered his own repeated
        // orders.
        return account != &request.player() && (*account)["purchases"]["orders"].has(order);
    });
}

/// Asks the item's seller. Money was paid, so an item that nobody sells now gives coins.
void fillSale(Request& request, Sale& sale, const std::string& kind) {
    const Shop& shop = request.server.commands().shop();
    if (const auto seller = shop.offers.find(sale.offer); seller != shop.offers.end()) seller->second(request, sale);
    // Both sellers may be asked, the one for the offer first, so the one for the kind can still
    // change the sale.
    if (const auto seller = shop.kinds.find(kind); seller != shop.kinds.end()) seller->second(request, sale);
    // An empty type means that no seller took the sale. The PC deal's seller, for one, leaves it
    // so when the deal was no longer offered, and the pack's ordinary coins follow.
    if (!sale.type.empty()) return;
    sale.type = "store";
    sale.coins = packCoins(request, sale.price);
}

Value setAside(Request& request, Sale sale, const std::string& order) {
    Value& record = request.record("purchases");
    // The count also serves as the purchase's "p_identify", so it must only grow: it links the
    // order, the open entry and the collecting request.
    const int64_t count = record["count"].asInt() + 1;
    // Rounded to whole cents each time, so that floating-point errors do not pile up over many
    // purchases.
    const double total = std::round((record["total"].asNumber() + sale.price) * 100) / 100;
    record.set("count", count).set("total", total).set("last", sale.price);
    record.set("max", std::max(record["max"].asNumber(), sale.price)).set("time", std::floor(request.server.now()));
    record.edit("orders").set(order, count);

    Value reply = payStatus(kReceiptVerified, order);
    reply.set("type", sale.type).set("item_id", sale.item).set("p_identify", count);
    reply.set("last_purchase", sale.price).set("total_purchase", total).set("purchase_count", count);
    reply.set("first_store_buy", 1).set("buy_coins", sale.coins).set("buy_chips", sale.chips);
    const int64_t points = vipPointsFor(request, sale.price);
    // The VIP points are added at payment, not at collection. A repeated order is answered from
    // the stored reply and adds none.
    reply.set("vip_level_up", Value::list({addVipPoints(request.server.tables(), request.player(), points)}));
    // The seller's own fields come last and so replace standard ones of the same name.
    for (const auto& [name, field] : sale.fields.fields()) reply.set(name, field);
    // The reply is kept to answer a repeated order, the sale to book it at collection.
    record.edit("open").push(Value::map({{"reply", reply}, {"sale", sale.stored()}}));
    return reply;
}

/// The place in "open" of a purchase that is not collected yet; -1 when there is none.
int64_t findOpenPurchase(const Value& record, const Value& identify) {
    for (size_t i = 0; i < record["open"].size(); ++i)
        if (record["open"][i]["reply"]["p_identify"] == identify) return static_cast<int64_t>(i);
    return -1;
}

Value newPay(Request& request) {
    const Value receipt = json::parse(request.data["data"].text());
    const std::string order = receipt["order"].asText();
    if (!receipt.has("practice") || order.empty() || order.size() > kLongestOrder)
        return payStatus(kReceiptRejected, {});

    if (const Value planned = request.player()["next_pay_status"]) {
        // The planned status serves for one payment. As it returns before anything is recorded,
        // the same order can be sent again and is then treated as new.
        request.player().set("next_pay_status", {});
        return payStatus(static_cast<int>(planned.asInt()), order);
    }

    // An order counts once. Until it is collected it gets its first answer again, then one without a prize.
    const Value& record = request.record("purchases");
    if (const Value identify = record["orders"][order]) {
        const int64_t open = findOpenPurchase(record, identify);
        if (open >= 0) return record["open"][open]["reply"];
        return payStatus(kReceiptVerified, order).set("p_identify", identify);
    }

    const int64_t item = request.data["item_id"].asInt();
    const Value row = storeItem(request.server.tables(), item);
    // The product must be the prefix followed by the item's own name from the table, so a receipt
    // for one item does not pay for another.
    const bool isItsProduct = row && receipt["product"].text() == std::string(kProductPrefix) + row[1].asText();
    if (!isItsProduct || isOrderOfAnother(request, order)) return payStatus(kReceiptRejected, order);

    Sale sale = saleOf(static_cast<int>(item), row[2].asNumber());
    const double now = request.server.now(), time = receipt["time"].asNumber();
    // A payment time in the future is cut to now, and a missing one counts as now: at 1,000, a
    // receipt time of 1,500 gives 1,000 and one of 500 stays 500.
    sale.time = time > 0 ? std::min(time, now) : now;
    // Notes the activities that ran when he paid, so that collecting after their end still finds
    // them.
    sale.runs = ActivityFeature::runsAt(request, sale.time);
    // Set while the sale is priced and set aside, and cleared right after, so that the rest of the
    // request is not dated to the payment.
    request.paidAt = sale.time;
    fillSale(request, sale, row[0].asText());
    Value reply = setAside(request, std::move(sale), order);
    request.paidAt.reset();
    return reply;
}

void addStoreInfoTo(Request& request, Value& reply) {
    if (const Value info = request.server.commands().shop().storeInfo(request)) reply.set("store_info", info);
}

/// The oldest purchase that was verified and never collected.
void addLoginReward(Request& request, Value& reply) {
    const Value& oldest = request.record("purchases")["open"][0]["reply"];
    if (oldest) reply.set("login_reward", oldest);
}

/// A purchase that was collected before is answered all the same, without a prize.
Value collectStore(Request& request) {
    Value& record = request.record("purchases");
    Value reply = Value::map();
    Value bonus;
    if (const int64_t open = findOpenPurchase(record, request.data["p_identify"]); open >= 0) {
        Sale sale = Sale::read(record["open"][open]["sale"]);
        // The sale was read before its entry goes. Removing it here also lets addLoginReward below
        // offer the next open purchase.
        record.edit("open").erase(open);
        if (!sale.runs.isMap()) {  // an order from before they were noted
            sale.time = request.server.now();
            sale.runs = ActivityFeature::runsAt(request, sale.time);
        }
        if (!request.earn(sale.coins) || !request.earn(sale.chips, Money::Chips))
            return request.refuse("the purchase cannot be booked");
        request.paidAt = sale.time;
        // The listeners run after the coins and chips are booked, under the time of payment. The
        // bonus is copied after them, so it includes what they changed in it.
        for (const Shop::Listener& listener : request.server.commands().shop().listeners)
            listener(request, sale, reply);
        request.paidAt.reset();
        reply.set("type", sale.type).set("booked", Value::map({{"win", sale.coins}}));
        bonus = sale.bonus;
    }
    for (const auto& [name, field] : request.grant(bonus).fields()) reply.set(name, field);
    request.tellChips(reply);
    addStoreInfoTo(request, reply);
    addLoginReward(request, reply);
    return reply;
}

Value consumeChips(Request& request) {
    const auto& spends = request.server.commands().shop().chipSpends;
    const auto spend = spends.find(request.data["type"].asText());
    if (spend == spends.end()) return request.refuse("chips buy nothing of this type");
    Value reply = spend->second(request);
    // A spend reports failure through the request's refusal, not its return value, so this is
    // checked before the reply is filled.
    if (!request.refusal.empty()) return {};
    request.tellChips(reply);
    return reply.set("type", spend->first);
}

void addPurchaseHistory(Request& request, Value& reply) {
    const Value& record = request.record("purchases");
    if (!record.has("count")) return;
    reply.set("last_purchase", record["last"]).set("max_purchase", record["max"]);
    reply.set("total_purchase", record["total"]).set("first_store_buy", 1);
    // At least 1, even for a purchase made within the same second.
    reply.set("last_purchase_time", std::max(1.0, std::floor(request.server.now()) - record["time"].asNumber()));
}

}

void loadPurchases(Commands& commands) {
    commands.add("new_pay", newPay);
    commands.add("collect_store", collectStore);
    commands.add("consume_chips", consumeChips);
    commands.join("login", addPurchaseHistory);
    commands.join("login", addLoginReward);
    commands.join("login", addStoreInfoTo);
    commands.join("keepalive", addStoreInfoTo);

    Feature(commands, "store").addOrder("status", [](GameServer&, Account& player, const Value& arguments) {
        // Kept in the player until his next "new_pay" reads and clears it.
        player.set("next_pay_status", arguments[0]);
    });

    // Practice purchases need no store token, and leave no order open at a store.
    commands.add("get_windows_token", [](Request&) { return Value::map(); });
    commands.add("create_xsolla_payment", [](Request&) { return Value::map(); });
    commands.add("search_all_windows_product_ids", [](Request&) {
        return Value::map({{"product_ids", Value::list()}});
    });
}

}
