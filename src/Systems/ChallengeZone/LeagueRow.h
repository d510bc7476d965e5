#pragma once

#include "engine/scene/Node.h"

namespace ravo {

/// A player in the league's table, around its own origin.
class LeagueRow : public Node {
public:
    struct Marks {
        bool down = false, up = false, self = false;
    };
    explicit LeagueRow(bool isPortrait);
    void updateNode(const Value& player, Marks marks);

private:
    void showPlace(int place);
    void showPrize(int place);
    NodeHandle _root;
};

}
