#pragma once
// The dashboard's button in a slot's footer, "daily_mission_node". The challenge's bubbles hang on it.

#include "engine/scene/Node.h"

namespace ravo {

class DashboardThemeEntry : public Node {
public:
    explicit DashboardThemeEntry(int themeId);

private:
    void place();
    void refresh();
};

}
