#pragma once
// The icon of the slot's ranking: the player's place. It sparkles when a feature has brought him points.

#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"

namespace ravo {

class ThemeRankIconNode : public PlainSidebarIcon {
public:
    explicit ThemeRankIconNode(const PlainIconSettings& settings);
    void updateNode() override;
};

void addThemeRankIcon();

}
