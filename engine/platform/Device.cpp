/*
 * Answers questions about the machine from the environment, the settings and system files, with a
 * fallback where a source is missing. The platform is whatever the constructor was given; the
 * other answers describe the Linux system underneath. Links and notifications are recorded in
 * lists in every case, while the browser, message boxes and the Notifier take part only when
 * _desktop is set, which also requires a display.
 */
#include "engine/platform/Device.h"

#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/storage/Settings.h"
#include "engine/storage/WholeFile.h"

#include <SDL.h>
#include <fmt/format.h>
#include <strings.h>
#include <sys/statvfs.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <ctime>
#include <random>
#include <utility>

namespace ravo {

namespace {

// Each Platform needs an entry here: platformName() uses the result of its search without a check.
constexpr std::array<std::pair<std::string_view, Platform>, 10> platforms{{
    {"android", Platform::Android},
    {"ios", Platform::Ios},
    {"amazon", Platform::Amazon},
    {"huawei", Platform::Huawei},
    {"chromeos", Platform::ChromeOs},
    {"facebook", Platform::Facebook},
    {"web", Platform::Web},
    {"winrt", Platform::WinRt},
    {"win32", Platform::Win32},
    {"mac", Platform::Mac},
}};

/// The user's locale as "de_DE", or empty.
std::string locale() {
    // In the order of precedence that POSIX gives them; an empty variable counts as unset.
    // "de_DE.UTF-8" and "de_DE@euro" both become "de_DE".
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* const value = std::getenv(variable);
        if (value && *value)
            return std::string(value, std::string_view(value).find_first_of(".@") == std::string_view::npos
                                          ? std::string_view(value).size()
                                          : std::string_view(value).find_first_of(".@"));
    }
    return {};
}

bool isWebAddress(std::string_view url) {
    const auto startsWith = [&](std::string_view scheme) {
        // The length test refuses a bare scheme and keeps the comparison inside the view, which
        // need not end in a zero.
        return url.size() > scheme.size() && ::strncasecmp(url.data(), scheme.data(), scheme.size()) == 0;
    };
    return (startsWith("https://") || startsWith("http://")) &&
           std::none_of(url.begin(), url.end(), [](unsigned char c) { return c <= ' ' || c == 0x7f; });
}

// The file counts in units of 1024 bytes: "MemTotal: 16000000 kB" gives 16384000000. A missing
// line or file gives 0.
uint64_t memoryLine(std::string_view name) {
    const std::string text = readWhole("/proc/meminfo").value_or("");
    const size_t at = text.find(name);
    return at == text.npos ? 0 : std::strtoull(text.c_str() + at + name.size(), nullptr, 10) * 1024;
}

}

std::optional<Platform> platformNamed(std::string_view name) {
    const auto found =
        std::find_if(platforms.begin(), platforms.end(), [&](const auto& one) { return one.first == name; });
    return found == platforms.end() ? std::nullopt : std::optional(found->second);
}

std::string_view platformName(Platform platform) {
    return std::find_if(platforms.begin(), platforms.end(), [&](const auto& one) { return one.second == platform; })
        ->first;
}

Device::Device(Platform platform, Settings& settings, std::unique_ptr<SecretStore> secrets, Services services,
               bool desktop)
    : _platform(platform),
      _settings(settings),
      _secrets(std::move(secrets)),
      _services(std::move(services)),
      _desktop(desktop && desktop::hasDisplay()) {}

Device::~Device() = default;

bool Device::isDesktop() const {
    return _platform == Platform::WinRt || _platform == Platform::Win32 || _platform == Platform::Mac;
}

// Made on first use and kept in the settings. Four numbers of 32 bits, each padded to 8 digits,
// give 32 hex characters.
std::string Device::id() {
    std::string id = _settings.text("device_id");
    if (!id.empty()) return id;
    std::random_device random;
    for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", random());
    _settings.setText("device_id", id);
    _settings.flush();
    return id;
}

std::string Device::model() const {
    std::string name = readWhole("/sys/devices/virtual/dmi/id/product_name").value_or("");
    // If nothing but blanks is found, npos + 1 wraps to 0 and the whole name is erased, which
    // leads to "PC".
    name.erase(name.find_last_not_of(" \n") + 1);
    return name.empty() ? "PC" : name;
}

std::string Device::systemVersion() const {
    constexpr std::string_view kField = "\nVERSION_ID=";
    // The added line breaks let the field match at the start of any line, even the first, and give
    // the last value an end. VERSION_ID="24.04" yields 24.04.
    const std::string about = "\n" + readWhole("/etc/os-release").value_or("") + "\n";
    const size_t field = about.find(kField);
    if (field == about.npos) return "rolling";
    const size_t begin = about.find_first_not_of("\"'", field + kField.size());
    return about.substr(begin, about.find_first_of("\"'\n", begin) - begin);
}

std::string Device::language() const {
    // "POSIX" is cut to "PO", hence that odd test; "C" fails on its length.
    const std::string name = locale().substr(0, 2);
    return name.size() == 2 && name != "C" && name != "PO" ? name : "en";
}

std::string Device::country() const {
    const std::string name = locale();
    // Only the form "de_AT" has a country to take, here "AT". "C", a bare "de" or a language of
    // three letters falls back to "US".
    return name.size() == 5 && name[2] == '_' ? name.substr(3) : "US";
}

int Device::timeZoneOffset() const {
    ::tzset();
    // C counts seconds west of UTC, so the sign is turned: -3600 for Berlin becomes 3600. Summer
    // time is not part of it.
    return static_cast<int>(-::timezone);
}

uint64_t Device::totalMemory() const { return memoryLine("MemTotal:"); }
// Unlike MemFree, this includes caches that the kernel can give back.
uint64_t Device::freeMemory() const { return memoryLine("MemAvailable:"); }

uint64_t Device::freeDisk(const std::string& folder) const {
    struct statvfs disk {};
    // Counts the blocks open to ordinary users, without those reserved for root, and widens before
    // multiplying.
    return ::statvfs(folder.c_str(), &disk) == 0 ? uint64_t{disk.f_bavail} * disk.f_frsize : 0;
}

void Device::keepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void Device::openSettings() { _links.push_back("app-settings:"); }

void Device::openLink(const std::string& url) {
    // xdg-open picks a program by the kind of address, so anything but a web page is turned away
    // first.
    if (!isWebAddress(url)) {
        log::error("refused to open {}", url);
        if (_desktop) showMessageBox("This link cannot be opened.");
        return;
    }
    _links.push_back(url);
    // Without a browser the player at least gets the address to copy.
    if (_desktop && !desktop::openInBrowser(url)) showMessageBox("No browser could be started. The page is at\n" + url);
}

void Device::showMessageBox(const std::string& text) {
    log::info("message box: {}", text);
    if (_desktop) _messageBoxes.show(text);
}

void Device::startNotifier() {
    // Created on first need, so a run without notifications starts no extra thread.
    if (_desktop && !_notifier) _notifier = std::make_unique<desktop::Notifier>();
}

bool Device::mayNotify() {
    startNotifier();
    // The desktop is asked on the Notifier's thread, so the first call may say false and a later
    // one true.
    return _notifier && _notifier->reachesPlayer();
}

void Device::notifyLater(Notification notification) {
    startNotifier();
    // Has to come before the move below, which empties the texts.
    if (_notifier) _notifier->add(notification.title, notification.text, notification.delay);
    _notifications.push_back(std::move(notification));
}

void Device::clearNotifications() {
    if (_notifier) _notifier->clear();
    _notifications.clear();
}

}
