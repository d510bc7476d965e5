/*
 * Turns the amounts in a result into a rolling meter, the books and the player's coins. The steps
 * of a result take their own key out of it and pass control on through next, which has to be
 * called on each path or the result stands still. Wins of the reels and of features meet in
 * rollUpAfter, which waits and then calls startRollup.
 */
#include "src/Hosts/Theme/SlotWins.h"

#include "engine/base/Steps.h"
#include "src/Absent/VideRudiController.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"

#include <algorithm>

namespace ravo {

// ---- Steps ----

void SlotWins::setWinCoins(Value& result, Once<> next) {
    // Only the step's own key goes; base_win stays, as setFeatureWinCoins still subtracts it.
    result.erase("setWinCoins");
    rollUpAfter(_slot.board().drawAnimate(result), amount(result["base_win"]), std::move(next));
}

void SlotWins::setFeatureWinCoins(Value& result, Once<> next) {
    // Serves when the step names no amount: a total of 1500 with 500 from the reels leaves 1000.
    // It is never below 0.
    const double rest = amount(result["total_win"]) - amount(result["base_win"]);
    rollUpAfter(0, amount(take(result, "setFeatureWinCoins"), std::max(0.0, rest)), std::move(next));
}

void SlotWins::rollUpAfter(double seconds, double winCoins, Once<> next) {
    // Without a win there is neither a wait nor a roll.
    if (winCoins <= 0) return next();
    seconds += _theme->actionBeforeRollUp(_slot.result().rets);
    // Bet and speed are fixed before the wait: turning auto spin off during it does not change
    // this roll.
    steps(this, "roll-up")
        .wait(seconds)
        .then([this, winCoins, bet = _theme->getRollUpBet(_slot.result().rets),
               speed = _slot.spinButton().needAutoSpinFaster() ? RollUp::Auto : RollUp::Normal,
               next = std::move(next)]() mutable { startRollup(winCoins, std::move(next), bet, speed); });
}

void SlotWins::play_n_of_a_kind(Value& result, Once<> next) {
    result.erase("n_of_a_kind");
    next();
}

void SlotWins::play_win_effect(Value& result, Once<> next) {
    // On true the slot has taken over and calls next itself.
    if (!_theme->playWinType(take(result, "win_type"), next)) next();  // the meter shows every big win
}

void SlotWins::handle_SpecialWin(Value& result, Once<> next) {
    const double seconds = _theme->onSpecialWin(take(result, "hasSpecialWin"));
    _theme->sounds().dealMusic_SetLoopMusic(0.3);
    steps(this, "special win").wait(seconds).then([this, next = std::move(next)] {
        _theme->sounds().dealMusic_SetLoopMusic(1);
        next();
    });
}

// ---- The meter ----

void SlotWins::startRollup(double winCoins, Once<> next, std::optional<double> bet, RollUp speed) {
    // The start is read before the win is booked: with 300 won so far and 200 now, the meter
    // starts at 300 and the total becomes 500.
    const ThemeFooter::Win win{.coins = winCoins,
                               .start = _slot.round().totalWin(),
                               .totalBet = bet.value_or(_slot.bets().getCurTotalBet()),
                               .faster = speed == RollUp::Auto};
    setWinCoins_noHandle(winCoins);
    _theme->sounds().dealMusic_FadeLoopMusic(0.5, 1, 0.3);
    Once<> rolled(
        this,
        [this, next = std::move(next)] {
            _theme->sounds().dealMusic_FadeLoopMusic(1, 0.3, 1);
            addCoinsToHeader();
            _theme->rollOverFunc(_slot.round().totalWin());
            next();
        },
        "roll-up");
    if (_footer)
        _footer->setWinCoinsEffect(win, std::move(rolled));
    else
        rolled();
}

// ---- The books ----

void SlotWins::setWinCoins_noHandle(double winCoins) {
    _slot.round().setTotalWin(winCoins, true);
    _slot.freeGames().addWin(winCoins);
}

void SlotWins::addCoinsToHeader() {
    // Asked after each roll and again at the end of the spin; due leaves out what was already
    // paid. Wins of a slot with tokens are not paid in coins here.
    if (_slot.noFeatureLeft() && !VideRudiController::getInstance().isInVideRudiTheme()) _slot.round().payDue();
}

void SlotWins::updateFooterCoin() {
    const double won = _slot.round().totalWin();
    if (_footer && won > 0) _footer->setWinCoins(won);
}

}
