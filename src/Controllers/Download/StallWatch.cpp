/*
 * Looks at the running transfers every 15 seconds and reports those that made no progress between
 * looks. Start enters a transfer, progress clears its silent mark, and each look sets the mark
 * again.
 */
#include "src/Controllers/Download/StallWatch.h"

#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"

#include <fmt/format.h>

#include <vector>

namespace ravo {

namespace {

constexpr double kPeriod = 15;
constexpr const char* kTimer = "DownloadController.stall";

}

void StallWatch::setDownloadCallbackStateStart(const Package& package) {
    // A package that starts again begins with a fresh count.
    _running[package] = {};
    timers().addLoopCallFunc(
        "look", kPeriod, [this] { onTimerCheckDownloadTimeOut(); }, kTimer);
}

void StallWatch::setDownloadCallbackStateProgress(const Package& package) {
    const auto transfer = _running.find(package);
    if (transfer != _running.end()) transfer->second.isSilent = false;
}

void StallWatch::onTimerCheckDownloadTimeOut() {
    std::vector<std::string> stalled;
    for (auto& [package, transfer] : _running) {
        // The first look just sets the mark, so without progress the second look counts 1 and the
        // third counts 2 and reports. Progress clears the mark but leaves the count.
        if (transfer.isSilent && ++transfer.silences > 1)
            stalled.push_back(fmt::format("{}_{}", package.type, package.key));
        transfer.isSilent = true;
    }
    if (!stalled.empty()) {
        libDebug::reportClientAction(
            REPORT_CLIENT_ACTION::RES_TIME_OUT,
            Value::map({{"time_out_list", fmt::format("{}", fmt::join(stalled, "-"))},
                        {"time_out_count", stalled.size()},
                        {"download_count", _running.size()},
                        {"free_size", app().device().freeDisk(app().files().writablePath())}}));
        // Called after the loop, so that the callback can start or end transfers without upsetting
        // the iteration.
        _stalled();
    }
    // Checked last, so a transfer that the callback has just started keeps the timer.
    if (_running.empty()) timers().unscheduleGroup(kTimer);
}
}
