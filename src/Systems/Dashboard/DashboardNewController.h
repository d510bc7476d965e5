#pragma once
// The dashboard, and its tips beside the reels. This client has no daily missions and no dashboard boosters.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class DashboardNewController : public Single<DashboardNewController> {
public:
    virtual ~DashboardNewController() = default;
    virtual void reset() {}

    /// Options: {show_daily_mission, delay, from, msg, from_fm_c}.
    virtual void showDashboardDialog(const Value& /*options*/ = {}) {}
    virtual void showRazododUzederezu(const Value& /*options*/ = {}) {}  ///< options: {from, msg}
    virtual void showMissionPass(const Value& /*options*/ = {}) {}
    virtual void showLuckySmashCollectDialog() {}

    virtual Value getCurrentMission() const { return {}; }  ///< {index}, from 1
    virtual bool isDashChallengeCollected() const { return false; }
    virtual bool isActivedBooster(int /*booster*/) const { return false; }
    virtual Value getBoosterMultiData() const { return {}; }
    virtual bool needShowBooster() const { return false; }
    virtual bool activeMissionWeek() const { return false; }
};

}
