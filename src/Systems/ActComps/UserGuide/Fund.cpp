/*
 * Answers questions about a fund straight from its record; nothing is cached, so a new record
 * needs no further update. names() picks the keys by kind, step() turns one raw entry into a Step,
 * and the sums, counts and progress are loops over step(). The answers that depend on a level
 * expect the steps in rising order of level.
 */
#include "src/Systems/ActComps/UserGuide/Fund.h"

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include <algorithm>

namespace ravo {

/// Of the record's fields.
struct Fund::Names {
    std::string_view end_time, pay, reward, reward_pay;
    int maxLevel;  ///< without a record
};

// Both tables are static, so the reference stays valid after the return.
const Fund::Names& Fund::names() const {
    static constexpr Names kNovice{"novice_end_time", "novice_pay", "novice_reward", "novice_reward_pay", 290};
    static constexpr Names kVeteran{"veteran_end_time", "veteran_pay", "veteran_reward", "veteran_reward_pay", 500};
    return _kind == Kind::Novice ? kNovice : kVeteran;
}

const Value& Fund::rewards() const { return _record[names().reward]; }
bool Fund::isBought() const { return _record[names().pay] == 1; }

bool Fund::hasTwoTracks() const { return _kind == Kind::Veteran || _record["version"] == 2 || _record["version"] == 3; }

int64_t Fund::leftTime() const { return activities::leftUntil(_record[names().end_time]); }

Fund::Step Fund::step(int number) const {
    // Steps count from 1 and the list from 0, so number must lie between 1 and stepCount().
    const Value& entry = rewards()[number - 1];
    Step step{.level = static_cast<int>(entry[0].asInt()), .coins = entry[1].asInt()};
    // The paid coins of a two-track entry push the collected flag from index 2 to index 3.
    step.isCollected = entry[hasTwoTracks() ? 3 : 2] == 1;
    step.paidCoins = hasTwoTracks() ? entry[2].asInt() : 0;
    // A one-track step counts as paid and collected, so isAllCollected() and isOwed() need no case
    // of their own for it.
    step.isPaidCollected = !hasTwoTracks() || _record[names().reward_pay][number - 1][3] == 1;
    return step;
}

int Fund::maxLevel() const { return stepCount() > 0 ? step(stepCount()).level : names().maxLevel; }

int64_t Fund::allCoins(bool onlyFree) const {
    int64_t sum = 0;
    for (int number = 1; number <= stepCount(); ++number)
        sum += step(number).coins + (onlyFree ? 0 : step(number).paidCoins);
    return sum;
}

int64_t Fund::uncollectedCoins() const {
    int64_t sum = 0;
    for (int number = 1; number <= stepCount(); ++number)
        if (!step(number).isCollected) sum += step(number).coins;
    return sum;
}

// An empty list gives false, so a fund without steps isn't taken for a finished one.
bool Fund::isAllCollected() const {
    for (int number = 1; number <= stepCount(); ++number)
        if (!step(number).isCollected || !step(number).isPaidCollected) return false;
    return stepCount() > 0;
}

// A purchase outlives the end time: a bought fund stays offered until its last reward is
// collected.
bool Fund::isOffered() const { return _record && !isAllCollected() && (isBought() || leftTime() > 0); }
bool Fund::hasLapsed() const { return _record && !isAllCollected() && !isBought() && leftTime() <= 0; }
bool Fund::isEndingUnsold() const { return leftTime() < 86'400 && !isBought(); }

bool Fund::isOwed(const Step& step, int level) const {
    return level >= step.level && (!step.isCollected || (isBought() && !step.isPaidCollected));
}

int Fund::uncollectedCount(int level) const {
    int count = 0;
    for (int number = 1; number <= stepCount(); ++number) count += isOwed(step(number), level);
    return count;
}

int Fund::firstStepToShow(int level) const {
    for (int number = 1; number <= stepCount(); ++number)
        if (isOwed(step(number), level)) return number;
    // Nothing is owed here. With steps at levels 10, 20 and 30 and a player at 20, step 3 is the
    // next one: two tracks begin there, one track begins a step earlier, at 2.
    for (int number = 1; number <= stepCount(); ++number)
        if (step(number).level > level) return hasTwoTracks() ? number : std::max(1, number - 1);
    return 1;
}

// With steps at 10 and 20, level 14 gives (14 - 10) * 100 / 10 = 40, and level 5 gives -50 because
// reached starts at 1. The divisor is at least 1, in case two steps share a level.
double Fund::progress(int level) const {
    if (stepCount() == 0) return 0;
    int reached = 1;
    for (int number = 1; number <= stepCount(); ++number)
        if (level >= step(number).level) reached = number;
    if (reached == stepCount()) return 100;
    const int last = step(reached).level;
    return (level - last) * 100.0 / std::max(1, step(reached + 1).level - last);
}

}
