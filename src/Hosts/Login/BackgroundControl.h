#pragma once
// The player puts the game away, and takes it up again. Going away is the last moment at which the client surely runs:
// the reminders are set then.

#include "engine/base/Handle.h"
#include "engine/base/Scheduler.h"

#include <functional>
#include <vector>

namespace ravo {

class BackgroundControl : public Tracked {
public:
    void onEnterBackground();
    void onEnterForeground();
    void dealNotificationDataForeground();  ///< the push message that he has tapped since the login was sent

    void addNotications();  ///< reminders of the daily bonus
    /// Its next collect times, in server milliseconds.
    void setBonusTimes(std::function<std::vector<double>()> times) { _bonusTimes = std::move(times); }
    void openSetting() const;

private:
    void claimRewards();  ///< of the link or the push message that has brought him back

    std::function<std::vector<double>()> _bonusTimes;
    Scheduler::Id _claim = 0;
};

}
