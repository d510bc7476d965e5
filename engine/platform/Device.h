#pragma once
// The machine under the game: who it takes itself for, what it can do, and where secrets are kept. Native services that
// a desktop lacks (billing, ads, push, sign-in) are interfaces in Services.h.

#include "engine/platform/MessageBoxes.h"
#include "engine/platform/SecretStore.h"
#include "engine/platform/Services.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class Settings;
namespace desktop {
class Notifier;
}

/// Which build the client takes itself for. "android" with versionCode 400 unless --as says otherwise.
enum class Platform { Android, Ios, Amazon, Huawei, ChromeOs, Facebook, Web, WinRt, Win32, Mac };
std::optional<Platform> platformNamed(std::string_view name);
std::string_view platformName(Platform platform);

enum class Cutout { None, Notch, Island };  ///< in the screen, for the camera

struct Notification {
    std::string title, text;
    double delay = 0;  ///< seconds
};

class Device {
public:
    /// Only with a `desktop` are links opened, boxes and notifications shown; without, they are noted and no more.
    Device(Platform platform, Settings& settings, std::unique_ptr<SecretStore> secrets, Services services,
           bool desktop = false);
    ~Device();

    Platform platform() const { return _platform; }
    void setPlatform(Platform platform) { _platform = platform; }
    bool isDesktop() const;  ///< a build for Windows or the Mac

    std::string id();  ///< made once an install
    std::string model() const;
    std::string systemVersion() const;  ///< "12"; "rolling" for a system without versions
    std::string country() const;        ///< "DE"
    std::string language() const;       ///< "en", "de", "zh", "ja" ...
    int timeZoneOffset() const;         ///< seconds east of Greenwich, without daylight saving
    uint64_t totalMemory() const;
    uint64_t freeMemory() const;
    uint64_t freeDisk(const std::string& folder) const;
    Cutout cutout() const { return Cutout::None; }  ///< a window on a desktop has none

    SecretStore& secrets() { return *_secrets; }
    Services& services() { return _services; }
    void keepAwake(bool on);
    void openLink(const std::string& url);         ///< in the browser; http and https only
    void openSettings();                           ///< the system's page about this app: only phones have one
    void showMessageBox(const std::string& text);  ///< the game goes on meanwhile
    void notifyLater(Notification notification);
    void clearNotifications();
    /// Whether the system shows them to the player. The first call only asks it: the answer is there a moment later.
    bool mayNotify();
    const std::vector<Notification>& notifications() const { return _notifications; }
    const std::vector<std::string>& openedLinks() const { return _links; }

private:
    void startNotifier();
    Platform _platform;
    Settings& _settings;
    std::unique_ptr<SecretStore> _secrets;
    Services _services;
    bool _desktop;
    std::vector<Notification> _notifications;
    std::vector<std::string> _links;
    std::unique_ptr<desktop::Notifier> _notifier;
    MessageBoxes _messageBoxes;
};

}
