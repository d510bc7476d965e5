// The spin button, and auto spin.

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Hosts/Theme/ThemeControl.h"

namespace ravo {

namespace {

constexpr int kLongPress = 906;         // its action's tag
constexpr float kUntilCharge = 0.15f;   // then the button begins to glow
// Counted from the glow, so the chooser opens 0.15 + 0.85 = 1 second after the touch.
constexpr float kUntilChooser = 0.85f;  // after that

}

void ThemeControl::toSpin(std::string_view status) {
    // Counts down only outside free games and only when the count has an end. At 1 it falls to 0
    // and auto spin is switched off, yet this last spin still goes ahead below.
    if (autoSpin && !_freeGames.isInFG() && !isAutoSpinFast() && autoSpinCount) {
        setAutoSpinCount(*autoSpinCount - 1);
        if (*autoSpinCount <= 0) enableAuto(false);
    }
    if (spinning || spin_processing || !getThemeId()) return;  // 0: he has left in this very frame
    // Set before the slot gets control: it may call back later, and a second toSpin() in between
    // must turn back at the test above.
    spin_processing = true;
    changeSpinOrFeatureState(true);
    _theme->spinControl({this,
                         [this] {
                             // Counts only spins that really start; an automatic spin planned
                             // under an older number is stale.
                             ++spinCounter;
                             spin();
                         },
                         "spin"},
                        status);
}

// ---- Auto spin ----

void ThemeControl::enableAuto(bool enable) {
    // Set before toSpin(), which reads it. The first spin is therefore counted: with 10 chosen,
    // the footer shows 9 while it runs.
    autoSpin = enable;
    changeScreenAwakeState(enable);
    if (_footer) _footer->enableAuto(enable);
    if (enable)
        toSpin();
    else
        autoSpinFast = false;
}

void ThemeControl::setAutoSpinCount(std::optional<int> count) {
    autoSpinCount = count;
    if (_footer) _footer->setAutoplayRemaining(count);
}

void ThemeControl::setAutoSpinEndless() {
    autoSpinFast = true;
    autoSpinCount.reset();
}

void ThemeControl::addAutoSpinCount(int more) {
    // Adds only to a count that is still running, so 5 and 10 more make 15. Endless auto spin has
    // no count and stays endless.
    if (autoSpinCount.value_or(0) > 0) setAutoSpinCount(*autoSpinCount + more);
}

// ---- The touch ----

bool ThemeControl::touchSpinCheckDealAutoSpin() {
    _touchSpinTag = _longPress = false;
    // Makes a long press that is still waiting stale, since it compares this number before it
    // opens the chooser.
    ++_autoSpinCache;
    if (!autoSpin) return false;
    enableAuto(false);
    return true;
}

void ThemeControl::touchSpinBtnBegan() {
    // While a result is being handled the touch is ignored, except during respins, which may be
    // stopped fast.
    if (!_theme || !_theme->spinLayer || (isProcessing && !isRespin)) return;
    outOfCoinsShowing = outOfSpinsShowing = false;
    _touchSpinTag = true;
    if (!_footer || !_footer->canToAutoSpin() || isRespin) return;
    _longPress = true;
    // A release after half a second stops the sequence by its tag: the glow has begun, but the
    // chooser does not open. The handles are tested because the controller may be gone by then.
    _theme->spinLayer->run(
        action::sequence(action::wait(kUntilCharge), action::call([self = Handle(this)] {
                             if (self && self->_footer) self->_footer->playSpinChargeSpine();
                         }),
                         action::wait(kUntilChooser), action::call([self = Handle(this), press = _autoSpinCache] {
                             if (self && self->_longPress && self->_autoSpinCache == press) self->openAutoSpinChoice();
                         })),
        kLongPress);
}

void ThemeControl::openAutoSpinChoice() {
    _longPress = false;
    if (!_footer) return;
    // Within a feature nothing is offered; only the sound and the end of the glow remain.
    if (!_theme->checkInFeature()) {
        if (getVideRudiStatus())
            _footer->setAutoplayCount(getVideRudiToken());
        else
            _footer->displayAutoplayInterface(true);
    }
    playMusic("12_Autospin", "sounds/");
    _footer->hideSpinChargeSpine();
}

void ThemeControl::touchSpinBtnEnded() {
    // Without a touch that touchSpinBtnBegan() accepted, a release does nothing.
    if (!_theme || !_theme->spinLayer || !_touchSpinTag) return;
    _touchSpinTag = _longPress = false;
    _theme->spinLayer->stopAction(kLongPress);
    if (_footer) _footer->hideSpinChargeSpine();
    // Asked first, because a respin may be stopped while its result is in work, which the branch
    // for normal spins does not allow.
    if (isRespin) {
        if (spinning) fastStopRespin();
    } else if (autoSpin) {
        return;
    } else if (spinning) {
        if (!isProcessing) fastStop();
    } else if (!outOfCoinsShowing && !outOfSpinsShowing) {
        toSpin();
        _theme->dealMusic_TouchBtnSpinMusic();
    }
}

// Clears the same things as a release, but neither starts nor stops a spin.
void ThemeControl::touchSpinBtnCanceled() {
    _touchSpinTag = _longPress = false;
    if (_theme && _theme->spinLayer) _theme->spinLayer->stopAction(kLongPress);
    if (_footer) _footer->hideSpinChargeSpine();
}

void ThemeControl::setFooterStopBtn() {
    // Needs the reply: before it has come there is nothing by which the slot could decide.
    if (_footer && cacheSpinRet && _theme->checkCanSetStopBtn(cacheSpinRet)) _footer->setStopBtn();
}

void ThemeControl::updateFooterCoin() {
    // A total of 0 leaves the footer as it is and does not write a zero.
    if (_footer && totalWin > 0) _footer->setWinCoins(totalWin);
}

}
