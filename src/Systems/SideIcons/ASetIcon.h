#pragma once
// One entry for the three collections. A tap slides a bubble out from under it, with a button for each that is offered.

#include "src/Event/EventGroup.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

namespace EVENTNAMES {
EVENTS(STAMP, UPDATE_TIMER, UPDATE_LOCK, DOWNLOAD_FINISH, UPDATE_RED)
EVENTS(BYD, UPDATE_TIMER, UPDATE_LOCK, DOWNLOAD_FINISH, UPDATE_RED)
}

class ClipNode;
struct ASetFeature;

class ActivityThemeIconASetNode : public ActivityThemeEntryNode {
public:
    ActivityThemeIconASetNode();
    static bool isDue();  ///< one of the collections can be played

    void updateNode() override;
    void onTouchIcon() override;
    void onThemeListShow() override { updateNode(); }
    void onThemeListHide() override { rest(false); }

private:
    enum class Bubble { Closed, Opening, Open, Closing };

    void buildBubble();
    void addEntry(const ASetFeature& feature);
    void updateEntry(const ASetFeature& feature);
    void arrangeEntries();
    void updateTimer();
    void onTapEntry(const ASetFeature& feature);

    void onChangeSide(bool left);
    void onRelease(Vec2 world);
    void slide(bool open);
    void rest(bool open);
    Vec2 contentPlace(bool open) const;

    Handle<ClipNode> _panel, _cutOut;
    NodeHandle _content;
    Handle<ActivityThemeCommonCountNode> _total;
    Bubble _bubble = Bubble::Closed;
    float _bubbleWidth = 0;
    bool isLeft = true;
};

}
