#pragma once
// The button on a mission card that completes the mission at once, for chips.

#include "engine/scene/Node.h"

namespace ravo {

class BCMissionHost;

class BC_Mission_Chip_Node : public Node {
public:
    BC_Mission_Chip_Node(BCMissionHost& dialog, bool isPortrait);
    void updateNode(int index, double chips_count);

private:
    void dealMissionChipNode();

    Handle<BCMissionHost> _dialog;
    int _index = 0;
    double _price = 0;
};

}
