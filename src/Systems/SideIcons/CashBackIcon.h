#pragma once
// Cash back in a slot: the time that is left, and a bubble with the coins collected and their ratio.

#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

/// The content of the bubble.
class ActivityThemeTipCashBack : public ActivityThemeEntryNode {
public:
    ActivityThemeTipCashBack();
    void updateNode() override;
};

class ActivityThemeIconCashBack : public ActivityThemeEntryNode {
public:
    ActivityThemeIconCashBack();
    void updateNode() override;
    void onTouchIcon() override;  ///< asks its host for the bubble; in a list it toggles its own
    void updateTipShow(std::optional<bool> show, bool quiet) override;

private:
    Handle<ActivityThemeTipCashBack> _figures;
    Handle<ActivityThemeCommonTimeNode> _time;
    bool isShow = false;
};

}
