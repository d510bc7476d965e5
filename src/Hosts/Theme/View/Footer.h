#pragma once
#include "src/Hosts/Theme/ThemeFooter.h"

#include <string>

namespace ravo {

class AutoSpinChooser;
class ThemeControl;
class WinMeter;

/// The deck below the reels. Every hook only notes in `_now` what has happened; what each button shows and whether it
/// can be pressed follows from that alone, so no road through a spin, a free game or a dialog leaves one stuck.
class Footer : public ThemeFooter {
public:
    explicit Footer(ThemeControl& ctl);

    void onSpinStart() override;
    void onFastStop() override { setReels(Reels::Stopping); }
    void onAllReelStop() override { setReels(Reels::Result); }
    void onFinishSpin() override;
    void onRespinStart() override;
    void onRespinFastStop() override { setReels(Reels::Stopping); }
    void onRespinOver() override;

    void setWinCoinsEffect(const Win& win, Once<> onEnd) override;
    void setWinCoins(double coins) override;
    void setLabelDescription(std::string_view key) override;

    void setStopBtn() override { setReels(Reels::Stoppable); }
    void setSpinButtonState(bool disabled) override;
    void enableOtherBtns(bool enable) override;
    void showSpinNodeClickSpine(bool show) override;
    void playSpinChargeSpine() override;
    void hideSpinChargeSpine() override;

    void enableAuto(bool on) override;
    void setAutoplayRemaining(std::optional<int> count) override;
    void setAutoplayCount(int count) override;
    bool canToAutoSpin() const override;
    void displayAutoplayInterface(bool show) override;
    bool getTurboStatus() const override { return _now.turbo; }
    bool checkInAutoSpin() const override { return _now.autoSpin; }
    bool checkInFreeSpin() const override { return _now.freeGames; }

    void enterFreeSpin() override { setFreeGames(true); }
    void exitFreeSpin() override { setFreeGames(false); }
    void enterCollectFreeSpin() override { setFreeGames(true); }
    void onEnterFreeSpinDialog() override;

    void setBetInfo(double bet, double lineMultiplier, bool inFreeGame) override;
    void setMaxBetState(bool isMax) override;
    void setMaxBetBtnEnable(bool enable, bool busy) override;
    void setSubAndAddBetBtnEnable(bool enable, bool busy) override;

    void onExit() override;
    void place();  ///< along the lower edge of the window, in the layout for how it is held

protected:
    void exited() override { onExit(); }

private:
    enum class Reels { Still, Turning, Stoppable, Stopping, Result };
    struct Now {
        Reels reels = Reels::Still;
        bool freeGames = false, autoSpin = false, turbo = false;
        bool respins = false;                            // also between two of them
        std::optional<int> autoLeft;                     // none: without end
        bool spinLocked = false, othersLocked = false;   // by the slot: its games, its entry
        bool inFreeDialog = false;                       // until the spin that brought it ends
        bool canRaiseToMax = true, canChangeBet = true;  // the bet itself allows it
        double bet = 0;
        bool isMaxBet = false;
    };
    struct SpinLook;
    SpinLook spinLook() const;
    void build();
    void takeTurbo();  ///< as the player has left it, in whatever slot
    void show();
    void showSpin(const SpinLook& look);
    void setReels(Reels reels);
    void setFreeGames(bool on);
    void pressBegins();
    void pressEnds(bool released);
    void showMeterTitle();
    void chooseAuto(std::optional<int> count);
    WinMeter& meter();

    Handle<ThemeControl> _ctl;
    Handle<AutoSpinChooser> _chooser;
    Now _now;
    bool _pressTaken = false;  // the press that goes on has done its work: its release does nothing
    bool _upright = false;
};

}
