#include "src/Hosts/Theme/BetControl.h"

#include "src/Common/Music.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"

#include <fmt/format.h>
#include <algorithm>
#include <cmath>

namespace ravo {

BetControl::BetControl(ThemeControl& themeControl) : _control(themeControl) {}

void BetControl::refreshBetList() {
    const int level = User::getInstance().level;
    if (level == _saveLv) return;
    _saveLv = level;
    _list = _control.nowBetList;
    _bet = _control.defaultBet;
    _index = 1;
    const auto distance = [wanted = _bet](double bet) { return std::abs(bet - wanted); };
    if (const auto nearest = std::ranges::min_element(_list, {}, distance); nearest != _list.end()) {
        _bet = *nearest;
        _index += static_cast<int>(nearest - _list.begin());
    }
    refreshCurBet();
}

void BetControl::refreshCurBet() { _control.adjustThemeBet(getCurBet(), _pointBet.has_value()); }

std::optional<double> BetControl::getMaxBet() const {
    return _list.empty() ? std::nullopt : std::optional(_list.back());
}

std::optional<double> BetControl::getMinBet() const {
    return _list.empty() ? std::nullopt : std::optional(_list.front());
}

void BetControl::setCurBet(double bet) {
    if (bet == _bet) return;
    _bet = bet;
    const auto entry = std::ranges::find(_list, bet);
    _index = entry == _list.end() ? 1 : static_cast<int>(entry - _list.begin()) + 1;
    setCurBetSound();
    refreshCurBet();
}

void BetControl::choose(double bet) {
    setCurBet(bet);
    _control._theme->changeBet(bet);
}

// A bet that is not on the list goes to its neighbour there, and never round.
void BetControl::changeToUpBet() {
    if (const auto above = std::ranges::upper_bound(_list, _bet); above != _list.end())
        choose(*above);
    else if (getMaxBet() == _bet)
        choose(_list.front());
}

void BetControl::changeToDownBet() {
    if (const auto here = std::ranges::lower_bound(_list, _bet); here != _list.begin())
        choose(*std::prev(here));
    else if (getMinBet() == _bet)
        choose(_list.back());
}

void BetControl::setMaxBet() {
    if (!_list.empty() && _bet != _list.back()) choose(_list.back());
}

void BetControl::setMinBet() {
    if (!_list.empty()) setCurBet(_list.front());
}

bool BetControl::checkIsMaxBet() const { return _bet >= getMaxBet().value_or(_bet); }
bool BetControl::checkIsMinBet() const { return _bet <= getMinBet().value_or(_bet); }

std::optional<double> BetControl::payoutBet() const {
    const int64_t index = _control.getPayoutInfoData()["payout_bet_idx"].asInt();
    return index >= 0 && index < std::ssize(_list) ? std::optional(_list[index]) : std::nullopt;
}

void BetControl::setPayoutBet() {
    if (!User::getInstance().isPayoutTest(_control.getThemeId())) return;
    if (const auto bet = payoutBet(); bet && _bet < *bet) choose(*bet);
}

bool BetControl::checkIsPayoutBet() const {
    if (!User::getInstance().isPayoutTest(_control.getThemeId())) return checkIsMaxBet();
    const auto bet = payoutBet();
    return bet && _bet >= *bet;
}

void BetControl::setPointBet(double bet) {
    _pointBet = bet;
    refreshCurBet();
}

void BetControl::removePointBet() {
    _pointBet.reset();
    refreshBetList();
    refreshCurBet();
}

// Each place on the list has a sound of its own, the higher the bet the higher the sound.
void BetControl::setCurBetSound() const {
    const auto above = std::ranges::upper_bound(_list, _bet);
    const bool onScale = _bet <= getMaxBet().value_or(_bet) && above != _list.begin();
    const auto place = onScale ? above - _list.begin() : 1;
    if (place == std::ssize(_list)) playMusic("bet/global_max_bet");
    playMusic(fmt::format("bet{}", std::min<ptrdiff_t>(place, 25)), "sounds/bet/");
}

}
