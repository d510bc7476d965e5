#pragma once
// What a slot's controller remembers. Coins are whole numbers in doubles, like everywhere in the client.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotRound.h"

#include <optional>

namespace ravo {

struct ThemeState : SlotRound {
    // --- The visit
    int spinCounter = 0;  ///< spins started; an automatic one that finds another number is stale
    int SpinCount = 0;    ///< spin replies received
    int spinCount = 0;    ///< spin requests sent
    double allrevenue = 0, allcost = 0;
    Value enterThemeData;  ///< the last enter-theme reply

    // --- One spin
    bool spin_processing = false;  ///< under way, and not fully handled
    bool spinning = false;         ///< the reels turn
    bool isProcessing = false;     ///< the steps of the result run
    bool spinOrFeatureState = false;
    bool isRespin = false;
    double preSpinCoins = 0;
    std::optional<double> spinRequestTime;  ///< engine clock
    Value cacheSpinRet;                     ///< the reply's result, as it came
    Value rets;                             ///< the result in work: each step takes its key off
    std::optional<double> lockTime;         ///< engine clock before which the steps don't begin

    // --- Auto spin
    bool autoSpin = false, autoSpinFast = false, autoSpinClickFastStop = false;
    std::optional<int> autoSpinCount;  ///< none: without end
    bool outOfCoinsShowing = false, outOfSpinsShowing = false;

    // --- Left unfinished on the last visit; a key that is there waits for its turn
    Value enterThemeDealList, enterThemeCopyDealList;
    Value collectAdFinish;  ///< "finish_ad" of free games that wait to be collected

    // --- Others
    bool needShowRateUs = false;
    std::optional<int> popRateUsType;
    Value jackpot_target;    ///< for the dialog of the jackpots' bets; the slot sets it
    Value hideGameRuleList;  ///< set by the slot or by gold spins
};

}
