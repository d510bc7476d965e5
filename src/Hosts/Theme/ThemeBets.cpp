/*
 * Answers questions about the bet through the bet control and spreads a changed bet over the slot.
 * While there is no bet control, the getters give a neutral answer (0, an empty list, no value or
 * false) and the plain setters do nothing, so callers need no check of their own. adjustThemeBet
 * stores no bet: it takes one and brings the buttons, jackpots, header and listeners in line with
 * it.
 */
#include "src/Common/Reports.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Theme/ThemeControl.h"

#include <fmt/format.h>

namespace ravo {

double ThemeControl::getCurBet() const { return _bets ? _bets->getCurBet() : 0; }
// A 0 also comes back without a bet control, so the index alone does not prove that a bet is
// chosen.
int ThemeControl::getCurBetIndex() const { return _bets ? _bets->getCurBetIndex() : 0; }
std::vector<double> ThemeControl::getBetList() const { return _bets ? _bets->getBetList() : std::vector<double>(); }
std::optional<double> ThemeControl::getMaxBet() const { return _bets ? _bets->getMaxBet() : std::nullopt; }
std::optional<double> ThemeControl::getMinBet() const { return _bets ? _bets->getMinBet() : std::nullopt; }
bool ThemeControl::checkIsMaxBet() const { return _bets && _bets->checkIsMaxBet(); }
bool ThemeControl::checkIsMinBet() const { return _bets && _bets->checkIsMinBet(); }
bool ThemeControl::checkIsSingleBet() const { return _bets && _bets->checkIsSingleBet(); }
bool ThemeControl::checkIsPayoutBet() const { return _bets && _bets->checkIsPayoutBet(); }

void ThemeControl::setCurBet(double bet) {
    if (_bets) _bets->setCurBet(bet);
}

void ThemeControl::changeToPayoutBet() {
    if (_bets) _bets->setPayoutBet();
}

void ThemeControl::setPointBet(double bet) {
    if (_bets) _bets->setPointBet(bet);
}

void ThemeControl::removePointBet() {
    if (_bets) _bets->removePointBet();
}

// The buttons show only once there are bets.
static void reportNoBets(std::string_view button) {
    libDebug::reportClientError(REPORT_CLIENT_ERROR::THEME_ERROR,
                                Value::map({{"msg", fmt::format("{} betControl is nil", button)}}));
}

// Unlike setCurBet, a press that finds no bet control is reported instead of being dropped
// silently.
void ThemeControl::changeToUpBet() { _bets ? _bets->changeToUpBet() : reportNoBets("changeToUpBet"); }
void ThemeControl::changeToDownBet() { _bets ? _bets->changeToDownBet() : reportNoBets("changeToDownBet"); }
void ThemeControl::changeToMaxBet() { _bets ? _bets->setMaxBet() : reportNoBets("setMaxBet"); }

// Needs the slot and the footer; only the header may be missing. A point bet skips the button
// block and leaves the buttons as they were. The event goes last, so its listeners find footer,
// header and slot already on the new bet.
void ThemeControl::adjustThemeBet(double bet, bool isPointBet) {
    if (!isPointBet) {
        // What the bet allows comes first: it holds again when free games and auto spin are over.
        const bool isMax = checkIsPayoutBet();
        // The payout bet decides here, not checkIsMaxBet: at the payout bet the max button is
        // marked and disabled.
        _footer->setMaxBetState(isMax);
        _footer->setMaxBetBtnEnable(!isMax);
        _footer->setSubAndAddBetBtnEnable(true);
        if (_footer->checkInFreeSpin() || _footer->checkInAutoSpin()) {
            // Second calls with `busy` set lay the temporary lock over the state just given. Below
            // the payout bet in auto spin, the max button gets (true) and then (false, true).
            _footer->setMaxBetBtnEnable(false, true);
            _footer->setSubAndAddBetBtnEnable(false, true);
        }
    }
    _theme->updateJackpotByBet(bet);
    _footer->setBetInfo(bet, getCurTotalBetMul(), freespin.has_value());
    systems().updateBet(bet, getBaseBet());
    if (_header) _header->loseCoinsReminder(bet);
    setThemeFooterFlag(false);
    _theme->dealAboutBetChange(bet, isPointBet);
    EventCenter::getInstance().pushEvent(
        EVENTNAMES::THEME::CHANGE_BET,
        Value::map({{"bet", bet}, {"isPointBet", isPointBet}, {"base_bet", getBaseBet()}}));
}

double ThemeControl::getBaseBet() const { return _theme ? _theme->baseBet : 0; }

void ThemeControl::setPayoutInfoData(Value record) {
    // Stored before the event, so a listener that reads payoutBetInfo gets the new record.
    payoutBetInfo = std::move(record);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::REFRESH_PAYOUT);
}

void ThemeControl::setThemeFooterFlag(bool on) {
    // Only switching on hides the tip; switching off does not bring it back.
    if (on) hideLoungePointsTip();
    ActivityCenterControl::getInstance().setThemeFooterFlag(on);
}

void ThemeControl::hideLoungePointsTip() {
    if (_footer) _footer->hideLoungePointsTip();
}

}
