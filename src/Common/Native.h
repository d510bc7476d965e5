#pragma once
// What the client asks of the device under it.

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
bool isWindows();          ///< either Windows build
bool isGoogle();           ///< sold through the phone's own store: Android, ChromeOS
bool isPCType();           ///< a desktop build
bool isMouseEventType();   ///< driven by a mouse
bool needAdaptChrome();    ///< a desktop or browser window: it never turns portrait
bool isCompatible(int build);  ///< the installed build is at least this one
bool isUrlForbidden();     ///< links must stay inside the app

// Device texts.
std::string getDeviceId();
std::string getDeviceModel();
std::string getSysVersion();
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

/// The step of the launch that was reached last; kept over a crash, so that the next start can tell.
void set_loginDebugInfo(std::string_view step);
std::string get_loginDebugInfo();

}
