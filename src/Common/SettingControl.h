#pragma once
// The player's switches and volumes, kept on this device.

#include "engine/App.h"
#include "engine/base/Handle.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {

class SettingControl : public Single<SettingControl>, public Tracked {
public:
    /// 1 on, 0 off: "sound" for the effects, "music", "jackpot_notice" for other players' wins.
    int getSettingStatus(std::string_view key) const;
    void setSettingStatus(std::string_view key, bool on);
    bool canNotifyJackPort() const { return getSettingStatus("jackpot_notice") != 0; }

    float getMusicVolume() const;
    std::optional<float> getSoundVolume() const;  ///< none until the player has chosen one

    // Notifications. The player's answer on the settings page goes before what the system says.
    bool isOpenNotifStatus() const;  ///< the game may notify him
    bool hasRefusedNotifications() const;
    void setNotificationsAllowed(bool allowed);
    void refreshNotificationState() const;  ///< asks the system anew; its answer takes a moment
    /// Opens the page on which he can allow them. `tag` names the place from which he goes there.
    void openAppSetting(std::string_view tag) const;
    void setNotificationPage(std::function<void(std::string_view tag)> open) { _notificationPage = std::move(open); }

    std::string parseUserID() const;  ///< the player's id, as he tells it to support

    void setBonusCode(std::string_view code);  ///< keeps the code of the affiliate by whom the player came

    void sendMail() const;  ///< opens the support page

    bool isRateusSupported() const;  ///< this build comes from a store that takes ratings
    void showRateUsDialog(std::string_view from);
    void setRateUsDialog(std::function<void(std::string_view from)> show) { _rateUsDialog = std::move(show); }
    void setPopRateUsTag(bool wanted) { _popRateUs = wanted; }  ///< a spin's result says so
    void checkShowRateUsDialog();  ///< asks once for each such result, when the slot may be disturbed

    /// For a device with little memory: from now on, textures that nobody shows are dropped regularly.
    void setLowQuality();
    void startMemoryCheck();  ///< goes to low quality when the device runs short of memory
    void reset() {}           ///< all of this belongs to the device, not to the account

private:
    void checkMemory();
    std::function<void(std::string_view)> _notificationPage, _rateUsDialog;
    bool _popRateUs = false;
    bool _lowQuality = false;
    Scheduler::Id _memoryCheck = 0;
};

}
