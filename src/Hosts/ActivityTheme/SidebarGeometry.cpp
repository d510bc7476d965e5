/*
 * Computes the world rectangles in which the sidebar and the tournament strip may move, and
 * converts a sidebar position to and from saved fractions of a rectangle. The borders start from
 * the positions and scales of the footer and header, which are read anew on each call, so a border
 * has to be asked for again after the bars move.
 */
#include "src/Hosts/ActivityTheme/SidebarGeometry.h"

#include "engine/storage/Settings.h"
#include "src/Common/Nodes.h"
#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"

#include <fmt/format.h>
#include <cmath>

namespace ravo {

namespace {

constexpr float kHeaderBand = 140, kWindowHeaderBand = 113;
constexpr Size kTournamentBand{150, 530};

/// A bar's origin in the world, and its scale.
struct BarEdge {
    float y = 0, scale = 1;
    // The distance is in the bar's own units: y 50, scale 2 and distance 176 give 402.
    float offset(float distance) const { return y + distance * scale; }
};

struct BarEdges {
    BarEdge footer, header;
};

bool hasBars() { return sidebar().header() && sidebar().footer(); }

// Unless both bars exist, the edges are 0 and screenHeight at scale 1, so callers still get a
// border.
BarEdges barEdges(float screenHeight) {
    if (!hasBars()) return {{}, {screenHeight}};
    const auto edge = [](const Node* bar) { return BarEdge{getWorldPos(bar).y, getWorldScale(bar)}; };
    return {edge(sidebar().footer()), edge(sidebar().header())};
}

std::string positionKey(char axis, int themeId) {
    return fmt::format("activity_theme_percent_{}_{}", axis, getNormalThemeId(themeId));
}

}

// In portrait the two frame sizes swap roles: FRAME_WIDTH() is the height and FRAME_HEIGHT() the
// right edge.
WorldBorder getBMoveWorldBorder() {
    const auto [footer, header] = barEdges(FRAME_WIDTH());
    return {{0, FRAME_HEIGHT(), footer.offset(kSidebarFooterBand), header.offset(-kHeaderBand)}, footer.scale};
}

WorldBorder getBMoveWorldBorder2() {
    const auto [footer, header] = barEdges(FRAME_WIDTH());
    const float scale = getChromeScale();
    BorderRect border{0, DESIGN_HEIGHT, footer.y + kSidebarFooterBand * scale, header.y - kWindowHeaderBand * scale};
    // Half of DESIGN_HEIGHT to either side of the footer's origin, taken through its transform, so
    // the column follows the footer.
    if (hasBars()) {
        border.left = sidebar().footer()->worldPoint({-DESIGN_HEIGHT / 2, 0}).x;
        border.right = sidebar().footer()->worldPoint({DESIGN_HEIGHT / 2, 0}).x;
    }
    return {border, scale};
}

WorldBorder getWTMoveWorldBorderPortrait() {
    const auto [area, scale] = getBMoveWorldBorder();
    return {{area.right - kTournamentBand.width, area.right, area.top - kTournamentBand.height * scale, area.top},
            scale};
}

WorldBorder getWTMoveWorldBorder() {
    const auto [footer, header] = barEdges(FRAME_HEIGHT());
    return {{FRAME_WIDTH() - kTournamentBand.width, FRAME_WIDTH(), footer.offset(146), header.offset(-90)},
            footer.scale};
}

// With a rect from 100 to 500, an x of 300 is saved as 0.5. A rect without width or height makes a
// quotient infinite or NaN, which must not reach the settings.
void setBMoveThemePosition(int themeId, Vec2 position, const BorderRect& rect) {
    const float x = (position.x - rect.left) / (rect.right - rect.left);
    const float y = (position.y - rect.bottom) / (rect.top - rect.bottom);
    const bool usable = std::isfinite(x) && std::isfinite(y);  // (0, 0) stands for no position
    app().settings().setReal(positionKey('x', themeId), usable ? x : 0);
    app().settings().setReal(positionKey('y', themeId), usable ? y : 0);
}

Vec2 getBMoveThemePosition(int themeId, const BorderRect& rect) {
    const auto x = static_cast<float>(app().settings().real(positionKey('x', themeId)));
    const auto y = static_cast<float>(app().settings().real(positionKey('y', themeId)));
    if (std::isfinite(x) && std::isfinite(y) && (x != 0 || y != 0))
        return {std::lerp(rect.left, rect.right, x), std::lerp(rect.bottom, rect.top, y)};
    const SidebarSlot* slot = sidebar().getThemeController();
    const auto slotsOwn = slot ? slot->getActivesNodeBasePos() : std::nullopt;
    // The slot's position is brought into the footer's space, the one that rect uses; without a
    // footer the right edge serves instead.
    if (slotsOwn && sidebar().footer()) return sidebar().footer()->localPoint(*slotsOwn);
    return {rect.right, (rect.bottom + rect.top) / 2};
}

std::optional<Vec2> getHitAnimationStartWorldPos() {
    const SidebarFooter* footer = sidebar().footer();
    if (!footer || !footer->adaptActivityPos) return {};
    return footer->worldPoint({0, footer->adaptActivityPos->y});
}

}
