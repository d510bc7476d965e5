// A win: the reels show it, the meter rolls up, and the player gets it once nothing more can follow.

#include "engine/base/Steps.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo {

// ---- Steps ----

void ThemeControl::setWinCoins(Value& result, Once<> next) {
    result.erase("setWinCoins");
    rollUpAfter(_board.drawAnimate(result), amount(result["base_win"]), std::move(next));
}

void ThemeControl::setFeatureWinCoins(Value& result, Once<> next) {
    // With a total of 900 and a base win of 300, which setWinCoins shows, 600 is left for the
    // feature. A negative rest is raised to 0.
    const double rest = amount(result["total_win"]) - amount(result["base_win"]);
    rollUpAfter(0, amount(take(result, "setFeatureWinCoins"), std::max(0.0, rest)), std::move(next));
}

void ThemeControl::rollUpAfter(double seconds, double winCoins, Once<> next) {
    // Without a win the chain goes on at once and does not wait for the seconds given.
    if (winCoins <= 0) return next();
    seconds += _theme->actionBeforeRollUp(rets);
    // The bet and the speed are read now, so turning auto spin off during the wait does not change
    // this roll-up.
    steps(this, "roll-up")
        .wait(seconds)
        .then([this, winCoins, bet = _theme->getRollUpBet(rets),
               speed = needAutoSpinFaster() ? RollUp::Auto : RollUp::Normal,
               next = std::move(next)]() mutable { startRollup(winCoins, std::move(next), bet, speed); });
}

void ThemeControl::play_n_of_a_kind(Value& result, Once<> next) {
    result.erase("n_of_a_kind");
    next();
}

void ThemeControl::play_win_effect(Value& result, Once<> next) {
    // True means that the slot has taken next over; on false it is still ours to call.
    if (!_theme->playWinType(take(result, "win_type"), next)) next();  // the meter shows every big win
}

void ThemeControl::handle_SpecialWin(Value& result, Once<> next) {
    const double seconds = _theme->onSpecialWin(take(result, "hasSpecialWin"));
    _theme->dealMusic_SetLoopMusic(0.3);
    steps(this, "special win").wait(seconds).then([this, next = std::move(next)] {
        _theme->dealMusic_SetLoopMusic(1);
        next();
    });
}

// ---- The meter ----

void ThemeControl::startRollup(double winCoins, Once<> next, std::optional<double> bet, RollUp speed) {
    // Filled before setWinCoins_noHandle raises the total, so the meter starts from the old sum:
    // 500 and a win of 200 roll from 500 to 700.
    const ThemeFooter::Win win{.coins = winCoins,
                               .start = totalWin,
                               .totalBet = bet.value_or(_bets.getCurTotalBet()),
                               .faster = speed == RollUp::Auto};
    setWinCoins_noHandle(winCoins);
    _theme->dealMusic_FadeLoopMusic(0.5, 1, 0.3);
    Once<> rolled(
        this,
        [this, next = std::move(next)] {
            _theme->dealMusic_FadeLoopMusic(1, 0.3, 1);
            if (!getVideRudiStatus()) addCoinsToHeader();
            _theme->rollOverFunc(totalWin);
            next();
        },
        "roll-up");
    // Without a footer there is no meter to wait for, but rolled must still run, as it pays the
    // win and hands on.
    if (_footer)
        _footer->setWinCoinsEffect(win, std::move(rolled));
    else
        rolled();
}

// ---- The books ----

void ThemeControl::setTotalWin(double coins, bool isAdd) {
    totalWin = isAdd ? totalWin + coins : coins;
    // A new total has had nothing paid out of it; an old creditedWin would be taken off the next
    // win.
    if (!isAdd) creditedWin = 0;
}

void ThemeControl::setWinCoins_noHandle(double winCoins) {
    totalWin += winCoins;
    allrevenue += winCoins;
    allcost += _bets.getCurTotalBet();
    _freeGames.addWin(winCoins);
}

void ThemeControl::addCoinsToHeader() {
    if (!noFeatureLeft()) return;
    // Pays only what is new: with 500 credited and a total of 700 the player gets 200, and a
    // second call finds 0. While a feature is pending the return above leaves creditedWin alone,
    // so the whole sum is paid later.
    const double rest = totalWin - std::exchange(creditedWin, totalWin);
    if (rest > 0) User::getInstance().addCoins(rest);
}

}
