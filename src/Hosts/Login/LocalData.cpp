/*
 * Keeps small values in a JSON store, clears away downloaded files whose day has come, and sends
 * files that support has asked for. Expiry is planned in the store itself: recordDownloadFile()
 * files a name under the day it may go, and removeExpiredFiles() later empties all days up to
 * today.
 */
#include "src/Hosts/Login/LocalData.h"

#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"

#include <ctime>

namespace ravo {

// ---- The store ----

/// Plain values are written only when they change.
void LocalData::saveDBWithKey(std::string_view key, const Value& value) {
    // Lists and maps skip the comparison and are written each time.
    if (!value.isList() && !value.isMap() && getDBWithKey(key) == value) return;
    _database.set(key, value);
}

void LocalData::SavePlayedThemes(const Value& list) {
    if (list) saveDBWithKey("theme_list_data", list);
}

Value LocalData::loadPlayedThemes() const { return _database.get("theme_list_data", Value::list()); }

// ---- Files from the web, kept for some days ----

namespace {

/// Day by day: {"20270131": [names]}.
constexpr const char* kKeptFiles = "downloadfiles";

// Year, month and day in fixed width, so that comparing the texts compares the days.
std::string localDay(double now) {
    const auto seconds = static_cast<std::time_t>(now);
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[16];
    // strftime returns the number of characters written, here 8, which becomes the length of the
    // string.
    return {text, std::strftime(text, sizeof text, "%Y%m%d", &local)};
}

}

void LocalData::recordDownloadFile(const std::string& fileName, int days) {
    constexpr double kDay = 86400;
    Value kept = _database.get(kKeptFiles, Value::map());
    // The key is the last day, not the day of the download: a file recorded on 31 January 2027 for
    // 7 days goes under "20270207".
    kept.edit(localDay(app().clock().now() + days * kDay)).push(fileName);
    _database.set(kKeptFiles, kept);
}

void LocalData::removeExpiredFiles() {
    const std::string today = localDay(app().clock().now());
    Value kept = _database.get(kKeptFiles);
    // The loop runs over this copy because it erases from the other; the copy also shows at the
    // end whether anything changed.
    const Value all = kept;
    for (const auto& [day, names] : all.fields()) {
        // Today's own entry is not skipped, so a file goes on the day it is filed under.
        if (day > today) continue;
        for (const Value& name : names.items()) removeUnusedFile(name.asText());
        kept.erase(day);
    }
    if (kept != all) _database.set(kKeptFiles, kept);
}

void LocalData::removeUnusedFile(const std::string& fileName) {
    Files& files = app().files();
    if (const std::string path = files.resolve(fileName); !path.empty()) {
        files.remove(path);
        files.changed();
    }
}

// ---- For support ----

void LocalData::uploadAbnormalFilesToServer(int64_t userId, const Value& files) {
    const std::string cache = app().files().writablePath() + Config::getInstance().cachedir();
    Settings& settings = app().settings();
    for (const Value& file : files.items()) {
        const std::string name = file[0].asText(), path = fileBelow(cache, file[1].asText());
        if (name.empty() || settings.integer(name)) continue;
        // The name itself is the settings key. It is marked before the sending, and also when the
        // path is empty, so an entry gets one attempt.
        settings.setInteger(name, 1);
        if (!path.empty()) sendFileToServer(userId, name, path);
    }
}

}
