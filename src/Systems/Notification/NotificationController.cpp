/*
 * Decides when the prompt may open, keeps its counts in the device's settings, and follows a visit
 * to the settings page to its outcome. showSettingsPage stores a tag for the visit, and the return
 * to the foreground leads to updateNotifyStatus, which takes the tag and either offers another try
 * or goes back to the reward. The reward isn't kept here but read anew from
 * EventAndOfferController.
 */
#include "src/Systems/Notification/NotificationController.h"

#include "engine/storage/Settings.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Native.h"
#include "src/Common/SettingControl.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/Systems/EventAndOffer/EventAndOfferController.h"
#include "src/Systems/EventAndOffer/WeekReward.h"
#include "src/UI/PopupController.h"

#include <fmt/core.h>

#include <ctime>

namespace ravo {

namespace {

constexpr std::string_view kTotalPromptsKey = "gift_push_20075_total_pop_times";
constexpr std::string_view kLastPromptKey = "gift_push_20075_last_pop_time";
constexpr std::string_view kFirstPlayPromptKey = "gift_push_20075_first_play_shown";

// The local date is part of the key, so each new day counts under a key of its own and nothing has
// to be reset at midnight.
std::string todaysPromptsKey() {
    const auto now = static_cast<std::time_t>(app().clock().now());
    std::tm local{};
    localtime_r(&now, &local);
    char date[16];
    return "gift_push_20075_today_pop_times" + std::string(date, std::strftime(date, sizeof date, "%Y-%m-%d", &local));
}

bool areNotificationsOn() { return SettingControl::getInstance().isOpenNotifStatus(); }

}

void NotificationController::load() {
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND, "NotificationController",
                                             [this] { onEnterForeground(); });
    EventCenter::getInstance().registerEvent(EVENTNAMES::FREE_BONUS::WHEEL_CLOSED, "NotificationController", [this] {
        if (!canShowAfterNewUserFirstNotification()) return;
        // Marked before the prompt opens, so that the next closing of the wheel finds the flag
        // set.
        storeOocNotificationInThemePopupFirstMark();
        showOocNotificationDialog(Value::map({{"from", "first_play_soc_or_card"}}));
    });
}

void NotificationController::reset() {
    EventAndOfferController::getInstance().reset();  // it holds the reward
    // Without a tag, the next return to the foreground isn't taken for the end of a visit.
    _visitTag.reset();
    _wentForPrize = false;
}

void NotificationController::updateLanguageByConfigName(Node& label, std::string_view group,
                                                        std::string_view entry) const {
    ctorUIComponent<LanguageLabel>(&label).setStringConfig({fmt::format("GIFT_PUSH.{}_{}", group, entry)});
}

// ---- The prompt ----

std::optional<double> NotificationController::getOocNotificationCoins() const {
    const WeekReward reward(EventAndOfferController::getInstance().getRedRewardData());
    return reward.isCollectable && reward.coins > 0 ? std::optional(reward.coins) : std::nullopt;
}

bool NotificationController::canShowOocNotificationDialog() const {
    // Only prompts recorded by countPrompt weigh here. The first-play prompt isn't recorded, so it
    // leaves the day's prompt open.
    return getOocNotificationCoins() && app().settings().integer(todaysPromptsKey()) == 0;
}

bool NotificationController::canShowAfterNewUserFirstNotification() const {
    return !app().settings().flag(kFirstPlayPromptKey) && !UserGuideControl::getInstance().isNewUser() &&
           canShowOocNotificationDialog();
}

void NotificationController::storeOocNotificationInThemePopupFirstMark() {
    app().settings().setFlag(kFirstPlayPromptKey, true);
}

void NotificationController::showOocNotificationDialog(const Value& options, Once<> closed) {
    // With notifications off the prompt has a purpose even without a reward; with them on, only a
    // reward justifies it. When nothing opens, closed runs at once, so that whoever waits for it
    // can go on.
    const bool hasNothingToOffer = areNotificationsOn() && !getOocNotificationCoins();
    if (hasNothingToOffer || popups().getDialog("turn_on_notification")) return closed();
    popups().popupDialogDirectly("turn_on_notification", options, std::move(closed));
}

void NotificationController::countPrompt() {
    Settings& settings = app().settings();
    for (const std::string& key : {todaysPromptsKey(), std::string(kTotalPromptsKey)})
        settings.setInteger(key, settings.integer(key) + 1);
    settings.setInteger(kLastPromptKey, static_cast<int64_t>(app().clock().now()));
}

// ---- The settings page ----

void NotificationController::showSettingsPage(std::string_view tag) {
    // A second request while the page is open is dropped, and the first visit keeps its tag.
    if (popups().getDialog("notification_settings")) return;
    _visitTag = tag;
    popups().popupDialogDirectly("notification_settings");
}

void NotificationController::onEnterForeground() {
    if (!_visitTag) return;
    // On iOS the new permission has to be asked for and arrives late, so the outcome is judged
    // only after kIosAnswerSeconds.
    if (!isIOS()) return updateNotifyStatus();
    SettingControl::getInstance().refreshNotificationState();
    app().scheduler().once(this, kIosAnswerSeconds, [this] { updateNotifyStatus(); });
}

void NotificationController::updateNotifyStatus() {
    const Dialog* page = popups().getDialog("notification_settings");
    // A page that is open and not yet hiding means that the visit isn't over; the tag then stays
    // for a later call.
    if (!_visitTag || (page && !page->isHiding())) return;
    // Taking the tag out makes each visit count once, though the prompt's own timer calls this
    // method too.
    const std::string tag = *std::exchange(_visitTag, std::nullopt);
    if (!areNotificationsOn()) {
        // _wentForPrize stays set on this path, so a later try that succeeds still leads back to
        // the reward.
        if (!_tryAgain) popups().popupDialogDirectly("notification_try_again", Value::map({{"from", tag}}));
        return;
    }
    if (_tryAgain) _tryAgain->hide();
    // The prompt that promised the reward may have gone with its scene meanwhile.
    if (std::exchange(_wentForPrize, false) && tag.starts_with(kTurnOnTag))
        showOocNotificationDialog(Value::map({{"from", tag.substr(kTurnOnTag.size())}}));
}

}
