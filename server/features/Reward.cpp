// Any prize, on order: for trying the prize popups.

#include "server/Feature.h"
#include "server/GameServer.h"

namespace ravo::server {

namespace {

// Pays out, once, the prize that the give order has put in the player's ordered_prize record.
Value collectOrderedPrize(Request& request) {
    Value& prize = request.record("ordered_prize");
    if (prize.empty()) return request.refuse("no prize");
    // The exchange empties the record while handing the prize to grant, so a second request is
    // refused.
    return request.grant(std::exchange(prize, Value::map()));
}

}

void loadReward(Commands& commands) {
    Feature reward(commands, "reward");
    reward.add("collect_ordered_prize", collectOrderedPrize);
    reward.addOrder("give", [](GameServer&, Account& player, const Value& arguments) {
        player.set("ordered_prize", arguments[0]);
    });
}

}
