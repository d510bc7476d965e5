/*
 * Keeps the badge state that arrives in replies: task lists by theme, a short record of finished
 * tasks for each slot, and the state of the pick game. Task times drive the rest: they reveal new
 * badges, choose the current task and refresh the short records. Replies may be partial, and task
 * and pick fields they leave out keep their old values. Tasks, task types and pick slots count
 * from 1, while the lists behind them start at 0.
 */
#include "src/Systems/Badge/BadgeRecords.h"

#include "src/Common/Rooms.h"
#include "src/Model/ReplyFields.h"

#include <algorithm>

namespace ravo {

using BadgeConfig::getTaskType;

// ---- Tasks ----

void BadgeTasks::setTaskStatus(const Value& task_status, bool from_spin) {
    constexpr std::pair<const char*, std::vector<double> Record::*> kLists[] = {
        {"current_list", &Record::current_list}, {"target_list", &Record::target_list},   {"ts_list", &Record::ts_list},
        {"token_list", &Record::token_list},     {"min_bet_list", &Record::min_bet_list},
    };
    for (const auto& [key, lists] : task_status.fields()) {
        const int theme = smallNumber(key);
        Record& record = _records[theme];
        // A bonus game is collected before its spin ends: that reply must not hide the spin's badges.
        const bool isWatched = _preTaskStatus && _preTaskStatus->tid == theme && !_preTaskStatus->ts_list.empty();
        // The old times are saved before the loop below overwrites them. While a snapshot with
        // times is pending for this theme, further spin replies keep it, so badges from all of
        // them are found together.
        if (from_spin && !isWatched) _preTaskStatus = Snapshot{theme, record.ts_list};
        // Progress that came from elsewhere than a spin is not to be announced as new, so the
        // snapshot is dropped.
        if (!from_spin && isWatched) _preTaskStatus.reset();
        for (const auto& [name, list] : kLists) {
            if (!lists[name].isList()) continue;
            record.*list = amounts(withShortLists(lists[name], BadgeConfig::totalCount));
        }
    }
}

// A badge is new when its time was 0 in the snapshot and the task is complete now. If there is
// none, the snapshot stays for a later reply; otherwise it is used up, and a second call returns
// nothing.
std::optional<BadgeTasks::NewBadges> BadgeTasks::takeNewBadges() {
    if (!_preTaskStatus) return {};
    NewBadges earned{_preTaskStatus->tid, {}};
    const std::vector<double>& before = _preTaskStatus->ts_list;
    for (int task = 1; task <= std::ssize(before); ++task)
        if (before[task - 1] == 0 && isTaskComplete(earned.tid, task)) earned.taskIdList.push_back(task);
    if (earned.taskIdList.empty()) return {};
    // `before` refers into the snapshot, so it can go only after the loop.
    _preTaskStatus.reset();
    return earned;
}

// Empty for an unknown theme and for a task outside the list. Looking up with find keeps a query
// from creating a record.
std::optional<double> BadgeTasks::entry(int theme, std::vector<double> Record::*list, int task) const {
    const auto found = _records.find(theme);
    if (found == _records.end() || task < 1 || task > std::ssize(found->second.*list)) return {};
    return (found->second.*list)[task - 1];
}

std::optional<double> BadgeTasks::getTaskCurrentVal(int theme, int task) const {
    return entry(theme, &Record::current_list, task);
}

std::optional<double> BadgeTasks::getTaskTotalVal(int theme, int task) const {
    return entry(theme, &Record::target_list, task);
}

std::optional<double> BadgeTasks::getTaskPickCount(int theme, int task) const {
    return entry(theme, &Record::token_list, task);
}

std::optional<double> BadgeTasks::getTaskMinBet(int theme, int task) const {
    return entry(theme, &Record::min_bet_list, task);
}

// A time of -1 means that none is known, and 0 that the task is still unfinished.
double BadgeTasks::getTaskCompleteTime(int theme, int task) const {
    return entry(theme, &Record::ts_list, task).value_or(-1);
}

bool BadgeTasks::hasTimes(int theme) const { return getTaskCompleteTime(theme, 1) >= 0; }

// Empty when the least bet or the current bet is unknown, or the task is already complete. A bet
// equal to the least one is not locked.
std::optional<bool> BadgeTasks::isThemeLockBet(int theme, int task) const {
    const std::optional<double> least = getTaskMinBet(theme, task);
    if (!least || !curBet || isTaskComplete(theme, task)) return {};
    return *curBet < *least;
}

// The first unfinished task leads to its tier, where one that the bet allows is preferred. When no
// task is unfinished, the one completed last is returned, and the lower number wins a tie.
std::optional<int> BadgeTasks::getCurrentTask(int theme) const {
    if (!hasTimes(theme)) return {};
    int latest = 1;
    for (int task = 1; task <= BadgeConfig::totalCount; ++task) {
        const double time = getTaskCompleteTime(theme, task);
        if (time == 0) return firstUnlockedOfTier(theme, task);
        if (time > getTaskCompleteTime(theme, latest)) latest = task;
    }
    return latest;
}

/// Starts at `task`, which stays when the bet allows none.
int BadgeTasks::firstUnlockedOfTier(int theme, int task) const {
    // The loop stops when the type changes, so getTaskType must give another type past the last
    // task. An unknown lock counts as unlocked.
    for (int other = task; getTaskType(other) == getTaskType(task); ++other)
        if (getTaskCompleteTime(theme, other) == 0 && !isThemeLockBet(theme, other).value_or(false)) return other;
    return task;
}

// ---- The list of slots ----

void BadgeBriefs::setReceived(const Value& all_brief_status) {
    _received.clear();
    _order.clear();
    for (const Value& record : all_brief_status.items()) {
        const int count = std::min(smallNumber(record["count"]), BadgeConfig::totalCount);
        // Bit 0 stands for task 1. Without a mask the first `count` tasks are taken as done: a
        // count of 3 gives (1 << 3) - 1 = 7, tasks 1 to 3.
        const int bin = record.has("bin") ? smallNumber(record["bin"]) : (1 << count) - 1;
        const int tid = smallNumber(record["tid"]);
        // The first record of a theme wins, and repeats do not enter the order twice.
        if (_received.try_emplace(tid, BadgeBrief{tid, static_cast<unsigned>(bin)}).second) _order.push_back(tid);
    }
}

// Lists the received themes in the order of the playable ids. Ids that share a normal theme id
// give one entry, as the lookup already sees those added so far. Themes left out stay in
// _received, so a later call can list them again.
void BadgeBriefs::order(const std::vector<int>& playableIds) {
    _order.clear();
    for (const int id : playableIds) {
        const int tid = getNormalThemeId(id);
        if (_received.contains(tid) && !getItemFromStatus(tid)) _order.push_back(tid);
    }
}

void BadgeBriefs::refreshAllBriefStatus(const BadgeTasks& tasks) {
    for (const int tid : _order) {
        // Without task times the bits from the server's list stand.
        if (!tasks.hasTimes(tid)) continue;
        for (int task = 1; task <= BadgeConfig::totalCount; ++task)
            _received[tid].countTable[task - 1] = tasks.isTaskComplete(tid, task);
    }
}

std::vector<BadgeBrief> BadgeBriefs::getAllBriefStatus() const {
    std::vector<BadgeBrief> all;
    for (const int tid : _order) all.push_back(_received.at(tid));
    return all;
}

// Takes a normal theme id and finds listed themes only, even if a record was received. The pointer
// does not outlive the next setReceived, which clears the records.
const BadgeBrief* BadgeBriefs::getItemFromStatus(int theme) const {
    return std::ranges::count(_order, theme) > 0 ? &_received.at(theme) : nullptr;
}

bool BadgeBriefs::isBagdeTheme(int theme) const { return getItemFromStatus(getNormalThemeId(theme)) != nullptr; }

std::array<int, BadgeConfig::totalType> BadgeBriefs::getTotalCompleteCount() const {
    std::array<int, BadgeConfig::totalType> totals{};
    for (const BadgeBrief& brief : getAllBriefStatus())
        for (int task = 1; task <= BadgeConfig::totalCount; ++task) totals[getTaskType(task) - 1] += brief.has(task);
    return totals;
}

// Most badges first; the stable sort keeps the listed order among equals.
std::vector<BadgeBrief> BadgeBriefs::getThemeList(bool withoutComplete) const {
    std::vector<BadgeBrief> list = getAllBriefStatus();
    if (withoutComplete) std::erase_if(list, [](const BadgeBrief& brief) { return brief.countTable.all(); });
    std::ranges::stable_sort(list, std::greater(), &BadgeBrief::count);
    return list;
}

// The type of the first missing badge. One above the highest type is returned both for a complete
// theme and for one that is not listed.
int BadgeBriefs::getThemeLogoFrameType(int theme) const {
    if (const BadgeBrief* brief = getItemFromStatus(theme))
        for (int task = 1; task <= BadgeConfig::totalCount; ++task)
            if (!brief->has(task)) return getTaskType(task);
    return BadgeConfig::totalType + 1;
}

// ---- The pick game ----

void BadgePicks::setGameStatus(const Value& game_status) {
    constexpr int kLongestReel = 100;  // the reel has an item for each step of the target
    _picks = smallNumber(game_status["picks"], _picks);
    _multi = smallNumber(game_status["multi"], _multi);
    _progress = smallNumber(game_status["progress"], _progress);
    // A missing or zero target keeps the old one, since the progress bar divides by it.
    if (const int target = smallNumber(game_status["pick_target"]); target > 0)
        _target = std::min(target, kLongestReel);
    if (game_status.has("game_prize")) _prize = game_status["game_prize"];
}

void BadgePicks::setPick(const Value& reply) {
    if (reply.has("pick_info")) _pickInfo = reply["pick_info"];
    if (reply.has("multi_prize")) _pickMulInfo = reply["multi_prize"];
    setGameStatus(reply["game_status"]);
}

// The caller's flag decides, because the multiplied prizes of an earlier pick remain when a reply
// brings none. A slot without a multiplied prize falls back to its plain one.
const Value& BadgePicks::getPickInfo(bool is_mul, int slot) const {
    const Value& multiplied = _pickMulInfo[slot - 1];
    return is_mul && multiplied ? multiplied : _pickInfo[slot - 1];
}

}
