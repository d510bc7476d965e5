/*
 * Takes a spin from the wish to start one to the reels that know where to stop. toSpin lets one
 * spin in at a time, spin has it paid for and starts the reels, and requestSpin asks the server.
 * The reply comes back through onBatchSpin and either stops the reels on its result or goes to
 * failSpin, which returns the bet. The coins leave the local balance before the server is asked,
 * so _stake keeps what the spin has cost. _isProcessing stays up from toSpin until SlotSpinEnd
 * calls release, or until the spin is refused or given up.
 */
#include "src/Hosts/Theme/SlotSpin.h"

#include "src/Absent/LevelUpPartyController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/DebugTips.h"
#include "src/Common/Fonts.h"
#include "src/Common/PageIds.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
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

constexpr size_t kLongestList = 200;
constexpr double kDrift = 100'000;  // between our balance and the server's
constexpr int kDriftedSpins = 5;    // in a row, before it is reported

/// Why there is no result to show; empty when there is one.
std::string_view faultOf(const Value& reply) {
    // This one stands on the reply itself, the other refusals in the first entry of its list.
    if (reply.has("need_enter_theme")) return "need_enter_theme";
    const Value& result = reply["list"][0];
    for (const std::string_view refusal : {"out_of_coins", "Cheating", "cs_error"})
        if (result.has(refusal)) return refusal;
    // Without a named refusal, a first entry that is not a map still fails the spin, so the code
    // after this check can read the result as a map.
    return result.isMap() ? "" : "no_result";
}

/// He has stayed for a few spins: he plays this slot.
void tellSlotPlayed(const ThemeRow& slot) {
    // A slot named "Big Cat" is told as "Slot_Big_Cat". With a high limit that name goes along as
    // a parameter of one common event; otherwise it is the event.
    std::string name = "Slot_" + slot.name;
    std::ranges::replace(name, ' ', '_');
    Attribution& attribution = Attribution::getInstance();
    if (slot.highLimit)
        attribution.callback("highlimit", Value::map({{"theme", name}}));
    else
        attribution.callback(name);
}

}

// Such a slot is played with tokens: a spin there needs one, and takes no coins.
static bool playsGoldSpins() { return VideRudiController::getInstance().isInVideRudiTheme(); }

// On a new visit the third good reply tells again that the slot is played, and one drift report
// may be sent again.
void SlotSpin::beginVisit() {
    _replies = 0;
    _mayReportDrift = true;
    _driftedSpins = 0;
}

// ---- The start ----

void SlotSpin::toSpin(std::string_view status) {
    _slot.spinButton().countAutoSpin();
    // The reels may stand still while their result is being shown, so isSpinning alone would let
    // the next spin in too early.
    if (_slot.reels().isSpinning() || _isProcessing || !_slot.getThemeId()) return;  // 0: he left in this very frame
    // Set before the callback is handed over: a second call that comes before spin has run is
    // turned away.
    _isProcessing = true;
    _slot.round().changeSpinOrFeatureState(true);
    _theme->spinControl({this,
                         [this] {
                             // Counted before the payment, so a spin that is then refused counts
                             // too. SlotSpinEnd compares this number to learn whether a spin has
                             // begun during its pauses.
                             ++_started;
                             spin();
                         },
                         "spin"},
                        status);
}

void SlotSpin::spin() {
    User& user = User::getInstance();
    const double before = user.coins;
    user.is_Spining = true;
    // A free game skips the payment. When payForSpin returns false it has already released the
    // spin, so nothing is left to undo here.
    if (!_slot.freeGames().beginSpin() && !payForSpin()) return;
    // Measured, not taken from the bet: 5000 coins before and 4000 now give 1000, and a free game
    // that takes no coins gives 0. failSpin returns just this.
    _stake = before - user.coins;

    // The reels run before the request goes out, because onBatchSpin drops a reply that they do
    // not await.
    _slot.reels().start();
    popups().setThemeSpin(true);  // until its steps let the popups come
    _slot.rating().onSpin(_slot.freeGames().isInFG());
    cleanStatusWithSpin();
    // Only a spin of the base game begins a new sum. In the other stages the wins add up on what
    // the same bet has won so far.
    if (_slot.round().stage() == Stage::BaseGame) _slot.round().setTotalWin();
    if (!_slot.spinButton().isAutoSpin() && !_slot.freeGames().isInFG())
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

bool SlotSpin::payForSpin() {
    // Must come before the bet is taken, as serverCoins dates from an earlier reply. With
    // 1,000,000 on both sides, a bet of 200,000 taken first would look like a drift of 200,000.
    checkCoinDrift();
    // True stops the spin before anything is paid, and auto spin ends with it, or it would try
    // again.
    if (systems().actionOnSpin(_slot.getThemeId())) {
        _slot.spinButton().enableAuto(false);
        releaseRefusedSpin();
        return false;
    }
    // Sent before the coins are taken: listeners also hear of a spin that then can't be paid.
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::START_SPIN, Value::map({{"themeId", _slot.getThemeId()}}));
    if (removeBetCoins()) return true;
    if (!playsGoldSpins()) _theme->sounds().setDelayToFadeOutLoopMusic();
    return false;
}

bool SlotSpin::removeBetCoins() {
    User& user = User::getInstance();
    if (playsGoldSpins()) {
        // Only asks for a token. The coins stay as they are, so _stake becomes 0.
        if (VideRudiController::getInstance().isTokenAvailable()) return true;
        _slot.spinButton().holdForOffer();
    } else {
        // The result decides: false means that the bet could not be paid, and the offers open.
        if (user.addCoins(-_slot.bets().getCurTotalBet(), 1)) {
            user.refreshHeaderCoins();
            return true;
        }
        out_of_coins();
        _theme->refreshNotEnoughMoney();
    }
    releaseRefusedSpin();
    return false;
}

// The button is held first, so that lifting the finger from this press does not start another
// spin. The stored count rises here, not when SlotSpinEnd opens the same offers through
// showOutOfCoins.
void SlotSpin::out_of_coins() {
    _slot.spinButton().holdForOffer();
    showOutOfCoins();
    libMM::setIntegerForKey("out_of_coins_count", libMM::getIntegerForKey("out_of_coins_count") + 1);
}

void SlotSpin::showOutOfCoins() {
    const BetControl& bets = _slot.bets();
    DialogControl::getInstance().outofcoins(_theme->isPortrait, {.isMinBet = bets.checkIsMinBet(),
                                                                 .minBet = bets.getMinBet(),
                                                                 .isHigh = themeRow(_slot.getThemeId()).highLimit});
}

// Takes back what toSpin and spin have set. The round ends at once here, while after a played spin
// it lasts as long as a feature is left.
void SlotSpin::releaseRefusedSpin() {
    release();
    _slot.round().changeSpinOrFeatureState(false);
}

void SlotSpin::release() { _isProcessing = User::getInstance().is_Spining = false; }

void SlotSpin::reset() {
    _isProcessing = false;
    _slot.reels().reset();
}

void SlotSpin::cleanStatusWithSpin() {
    _slot.result().clear();
    _slot.board().cleanStatusWithSpin();
    _theme->clearAnimate();
    _theme->cleanStatus();
}

/// Once a visit, and only when several spins in a row started from a balance that the server does not know.
void SlotSpin::checkCoinDrift() {
    const User& user = User::getInstance();
    const double drift = user.serverCoins - user.coins;
    // A server balance of 0 counts as not yet known. One spin within the limit, 100,000 included,
    // starts the row anew.
    if (!_mayReportDrift || !user.serverCoins || std::abs(drift) <= kDrift) {
        _driftedSpins = 0;
    } else if (state().appDebugMode) {
        // The tip shows our balance less the server's: 1,050,000 here and 900,000 there give
        // 150,000. Nothing is counted or sent in this mode.
        libDebug::showDifferTip("COIN C: " + COIN_PARSER(user.coins) + "   S: " + COIN_PARSER(user.serverCoins),
                                COIN_PARSER(-drift));
    } else if (++_driftedSpins > kDriftedSpins) {
        // Reached on the sixth drifted spin in a row, as the count must exceed five.
        _mayReportDrift = false;
        send_codeInfo(Splunk_Type::CoinError, Value::map({{"serverC", user.serverCoins},
                                                          {"localC", user.coins},
                                                          {"themeid", _slot.getThemeId()},
                                                          {"event_type", 3}}));
    }
}

// ---- The request ----

void SlotSpin::requestSpin() {
    User& user = User::getInstance();
    ++_requests;
    if (user.level == 1)
        send_codeInfo(Splunk_Type::Guide,
                      Value::map({{"bid", BID::first_spin}, {"tid", _slot.getThemeId()}, {"spin_count", _requests}}));
    if (_footer) _footer->showSpinNodeClickSpine(false);
    UserGuideControl::getInstance().setUserGuideSpinClick();

    // The bet is already paid, so client_coins is the balance without it: 4000 after a bet of 1000
    // from 5000.
    Value request = Value::map({{"bet", _slot.bets().getCurBet()},
                                {"lines", _slot.bets().getCurTotalBetMul()},
                                {"free_spins", _slot.freeGames().left()},
                                {"spin_count", user.getSpinCount()},
                                {"autoSpin", _slot.spinButton().isAutoSpin() ? 1 : 0},
                                {"turbo", _footer && _footer->getTurboStatus() ? 1 : 0},
                                {"client_coins", user.coins}});
    _theme->dealSpinSendData(request);
    _slot.commands().voidReplies(BATCH_SPIN);
    potp().send(BATCH_SPIN, std::move(request), true);

    // The exchange raises the flag and returns its old value, so a spin that finds it raised sends
    // nothing.
    if (!std::exchange(state().hasSpun, true))
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"current", "send_spin"}, {"is_launch", 1}}));
    // Raised after the request was built: spin_count in it does not include this spin.
    user.increaseSpinCount();
    if (!_slot.freeGames().isInFG()) _slot.bets().saveCurBet();
    _theme->startCalculateRequestTime(true);
}

// ---- The reply ----

void SlotSpin::onBatchSpin(const Value& reply) {
    // A reply that comes when the reels no longer wait changes nothing, neither the balance nor
    // the counts.
    if (!_slot.reels().awaitsResult()) return;
    _slot.rating().onSpinReply(reply["list"][0]);
    dealRequestSpinResult(reply);
    LevelUpPartyController::getInstance().onBatchSpin(reply);
}

void SlotSpin::dealRequestSpinResult(const Value& reply) {
    // The clock stops before the reply is judged, so a refusal ends the waiting as well.
    _theme->startCalculateRequestTime(false);
    if (reply.has("payout_bet_info")) _slot.bets().setPayoutInfoData(reply["payout_bet_info"]);
    if (const std::string_view fault = faultOf(reply); !fault.empty()) return failSpin(fault);

    User& user = User::getInstance();
    const Value result = withShortLists(reply["list"][0], kLongestList);
    takeRepliedCoins(result["merge_coins"]);
    // A result without coins leaves the last known balance in place.
    user.serverCoins = result["coins"].asNumber(user.serverCoins);
    // Equal, not at least: the count runs on past three, so this is told once a visit. Failed
    // spins have returned above and do not count.
    if (++_replies == 3) tellSlotPlayed(themeRow(_slot.getThemeId()));
    RecordControl::getInstance().onBatchSpin(result);
    _slot.board().strips().setResult(result, _theme->isTurbo);

    if (_header && !_slot.freeGames().isInFG()) _header->showPigSavingPotAnimation();
    _slot.reels().stopOn(result);
}

/// The server has not taken the spin: he gets his bet back, and nothing of the reply counts.
void SlotSpin::failSpin(std::string_view why) {
    User& user = User::getInstance();
    user.addCoins(_stake);
    // spin has set this, and the steps of a result that would let the popups come again will not
    // run.
    popups().setThemeSpin(false);
    releaseRefusedSpin();
    if (!_header) return;
    // The bet is back by now, so clientCoins is the balance after the refund.
    libDebug::reportClientError(REPORT_CLIENT_ERROR::SPIN_ERROR, Value::map({{"msg", why},
                                                                             {"serverCoins", user.serverCoins},
                                                                             {"clientCoins", user.coins},
                                                                             {"tid", _slot.getThemeId()}}));
    _header->toLobbyScene();
}

void SlotSpin::onEnterBackground() {
    if (_theme) _theme->startCalculateRequestTime(false);
}

void SlotSpin::onEnterForeground() {
    // The reply may have come in the meantime; then there is nothing left to time.
    if (_theme && _slot.reels().awaitsResult()) _theme->startCalculateRequestTime(true);
}

}
