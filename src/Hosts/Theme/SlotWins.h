#pragma once
// A win: the reels show it, the meter rolls up, and the player gets it once nothing more can follow.
//
//   slot.wins().startRollup(coins, std::move(next));

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

#include <optional>

namespace ravo {

class SlotWins : public SlotPart {
public:
    using SlotPart::SlotPart;

    // --- Any win
    enum class RollUp { Normal, Auto };
    /// Books it, rolls the meter, and gives it to the player when nothing more can follow.
    void startRollup(double winCoins, Once<> next, std::optional<double> bet = {}, RollUp speed = RollUp::Normal);
    void setWinCoins_noHandle(double winCoins);  ///< books it only
    void addCoinsToHeader();                     ///< gives him what is due of the bet, when nothing more can follow
    void updateFooterCoin();                     ///< the meter shows all that the bet has won

    // --- Steps of a result
    void play_n_of_a_kind(Value& result, Once<> next);
    void play_win_effect(Value& result, Once<> next);
    void setWinCoins(Value& result, Once<> next);         ///< of the reels
    void setFeatureWinCoins(Value& result, Once<> next);  ///< of what they brought
    void handle_SpecialWin(Value& result, Once<> next);   ///< for slots that have one

private:
    void rollUpAfter(double seconds, double winCoins, Once<> next);
};

}
