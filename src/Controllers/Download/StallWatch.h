#pragma once
// Reports transfers that have fallen silent. It never ends one.

#include "src/Controllers/Download/DownloadTypes.h"

#include <functional>
#include <map>

namespace ravo {

class StallWatch {
public:
    explicit StallWatch(std::function<void()> stalled) : _stalled(std::move(stalled)) {}
    void started(const Package& package);
    void progressed(const Package& package);
    void ended(const Package& package) { _running.erase(package); }
    void clear() { _running.clear(); }

private:
    struct Transfer {
        bool isSilent = false;  ///< since the last look
        int silences = 0;
    };
    void look();

    std::map<Package, Transfer> _running;
    std::function<void()> _stalled;
};

}
