#pragma once
// The side icons that only show a state and open something: repeat win plus, boosted wins, spin rewards, the video.

#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

class ActivityThemeIconRepeatWinPlus : public ActivityThemeEntryNode {
public:
    ActivityThemeIconRepeatWinPlus();
    void updateNode() override;
    void onTouchIcon() override;
};

class ActivityThemeIconBoostedWins : public ActivityThemeEntryNode {
public:
    ActivityThemeIconBoostedWins();
    void updateNode() override;
    void onTouchIcon() override;
};

/// The lounge's deal. It sparkles and counts down while the deal runs.
class ActivityThemeIconSpinRewards : public ActivityThemeEntryNode {
public:
    ActivityThemeIconSpinRewards();
    void updateNode() override;
    void onTouchIcon() override;

private:
    Handle<ActivityThemeCommonTimeNode> _time;
};

/// Offers a rewarded video. It stands in the side strip, which takes the tap.
class ActivityThemeIconAdvertise : public ActivityThemeEntryNode {
public:
    ActivityThemeIconAdvertise();
    void updateNode() override;
    void onShow() override;
    void onTouchIcon() override;
};

}
