#pragma once
// The survey for players who came back: its card, its popup and its reward.

#include "engine/base/Value.h"

namespace ravo {

class ComebackSurvey {
public:
    void load();
    void setComebackUserData(const Value& status);  ///< a flag that it lacks stays as it was
    bool canShowComebackUserLobby() const;
    bool canRewardComebackUser() const { return _flags["rewardStatus"] == 0; }
    void checkShowComebackUserDialog();

private:
    void onCollectSurveyReward(const Value& data);

    Value _flags;
};

}
