// The tapping game after a round of the challenge. The client plays it and reports the result, which is held to what
// the status allowed. The record's field "power_bar" has the games that wait, {paid, progress} under "normal" and
// "premium", and under "resume" where a bought deluxe game goes on.

#include "server/GameServer.h"
#include "server/features/challenge/Season.h"

#include <algorithm>

namespace ravo::server::challenge {

namespace {

struct BarForm {
    const char* type;
    int milestones, strikes;
    int64_t coins, chips;  // the most that tapping pays
    Value topPrize() const { return Value::map({{"coins", coins}, {"chips", chips}}); }
};
constexpr BarForm kNormalBar{"normal", 3, 4, 500'000, 20};
constexpr BarForm kDeluxeBar{"premium", 5, 6, 5'000'000, 120};
constexpr int kDeluxeOffer = 190'100;
constexpr double kDeluxePrice = 2.99, kDeluxeFullPrice = 5.99;

Value milestonePrizes() {
    return Value::list({Value::map({{"coins", 100'000}}), Value::map({{"b_store", 30}}), Value::map({{"b_token", 2}}),
                        Value::map({{"chips", 25}}), Value::map({{"coins", 2'000'000}})});
}

Value barStatus(const BarForm& form, const Value& game) {
    Value collected = Value::list();
    for (int milestone = 1; milestone <= kDeluxeBar.milestones; ++milestone)
        collected.push(milestone <= game["paid"].asInt() ? 1 : 0);
    return Value::map({{"critical_strike_count", form.strikes},
                       {"progress_list", milestonePrizes()},
                       {"collected_list", collected},
                       {"progress", game["progress"].asNumber()},
                       {"prize_info", form.topPrize()}});
}

Value grantDeluxeBar(Value& record) {
    Value& bars = record.edit("power_bar");
    const Value game = bars.has("resume") ? bars["resume"] : Value::map();
    bars.set("bought", true).set(kDeluxeBar.type, game).erase("resume");
    return barStatus(kDeluxeBar, game);
}

/// The first deluxe game is sold at a discount.
Value deluxeOffer(Request& request, const Value& record) {
    Value offer = offerRecord(kDeluxeOffer, kDeluxePrice);
    offer.set("coins", coinsFor(request, kDeluxePrice)).set("vip_point", vipPointsFor(kDeluxePrice));
    if (!record["power_bar"].has("bought")) offer.set("origin_price", kDeluxeFullPrice);
    return offer;
}

Value collectPowerBar(Request& request) {
    Value& record = currentRecord(request);
    const Value& result = request.data;
    const bool isNormal = result["type"].text() == kNormalBar.type;
    const BarForm& form = isNormal ? kNormalBar : kDeluxeBar;
    const Value game = record["power_bar"][form.type];
    if (!game || result["type"].text() != form.type) return request.refuse("no such game waits");
    record.edit("power_bar").erase(form.type);

    const auto upTo = [&](const char* field, int64_t most) {
        return std::clamp<int64_t>(result[field].asInt(), 0, most);
    };
    const int64_t reached = upTo("max_progress", form.milestones);
    Value prize = Value::map({{"chips", upTo("chips", form.chips)}});
    for (int64_t milestone = game["paid"].asInt(); milestone < reached; ++milestone)
        addToPrize(prize, milestonePrizes()[milestone]);
    // The client has added the tapped coins itself, so they stay out of the reply's `win`.
    if (!request.earn(upTo("coins", form.coins))) return request.refuse("the coins cannot be booked");
    Value reply = request.grant(prize);
    if (!isNormal) return reply;

    const double normalShare = double{kNormalBar.milestones} / kDeluxeBar.milestones;
    const double progress = std::clamp(result["current_progress"].asNumber(), 0.0, normalShare);
    record.edit("power_bar").set("resume", Value::map({{"paid", reached}, {"progress", progress}}));
    reply.set("golden_power_bar", deluxeOffer(request, record));
    return reply.set("up_to_prize", kDeluxeBar.topPrize()).set("last_up_to_prize", kNormalBar.topPrize());
}

void showWaitingBars(Request& request, Value& reply) {
    const Value& bars = currentRecord(request)["power_bar"];
    for (const BarForm& form : {kNormalBar, kDeluxeBar})
        if (const Value& game = bars[form.type])
            reply.set("power_bar_" + std::string(form.type) + "_status", barStatus(form, game));
}

}

Value grantPowerBar(Value& record) {
    record.edit("power_bar").set(kNormalBar.type, Value::map());
    return barStatus(kNormalBar, {});
}

void addPowerBar(Feature& feature) {
    feature.join("login", showWaitingBars);
    feature.add("collect_power_bar", collectPowerBar);
    feature.sell(kDeluxeOffer, [](Request& request, Sale& sale) {
        sale.type = "activity";
        sale.coins = coinsFor(request, sale.price);
    });
    feature.onPurchase([](Request& request, Sale& sale, Value& reply) {
        if (sale.offer == kDeluxeOffer) reply.set("power_bar_premium_status", grantDeluxeBar(currentRecord(request)));
    });
    feature.addOrder("power_bar", [](GameServer& server, Account& player, const Value& arguments) {
        Value& record = currentRecord(server, player);
        arguments[0].text() == kDeluxeBar.type ? grantDeluxeBar(record) : grantPowerBar(record);
    });
}

}
