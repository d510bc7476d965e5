/*
 * Compares the app's version code with the least version the server asks for on this platform. The
 * table comes from a reply through takeUpdateTable, and each question reads it anew, so the
 * answers mean something only once a reply has been taken. An app found too old at that moment
 * also queues "package_update" for the entry into the lobby.
 */
#include "src/Hosts/Login/UpdateCheck.h"

#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"

namespace ravo {

namespace {

// There is no "force_" column here, only least versions for the app and for the slots.
Value defaultTable() {
    return Value::map({{"version_ios", 136},
                       {"version_android", 135},
                       {"version_amazon", 150},
                       {"version_huawei", 150},
                       {"theme_ios", 170},
                       {"theme_android", 170},
                       {"theme_amazon", 170},
                       {"theme_huawei", 170}});
}

/// "version_" of an Android build is "version_android". All builds without a column of their own read the last one.
std::string column(std::string_view kind) {
    return std::string(kind) + (isIOS() ? "ios" : isAndroid() ? "android" : isAmazon() ? "amazon" : "huawei");
}

}

void UpdateCheck::takeUpdateTable(const Value& reply) {
    // A table that was sent replaces the defaults as a whole. A column missing from it is not
    // filled in from them.
    _table = reply.has("ANDROID_IOS_update") ? reply["ANDROID_IOS_update"] : defaultTable();
    if (needUpdate()) LobbyThemeControl::getInstance().addEnterHandleData("package_update");
}

bool UpdateCheck::needUpdate(bool isTheme) const {
    const Value& least = _table[column(isTheme ? "theme_" : "version_")];
    // A column that is missing asks for nothing. The comparison is strict: with 135 in the table,
    // version 134 is too old and 135 is not.
    return least && Config::getInstance().versionCode() < least.asNumber();
}

bool UpdateCheck::isForceUpdate() const { return _table[column("force_")].asInt() == 1; }

}
