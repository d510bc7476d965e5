#pragma once

#include "engine/scene/Node.h"

namespace ravo {

/// A player in the league's table, around its own origin.
class ActivityB_Zone_Rank_Item_Node : public Node {
public:
    struct Marks {
        bool down = false, up = false, self = false;
    };
    explicit ActivityB_Zone_Rank_Item_Node(bool isPortrait);
    void updateNode(const Value& player, Marks marks);

private:
    void showPlace(int place);
    void showPrize(int place);
    NodeHandle _root;
};

}
