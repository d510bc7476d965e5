#pragma once
// What the client asks of the device under it.

#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

// Which build this is. Exactly one of the platforms holds; the rest are groups.
bool isIOS();
bool isAndroid();
bool isAmazon();
bool isHuawei();
bool isChromeOS();
bool isFacebook();
bool isWeb();
bool isWinRT();
bool isWin32();
bool isMac();
bool isWindows();              ///< either Windows build
bool isGoogle();               ///< sold through the phone's own store: Android, ChromeOS
bool isPCType();               ///< a desktop build
bool isMouseEventType();       ///< driven by a mouse
bool needAdaptChrome();        ///< a desktop or browser window: it never turns portrait
bool isCompatible(int build);  ///< the installed build is at least this one
bool isUrlForbidden();         ///< links must stay inside the app
bool isNotch();                ///< the screen has a cut-out of any shape
bool isDynamicIsland();        ///< one that stands free of the edge

inline constexpr bool isBit64 = true;

// Device texts.
std::string getDeviceId();
std::string getOldDeviceId();  ///< by the rule of earlier builds, which was the same here
std::string getDeviceModel();
std::string getSysVersion();
double getMainVersion();  ///< "22.04.1" is 22.04; a rolling system is never old
std::string getSystemBitVersion();
std::string getIPAddress();  ///< in the local network; the server sees its own
std::string getMacID();      ///< the device id: today's systems keep the hardware address to themselves
std::string getCountry();
std::string getDeviceInfo(int kind);  ///< 6: total and free memory in bytes, joined by "&"
bool isVideoAllowDownload();

// The credential store: only here does a login secret live.
std::string getSecureString(const std::string& name);  ///< empty when none
bool setSecureString(const std::string& name, const std::string& text);

/// Names a file or a settings record after any text: equal for equal texts, letters and digits only.
std::string hash(std::string_view text);
std::string hashWithPrefix(std::string_view prefix, std::string_view text);

enum class ScreenOrientation { Landscape = 1, vertical = 2 };
void setScreenOrientation(ScreenOrientation orientation);
void keepScreenAwake(bool on);
void changeAnimationInterval(double seconds);
std::string getEngineVersion();
bool engineIsNewVersion();

void showMessageBox(const std::string& text);
/// For a player whom support helps: a file below the writable folder, under a name of its own.
void sendFileToServer(int64_t userId, const std::string& savedName, const std::string& fullPath);

// Notifications: reminders of this device's own, and messages pushed by topic.
void addNotification(const std::string& title, const std::string& text, double delay);  ///< seconds
void addLocalNotification(const Value& record, double delay);                           ///< {title, content}
void clearAllNotifications();
std::string getFCMToken();  ///< empty: this device gets no pushed messages
void subscribeToTopic(const std::string& topic);
void unSubscribeToTopic(const std::string& topic);

/// The step of the launch that was reached last; kept over a crash, so that the next start can tell.
void set_loginDebugInfo(std::string_view step);
std::string get_loginDebugInfo();

}
