/*
 * Stores the player's answer to the notification question and closes, then has the app pass
 * through the background as if he had been away.
 */
#include "src/Systems/Notification/PracticeSettingsSheet.h"

#include "src/Common/SettingControl.h"

namespace ravo {

PracticeSettingsSheet::PracticeSettingsSheet() : CreatorNode("gift_push/ui/practice_settings") {
    constexpr int kAboveTheGame = 100;
    zorderCount = kAboveTheGame;
}

void PracticeSettingsSheet::loadControls() {
    onTap("root.btn_allow", [this] { answer(true); });
    onTap("root.btn_deny", [this] { answer(false); });
}

void PracticeSettingsSheet::answer(bool allowed) {
    SettingControl::getInstance().setNotificationsAllowed(allowed);
    hide();
}

void PracticeSettingsSheet::leaveScene() {
    CreatorNode::leaveScene();
    // Raised first, because only an app in the background can return from it.
    app().setBackground(true);
    app().setBackground(false);
}

}
