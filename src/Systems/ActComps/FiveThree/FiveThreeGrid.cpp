/*
 * Keeps the last known state of the fifteen missions and answers questions about chests and prizes
 * from it. update merges each block into one record, and the other methods work out their answers
 * from that record at every call, so no derived result can go stale. Cells and chests count from 1
 * while the stored lists count from 0, hence the many "- 1". The bets are the only state outside
 * the record; they serve the summer tip and come in through setSummerFTCurBet.
 */
#include "src/Systems/ActComps/FiveThree/FiveThreeGrid.h"

#include "src/Hosts/ActivityCenter/ActivityRecords.h"

#include <algorithm>

namespace ravo {

namespace {

// Joins the rows in order, so the third entry of the second row lands at position 7 and is cell 8.
Value flattened(const Value& grid) {
    Value cells = Value::list();
    for (const Value& row : grid.items())
        for (const Value& cell : row.items()) cells.push(cell);
    return cells;
}

}

bool FiveThreeGrid::update(const Value& block) {
    const Value before = _record["five_times_three_collected"];
    // Fields that the block lacks keep their earlier values, so a partial block is enough.
    for (const FieldRow grid : {FieldRow("five_times_three_collected"), FieldRow("five_times_three_list"),
                                FieldRow("five_times_three_target"), FieldRow("unlock", "five_times_three_unlock"),
                                FieldRow("emerald_price_list")})
        if (block.has(grid.from)) _record.set(grid.to, flattened(block[grid.from]));
    takeFields(block, _record,
               {"final_chest_collected", "gold_chest_collected", "silver_chest_collected", "min_bet", "final_prize",
                "silver_chest_prize", "gold_chest_prize"});
    // The first fill never counts as a change: before it the list doesn't have fifteen entries,
    // and missions collected long ago would otherwise look new.
    return before.size() == kCells && before != _record["five_times_three_collected"];
}

bool FiveThreeGrid::isDone(int cell) const {
    const Value& progress = _record["five_times_three_list"][cell - 1];
    const Value& target = _record["five_times_three_target"][cell - 1];
    return progress && target && progress.asNumber() >= target.asNumber();
}

int FiveThreeGrid::countUnlocked() const {
    int count = 0;
    for (int cell = 1; cell <= kCells; ++cell) count += isUnlocked(cell);
    return count;
}

std::pair<int, int> FiveThreeGrid::getFiveThreeProgress() const {
    const int missions = static_cast<int>(_record["five_times_three_list"].size());
    int done = 0;
    for (int cell = 1; cell <= missions; ++cell) done += isDone(cell);
    return {done, missions};
}

bool FiveThreeGrid::isFiveThreeTotalPrize() const {
    const auto [done, missions] = getFiveThreeProgress();
    return done >= missions;
}

bool FiveThreeGrid::isBegun() const {
    for (int cell = 1; cell <= kCells; ++cell)
        if (getProgress(cell) > 0) return true;
    return false;
}

// Gold chest 2 takes row 2, cells 6 to 10. Silver chest 2 takes column 2, cells 2, 7 and 12.
std::vector<int> FiveThreeGrid::getMissionIndexList(bool isGold, int chest) {
    std::vector<int> cells;
    for (int i = 0; i < (isGold ? kColumns : kRows); ++i)
        cells.push_back(isGold ? (chest - 1) * kColumns + i + 1 : chest + i * kColumns);
    return cells;
}

bool FiveThreeGrid::isChestCollected(bool isGold, int chest) const {
    return _record[isGold ? "gold_chest_collected" : "silver_chest_collected"][chest - 1] == 1;
}

// Each mission must have reached its target and also be flagged as collected; progress alone
// doesn't open a chest.
bool FiveThreeGrid::isChestReady(bool isGold, int chest) const {
    const auto isFinished = [this](int cell) {
        return isDone(cell) && getIsFiveThreeFiveTimesThreeCollectedByIndex(cell);
    };
    return !isChestCollected(isGold, chest) && std::ranges::all_of(getMissionIndexList(isGold, chest), isFinished);
}

std::vector<int> FiveThreeGrid::getPrizeList(bool isGold) const {
    std::vector<int> ready;
    for (int chest = 1; chest <= (isGold ? kRows : kColumns); ++chest)
        if (isChestReady(isGold, chest)) ready.push_back(chest);
    return ready;
}

bool FiveThreeGrid::isFiveThreeCollectReward() const {
    return !getPrizeList(false).empty() || !getPrizeList(true).empty() || isFinalPrizeDue();
}

const Value& FiveThreeGrid::getChestPrize(bool isGold, int chest) const {
    return _record[isGold ? "gold_chest_prize" : "silver_chest_prize"][chest - 1];
}

void FiveThreeGrid::setSummerFTCurBet(double bet) {
    // A repeated bet is dropped, so oldBet stays the last different one.
    if (bet == curBet) return;
    oldBet = curBet;
    // The first bet has no predecessor, so the least bet stands in. With a least bet of 100,
    // starting at 200 then doesn't count as a raise.
    if (!oldBet && _record.has("min_bet")) oldBet = getSFTMission10MinBet();
    curBet = bet;
}

// Guards both tips, which read curBet without a check of their own.
bool FiveThreeGrid::isBetMissionOpen() const {
    return curBet && _record.has("min_bet") && isUnlocked(kCells) &&
           !getIsFiveThreeFiveTimesThreeCollectedByIndex(kCells);
}

bool FiveThreeGrid::getSFTShouldshowTip5() const { return isBetMissionOpen() && *curBet < getSFTMission10MinBet(); }

// With a least bet of 100, going from 50 to 100 is true, from 100 to 200 is not. It stays true
// until the bet changes again.
bool FiveThreeGrid::getSFTshouldHideTip5() const {
    return isBetMissionOpen() && oldBet && *curBet >= getSFTMission10MinBet() && *oldBet < getSFTMission10MinBet();
}

}
