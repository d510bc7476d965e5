/*
 * Loads the platform's property list in the constructor and copies the common values into typed
 * fields, with a fallback for each missing key. Later calls to set change the map that text reads,
 * but not those typed fields.
 */
#include "src/Common/Config.h"

#include "engine/base/Log.h"
#include "engine/base/PropertyList.h"
#include "engine/platform/Device.h"
#include "engine/storage/Files.h"

namespace ravo {

Config::Config() {
    const Platform build = app().device().platform();
    const char* file = build == Platform::Ios ? "config_ios.plist" : "config.plist";
    // Stays in place if there is no text to parse, so the log can tell a missing file from a
    // broken one.
    std::string error = "no such file";
    if (const auto text = app().files().read(file)) _all = plist::parse(*text, &error);
    if (!_all.isMap()) log::error("{}: {}; the built-in configuration serves", file, error);

    _versionCode = static_cast<int>(_all["versionCode"].asInt(400));
    // The file names the usual build; the device may have been told to take itself for another one.
    _platform = build == Platform::WinRt ? "microsoft" : platformName(build);
    _package = _all["package"].asText("games.ravo.client");
    _version = _all["version"].asText("4.0.0");
    _cachedir = _all["cachedir"].asText("packages");
    // The clamp keeps the cast inside the enum: 7 becomes 3, ERROR.
    _logLevel = static_cast<LOGLEVEL>(std::clamp<int64_t>(_all["logLevel"].asInt(1), 0, 3));
}

std::string Config::text(std::string_view key, std::string_view fallback) const { return _all[key].asText(fallback); }

}
