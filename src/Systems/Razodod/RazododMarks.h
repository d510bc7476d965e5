#pragma once
// What the challenge's views leave with the controller for each other.

#include "src/Systems/Razodod/RazododRecords.h"

namespace ravo {

class RazododMarks {
public:
    // The card that is being collected, or paid with chips; -1: none.
    void setCollectIndex(int index) { _collectIndex = index; }
    int getCollectIndex() const { return _collectIndex; }
    void setChipIndex(int index) { _chipIndex = index; }
    int getChipIndex() const { return _chipIndex; }
    void setRefreshIndex(std::optional<int> index = {}) { _refreshIndex = index; }

    void setCollectRewardTag(int level, int item) { _rewardTag = {level, item}; }
    void setCollectRewardTag() { _rewardTag.reset(); }
    std::optional<BCRewardNumber> getCollectRewardTag() const { return _rewardTag; }

    void setCollectLevelChange(bool changes) { _levelChange = changes; }
    int getBoosterStateKey() const { return _boosterStateKey; }  ///< 1: the booster has just begun
    void setBoosterStateKey(int key) { _boosterStateKey = key; }
    bool getNeedJumpToSpecifiedMission() const { return _needsJump; }
    void setNeedJumpToSpecifiedMission(bool needed) { _needsJump = needed; }
    void setForcePopActivityTag(bool allowed) { _mayForcePop = allowed; }

protected:
    bool _mayForcePop = false;

private:
    int _collectIndex = -1, _chipIndex = -1, _boosterStateKey = 0;
    std::optional<int> _refreshIndex;
    std::optional<BCRewardNumber> _rewardTag;
    bool _levelChange = false, _needsJump = false;
};

}
