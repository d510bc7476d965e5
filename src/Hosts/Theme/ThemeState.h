#pragma once
// What a slot's controller remembers. Coins are whole numbers in doubles, like everywhere in the client.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/Theme.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

enum class Stage { BaseGame, FreeGame, BonusGame, PickGame, WheelGame };

struct ThemeState {
    // --- The visit
    int spinCounter = 0;  ///< spins started; an automatic one that finds another number is stale
    int SpinCount = 0;    ///< spin replies received
    int spinCount = 0;    ///< spin requests sent
    double allrevenue = 0, allcost = 0;
    bool finishTryingEnter = false;  ///< the entry was announced
    Value enterThemeData;            ///< the last enter-theme reply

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
    Value specials;                         ///< the slot's own record of special symbols
    Value winWays;
    std::vector<WinLine> winLines;
    std::optional<double> lockTime;  ///< engine clock before which the steps don't begin
    bool specialSpeed = false, haveSpeedSmybol = false;
    bool isLevelUp = false;  ///< until the next spin outside a free game ends

    // --- Wins of the current bet, with all that it triggered
    Stage stageName = Stage::BaseGame;
    double totalWin = 0;
    double creditedWin = 0;  ///< of totalWin: what the player has been given

    // --- Free games
    std::optional<double> freewin;  ///< there while they run
    std::optional<int> freespin;    ///< left
    int sumFreeSpinCnt = 0;         ///< awarded, with those that came later
    int free_spins_cache_cnt = 0;   ///< made
    bool isFirstFreeGame = false;   ///< the first one is due
    bool isFreeCollect = false;     ///< from the last one until its win has rolled up
    std::vector<Symbols> freeItem;  ///< the base board, and what belongs to it
    Value freeRet, freeSpeical, bonusRet;

    // --- Auto spin
    bool autoSpin = false, autoSpinFast = false, autoSpinClickFastStop = false;
    std::optional<int> autoSpinCount;  ///< none: without end
    bool outOfCoinsShowing = false, outOfSpinsShowing = false;

    // --- Bets
    double defaultBet = 0, saveBet = 0;
    std::vector<double> nowBetList;
    double payline = 0, featureMul = 0;
    Value payoutBetInfo;

    // --- Left unfinished on the last visit; a key that is there waits for its turn
    Value enterThemeDealList, enterThemeCopyDealList;
    Value collectAdFinish;  ///< "finish_ad" of free games that wait to be collected

    // --- Others
    std::deque<int> unlockQueue;  ///< slots whose unlocking is still to be told
    Value levelupDialog;
    bool needShowRateUs = false;
    std::optional<int> popRateUsType;
    bool isAdFeature = false;  ///< the running game was brought by a video
    Value jackpot_target;      ///< for the dialog of the jackpots' bets; the slot sets it
    Value hideGameRuleList;    ///< set by the slot or by gold spins
};

}
