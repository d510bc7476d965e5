#pragma once
// No video can be shown for the video mission: the player waits, or asks for another mission.

#include "src/UI/CreatorNode.h"

namespace ravo {

class BC_Refresh_Mission_Pop : public CreatorNode {
public:
    BC_Refresh_Mission_Pop();
    void loadControls() override;

private:
    void replaceMission();
};

}
