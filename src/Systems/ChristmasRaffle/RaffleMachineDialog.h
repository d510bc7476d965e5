#pragma once
// The raffle's main screen. It shows every draw that the server holds, also those of an earlier session, and then their
// prize.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Systems/ChristmasRaffle/RaffleDraw.h"

namespace ravo {

class RaffleReel;

class RaffleMachineDialog : public ActivityBaseDialog, private RaffleScreen {
public:
    RaffleMachineDialog();
    ~RaffleMachineDialog() override;
    void loadControls() override;

private:
    void showCurrentFunc() override;
    void showAfterFunc() override { showHeldDraws(); }
    void showTime(std::optional<int64_t> left) override;
    void onHide() override;

    void spinControl(std::function<void()> goOn) override { goOn(); }
    void cleanStatus() override;
    void spinBoard(int spinCount) override;
    void stopControl(RaffleResult result, std::function<void()> stopNow) override;
    void stopBoard(RaffleResult result, std::function<void()> onStopped, double interval) override;
    void onAllReelStop() override;

    void listen();
    void refresh();
    bool isIdle() const;
    void startDraw(int count);
    void showHeldDraws();
    void showPrize();

    RaffleReel* _reel = nullptr;
    bool _playsMusic = false;
    bool _isShowing = false;  // between two draws, or their prize is open
};

}
