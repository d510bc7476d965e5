/*
 * Handles the app's going to the background and its return. Leaving sets the bonus reminders,
 * halts the slot and the audio, reports how far a launch had come and tells the listeners;
 * returning clears the reminders, resumes play and sound, and books claimRewards() for 3 seconds
 * later if the user is ready. _claim ties the two together: leaving within those seconds makes the
 * claim at once.
 */
#include "src/Hosts/Login/BackgroundControl.h"

#include "engine/platform/Device.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Login/PushReward.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

#include <array>
#include <cmath>

namespace ravo {

/// One for each time at which the daily bonus can be collected, and still to come.
void BackgroundControl::addNotications() {
    constexpr std::array kTexts = {"FREE_BONUS.notice_red", "FREE_BONUS.notice_blue"};
    const double now = getServerTime();
    if (!User::getInstance().registerTime || now <= 0 || SettingControl::getInstance().hasRefusedNotifications())
        return;
    if (!_bonusTimes) return;
    const std::vector<double> times = _bonusTimes();
    // Times and texts pair up by position, so no more than two reminders are set even if more
    // times come.
    for (size_t i = 0; i < std::min(times.size(), kTexts.size()); ++i) {
        // The times are in milliseconds and the delay in seconds: a bonus 90000 ms ahead gives 90.
        // One already due is skipped, and the next keeps its own text and id.
        const double delay = (times[i] - now) / 1000;
        if (delay <= 0) continue;
        const std::string text = LanguageController::getInstance().getLanguageString(kTexts[i]);
        addLocalNotification(Value::map({{"id", i + 1}, {"title", "Lumitra Casino"}, {"content", text}}), delay);
    }
}

void BackgroundControl::onEnterBackground() {
    addNotications();
    const double now = app().clock().now();
    // The controller is asked for only inside a theme and may still be null there, hence both
    // checks.
    if (ThemeControl* slot = inTheme() ? themeCtl() : nullptr) slot->spin().onEnterBackground();
    AudioControl::getInstance().pauseAudio();

    Value record = Value::map();
    // Leaves empty texts out, so the report has no blank fields.
    const auto add = [&](const char* key, const std::string& text) {
        if (!text.empty()) record.set(key, text);
    };
    const RavoState& run = state();
    add("msg", get_loginDebugInfo());
    // Both spans end now: with the game launched at 2000, its current step at 4500 and now at
    // 5000, total is 3000 and single is 500. Once the launch is over, neither is sent.
    if (run.isLaunching && run.gameLaunchTime) {
        add("total", Value(now - run.gameLaunchTime).asText());
        if (run.stepLaunchTime) add("single", Value(now - run.stepLaunchTime).asText());
    }
    add("key", LobbyThemeControl::getInstance().getCurrentEnterThemeAction());
    sendAction("enter_BG", std::move(record));
    EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::ENTER_BACKGROUND);
    // The next message would take the place of one that is not claimed yet.
    if (app().scheduler().pending(_claim)) {
        // Cancelled first, or the same claim would run again later.
        app().scheduler().cancel(_claim);
        claimRewards();
    }
}

void BackgroundControl::onEnterForeground() {
    // The reminders are for a player who is away; addNotications() sets them anew at the next
    // leave.
    clearAllNotifications();
    potp().send(KEEP_ALIVE, Value::map());
    if (ThemeControl* slot = inTheme() ? themeCtl() : nullptr) slot->spin().onEnterForeground();
    AudioControl& audio = AudioControl::getInstance();
    const int status = audio.getAudioSessionStatus();
    sendAction("enter_FG", Value::map({{"msg", std::to_string(status)}}));
    if (status > 0) audio.resumeAudioSession();
    audio.resumeAudio();
    ADSControl::getInstance().tryShowAdRewards();
    EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND);
    if (User::getInstance().getIsReady()) _claim = app().scheduler().once(this, 3, [this] { claimRewards(); });
    ScreenControl::getInstance().resetScreenOrientation();
}

void BackgroundControl::claimRewards() {
    DeepLinkControl::getInstance().checkoutReward();
    dealNotificationDataForeground();
}

/// The push message that brought the player back. One that opened the game may still wait in the lobby: it comes first.
void BackgroundControl::dealNotificationDataForeground() {
    // While the message from the start is still held, the newer one is not even fetched from the
    // SDK.
    if (!DeepLinkControl::getInstance().getNotificationData().empty()) return;
    const Value pair = DeepLinkControl::getInstance().getSDKNotificationData();
    if (pair.empty()) return;
    // The id in pair[0] tells the kind of message. The two coin kinds go through PushedGifts,
    // whose claim() drops the notification itself; the e-mail kind makes no claim, so it has to
    // clear the data here.
    switch (pushReward(pair[0])) {
        case PushReward::Recall:
            GiftControl::getInstance().collectRecallCoins(pair);
            break;
        case PushReward::Email:
            DeepLinkControl::getInstance().clearNotificationData();
            ActivityCenterControl::getInstance().setCanShowOutsideOfTime("collect_user_email", true);
            popups().addDialogToPopupFront("collect_user_email_popup", Value::map({{"from", "notification"}}));
            break;
        case PushReward::Gift:
            GiftControl::getInstance().collectBroadcastCoins(pair);
            break;
    }
}

void BackgroundControl::openSetting() const {
    if (isIOS()) app().device().openSettings();
}

}
