// What a result brings is shown in a fixed order: each step takes its own key off the record and hands on. With no key
// left the spin is over, and the next automatic one begins.

#include "engine/base/Guard.h"
#include "engine/base/Steps.h"
#include "src/Common/Native.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/BonusNewControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo {

// Plays a spin result as a chain of steps. handleResult runs the first row of kSteps whose key is
// in rets; the step takes its key off and calls next, which leads back to handleResult, until no
// key is left and finshSpin closes the spin. A row names a method either of this control or of the
// slot, and the slot may decline. The shared turn number makes a late call of next count for
// nothing. After the close, dealStateWithFinishSpin may set off the next free or automatic spin.
struct ThemeControl::StepRow {
    std::string_view key;
    Step step;                                                 ///< or
    bool (Theme::*ofTheme)(Value& result, Once<>& next) = {};  ///< what only some slots have
};

// The order of the rows is the order of the show. Each search starts again at the top, so a step
// may set a key for another row, as level_up does with bet_compensate. A step that leaves its own
// key in the record would be run again.
const ThemeControl::StepRow ThemeControl::kSteps[] = {
    {"jackpot_sync_data", &ThemeControl::jackpot_sync_data},
    {"control_add_delay", &ThemeControl::control_add_delay},
    {"theme_deal_data", nullptr, &Theme::theme_deal_data},
    {"theme_deal_show", nullptr, &Theme::theme_deal_show},
    {"theme_respin", nullptr, &Theme::theme_respin},
    {"level_up", &ThemeControl::stepOf<&ThemeControl::_levelUp, &SlotLevelUp::save_level_up>},
    {"vip_level_up", &ThemeControl::stepOf<&ThemeControl::_levelUp, &SlotLevelUp::vip_level_up>},
    {"theme_unlock", &ThemeControl::stepOf<&ThemeControl::_levelUp, &SlotLevelUp::theme_unlock>},
    {"theme_data", &ThemeControl::handle_themeinfo},
    {"n_of_a_kind", &ThemeControl::play_n_of_a_kind},
    {"win_type", &ThemeControl::play_win_effect},
    {"jackpot_win", &ThemeControl::jackpot_win},
    {"bet_compensate", &ThemeControl::compensateReward},
    {"before_win_show", &ThemeControl::before_win_show},
    {"setWinCoins", &ThemeControl::setWinCoins},
    {"setFeatureWinCoins", &ThemeControl::setFeatureWinCoins},
    {"after_win_show", nullptr, &Theme::after_win_show},
    {"jackpot_game", &ThemeControl::jackpot_game},
    {"spin_wheel", &ThemeControl::wheelStep},
    {"bonus_game", &ThemeControl::bonus_game},
    {"free_random_pick", &ThemeControl::pickStep},
    {"free_spins", &ThemeControl::stepOf<&ThemeControl::_freeGames, &SlotFreeGames::free_spins>},
    {"booster_tips", &ThemeControl::booster_tips},
    {"system_popup", &ThemeControl::system_popup},
    {"finish_actions", &ThemeControl::finish_actions},
};

namespace {

bool holdsAny(const Value& record, std::initializer_list<std::string_view> keys) {
    return std::ranges::any_of(keys, [&](std::string_view key) { return record.has(key); });
}

}

// ---- The loop ----

void ThemeControl::handleResult() {
    if (rets.isNone()) return;
    isProcessing = _handedOn = true;
    // A step that hands on at once gets here from inside the loop below. It only leaves _handedOn
    // set and returns, and the loop goes round again, so the calls do not pile up on the stack.
    if (_running) return;
    _running = true;
    bool left = true;
    while (left && std::exchange(_handedOn, false)) left = runNextStep();
    _running = false;
    // left is false only when no row found its key. If the loop stopped because a step is still
    // showing something, left is true and the spin is not over.
    if (!left) finshSpin();
}

bool ThemeControl::runNextStep() {
    for (const StepRow& row : kSteps) {
        if (!rets.has(row.key)) continue;
        Once<> next = handOn(row.key);
        bool taken = true;
        const bool done = guard(row.key, [&] {
            if (row.step)
                (this->*row.step)(rets, std::move(next));
            else
                taken = ((*_theme).*row.ofTheme)(rets, next);
        });
        if (!done) {  // what is left of the spin goes on without it
            // The failed step may already have passed next to a timer; the higher turn makes that
            // call count for nothing. Without the erase the same row would be found and fail
            // again, and _handedOn sends the loop on to what remains.
            ++_turn;
            next.drop();
            rets.erase(row.key);
            _handedOn = true;
        }
        if (taken) return true;
        // The slot has declined. Its key stays in the record, the search goes on with the rows
        // below, and the slot is asked again on the next round.
        next.drop();
    }
    return false;
}

Once<> ThemeControl::handOn(std::string_view step) {
    return Once<>(
        this,
        [this, step, turn = ++_turn] {
            // A step started at turn 7 may hand on only while _turn is still 7. Once a new spin, a
            // failure or a later step has raised it, the call is reported and moves nothing.
            if (turn != _turn) return reportFault(step, "hands on after its turn");
            handleResult();
        },
        step.data());  // of a literal
}

// ---- The delay before them ----

void ThemeControl::addTimeLockWithDelay(double seconds) {
    // The later end wins: at 10 on the clock, locks of 3 and then 1 second leave lockTime at 13.
    lockTime = std::max(lockTime.value_or(0), app().clock().monotonic() + seconds);
}

void ThemeControl::control_add_delay(Value& result, Once<> next) {
    const double locked = lockTime ? *lockTime - app().clock().monotonic() : 0;
    // The longer of the two waits counts: 0.5 in the record with 2 seconds left on the lock gives
    // 2. A lock that has run out gives a negative rest and loses.
    const double delay = std::max(take(result, "control_add_delay").asNumber(), locked);
    next.drop();  // stopControlDelay may be quicker
    // Calls handleResult directly and keeps the timer's id, so that cleanStatusWithSpin can cancel
    // the wait through stopControlDelay.
    _stepsDelay = app().scheduler().once(this, delay, [this] { handleResult(); });
}

void ThemeControl::stopControlDelay() { app().scheduler().cancel(std::exchange(_stepsDelay, 0)); }

// ---- Steps that the slot shows ----

void ThemeControl::jackpot_sync_data(Value& result, Once<> next) {
    _theme->syncJackpotData(take(result, "jackpot_sync_data"), std::move(next));
}

void ThemeControl::handle_themeinfo(Value& result, Once<> next) {
    result.erase("theme_data");
    _theme->onThemeInfo(result, std::move(next));
}

// The slot finds what these two show in the record.
void ThemeControl::jackpot_win(Value& result, Once<> next) {
    _theme->onJackpotWin(result, std::move(next));
    // This is in time even if the slot hands on at once, because the loop looks for the next key
    // only after this method has returned.
    result.erase("jackpot_win");
}

void ThemeControl::before_win_show(Value& result, Once<> next) {
    _theme->beforeWinShow(result, std::move(next));
    result.erase("before_win_show");
}

void ThemeControl::jackpot_game(Value& result, Once<> next) {
    playJackpotGame(take(result, "jackpot_game"), std::move(next));
}

void ThemeControl::playJackpotGame(const Value& data, Once<> next) { _theme->playJackpotGame(data, std::move(next)); }

void ThemeControl::spin_wheel(Value& result, Once<> next) {
    // While the stage is not BaseGame, spin does not reset the total. finshSpin goes back to the
    // base stage when no feature is left.
    stageName = Stage::WheelGame;
    _theme->dealMusic_MuteLoopMusic();
    const Value data = take(result, "spin_wheel");
    _theme->enterSpinWheel(result, data, std::move(next));
}

void ThemeControl::free_random_pick(Value& result, Once<> next, bool tryResume) {
    stageName = Stage::PickGame;
    _theme->dealMusic_MuteLoopMusic();
    // With the key taken off, noFeatureLeft no longer counts the pick game as still to come.
    const Value data = take(result, "free_random_pick");
    _theme->enterPickGame(result, data, std::move(next), tryResume);
}

void ThemeControl::bonus_game(Value& result, Once<> next) {
    stageName = Stage::BonusGame;
    const Value data = take(result, "bonus_game");
    result.erase("special_type");
    result.set("oldItemList", result["item_list"]);
    playBonusGame(data, Once<>(this, [this, next = std::move(next)] {
                      if (_theme->canShowJackpotNotification())
                          JackpotControl::getInstance().showSelfJackpotNotification();
                      // bonus_game is off the record by now, so this holds when nothing else
                      // waits, and the stage is changed back before the following steps run.
                      if (noFeatureLeft()) enterBaseGameStage();
                      next();
                  }));
}

void ThemeControl::playBonusGame(const Value& data, Once<> next) {
    // The slot tells how long its animation lasts; the bonus game is created only after that, and
    // next goes with it.
    const double seconds = _theme->playBonusAnimate(data);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ENTER_BONUS_GAME);
    steps(this, "bonus game").wait(seconds).then([this, data, next = std::move(next)]() mutable {
        BonusNewControl::create(*this, std::move(next)).enterBonusGame(data);
    });
}

// ---- What is still to come ----

bool ThemeControl::noFeatureLeft() const {
    // A feature may wait in the free games, in what is left of this result, in enterThemeDealList,
    // or in the slot itself. A key counts until its step has taken it off, so the answer can
    // change from step to step. The payment of wins depends on it: addCoinsToHeader does nothing
    // while this is false.
    return !_freeGames.isInFG() && !_freeGames.isFreeSpinTriggered(rets) &&
           !holdsAny(rets, {"bonus_game", "free_random_pick", "bet_compensate"}) &&
           !holdsAny(enterThemeDealList, {"bonus_game", "first_free_game", "spin_free_game", "free_pick_game",
                                          "collet_free_game", "bet_compensate", "has_ad_feature"}) &&
           (!_theme || _theme->noFeatureLeft());
}

void ThemeControl::changeSpinOrFeatureState(bool state) {
    spinOrFeatureState = state;
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE, Value::map({{"spin_or_feature", state}}));
}

void ThemeControl::changeScreenAwakeState(bool keepOn) {
    // Passing false does not always let the screen sleep, as auto spin and free games each keep it
    // awake.
    keepScreenAwake(keepOn || _spinButton.isAutoSpin() || _freeGames.isInFG());
}

// ---- The end of a spin ----

void ThemeControl::finshSpin() {
    if (_freeGames.isInFG())
        needShowRateUs = needShowRateUs || rets["rate_us"] == 1;  // until he has seen all that he has won
    else
        playRateUs(rets["rate_us"]);
    isRespin = false;
    // A wheel or pick game that led to nothing more: what waited for it is paid, and the next spin begins a new sum.
    if (noFeatureLeft()) {
        enterBaseGameStage();
        // While a feature was pending, the earlier calls paid nothing; this one pays whatever part
        // of the total has not been credited yet.
        if (!getVideRudiStatus()) addCoinsToHeader();
    }

    const bool moreFreeSpins = _freeGames.left() > 0;
    // After the last free game the spin stays open until freeGamesCollected has run. While more
    // are left, spin_end is called but the lobby stays locked.
    if (_freeGames.isInFG() && !moreFreeSpins) {
        _theme->laterCallBack(_theme->dealDelayBeforeFreeSpin().value_or(0), Once<>(this, [this] {
                                  _theme->stopDrawAnimate();
                                  _freeGames.collectFreeSpin(Once<>(this, [this] { freeGamesCollected(); }));
                              }));
    } else {
        spin_end();
        if (!moreFreeSpins) releaseLobby();
    }

    if (!_freeGames.isInFG()) {
        // Inside the free games takeLevelUp is not asked, so a level reached there waits for a
        // later spin that ends outside them.
        if (_levelUp.takeLevelUp()) JackpotControl::getInstance().updateJackpot();
        _bets.refreshBetList();
    }
    systems().actionOnFinishSpin(getThemeId(), rets);
    guard(EVENTNAMES::THEME::FINISH_SPIN, [this] {  // the slot goes on, whoever fails to hear it
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::FINISH_SPIN,
                                             Value::map({{"themeId", getThemeId()}, {"data", rets}}));
    });
    systems().showCollectCoinsStamp();
    // While the last free game is still being collected, spin_processing is set and the common
    // part starts no spin. freeGamesCollected calls this again with true.
    dealStateWithFinishSpin(false);
}

// Makes up for what finshSpin left out after the last free game. spin_end has to come before
// dealStateWithFinishSpin, which starts no spin while spin_processing is set.
void ThemeControl::freeGamesCollected() {
    playRateUs();
    spin_end();
    releaseLobby();
    changeScreenAwakeState(false);
    dealStateWithFinishSpin(true);
}

void ThemeControl::releaseLobby() {
    _theme->unlockLobbyBtn();
    _theme->setDelayToFadeOutLoopMusic();
}

void ThemeControl::dealStateWithFinishSpin(bool isCollectFreeSpin) {
    // A slot that returns true replaces the whole common part, including the start of the next
    // spin.
    if (!_theme->dealStateWithFinishSpinSpecial(isCollectFreeSpin)) dealStateWithFinishSpinCopy(isCollectFreeSpin);
}

void ThemeControl::dealStateWithFinishSpinCopy(bool isCollectFreeSpin) {
    _spinButton.resetStatesBySpin();
    if (_footer) _footer->onFinishSpin();
    _theme->finshSpin();
    isProcessing = false;

    const auto goesOn = [this] { return _spinButton.isAutoSpin() || _freeGames.left() > 0; };
    if (!goesOn() || spin_processing) return;  // the last free game is still to be collected
    // The first free game waits for the slot's own delay and not for the pause worked out below.
    if (_freeGames.takeFirstFree()) {
        _theme->laterCallBack(_theme->FirstFreeGameDelay, Once<>(this, [this] { toSpin(); }));
        return;
    }
    // Auto spin waits 0.5 seconds, otherwise 1 after a win and 0.8 without one; collected free
    // games make it 0.3. The slot's delay can only lengthen it: 2 seconds from the slot turn 0.5
    // into 2.
    double pause = _spinButton.isAutoSpin() ? 0.5 : rets["total_win"].asNumber() > 0 ? 1 : 0.8;
    if (isCollectFreeSpin) pause = 0.3;
    pause = std::max(pause, _theme->dealDelayBeforeFreeSpin().value_or(0));
    // Keeps the number of the present spin. If the player starts one during the pause, spinCounter
    // has moved on and this timer does nothing.
    steps(this, "next spin").wait(pause).then([this, goesOn, counter = spinCounter] {
        // The player may have turned auto spin off meanwhile.
        if (counter == spinCounter && goesOn() && !_theme->inReelSpinForAD()) toSpin();
    });
}

}
