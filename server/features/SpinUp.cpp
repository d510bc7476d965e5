// The spin-up: who has bought a coin pack may pay the same once more for a turn of a wheel that multiplies its coins.
// Purchases fill a bar, which raises the wheel's level. docs/protocol/store-deals.md.
// A player's record: {purchases: since the wheel was last turned at the highest level, offered: {<price>: {level,
// wheel}}}.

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

/// The wheel that the bar brings now.
Value makeWheel(ActivityPlay& play, double price) {
    const double factor = (isSuper(play) ? kSuperFactors : kFactors)[level(play) - 1];
    const double coins = static_cast<double>(packCoins(play.request, price)) * factor;
    Value wedges = Value::list();
    for (const int percent : kWedges) wedges.push(static_cast<int64_t>(coins * percent / 100));
    return Value::map({{"level", level(play)}, {"wheel", wedges}});
}

void offer(ActivityPlay& play, Value& reply) {
    const bool isFollowed = reply["type"] == "store" || reply["type"] == "spinup";
    if (!isFollowed || reply["buy_coins"].asInt() <= 0) return;
    const double price = reply["last_purchase"].asNumber();
    // A sale counts; a coupon was for one purchase, and turns can be repeated.
    const Value offered = makeWheel(play, price);
    play.state.edit("offered").set(Value(price).asText(), offered);
    reply.set("spinup_item",
              offerRecord(play.request, kOffer, price).set("wheel", offered["wheel"]).set("level", offered["level"]));
}

/// The wheel that he was shown turns, though a sale has ended since, or the pack before it has filled the bar.
void sell(ActivityPlay& play, Sale& sale) {
    const Value shown = play.state["offered"][Value(sale.price).asText()];
    const Value offered = shown ? shown : makeWheel(play, sale.price);
    const Value& wedges = offered["wheel"];
    const int64_t won = play.request.server.random().whole(0, std::ssize(kWedges) - 1);
    sale.type = "spinup";
    sale.coins = wedges[won].asInt();
    sale.fields.set("spinup", Value::map({{"wheel", wedges}, {"win_idx", won + 1}}));
    if (offered["level"] == std::ssize(kFactors)) play.state.set("purchases", 0);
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
