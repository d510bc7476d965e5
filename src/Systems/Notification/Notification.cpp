/*
 * Ties the notification prompts to the rest of the game: it registers their views and popups,
 * gives the inbox a notice, and gives the out-of-coins dialogs an offer. Most of what it hands
 * over are callbacks, so the reward is looked up when the notice or the offer is wanted and not at
 * load.
 */
#include "src/Systems/Notification/Notification.h"

#include "src/Common/SettingControl.h"
#include "src/Common/Views.h"
#include "src/Hosts/Gift/Inbox.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Systems/Notification/GiftPushDialog.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/Systems/Notification/PracticeSettingsSheet.h"
#include "src/Systems/Notification/TurnOnDialogs.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"

namespace ravo {

namespace {

/// While the weekly reward waits, the inbox tells of it. A tap leads to the prompt that pays it.
Own<Node> makeInboxNotice(float width) {
    const NotificationController& controller = notificationController();
    // Without a reward to collect no panel is created, and the null result stands for having no
    // notice.
    auto panel = controller.getOocNotificationCoins() ? controller.createObject<GiftPushInboxNode>() : nullptr;
    if (!panel) return nullptr;
    panel->updateInboxNode(width);
    const Node& layout = *panel->children().front();
    panel->setPosition({-layout.position().x, 0});  // it keeps to the left of a wide list
    const auto ask = [] {
        if (Dialog* list = popups().getDialog("inbox")) list->hide();  // the prompt would lie below it
        notificationController().showOocNotificationDialog(Value::map({{"from", "inbox"}}));
    };
    addTouchEventZoom(layout.item("root.line"), ask, 1.03f, {panel.get()});
    return panel;
}

}

void loadNotification() {
    static constexpr ViewClass kViews[] = {{"gift_push", "GiftPushDialog", view<GiftPushDialog>},
                                           {"gift_push", "GiftPushInboxNode", view<GiftPushInboxNode>}};
    Views::getInstance().add(kViews);
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "gift_push"};
    // These keys must match the names by which the controller opens its dialogs and finds them
    // again.
    popups().mergePopupConfig({{"turn_on_notification", {popup<TurnOnNotificationDialog>, package}},
                               {"notification_try_again", {popup<TurnOnTryAgainDialog>, package}},
                               {"notification_settings", {popup<PracticeSettingsSheet>, package}}});
    inbox().addSource({.notice = makeInboxNotice});
    SettingControl::getInstance().setNotificationPage(
        [](std::string_view tag) { notificationController().showSettingsPage(tag); });
    notificationController().load();
    // The offer is open under the prompt's own condition. The callback next travels along as the
    // prompt's closed callback, so the chain goes on when the prompt closes, or at once if the
    // controller doesn't open it.
    DialogControl::getInstance().setSource(DialogControl::Offer::turn_on_notification,
                                           {[] { return notificationController().canShowOocNotificationDialog(); },
                                            [](Once<> next) {
                                                notificationController().showOocNotificationDialog(
                                                    Value::map({{"delay", 0.5}, {"from", "ooc"}}), std::move(next));
                                            }});
}

}
