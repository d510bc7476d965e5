#pragma once
// Where the portrait sidebar and the weekend tournament's strip may stand, and where the player left the sidebar.

#include "engine/base/Geometry.h"

#include <optional>

namespace ravo {

/// Above the upright footer's origin; the sidebar stays out of it.
inline constexpr float kSidebarFooterBand = 176;

struct BorderRect {
    float left = 0, right = 0, bottom = 0, top = 0;
    bool operator==(const BorderRect&) const = default;
};

struct WorldBorder {
    BorderRect border;
    float scale = 1;  ///< turns the sidebar's own sizes into world units
};

WorldBorder getBMoveWorldBorder();
WorldBorder getBMoveWorldBorder2();  ///< in a desktop window: the upright column around the footer
WorldBorder getWTMoveWorldBorderPortrait();
WorldBorder getWTMoveWorldBorder();

// The position is kept as fractions of `rect`, the room of the sidebar's middle, for all rooms of a slot alike.
// Points and `rect` are in the footer's space.
void setBMoveThemePosition(int themeId, Vec2 position, const BorderRect& rect);
/// The saved position, else the slot's own, else halfway up the right edge.
Vec2 getBMoveThemePosition(int themeId, const BorderRect& rect);

std::optional<Vec2> getHitAnimationStartWorldPos();  ///< for flights from the footer to the sidebar

}
