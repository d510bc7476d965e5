#pragma once
// The panel of a booster offer that shows which collection items a purchase brings: stamps, goods of Around the World,
// or points of the dream. It draws the store's record once, for the screen as it is held.

#include "engine/scene/Node.h"

namespace ravo {

class CommonBoosterExtraNode : public Node {
public:
    CommonBoosterExtraNode();

private:
    void configStamp(const Node& group) const;
    void configAtw(const Node& group) const;
    void configByd(const Node& group) const;
    void placeBydItem(Node& slot, Own<Node> progress, size_t index, bool allCollected) const;
    void placeBydPoints(Node& label, size_t index, bool allCollected) const;

    std::vector<Value> _entries;  // lists of numbers
    bool _isPortrait;
};

}
