#pragma once
// The spin multiplier's guides, rules and pops. Each shows the multiplier as it stands when it opens.

#include "src/UI/CreatorNode.h"

#include <vector>

namespace ravo {

/// The older variant's picture with a pointing hand. A tap anywhere closes it.
class MultiplierFirstGuide : public CreatorNode {
public:
    MultiplierFirstGuide();
    void show(double delay) override;
};

/// Bubbles over the multiplier's panel, one at a time.
class MultiplierGuide : public CreatorNode {
public:
    MultiplierGuide();
    void loadControls() override;
    void show(double delay) override;
    void onBackKey() override { nextStep(); }

private:
    void nextStep();

    using Steps = std::vector<std::string>;
    Steps _steps;  // the first is shown
};

/// Two pages, in the art of the player's variant.
class MultiplierRulesDialog : public CreatorNode {
public:
    MultiplierRulesDialog();
    void loadControls() override;

private:
    void showPage(int page);
};

class MultiplierStageDialog : public CreatorNode {
public:
    MultiplierStageDialog() : CreatorNode("free_bonus/ui/mul_stage_pop") {}
    void loadControls() override;
};

/// The table's last row is reached.
class MultiplierTopDialog : public CreatorNode {
public:
    MultiplierTopDialog();
    void loadControls() override;
};

}
