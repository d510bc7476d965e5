#pragma once
// The first page of the BONUS frame: the pachinko, the daily slot, the two scratch rewards and the spin multiplier.

#include "src/Systems/DailyBonus/DailyBonusController.h"

namespace ravo {

class FreeBonusPage : public Node {
public:
    explicit FreeBonusPage(CreatorNode& frame);

private:
    void onTap(const std::string& path, std::function<void()> call);
    void refresh();
    void openCard(TimedReward reward);
    void collectCard(TimedReward reward);

    CreatorNode& _frame;
};

}
