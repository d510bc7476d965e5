#pragma once
// Who waits for which package. Each is told once how it ended, whatever it took.

#include "src/Common/DownloadTypes.h"

#include <map>
#include <memory>
#include <vector>

namespace ravo {

class DownloadCallbacks {
public:
    /// The callbacks of the request, under its cbKey.
    void updateDownloadCB(const Package& package, DOWNLOAD_RES_PARAM request);

    void doProgressCB(const Package& package, int percent, int64_t received, int64_t total);
    void doSuccessCB(const Package& package);
    bool doErrorCB(const Package& package);  ///< true when anybody heard of it

private:
    using Waiting = std::map<std::string, std::shared_ptr<DOWNLOAD_RES_PARAM>>;  // by cbKey
    Waiting take(const Package& package);
    std::map<Package, Waiting> _downloadCB;
};

}
