#pragma once
// A spin brings experience, and sometimes a level: its bets, its coins, its slots, and the show that tells of them.

#include "engine/base/Once.h"
#include "src/Hosts/Theme/BetControl.h"
#include "src/Hosts/Theme/SlotPart.h"

#include <deque>

namespace ravo {

class SlotLevelUp : public SlotPart {
public:
    SlotLevelUp(ThemeControl& slot, BetControl& bets) : SlotPart(slot), _bets(bets) {}

    // --- At the stop: what counts from now on. Both leave the steps that show it in the result.
    void refreshExp(Value& result);
    void handleUnlockData(Value& result);

    // --- Steps: what the player sees of it
    void save_level_up(Value& result, Once<> next);
    void vip_level_up(Value& result, Once<> next);
    void theme_unlock(Value& result, Once<> next);

    void playLevelUp(const Value& levels, Once<int> onEnd);
    void playVipLevelUp(const Value& levels, Once<> next);
    void checkDownNextThemeRes(const Value& levels);
    double spinExpLimit(double totalBet) const;
    bool takeLevelUp() { return std::exchange(_isLevelUp, false); }  ///< true once after a level-up was shown

private:
    void reachLevels(Value& result, const Value& levels);
    void tellUnlocked();

    BetControl& _bets;
    std::deque<int> _unlockQueue;  ///< slots whose unlocking is still to be told
    Value _levelupDialog;
    bool _isLevelUp = false;
};

}
