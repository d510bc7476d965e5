#pragma once
// The bar of the tapping game with its five milestones.

#include "engine/scene/Node.h"

namespace ravo {

class Crazy_Click_Stage_Node;
class PowerBarGame;

class PowerBarTrack {
public:
    /// `node` may change its parent.
    PowerBarTrack(Node& node, const Value& rewards, const PowerBarGame& game);
    Node& node() const { return _node; }

    void follow(const PowerBarGame& game) const;  ///< its fill, and the milestones that it has reached
    void fadeInDeluxeIcon() const;
    void changeProgress(double fill) const;  ///< the milestones slide to their deluxe places, the bar to that fill

private:
    Node& _node;
    std::vector<Crazy_Click_Stage_Node*> _stages;
};

}
