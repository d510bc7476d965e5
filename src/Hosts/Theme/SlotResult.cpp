/*
 * Plays a result record as a chain of steps. The table fixes their order, and after each hand-on
 * it is searched from the top for the first key still in the record, so what a step adds or
 * removes decides what comes next. Steps get a hand-on that is tied to a turn number; a new spin
 * or a later step raises that number and makes older ones void. When no row finds work, the spin's
 * end is called. clear() has to come before a new record is put in, or timers and hand-ons of the
 * last one would still count.
 */
#include "src/Hosts/Theme/SlotResult.h"

#include "engine/base/Guard.h"
#include "engine/base/Steps.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/BonusNewControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

// A row has either a step of this class or one of the theme. The theme's may return false to
// refuse; the search then goes on with the rows below.
struct SlotResult::StepRow {
    std::string_view key;
    Step step;                                                 ///< or
    bool (Theme::*ofTheme)(Value& result, Once<>& next) = {};  ///< what only some slots have
};

// The order here is the order of play. A step may set a key of a row above its own: if free_spins
// leaves setWinCoins behind, that is played next, before booster_tips.
const SlotResult::StepRow SlotResult::kSteps[] = {
    {"jackpot_sync_data", &SlotResult::jackpot_sync_data},
    {"control_add_delay", &SlotResult::control_add_delay},
    {"theme_deal_data", nullptr, &Theme::theme_deal_data},
    {"theme_deal_show", nullptr, &Theme::theme_deal_show},
    {"theme_respin", nullptr, &Theme::theme_respin},
    {"level_up", &SlotResult::stepOf<&ThemeControl::levelUp, &SlotLevelUp::save_level_up>},
    {"vip_level_up", &SlotResult::stepOf<&ThemeControl::levelUp, &SlotLevelUp::vip_level_up>},
    {"theme_unlock", &SlotResult::stepOf<&ThemeControl::levelUp, &SlotLevelUp::theme_unlock>},
    {"theme_data", &SlotResult::handle_themeinfo},
    {"n_of_a_kind", &SlotResult::stepOf<&ThemeControl::wins, &SlotWins::play_n_of_a_kind>},
    {"win_type", &SlotResult::stepOf<&ThemeControl::wins, &SlotWins::play_win_effect>},
    {"jackpot_win", &SlotResult::jackpot_win},
    {"bet_compensate", &SlotResult::compensateReward},
    {"before_win_show", &SlotResult::before_win_show},
    {"setWinCoins", &SlotResult::stepOf<&ThemeControl::wins, &SlotWins::setWinCoins>},
    {"setFeatureWinCoins", &SlotResult::stepOf<&ThemeControl::wins, &SlotWins::setFeatureWinCoins>},
    {"after_win_show", nullptr, &Theme::after_win_show},
    {"jackpot_game", &SlotResult::jackpot_game},
    {"spin_wheel", &SlotResult::spin_wheel},
    {"bonus_game", &SlotResult::bonus_game},
    {"free_random_pick", &SlotResult::pickStep},
    {"free_spins", &SlotResult::stepOf<&ThemeControl::freeGames, &SlotFreeGames::free_spins>},
    {"booster_tips", &SlotResult::booster_tips},
    {"system_popup", &SlotResult::system_popup},
    {"finish_actions", &SlotResult::finish_actions},
};

namespace {

bool holdsAny(const Value& record, std::initializer_list<std::string_view> keys) {
    return std::ranges::any_of(keys, [&](std::string_view key) { return record.has(key); });
}

}

// Looks at the record as it is now, so a bonus game that has already taken its key off no longer
// counts.
bool SlotResult::hasFeature() const {
    return _slot.freeGames().isFreeSpinTriggered(rets) ||
           holdsAny(rets, {"bonus_game", "free_random_pick", "bet_compensate"});
}

// ---- The loop ----

void SlotResult::clear() {
    ++_turn;
    // The delay's timer calls handleResult directly and knows no turn, so raising the number would
    // not stop it.
    stopControlDelay();
    rets = {};
    _lockTime.reset();
}

/// A step that hands on at once comes back here while the loop runs, and only leaves a note for it: steps don't nest.
/// One that takes its time ends the loop, and begins it anew. The end of the spin may begin the next, so the loop is
/// over by then.
void SlotResult::handleResult() {
    // Without a record no step runs, and the spin's end is not called either.
    if (rets.isNone()) return;
    _isProcessing = _handedOn = true;
    if (_running) return;
    _running = true;
    // Turns false only when the search found nothing to do. A loop that ends because a step takes
    // its time leaves it true, so the spin isn't finished under that step.
    bool left = true;
    while (left && std::exchange(_handedOn, false)) left = runNextStep();
    _running = false;
    if (!left) _slot.spinEnd().finshSpin();
}

bool SlotResult::runNextStep() {
    for (const StepRow& row : kSteps) {
        if (!rets.has(row.key)) continue;
        Once<> next = handOn(row.key);
        // Stays true when a step fails before it can answer, so a failed theme step ends this
        // search like a played one and the loop searches anew.
        bool taken = true;
        const bool done = guard(row.key, [&] {
            if (row.step)
                (this->*row.step)(rets, std::move(next));
            else
                taken = ((*_theme).*row.ofTheme)(rets, next);
        });
        if (!done) {  // what is left of the spin goes on without it
            // The failed step may have stored its hand-on somewhere; the raised number makes that
            // one void.
            ++_turn;
            next.drop();
            // Without this the next search would find the same row again and fail again, without
            // end.
            rets.erase(row.key);
            // Nobody else will hand on for the failed step, so the loop is told to go on here.
            _handedOn = true;
        }
        if (taken) return true;
        // The theme refused. Its key may still be in the record, and then it is asked again at the
        // next search.
        next.drop();
    }
    return false;
}

// The name must come from a literal, since the hand-on keeps pointing to it. The number is raised
// when the hand-on is made: one made as turn 7 is only reported if it is called after turn 8 has
// begun.
Once<> SlotResult::handOn(std::string_view step) {
    return Once<>(
        this,
        [this, step, turn = ++_turn] {
            if (turn != _turn) return reportFault(step, "hands on after its turn");
            handleResult();
        },
        step.data());  // of a literal
}

// ---- The delay before them ----

void SlotResult::addTimeLockWithDelay(double seconds) {
    // The later end wins: 2 seconds asked for at 100 lock until 102, and 1 second more asked for
    // at 100.5 doesn't shorten that.
    _lockTime = std::max(_lockTime.value_or(0), app().clock().monotonic() + seconds);
}

void SlotResult::control_add_delay(Value& result, Once<> next) {
    const double locked = _lockTime ? *_lockTime - app().clock().monotonic() : 0;
    // The longer of both counts: a delay of 0.5 with a lock until 102 waits 1 second at 101. A
    // lock that is over gives a negative number and loses.
    const double delay = std::max(take(result, "control_add_delay").asNumber(), locked);
    next.drop();  // stopControlDelay may be quicker
    _delay = app().scheduler().once(this, delay, [this] { handleResult(); });
}

void SlotResult::stopControlDelay() { app().scheduler().cancel(std::exchange(_delay, 0)); }

// ---- Steps that the slot shows ----

void SlotResult::jackpot_sync_data(Value& result, Once<> next) {
    _theme->syncJackpotData(take(result, "jackpot_sync_data"), std::move(next));
}

void SlotResult::handle_themeinfo(Value& result, Once<> next) {
    result.erase("theme_data");
    _theme->onThemeInfo(result, std::move(next));
}

// The slot finds what these two show in the record.
void SlotResult::jackpot_win(Value& result, Once<> next) {
    _theme->onJackpotWin(result, std::move(next));
    // Erasing after the call is early enough even if the theme hands on at once: the loop only
    // notes that, and searches again when this step has returned.
    result.erase("jackpot_win");
}

void SlotResult::compensateReward(Value& result, Once<> next) {
    result.erase("bet_compensate");
    _theme->playBetCompensateDialog(result, std::move(next));
}

void SlotResult::before_win_show(Value& result, Once<> next) {
    _theme->beforeWinShow(result, std::move(next));
    result.erase("before_win_show");
}

void SlotResult::jackpot_game(Value& result, Once<> next) {
    playJackpotGame(take(result, "jackpot_game"), std::move(next));
}

void SlotResult::playJackpotGame(const Value& data, Once<> next) { _theme->playJackpotGame(data, std::move(next)); }

void SlotResult::spin_wheel(Value& result, Once<> next) {
    _slot.round().enter(Stage::WheelGame);
    _theme->sounds().dealMusic_MuteLoopMusic();
    const Value data = take(result, "spin_wheel");
    _theme->enterSpinWheel(result, data, std::move(next));
}

// As a step of a result it runs without tryResume; SlotResume calls it with true, for a pick game
// that was left unfinished.
void SlotResult::free_random_pick(Value& result, Once<> next, bool tryResume) {
    _slot.round().enter(Stage::PickGame);
    _theme->sounds().dealMusic_MuteLoopMusic();
    const Value data = take(result, "free_random_pick");
    _theme->enterPickGame(result, data, std::move(next), tryResume);
}

void SlotResult::bonus_game(Value& result, Once<> next) {
    _slot.round().enter(Stage::BonusGame);
    const Value data = take(result, "bonus_game");
    result.erase("special_type");
    result.set("oldItemList", result["item_list"]);
    playBonusGame(data, Once<>(this, [this, next = std::move(next)] {
                      if (_theme->canShowJackpotNotification())
                          JackpotControl::getInstance().showSelfJackpotNotification();
                      // This must come before next(), which may run the following step at once:
                      // that one enters its own stage, and the base stage would then overwrite it.
                      if (_slot.noFeatureLeft()) _slot.round().enterBaseGameStage();
                      next();
                  }));
}

void SlotResult::playBonusGame(const Value& data, Once<> next) {
    const double seconds = _theme->playBonusAnimate(data);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::ENTER_BONUS_GAME);
    // The data is copied into the step, because the caller's may be gone when the wait is over.
    steps(this, "bonus game").wait(seconds).then([this, data, next = std::move(next)]() mutable {
        BonusNewControl::create(_slot, std::move(next)).enterBonusGame(data);
    });
}

// ---- The last ones ----

void SlotResult::booster_tips(Value& result, Once<> next) {
    const int64_t place = take(result, "booster_tips").asInt();
    if (place == 2) return _footer->showBoosterTips(std::move(next));
    if (place == 1)
        HeaderFooterControl::getInstance().pushHeaderTipData("booster",
                                                             Value::map({{"is_play", true}, {"is_show", true}}));
    next();
}

/// Lets out the popups that waited for the end of the spin; nobody waits for them.
void SlotResult::system_popup(Value& result, Once<> next) {
    result.erase("system_popup");
    // If the theme can't be disturbed now, the key is gone all the same, and this result doesn't
    // ask again.
    if (canDisturbTheme()) {
        popups().setThemeSpin(false);
        UserGuideControl::getInstance().checkShowStampUnlock();
        popups().showPopupDialog();
    }
    next();
}

void SlotResult::finish_actions(Value& result, Once<> next) {
    result.erase("finish_actions");
    _theme->showFinishActions();
    // The theme gets no hand-on, so the chain doesn't wait for what it shows. This is the last
    // row: if no other key has been added, the next search ends the spin.
    next();
}

}
