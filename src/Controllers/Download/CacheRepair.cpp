/*
 * Deletes the folders of two packages on certain builds and clears their error entries in the
 * downloader. Each repair checks the build, what is on disk and, where it should run once, a flag
 * in the device's settings.
 */
#include "src/Controllers/Download/CacheRepair.h"

#include "engine/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/PackageFetch.h"
#include "src/Controllers/Download/DownloadController.h"

namespace ravo {

namespace {

std::string cached(std::string_view path) { return resourceRoot() + std::string(path); }

void fetchAgain(int type, std::string_view key, const std::string& folder) {
    downloads().clearErrorRes(Value::list({Value::list({type, key})}));
    app().files().removeFolder(folder);
}

void repairLuckyCharm(int build) {
    constexpr const char* kDone = "lucky_charm_delete_sprite";
    const std::string folder = cached("lucky_charm");
    if (build < 310 || !app().files().isFile(folder + "/textures/store_item.png")) return;
    // Build 334 and those from 337 on ignore the flag and repair whenever the picture is found.
    // Builds 310 to 333, 335 and 336 do it once.
    const bool everyLogin = build == 334 || build >= 337;
    if (!everyLogin && app().settings().integer(kDone) != 0) return;
    if (!everyLogin) app().settings().setInteger(kDone, 1);
    fetchAgain(DOWNLOAD_TYPE::SYSTEM, "lucky_charm", folder);
}

void repairTheme122(int build) {
    constexpr const char* kDone = "theme_122_delete_dir";
    const std::string folder = cached("theme_resource/theme122");
    // Applies to builds 351 to 358, both included. Without the folder the flag stays unset, so the
    // repair can still happen later.
    if (build < 351 || build > 358 || !app().files().isFolder(folder) || app().settings().integer(kDone) != 0) return;
    fetchAgain(DOWNLOAD_TYPE::THEME, "122", folder);
    app().settings().setInteger(kDone, 1);
}

}

void repairCache() {
    const int build = Config::getInstance().versionCode();
    repairLuckyCharm(build);
    repairTheme122(build);
}

}
