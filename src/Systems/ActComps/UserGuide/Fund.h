#pragma once
// A fund's record: coin rewards that unlock level by level. Steps count from 1.
//
// With one track a step is [level, coins, collected]. With two it is [level, free coins, paid coins, collected], and a
// second list says which paid rewards are collected.

#include "engine/base/Value.h"

namespace ravo {

class Fund {
public:
    enum class Kind { Novice, Veteran };
    struct Step {
        int level = 0;
        int64_t coins = 0, paidCoins = 0;
        bool isCollected = false, isPaidCollected = false;
    };

    explicit Fund(Kind kind, Value record = {}) : _kind(kind), _record(std::move(record)) {}

    const Value& record() const { return _record; }
    bool hasTwoTracks() const;
    int64_t leftTime() const;  ///< -1 without an end
    bool isBought() const;
    int64_t timeToBuy() const { return isBought() ? -1 : leftTime(); }  ///< what a countdown shows
    bool isFirstLoginAfterEnd() const { return _record["end_time_first_login"] == 1; }

    int stepCount() const { return static_cast<int>(rewards().size()); }
    Step step(int number) const;
    int maxLevel() const;
    int64_t allCoins(bool onlyFree) const;
    int64_t uncollectedCoins() const;  ///< of the free track

    bool isAllCollected() const;
    bool isOffered() const;       ///< something is left, and it is bought or has time left
    bool hasLapsed() const;       ///< something is left, and its time ran out before it was bought
    bool isEndingUnsold() const;  ///< less than a day is left, or none

    // For a player of this level.
    int uncollectedCount(int level) const;
    int firstStepToShow(int level) const;
    double progress(int level) const;  ///< towards the next step, in percent; negative below the first

private:
    struct Names;
    const Names& names() const;
    const Value& rewards() const;
    bool isOwed(const Step& step, int level) const;

    Kind _kind;
    Value _record;
};

}
