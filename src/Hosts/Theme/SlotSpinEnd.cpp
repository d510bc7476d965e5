/*
 * Closes a spin when the steps of its result are done. finshSpin goes one of two ways: after the
 * last free game the winnings are collected first and freeGamesCollected ends the spin, otherwise
 * spin_end does so at once. spin_end frees SlotSpin for the next spin, and
 * dealStateWithFinishSpinCopy starts that one by itself for auto spin or free games. What waits
 * here compares spinCounter, so that it does not act on a spin begun meanwhile.
 */
#include "src/Hosts/Theme/SlotSpinEnd.h"

#include "engine/base/Guard.h"
#include "engine/base/Steps.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/Native.h"
#include "src/Common/PlayerAttention.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

void SlotSpinEnd::finshSpin() {
    Value& rets = _slot.result().rets;
    rets = screenRefresh().withLaterNews(rets);
    SlotFreeGames& freeGames = _slot.freeGames();
    if (freeGames.isInFG())
        _slot.rating().waitForLastFreeGame(rets["rate_us"]);
    else
        _slot.rating().playRateUs(rets["rate_us"]);
    _slot.reels().endRespins();
    // A wheel or pick game that led to nothing more: what waited for it is paid, and the next spin begins a new sum.
    if (_slot.noFeatureLeft()) {
        _slot.round().enterBaseGameStage();
        _slot.wins().addCoinsToHeader();
    }

    const bool moreFreeSpins = freeGames.left() > 0;
    if (freeGames.isInFG() && !moreFreeSpins) {
        // Until the collecting is over spin_end has not run, so SlotSpin still counts as
        // processing and turns new spins away.
        _theme->laterCallBack(_theme->dealDelayBeforeFreeSpin().value_or(0), Once<>(this, [this] {
                                  _theme->stopDrawAnimate();
                                  _slot.freeGames().collectFreeSpin(Once<>(this, [this] { freeGamesCollected(); }));
                              }));
    } else {
        spin_end();
        if (!moreFreeSpins) releaseLobby();
    }

    if (!freeGames.isInFG()) {
        if (_slot.levelUp().takeLevelUp()) JackpotControl::getInstance().updateJackpot();
        _slot.bets().refreshBetList();
    }
    systems().actionOnFinishSpin(_slot.getThemeId(), rets);
    guard(EVENTNAMES::THEME::FINISH_SPIN, [this] {  // the slot goes on, whoever fails to hear it
        EventCenter::getInstance().pushEvent(
            EVENTNAMES::THEME::FINISH_SPIN,
            Value::map({{"themeId", _slot.getThemeId()}, {"data", _slot.result().rets}}));
    });
    systems().showCollectCoinsStamp();
    // While the last free game is being collected this starts no spin; freeGamesCollected calls it
    // again with true.
    dealStateWithFinishSpin(false);
}

void SlotSpinEnd::freeGamesCollected() {
    _slot.rating().playRateUs();
    // Must come before dealStateWithFinishSpin, which starts nothing while the spin is still
    // processing.
    spin_end();
    releaseLobby();
    // The free games kept the screen awake; from here only auto spin does.
    keepScreenAwake(_slot.spinButton().isAutoSpin());
    dealStateWithFinishSpin(true);
}

void SlotSpinEnd::spin_end() {
    _slot.spin().release();
    // With a feature still to come the round goes on, though the spin itself is over.
    if (_slot.noFeatureLeft()) _slot.round().changeSpinOrFeatureState(false);
    if (lacksCoins()) {
        _slot.spinButton().enableAuto(false);
        _footer->enableOtherBtns(true);
        offerCoins();
    }
    // Emptied before it is called: it runs once, and a callback that it sets for the next spin is
    // not lost.
    std::exchange(_callback, {})();
}

bool SlotSpinEnd::lacksCoins() const {
    const bool goldSpins = VideRudiController::getInstance().isInVideRudiTheme();
    // Coins equal to the bet are enough. Free games and slots with tokens need none.
    return !_slot.freeGames().isInFG() && !goldSpins && User::getInstance().coins < _slot.bets().getCurTotalBet();
}

/// After whatever the spin has won: a prize may bring the coins that he lacks. Some open only when the slot has shown
/// the progress towards them. Who taps SPIN meanwhile gets the offers at once, and not twice.
void SlotSpinEnd::offerCoins() {
    constexpr double kPrizesOpenWithin = 1;  // seconds
    steps(this, "out of coins").wait(kPrizesOpenWithin).then([this, spin = _slot.spin().spinCounter()] {
        // The counter alone would miss a spin that toSpin has let in but not yet begun; the flag
        // alone would miss one that has begun and ended within the second.
        const bool hasSpun = _slot.spin().inSpinProcessing() || spin != _slot.spin().spinCounter();
        if (!_theme || hasSpun || !lacksCoins()) return;
        const bool mayBringCoins =
            !popups().isFree() || popups().isPopupProcessing() || playerAttention().isTapUnderWay();
        // While a popup or a tap is still at work it waits another second and asks again,
        // lacksCoins included, so a prize that fills the balance ends the waiting without offers.
        mayBringCoins ? offerCoins() : _slot.spin().showOutOfCoins();
    });
}

void SlotSpinEnd::releaseLobby() {
    _theme->unlockLobbyBtn();
    _theme->sounds().setDelayToFadeOutLoopMusic();
}

void SlotSpinEnd::dealStateWithFinishSpin(bool isCollectFreeSpin) {
    if (!_theme->dealStateWithFinishSpinSpecial(isCollectFreeSpin)) dealStateWithFinishSpinCopy(isCollectFreeSpin);
}

void SlotSpinEnd::dealStateWithFinishSpinCopy(bool isCollectFreeSpin) {
    // A fast stop by click holds for one spin only.
    _slot.spinButton().resetStatesBySpin();
    if (_footer) _footer->onFinishSpin();
    _theme->finshSpin();
    // Cleared before the next spin is planned, so that the button takes presses during the pause.
    _slot.result().setProcessing(false);

    const auto goesOn = [this] { return _slot.spinButton().isAutoSpin() || _slot.freeGames().left() > 0; };
    if (!goesOn() || _slot.spin().inSpinProcessing()) return;  // the last free game is still to be collected
    if (_slot.freeGames().takeFirstFree()) {
        _theme->laterCallBack(_theme->FirstFreeGameDelay, Once<>(this, [this] { _slot.spin().toSpin(); }));
        return;
    }
    // Auto spin waits 0.5 seconds; free games wait 1 after a win and 0.8 without. After collecting
    // it is 0.3 in either case. The slot's own delay can only lengthen this: 2 against 0.3 gives
    // 2.
    double pause = _slot.spinButton().isAutoSpin() ? 0.5 : _slot.result().rets["total_win"].asNumber() > 0 ? 1 : 0.8;
    if (isCollectFreeSpin) pause = 0.3;
    pause = std::max(pause, _theme->dealDelayBeforeFreeSpin().value_or(0));
    steps(this, "next spin").wait(pause).then([this, goesOn, counter = _slot.spin().spinCounter()] {
        // The player may have turned auto spin off meanwhile.
        if (counter == _slot.spin().spinCounter() && goesOn() && !_theme->inReelSpinForAD()) _slot.spin().toSpin();
    });
}

}
