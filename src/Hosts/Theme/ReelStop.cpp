// The reels come to rest on the result. Its steps begin when the last reel lies still.

#include "src/Controllers/SystemController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Network/Protocols.h"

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
        if (!result.has("base_win")) result.set("base_win", hasFeature ? 0 : win);
    }
    if (result.has("theme_info")) result.set("theme_data", 1);
    result.set("control_add_delay", 0).set("finish_actions", 1).set("system_popup", true);
    if (!result.has("win_type"))
        for (const int count : {6, 5})
            if (const std::string key = std::to_string(count) + "ofakind"; result.has(key)) {
                result.set("n_of_a_kind", count);
                result.erase(key);
            }
    if (win > kSpecialWin * bet) result.set("special_effect", true);
}

/// The store's banks fill up with every spin.
void tellStore(const Value& result) {
    StoreControl& store = StoreControl::getInstance();
    if (const Value& cashback = result["cashback"]) store.setCashbackData(cashback);
    if (const Value& bag = result["piggy_bag_info"]) {
        store.setPiggyBagInfoData(bag);
        store.setPiggyActivityBagInfoData(bag);
    }
    // The mini bag and the two double banks are told without their field too: there is no such bank now.
    store.setPiggyBagInfoData(result["piggy_bag_info_mini"], true);
    if (const Value& bank = result["piggy_bank"]) store.setPiggyData(bank);
    store.setPiggyData(result["piggy_bank_double_a"]);
    store.setPiggyData(result["piggy_bank_double_b"], true);
    if (const Value& bank = result["optional_piggy_bank"]) store.setPiggyActivityData(bank);
    if (const Value& bank = result["sp_piggy_bank"]) store.refreshSpPiggyBankData(bank, "sp_piggy");
}

}

// ---- The stop ----

void ThemeControl::normalStop() {
    if (!cacheSpinRet || rets) return;
    stop(app().clock().monotonic() - spinRequestTime.value_or(0));
    _theme->laterCallBack(_theme->ExtraStopCD, {this,
                                                [this] {
                                                    if (!spinning) return;
                                                    if (needAutoSpinFaster(true))
                                                        fastStop();
                                                    else if (!autoSpin && _theme->canFastStop)
                                                        setFooterStopBtn();
                                                },
                                                "stop button"});
}

/// May come before the stop itself: the slot then stops at once when it is its turn.
void ThemeControl::fastStop() {
    if (!cacheSpinRet) return;
    if (_footer) _footer->onFastStop();
    _theme->fastStopBoard();
}

void ThemeControl::stop(double interval) {
    rets = cacheSpinRet;
    armSteps(rets, _bets.getCurTotalBet());
    onStop_at_firstTime(rets);
    _theme->onSpinStop(rets);
    if (rets.has("jackpot_game") || rets.has("bonus_game")) _theme->playGame = true;
    _theme->adjustThemeReels(rets);
    _board.takeWins(rets);
    _theme->adjustRecData(rets);
    const Value result = rets;  // the steps may begin inside of the next line
    stopReels(interval);
    systems().oncmd(BATCH_SPIN, result);
}

void ThemeControl::onStop_at_firstTime(Value& result) {
    if (result.has("experience")) _levelUp.refreshExp(result);
    tellStore(result);
    if (result.has("unlock")) _levelUp.handleUnlockData(result);
}

void ThemeControl::stopReels(double interval) {
    _theme->genSpecials();
    _theme->genSpecialSymbolState(rets);
    const auto stopped = [this] {
        const auto hold = std::exchange(isRespin ? _respinStopEndFunc : _stopEndFunc, nullptr);
        Once<> next(
            this, [this] { boardStopped(); }, "board that stopped");
        hold ? hold(std::move(next)) : next();
    };
    _theme->stopBoard(rets, {this, stopped, "stop of the board"}, interval);
}

void ThemeControl::boardStopped() {
    spinning = false;
    _theme->onAllReelStop();
    if (_footer) _footer->onAllReelStop();
    if (_respinNext)
        std::exchange(_respinNext, {})();
    else
        handleResult();
}

// ---- Respins ----

void ThemeControl::respin(Once<> next, double canStopDelay, Function<void(Once<> next)> stopEnd) {
    if (spinning || !rets) return next();
    spinning = isRespin = _respinStopTag = true;
    resetStatesBySpin();
    _respinNext = std::move(next);
    _respinStopEndFunc = std::move(stopEnd);
    _theme->onRespinStart();
    if (_footer) _footer->onRespinStart();
    _theme->spinBoard(true);
    _theme->laterCallBack(canStopDelay, {this,
                                         [this, respin = ++_respins] {
                                             // The player may have been quicker, and the next one turn already.
                                             if (!_respinStopTag || respin != _respins) return;
                                             if (autoSpin)
                                                 fastStopRespin();
                                             else
                                                 setFooterStopBtn();
                                             stopRespin();
                                         },
                                         "stop of the respin"});
}

void ThemeControl::fastStopRespin() {
    stopRespin();
    if (_footer) _footer->onRespinFastStop();
    _theme->fastStopBoard();
}

void ThemeControl::stopRespin() {
    if (!std::exchange(_respinStopTag, false)) return;
    rets.set("control_add_delay", 0);  // what the slot shows meanwhile may hold the steps again
    _theme->onRespinStop(rets);
    stopReels(1);
}

void ThemeControl::onRespinOver() {
    if (_footer && noFeatureLeft()) _footer->onRespinOver();
}

}
