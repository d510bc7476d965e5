/*
 * Holds the two dialogs around the notification permission. The prompt shows a button to collect
 * or one to turn notifications on, and the latter opens the settings with a tag that names the
 * prompt and its opener. Back in the foreground, the prompt checks its buttons again, while the
 * controller may open the second dialog, which sends the player to the settings with the same tag.
 * Both ask SettingControl for the permission instead of keeping a copy.
 */
#include "src/Systems/Notification/TurnOnDialogs.h"

#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/SettingControl.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Systems/EventAndOffer/EventAndOfferController.h"
#include "src/Systems/Notification/GiftPushParts.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/UI/DialogSteps.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

// ---- The prompt ----

TurnOnNotificationDialog::TurnOnNotificationDialog(const Value& data)
    : CreatorNode(notificationController().getCreatorUIPath("main")), _from(data["from"].asText()) {
    zorderCount = _from == "store_free_coins" ? DIALOG_ORDER::STORE : 0;
}

void TurnOnNotificationDialog::loadControls() {
    constexpr float kCoinsWidth = 609;
    // Without a layout nothing is wired up here, and show() closes the dialog straight away.
    if (!root()) return;
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(
        EVENTNAMES::GIFT_PUSH::AFTER_COLLECT_COINS, [this] { hide(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::SYSTEM::ENTER_FOREGROUND, [this] { onEnterForeground(); }, this);

    // Read once, so the amount that collect() sends is the one the player has been shown.
    _coins = notificationController().getOocNotificationCoins();
    addGiftPushPhone(at("root.spine_phone"), isPortrait, {{-240, 40}, 1}, {{-350, 0}, 0.9f});
    if (_coins)
        showGiftPushCoins(at("root.coin_node.img_coin"), at<Label>("root.coin_node.label_coin"), *_coins, kCoinsWidth);
    for (const char* button : {"root.btn_collect", "root.btn_turn_on"}) ctorUIComponent<CommonButton>(&at(button));
    onTap("root.btn_collect", [this] { collect(); });
    onTap("root.btn_turn_on", [this] { turnOn(); });
    showButtons(SettingControl::getInstance().isOpenNotifStatus());
}

/// Collecting is the only way out once notifications are on, provided that there is something to collect.
void TurnOnNotificationDialog::showButtons(bool isAllowed) {
    at("root.btn_collect").setVisible(isAllowed);
    at("root.btn_turn_on").setVisible(!isAllowed);
    at("root.btn_close").setVisible(!isAllowed || !_coins);
}

void TurnOnNotificationDialog::record(std::string_view pid, Value fields) const {
    fields.set("pid", pid);
    fields.set("from", _from);
    send_codeInfo(Splunk_Type::RECORD, std::move(fields));
}

void TurnOnNotificationDialog::show(double delay) {
    if (!root()) return hide();
    record(PID::notification_ooc);
    // The first-play prompt has its own mark on the device and doesn't use up the day's prompt.
    if (_from != NotificationController::kFirstPlay) notificationController().countPrompt();
    popDialogIn(*this, delay);
    record(PID::turn_on_notification);
}

/// The out-of-coins chain goes on through the opener's callback.
void TurnOnNotificationDialog::onClosing() {
    DialogControl::getInstance().clearLowestFreeSpinCoinsData();
    // Ends both registrations made in loadControls, which were made in this object's name.
    EventCenter::getInstance().removeObject(this);
}

void TurnOnNotificationDialog::onClose() {
    const bool isAllowed = SettingControl::getInstance().isOpenNotifStatus();
    record(PID::notification_ooc, Value::map({{"bid", BID::close}, {"openTag", isAllowed ? 1 : 0}}));
    hide();
}

void TurnOnNotificationDialog::collect() {
    record(PID::notification_ooc, Value::map({{"btn_msg", "collect"}}));
    // Notifications can be on with no reward open; showButtons then leaves the close button as the
    // way out.
    if (!_coins) return;
    Node& button = at("root.btn_collect");
    // Locks the button against a second request while the first is under way, without changing its
    // look.
    ctorUIComponent<CommonButton>(&button).setTouchEnableWithoutGray(false);
    const auto answered = [this](const Answer& answer) {
        if (answer) return hide();
        // After a failure the player may try again or leave. The close button has to be brought
        // back, since showButtons hid it while there was something to collect.
        at<Button>("root.btn_collect").setEnabled(true);
        at("root.btn_close").setVisible(true);
    };
    EventAndOfferController::getInstance().sendCollectRedDotWeekReward({.coins = *_coins, .button = &button},
                                                                       {this, answered});
}

void TurnOnNotificationDialog::turnOn() {
    record(PID::notification_ooc, Value::map({{"bid", BID::play}}));
    // Set before leaving, so that the controller knows on the return that the visit was made for
    // the reward.
    notificationController().setOocNotificationPrizeTag(true);
    // The opener is appended to the tag, and the controller cuts it off again:
    // "TurnOnNotification_turn_on" with "ooc" behind it gives back "ooc".
    SettingControl::getInstance().openAppSetting(std::string(NotificationController::kTurnOnTag) + _from);
}

void TurnOnNotificationDialog::onEnterForeground() {
    if (!isIOS()) return recheckButtons();
    libUI::showLoading();
    SettingControl::getInstance().refreshNotificationState();
    // Keeps the player from leaving for the settings again while the answer is awaited.
    at<Button>("root.btn_turn_on").setEnabled(false);
    // Not an action of the dialog: the indicator must go even when the dialog has.
    app().scheduler().once(NotificationController::kIosAnswerSeconds, [self = Handle<TurnOnNotificationDialog>(this)] {
        libUI::hideLoading();
        // The controller runs a timer of the same length; whichever comes first takes the tag, and
        // the other finds nothing to do.
        notificationController().updateNotifyStatus();
        if (!self) return;
        self->recheckButtons();
        self->at<Button>("root.btn_turn_on").setEnabled(!SettingControl::getInstance().isOpenNotifStatus());
    });
}

// Acts only on a permission that is granted; otherwise the buttons stay as they are.
void TurnOnNotificationDialog::recheckButtons() {
    if (SettingControl::getInstance().isOpenNotifStatus()) showButtons(true);
}

// ---- Try again ----

TurnOnTryAgainDialog::TurnOnTryAgainDialog(const Value& data)
    : CreatorNode(notificationController().getCreatorUIPath("gift_push_try_again")),
      _tag(data["from"].asText("TurnOnNotification_try_again")) {
    zorderCount = 1;
    // Lets the controller see that this dialog is open, so that it opens no second one and can
    // hide this one once notifications are on. onClosing withdraws it.
    notificationController().setTryAgainDialog(this);
}

void TurnOnTryAgainDialog::loadControls() {
    struct Text {
        const char* path;
        float maxWidth;
        const char *forReward, *forFailure;
    };
    const float widest = isPortrait ? 580 : 660, ribbon = isPortrait ? 420 : 520;
    const Text kTexts[] = {
        {"root.title", ribbon, "ACTIVITY_C.unable_to_collect", "STORE.oops"},
        {"root.label1", widest, "ACTIVITY_C.c_20075_try_again_desc", "ACTIVITY_C.c_20075_try_again_desc2"},
        {"root.btn_left.label", 290, "COMMON_BUTTON.miss_out", "COMMON_BUTTON.later"},
        {"root.btn_right.label", 290, "COMMON_BUTTON.try_again", "COMMON_BUTTON.try_again"}};
    if (!root()) return;
    for (const char* button : {"root.btn_close", "root.btn_left", "root.btn_right"})
        ctorUIComponent<CommonButton>(&at(button));
    onTap("root.btn_left", [this] { hide(); });
    // Passing on the tag it was given keeps the trace to the prompt through any number of tries.
    // The dialog stays open meanwhile.
    onTap("root.btn_right", [this] { SettingControl::getInstance().openAppSetting(_tag); });
    // A visit that began at the prompt gets the first text of each row, any other visit the
    // second.
    const bool isAboutReward = _tag.find(NotificationController::kTurnOnTag) != std::string::npos;
    for (const Text& text : kTexts)
        setText(text.path, {isAboutReward ? text.forReward : text.forFailure}, text.maxWidth)
            .setStringCase(LANGUAGE_STRING_CASE::UPPER);
}

void TurnOnTryAgainDialog::show(double delay) { popDialogIn(*this, delay); }

void TurnOnTryAgainDialog::onClosing() { notificationController().setTryAgainDialog(nullptr); }

}
