#pragma once
// Judges from the server's ledger whether a player was paid what he is owed, and once.

#include "server/GameServer.h"

#include <map>
#include <string>
#include <vector>

namespace ravo {

/// What the server pays that player from now on.
class Payments {
public:
    Payments(server::GameServer& server, const server::Account& player);
    Payments(const Payments&) = delete;

    bool haveComeIn() const;  ///< any, also wins, experience and VIP points
    /// What each claim was paid, by its request: {claim: [amount, ...]}. One that is sent again, or signed anew, is the
    /// same claim. A spin is none: what it wins is paid at once, and the next one may win again.
    Value claims() const;

private:
    using Entries = std::vector<Value>;
    Entries payments(server::Money money) const;
    double progress() const { return _player["experience"].asNumber() + _player["vip_points"].asNumber(); }

    const server::Account& _player;
    const Value _lastBefore[2];  // entries of the ledgers
    const double _progressBefore;
    std::map<int64_t, std::string> _claims;  // by the stamps of their requests
};

/// The first claim that was paid the same amount more often than in an undisturbed game, or an empty text. With another
/// amount it is the next prize, where the request doesn't name it.
std::string paidTooOften(const Value& claims, const Value& undisturbed);
/// The claims that were paid less often than owed, unless others made up for them: "collect all" pays the sum of many,
/// and the same command may tell how far the player had come.
std::vector<std::string> notPaid(const Value& paid, const Value& owed);

}
