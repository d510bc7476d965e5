#pragma once
// Asks the player to allow notifications, and looks at the outcome when he is back from the settings page. The reward
// for it is the events hall's weekly one.

#include "src/Hosts/FeatureController.h"

#include <optional>

namespace ravo {

class NotificationController : public FeatureController, public Single<NotificationController> {
public:
    static constexpr std::string_view kFirstPlay = "first_play_soc_or_card";  ///< the daily slot's `from`
    static constexpr std::string_view kTurnOnTag = "TurnOnNotification_turn_on";
    static constexpr float kIosAnswerSeconds = 2;  ///< until the system has told the new permission

    NotificationController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "gift_push"}) {}
    void load();
    void reset() override;
    void updateLanguageByConfigName(Node& label, std::string_view group, std::string_view entry) const;

    // The prompt.
    virtual bool canShowOocNotificationDialog() const;          ///< once a day, while the reward is open
    virtual bool canShowAfterNewUserFirstNotification() const;  ///< once on a device
    virtual void storeOocNotificationInThemePopupFirstMark();
    /// Options: {delay, from}.
    virtual void showOocNotificationDialog(const Value& options = {}, Once<> closed = {});
    void countPrompt();
    std::optional<double> getOocNotificationCoins() const;  ///< nothing while there is no reward to collect

    // The visit to the settings page.
    void showSettingsPage(std::string_view tag);
    void setOocNotificationPrizeTag(bool fromPrompt) { _wentForPrize = fromPrompt; }
    /// After a visit: offers another try while notifications are off, else takes that offer away.
    void updateNotifyStatus();
    void setTryAgainDialog(Dialog* dialog) { _tryAgain = dialog; }

private:
    void onEnterForeground();

    std::optional<std::string> _visitTag;
    bool _wentForPrize = false;
    Handle<Dialog> _tryAgain;
};

inline NotificationController& notificationController() { return NotificationController::getInstance(); }

}
