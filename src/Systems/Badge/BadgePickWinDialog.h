#pragma once
// Popup "badge_pick_win": what the picks have won. It closes only by collecting, and calls back after it is gone.

#include "src/Network/Requests.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class Badge_PickWin_Dialog : public CreatorNode {
public:
    Badge_PickWin_Dialog();
    void loadControls() override;
    void show(double delay) override;

private:
    void onClosing() override { not_on_destory_hideAction = true; }
    void leaveScene() override;
    void collect();
    void onAnswer(const Answer& answer);
};

}
