/*
 * Answers questions about the device and passes orders to it, mostly by forwarding to
 * app().device(). The platform tests compare with a single value, and the group tests are built
 * from them, so a change to one spreads: isMouseEventType decides needAdaptChrome, which in turn
 * keeps setScreenOrientation from turning portrait. The rest does some work of its own: it finds
 * the local address, makes names by hashing, uploads a file and keeps the launch step in the
 * settings.
 */
#include "src/Common/Native.h"

#include "engine/App.h"
#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/RavoState.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <openssl/evp.h>

#include <cmath>

namespace ravo {

namespace {
bool is(Platform platform) { return app().device().platform() == platform; }
}

bool isIOS() { return is(Platform::Ios); }
bool isAndroid() { return is(Platform::Android); }
bool isAmazon() { return is(Platform::Amazon); }
bool isHuawei() { return is(Platform::Huawei); }
bool isChromeOS() { return is(Platform::ChromeOs); }
bool isFacebook() { return is(Platform::Facebook); }
bool isWeb() { return is(Platform::Web); }
bool isWinRT() { return is(Platform::WinRt); }
bool isWin32() { return is(Platform::Win32); }
bool isMac() { return is(Platform::Mac); }
bool isWindows() { return isWinRT() || isWin32(); }
// ChromeOS is a platform value of its own, so isAndroid() is false there; code meant for both must
// ask this one.
bool isGoogle() { return isAndroid() || isChromeOS(); }
bool isPCType() { return app().device().isDesktop(); }
bool isMouseEventType() { return isPCType() || isChromeOS() || isWeb() || isFacebook(); }
bool needAdaptChrome() { return isMouseEventType(); }
// An equal build counts as compatible: with 120 installed, 120 gives true and 121 false.
bool isCompatible(int build) { return Config::getInstance().versionCode() >= build; }
bool isUrlForbidden() { return false; }
bool isNotch() { return app().device().cutout() != Cutout::None; }
bool isDynamicIsland() { return app().device().cutout() == Cutout::Island; }

std::string getDeviceId() { return app().device().id(); }
std::string getOldDeviceId() { return getDeviceId(); }
std::string getDeviceModel() { return app().device().model(); }
std::string getSysVersion() { return app().device().systemVersion(); }
double getMainVersion() {
    const std::string version = getSysVersion();
    // Infinity passes every "at least this version" test. Otherwise strtod reads the number at the
    // front and stops at what doesn't belong to it; a text without one gives 0.
    return version == "rolling" ? HUGE_VAL : std::strtod(version.c_str(), nullptr);
}
std::string getSystemBitVersion() { return isBit64 ? "64" : "32"; }

std::string getIPAddress() {
    // Stays the answer when the interfaces can't be listed or none has a fitting address.
    std::string found = "127.0.0.1";
    ifaddrs* all = nullptr;
    if (::getifaddrs(&all) != 0) return found;
    for (const ifaddrs* each = all; each; each = each->ifa_next) {
        // An interface may come without an address, so the null test must stand before the family
        // is read. Loopback is skipped, as it would only repeat the default.
        if (!each->ifa_addr || each->ifa_addr->sa_family != AF_INET || (each->ifa_flags & IFF_LOOPBACK)) continue;
        char text[INET_ADDRSTRLEN] = "";
        if (::inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr, text, sizeof text)) {
            found = text;
            // The first match wins. Leaving by break and not by return lets the list be freed
            // below.
            break;
        }
    }
    ::freeifaddrs(all);
    return found;
}

std::string getMacID() { return getDeviceId(); }
std::string getCountry() { return app().device().country(); }
std::string getDeviceInfo(int kind) {
    if (kind != 6) return {};
    return fmt::format("{}&{}", app().device().totalMemory(), app().device().freeMemory());
}
// In bytes, and the limit itself is excluded: exactly 2,000,000,000 gives false.
bool isVideoAllowDownload() { return app().device().totalMemory() > 2'000'000'000; }

// A missing secret and one stored as an empty text look the same to the caller.
std::string getSecureString(const std::string& name) { return app().device().secrets().get(name).value_or(""); }
bool setSecureString(const std::string& name, const std::string& text) {
    return app().device().secrets().set(name, text);
}

std::string hash(std::string_view text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    EVP_Digest(text.data(), text.size(), digest, &length, EVP_sha256(), nullptr);
    std::string name;
    // The first 16 bytes of the SHA-256 digest become 32 lowercase hex digits; the padding keeps
    // the length fixed, as 10 gives "0a". Names already stored depend on this form, so changing
    // the length or the digest would make them unfindable.
    for (unsigned int i = 0; i < 16 && i < length; ++i) name += fmt::format("{:02x}", digest[i]);
    return name;
}
std::string hashWithPrefix(std::string_view prefix, std::string_view text) {
    return std::string(prefix) + "_" + hash(text);
}

void setScreenOrientation(ScreenOrientation orientation) {
    // Builds driven by a mouse stay in landscape even when vertical is asked for.
    app().view().setPortrait(orientation == ScreenOrientation::vertical && !needAdaptChrome());
}
void keepScreenAwake(bool on) { app().device().keepAwake(on); }
void changeAnimationInterval(double seconds) { app().setFrameInterval(seconds); }
std::string getEngineVersion() { return "4.0"; }
// True as long as getEngineVersion answers the fixed "4.0".
bool engineIsNewVersion() { return getEngineVersion() != "3.3"; }

void showMessageBox(const std::string& text) { app().device().showMessageBox(text); }

void sendFileToServer(int64_t userId, const std::string& savedName, const std::string& fullPath) {
    const auto bytes = app().files().readFull(fullPath);
    // Nothing is sent when the file can't be read or no collector address is set, and the caller
    // isn't told.
    if (!bytes || state().logCollector.empty()) return;
    // The name is percent-encoded because an "&" or "#" in it would otherwise end the parameter
    // early. The whole file is held in memory as the body.
    app().http().send({.url = fmt::format("{}/upload_file?id={}&name={}", state().logCollector, userId,
                                          Http::percentEncode(savedName)),
                       .method = "POST",
                       .body = *bytes,
                       .headers = {{"Content-Type", "application/octet-stream"}}});
}

void addNotification(const std::string& title, const std::string& text, double delay) {
    app().device().notifyLater({title, text, delay});
}
void addLocalNotification(const Value& record, double delay) {
    addNotification(record["title"].asText(), record["content"].asText(), delay);
}
void clearAllNotifications() { app().device().clearNotifications(); }
std::string getFCMToken() { return app().device().services().push->token(); }
void subscribeToTopic(const std::string& topic) { app().device().services().push->subscribe(topic); }
void unSubscribeToTopic(const std::string& topic) { app().device().services().push->unsubscribe(topic); }

// One record, overwritten by each step, so only the latest can be read back.
void set_loginDebugInfo(std::string_view step) { app().settings().setText("login_debug_info", step); }
std::string get_loginDebugInfo() { return app().settings().text("login_debug_info"); }

}
