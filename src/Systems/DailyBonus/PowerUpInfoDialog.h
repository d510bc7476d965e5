#pragma once
// Lists the daily slot's factors, and the boosters with their time left or a way to get them.

#include "src/UI/CreatorNode.h"

namespace ravo {

class PowerUpInfoDialog : public CreatorNode {
public:
    PowerUpInfoDialog() : CreatorNode("free_bonus/ui/power_up_info_h") {}
    void loadControls() override;

private:
    void refresh();
};

}
