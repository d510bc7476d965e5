#pragma once
// The player puts the game away, and takes it up again. Going away is the last moment at which the client surely runs:
// the reminders are set then.

#include "engine/base/Value.h"

#include <functional>
#include <vector>

namespace ravo {

class BackgroundControl {
public:
    void onEnterBackground();
    void onEnterForeground();

    void addNotications();  ///< reminders of the daily bonus
    /// Its next collect times, in server milliseconds.
    void setBonusTimes(std::function<std::vector<double>()> times) { _bonusTimes = std::move(times); }
    void openSetting() const;

private:
    void claimRewards();
    void dealNotificationDataForeground();

    std::function<std::vector<double>()> _bonusTimes;
};

}
