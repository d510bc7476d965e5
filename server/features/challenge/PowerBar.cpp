// The tapping game after a round of the challenge. The client plays it and reports the result, which is held to what
// the status allowed. The record's field "power_bar" lists the games that wait, each {paid, progress}, under "normal"
// and "premium", and has under "resume" where a bought deluxe game goes on.

#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/features/challenge/Season.h"

#include <algorithm>

namespace ravo::server::challenge {

namespace {

struct BarForm {
    const char* type;
    int milestones, strikes;
    int64_t coinsAtBets, chips;  // the most that tapping pays
    // Coins grow with the player's bets; the chips are the same for everybody.
    int64_t coins(Request& request) const { return atHisBets(request, coinsAtBets); }
    Value topPrize(Request& request) const { return Value::map({{"coins", coins(request)}, {"chips", chips}}); }
};
// The two forms share one row of milestone prizes: the normal game can reach the first three, the
// deluxe game all five.
constexpr BarForm kNormalBar{"normal", 3, 4, 25'000, 20};
constexpr BarForm kDeluxeBar{"premium", 5, 6, 2'500'000, 120};
constexpr int kDeluxeOffer = 190'100;
constexpr double kFirstDeluxePrice = 2.99, kDeluxePrice = 5.99;

// In the order of the milestones. There must be as many as `kDeluxeBar.milestones`, because
// `collectPowerBar` uses the milestone as the index.
Value milestonePrizes(Request& request) {
    const auto coins = [&](int64_t amount) { return Value::map({{"coins", atHisBets(request, amount)}}); };
    return Value::list({coins(10'000), Value::map({{"b_store", 30}}), Value::map({{"b_token", 2}}),
                        Value::map({{"chips", 25}}), coins(1'000'000)});
}

Value barStatus(Request& request, const BarForm& form, const Value& game) {
    Value collected = Value::list();
    // Five flags for either form, to match the five prizes. With 3 paid they are 1, 1, 1, 0, 0.
    for (int milestone = 1; milestone <= kDeluxeBar.milestones; ++milestone)
        collected.push(milestone <= game["paid"].asInt() ? 1 : 0);
    return Value::map({{"critical_strike_count", form.strikes},
                       {"progress_list", milestonePrizes(request)},
                       {"collected_list", collected},
                       {"progress", game["progress"].asNumber()},
                       {"prize_info", form.topPrize(request)}});
}

/// A list. Older accounts have one game in its place.
Value waitingBars(const Value& record, const BarForm& form) {
    const Value& waiting = record["power_bar"][form.type];
    return waiting.isMap() ? Value::list({waiting}) : waiting;
}
void addBar(Value& record, const BarForm& form, const Value& game) {
    // New games go to the end and `collectPowerBar` takes from the front, so the oldest is played
    // first.
    record.edit("power_bar").set(form.type, waitingBars(record, form).push(game));
}
void addDeluxeBar(Value& record) {
    // Taken out before `resume` is erased below. It carries the milestones already paid, so the
    // deluxe game does not pay them again.
    const Value resumed = record["power_bar"]["resume"];
    addBar(record, kDeluxeBar, resumed ? resumed : Value::map());
    // `bought` ends the special price for good, and without `resume` a further deluxe game starts
    // from nothing.
    record.edit("power_bar").set("bought", true).erase("resume");
}
void addNormalBar(Value& record) { addBar(record, kNormalBar, Value::map()); }

/// The first deluxe game that a player buys has a special price, and the coins of the others.
Value deluxeOffer(Request& request, const Value& record) {
    const bool isFirst = !record["power_bar"].has("bought");
    Value offer = offerRecord(request, kDeluxeOffer, isFirst ? kFirstDeluxePrice : kDeluxePrice);
    // By the full price in either case, so the cheaper first game brings no fewer coins.
    offer.set("coins", packCoins(request, kDeluxePrice));
    if (isFirst) offer.set("origin_price", kDeluxePrice);
    return offer;
}

/// The next one of each form.
void showWaitingBars(Request& request, Value& reply) {
    const Value& record = currentRecord(request);
    for (const BarForm& form : {kNormalBar, kDeluxeBar})
        if (const Value game = waitingBars(record, form)[0])
            reply.set("power_bar_" + std::string(form.type) + "_status", barStatus(request, form, game));
}

Value collectPowerBar(Request& request) {
    Value& record = currentRecord(request);
    const Value& result = request.data;
    const bool isNormal = result["type"].text() == kNormalBar.type;
    // Any type but "normal" gets the deluxe form here, so the check below compares the text once
    // more to refuse unknown types.
    const BarForm& form = isNormal ? kNormalBar : kDeluxeBar;
    Value waiting = waitingBars(record, form);
    const Value game = waiting[0];
    if (!game || result["type"].text() != form.type) return request.refuse("no such game waits");
    // Taken off the list before anything is paid, so that one game cannot be collected twice.
    waiting.erase(0);
    record.edit("power_bar").set(form.type, waiting);

    // Holds a reported number between 0 and what the form allows.
    const auto upTo = [&](const char* field, int64_t most) {
        return std::clamp<int64_t>(result[field].asInt(), 0, most);
    };
    const int64_t reached = upTo("max_progress", form.milestones);
    Value prize = Value::map({{"chips", upTo("chips", form.chips)}});
    // `paid` and `reached` are counts, so the loop pays exactly the milestones between them. A
    // resumed game with 3 paid that reaches 5 pays the fourth and fifth; one that gets no further
    // than before pays none.
    for (int64_t milestone = game["paid"].asInt(); milestone < reached; ++milestone)
        addToPrize(prize, milestonePrizes(request)[milestone]);
    // The client has added the tapped coins itself, so they stay out of the reply's `win`.
    if (!request.earn(upTo("coins", form.coins(request)))) return request.refuse("the coins cannot be booked");
    Value reply = request.grant(prize);
    showWaitingBars(request, reply);
    if (!isNormal) return reply;

    // 3 / 5 = 0.6: a full normal bar is that much of the deluxe one, so a resumed game starts no
    // further along.
    const double normalShare = double{kNormalBar.milestones} / kDeluxeBar.milestones;
    const double progress = std::clamp(result["current_progress"].asNumber(), 0.0, normalShare);
    // Each normal game that is collected replaces this, so a deluxe game goes on from the latest
    // one.
    record.edit("power_bar").set("resume", Value::map({{"paid", reached}, {"progress", progress}}));
    reply.set("golden_power_bar", deluxeOffer(request, record));
    return reply.set("up_to_prize", kDeluxeBar.topPrize(request)).set("last_up_to_prize", kNormalBar.topPrize(request));
}

}

Value grantPowerBar(Request& request, Value& record) {
    addNormalBar(record);
    // The status of a fresh game with nothing paid, even when older ones still wait before it.
    return barStatus(request, kNormalBar, {});
}

void addPowerBar(Feature& feature) {
    feature.join("login", showWaitingBars);
    feature.add("collect_power_bar", collectPowerBar);
    feature.sell(kDeluxeOffer, [](Request& request, Sale& sale) {
        // Has to be read before `addDeluxeBar` sets `bought`; after that, the sale would bring
        // just the coins of the special price.
        const bool isFirst = !currentRecord(request)["power_bar"].has("bought");
        sale.type = "activity";
        sale.coins = packCoins(request, isFirst ? kDeluxePrice : sale.price);
    });
    feature.onPurchase([](Request& request, Sale& sale, Value& reply) {
        // This is called for sales of other offers too.
        if (sale.offer != kDeluxeOffer) return;
        Value& record = currentRecord(request);
        addDeluxeBar(record);
        // Shows the first game in the list, which is an older one if that still waits.
        reply.set("power_bar_premium_status", barStatus(request, kDeluxeBar, waitingBars(record, kDeluxeBar)[0]));
    });
    feature.addOrder("power_bar", [](GameServer& server, Account& player, const Value& arguments) {
        Value& record = currentRecord(server, player);
        // "premium" adds a deluxe game, anything else a normal one.
        arguments[0].text() == kDeluxeBar.type ? addDeluxeBar(record) : addNormalBar(record);
    });
}

}
