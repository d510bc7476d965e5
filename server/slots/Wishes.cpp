/*
 * Keeps a queue of ordered spins and fulfils each by drawing ordinary spins from the machine until
 * one fits. add reads one order, and spin takes the oldest off the queue and holds each draw
 * against isMetBy. With an empty queue the machine's spin is returned as it comes. An order is
 * used up even if it can't be met.
 */
#include "server/slots/Wishes.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <sstream>

namespace ravo::server {

namespace {

// Bounds the search, so that an order this machine can't meet ends in a plain spin and not in an
// endless loop.
constexpr int kMostTries = 2'000'000;
constexpr int kMuch = 10 * Machine::kBet;

}

bool Wishes::add(const std::string& words) {
    Wish wish;
    bool levelUp = false, isForSpin = false;
    std::istringstream left(words);
    for (std::string word; left >> word;) {
        if (word == "levelup") {
            levelUp = true;
            continue;
        }
        isForSpin = true;
        if (word == "free" || word == "retrigger")
            wish.free = true;
        else if (word == "bonus")
            wish.bonus = true;
        else if (word == "respin")
            wish.respin = true;
        else if (word == "wheel")
            wish.wheel = true;
        else if (word == "lose")
            wish.pays = Pays::Nothing;
        else if (word == "win")
            wish.pays = Pays::Something;
        else if (word == "big")
            wish.pays = Pays::Much;
        else if (word != "jackpot" || !(left >> wish.jackpot))
            return false;
    }
    // A wrong word has returned before this, so a bad order changes neither queue nor flag.
    // "levelup" alone sets the flag and queues no spin.
    if (isForSpin) _wishes.push_back(wish);
    _levelUp = _levelUp || levelUp;
    return levelUp || isForSpin;
}

bool Wishes::Wish::isMetBy(const Outcome& outcome) const {
    const int64_t win = outcome.baseWin();
    const bool paysSo = pays == Pays::Anything || (pays == Pays::Nothing && win == 0) ||
                        (pays == Pays::Something && win > 0 && win < kMuch) || (pays == Pays::Much && win >= kMuch);
    // What was not ordered must be absent as well: "free" turns down a spin that brings free games
    // and a bonus.
    return paysSo && free == (outcome.freeGames > 0) && bonus == !outcome.picks.empty() &&
           respin == !outcome.respins.empty() && wheel == !outcome.slices.empty();
}

/// Spins until it comes out so: an ordered spin looks like any other.
Outcome Wishes::spin(const Machine& machine, Random& random, bool isFree) {
    if (_wishes.empty()) return machine.spin(random, isFree);
    const Wish wish = std::move(_wishes.front());
    _wishes.pop_front();
    const auto jackpot = std::ranges::find(machine.jackpots, wish.jackpot, &Machine::Jackpot::level);
    const bool hasJackpot = jackpot != machine.jackpots.end();
    // An unknown jackpot level skips the loop at once, as no number of tries could bring it.
    for (int i = 0; i < kMostTries && (hasJackpot || wish.jackpot.empty()); ++i) {
        Outcome outcome = machine.spin(random, isFree);
        if (!wish.isMetBy(outcome)) continue;
        // The jackpot is written in, not waited for, and replaces what the draw had: without an
        // order there is none.
        outcome.jackpot = hasJackpot ? jackpot->level : "";
        return outcome;
    }
    log::warning("slot {} can't bring what was ordered", machine.theme);
    return machine.spin(random, isFree);
}

}
