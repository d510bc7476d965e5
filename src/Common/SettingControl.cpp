/*
 * Reads and writes the player's switches in the device's settings and passes changes on to the
 * audio service and to listeners. The notification page and the rating dialog are callbacks set
 * from outside; until then, calls to open them do nothing. A repeating memory check, started once,
 * drops unused textures when memory is short.
 */
#include "src/Common/SettingControl.h"

#include "engine/platform/Device.h"
#include "engine/render/Texture.h"
#include "engine/storage/Settings.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Config.h"
#include "src/Common/Music.h"
#include "src/Common/Native.h"
#include "src/Common/PlayerHook.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"

namespace ravo {

namespace {
constexpr std::string_view kNotificationsAllowed = "notifications_allowed";
}

// A switch that was never set counts as on.
int SettingControl::getSettingStatus(std::string_view key) const {
    return static_cast<int>(app().settings().integer(key, 1));
}

void SettingControl::setSettingStatus(std::string_view key, bool on) {
    // The audio service compares the new value with the stored one.
    if (key == "music") AudioControl::getInstance().setAllMusicVolume(on);
    if (key == "sound") {
        // While sounds are off nothing changes the music's volume: a fade must not leave it silent.
        if (!on) AudioControl::getInstance().volumeGroupAudio(1);
        AudioControl::getInstance().setAllSoundVolume(on);
    }
    // Stored after the audio calls, which need the old value, and before the event, so that
    // listeners who read the status get the new one.
    app().settings().setInteger(key, on);
    refresh_G_MUSIC_MUTE();
    refresh_G_SOUND_MUTE();
    EventCenter::getInstance().pushEvent(EVENTNAMES::SETTING::UPDATE_STATUS, key);
}

float SettingControl::getMusicVolume() const { return static_cast<float>(app().settings().real("music_volume", 1)); }

std::optional<float> SettingControl::getSoundVolume() const {
    const Settings& settings = app().settings();
    if (!settings.has("sound_volume")) return {};
    return static_cast<float>(settings.real("sound_volume"));
}

// The system's answer counts only while the player has given none.
bool SettingControl::isOpenNotifStatus() const {
    return app().settings().flag(kNotificationsAllowed, app().device().mayNotify());
}

// Defaults to true, so a player who has not answered has not refused, even if the system forbids
// notifications.
bool SettingControl::hasRefusedNotifications() const { return !app().settings().flag(kNotificationsAllowed, true); }

void SettingControl::setNotificationsAllowed(bool allowed) { app().settings().setFlag(kNotificationsAllowed, allowed); }

// The result is dropped on purpose: the call is made to have the system asked.
void SettingControl::refreshNotificationState() const { app().device().mayNotify(); }

void SettingControl::openAppSetting(std::string_view tag) const {
    if (_notificationPage) _notificationPage(tag);
}

std::string SettingControl::parseUserID() const { return std::to_string(playerHook().getUserId()); }

void SettingControl::setBonusCode(std::string_view code) { app().settings().setText("bonus_code", std::string(code)); }

void SettingControl::sendMail() const { app().device().openLink(Config::getInstance().text("support_link")); }

bool SettingControl::isRateusSupported() const { return !isWeb() && !isFacebook() && !isWin32(); }

void SettingControl::showRateUsDialog(std::string_view from) {
    if (_rateUsDialog) _rateUsDialog(from);
}

void SettingControl::checkShowRateUsDialog() {
    // The wish stays set while the slot may not be disturbed, so a later call can still ask. It is
    // cleared just before the dialog opens, which makes it one question for each wish.
    if (!_popRateUs || !isRateusSupported() || !canDisturbTheme()) return;
    _popRateUs = false;
    showRateUsDialog("spin");
}

void SettingControl::setLowQuality() {
    _lowQuality = true;
    startMemoryCheck();
}

void SettingControl::startMemoryCheck() {
    constexpr double kInterval = 60;
    // The stored id keeps a second call, such as one from setLowQuality(), from starting another
    // timer.
    if (!_memoryCheck) _memoryCheck = app().scheduler().every(this, kInterval, [this] { checkMemory(); });
}

void SettingControl::checkMemory() {
    constexpr uint64_t kLeastFree = 200 << 20;
    // The limit is 200 * 2^20 = 209,715,200. Nothing sets the flag back, so after one shortage
    // each later check unloads too, even when memory has recovered.
    if (app().device().freeMemory() < kLeastFree) _lowQuality = true;
    if (_lowQuality) app().textures().unloadUnused();
}

}
