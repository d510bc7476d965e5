#pragma once
// The lucky star in a slot's sidebar: the progress of today's task, and a bubble that names it.

#include "engine/base/SharedCallback.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Systems/LuckyStar/LuckyStarRecord.h"

namespace ravo {

class LuckyStarThemeIcon : public ActivityThemeEntryNode {
public:
    LuckyStarThemeIcon();
    void onTouchIcon() override;
    void updateNode() override;

private:
    void fillTip(Node& side, const LuckyStarTaskEntry& task);
    void showTip(bool evenWhenDayIsDone);
    bool isInView() const;
    void openTip();
    void closeTip();
    void refreshTip();
    void addProgress(const LuckyStarRecord& week);

    LuckyStarRecord _week;  // as last drawn
    bool _isLeft = true;    // the sidebar's side
    bool _isTipOpen = false;
    SharedCallback _endTurn;
};

}
