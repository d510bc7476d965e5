// Where the portrait sidebar may stand, and how it comes to rest at an edge.

#include "engine/scene/Action.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActivityTheme/Portrait/ActivityTheme_B_Move_Node.h"
#include "src/Systems/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Systems/ActivityTheme/Portrait/SidebarPanel.h"

namespace ravo {

namespace {

constexpr float kParkingDistance = 1000;
constexpr float kSnapSeconds = 0.3f;

}

void ActivityTheme_B_Move_Node::readBorders(const WorldBorder& border) {
    _border = border;
    _tournamentBorder = getWTMoveWorldBorderPortrait().border;
}

// The room the present state takes around the node's own origin, before the border's scale. No
// result means that the state has no size, or that the rectangle or offset of its item is not
// known.
std::optional<BorderRect> ActivityTheme_B_Move_Node::extent() const {
    constexpr float r = SidebarBall::kRadius, half = SidebarPanel::kWidth / 2;
    if (_state == State::icon) return BorderRect{-r, r, -r, r};
    if (_state == State::list) {
        // During a change of state the full open height counts, whatever height the panel is
        // heading for at that moment.
        const float height = _changeStateMoving ? _panel->expandedHeight() : _panel->targetHeight();
        return BorderRect{-half, half, SidebarPanel::kBottom, height};
    }
    const auto rect = getBItemRect(_itemId);
    const auto diff = getBItemDiff(_itemId);
    if (_state != State::item || !rect || !diff) return {};
    // The item is centred on its offset sideways but rises from one ball radius below it. With
    // offset (0, 0) and a size of 200 by 300 it spans -100 to 100 across and -67 to 233 upwards.
    return BorderRect{diff->x - rect->width / 2, diff->x + rect->width / 2, diff->y - r, diff->y - r + rect->height};
}

/// A state without an extent keeps the room of the one before.
void ActivityTheme_B_Move_Node::updateMoveRect() {
    const auto own = extent();
    if (!own) return;
    const float scale = _border.scale;
    const auto inParent = [this](Vec2 worldLow, Vec2 worldHigh) {
        const Vec2 low = parent()->localPoint(worldLow), high = parent()->localPoint(worldHigh);
        return BorderRect{low.x, high.x, low.y, high.y};
    };
    const Vec2 ownLow = Vec2{own->left, own->bottom} * scale, ownHigh = Vec2{own->right, own->top} * scale;
    const BorderRect &room = _border.border, &taken = _tournamentBorder;
    // The room shrinks by the node's own extent, so the rectangle limits the origin and not the
    // outline. At scale 1 a ball of radius 67 in a room from 0 to 1000 may have its origin between
    // 67 and 933.
    _moveRect = inParent(Vec2{room.left, room.bottom} - ownLow, Vec2{room.right, room.top} - ownHigh);
    // The taken area grows by the opposite sides instead: if it begins at 800, the ball's origin
    // must stop at 733 for its right side just to touch it.
    _notMoveRect = inParent(Vec2{taken.left, taken.bottom} - ownHigh, Vec2{taken.right, taken.top} - ownLow);
}

bool ActivityTheme_B_Move_Node::isBesideTournament(float y) const {
    return _hasTournament && y > _notMoveRect.bottom && y < _notMoveRect.top;
}

Vec2 ActivityTheme_B_Move_Node::checkMovePosition(Vec2 position) const {
    // The lower limit is applied last, so left and bottom win if the room is smaller than the
    // node. std::clamp would not allow such crossed limits.
    position.x = std::max(_moveRect.left, std::min(position.x, _moveRect.right));
    position.y = std::max(_moveRect.bottom, std::min(position.y, _moveRect.top));
    if (isBesideTournament(position.y) && position.x > _notMoveRect.left && position.x < _notMoveRect.right)
        position.x = _notMoveRect.left;
    return position;
}

Vec2 ActivityTheme_B_Move_Node::edgePoint(float y) const {
    return checkMovePosition({_isLeft ? _moveRect.left : _moveRect.right, y});
}

Vec2 ActivityTheme_B_Move_Node::outPoint() const {
    return {_isLeft ? _moveRect.left - kParkingDistance : _moveRect.right + kParkingDistance, position().y};
}

// Equal distances choose the left, and so does a resting height beside the tournament area,
// however near the right edge is. The event goes out even when the side stays the same.
void ActivityTheme_B_Move_Node::chooseSide(Vec2 from) {
    _isLeft = std::abs(from.x - _moveRect.left) <= std::abs(from.x - _moveRect.right) ||
              isBesideTournament(checkMovePosition(from).y);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::CHANGE_SIDE, _isLeft);
}

void ActivityTheme_B_Move_Node::moveToSide(bool quiet, std::optional<float> seconds) {
    if (_changeStateMoving || _isHiding || _state == State::empty || _state == State::none) return;
    // A closed ball returns to its remembered resting place, if it has one, rather than to where
    // it happens to be.
    const Vec2 from = _state == State::icon ? _iconBackPos.value_or(position()) : position();
    chooseSide(from);
    // The side must be chosen before this, because edgePoint reads it.
    const Vec2 target = edgePoint(from.y);
    if (!quiet) {
        // A duration from the caller gives an even motion; the default snap slows down towards its
        // end.
        Action motion =
            seconds ? action::moveTo(*seconds, target) : action::moveTo(kSnapSeconds, target).eased(ease::out(3));
        return move(action::sequence(std::move(motion), action::call([this] { checkRecordPos(); })));
    }
    stopAction(kSelfMove);
    dropTouch();
    setPosition(target);
    checkRecordPos();
    enableTouch(true);
}

/// At the edge next to `position`; parked beyond that edge while there is nothing to see.
void ActivityTheme_B_Move_Node::placeAt(Vec2 position) {
    endOutAndIn();
    // The old resting place has to go first, or moveToSide would prefer it to the position set
    // here.
    _iconBackPos.reset();
    setPosition(position);
    if (_isHiding || _state == State::empty) {
        stopAction(kSelfMove);
        chooseSide(position);
        return setPosition(outPoint());
    }
    moveToSide(true);
    _iconBackPos = this->position();
}

void ActivityTheme_B_Move_Node::initPos() { placeAt(getBMoveThemePosition(sidebar().getThemeId(), _moveRect)); }

void ActivityTheme_B_Move_Node::updateThemeSpecailPos(const Value& data) {
    const Value& asked = data["pos"];
    if (!asked.has("x") || !asked.has("y")) return;
    const Vec2 world{static_cast<float>(asked["x"].asNumber()), static_cast<float>(asked["y"].asNumber())};
    _themeSpecailPos = position();
    // Only the height of the request is used; x stays, so the side is chosen from where the node
    // already stands.
    placeAt({position().x, parent()->localPoint(world).y});
}

void ActivityTheme_B_Move_Node::recoverThemeSpecailPos() {
    if (const auto before = std::exchange(_themeSpecailPos, {})) placeAt(*before);
}

void ActivityTheme_B_Move_Node::checkRecordPos() {
    if (std::exchange(_needRecordPos, false))
        setBMoveThemePosition(sidebar().getThemeId(), checkMovePosition(position()), _moveRect);
}

}
