/*
 * Both dialogs wire their buttons in loadControls() and otherwise lean on AtwDialog. The first one
 * only closes, or closes and also sends the event that hides the level dialog. The second turns a
 * portrait screen to landscape before the base class shows it, and its close turns the screen
 * back. Its play button passes the pending callback on to the main dialog.
 */
#include "src/Systems/AroundTheWorld/Bags/RoundPops.h"

#include "engine/scene/Skeleton.h"
#include "src/Common/Spine.h"
#include "src/Include/Screen.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

namespace ravo {

ATW_Round_Full_Pop::ATW_Round_Full_Pop(const Value&)
    : AtwDialog("season_prize_need_collect_pop", {.closesOnSeasonChange = false, .sound = ""}) {
    zorderCount = DIALOG_ORDER::POPUP + 1;
}

void ATW_Round_Full_Pop::loadControls() {
    onTap("root.btn_go", [this] { hide(); });
    onTap("root.btn_quit", [this] {
        hide();
        atw().updateEvent("hide_level_dialog");
    });
}

ATW_Plus_Dialog::ATW_Plus_Dialog(const Value&)
    : AtwDialog("show_plus_pop", {.closesOnSeasonChange = false, .sound = "plus_pop"}) {
    showDelay = 0.5;
}

void ATW_Plus_Dialog::loadControls() {
    onTap("root.btn_play", [this] { onTouchPlay(); });
    onTap("root.info_btn", [] { atwOpeners().showInfoPop(Value::map({{"pageKey", "info_node_unlimited_round"}})); });
}

void ATW_Plus_Dialog::show(double delay) {
    if (isPortrait) {
        // Remembered so that onClosing() undoes only a turn made here; a screen already in
        // landscape is left as it is.
        _turnedScreen = true;
        ScreenControl::getInstance().setScreenOrientation(false);
        windowChanged();
    }
    AtwDialog::show(delay);
}

void ATW_Plus_Dialog::place() {
    AtwDialog::place();
    node().setScale(SHRINKSCALE_H());  // it has turned the screen to landscape
}

void ATW_Plus_Dialog::onClosing() {
    // The exchange clears the flag, so the orientation is resumed once even if closing runs again.
    if (std::exchange(_turnedScreen, false)) ScreenControl::getInstance().resumeScreenOrientation();
    AtwDialog::onClosing();
}

void ATW_Plus_Dialog::onShown() {
    Skeleton* show = addSpineAnimation(&at("root.spine"), atwRes().getSpinePathPlus("second_round_show"),
                                       {.animateName = "animation1", .isRetain = true});
    if (show) show->queue("animation2", true);
    const int season = atwModel().getCurrentSeason();
    std::vector<Node*> buttons{&at("root.btn_close"), &at("root.info_btn")};
    if (season >= 11) buttons.push_back(&at("root.btn_play"));
    // In season 10 the buttons wait 92 / 30, about 3.07 seconds, in any other season 2.33.
    libUI::popupSuccessively(buttons, season == 10 ? 92 / 30.f : 2.33f);
}

void ATW_Plus_Dialog::onTouchPlay() {
    // Set before the main dialog is asked for, because until then this intro takes its place.
    atwKeys::setHasShowPlusDialog();
    // Taken before hide(), so that the callback is still there to hand over and waits for the main
    // dialog.
    Once<> callback = takeCallback();
    hide();
    atwOpeners().showAtwDialog(Value::map({{"from", "ATW_Plus_Dialog"}, {"play_plus_action", true}}),
                               std::move(callback), {.overlap_level = true});
}

}
