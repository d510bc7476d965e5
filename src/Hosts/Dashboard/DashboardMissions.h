#pragma once
// The missions that the dashboard holds. Razodod Uzederezu puts its own in the place of these, which are never open.

#include "src/Common/DownloadTypes.h"
#include "src/Common/Hook.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Dashboard/DashboardTab.h"

namespace ravo {

/// So many missions are to be collected today.
struct DayChallenge {
    double count = 0, target = 0;
    bool isDone() const { return target > 0 && count >= target; }
};

class DashboardMissions : public Hook<DashboardMissions> {
public:
    virtual void reset() const {}
    virtual bool isAvailable() const { return false; }  ///< the player has reached their level
    virtual int getUnlockLevel() const { return 1; }
    virtual bool canPlay() const { return false; }
    virtual int getRedCount() const { return 0; }  ///< of what waits to be collected
    virtual DayChallenge getDayChallenge() const { return {}; }
    virtual bool isExtraMission(int /*index*/) const { return false; }
    virtual void onChanged(const Tracked& /*view*/, std::function<void()> /*changed*/) const {}  ///< ends with the view

    virtual Own<DashboardTab> makeTab(const DashboardTabOptions& /*options*/) const { return nullptr; }
    virtual void setNeedJumpToSpecifiedMission(bool /*jumps*/) const {}
    virtual void hideLobbyMissionTip() const {}
    virtual void showUserGuide(const Value& /*options*/) const {}  ///< options: {from}
};

inline const DashboardMissions& dashboardMissions() { return DashboardMissions::current(); }

}
