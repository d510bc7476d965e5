#pragma once
// The second page of the BONUS frame: the week's cells, the count of stamps and the chests along its bar.

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeController.h"

namespace ravo {

class Skeleton;

inline constexpr std::string_view kDailyPrizeSounds = "daily_prize/sounds/";

class DailyPrizeMap : public Node {
public:
    explicit DailyPrizeMap(bool isUpright);

    void explainStamps();  ///< in a bubble, until the first chest is open
    void takeStamp();      ///< as a tap on today's cell does
    void takePrize(BookedPrize won) { _won = std::move(won); }

private:
    void redraw();
    void showCount(float seconds);
    void showCell(Node& cell, size_t day, const Value& prize);
    void showChest(size_t index);
    std::vector<Node*> cellsOf(size_t day) const;  ///< upright, the last day has two
    Node& chest(size_t index) const;

    Node& showBubble(const std::string& layout, const Node& above, float drop);
    void showChestBubble(size_t index);

    // Taking today's stamp, step by step.
    void onCellTap(Node& cell, size_t day);
    void requestStamp();
    void dropStamp();
    void flyStamp();
    void showDayPrize();
    void openChest();
    void finishStamp();
    Skeleton& playEffect(std::string_view name, const Node& at);

    const bool _isUpright;
    DailyPrizeRecord _shown;  // stays behind the controller's while a stamp is being taken
    bool _isStamping = false;
    BookedPrize _won;  // today's and the chest's, until the player has collected the last of them
};

}
