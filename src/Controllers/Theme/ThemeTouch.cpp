// The spin button, auto spin, and the room that an upright board has between header and footer.

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Common/Native.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Include/Screen.h"
#include "src/Model/Themes.h"

namespace ravo {

namespace {

constexpr int kLongPress = 906;         // its action's tag
constexpr float kUntilCharge = 0.15f;   // then the button begins to glow
// Together with the wait before it, the button is held for one second until the chooser opens.
constexpr float kUntilChooser = 0.85f;  // after that
constexpr float kUprightHeight = 1280, kShrinkTowards = -465;

}

void ThemeControl::toSpin(std::string_view status) {
    // Free spins, fast auto spin and an endless run, which has no count, use nothing up. A count
    // of 1 drops to 0 here and switches auto spin off, yet this last spin still goes on below.
    if (autoSpin && !freewin && !isAutoSpinFast() && autoSpinCount) {
        setAutoSpinCount(*autoSpinCount - 1);
        if (*autoSpinCount <= 0) enableAuto(false);
    }
    // The lock is taken before spinControl is called and stays until spin_end, so a second tap in
    // between starts nothing.
    if (spinning || spin_processing) return;
    spin_processing = true;
    changeSpinOrFeatureState(true);
    _theme->spinControl({this,
                         [this] {
                             // Counted inside the callback, so only spins that spinControl lets
                             // through are included.
                             ++spinCounter;
                             spin();
                         },
                         "spin"},
                        status);
}

// ---- Auto spin ----

void ThemeControl::enableAuto(bool enable) {
    // Switching on spins at once, and that first spin already takes one off the count, so the
    // count must be set beforehand. Switching off ends the fast mode but leaves the count as it
    // is.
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
    // No count means endless: toSpin counts down only when there is a value.
    autoSpinCount.reset();
}

void ThemeControl::addAutoSpinCount(int more) {
    // 3 left and 5 more make 8. An endless or used-up run stays as it is, since a count would
    // limit the first and revive the second.
    if (autoSpinCount.value_or(0) > 0) setAutoSpinCount(*autoSpinCount + more);
}

// ---- The touch ----

bool ThemeControl::touchSpinCheckDealAutoSpin() {
    _touchSpinTag = _longPress = false;
    // A new number makes a long press that is still waiting outdated, because its callback
    // compares the number it began with.
    ++_autoSpinCache;
    if (!autoSpin) return false;
    enableAuto(false);
    return true;
}

void ThemeControl::touchSpinBtnBegan() {
    if (!_theme || !_theme->spinLayer || (isProcessing && !isRespin)) return;
    // If one of these is set again before the finger lifts, touchSpinBtnEnded doesn't spin.
    outOfCoinsShowing = outOfSpinsShowing = false;
    // Set before the auto spin check, so that a press which can't open the chooser still counts as
    // a tap on release.
    _touchSpinTag = true;
    if (!_footer || !_footer->canToAutoSpin() || isRespin) return;
    _longPress = true;
    _theme->spinLayer->run(
        action::sequence(action::wait(kUntilCharge), action::call([self = Handle(this)] {
                             if (self && self->_footer) self->_footer->playSpinChargeSpine();
                         }),
                         action::wait(kUntilChooser), action::call([self = Handle(this), press = _autoSpinCache] {
                             // The slot must still exist, the press must not have ended, and it
                             // must be the same press that started this wait.
                             if (self && self->_longPress && self->_autoSpinCache == press) self->openAutoSpinChoice();
                         })),
        kLongPress);
}

void ThemeControl::openAutoSpinChoice() {
    _longPress = false;
    if (!_footer) return;
    // Inside a feature no choice is offered, but the sound plays and the glow goes all the same.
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
    if (!_theme || !_theme->spinLayer || !_touchSpinTag) return;
    _touchSpinTag = _longPress = false;
    // Stopping the action by its tag keeps a short tap from reaching the glow or the chooser.
    _theme->spinLayer->stopAction(kLongPress);
    if (_footer) _footer->hideSpinChargeSpine();
    if (isRespin) {
        // A respin comes first, since it can be stopped even while isProcessing is set.
        if (spinning) fastStopRespin();
    } else if (autoSpin) {
        // Lifting the finger doesn't end auto spin; touchSpinCheckDealAutoSpin does that.
        return;
    } else if (spinning) {
        if (!isProcessing) fastStop();
    } else if (!outOfCoinsShowing && !outOfSpinsShowing) {
        toSpin();
        _theme->dealMusic_TouchBtnSpinMusic();
    }
}

// Cleans up like a release, but neither spins nor stops the reels.
void ThemeControl::touchSpinBtnCanceled() {
    _touchSpinTag = _longPress = false;
    if (_theme && _theme->spinLayer) _theme->spinLayer->stopAction(kLongPress);
    if (_footer) _footer->hideSpinChargeSpine();
}

void ThemeControl::setFooterStopBtn() {
    if (_footer && cacheSpinRet && _theme->checkCanSetStopBtn(cacheSpinRet)) _footer->setStopBtn();
}

void ThemeControl::updateFooterCoin() {
    if (_footer && totalWin > 0) _footer->setWinCoins(totalWin);
}

// ---- The board's room ----

void ThemeControl::adjustHeaderV2() {
    const float quest = themeRow(getThemeId()).questScale;
    if (Node* board = _theme->down_node.get()) {
        if (!_theme->isPortrait || !quest || quest == 1) return;
        if (needAdaptChrome()) {
            board->setScale(quest);
            _theme->setDownNodeScale(quest);
            return;
        }
        // The shift below starts from the current position, so fitting the board twice would move
        // it twice.
        if (_adaptScaleV2) return;
        const HeaderFooterControl& bars = HeaderFooterControl::getInstance();
        const float covered = bars.getThemeHeaderVHeight() + bars.getThemeFooterVHeight();
        const float room = FRAME_WIDTH() / SHRINKSCALE_H() - covered;  // upright, the frame's width is its height
        // With 280 covered and a quest scale of 0.8, the board wants (1280 - 280) / 0.8 = 1250. A
        // room of 1000 gives the scale 0.8, a room of 1100 gives 0.88, and from 1250 on nothing
        // shrinks.
        const float wanted = (kUprightHeight - covered) / quest;
        if (room >= wanted) return;
        const float scale = room / wanted;
        board->setScale(scale);
        _theme->setDownNodeScale(scale);
        const Vec2 at = board->position();
        // Moves the board towards kShrinkTowards by the share it lost: from y 35 at scale 0.8 it
        // goes down by 500 * 0.2 = 100, to -65.
        board->setPosition({at.x, at.y + (kShrinkTowards - at.y) * (1 - scale)});
        setAdaptHeaderV2Scale(scale);
        _theme->updateHeaderV2(scale);
    }
    if (_theme->middle_node && SHRINKSCALE_H() == 1 && quest) _theme->middle_node->setScale(quest);
}

void ThemeControl::resetReelScale() {
    // Matches the condition under which adjustHeaderV2 scales middle_node; with another shrink
    // scale both nodes keep theirs.
    if (SHRINKSCALE_H() != 1) return;
    for (const NodeHandle& node : {_theme->down_node, _theme->middle_node})
        if (node) node->setScale(1);
}

}
