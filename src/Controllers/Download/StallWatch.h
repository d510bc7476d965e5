#pragma once
// Reports transfers that have fallen silent. It never ends one.

#include "src/Common/DownloadTypes.h"

#include <functional>
#include <map>

namespace ravo {

class StallWatch {
public:
    explicit StallWatch(std::function<void()> stalled) : _stalled(std::move(stalled)) {}
    void setDownloadCallbackStateStart(const Package& package);
    void setDownloadCallbackStateProgress(const Package& package);
    void setDownloadCallbackStateEnd(const Package& package) { _running.erase(package); }
    void clear() { _running.clear(); }

private:
    struct Transfer {
        bool isSilent = false;  ///< since the last look
        int silences = 0;
    };
    void onTimerCheckDownloadTimeOut();

    std::map<Package, Transfer> _running;
    std::function<void()> _stalled;
};

}
