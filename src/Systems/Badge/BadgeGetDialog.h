#pragma once
// Popup "badge_get": presents the badges that were just earned, one after the other, then the picks that wait.

#include "src/UI/CreatorNode.h"

namespace ravo {

class Badge_Get_Dialog : public CreatorNode {
public:
    explicit Badge_Get_Dialog(const Value& data);  ///< {tid, taskIdList}
    void loadControls() override;
    void show(double delay) override;
    void onBackKey() override;  ///< as CLAIM, then as the close button of the picks card
    bool showsPrize() const override;

private:
    void configGetNode();
    void configPrizeNode();
    void presentNext();
    void refreshGetNode(int task);
    void claim();
    /// Returns the seconds until the card has been read.
    float showNodeSpine(Node& card);

    const int _tid;
    const Value _taskIdList;
    size_t _presented = 0;
};

}
