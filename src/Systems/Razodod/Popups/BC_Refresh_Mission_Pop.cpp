/*
 * Offers a way out when no video is available: close the popup, or have the controller replace the
 * mission. The popup registers itself with the controller when it is built, and after a request it
 * leaves the closing to the controller.
 */
#include "src/Systems/Razodod/Popups/BC_Refresh_Mission_Pop.h"

#include "engine/scene/Button.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

namespace ravo {

BC_Refresh_Mission_Pop::BC_Refresh_Mission_Pop() : CreatorNode(razodod().getCreatorUIPath("mission_refresh_pop")) {
    hasPortraitRes = true;
    razodod().setRefreshMissionUI(this);
}

void BC_Refresh_Mission_Pop::loadControls() {
    constexpr auto kUpper = LANGUAGE_STRING_CASE::UPPER;
    setText("root.label_title", {"RAZODOD_UZEDEREZU.sorry"}, 520).setStringCase(kUpper);
    setText("root.deal", {"RAZODOD_UZEDEREZU.no_video"}, 640).setStringCase(kUpper);
    setText("root.btn_left.label", {"RAZODOD_UZEDEREZU.try_later"}, 290).setStringCase(kUpper);
    setText("root.btn_right.label", {"RAZODOD_UZEDEREZU.new_mission"}, 290).setStringCase(kUpper);
    onTap("root.btn_left", [this] { hide(); });
    onTap("root.btn_right", [this] { replaceMission(); });
}

/// The controller closes the popup, whatever becomes of the request.
void BC_Refresh_Mission_Pop::replaceMission() {
    // With the three buttons off, the request goes out once and the player cannot close the popup
    // while it is pending.
    for (const char* button : {"root.btn_right", "root.btn_left", "root.btn_close"})
        at<Button>(button).setEnabled(false);
    razodod().onSendReplaceBCMission();
}

}
