#pragma once
// The installed app's configuration: a property list that is part of the install, read once.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string>

namespace ravo {

enum class LOGLEVEL { DEBUG = 0, INFO = 1, WARNING = 2, ERROR = 3 };

class Config : public Single<Config> {
public:
    Config();
    int versionCode() const { return _versionCode; }           ///< the installed build's number
    const std::string& platform() const { return _platform; }  ///< the store: "android", "ios", "microsoft" ...
    const std::string& package() const { return _package; }
    const std::string& version() const { return _version; }
    const std::string& cachedir() const { return _cachedir; }  ///< where packages are unpacked, in the writable folder
    LOGLEVEL logLevel() const { return _logLevel; }
    /// Any other key: addresses and settings that differ from one install to the next.
    std::string text(std::string_view key, std::string_view fallback = {}) const;
    const Value& all() const { return _all; }
    /// For this run, in place of what the install says: the command line's wishes, the built-in server's addresses.
    void set(std::string_view key, Value value) { _all.set(key, std::move(value)); }

private:
    Value _all;
    int _versionCode;
    std::string _platform, _package, _version, _cachedir;
    LOGLEVEL _logLevel;
};

}
