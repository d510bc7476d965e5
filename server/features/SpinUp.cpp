// The spin-up: who has bought a coin pack may pay the same once more for a turn of a wheel that multiplies its coins.
// Purchases fill a bar, which raises the wheel's level. docs/protocol/store-deals.md.
// A player's record: {purchases: since the wheel was last turned at the highest level, packs: {<price>: the coins that
// the wheel he was last offered multiplies}}.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"

#include <algorithm>

namespace ravo::server {

namespace spinUp {
namespace {

constexpr int kOffer = 20002;
constexpr int64_t kFullBar = 6, kPurchasesForLevel = 3;
constexpr double kFactors[] = {2, 2.5, 3}, kSuperFactors[] = {3, 4, 5};  // by level
constexpr int kWedges[] = {100, 120, 100, 150, 110, 130, 100, 200};      // percent

bool isSuper(const ActivityPlay& play) { return play.name == "super_spin_up"; }
int64_t progress(const ActivityPlay& play) { return std::min(play.state["purchases"].asInt(), kFullBar); }
int64_t level(const ActivityPlay& play) { return 1 + progress(play) / kPurchasesForLevel; }

Value wheel(ActivityPlay& play, double price) {
    const double factor = (isSuper(play) ? kSuperFactors : kFactors)[level(play) - 1];
    const int64_t pack = play.state["packs"][Value(price).asText()].asInt(packCoins(play.request, price));
    const double coins = static_cast<double>(pack) * factor;
    Value wedges = Value::list();
    for (const int percent : kWedges) wedges.push(static_cast<int64_t>(coins * percent / 100));
    return wedges;
}

void offer(ActivityPlay& play, Value& reply) {
    const bool isFollowed = reply["type"] == "store" || reply["type"] == "spinup";
    if (!isFollowed || reply["buy_coins"].asInt() <= 0) return;
    const double price = reply["last_purchase"].asNumber();
    // A sale counts; a coupon was for one purchase, and turns can be repeated.
    play.state.edit("packs").set(Value(price).asText(), packCoins(play.request, price));
    reply.set("spinup_item",
              offerRecord(play.request, kOffer, price).set("wheel", wheel(play, price)).set("level", level(play)));
}

void sell(ActivityPlay& play, Sale& sale) {
    const Value wedges = wheel(play, sale.price);
    const int64_t won = play.request.server.random().whole(0, std::ssize(kWedges) - 1);
    sale.type = "spinup";
    sale.coins = wedges[won].asInt();
    sale.fields.set("spinup", Value::map({{"wheel", wedges}, {"win_idx", won + 1}}));
    if (progress(play) == kFullBar) play.state.set("purchases", 0);
}

/// Its own turns do not count.
void countPurchase(ActivityPlay& play, Sale& sale, Value&) {
    if (sale.offer != kOffer) play.state.set("purchases", progress(play) + 1);
}

Value status(ActivityPlay& play) {
    return Value::map(
        {{"level", level(play)}, {"spin_up_boost_progress", progress(play)}, {"is_super", isSuper(play) ? 1 : 0}});
}

}
}

void loadSpinUp(Commands& commands) {
    ActivityFeature feature(commands, {"spinup", "super_spin_up"});
    feature.join("new_pay", spinUp::offer);
    feature.sell(spinUp::kOffer, spinUp::sell);
    feature.onPurchase(spinUp::countPurchase);
    feature.addBlock("spinup_data", {"store_info"}, spinUp::status);
}

}
