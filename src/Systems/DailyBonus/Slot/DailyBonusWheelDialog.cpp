/*
 * Runs the daily slot as a small state machine: the normal machine with its free spin, then, if
 * allowed, the golden one with its offer. The reels, the awards and the offer are separate helpers
 * that call back into this dialog, which holds the spin's state and its result. A spin goes from
 * Starting to Waiting to Stopping, and the reels are stopped only from Waiting, whether the result
 * came early or late. After that come the pay table, the win panel, collecting, and either the
 * golden machine or the close.
 */
#include "src/Systems/DailyBonus/Slot/DailyBonusWheelDialog.h"

#include "engine/render/Texture.h"
#include "engine/scene/Action.h"
#include "src/Absent/LuckySmashController.h"
#include "src/Absent/RewardsCenterController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/SettingControl.h"
#include "src/Common/libMM.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/LittleGame.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr const char* kNormalSet[] = {"background.bg_normal", "root.slot_node.bg_normal", "root.slot_node.top_normal",
                                      "root.jackpot_node.bg_normal", "root.paytable_node.bg_normal"};
constexpr const char* kDeluxeSet[] = {"background.bg_golden",      "root.slot_node.bg_gold",
                                      "root.slot_node.top_gold",   "root.btn_close_gold",
                                      "root.jackpot_node.bg_gold", "root.paytable_node.bg_gold"};
constexpr const char* kFreeSpinButton = "root.slot_node.top_normal.spin_btn";
constexpr const char* kPaidSpinButton = "root.slot_node.top_gold.deluxe_btn_node.spin_btn";
constexpr const char* kFreeSpinLight = "root.slot_node.top_normal.spin_spine";
constexpr const char* kWheelMusic = "wheel/wheel_background";
constexpr int kResultPatience = 3;  // an action's tag

void afterWheelRemoved(const Value& from) {
    if (from == "reward_center_inbox")
        RewardsCenterController::getInstance().showRewardsCenterDialog(Value::map({{"pageIndex", 2}}));
    SettingControl::getInstance().checkShowRateUsDialog();
    // The textures go last and only once the dialog is closed, as its nodes draw from them until
    // then.
    unloadRes({}, {"wheel/textures/main", "wheel_loading/textures/main"});
    for (const char* picture :
         {"wheel/nopack/bg_normal.png", "wheel/nopack/bg_gold.png", "wheel_loading/nopack/bg.png"})
        app().textures().unload(picture);
}

}

DailyBonusWheelDialog::DailyBonusWheelDialog(const Value& data) : LandscapeDialog("wheel/ui/wheel"), _data(data) {
    // Only a caller that passes is_portrait replaces the value the base class has found.
    if (data.contains("is_portrait")) _wasUpright = data.has("is_portrait");  // the loading screen has turned it
    if (data["show_state"] == kBoughtSpin) zorderCount = 9;
}

void DailyBonusWheelDialog::loadControls() {
    coverWindowWith("background.bg_normal.bg");
    coverWindowWith("background.bg_golden.bg");
    loadLanguageSpineToNode(&at("root.slot_node.bg_normal.logo_spine"), "wheel", "spines/logo_normal",
                            {{"animation", true}});
    loadLanguageSpineToNode(&at("root.slot_node.bg_gold.logo_spine"), "wheel", "spines/logo_deluxe",
                            {{"animation", true}});
    _offer.build();
    _reels.build();
    _awards.build();
    onTap(kFreeSpinButton, [this] { onSpinButton(); });
    // A result can be announced in any state; reelDataReady lets it through only while a spin is
    // waiting for it.
    dailySlot().listenDailyBonusWinInfo(this, [this] { reelDataReady(); });
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::FREE_BONUS::SOC_ADSUCCESSFUL, "after_ad_successful", [this] { onVideoPaid(); }, this);
}

// ---- Opening and closing ----

void DailyBonusWheelDialog::show(double) {
    turnToLandscape();
    showActions();
    setVisible(true);
    // Must be read before the wheel's own music starts, or restoreMusic would bring back the wrong
    // piece.
    _lastMusic = AudioControl::getInstance().getCurMusicParams();
    playMusic(kWheelMusic);
    _data["show_state"] == kBoughtSpin ? showGoldenWheel(true) : showNormalWheel();
}

void DailyBonusWheelDialog::onClosing() {
    _reels.stopSound();
    restoreMusic();
    // Both results are dropped, so the next opening asks for new ones instead of showing these
    // again.
    dailySlot().setNewSocData({});
    dailySlot().setNewSocPremiumData({});
    turnBack();
}

void DailyBonusWheelDialog::leaveScene() {
    EventCenter::getInstance().pushEvent(EVENTNAMES::FREE_BONUS::WHEEL_CLOSED);
    const auto exitMotion = [this](Node*, PopExit options) {
        const float seconds = popExitWin(&node(), std::move(options));
        // The motion starts in either case, but its length is reported as 0 when the phone goes
        // back to upright.
        return _wasUpright ? 0 : seconds;
    };
    // The callback belongs to the scene and has its own copy of "from", because it runs when this
    // dialog is on its way out.
    closeDialog(this, exitMotion, {.callback = {scene(), [from = _data["from"]] { afterWheelRemoved(from); }}});
}

void DailyBonusWheelDialog::restoreMusic() const {
    AudioControl& audio = AudioControl::getInstance();
    audio.volumeGroupAudio(1);
    audio.stopAllEffects();
    stopMusic(kWheelMusic);
    if (_lastMusic) audio.playMusic(*_lastMusic);
}

/// It leaves no spin or win behind: it presses the button that there is.
void DailyBonusWheelDialog::onBackKey() {
    if (_isDeluxe && !_offer.isPayed()) return _offer.onBackKey();
    // The first button that is both shown and enabled is pressed. While the reels turn, the free
    // spin's button is disabled, so the key doesn't start a second spin.
    for (const char* path : {"win_gold.btn_collect", "win_normal.btn_collect", kFreeSpinButton, kPaidSpinButton})
        if (auto& button = at<Button>(path); button.shown() && button.enabled()) return button.tap();
}

// ---- The two machines ----

void DailyBonusWheelDialog::enterMachine(bool isDeluxe) {
    _isDeluxe = isDeluxe;
    // Back to None, so that a result announced between the machines changes nothing until
    // spinWheel has reached Waiting.
    _spin = Spin::None;
    for (const char* path : kNormalSet) at(path).setVisible(!isDeluxe);
    for (const char* path : kDeluxeSet) at(path).setVisible(isDeluxe);
    _awards.dress(isDeluxe);
    _reels.clearEffects();
    popWin(root(), {.duration = 0.5f});
    playWheelSound("show");
}

void DailyBonusWheelDialog::showNormalWheel() {
    enterMachine(false);
    Node& button = at(kFreeSpinButton);
    button.setScale(0);
    // The button starts at scale 0 and deaf to touches. It is armed only after the awards have
    // entered and it has popped up, 0.4 seconds later, so no spin begins during the entrance.
    setButtonTouchable(button, false);
    at(kFreeSpinLight).setVisible(false);
    const auto arm = [this, &button] {
        setButtonTouchable(button, true);
        at(kFreeSpinLight).setVisible(true);
    };
    _awards.enterNormal([&button, arm] {
        button.run(action::sequence(action::scaleTo(0.3f, 1.2f), action::scaleTo(0.1f, 1.0f), action::call(arm)));
    });
}

void DailyBonusWheelDialog::showGoldenWheel(bool isPaid) {
    // This has to come first: showGoldenWheelPlayState does nothing until _isDeluxe is set.
    enterMachine(true);
    if (isPaid) showGoldenWheelPlayState();
    _offer.enter();
    _awards.enterDeluxe([this] { _offer.popIn(); });
}

/// On the normal machine the spin waits until the free one is collected.
void DailyBonusWheelDialog::showGoldenWheelPlayState() {
    if (!_isDeluxe) return;
    _offer.updatePayState();
    // Asking now gives the result a head start on the button; spinWheel asks again only if it is
    // still lacking then.
    dailySlot().collectSocPurchase();
}

void DailyBonusWheelDialog::onVideoPaid() {
    if (!_isDeluxe || isHiding()) return;
    // The video counts only if its result is there; otherwise the dialog closes with a note.
    dailySlot().getSocWinInfo(true) ? _offer.updatePayState() : giveUp();
}

void DailyBonusWheelDialog::showADFailBack() {
    // A failed video closes the dialog only while the golden spin is still unpaid.
    if (_isDeluxe && !_offer.isPayed()) hide();
}

void DailyBonusWheelDialog::showADSuccessBack() const { libMM::setIntegerForKey("daily_bonus_again", 2); }

// ---- A spin ----

void DailyBonusWheelDialog::onSpinButton() {
    playMusic("wheel/wheel_starter");
    at(kFreeSpinLight).setVisible(false);
    Node& button = at(kFreeSpinButton);
    // Disabled before it shrinks, so a quick second tap can't start another spin.
    setButtonTouchable(button, false);
    button.run(action::scaleTo(0.3f, 0.0f));
    spinWheel();
}

void DailyBonusWheelDialog::spinWheel() {
    constexpr float kShortestSpin = 1, kLongestWait = 30;
    _spin = Spin::Starting;
    // The loading screen or an earlier payment may have brought the result already, and then
    // nothing is requested.
    if (!dailySlot().getSocWinInfo(_isDeluxe))
        _isDeluxe ? dailySlot().collectSocPurchase() : dailySlot().collectDailyBonus();
    _reels.start(_isDeluxe);
    // A result that arrives in the first second finds the state at Starting and is left alone. So
    // once the state is Waiting, reelDataReady is called by hand to pick it up.
    const auto await = [this] {
        _spin = Spin::Waiting;
        reelDataReady();
    };
    const auto endWait = [this] {
        // Comes 31 seconds after the start: 1 of spinning and 30 of waiting. If the reels are
        // stopping by then, the state is no longer Waiting and nothing happens.
        if (_spin == Spin::Waiting) giveUp();
    };
    run(action::sequence(action::wait(kShortestSpin), action::call(await), action::wait(kLongestWait),
                         action::call(endWait)),
        kResultPatience);
}

/// The reels stop once, and only on the result of this very spin.
void DailyBonusWheelDialog::reelDataReady() {
    if (_spin != Spin::Waiting || isHiding()) return;
    if (const auto result = dailySlot().getSocWinInfo(_isDeluxe)) {
        // Moved on before the reels are told, so a second announcement is turned away by the test
        // above.
        _spin = Spin::Stopping;
        // Kept as a copy for the pay table, the win panel and collectSOC, which all use it later.
        _result = *result;
        _awards.followDeluxeOffer();
        _reels.stopReel(_result);
    } else if (dailySlot().hasFailed(_isDeluxe)) {
        giveUp();
    }
}

void DailyBonusWheelDialog::giveUp() {
    // Several failures can follow one another; only the first closes the dialog and shows the
    // note.
    if (isHiding()) return;
    hide();
    CommonPopController::getInstance().showNote({"DAILY_SLOT.no_result"});
}

void DailyBonusWheelDialog::stopMachine() {
    // Reached through the callback given to the reels. The win panel follows 2 seconds later,
    // which leaves time to see the pay table.
    _awards.playPayTableAnimation(_result);
    at("win_node").run(action::sequence(action::wait(2), action::call([this] { showCollectNode(); })));
}

// ---- Its win ----

Node& DailyBonusWheelDialog::winPanel() const { return at(_isDeluxe ? "win_gold" : "win_normal"); }

bool DailyBonusWheelDialog::hasHammers() const {
    return !_isDeluxe && LuckySmashController::getInstance().canShowSocHammers() && !dailySlot().getSocFromGameCenter();
}

void DailyBonusWheelDialog::showCollectNode() {
    Node& panel = winPanel();
    panel.setVisible(true);
    popWin_4(&panel, {.duration = 0.36f});
    Node& mask = at("mask_reward");
    mask.setVisible(true);
    mask.setOpacity(0);
    mask.run(action::fadeTo(0.1f, 200));

    Label& coins = nodeAt<Label>(panel, "coins.label_coins");
    coins.setText(FONTS::format(_result.win, true) + (hasHammers() ? " + " : ""));
    // With a hammer beside them the coins may take 620 instead of 700, which leaves room for its
    // picture.
    const float scale = shrinkLabel(&coins, hasHammers() ? 620 : 700, 1);
    if (!hasHammers()) coins.setPosition({43, coins.position().y});
    Node& hammer = nodeAt(panel, "coins.chuizi");
    hammer.setVisible(hasHammers());
    // Measured from the label's x by half its width as shown, plus 55: a label 800 wide at scale
    // 0.5 puts the hammer 200 + 55 = 255 to its right.
    hammer.setPosition({coins.position().x + coins.size().width * scale / 2 + 55, hammer.position().y});
    addAnimationSimple(&nodeAt(panel, "coins.spine_bg"), "wheel/spines/coins/spine",
                       {.animateName = "animation2", .isLoop = true});

    Node& button = nodeAt(panel, "btn_collect");
    setButtonTouchable(button, true);
    setLabelLanguageString(&nodeAt(button, "label"), {"COMMON_BUTTON.collect"}, 0.8f, -8);
    addTouchEvent(&button, [this] { collect(); });
    // The title, the coins and the button come in one after another, 0.3 seconds apart.
    libUI::popupSuccessively({&nodeAt(panel, "title"), &nodeAt(panel, "coins"), &button}, 0, 18.f / 60);
}

void DailyBonusWheelDialog::collect() {
    constexpr float kHammerSeconds = 4;
    Node& panel = winPanel();
    Node& button = nodeAt(panel, "btn_collect");
    // Disabled before the win is collected, so one panel can't be collected twice.
    setButtonTouchable(button, false);
    const float flight = dailySlot().collectSOC(_isDeluxe, _result, &button);
    playMusic("game2");

    // Asked once and kept, so that the hammer dialog and the pause made for it below agree even if
    // the answer changes during the flight.
    const bool givesHammers = hasHammers();
    const auto giveHammers = [givesHammers] {
        if (givesHammers) DashboardNewController::getInstance().showLuckySmashCollectDialog();
    };
    // For a flight of 1 second the panel starts to shrink at 1.3, is gone at 1.6, and the hammers
    // come at 2.0. afterCollect follows at once without hammers, or 4 seconds later with them.
    panel.run(action::sequence(action::wait(flight + 0.3f), action::scaleTo(0.3f, 0.0f), action::hide(),
                               action::wait(0.4f), action::call(giveHammers),
                               action::wait(givesHammers ? kHammerSeconds : 0),
                               action::call([this] { afterCollect(); })));
}

void DailyBonusWheelDialog::afterCollect() {
    constexpr const char* kFirstCollectKey = "UserGuide_WheelOfCash";
    at("mask_reward").setVisible(false);
    // The golden spin is the last one; what follows concerns only the normal machine.
    if (_isDeluxe) return hide();

    dailySlot().handleWheelCollect(_data.has("is_after_login"), _data.has("is_click_reward"));
    // A new user's first collect closes the slot without the golden offer. The stored key makes
    // this happen once.
    if (UserGuideControl::getInstance().isNewUser() && libMM::getIntegerForKey(kFirstCollectKey) == 0) {
        libMM::setIntegerForKey(kFirstCollectKey, 1);
        return hide();
    }
    // If a golden spin was paid for while the normal machine was still up,
    // showGoldenWheelPlayState left it waiting; the golden machine now opens as paid.
    dailySlot().isCanPlayHeightSoc() ? showGoldenWheel(dailySlot().owesPaidSpin()) : hide();
}

}
