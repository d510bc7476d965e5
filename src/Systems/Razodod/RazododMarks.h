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

    void setCollectRewardTag(int level, int item) { _rewardTag = {level, item}; }
    void setCollectRewardTag() { _rewardTag.reset(); }
    std::optional<BCRewardNumber> getCollectRewardTag() const { return _rewardTag; }

    bool getNeedJumpToSpecifiedMission() const { return _needsJump; }
    void setNeedJumpToSpecifiedMission(bool needed) { _needsJump = needed; }
    void setForcePopActivityTag(bool allowed) { _mayForcePop = allowed; }

protected:
    bool _mayForcePop = false;

private:
    int _collectIndex = -1, _chipIndex = -1;
    std::optional<BCRewardNumber> _rewardTag;
    bool _needsJump = false;
};

}
