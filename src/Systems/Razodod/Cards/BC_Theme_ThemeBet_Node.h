#pragma once
// The bubble that names the least bet which counts for the mission of this slot, while the player bets less.

#include "src/Systems/Razodod/RazododViews.h"

namespace ravo {

class BC_Theme_ThemeBet_Node : public BCBetTip {
public:
    explicit BC_Theme_ThemeBet_Node(int themeId);
    void updateBet(double bet) override;
    void updateMission() override;

private:
    enum class Phase { Hidden, Growing, Shown, Shrinking };

    void place();
    std::optional<double> betToName(double bet) const;
    void showText(double bet);
    void show();
    void hide();

    const int _themeId;
    std::optional<double> _lastBet;
    Phase _phase = Phase::Hidden;
};

}
