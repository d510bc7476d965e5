#pragma once
// A milestone on the power bar: its number, the mark of having reached it, and a bubble with its prize.

#include "engine/scene/Node.h"

namespace ravo {

class Crazy_Click_Stage_Node : public Node {
public:
    Crazy_Click_Stage_Node(int index, const Value& reward_data, bool is_normal);  ///< `index` from 1
    void turnDeluxe();                                                            ///< its prize and its mark stay
    void reach();                                                                 ///< plays the show, the first time

private:
    void updateStageNode() const;

    int _index;
    bool _normal, _reached = false;
};

}
