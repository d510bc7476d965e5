/*
 * Gives the catalogue's offers their common parts: the record shown for an item, the hooks that
 * sell it, and small helpers for prizes. item and sell both derive the coins from the price
 * through packCoins, so what is shown and what is paid follow one rule.
 */
#include "server/features/catalogue/Packs.h"

#include "server/GameServer.h"

namespace ravo::server::packs {

Value item(ActivityPlay& play, int offer, double price, int slot) {
    return offerRecord(play.request, offer, price, slot).set("coins", packCoins(play.request, price));
}

void sell(ActivityFeature& feature, int offer, Bought bought, std::string type) {
    feature.sell(offer, [type = std::move(type)](ActivityPlay& play, Sale& sale) {
        sale.type = type;
        sale.coins = packCoins(play.request, sale.price);
        sale.picks = play.request.data["pick_list"];
    });
    // Purchase hooks are not tied to an offer, so other offers have to be filtered out here.
    feature.onPurchase([offer, bought = std::move(bought)](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.offer == offer) bought(play, sale, reply);
    });
}

std::optional<ActivityRun> unnamedRun(Request& request, int id, std::optional<double> time) {
    for (const ActivityRun& run : PlayersCalendar(request, time).running())
        if (run.id == id) return run;
    return std::nullopt;
}

Value coins(ActivityPlay& play, double dollars) { return coinPrize(coinsFor(play.request, dollars)); }

Value chips(int64_t count) { return Value::map({{"chips", count}}); }

Value sum(const Value& prizes) {
    Sale total;  // adds prizes up
    for (const Value& prize : prizes.items()) total.addBonus(prize);
    return total.bonus;
}

// Both ends can be drawn, hence the - 1; the list must have at least one entry.
int64_t draw(ActivityPlay& play, size_t count) {
    return play.request.server.random().whole(0, static_cast<int64_t>(count) - 1);
}

void count(Value& state, std::string_view field, int64_t more) { state.set(field, state[field].asInt() + more); }

}
