#pragma once
// The mission pass's Christmas challenge.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_MissionPass : public ActivityComponent, public Single<ActivityComponent_MissionPass> {
public:
    void load() override;
    void reset() override { _christmas = {}; }
    void setData(const Value& data, std::string_view from) override;

    const Value& getMissionPassChristmasChallengeData() const { return _christmas; }
    void sendCollectMissionPassChristmasChallenge(int stageIndex);  ///< from 1
    bool isMPDisplayNewuserAvailable() const { return false; }      ///< the display is switched off

private:
    bool isStageDue() const;
    int64_t stagesLeftTime() const;  ///< in which spins fill them; negative afterwards
    void fillStages(PlainPage& page);
    void onCollectMissionPassChristmasChallenge(const Value& message);

    Value _christmas;
};

}
