#pragma once
// The panel of today's current task in the lucky-star dialog, and the guide that explains it once on a device.

#include "engine/scene/Node.h"

namespace ravo {

class LuckyStarRecord;
struct LuckyStarTaskEntry;

class LuckyStarTaskPanel {
public:
    struct Calls {
        std::function<void()> go, collect;
        std::function<void()> dayEnded;
    };
    LuckyStarTaskPanel(Node& panel, bool isPortrait, Calls calls);
    void updateTaskNode(const LuckyStarRecord& week);

    // Parts that the guide and the boost flight borrow.
    Node& node() const { return _panel; }
    Node& buttons() const { return _buttons; }
    Node& boostHolder() const { return _boostHolder; }
    Node& hand() const { return _hand; }

private:
    void showDescription(const LuckyStarTaskEntry& task);
    void showRewards(const LuckyStarRecord& week, const LuckyStarTaskEntry& task);

    Node& _panel;
    Node& _buttons;
    Node& _boostHolder;
    Node& _hand;
    bool _isPortrait;
    float _firstLineY, _secondLineY;
};

class LuckyStarGuide {
public:
    LuckyStarGuide(Node& root, LuckyStarTaskPanel& panel);
    void guideAfterFirstSign();
    void hideGuide2();

private:
    void showGuide1();
    void showGuide2();

    Node& _guide;
    Node& _dimmer;
    LuckyStarTaskPanel& _panel;
    NodeHandle _hand;
    bool hadShowGuide2 = false;
};

}
