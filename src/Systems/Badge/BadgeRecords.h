#pragma once
// The client's copy of what the server says about badges, and the rules that read it. Slots are named by the id of
// their normal room; tasks and prize slots count from 1.

#include "engine/base/Value.h"
#include "src/Systems/Badge/BadgeConfig.h"

#include <bitset>
#include <map>
#include <optional>
#include <vector>

namespace ravo {

/// Progress in each slot: `task_status`.
class BadgeTasks {
public:
    struct NewBadges {
        int tid;
        std::vector<int> taskIdList;
    };
    /// Absent lists keep their values. Badges that come with a spin are remembered for takeNewBadges.
    void setTaskStatus(const Value& task_status, bool from_spin);
    std::optional<NewBadges> takeNewBadges();  ///< once; nothing for a slot's first record

    std::optional<double> getTaskCurrentVal(int theme, int task) const;
    std::optional<double> getTaskTotalVal(int theme, int task) const;
    std::optional<double> getTaskPickCount(int theme, int task) const;
    std::optional<double> getTaskMinBet(int theme, int task) const;
    double getTaskCompleteTime(int theme, int task) const;  ///< 0: not earned; -1: unknown
    bool isTaskComplete(int theme, int task) const { return getTaskCompleteTime(theme, task) > 0; }
    bool hasTimes(int theme) const;

    std::optional<double> curBet;  ///< as the slot last reported it
    /// Returns whether the bet is too low; nothing for an earned task, or while either bet is unknown.
    std::optional<bool> isThemeLockBet(int theme, int task) const;
    /// Returns the first open task, or one of its tier that the bet allows; of a complete slot the one earned last.
    std::optional<int> getCurrentTask(int theme) const;

private:
    struct Record {
        std::vector<double> current_list, target_list, ts_list, token_list, min_bet_list;
    };
    struct Snapshot {
        int tid;
        std::vector<double> ts_list;
    };
    std::optional<double> entry(int theme, std::vector<double> Record::*list, int task) const;
    int firstUnlockedOfTier(int theme, int task) const;

    std::map<int, Record> _records;
    std::optional<Snapshot> _preTaskStatus;
};

struct BadgeBrief {
    int tid = 0;
    std::bitset<BadgeConfig::totalCount> countTable;  ///< task 1 is bit 0
    int count() const { return static_cast<int>(countTable.count()); }
    bool has(int task) const { return BadgeConfig::getTaskType(task) != 0 && countTable[task - 1]; }
};

/// The badges earned in each slot, in the lobby's order: `all_brief_status`.
class BadgeBriefs {
public:
    void setReceived(const Value& all_brief_status);
    void order(const std::vector<int>& playableIds);  ///< other slots drop out; a slot's rooms count once
    void refreshAllBriefStatus(const BadgeTasks& tasks);

    std::vector<BadgeBrief> getAllBriefStatus() const;
    const std::vector<int>& getBadgeThemeList() const { return _order; }
    const BadgeBrief* getItemFromStatus(int theme) const;
    bool isBagdeTheme(int theme) const;                                     ///< in any of its rooms
    std::array<int, BadgeConfig::totalType> getTotalCompleteCount() const;  ///< badges, by tier
    /// Returns the complete slots, unless they are left out, then the others by their number of badges.
    std::vector<BadgeBrief> getThemeList(bool withoutComplete) const;
    int getThemeLogoFrameType(int theme) const;  ///< the tier of the first open task; 4 when there is none

private:
    std::map<int, BadgeBrief> _received;
    std::vector<int> _order;
};

/// The pick game: `game_status` and the last pick's prizes.
class BadgePicks {
public:
    void setGameStatus(const Value& game_status);  ///< absent fields keep their values
    void setPick(const Value& reply);

    int getPickLeft() const { return _picks; }
    int getPickMulti() const { return _multi; }
    int getPickProgress() const { return _progress; }
    int getPickProgressLen() const { return _target; }
    bool isBoosterPick() const { return _progress >= _target; }
    bool hasPickPrize() const { return !_prize.empty(); }
    const Value& getPickPrize() const { return _prize; }
    const Value& getPickInfo(bool is_mul, int slot) const;  ///< slot 1 is the chosen box

private:
    int _picks = 0;
    int _multi = 0;
    int _progress = 0;
    int _target = 8;
    Value _prize, _pickInfo, _pickMulInfo;
};

}
