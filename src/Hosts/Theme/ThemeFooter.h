#pragma once
// Bet, spin, win meter and auto play of a slot, as its controller sees them. The view is src/Hosts/Theme/View/Footer.h.

#include "engine/base/Once.h"
#include "engine/scene/Node.h"

#include <optional>
#include <string_view>

namespace ravo {

class ThemeFooter : public Node {
public:
    // --- The phases of a spin
    virtual void onSpinStart() = 0;
    virtual void onFastStop() = 0;
    virtual void onAllReelStop() = 0;
    virtual void onFinishSpin() = 0;
    virtual void onRespinStart() = 0;
    virtual void onRespinFastStop() = 0;
    virtual void onRespinOver() = 0;

    // --- The win meter
    struct Win {
        double coins = 0;
        double start = 0;     ///< where the meter begins; it ends at start + coins
        double totalBet = 0;  ///< against which the win is measured
        bool faster = false;  ///< quick auto spin
    };
    /// Rolls the meter up and presents the win by its size. The end comes once, whatever the player does.
    virtual void setWinCoinsEffect(const Win& win, Once<> onEnd) = 0;
    virtual void setWinCoins(double coins) = 0;                  ///< shows it at once
    virtual void setLabelDescription(std::string_view key) = 0;  ///< "notFS_notWin": the text where no win stands

    // --- Buttons
    virtual void setStopBtn() = 0;  ///< the spin button stops the reels now
    virtual void setSpinButtonState(bool disabled) = 0;
    virtual void enableOtherBtns(bool enable) = 0;       ///< all but spin
    virtual void showSpinNodeClickSpine(bool show) = 0;  ///< "tap here" on the spin button
    virtual void playSpinChargeSpine() = 0;              ///< while it is held
    virtual void hideSpinChargeSpine() = 0;

    // --- Auto play and turbo
    virtual void enableAuto(bool on) = 0;
    virtual void setAutoplayRemaining(std::optional<int> count) = 0;  ///< none: without a number
    virtual void setAutoplayCount(int count) = 0;                     ///< begins a series of so many spins
    virtual bool canToAutoSpin() const = 0;
    /// The choice of how many. It takes the press that opened it: its release starts no spin.
    virtual void displayAutoplayInterface(bool show) = 0;
    virtual bool getTurboStatus() const = 0;
    virtual bool checkInAutoSpin() const = 0;
    virtual bool checkInFreeSpin() const = 0;

    // --- Looks
    virtual void enterFreeSpin() = 0;
    virtual void exitFreeSpin() = 0;
    virtual void enterCollectFreeSpin() = 0;
    virtual void onEnterFreeSpinDialog() = 0;

    // --- Bets
    virtual void setBetInfo(double bet, double lineMultiplier, bool inFreeGame) = 0;
    virtual void setMaxBetState(bool isMax) = 0;
    /// `busy`: disabled because a free game or auto spin runs.
    virtual void setMaxBetBtnEnable(bool enable, bool busy = false) = 0;
    virtual void setSubAndAddBetBtnEnable(bool enable, bool busy = false) = 0;

    // --- Tips
    virtual void showBoosterTips(Once<> onEnd) { onEnd(); }
    virtual void hideBoosterDimmer() {}
    virtual void hideLoungePointsTip() {}
    virtual void setPopRateUsFlag(bool /*on*/) {}

    virtual void onExit() {}  ///< the player leaves the slot
};

}
