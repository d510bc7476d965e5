#pragma once
// At the turn of a round: the question before leaving with prizes open, and the intro of the plus round.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class ATW_Round_Full_Pop : public AtwDialog {
public:
    explicit ATW_Round_Full_Pop(const Value& data);
    void loadControls() override;
    void onBackKey() override { hide(); }
};

/// Shows in place of the main dialog until the player has pressed play in this season. Landscape only.
class ATW_Plus_Dialog : public AtwDialog {
public:
    explicit ATW_Plus_Dialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;
    void place() override;

private:
    void onShown() override;
    void onClosing() override;
    void onTouchPlay();

    bool _turnedScreen = false;
};

}
