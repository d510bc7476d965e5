#pragma once
// The frame that the lobby's BONUS entry opens: a close button, tabs, and the chosen tab's page.

#include "src/UI/CreatorNode.h"

namespace ravo {

class BonusDialog : public CreatorNode {
public:
    static constexpr int kFreeBonusTab = 1, kPrizeTab = 2;

    explicit BonusDialog(const Value& data);  ///< {tab: from 1, stamp: whether the prize's page takes today's}
    void loadControls() override;

private:
    void showTab(int tab);

    const int64_t _firstTab;
    bool _takesStamp;
};

}
