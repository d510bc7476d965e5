/*
 * Turns touches and auto spin into calls of SlotSpin::toSpin. A press passes
 * touchSpinCheckDealAutoSpin, then touchSpinBtnBegan, and its end decides by the state of the
 * reels whether to spin, to stop them or to do nothing. A press that is held opens the choice of
 * auto spin instead of waiting for the release. toSpin in turn calls countAutoSpin, which wears
 * down a limited series.
 */
#include "src/Hosts/Theme/SlotSpinButton.h"

#include "engine/scene/Action.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/Music.h"
#include "src/Common/Native.h"
#include "src/Hosts/Theme/ThemeControl.h"

namespace ravo {

namespace {

constexpr int kLongPress = 906;         // its action's tag
constexpr float kUntilCharge = 0.15f;   // then the button begins to glow
// Added to the first wait: a press opens the choice after 0.15 + 0.85 = 1 second.
constexpr float kUntilChooser = 0.85f;  // after that

}

// ---- Auto spin ----

void SlotSpinButton::enableAuto(bool enable) {
    // Set before toSpin, whose countAutoSpin reads it. A count must be set earlier still: with 10,
    // the spin started here already leaves 9.
    _autoSpin = enable;
    keepScreenAwake(enable || _slot.freeGames().isInFG());
    if (_footer) _footer->enableAuto(enable);
    if (enable)
        _slot.spin().toSpin();
    else
        _autoSpinFast = false;
}

void SlotSpinButton::setAutoSpinCount(std::optional<int> count) {
    _autoSpinCount = count;
    if (_footer) _footer->setAutoplayRemaining(count);
}

void SlotSpinButton::setAutoSpinEndless() {
    _autoSpinFast = true;
    _autoSpinCount.reset();
}

void SlotSpinButton::addAutoSpinCount(int more) {
    // Extends a series that is running: 3 and 5 more give 8. An endless or finished one stays as
    // it is.
    if (_autoSpinCount.value_or(0) > 0) setAutoSpinCount(*_autoSpinCount + more);
}

void SlotSpinButton::countAutoSpin() {
    // Free games, fast auto spin and an endless series use up nothing.
    if (!_autoSpin || _slot.freeGames().isInFG() || isAutoSpinFast() || !_autoSpinCount) return;
    setAutoSpinCount(*_autoSpinCount - 1);
    // The last spin turns auto spin off as it begins: 1 becomes 0, and toSpin still goes on with
    // that spin.
    if (*_autoSpinCount <= 0) enableAuto(false);
}

bool SlotSpinButton::needAutoSpinFaster(bool forStop) const {
    if (!_autoSpin || _slot.freeGames().isInFG()) return false;
    // Stopping early also needs the slot's consent; rolling up a win faster does not.
    if (forStop && (!_theme->canFastStop || ThemePubControl::getInstance().getThemeAutoFastStopTag() == 0))
        return false;
    return ThemePubControl::getInstance().isBTestAutoSpinFaster() || (forStop && isAutoSpinFast());
}

void SlotSpinButton::holdForOffer() {
    enableAuto(false);
    if (_footer) _footer->enableOtherBtns(true);
    // Stays until the next press begins, so the release of the present one finds it and does not
    // spin.
    _isHeld = true;
}

// ---- The touch ----

bool SlotSpinButton::touchSpinCheckDealAutoSpin() {
    // Belongs before touchSpinBtnBegan, whose _touched it would otherwise clear. The new press
    // number also outdates a long press still waiting from before.
    _touched = _longPress = false;
    ++_presses;
    if (!_autoSpin) return false;
    enableAuto(false);
    return true;
}

void SlotSpinButton::touchSpinBtnBegan() {
    // A press while a result is shown is not taken up, and its release then finds _touched false.
    // Respins are the exception, as they can be stopped.
    if (!_theme || !_theme->spinLayer || (_slot.result().isProcessing() && !_slot.reels().isRespin())) return;
    _isHeld = false;
    _touched = true;
    if (!_footer || !_footer->canToAutoSpin() || _slot.reels().isRespin()) return;
    _longPress = true;
    _theme->spinLayer->run(
        action::sequence(action::wait(kUntilCharge), action::call([self = Handle(this)] {
                             if (self && self->_footer) self->_footer->playSpinChargeSpine();
                         }),
                         action::wait(kUntilChooser), action::call([self = Handle(this), press = _presses] {
                             // All three must hold: the button still exists, the finger is still
                             // down, and it is the same press that began the wait.
                             if (self && self->_longPress && self->_presses == press) self->openAutoSpinChoice();
                         })),
        kLongPress);
}

void SlotSpinButton::openAutoSpinChoice() {
    _longPress = false;
    if (!_footer) return;
    if (!_theme->checkInFeature()) {
        // With tokens there is no choice to show: their number is the count.
        const VideRudiController& goldSpins = VideRudiController::getInstance();
        if (goldSpins.isInVideRudiTheme())
            _footer->setAutoplayCount(goldSpins.getTotalToken());
        else
            _footer->displayAutoplayInterface(true);
    }
    playMusic("12_Autospin", "sounds/");
    _footer->hideSpinChargeSpine();
}

void SlotSpinButton::touchSpinBtnEnded() {
    if (!_theme || !_theme->spinLayer || !_touched) return;
    _touched = _longPress = false;
    _theme->spinLayer->stopAction(kLongPress);
    if (_footer) _footer->hideSpinChargeSpine();
    if (_slot.reels().isRespin()) {
        if (_slot.reels().isSpinning()) _slot.reels().fastStopRespin();
    } else if (_autoSpin) {
        return;
    } else if (_slot.reels().isSpinning()) {
        // A second press during the spin stops the reels early, once they allow it.
        if (!_slot.result().isProcessing() && _slot.reels().mayStopNow()) _slot.reels().fastStop();
    } else if (!_isHeld && !_slot.result().isProcessing()) {
        _slot.spin().toSpin();
        _theme->sounds().dealMusic_TouchBtnSpinMusic();
    }
}

void SlotSpinButton::touchSpinBtnCanceled() {
    _touched = _longPress = false;
    if (_theme && _theme->spinLayer) _theme->spinLayer->stopAction(kLongPress);
    if (_footer) _footer->hideSpinChargeSpine();
}

}
