#pragma once
// Popup "badge_pick": the picks that badges give are spent on three boxes. It is always played in landscape.

#include "src/Systems/Badge/BadgePickViews.h"
#include "src/UI/CreatorNode.h"

#include <optional>

namespace ravo {

class Badge_Pick_Dialog : public CreatorNode {
public:
    Badge_Pick_Dialog();
    void loadControls() override;
    void place() override;
    void show(double delay) override;
    void onBackKey() override { onClose(); }
    void onClose() override;  ///< through the prize popup, when something was won

private:
    void onClosing() override;
    void leaveScene() override;

    // One pick, in the order of its steps.
    void pick(size_t box);
    void onPickReply();
    void reveal();
    void playOthers(BadgePickBox::Clip clip);
    void multiplyChosenPrize();
    void flyChosenPrize();
    void showOtherPrizes();
    void decide();
    void offerNextPick();

    // The booster.
    void startBooster();
    void onReelStop();
    void refreshBg();
    const char* tune() const;

    void enableButtons(bool enabled);
    void refreshTotals();
    void togglePrizeBubble();

    std::vector<BadgePickBox> _boxes;
    std::optional<BadgeBoosterView> _booster;
    size_t _pickIndex = 0;
    bool _isBoosterPick = false;  // stays as it was at the tap until the reveal has ended
    bool _awaitsReply = false;
    bool _hadShowPrizeInfo = false;
    bool _isEnding = false;
};

}
