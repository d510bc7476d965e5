#pragma once
// Where the sidebar's list and items stand in a slot's footer, and how large they are drawn.

#include "engine/base/Geometry.h"

namespace ravo {

struct SidebarItemBlock {
    Vec2 item_pos;
    float item_height = 0;  ///< of the list's frame while the item shows
    float item_scale = 1;
};

struct SidebarLayout {
    /// The landscape list's frame; empty in the portrait record.
    struct Frame {
        Vec2 position, bg;
        Rect show_rect;
        Vec2 list_pos, item_pos;
    } activityB;
    SidebarItemBlock themeMansion, themeUserGuide, themeUserGuideQuest, themeGof;
    float list_scale = 1;
};

inline constexpr SidebarLayout activity_B_h{
    .activityB = {.position = {-580, 0},
                  .bg = {0, 392},
                  .show_rect = {-1070, 0, 3000, 650},
                  .list_pos = {1070, -25},
                  .item_pos = {1000, 135}},
    .themeMansion = {{70, 250}, 650, 1},
    .themeUserGuide = {{5, -15}, 650, 1},
    .themeUserGuideQuest = {{-13, -15}, 650, 1},
    .themeGof = {{70, -20}, 650, 1},
    .list_scale = 1,
};

inline constexpr SidebarLayout activity_B_v{
    .themeMansion = {{45, 270}, 530, 0.7f},
    .themeUserGuide = {{-10, 7}, 560, 0.75f},
    .themeUserGuideQuest = {{-16, -6}, 620, 0.7f},
    .themeGof = {{45, 0}, 530, 0.7f},
    .list_scale = 0.68f,
};

}
