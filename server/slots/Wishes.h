#pragma once
// What the next spins bring, because a test or a journey says so.

#include "server/slots/Machine.h"

#include <deque>
#include <string>
#include <utility>

namespace ravo::server {

class Wishes {
public:
    /// Each is for one spin, in turn: "free", "free bonus", "jackpot grand". docs/protocol.md lists them.
    bool add(const std::string& words);

    bool isEmpty() const { return _wishes.empty(); }
    Outcome spin(const Machine& machine, Random& random, bool isFree);
    bool takeLevelUp() { return std::exchange(_levelUp, false); }  ///< this paid spin reaches the next level

private:
    enum class Pays { Anything, Nothing, Something, Much };
    struct Wish {
        bool free = false, bonus = false, respin = false, wheel = false;
        Pays pays = Pays::Anything;
        std::string jackpot;
        bool isMetBy(const Outcome& outcome) const;
    };
    std::deque<Wish> _wishes;
    bool _levelUp = false;
};

}
