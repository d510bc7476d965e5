#pragma once
// Fifteen missions in three rows of five. A finished row opens a gold chest, a column a silver one, and the whole grid
// the final prize. Cells count from 1, row by row, and so do the chests.

#include "engine/base/Value.h"

#include <optional>
#include <vector>

namespace ravo {

class FiveThreeGrid {
public:
    static constexpr int kRows = 3, kColumns = 5, kCells = kRows * kColumns;

    /// Takes the fields that the block has. Returns whether a mission's collected flag has changed.
    bool update(const Value& block);

    int64_t getProgress(int cell) const { return _record["five_times_three_list"][cell - 1].asInt(); }
    int64_t getTarget(int cell) const { return _record["five_times_three_target"][cell - 1].asInt(); }
    int64_t getFiveThreeSkipPrice(int cell) const {
        return _record["emerald_price_list"][cell - 1].asInt();
    }  ///< in chips
    bool isDone(int cell) const;
    bool getIsFiveThreeFiveTimesThreeCollectedByIndex(int cell) const {
        return _record["five_times_three_collected"][cell - 1] == 1;
    }
    bool isUnlocked(int cell) const { return _record["five_times_three_unlock"][cell - 1] == 1; }
    int countUnlocked() const;
    std::pair<int, int> getFiveThreeProgress() const;  ///< missions done, missions
    bool isFiveThreeTotalPrize() const;                ///< every mission is done; also true of an empty grid
    bool isBegun() const;                              ///< some mission has progress
    bool isFinalPrizeCollected() const { return _record["final_chest_collected"] == 1; }
    bool isFinalPrizeDue() const { return isFiveThreeTotalPrize() && !isFinalPrizeCollected(); }
    const Value& getFiveThreeFinalPrize() const { return _record["final_prize"]; }

    static std::vector<int> getMissionIndexList(bool isGold, int chest);
    bool isChestCollected(bool isGold, int chest) const;
    bool isChestReady(bool isGold, int chest) const;
    std::vector<int> getPrizeList(bool isGold) const;  ///< the chests that are ready
    bool isFiveThreeCollectReward() const;             ///< a chest or the final prize waits
    bool isAllCollected() const { return isFinalPrizeCollected() && !isFiveThreeCollectReward(); }
    const Value& getChestPrize(bool isGold, int chest) const;

    // The summer variant's tip about the least bet of the last mission.
    double getSFTMission10MinBet() const { return _record["min_bet"].asNumber(); }
    void setSummerFTCurBet(double bet);
    bool getSFTShouldshowTip5() const;
    bool getSFTshouldHideTip5() const;  ///< the bet has just been raised to the least one

private:
    bool isBetMissionOpen() const;
    Value _record;  // its grids are flat lists; the block's `unlock` is `five_times_three_unlock`
    std::optional<double> curBet, oldBet;
};

}
