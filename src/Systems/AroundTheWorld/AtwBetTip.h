#pragma once
// The bubble over a slot's total bet that says whether this bet earns bags.

#include "engine/scene/Node.h"
#include "src/Controllers/SystemController.h"

#include <optional>

namespace ravo {

class AtwBetTip : public SlotHooks, public Single<AtwBetTip> {
public:
    enum class Tip { None, Unlock, Lock };
    static Tip tipFor(std::optional<double> lastBet, double bet, double lowestBet);

    void actionOnEnterTheme(int themeId) override;
    void updateBet(double bet, double baseBet) override;

private:
    void refreshBetCoin(bool earnsBags);

    std::optional<double> _lastBet;
    NodeHandle _bubble;
};

}
