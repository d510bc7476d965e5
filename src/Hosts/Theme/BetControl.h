#pragma once
// The bets of a slot, each the coins that one spin costs: those to choose from, the chosen one, and the one at which a
// feature plays, whatever is chosen meanwhile.
//
//   slot.bets().getCurBet();

#include "engine/base/Handle.h"
#include "engine/base/Value.h"

#include <optional>
#include <string_view>
#include <vector>

namespace ravo {

class HeaderWidget;
class Theme;
class ThemeFooter;

class BetControl {
public:
    BetControl(const Handle<Theme>& theme, const Handle<ThemeFooter>& footer, const Handle<HeaderWidget>& header)
        : _theme(theme), _footer(footer), _header(header) {}

    // --- What the server offers
    void initBetControl(const Value& reply);  ///< of "enter_theme"; the bet that the player has saved is chosen
    void reachLevel(const Value& level);      ///< an entry of "levelup"; its bets count from the next refreshBetList
    void setNextBets(std::vector<double> list, double defaultBet);
    void refreshBetList();  ///< takes them, if the player's level has changed since the last time
    void refreshCurBet();   ///< tells everybody the bet that counts

    // --- The bet that counts
    double getCurBet() const { return _pointBet.value_or(_bet); }
    double getCurTotalBet() const { return getCurBet(); }
    double getCurTotalBetMul() const { return _payline + _featureMul; }
    double getBaseBet() const;
    void saveCurBet();  ///< for the next visit

    // --- The choice
    const std::vector<double>& getBetList() const { return _list; }
    int getCurBetIndex() const { return _index; }  ///< of the chosen one, from 1
    std::optional<double> getMaxBet() const;
    std::optional<double> getMinBet() const;
    void setCurBet(double bet);  ///< need not be on the list
    void changeToUpBet();        ///< round the list
    void changeToDownBet();
    void setMaxBet();
    void setMinBet();
    void setPayoutBet();
    bool checkIsMaxBet() const;
    bool checkIsMinBet() const;
    bool checkIsSingleBet() const { return _list.size() <= 1; }
    bool checkIsPayoutBet() const;
    void setPayoutInfoData(Value record);

    // --- While a feature plays
    void setPointBet(double bet);
    void removePointBet();
    void setInFreeGame(bool on) { _inFreeGame = on; }  ///< the footer shows it

private:
    bool mayChange(std::string_view button) const;
    std::optional<double> payoutBet() const;
    void choose(double bet);  ///< and tells the slot
    void adjustThemeBet(double bet, bool isPointBet);
    void setCurBetSound() const;

    const Handle<Theme>& _theme;
    const Handle<ThemeFooter>& _footer;
    const Handle<HeaderWidget>& _header;

    bool _isOpen = false;  ///< the server has told the bets
    std::vector<double> _nextList;
    double _nextDefault = 0;
    double _saveBet = 0;
    double _payline = 0, _featureMul = 0;
    Value _payoutInfo;

    int _saveLv = 0, _index = 1;
    std::vector<double> _list;
    double _bet = 0;
    std::optional<double> _pointBet;
    bool _inFreeGame = false;
};

}
