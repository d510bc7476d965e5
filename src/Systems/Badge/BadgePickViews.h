#pragma once
// The moving parts of the pick game. Each drives nodes of the dialog's layout, and lives as long as they do.

#include "engine/scene/Node.h"

#include <functional>

namespace ravo {

class BaseReel;

/// One of the three boxes, with its prize and its multiplier badge.
class BadgePickBox {
public:
    enum class Clip { Waiting = 1, Opening, Open, Closing, PassedOver, OpeningUnlit };
    explicit BadgePickBox(Node& box);

    void play(Clip clip);
    void setEnabled(bool enabled);
    void setGreyed(bool greyed);
    void showPrize(const Value& prize);
    void clearPrize();
    void flyPrizeTo(const Node& target, std::function<void()> landed);

    Node& multiplier() const { return *_multiplier; }
    void showMultiplier(int multi);
    void multiplyPrize(const Value& multiplied);  ///< the badge dives into the prize, which then turns into this one
    void fadeMultiplier();

private:
    Node* _box;
    Node* _prize;
    Node* _multiplier;
};

/// The bar that counts picks towards the booster, and the multiplier reel that takes its place.
class BadgeBoosterView {
public:
    BadgeBoosterView(Node& root, int target, std::function<void()> onReelStop);

    void showProgress(int progress, int target);
    void fillProgress(int progress, int target);  ///< by its last step
    void spinReel(int multi);
    /// After the reel has stopped it swells, and a flyer carries the multiplier to each box. `done` follows them.
    void handOut(const std::vector<BadgePickBox>& boxes, std::function<void()> landed, std::function<void()> done);
    void backToProgress();

private:
    void showCount(int progress, int target);

    Node& _progress;
    Node& _reelArea;
    Node& _backdrop;
    BaseReel* _reel = nullptr;
};

namespace BadgePickMotion {
void playEffect(Node& skeleton);  ///< shows it for one pass
void fadeAway(Node& node);        ///< leaves it hidden, at full opacity
void fadeUp(Node& node, float seconds);
void popBubble(Node& bubble);  ///< it stays for five seconds
}

}
