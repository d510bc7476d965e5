#pragma once
// The poster of an activity without art of its own, put together from its look. Each part is drawn around its origin;
// the lobby card and the plain popup give them their places.

#include "engine/scene/Node.h"
#include "src/Hosts/Activity/ActivityLook.h"

#include <optional>

namespace ravo::poster {

struct Palette {
    std::string_view name;
    Color dark, main, light;
};
const Palette& palette(std::string_view name);  ///< purple for an unknown name

/// The palette's ground and the backdrop's pattern, cut off at `size`. It is brightest at `focus`, from its middle.
Own<Node> makeBackdrop(const ActivityLook& look, Size size, Vec2 focus = {});
/// The motif in its glow, within a square of that side. "slot" shows the lobby picture of the theme.
Own<Node> makeMotif(const ActivityLook& look, float side, std::optional<int> themeId = {});
std::string motifImage(const ActivityLook& look);  ///< its file; three reels for "slot"
std::string inCapitals(std::string_view title);
/// Gold capitals on one line or two, whichever fills the box better.
Own<Node> makeTitle(std::string_view title, Size box);

}
