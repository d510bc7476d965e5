// Coins that the server gives without a game.

#include "server/GameServer.h"

namespace ravo::server {

namespace {

constexpr int64_t kRatingCoins = 100'000;

/// Once an account, for rating the game.
Value collectRateCoins(Request& request) {
    Account& player = request.player();
    Value reply = Value::map({{"has_rated", 1}});
    if (player["has_rated"]) return reply;
    player.set("has_rated", 1);
    request.earn(kRatingCoins);
    return reply.set("reward_coins", kRatingCoins).set("coins", player.balance());
}

}

void loadWallet(Commands& commands) {
    commands.add("collect_rate_coins", collectRateCoins);
    commands.join(
        "login", [](Request& request, Value& reply) { reply.set("has_rated", request.player()["has_rated"].asInt()); });
}

}
