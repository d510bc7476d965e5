#pragma once
#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

/// Tells what the player gains when he connects his account, and connects it.
class FacebookGuide : public CreatorNode {
public:
    FacebookGuide();
    void loadControls() override;
};

}
