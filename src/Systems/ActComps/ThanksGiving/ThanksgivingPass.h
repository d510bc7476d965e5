#pragma once
// The Thanksgiving pass (60030): missions give tokens, and tokens reach levels with a free and a high prize.

#include "src/Systems/ActComps/Holidays/PassWalk.h"

namespace ravo {

class ThanksgivingPass {
public:
    /// Of the last update: all 0 when it had no missions.
    struct MissionCounts {
        int all_mission_num = 0;
        int all_collect_mission_num = 0;  ///< complete, their tokens wait
        int all_finish_mission_num = 0;   ///< complete and collected
    };

    void load();

    void setThanksgivingPassData(const Value& data, bool not_mission = false);
    /// A mission of `mission_config` is [id, progress, target, tokens, collected].
    const Value& getThanksgivingPassData() const { return _record; }
    const PassWalk& levels() const { return _levels; }
    const MissionCounts& missionCounts() const { return _counts; }
    bool getThanksgivingPassUnlock() const { return _record["unlock"] == 1; }
    const std::vector<PassPrize>& getThanksgivingPassAvailableHightReward() const { return _levels.highPrizeData; }
    /// The uncollected mission that is nearest to its end, {id, current, target, progress, token}; -1 before any.
    Value getThanksgivingPassThemeProgress() const { return _nearestMission ? _nearestMission : Value(-1); }

    // These two send. Levels and missions count from 1.
    void onCollectThanksgivingPassPrize(bool all, int index = 0, PassLane type = PassLane::Free);
    void onCollectThanksgivingPassTask(int index);

private:
    Value walkMissions(const Value& data);  ///< returns the one that the update names as just completed
    void collectThanksgivingPassPrize(const Value& data);
    void CollectThanksgivingPassTask(const Value& data);

    Value _record = Value::map();
    Value _nearestMission;
    MissionCounts _counts;
    PassWalk _levels;
};

}
