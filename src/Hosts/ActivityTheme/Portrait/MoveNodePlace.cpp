// Where the portrait sidebar may stand, and how it comes to rest at an edge.

#include "engine/scene/Action.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/Portrait/ActivityTheme_B_Move_Node.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarPanel.h"

namespace ravo {

namespace {

// Measured in the parent's space, like the rectangles it is added to.
constexpr float kParkingDistance = 1000;
constexpr float kSnapSeconds = 0.3f;

}

void ActivityTheme_B_Move_Node::readBorders(const WorldBorder& border) {
    move_border_world_rect = border.border;
    _worldScale = border.scale;
    not_move_border_world_rect = getWTMoveWorldBorderPortrait().border;
}

std::optional<BorderRect> ActivityTheme_B_Move_Node::extent() const {
    constexpr float r = SidebarBall::kRadius, half = SidebarPanel::view_width / 2;
    if (showState == State::icon) return BorderRect{-r, r, -r, r};
    if (showState == State::list) {
        // During an out-and-in change the room is measured for the fully expanded panel, otherwise
        // for the height it is heading for.
        const float height = _changeStateMoving ? ui_list->expandedHeight() : ui_list->targetHeight();
        return BorderRect{-half, half, SidebarPanel::view_y, height};
    }
    const auto rect = getBItemRect(item_id);
    const auto diff = getBItemDiff(item_id);
    if (showState != State::item || !rect || !diff) return {};
    // For an item of 200 by 300 with a diff of (0, 40) and radius r, this gives -100 to 100 across
    // and 40 - r to 340 - r upwards.
    return BorderRect{diff->x - rect->width / 2, diff->x + rect->width / 2, diff->y - r, diff->y - r + rect->height};
}

/// A state without an extent keeps the room of the one before.
void ActivityTheme_B_Move_Node::updateMoveRect() {
    const auto own = extent();
    if (!own) return;
    const auto inParent = [this](Vec2 worldLow, Vec2 worldHigh) {
        const Vec2 low = parent()->localPoint(worldLow), high = parent()->localPoint(worldHigh);
        return BorderRect{low.x, high.x, low.y, high.y};
    };
    // Turns limits for the visible area into limits for the origin. At scale 1, a ball of radius
    // 50 in a room from 0 to 720 may have its origin from 50 to 670. For the taken column the
    // sides swap, since touching it is enough: a column from 600 to 720 rules out origins between
    // 550 and 770.
    const Vec2 ownLow = Vec2{own->left, own->bottom} * _worldScale, ownHigh = Vec2{own->right, own->top} * _worldScale;
    const BorderRect &room = move_border_world_rect, &taken = not_move_border_world_rect;
    move_center_node_rect = inParent(Vec2{room.left, room.bottom} - ownLow, Vec2{room.right, room.top} - ownHigh);
    not_move_center_node_rect =
        inParent(Vec2{taken.left, taken.bottom} - ownHigh, Vec2{taken.right, taken.top} - ownLow);
}

bool ActivityTheme_B_Move_Node::isBesideTournament(float y) const {
    return _has_wt_side && y > not_move_center_node_rect.bottom && y < not_move_center_node_rect.top;
}

Vec2 ActivityTheme_B_Move_Node::checkMovePosition(Vec2 position) const {
    // The lower limit is applied last, so if the content is larger than the room, the left and
    // bottom limits win.
    position.x = std::max(move_center_node_rect.left, std::min(position.x, move_center_node_rect.right));
    position.y = std::max(move_center_node_rect.bottom, std::min(position.y, move_center_node_rect.top));
    // Beside the tournament's column the origin is pushed to the column's left, even from its
    // right half. With a blocked range from 550 to 770, x 670 becomes 550.
    if (isBesideTournament(position.y) && position.x > not_move_center_node_rect.left &&
        position.x < not_move_center_node_rect.right)
        position.x = not_move_center_node_rect.left;
    return position;
}

Vec2 ActivityTheme_B_Move_Node::edgePoint(float y) const {
    return checkMovePosition({_isLeft ? move_center_node_rect.left : move_center_node_rect.right, y});
}

Vec2 ActivityTheme_B_Move_Node::outPoint() const {
    return {_isLeft ? move_center_node_rect.left - kParkingDistance : move_center_node_rect.right + kParkingDistance,
            position().y};
}

// Equal distances go left: between 50 and 670, x 360 is 310 from both. At the height of the
// tournament's column the side is left whatever the distance. The event goes out on every call,
// even if the side stays the same.
void ActivityTheme_B_Move_Node::chooseSide(Vec2 from) {
    _isLeft = std::abs(from.x - move_center_node_rect.left) <= std::abs(from.x - move_center_node_rect.right) ||
              isBesideTournament(checkMovePosition(from).y);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::CHANGE_SIDE, _isLeft);
}

void ActivityTheme_B_Move_Node::moveToSide(bool quiet, std::optional<float> seconds) {
    // During an out-and-in change, or with nothing on show, the position belongs to another motion
    // or to the parking place.
    if (_changeStateMoving || _isHiding || showState == State::empty || showState == State::none) return;
    // The ball returns to the height it last rested at, if one is kept; the list and the items
    // start from where they are now.
    const Vec2 from = showState == State::icon ? _iconBackPos.value_or(position()) : position();
    chooseSide(from);
    const Vec2 target = edgePoint(from.y);
    if (!quiet) {
        // A given duration runs at even speed; without one, the move takes 0.3 s and is eased.
        Action motion =
            seconds ? action::moveTo(*seconds, target) : action::moveTo(kSnapSeconds, target).eased(ease::out(3));
        return move(action::sequence(std::move(motion), action::call([this] { checkRecordPos(); })));
    }
    // A motion left running would overwrite the position set below, and a touch in progress would
    // go on dragging from the old one.
    stopAction(actionTag_self_move);
    dropTouch();
    setPosition(target);
    checkRecordPos();
    enableTouch(true);
}

/// At the edge next to `position`; parked beyond that edge while there is nothing to see.
void ActivityTheme_B_Move_Node::placeAt(Vec2 position) {
    endOutAndIn();
    // Cleared so that moveToSide starts from the new position and not from the ball's former
    // resting place.
    _iconBackPos.reset();
    // Set even when the sidebar is about to be parked, because outPoint takes its y from the
    // current position.
    setPosition(position);
    if (_isHiding || showState == State::empty) {
        stopAction(actionTag_self_move);
        chooseSide(position);
        return setPosition(outPoint());
    }
    moveToSide(true);
    // Read after moveToSide, so the limits and the chosen edge are already included.
    _iconBackPos = this->position();
}

void ActivityTheme_B_Move_Node::initPos() {
    placeAt(getBMoveThemePosition(sidebar().getThemeId(), move_center_node_rect));
}

void ActivityTheme_B_Move_Node::updateThemeSpecailPos(const Value& data) {
    const Value& asked = data["pos"];
    // Both coordinates must be present, although just the height is used: the sidebar keeps its x
    // and rests at the edge nearest to it.
    if (!asked.has("x") || !asked.has("y")) return;
    const Vec2 world{static_cast<float>(asked["x"].asNumber()), static_cast<float>(asked["y"].asNumber())};
    themeSpecailPos = position();
    placeAt({position().x, parent()->localPoint(world).y});
}

void ActivityTheme_B_Move_Node::recoverThemeSpecailPos() {
    // Taking the value out clears it, so a second event finds nothing and leaves the sidebar where
    // it is.
    if (const auto before = std::exchange(themeSpecailPos, {})) placeAt(*before);
}

void ActivityTheme_B_Move_Node::checkRecordPos() {
    // The flag is cleared as it is read, so one request is saved once. The position is limited
    // first, because hide can call this in the middle of a motion.
    if (std::exchange(_needRecordPos, false))
        setBMoveThemePosition(sidebar().getThemeId(), checkMovePosition(position()), move_center_node_rect);
}

}
