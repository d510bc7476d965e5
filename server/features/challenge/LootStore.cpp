// The lucky-loot store of the challenge, and the rebates of its cooking game.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/features/challenge/Season.h"

#include <algorithm>

namespace ravo::server::challenge {

namespace {

struct Good {
    int id;  // the client hides most ids below 32: they belong to other features
    const char* kind;
    int amount, price, limit;               // the limit holds for a season
    int discounted = 0, discountPrice = 0;  // so many of the first purchases cost this
};
constexpr Good kGoods[] = {
    {1, "coins", 250'000, 40, 5},
    {8, "chips", 10, 60, 5},
    {9, "b_token", 3, 50, 3, 1, 25},
    {32, "double_xp", 1800, 100, 2},
    {33, "coins", 2'000'000, 280, 2, 1, 200},
    {34, "chips", 60, 300, 1},
};

/// The goods' coins are those of a player with large bets.
int64_t amountOf(Request& request, const Good& good) {
    // The `string_view` makes this compare the text; two plain `const char*` would compare
    // addresses.
    return good.kind == std::string_view("coins") ? atHisBets(request, good.amount) : good.amount;
}

constexpr const char* kRebatesActivity = "cooking_rebates";
// Fifteen steps of the cooking game earn all five rebates, ten tokens in all.
constexpr int kRebates = 5;
constexpr int kStepsPerRebate = 3, kTokensPerRebate = 2;

void showLootStore(Request& request, Value& reply) {
    const Value& record = currentRecord(request);
    Value store = Value::map({{"b_store", record["points"].asInt()}});
    for (const Good& good : kGoods) {
        const int64_t bought = record["bought"][good.id].asInt();
        store.edit("store_info").set(good.id, Value::list({good.kind, amountOf(request, good)}));
        store.edit("b_store_price_config").set(good.id, good.price);
        store.edit("b_store_buy_times_limit").set(good.id, good.limit);
        // Sends how many may still be bought, not how many have been.
        store.edit("b_store_buy_times").set(good.id, good.limit - bought);
        if (good.discounted == 0) continue;
        // Purchases at the full price count as well, so `bought` can exceed `discounted`: good 9
        // bought twice gives 1 - 2, shown as 0.
        const int64_t left = std::max<int64_t>(0, good.discounted - bought);
        store.edit("discount_store_data").set(good.id, Value::list({good.discounted, left, good.discountPrice}));
    }
    reply.set("b_store_manager", store);
}

Value buyGood(Request& request) {
    // The client names just the good and the count; kind, amount and price come from the table.
    const Good* good = std::ranges::find(kGoods, request.data["b_store_id"].asInt(), &Good::id);
    if (good == std::end(kGoods)) return request.refuse("no such good");
    Value& record = currentRecord(request);
    const bool atDiscount = request.data["discount"].asBool();
    const int64_t count = request.data["count"].asInt();
    // Both prices share one count of purchases. Good 9 starts with one left at the discount and
    // three at the full price; after one purchase, at either price, it is none and two.
    const int64_t left = (atDiscount ? good->discounted : good->limit) - record["bought"][good->id].asInt();
    // Has to come before the price is worked out: a negative count would make a negative price and
    // add points. The upper limit also keeps the products below small.
    if (count < 1 || count > left) return request.refuse("not so many are left");
    const int64_t price = count * (atDiscount ? good->discountPrice : good->price);
    if (price > record["points"].asInt()) return request.refuse("too few store points");

    // Points and count are booked before the grant, and the store is shown last, so the reply has
    // the new balance and what is left.
    addToField(record, "points", -price);
    addToField(record.edit("bought"), std::to_string(good->id), count);
    Value reply = request.grant(Value::map({{good->kind, amountOf(request, *good) * count}}));
    showLootStore(request, reply);
    return reply;
}

/// For each rebate: 0 not earned yet, 1 it waits, 2 collected.
Value rebateStates(const Value& record) {
    // Whole rebates only: 7 steps have earned 2. The steps are those of the cooking game,
    // whichever game is chosen.
    const int64_t earned = record["games"]["cooking"]["steps"].asInt() / kStepsPerRebate;
    Value states = Value::list();
    for (int index = 1; index <= kRebates; ++index)
        states.push(record["rebates"].has(index) ? 2 : index <= earned ? 1 : 0);
    return states;
}

Value collectRebates(Request& request) {
    Value& record = currentRecord(request);
    // A missing index becomes -1, which matches no rebate. As 0 it would take all that wait.
    const int tokens = takeRebates(record, request.data["index"].asInt(-1));
    if (tokens == 0) return request.refuse("no rebate waits");
    // `takeRebates` only marks and counts, so the tokens still have to be booked, here straight
    // into the record.
    addToField(record, "token", tokens);
    return Value::map({{"status", rebateStates(record)}, {"token", record["token"]}});
}

}

void addLootStore(Feature& feature) {
    feature.join({"login", "keepalive"}, showLootStore);
    feature.add("consume_b_store_point", buyGood);
    // Points won as a prize come through here and are also reported as `lucky_loot`. `buyGood`
    // takes points off directly, so spending them is not reported.
    feature.addPrizeKind("b_store", [](Request& request, const Value& amount, Value& granted) {
        Value& record = currentRecord(request);
        addToField(record, "points", amount.asInt());
        request.did("lucky_loot", amount.asInt());
        granted.set("all_b_store", record["points"]);
    });
}

void showRebates(Request& request, Value& reply) {
    // The status is shown while the activity is open and cooking is the chosen game; otherwise the
    // reply stays as it was.
    if (!ActivityFeature::open(request, {kRebatesActivity})) return;
    const Value& record = currentRecord(request);
    if (record["choice"].text() != "cooking") return;
    reply.set("cooking_rebates", Value::map({{"status", rebateStates(record)}, {"tokens_each", kTokensPerRebate}}));
}

int takeRebates(Value& record, int64_t wanted) {
    // Worked out once, before any mark is set. The list counts from 0, the rebates from 1.
    const Value states = rebateStates(record);
    int tokens = 0;
    for (int index = 1; index <= kRebates; ++index) {
        if (states[index - 1].asInt() != 1 || (wanted != 0 && wanted != index)) continue;
        // Marked as collected at once, so that a second call finds nothing to pay. The caller must
        // book the returned tokens, or they are lost.
        record.edit("rebates").set(index, true);
        tokens += kTokensPerRebate;
    }
    return tokens;
}

void addRebates(Commands& commands, Feature& feature) {
    ActivityFeature(commands, {kRebatesActivity}).owes([](ActivityPlay& play) {
        // Without a number it takes all that wait. They leave as a `b_token` prize, or as an empty
        // value when there are none.
        const int tokens = takeRebates(currentRecord(play.request));
        return tokens > 0 ? Value::map({{"b_token", tokens}}) : Value();
    });
    feature.join({"login", "keepalive"}, showRebates);
    feature.add("collect_cooking_rebates", collectRebates);
}

}
