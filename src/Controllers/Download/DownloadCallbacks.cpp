/*
 * Keeps the requests that wait for each package and passes progress and the outcome on to them,
 * each call inside a guard. Progress leaves the list as it is, while an outcome takes the whole
 * list away first.
 */
#include "src/Controllers/Download/DownloadCallbacks.h"

#include "engine/base/Guard.h"

namespace ravo {

// Without onSuccess nothing is recorded, so onError and onProgress stay silent too. The same cbKey
// again for the same package replaces the earlier request.
void DownloadCallbacks::updateDownloadCB(const Package& package, DOWNLOAD_RES_PARAM request) {
    if (!request.onSuccess) return;
    // Copied first, because the move below empties the request.
    const std::string asker = request.cbKey;
    _downloadCB[package][asker] = std::make_shared<DOWNLOAD_RES_PARAM>(std::move(request));
}

/// Off the list before they are called: one that asks for the package again is a new request.
DownloadCallbacks::Waiting DownloadCallbacks::take(const Package& package) {
    auto waiting = _downloadCB.extract(package);
    return waiting ? std::move(waiting.mapped()) : Waiting();
}

void DownloadCallbacks::doProgressCB(const Package& package, int percent, int64_t received, int64_t total) {
    const auto waiting = _downloadCB.find(package);
    if (waiting == _downloadCB.end()) return;
    const Waiting askers = waiting->second;  // they may ask for more meanwhile
    for (const auto& [key, asker] : askers)
        if (asker->onProgress) guard("package progress", [&] { asker->onProgress(percent, received, total); });
}

void DownloadCallbacks::doSuccessCB(const Package& package) {
    for (const auto& [key, asker] : take(package)) guard("package", [&] { asker->onSuccess(getUniqueName(package)); });
}

bool DownloadCallbacks::doErrorCB(const Package& package) {
    bool heard = false;
    for (const auto& [key, asker] : take(package))
        if (asker->onError) {
            heard = true;
            guard("package", [&] { asker->onError(getUniqueName(package)); });
        }
    // False as well when requests waited but none had an onError.
    return heard;
}
}
