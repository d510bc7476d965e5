#pragma once
// The client keeps its own balances, and the keep-alive leaves them alone. But a reply that was lost, unreadable or out
// of order may have held a prize or a price. After such a one, the server's balances are taken once the game is quiet.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

/// Takes what the server says that the player has: those of coins, chips, experience and VIP points that the reply
/// being handled tells. Levels and tiers follow, and are shown when they are new.
void takeBalances(const Value& reply);

class BalanceRepair : public Single<BalanceRepair> {
public:
    void onKeepAlive(const Value& reply);
    void doubt();  ///< a request got no reply, although the connection is open

private:
    struct Drift {
        double coins = 0, chips = 0, exp = 0, vipPoints = 0;
        bool operator==(const Drift&) const = default;
    };
    int _doubts = 0;  // as counted by the connection
    bool _inDoubt = false;
    std::optional<Drift> _lastDrift;  // at the keep-alive before this one, if the game was quiet then
};

}
