/*
 * Gathers the file names of the videos named by the schedule and deletes the other .mp4 files from
 * the download folder. Each address becomes a name by the same hash, so files are compared by name
 * alone. The names must be added before deleteUselessVideo is called, or current videos would
 * count as useless.
 */
#include "src/Systems/ActComps/Video/VideoCleanup.h"

#include "engine/base/Clock.h"
#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"

namespace ravo {

namespace {

constexpr std::string_view kVideoEnding = ".mp4";
constexpr std::string_view kDeleteVideoTimeKey = "delete_video_time";
constexpr int64_t kVideoCleanupPause = 7 * 24 * 60 * 60;
constexpr float kVideoCleanupDelay = 10;
constexpr int kVideoCleanupAction = 235;
constexpr int kFirstBuildWithCleanup = 209;

std::string getVideoName(std::string_view url) { return hash(url) + std::string(kVideoEnding); }

int64_t deviceSeconds() { return static_cast<int64_t>(app().clock().now()); }

}

void VideoCleanup::addTodayVideoUrl(std::string_view url) { _todayNames.insert(getVideoName(url)); }

bool VideoCleanup::isTodayVideoByVideoName(std::string_view path) const {
    // Without a slash rfind gives npos, and npos + 1 is 0, so a bare file name is compared whole.
    return _todayNames.contains(path.substr(path.rfind('/') + 1));
}

void VideoCleanup::deleteUselessVideo() const {
    if (!isInLobby()) return;
    scene()->run(action::sequence(action::wait(kVideoCleanupDelay), action::call([this] { deleteNow(); })),
                 kVideoCleanupAction);
}

void VideoCleanup::deleteNow() const {
    if (!isCompatible(kFirstBuildWithCleanup) || !isDeleteVideoTime()) return;
    Files& files = app().files();
    const std::string folder = files.writablePath() + "RVDownloadRes/";
    std::vector<std::string> useless;
    int64_t totalSize = 0;
    for (const std::string& name : files.list(folder)) {
        const std::string path = folder + name;
        if (!path.ends_with(kVideoEnding) || isTodayVideoByVideoName(path) || !files.isFile(path)) continue;
        useless.push_back(path);
        totalSize += files.size(path);
    }
    if (totalSize > 0)
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", "delete_video_size"}, {"total_size", totalSize}}));
    if (useless.empty()) return;
    for (const std::string& path : useless) files.remove(path);
    files.changed();
    // Stored only after something was deleted; if nothing was useless, the next visit to the lobby
    // looks again.
    storeDeleteVideoTime();
}

bool VideoCleanup::isDeleteVideoTime() {
    const int64_t last = libMM::getIntegerForKey(kDeleteVideoTimeKey);
    // 0 stands for never cleaned or reset. Otherwise more than 604,800 seconds must have passed.
    return last <= 0 || deviceSeconds() - last > kVideoCleanupPause;
}

void VideoCleanup::storeDeleteVideoTime() { libMM::setIntegerForKey(kDeleteVideoTimeKey, deviceSeconds()); }
void VideoCleanup::resetDeleteVideoTime() { libMM::setIntegerForKey(kDeleteVideoTimeKey, 0); }

}
