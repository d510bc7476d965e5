#pragma once
// The challenge's rules on two pages: how to play, and what the leaderboard is.

#include "src/UI/CreatorNode.h"

namespace ravo {

class Pager;

class BC_Main_Rule_Pop : public CreatorNode {
public:
    BC_Main_Rule_Pop();
    void loadControls() override;
    void place() override;

private:
    Node& page(int index) const;  ///< from 0
    void showPanelNode(int index);
    void updatePointShow(bool animate);

    Pager* _pager = nullptr;
    int _pageIndex = 0;
};

}
