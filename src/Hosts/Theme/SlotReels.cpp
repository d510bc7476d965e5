/*
 * Leads a spin from its start to the moment when its result can be handled. start() clears the old
 * reply, stopOn() takes the new one, and once no popup is in the way the theme lets normalStop()
 * go on to stop(). That builds the working result in _slot.result().rets, arms its steps and stops
 * the board; boardStopped() then hands over to handleResult(). A respin reuses this result and the
 * same board stop, but ends in its own callback.
 */
#include "src/Hosts/Theme/SlotReels.h"

#include "engine/base/Steps.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Network/Protocols.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr double kSpecialWin = 15;  // times the bet

/// Their wins may be part of "total_win".
constexpr std::string_view kFeatures[] = {"jackpot_win", "jackpot_game",     "bonus_game",
                                          "spin_wheel",  "free_random_pick", "theme_respin"};

/// The steps that every result takes, or that follow from what it has.
void armSteps(Value& result, double bet) {
    const double win = result["total_win"].asNumber();
    if (win > 0) {
        result.set("setWinCoins", 1);
        const bool hasFeature = std::ranges::any_of(kFeatures, [&](auto key) { return result.has(key); });
        // A base win from the server is kept. Otherwise a total of 500 counts as base win if none
        // of the features above is there, and as 0 if one is, since the total may include what it
        // won.
        if (!result.has("base_win")) result.set("base_win", hasFeature ? 0 : win);
    }
    if (result.has("theme_info")) result.set("theme_data", 1);
    result.set("control_add_delay", 0).set("finish_actions", 1).set("system_popup", true);
    if (!result.has("win_type"))
        for (const int count : {6, 5})
            if (const std::string key = std::to_string(count) + "ofakind"; result.has(key)) {
                // "6ofakind" turns into a count of 6 under one common name, and its own field
                // goes.
                result.set("n_of_a_kind", count);
                result.erase(key);
            }
    // Strictly above the limit: with a bet of 100, a win of 1500 has no effect and 1501 has.
    if (win > kSpecialWin * bet) result.set("special_effect", true);
}

/// The store's banks fill up with every spin.
void tellStore(const Value& result) {
    StoreControl& store = StoreControl::getInstance();
    // A missing field leaves the store's earlier data as it was.
    if (const Value& cashback = result["cashback"]) store.setCashbackData(cashback);
    if (const Value& bag = result["piggy_bag_info"]) {
        store.setPiggyBagInfoData(bag);
        store.setPiggyActivityBagInfoData(bag);
    }
    // The mini bag and the two double banks are told without their field too: there is no such bank now.
    store.setPiggyBagInfoData(result["piggy_bag_info_mini"], true);
    const Value& bank = result["piggy_bank"];
    // Store news that came after the spin began is the later word, so the bank of this result must
    // not overwrite it.
    if (bank && !screenRefresh().toldSinceSpin("store_info")) store.setPiggyData(bank);
    store.setPiggyData(result["piggy_bank_double_a"]);
    store.setPiggyData(result["piggy_bank_double_b"], true);
    if (const Value& bank = result["optional_piggy_bank"]) store.setPiggyActivityData(bank);
    if (const Value& bank = result["sp_piggy_bank"]) store.refreshSpPiggyBankData(bank, "sp_piggy");
}

}

// ---- A spin ----

void SlotReels::start() {
    _isSpinning = true;
    _isRespin = false;
    // A callback still waiting for the previous reply finds none and gives up.
    _spinRet = {};
    // Both the interval given to the board and the shortest spin time are measured from here.
    _startTime = app().clock().monotonic();
}

void SlotReels::stopOn(const Value& result) {
    _spinRet = result;
    stopWhenPopupsAreDone();
}

void SlotReels::stopWhenPopupsAreDone() {
    if (!_spinRet || !_slot.getThemeId()) return;  // he has left meanwhile
    // The timer leads back to the top, so the check for a slot that was left is made again too.
    if (popups().isPopupProcessing())
        return timers().addCallFunc(
            "popups before the stop", 1, [this] { stopWhenPopupsAreDone(); }, this);
    _theme->stopControl(_spinRet, {this,
                                   [this] {
                                       // Not inside the slot's own call: it may still be at work on its reels.
                                       steps(this, "stop of the reels").wait(0).then([this] { normalStop(); });
                                   },
                                   "stop of the reels"});
}

void SlotReels::normalStop() {
    // stop() fills rets, so a second call for the same spin ends here.
    if (!_spinRet || _slot.result().rets) return;
    stop(app().clock().monotonic() - _startTime);
    // When the delay is over the board may have stopped already. If not, a hurried auto spin stops
    // fast, while a player who spins by hand gets the stop button if the theme allows it.
    _theme->laterCallBack(_theme->ExtraStopCD, {this,
                                                [this] {
                                                    if (!_isSpinning) return;
                                                    if (_slot.spinButton().needAutoSpinFaster(true))
                                                        fastStop();
                                                    else if (!_slot.spinButton().isAutoSpin() && _theme->canFastStop)
                                                        setFooterStopBtn();
                                                },
                                                "stop button"});
}

bool SlotReels::mayStopNow() const {
    return app().clock().monotonic() - _startTime >= _theme->spinTimeConfig.spinMinCD;
}

/// May come before the stop itself: the slot then stops at once when it is its turn.
void SlotReels::fastStop() {
    // Without a reply there is nothing that the reels could stop on.
    if (!_spinRet) return;
    if (_footer) _footer->onFastStop();
    _theme->fastStopBoard();
}

// The order matters: later news is merged first, then the steps are armed, and the theme and the
// board adjust the result before the reels get it. rets is a reference, so these calls work on the
// result that handleResult() goes on with.
void SlotReels::stop(double interval) {
    Value& rets = _slot.result().rets;
    rets = screenRefresh().withLaterNews(_spinRet);
    armSteps(rets, _slot.bets().getCurTotalBet());
    onStop_at_firstTime(rets);
    _theme->onSpinStop(rets);
    _theme->adjustThemeReels(rets);
    _slot.board().takeWins(rets);
    _theme->adjustRecData(rets);
    const Value result = rets;  // the steps may begin inside of the next line
    stopReels(interval);
    // Takes the copy made above, as the steps may have changed rets by now.
    systems().oncmd(BATCH_SPIN, result);
}

// Runs before the board stops, because both level-up calls add steps to the result that must be
// there when it is handled.
void SlotReels::onStop_at_firstTime(Value& result) {
    if (result.has("experience")) _slot.levelUp().refreshExp(result);
    tellStore(result);
    if (result.has("unlock")) _slot.levelUp().handleUnlockData(result);
}

void SlotReels::stopReels(double interval) {
    const Value& rets = _slot.result().rets;
    _theme->genSpecials();
    _theme->genSpecialSymbolState(rets);
    const auto stopped = [this] {
        // Taken out, so a hold serves one stop. A respin has its own and leaves the one of a
        // normal spin in place.
        const auto hold = std::exchange(_isRespin ? _respinStopEndFunc : _stopEndFunc, nullptr);
        Once<> next(
            this, [this] { boardStopped(); }, "board that stopped");
        // A hold receives next and decides when the board counts as stopped; until it calls that,
        // boardStopped() does not run.
        hold ? hold(std::move(next)) : next();
    };
    _theme->stopBoard(rets, {this, stopped, "stop of the board"}, interval);
}

void SlotReels::boardStopped() {
    // Comes first because respin() refuses to begin while this is set.
    _isSpinning = false;
    _theme->onAllReelStop();
    if (_footer) _footer->onAllReelStop();
    // The callback is emptied before it runs, since it may begin another respin that stores a new
    // one.
    if (_respinNext)
        std::exchange(_respinNext, {})();
    else
        _slot.result().handleResult();
}

// ---- Respins ----

void SlotReels::respin(Once<> next, double canStopDelay, Function<void(Once<> next)> stopEnd) {
    // A respin needs a board at rest and a result to work on. Otherwise the caller goes on at
    // once, and stopEnd is not used.
    if (_isSpinning || !_slot.result().rets) return next();
    _isSpinning = _isRespin = _mayStopRespin = true;
    _slot.spinButton().resetStatesBySpin();
    _respinNext = std::move(next);
    _respinStopEndFunc = std::move(stopEnd);
    _theme->onRespinStart();
    if (_footer) _footer->onRespinStart();
    _theme->spinBoard(true);
    // The number tells the respins apart: if respin 4 turns when the timer of respin 3 fires, the
    // timer does nothing.
    _theme->laterCallBack(canStopDelay, {this,
                                         [this, respin = ++_respins] {
                                             // The player may have been quicker, and the next one turn already.
                                             if (!_mayStopRespin || respin != _respins) return;
                                             if (_slot.spinButton().isAutoSpin())
                                                 fastStopRespin();
                                             else
                                                 setFooterStopBtn();
                                             // After fastStopRespin() this has no effect, since
                                             // _mayStopRespin is already taken.
                                             stopRespin();
                                         },
                                         "stop of the respin"});
}

void SlotReels::fastStopRespin() {
    // The board gets its stop before it is told to hurry; if the stop was given earlier, this call
    // passes.
    stopRespin();
    if (_footer) _footer->onRespinFastStop();
    _theme->fastStopBoard();
}

void SlotReels::stopRespin() {
    // The timer and the fast stop both come here, and the first one wins. A second stop would run
    // the theme's hook and the board stop again.
    if (!std::exchange(_mayStopRespin, false)) return;
    Value& rets = _slot.result().rets;
    rets.set("control_add_delay", 0);  // what the slot shows meanwhile may hold the steps again
    _theme->onRespinStop(rets);
    // A fixed interval takes the place of the time since the start that a normal spin passes.
    stopReels(1);
}

void SlotReels::onRespinOver() {
    // While a feature is left the footer is not told, as the round goes on.
    if (_footer && _slot.noFeatureLeft()) _footer->onRespinOver();
}

void SlotReels::setFooterStopBtn() {
    // Needs the reply as well as the footer, and the theme can still refuse the button for this
    // result.
    if (_footer && _spinRet && _theme->checkCanSetStopBtn(_spinRet)) _footer->setStopBtn();
}

}
