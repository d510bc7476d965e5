#pragma once
// Explains speedy or slot blast, with its time left while it runs, and sells it.

#include "src/Systems/DailyBonus/DailyBonusController.h"

namespace ravo {

class BoosterInfoDialog : public CreatorNode {
public:
    explicit BoosterInfoDialog(const Value& data);  ///< {speedy: false for slot blast}
    void loadControls() override;

private:
    const BonusBooster _booster;
};

}
