/*
 * Shows a weekly reward with its countdown and lets the player collect it, or leads him to the app
 * settings while notifications are off. The reward is read afresh from EventAndOfferController
 * into _reward at each refresh(), which sets buttons, tips and coins from it. After a collect tap,
 * AFTER_COLLECT_COINS redraws the dialog with fades, while a failed request redraws it at once.
 * The dialog works as a popup or as a page of the events hall, and a separate node fits a related
 * panel into an inbox list.
 */
#include "src/Systems/Notification/GiftPushDialog.h"

#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Systems/EventAndOffer/EventAndOfferController.h"
#include "src/Systems/Notification/GiftPushParts.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/UI/DialogSteps.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr float kGiftPushFade = 0.5f;

std::string giftPushLayout(const std::string& name, bool isPortrait) {
    // Portrait layouts carry the suffix "_v": "gift_push_tip" becomes "gift_push_tip_v".
    return notificationController().getCreatorUIPath(isPortrait ? name + "_v" : name);
}

void setHallTouchable(bool enabled) {
    EventCenter::getInstance().pushEvent(EVENTNAMES::EVENT_AND_OFFER::SET_EVENTOFFER_TOUCH_ENABLED,
                                         Value::map({{"enabled", enabled}}));
}

}

LanguageText weekCountDownText(int64_t secondsLeft) {
    constexpr int64_t kSecondsOfDay = 86400;
    // Exactly 86400 seconds still read as a clock. 86401 gives "1 %s" with the singular key, and
    // 200000 gives "2 %s" with the plural, the rest of the day being cut off.
    if (secondsLeft <= kSecondsOfDay) return {.string_base = clockText(static_cast<double>(secondsLeft))};
    const int64_t days = secondsLeft / kSecondsOfDay;
    return {.string_key = days > 1 ? "COMMON.days" : "COMMON.day", .string_format = std::to_string(days) + " %s"};
}

GiftPushDialog::GiftPushDialog(const Value& data) : ActivityBaseDialog("gift_push/ui/gift_push", data) {
    zorderCount = 0;
}

void GiftPushDialog::loadControls() {
    if (!root()) return;
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::GIFT_PUSH::AFTER_COLLECT_COINS, [this] { refresh(true); }, this);
    // Must come before configTip(), which picks its text by _reward.tipKind.
    readRecord();
    configNotice();
    configTip();
    addGiftPushPhone(at("root.spine"), isPortrait, {{-260, 50}, 1.1f}, {{-360, 0}, 1});
    ctorUIComponent<CommonButton>(&at("root.collect_btn"));
    onTap("root.collect_btn", [this] { onCollectTap(); });
    // The loop runs on the label itself, so tickCountDown() can end it by stopping that label's
    // actions.
    at("root.left_time.lbl_left")
        .run(action::forever(action::sequence(action::call([this] { tickCountDown(); }), action::wait(1))));
    refresh(false);
}

void GiftPushDialog::cancelEvent() { EventCenter::getInstance().removeObject(this); }

void GiftPushDialog::readRecord() { _reward = WeekReward(EventAndOfferController::getInstance().getRedRewardData()); }

void GiftPushDialog::configNotice() {
    onTap("root.mask", [this] {
        Node& mask = at("root.mask");
        // Touches go off before the fade begins, so a second tap can't start it over. showNotice()
        // enables the mask again.
        ctorUIComponent<CommonButton>(&mask).setTouchEnableWithoutGray(false);
        mask.stopActions();
        mask.run(action::sequence(action::fadeOut(kGiftPushFade), action::hide()));
        at("root.notice").setVisible(false);
    });
}

void GiftPushDialog::configTip() {
    if (_reward.tipKind.empty()) return;
    if (Node* tip = libUI::createCreatorNode(at("root.tip_node"), giftPushLayout("gift_push_tip", isPortrait)))
        notificationController().updateLanguageByConfigName(nodeAt(*tip, "root.desc"), "tip", _reward.tipKind);
}

void GiftPushDialog::tickCountDown() {
    // The server's clock is divided by 1000 to match endTime, which is in seconds.
    const int64_t left = _reward.endTime - static_cast<int64_t>(getServerTime() / 1000);
    if (left >= 0) {
        setText("root.left_time.lbl_left", weekCountDownText(left));
        return;
    }
    // The loop ends first, or the expired countdown would call refresh() again every second.
    at("root.left_time.lbl_left").stopActions();
    refresh(false);
}

void GiftPushDialog::show(double delay) {
    // onClosing() chooses its path by this flag, so it is set before hide() can be reached.
    _isPopup = true;
    if (!root()) return hide();
    popDialogIn(*this, delay);
}

// A popup only drops its event registrations here, while a page of the hall goes through the base
// class.
void GiftPushDialog::onClosing() { _isPopup ? cancelEvent() : ActivityBaseDialog::onClosing(); }

// ---- Collecting ----

void GiftPushDialog::onCollectTap() {
    playMusic("04_shop_open");
    const SettingControl& settings = SettingControl::getInstance();
    // The notification setting is checked first: while it is off, even a collectable reward leads
    // to the settings, and the text passed along tells the two cases apart.
    if (!settings.isOpenNotifStatus())
        settings.openAppSetting(_reward.isCollectable ? "GiftPush_can_collect" : "GiftPush_cannot_collect");
    else if (_reward.isCollectable)
        collect();
    else
        showNotice();
}

void GiftPushDialog::showNotice() {
    constexpr float kOpacity = 255 * 0.7f;
    auto& mask = at<Button>("root.mask");
    // A fade-out still running from the last tap ends in hide() and would make the new mask
    // vanish.
    mask.stopActions();
    // Starting from 0 makes the fade-in look the same whatever opacity the last fade left. It ends
    // at 178.5, which is 70 percent of full opacity.
    mask.setOpacity(0);
    mask.setEnabled(true);
    mask.setVisible(true);
    mask.run(action::fadeTo(kGiftPushFade, kOpacity));
    at("root.notice").setVisible(true);
}

void GiftPushDialog::collect() {
    // The hall stays locked for the flight's duration. The timer's callback at the end captures
    // nothing of the dialog, so it can unlock the hall after the dialog has gone.
    setHallTouchable(false);
    for (const char* button : {"root.collect_btn", "root.btn_close"})
        ctorUIComponent<CommonButton>(&at(button)).setTouchEnableWithoutGray(false);
    const auto answered = [this](const Answer& answer) {
        // A failed request leaves the reward as it was, so the plain refresh() makes both buttons
        // usable again.
        if (!answer) refresh(false);
    };
    const float flight = EventAndOfferController::getInstance().sendCollectRedDotWeekReward(
        {_reward.coins, _reward.chips, &at("root.collect_btn")}, {this, answered});
    // Not an action of this dialog: it may be closed before the coins have arrived.
    timers().addCallFunc(
        "hall", flight, [] { setHallTouchable(true); }, "GiftPushDialog");
}

// ---- Drawing ----

void GiftPushDialog::refresh(bool animated) {
    constexpr Vec2 kCoinsAt{186, -101}, kUprightCoinsAt{0, 217};
    constexpr float kCoinsWidth = 600;
    readRecord();
    auto& button = at<Button>("root.collect_btn");
    button.setEnabled(true);
    // Without a reward to collect the button only looks dim. It stays enabled, because a tap then
    // leads to the notice or the settings.
    button.setBright(_reward.isCollectable);
    at<Button>("root.btn_close").setEnabled(true);
    at("root.collect_tip").setVisible(_reward.isCollectable);
    showTips(animated);
    showGiftPushCoins(at("root.ad_img01"), at<Label>("root.lbl_coin"), _reward.coins, kCoinsWidth,
                      isPortrait ? kUprightCoinsAt : kCoinsAt);
}

void GiftPushDialog::showTips(bool animated) {
    // If the reward is still collectable after the event, there is no change of state to animate,
    // and the tips stay as they are.
    if (animated && _reward.isCollectable) return;
    const auto restore = [this](std::string_view path, bool visible) -> Node& {
        Node& tip = at(path);
        tip.stopActions();
        tip.setOpacity(255);
        tip.setVisible(visible);
        return tip;
    };
    // When animated, the collect tip fades from its present state. Otherwise restore() stops any
    // old fade and resets the opacity, so that a half-finished one leaves no trace.
    if (animated)
        at("root.get_tip").run(action::sequence(action::fadeOut(kGiftPushFade), action::hide()));
    else
        restore("root.get_tip", _reward.isCollectable);
    for (const char* path : {"root.claimed_tip", "root.left_time"}) {
        Node& tip = restore(path, !_reward.isCollectable);
        if (!animated) continue;
        // The claimed tips start transparent, wait 0.3 seconds and are fully visible at 0.8,
        // overlapping the collect tip, which is gone at 0.5.
        tip.setOpacity(0);
        tip.run(action::sequence(action::wait(0.3f), action::fadeIn(kGiftPushFade)));
    }
}

// ---- The inbox panel ----

GiftPushInboxNode::GiftPushInboxNode()
    : _isPortrait(app().view().portrait()),
      _layout(libUI::createCreatorNode(*this, giftPushLayout("gift_push_inbox", _isPortrait))) {}

void GiftPushInboxNode::updateInboxNode(float width) {
    constexpr float kDrawnWidth = 1098;
    // The portrait form keeps the size it was drawn with, and without a loaded layout there is
    // nothing to fit.
    if (_isPortrait || !_layout) return;
    _layout->setScale(width / kDrawnWidth);
    // The shift is half the difference in width. For a width of 900 the scale is about 0.82 and x
    // is (900 - 1098) / 2 = -99, while the height position is kept.
    _layout->setPosition({(width - kDrawnWidth) / 2, _layout->position().y});
}

}
