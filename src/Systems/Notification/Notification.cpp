#include "src/Systems/Notification/Notification.h"

#include "src/Common/Views.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/Notification/GiftPushDialog.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/Systems/Notification/PracticeSettingsSheet.h"
#include "src/Systems/Notification/TurnOnDialogs.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// "notifications inbox WIDTH": shows the inbox panel by itself, until a tap.
std::string showInboxPanel(const StepWords& words) {
    auto frame = makeCreatorNode<CreatorNode>();
    frame->hasPortraitRes = true;
    frame->changeHideMaskEnable(true);
    auto* panel = frame->node().addChild(std::make_unique<GiftPushInboxNode>());
    panel->updateInboxNode(static_cast<float>(Value(words.back()).asNumber()));
    return openDialog(std::move(frame)) ? "" : "no scene shows it";
}

}

void loadNotification() {
    static constexpr ViewClass kViews[] = {{"gift_push", "GiftPushDialog", view<GiftPushDialog>},
                                           {"gift_push", "GiftPushInboxNode", view<GiftPushInboxNode>}};
    Views::getInstance().add(kViews);
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "gift_push"};
    popups().mergePopupConfig({{"turn_on_notification", {popup<TurnOnNotificationDialog>, package}},
                               {"notification_try_again", {popup<TurnOnTryAgainDialog>, package}},
                               {"notification_settings", {popup<PracticeSettingsSheet>, package}}});
    addJourneyStep("notifications inbox", showInboxPanel);
    notificationController().load();
}

}
