/*
 * Answers the views' questions from two records, the season and the ranking, and changes neither.
 * Lookups by number go through nthOf, so a number outside a list ends as nullptr, 0 or an empty
 * result instead of a bad read. The level is not stored but worked out from the total of flames.
 * Searches for a mission to play or collect go through playableMission, which leaves out the
 * premium slot while it is locked.
 */
#include "src/Systems/Razodod/RazododState.h"

#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

template <class T>
const T* nthOf(const std::vector<T>& list, int number) {
    // In a list of 5, number 5 gives element 4, while 0 and 6 give nullptr. The pointer leads into
    // the list itself, so it ends when the list is replaced.
    return number >= 1 && number <= std::ssize(list) ? &list[static_cast<size_t>(number - 1)] : nullptr;
}

// Goes below 0 once the time has passed. The countdowns clamp it at 0, but getSeasonLeftTime keeps
// the sign because isRunning tests it.
double secondsUntil(double time) { return time - static_cast<double>(serverSeconds()); }

}

// ---- Level and season ----

double RazododState::getCurrentLevelLimitExp(std::optional<int> level) const {
    const int known = static_cast<int>(_season.levelExp.size());
    // A level past the end of the list takes the last limit: with 5 limits, level 6 reads the
    // fifth. With an empty list the number becomes 0, nthOf finds nothing and the result is 0.
    const double* limit = nthOf(_season.levelExp, std::min(level ? *level : getPlayerLevel().level, known));
    return limit ? *limit : 0;
}

// The limits are running totals, not amounts per level. With limits 100, 300 and 600, a total of
// 150 passes level 1 and gives level 2 with (150 - 100) / (300 - 100) = 0.25.
RazododState::LevelPercent RazododState::getLevelPercent(double totalExp) const {
    double start = 0;
    for (int level = 1; level < getMaxLevel(); ++level) {
        const double* limit = nthOf(_season.levelExp, level);
        // When limits run out before the top level, the player stays at the first level without
        // one, with an empty bar. Before a season is loaded that is level 1.
        if (!limit) return {level, 0};
        // The divisor is kept at 1 or more, and a negative total gives 0 instead of a negative
        // fraction.
        if (totalExp < *limit) return {level, std::max(0.0, totalExp - start) / std::max(1.0, *limit - start)};
        start = *limit;
    }
    return {getMaxLevel(), 1};
}

double RazododState::getSeasonLeftTime() const { return secondsUntil(_season.endsAt); }
double RazododState::getMissionResetTime() const { return std::max(0.0, secondsUntil(_season.missionsResetAt)); }
double RazododState::getBoosterLeftTime() const { return std::max(0.0, secondsUntil(_season.boosterEndsAt)); }
double RazododState::getJackpotLeftTime() const { return std::max(0.0, secondsUntil(_season.jackpotAt)); }

// ---- Missions ----

const BCMissionState* RazododState::getMissionState(int index) const {
    const auto* slot = nthOf(_season.missions, index);
    // Two things can be missing: the number may be outside the list, or the slot may be there
    // without a mission.
    return slot && *slot ? &**slot : nullptr;
}

const BCMissionState* RazododState::playableMission(int index) const {
    return index == kBCPremiumIndex && locked31006() ? nullptr : getMissionState(index);
}

const BCMissionState* RazododState::getMissionDataByThemeId(int themeId) const {
    return getMissionState(getMissionIndexByThemeId(themeId));
}

// Several missions may belong to one slot. A complete one is returned at once; otherwise the first
// match in display order is kept, and the premium slot comes first in that order.
int RazododState::getMissionIndexByThemeId(int themeId) const {
    int found = 0;
    for (int position = 0; position < getMissionListLength(); ++position) {
        const int index = getIndexByIdx(position);
        const BCMissionState* mission = playableMission(index);
        // The kind is the type divided by 1000: type 3 is kind 0 and is played in a slot, while
        // 2003 is kind 2 and is skipped here.
        if (!mission || getMissionKind(mission->type).kind != 0) continue;
        if (getNormalThemeId(mission->theme_id) != getNormalThemeId(themeId)) continue;
        if (mission->isComplete()) return index;
        if (!found) found = index;
    }
    return found;
}

std::vector<int> RazododState::getEnableCollectMissionIndex() const {
    std::vector<int> indexes;
    // Walking by position instead of by index puts the premium mission at the front of the result,
    // which getMissionCollectIndex then picks first.
    for (int position = 0; position < getMissionListLength(); ++position) {
        const BCMissionState* mission = playableMission(getIndexByIdx(position));
        if (mission && mission->isComplete()) indexes.push_back(getIndexByIdx(position));
    }
    return indexes;
}

int RazododState::getMissionCollectIndex() const {
    const std::vector<int> indexes = getEnableCollectMissionIndex();
    return indexes.empty() ? 0 : indexes.front();
}

BCMissionTipData RazododState::getMissionTipData() const {
    // The leading 2 marks a complete mission and the 3 below one under way. The index comes from a
    // mission just found complete, so the state behind it exists.
    if (const int index = getMissionCollectIndex())
        return {2, index, *getMissionState(index), getMissionState(index)->theme_id};
    // This loop goes by index, so here the premium mission is tried last.
    for (int index = 1; index <= getMissionListLength(); ++index) {
        const BCMissionState* mission = playableMission(index);
        if (mission && mission->progress > 0) return {3, index, *mission, mission->theme_id};
    }
    return {};
}

const BCMissionConfigEntry* RazododState::getMissionConfig(int kind, int id) {
    return RazododUzederezuConfig::missionConfig(kind, id);
}

std::string_view RazododState::getMissionTypeByIndex(int index) {
    using namespace BC_MISSION;
    static constexpr std::string_view kTiers[] = {STANDARD, STANDARD, LEGEND, MYTHICAL, EXTRA, LEGEND, FABULOUS};
    // An index outside the list takes the nearest end: 0 reads as 1. The table needs an entry for
    // each index up to getMissionListLength(), or the lookup would run past its end.
    return kTiers[std::clamp(index, 1, getMissionListLength()) - 1];
}

bool RazododState::cannotPlayPreSaleTheme(int themeId) {
    return activity<ActivityComponent_Theme>().preSale().cannotPlayPreSaleTheme(getNormalThemeId(themeId));
}

BCMissionExp RazododState::getMissionExp(const BCMissionState& mission, int index) const {
    BCMissionExp flames{.base = mission.origin_exp, .shown = mission.exp};
    // The bonus is cut down to one decimal: base 100 and 125 flames give 25 * 10 / 100 = 2.5,
    // floored to 2, so 0.2 is added. The test for a base above 0 prevents a division by zero.
    if (flames.base > 0) flames.multiplier += std::floor((mission.exp - flames.base) * 10 / flames.base) / 10;
    if (const double ratio = getPreSaleExpExtraRatio(); index == kBCPreSaleIndex && ratio > 1) {
        // For a base of 100, a ratio of 1.5 adds 0.5 to the multiplier and sets the shown flames
        // to 150.
        flames.multiplier += ratio - 1;
        flames.shown = flames.base * ratio;
    }
    const auto& dashboard = DashboardNewController::getInstance();
    double boost = dashboard.isActivedBooster(2) ? std::max(0.0, dashboard.getBoosterMultiData()["2"].asNumber()) : 0;
    // Boosts add up and do not multiply each other. A dashboard booster of 2 with the challenge's
    // own makes 3, so a base of 100 gains 300 shown flames.
    if (activateBooster()) boost += 1;
    flames.multiplier += boost;
    flames.shown += flames.base * boost;
    return flames;
}

bool RazododState::haveClubBooster(double fire, int index) const {
    return _season.clubBooster && index != kBCPremiumIndex && fire >= _season.clubBooster["min_fire"].asNumber();
}

Value RazododState::getInfoClubBoosterByFire(double fire, int index) const {
    if (!haveClubBooster(fire, index)) return {};
    return Value::map({{"cash_club_point_booster", _season.clubBooster["booster_delta_time"]}});
}

const BC31006Data* RazododState::get31006Data() const {
    // A premium record without a prize counts as no data here, although locked31006 still reads
    // it.
    return _season.premium && _season.premium->prize ? &*_season.premium : nullptr;
}

Value RazododState::get31006ThridReward() const {
    Value prize = get31006Data() ? get31006Data()->prize : Value::map();
    prize.erase("coins");
    prize.erase("chips");
    return prize;
}

// ---- The reward track ----

const BCRewardItem* RazododState::getRewardState(int level, int item) const {
    const auto* rewards = nthOf(_season.rewards, level);
    return rewards ? nthOf(*rewards, item) : nullptr;
}

BCRewardNumber RazododState::getLastRewardNumber() const {
    if (_season.rewards.empty()) return {};
    // The item number is the size of the last level: 5 levels, the last with 2 items, give {5, 2}.
    return {static_cast<int>(_season.rewards.size()), static_cast<int>(_season.rewards.back().size())};
}

// Adds up the rewards that are reached and not yet collected. Nothing is cached, so the sum
// follows a new season block at once.
double RazododState::getRewardCanCollectTotalCoins() const {
    double coins = 0;
    for (const auto& level : _season.rewards)
        for (const BCRewardItem& reward : level)
            if (canCollectReward(reward)) coins += reward.coins;
    return coins;
}

int RazododState::getRewardCanCollectTotalNums() const {
    int count = 0;
    for (const auto& level : _season.rewards)
        for (const BCRewardItem& reward : level)
            if (canCollectReward(reward)) ++count;
    return count;
}

// ---- Ranking ----

const BCRankRow* RazododState::getRankData(int row) const { return nthOf(_ranking.rows, row); }
const BCHallOfFameEntry* RazododState::getRankHallOfFameData(int row) const { return nthOf(_ranking.hallOfFame, row); }

double RazododState::getRankRewardPrize(int band) const {
    const BCRankRewardData* data = nthOf(_ranking.bands, band);
    return data ? data->coins : 0;
}

const BCRankRewardData* RazododState::getRankRewardData(int season, int band) const {
    // The bands belong to the current season, so another season's number gets nullptr instead of
    // the wrong prizes.
    return season == getCurrentSeason() ? nthOf(_ranking.bands, band) : nullptr;
}

}
