// A spin from the button to the server's answer: it is paid for, asked for, and its reply looked over.

#include "engine/base/Steps.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/DebugTips.h"
#include "src/Common/Fonts.h"
#include "src/Common/PageIds.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/Attribution.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

// Takes a spin from the button to the point where the reels may stop. toSpin lets one spin through
// at a time and waits for the slot; spin then pays unless a free game covers it, clears what the
// last spin left, and sends the request. The reply either fails, which gives the stake back and
// lowers the flags, or is kept in cacheSpinRet and handed to the slot once no popup is at work.
// Payment must come before the request, which tells the server the balance that is left.
constexpr size_t kLongestList = 200;
constexpr double kDrift = 100'000;  // between our balance and the server's
constexpr int kDriftedSpins = 5;    // in a row, before it is reported

/// Why there is no result to show; empty when there is one.
std::string_view faultOf(const Value& reply) {
    if (reply.has("need_enter_theme")) return "need_enter_theme";
    const Value& result = reply["list"][0];
    // A refusal is looked for before the shape of the record is tested: a map that holds
    // out_of_coins is still no result.
    for (const std::string_view refusal : {"out_of_coins", "Cheating", "cs_error"})
        if (result.has(refusal)) return refusal;
    return result.isMap() ? "" : "no_result";
}

/// He has stayed for a few spins: he plays this slot.
void tellSlotPlayed(const ThemeRow& slot) {
    // A slot named Lucky Bell becomes Slot_Lucky_Bell. High limit slots share one event and carry
    // this name as its parameter; for the others the name is the event.
    std::string name = "Slot_" + slot.name;
    std::ranges::replace(name, ' ', '_');
    Attribution& attribution = Attribution::getInstance();
    if (slot.highLimit)
        attribution.callback("highlimit", Value::map({{"theme", name}}));
    else
        attribution.callback(name);
}

}

// ---- The start ----

void ThemeControl::toSpin(std::string_view status) {
    _spinButton.countAutoSpin();
    if (spinning || spin_processing || !getThemeId()) return;  // 0: he has left in this very frame
    // Raised before the slot is asked, because its answer may come later; a second press in
    // between is turned away by the check above.
    spin_processing = true;
    changeSpinOrFeatureState(true);
    _theme->spinControl({this,
                         [this] {
                             // Counts the starts that the slot has let through. A timer for the
                             // next spin compares this number to see whether another spin was
                             // quicker.
                             ++spinCounter;
                             spin();
                         },
                         "spin"},
                        status);
}

void ThemeControl::spin() {
    User& user = User::getInstance();
    preSpinCoins = user.coins;
    user.is_Spining = true;
    // payForSpin is reached only when no free game covers the spin. When it refuses it has already
    // lowered the flags, so a bare return is enough here.
    if (!_freeGames.beginSpin() && !payForSpin()) return;
    // What the spin really cost, which failSpin gives back: 10000 before and 9000 after make a
    // stake of 1000. A spin that takes no coins has a stake of 0.
    _stake = preSpinCoins - user.coins;

    isRespin = false;
    spinning = true;
    if (!_freeGames.isInFG()) needShowRateUs = false;
    if (_footer) _footer->setPopRateUsFlag(false);
    cleanStatusWithSpin();
    // In the base game each spin begins a new sum; in any other stage totalWin goes on growing
    // from spin to spin.
    if (stageName == Stage::BaseGame) setTotalWin();
    if (!_spinButton.isAutoSpin() && !_freeGames.isInFG())
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SHOW_TIP,
                                             Value::map({{"show", false}, {"quiet", false}}));
    else if (_footer)
        _footer->hideBoosterDimmer();
    _theme->lockLobbyBtn();
    requestSpin();
    _theme->onSpinStart();
    if (_footer) _footer->onSpinStart();
    _theme->spinBoard(false);
}

bool ThemeControl::payForSpin() {
    checkCoinDrift();
    // When actionOnSpin returns true the spin is off before any bet is taken, and auto spin goes
    // off with it so that it does not try again.
    if (systems().actionOnSpin(getThemeId())) {
        _spinButton.enableAuto(false);
        releaseRefusedSpin();
        return false;
    }
    // Pushed before the bet is taken, so listeners also hear of a spin that removeBetCoins then
    // refuses.
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::START_SPIN, Value::map({{"themeId", getThemeId()}}));
    if (removeBetCoins()) return true;
    if (!getVideRudiStatus()) _theme->setDelayToFadeOutLoopMusic();
    return false;
}

bool ThemeControl::removeBetCoins() {
    User& user = User::getInstance();
    if (getVideRudiStatus()) {
        // Here a token is only looked for and the coins stay as they are, so the stake comes out
        // as 0.
        if (isVideRudiTokenAvailable()) return true;
        out_of_spins();
    } else {
        if (user.addCoins(-_bets.getCurTotalBet(), 1)) {
            user.refreshHeaderCoins();
            return true;
        }
        out_of_coins();
        _theme->refreshNotEnoughMoney();
    }
    releaseRefusedSpin();
    return false;
}

// Undoes what toSpin and spin raised before the payment. Without it spin_processing would stay set
// and the next press would be turned away.
void ThemeControl::releaseRefusedSpin() {
    spin_processing = false;
    User::getInstance().is_Spining = false;
    changeSpinOrFeatureState(false);
}

void ThemeControl::cleanStatusWithSpin() {
    ++_turn;  // what the last result still does no longer counts
    // A delay still running from the last result would call handleResult in the middle of the new
    // spin.
    stopControlDelay();
    // The empty cacheSpinRet also tells stopWhenPopupsAreDone that there is nothing to stop for
    // until a new reply is in.
    cacheSpinRet = rets = {};
    lockTime.reset();
    _board.cleanStatusWithSpin();
    _theme->playGame = false;
    _theme->clearAnimate();
    _theme->cleanStatus();
}

/// Once a visit, and only when several spins in a row started from a balance that the server does not know.
void ThemeControl::checkCoinDrift() {
    const User& user = User::getInstance();
    const double drift = user.serverCoins - user.coins;
    // A drift of exactly 100000 still passes, and one spin within the limit starts the count from
    // 0 again. In debug mode the tip is shown and the count does not rise.
    if (!_needRecord || !user.serverCoins || std::abs(drift) <= kDrift) {
        _errorCount = 0;
    } else if (state().appDebugMode) {
        libDebug::showDifferTip("COIN C: " + COIN_PARSER(user.coins) + "   S: " + COIN_PARSER(user.serverCoins),
                                COIN_PARSER(-drift));
    } else if (++_errorCount > kDriftedSpins) {
        // Reached at the sixth drifted spin in a row, as the count must exceed 5. Clearing the
        // flag makes this the only report.
        _needRecord = false;
        send_codeInfo(
            Splunk_Type::CoinError,
            Value::map(
                {{"serverC", user.serverCoins}, {"localC", user.coins}, {"themeid", getThemeId()}, {"event_type", 3}}));
    }
}

// ---- The request ----

void ThemeControl::requestSpin() {
    User& user = User::getInstance();
    ++spinCount;
    if (user.level == 1)
        send_codeInfo(Splunk_Type::Guide,
                      Value::map({{"bid", BID::first_spin}, {"tid", getThemeId()}, {"spin_count", spinCount}}));
    if (_footer) _footer->showSpinNodeClickSpine(false);
    UserGuideControl::getInstance().setUserGuideSpinClick();

    // client_coins is read after the payment, so it is the balance with the bet already taken off.
    // The slot may still change the request before it is sent.
    Value request = Value::map({{"bet", _bets.getCurBet()},
                                {"lines", _bets.getCurTotalBetMul()},
                                {"free_spins", _freeGames.left()},
                                {"spin_count", user.getSpinCount()},
                                {"autoSpin", _spinButton.isAutoSpin() ? 1 : 0},
                                {"turbo", _footer && _footer->getTurboStatus() ? 1 : 0},
                                {"client_coins", user.coins}});
    _theme->dealSpinSendData(request);
    voidReplies(BATCH_SPIN);
    potp().send(BATCH_SPIN, std::move(request), true);
    spinRequestTime = app().clock().monotonic();

    if (!std::exchange(state().hasSpun, true))
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"current", "send_spin"}, {"is_launch", 1}}));
    // Raised only after the request is built, so the spin_count sent there does not include this
    // spin.
    user.increaseSpinCount();
    if (!_freeGames.isInFG()) _bets.saveCurBet();
    _theme->startCalculateRequestTime(true);
}

// ---- The reply ----

void ThemeControl::dealRequestSpinResult(const Value& reply) {
    // Stopped before the faults are looked at, so that a refused spin ends the timing too.
    _theme->startCalculateRequestTime(false);
    if (reply.has("payout_bet_info")) _bets.setPayoutInfoData(reply["payout_bet_info"]);
    if (const std::string_view fault = faultOf(reply); !fault.empty()) return failSpin(fault);

    User& user = User::getInstance();
    const Value result = withShortLists(reply["list"][0], kLongestList);
    if (result.has("merge_coins")) user.takeCoins(result["merge_coins"].asNumber(user.coins));
    // checkCoinDrift compares this with our own balance before the next paid spin. A reply without
    // coins leaves the old number.
    user.serverCoins = result["coins"].asNumber(user.serverCoins);
    // SpinCount rises only with accepted replies, while spinCount rises with each request. The
    // test for exactly 3 tells the slot once.
    if (++SpinCount == 3) tellSlotPlayed(themeRow(getThemeId()));
    RecordControl::getInstance().onBatchSpin(result);
    _board.strips().setResult(result, _theme->isTurbo);

    // Must be set before stopWhenPopupsAreDone, which gives up on an empty record.
    cacheSpinRet = result;
    if (_header && !_freeGames.isInFG()) _header->showPigSavingPotAnimation();
    stopWhenPopupsAreDone();
}

/// The server has not taken the spin: he gets his bet back, and nothing of the reply counts.
void ThemeControl::failSpin(std::string_view why) {
    User& user = User::getInstance();
    user.addCoins(_stake);
    popups().setThemeSpin(false);
    releaseRefusedSpin();
    // The bet and the flags are put right before this return, so they are restored even when there
    // is no header to leave through.
    if (!_header) return;
    libDebug::reportClientError(
        REPORT_CLIENT_ERROR::SPIN_ERROR,
        Value::map(
            {{"msg", why}, {"serverCoins", user.serverCoins}, {"clientCoins", user.coins}, {"tid", getThemeId()}}));
    _header->toLobbyScene();
}

void ThemeControl::stopWhenPopupsAreDone() {
    if (!cacheSpinRet || !getThemeId()) return;  // he has left meanwhile
    // Asks again later for as long as a popup is at work. The check above ends the repeating once
    // the record is emptied or the player has left.
    if (popups().isPopupProcessing())
        return timers().addCallFunc(
            "popups before the stop", 1, [this] { stopWhenPopupsAreDone(); }, this);
    _theme->stopControl(cacheSpinRet, {this,
                                       [this] {
                                           // Not inside the slot's own call: it may still be at work on its reels.
                                           steps(this, "stop of the reels").wait(0).then([this] { normalStop(); });
                                       },
                                       "stop of the reels"});
}

}
