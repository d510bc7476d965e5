#pragma once
// The bets of a slot, each the coins that one spin costs: those to choose from, the chosen one, and the one at which a
// feature plays, whatever is chosen meanwhile.

#include "engine/base/Handle.h"

#include <optional>
#include <vector>

namespace ravo {

class ThemeControl;

class BetControl {
public:
    explicit BetControl(ThemeControl& themeControl);
    void initBetControl() { refreshBetList(); }
    /// Takes the controller's `nowBetList` and `defaultBet`, if the player's level has changed since the last time.
    void refreshBetList();
    void refreshCurBet();  ///< tells everybody the bet that counts

    const std::vector<double>& getBetList() const { return _list; }
    double getCurBet() const { return _pointBet.value_or(_bet); }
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

    void setPointBet(double bet);
    void removePointBet();

private:
    std::optional<double> payoutBet() const;
    void choose(double bet);  ///< and tells the slot
    void setCurBetSound() const;

    ThemeControl& _control;  // whose part this is
    int _saveLv = 0, _index = 1;
    std::vector<double> _list;
    double _bet = 0;
    std::optional<double> _pointBet;
};

}
