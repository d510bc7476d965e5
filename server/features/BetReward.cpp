// A new level may end the bet that the player has played for: he gets coins for the higher one.
// docs/protocol/rewards.md.

#include "server/Feature.h"

namespace ravo::server {

void loadBetReward(Commands& commands) {
    Feature feature(commands, "bet_reward");
    feature.onPaidSpin([](Request& request, const Spin& spin, Value& result) {
        constexpr int64_t kSpins = 20;  // for which the difference is paid
        if (!spin.levelsGained) return;
        const int64_t lowest = result["levelup"][spin.levelsGained - 1]["bet_per_line"][0].asInt();
        const int64_t coins = (lowest - spin.bet) * kSpins;
        if (coins > 0 && request.earn(coins)) result.set("bet_reward", Value::map({{"total_win", coins}}));
    });
}

}
