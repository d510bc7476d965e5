/*
 * Fills the wait before the daily slot: it asks for the spin's result, downloads the game's
 * package and moves a bar that stops short while the result is lacking. The two waits meet in
 * update, which gives up if either fails and otherwise sets _isReady and hides. That flag decides
 * what closing means: with it, the popup "wheel" opens and this screen fades away over it; without
 * it, the base class closes the screen.
 */
#include "src/Systems/DailyBonus/Slot/DailyBonusLoadingDialog.h"

#include "engine/render/Texture.h"
#include "engine/scene/Action.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/Systems/DailyBonus/Slot/GameController.h"
#include "src/UI/LittleGame.h"

#include <algorithm>

namespace ravo {

DailyBonusLoadingDialog::DailyBonusLoadingDialog(const Value& data)
    : DailyLoadingScreen("wheel_loading/ui/wheel_loading"),
      _data(data),
      _isSpecial(dailySlot().getSocGeSpecialLoading()) {
    // Above the 9 that the wheel's dialog takes for a bought spin, since this screen stays for a
    // while after that popup opens.
    zorderCount = 10;
}

void DailyBonusLoadingDialog::loadControls() {
    coverWindowWith("root.Node_bg");
    // Comes before the ramp because it sets _waitsForResult, which update reads to limit the bar.
    requestResult();
    startRamp("wheel_loading/images/wheel_loading_2.png");
    AudioControl::getInstance().volumeGroupAudio(0);
}

void DailyBonusLoadingDialog::requestResult() {
    DailySlotController& slot = dailySlot();
    const bool isPaid = _data.has("from_uncollect_store");
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::soc},
                                                   {"is_from_uncollect_store", isPaid ? 1 : 0},
                                                   {"needCollectSocPurchase", slot.getSocWinInfo(true) ? 0 : 1},
                                                   {"needCollectDailyBonus", slot.getSocWinInfo(false) ? 0 : 1}}));
    // _waitsForResult stays false here, so the bar doesn't wait for a paid result; the wheel does
    // that itself when it spins.
    if (isPaid) return slot.collectSocPurchase();
    // A result that is already there is neither asked for again nor waited for.
    _waitsForResult = !slot.getSocWinInfo(false);
    if (_waitsForResult) slot.collectDailyBonus();
}

void DailyBonusLoadingDialog::show(double) {
    showActions();
    turnToLandscape();
    setVisible(true);
    showMask(false, 0.2);
    run(action::sequence(action::wait(0.5f), action::call([] { playMusic("loading", "wheel_loading/sounds/"); })));
    const std::string form = _isSpecial ? "animation2" : "animation1";
    _skeleton = loadLanguageSpineToNode(&at("root.Node_wheel"), "wheel_loading", "spines/loading",
                                        {{form + "_1"}, {form + "_2", true}});
    download();
}

void DailyBonusLoadingDialog::preload() {
    constexpr const char* kPictures[] = {
        "wheel/nopack/bg_normal.png",    "wheel/nopack/bg_gold.png",           "wheel/nopack/cabinet_normal.png",
        "wheel/nopack/cabinet_gold.png", "wheel/spines/logo_normal/spine.png", "wheel/spines/logo_deluxe/spine.png",
        "wheel/textures/main.png"};
    std::vector<Action> steps;
    for (const char* picture : kPictures) {
        // The short wait before each picture spreads the loads over successive frames instead of
        // starting them all in one.
        steps.push_back(action::wait(1.f / 60));
        steps.push_back(action::call([picture] { app().textures().fileAsync(picture, [](const TexturePtr&) {}); }));
    }
    if (scene()) scene()->run(action::sequence(std::move(steps)));
}

bool DailyBonusLoadingDialog::hasDownloadedGame() const { return GameController::wheel().hasDownloaded(); }

void DailyBonusLoadingDialog::download() {
    // The download may outlast this dialog, so its progress callback holds a handle and tests it.
    const Handle<DailyBonusLoadingDialog> self(this);
    // Remembers that a package was needed, so that update can tell a download that stopped without
    // result from one that was never required.
    _isDownloading = !hasDownloadedGame();
    GameController::wheel().downloadResource(preload, [self](int percent) {
        if (self) self->setDownloadProgress(percent);
    });
}

void DailyBonusLoadingDialog::update() {
    constexpr double kHold = 95;
    const bool lacksResult = _waitsForResult && !dailySlot().getSocWinInfo(false);
    const bool lacksPackage = !hasDownloadedGame();
    if (lacksResult && dailySlot().hasFailed(false)) return giveUp();
    if (lacksPackage && _isDownloading && !GameController::wheel().isDownloading()) return giveUp();

    // While the result is lacking, a bar that has reached 97 is put back to 95 and waits there.
    _shown = std::min(_shown, lacksResult ? kHold : kFull);
    if (_shown == kFull) _bar->setPercentage(kFull);
    _bar->progressTo(kTick, static_cast<float>(_shown));
    // A lacking result needs no test here, as the hold above keeps _shown below kFull.
    if (_shown < kFull || lacksPackage) return;
    // Set before hide, because onClosing and leaveScene choose their path by _isReady.
    _isFinished = _isReady = true;
    hide();
}

Value DailyBonusLoadingDialog::wheelData() const {
    // The flags are accepted under either of two names. is_portrait passes on how the phone was
    // held, as the wheel's dialog is the one to turn it back.
    Value data = Value::map({{"show_state", _data["show_state"].asInt(1)},
                             {"is_after_login", _data.has("from_login") || _data.has("is_after_login")},
                             {"is_click_reward", _data.has("from_click") || _data.has("is_click_reward")},
                             {"is_portrait", _wasUpright}});
    for (const char* field : {"purchase_data", "collect_type", "from_uncollect_store", "from"})
        data.set(field, _data[field]);
    return data;
}

void DailyBonusLoadingDialog::onClosing() {
    if (!_isReady) {
        dailySlot().setNewSocData({});  // it is asked for again: Slot Blast that he buys meanwhile raises it
        return DailyLoadingScreen::onClosing();
    }
    hideMask(0.01);
    // The caller's callback moves on to the wheel's popup.
    popups().popupDialogDirectly("wheel", wheelData(), takeCallback());
}

void DailyBonusLoadingDialog::leaveScene() {
    if (!_isReady) return DailyLoadingScreen::leaveScene();
    // Touches must reach the slot beneath while this screen fades. The root is hidden after 0.3
    // seconds, and the dialog itself goes after 3.
    setListenerSwallowTouchStatus(false);
    if (_skeleton) _skeleton->play(_isSpecial ? "animation2_1" : "animation1_3");
    setEnableRecursiveCascading(root(), true);
    root()->run(action::sequence(action::fadeOut(0.3f), action::hide()));
    run(action::sequence(action::wait(3), action::removeSelf()));
}

}
