#pragma once
// What the festivals' files share.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/VipTier.h"
#include "server/activities/Rules.h"

namespace ravo::server::festival {

inline constexpr int64_t kDaySeconds = 86'400;

inline int64_t now(const Request& request) { return static_cast<int64_t>(request.server.now()); }
inline int flag(bool isSet) { return isSet ? 1 : 0; }
inline Value chipPrize(int64_t chips) { return Value::map({{"chips", chips}}); }

/// A counter of the player's record; returns its new value.
inline int64_t count(Value& state, std::string_view field, int64_t more = 1) {
    const int64_t sum = state[field].asInt() + more;
    state.set(field, sum);
    return sum;
}

inline Value mission(std::string_view type, int64_t current, int64_t target) {
    return Value::map({{"mission_type", type}, {"current", current}, {"target", target}});
}

/// An offer that gives the store's plain coins, beside what it unlocks.
inline Value coinOffer(Request& request, int offer, double price, int slot = 0) {
    return offerRecord(request, offer, price, slot).set("coins", packCoins(request, price));
}

/// Of a track that he has paid for. Like all coins that are sold it follows his VIP tier.
inline Value boughtPrize(Request& request, int64_t coins) {
    return coinPrize(atVipTier(request, atHisBets(request, coins)));
}

inline void sellCoins(ActivityPlay& play, Sale& sale) {
    sale.type = "activity";
    sale.coins = packCoins(play.request, sale.price);
}

}
