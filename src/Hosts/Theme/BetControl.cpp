/*
 * Keeps the bets of a slot and passes each change on to the footer, the slot, the header and the
 * event listeners. The server's offer first waits in _nextList and _nextDefault; refreshBetList
 * moves it into _list and _bet once the player's level differs from the one last seen. Choices go
 * through setCurBet, and everything that changes the bet ends in refreshCurBet, which announces
 * getCurBet: the point bet while one is set, else the chosen one. The searches rely on the list
 * being in ascending order.
 */
#include "src/Hosts/Theme/BetControl.h"

#include "engine/App.h"
#include "engine/storage/Settings.h"
#include "src/Common/HeaderWidget.h"
#include "src/Common/Music.h"
#include "src/Common/Reports.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Theme/Theme.h"
#include "src/Hosts/Theme/ThemeFooter.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <fmt/format.h>
#include <algorithm>
#include <cmath>

namespace ravo {

// ---- What the server offers ----

void BetControl::initBetControl(const Value& reply) {
    _saveBet = app().settings().real("default_bet");
    // A saved bet counts only if the player can pay for it: with 500 saved and 300 coins, the
    // server's default is taken instead.
    const bool canGoOn = _saveBet > 0 && _saveBet <= User::getInstance().coins;
    setNextBets(amounts(reply["bet_per_line"]), canGoOn ? _saveBet : reply["default_bet"].asNumber());
    _payline = reply["max_lines"].asNumber();
    _featureMul = reply["feature_bet_mul"].asNumber();
    _isOpen = true;
    // Forgetting the level makes refreshBetList take the new list although the player's level may
    // be unchanged since the last slot. _isOpen has to be set before that call too, or it returns
    // at once.
    _saveLv = 0;
    _pointBet.reset();
    refreshBetList();
}

void BetControl::reachLevel(const Value& level) {
    _nextDefault = amount(level["default_bet"], _nextDefault);
    if (level["bet_per_line"].empty()) return;
    _nextList = amounts(level["bet_per_line"]);
    // Picks the first new bet that is not below the current one: at 300 with 100, 200 and 400 on
    // offer, it is 400. If all are lower, the default set above stays.
    const auto next = std::ranges::find_if(_nextList, [this](double bet) { return bet >= getCurBet(); });
    if (next != _nextList.end()) _nextDefault = *next;
}

void BetControl::setNextBets(std::vector<double> list, double defaultBet) {
    _nextList = std::move(list);
    _nextDefault = defaultBet;
}

void BetControl::refreshBetList() {
    const int level = User::getInstance().level;
    if (!_isOpen || level == _saveLv) return;
    _saveLv = level;
    _list = _nextList;
    _bet = _nextDefault;
    _index = 1;
    // The wanted bet need not be on the list, so the nearest entry is taken: 250 among 100, 200
    // and 400 becomes 200, with index 2. On a tie the first, lower one wins. An empty list keeps
    // the wanted bet and index 1.
    const auto distance = [wanted = _bet](double bet) { return std::abs(bet - wanted); };
    if (const auto nearest = std::ranges::min_element(_list, {}, distance); nearest != _list.end()) {
        _bet = *nearest;
        _index += static_cast<int>(nearest - _list.begin());
    }
    refreshCurBet();
}

void BetControl::refreshCurBet() {
    if (_isOpen) adjustThemeBet(getCurBet(), _pointBet.has_value());
}

void BetControl::adjustThemeBet(double bet, bool isPointBet) {
    if (!isPointBet) {
        // What the bet allows comes first: it holds again when free games and auto spin are over.
        const bool isMax = checkIsPayoutBet();
        _footer->setMaxBetState(isMax);
        _footer->setMaxBetBtnEnable(!isMax);
        _footer->setSubAndAddBetBtnEnable(true);
        if (_footer->checkInFreeSpin() || _footer->checkInAutoSpin()) {
            _footer->setMaxBetBtnEnable(false, true);
            _footer->setSubAndAddBetBtnEnable(false, true);
        }
    } else {
        _footer->setMaxBetState(false);  // free games at a bet of their own
    }
    _theme->updateJackpotByBet(bet);
    _footer->setBetInfo(bet, getCurTotalBetMul(), _inFreeGame);
    systems().updateBet(bet, getBaseBet());
    if (_header) _header->loseCoinsReminder(bet);
    ActivityCenterControl::getInstance().setThemeFooterFlag(false);
    _theme->dealAboutBetChange(bet, isPointBet);
    EventCenter::getInstance().pushEvent(
        EVENTNAMES::THEME::CHANGE_BET,
        Value::map({{"bet", bet}, {"isPointBet", isPointBet}, {"base_bet", getBaseBet()}}));
}

double BetControl::getBaseBet() const { return _theme ? _theme->baseBet : 0; }

void BetControl::saveCurBet() {
    // The settings are written only when the bet differs from the one last loaded or saved.
    if (getCurBet() == _saveBet) return;
    _saveBet = getCurBet();
    app().settings().setReal("default_bet", _saveBet);
}

// ---- The choice ----

std::optional<double> BetControl::getMaxBet() const {
    return _list.empty() ? std::nullopt : std::optional(_list.back());
}

std::optional<double> BetControl::getMinBet() const {
    return _list.empty() ? std::nullopt : std::optional(_list.front());
}

void BetControl::setCurBet(double bet) {
    if (!_isOpen || bet == _bet) return;
    _bet = bet;
    const auto entry = std::ranges::find(_list, bet);
    // The index counts from 1, and a bet that is not on the list also gets 1, so the index alone
    // does not prove a match.
    _index = entry == _list.end() ? 1 : static_cast<int>(entry - _list.begin()) + 1;
    setCurBetSound();
    refreshCurBet();
}

// The slot's changeBet comes after setCurBet has announced the new bet. setMinBet calls setCurBet
// directly and so leaves changeBet out.
void BetControl::choose(double bet) {
    setCurBet(bet);
    _theme->changeBet(bet);
}

/// The buttons show only once there are bets.
bool BetControl::mayChange(std::string_view button) const {
    if (!_isOpen)
        libDebug::reportClientError(REPORT_CLIENT_ERROR::THEME_ERROR,
                                    Value::map({{"msg", fmt::format("{} betControl is nil", button)}}));
    return _isOpen;
}

// A bet that is not on the list goes to its neighbour there, and never round.
void BetControl::changeToUpBet() {
    if (!mayChange("changeToUpBet")) return;
    // With 100, 200 and 400, a bet of 250 goes up to 400, 400 goes round to 100, and 500 stays. On
    // an empty list getMaxBet holds nothing and equals no bet, so front() is not reached.
    if (const auto above = std::ranges::upper_bound(_list, _bet); above != _list.end())
        choose(*above);
    else if (getMaxBet() == _bet)
        choose(_list.front());
}

void BetControl::changeToDownBet() {
    if (!mayChange("changeToDownBet")) return;
    // The mirror of the way up: 250 goes down to 200, 100 goes round to 400, and 50 stays.
    if (const auto here = std::ranges::lower_bound(_list, _bet); here != _list.begin())
        choose(*std::prev(here));
    else if (getMinBet() == _bet)
        choose(_list.back());
}

void BetControl::setMaxBet() {
    if (mayChange("setMaxBet") && !_list.empty() && _bet != _list.back()) choose(_list.back());
}

void BetControl::setMinBet() {
    if (!_list.empty()) setCurBet(_list.front());
}

// With an empty list the bet is compared with itself, so an open control is at its maximum and
// minimum at once.
bool BetControl::checkIsMaxBet() const { return _isOpen && _bet >= getMaxBet().value_or(_bet); }
bool BetControl::checkIsMinBet() const { return _isOpen && _bet <= getMinBet().value_or(_bet); }

std::optional<double> BetControl::payoutBet() const {
    // This index counts from 0, unlike _index; one outside the list means that there is no payout
    // bet.
    const int64_t index = _payoutInfo["payout_bet_idx"].asInt();
    return index >= 0 && index < std::ssize(_list) ? std::optional(_list[index]) : std::nullopt;
}

void BetControl::setPayoutBet() {
    if (!User::getInstance().isPayoutTest(_theme ? _theme->themeid : 0)) return;
    // Only ever raises the bet; a player already at or above the payout bet keeps the choice.
    if (const auto bet = payoutBet(); bet && _bet < *bet) choose(*bet);
}

bool BetControl::checkIsPayoutBet() const {
    if (!User::getInstance().isPayoutTest(_theme ? _theme->themeid : 0)) return checkIsMaxBet();
    const auto bet = payoutBet();
    return bet && _bet >= *bet;
}

void BetControl::setPayoutInfoData(Value record) {
    _payoutInfo = std::move(record);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::REFRESH_PAYOUT);
}

// ---- While a feature plays ----

void BetControl::setPointBet(double bet) {
    if (!_isOpen) return;
    _pointBet = bet;
    refreshCurBet();
}

void BetControl::removePointBet() {
    _pointBet.reset();
    refreshBetList();
    // Needed even after refreshBetList, which returns early when the level is unchanged; without
    // it the others would still show the point bet.
    refreshCurBet();
}

// Each place on the list has a sound of its own, the higher the bet the higher the sound.
void BetControl::setCurBetSound() const {
    const auto above = std::ranges::upper_bound(_list, _bet);
    const bool onScale = _bet <= getMaxBet().value_or(_bet) && above != _list.begin();
    // The place is the number of bets not above the chosen one: 250 among 100, 200 and 400 plays
    // bet2. A bet below or above the whole list plays bet1, and places after the 25th share bet25.
    const auto place = onScale ? above - _list.begin() : 1;
    if (place == std::ssize(_list)) playMusic("bet/global_max_bet");
    playMusic(fmt::format("bet{}", std::min<ptrdiff_t>(place, 25)), "sounds/bet/");
}

}
