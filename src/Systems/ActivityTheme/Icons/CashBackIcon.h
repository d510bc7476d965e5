#pragma once
// Cash back in a slot: the time that is left, and a bubble with the coins collected and their ratio.

#include "src/Systems/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

/// The content of the bubble.
class ActivityThemeTipCashBack : public Node {
public:
    ActivityThemeTipCashBack();
    void updateNode();
};

class ActivityThemeIconCashBack : public ActivityThemeEntryNode {
public:
    ActivityThemeIconCashBack();
    void updateNode() override;
    void onTouchIcon() override { updateTipShow({}, false); }
    void updateTipShow(std::optional<bool> show, bool quiet) override;

private:
    Handle<ActivityThemeTipCashBack> _figures;
    Handle<ActivityThemeCommonTimeNode> _time;
    bool isShow = false;
};

}
