/*
 * Moves an inner node behind a clipping view, by finger, by wheel or by a timed ride, and builds a
 * view of pages on top of that. _motion says who moves the list: Touched while a finger holds it,
 * Glide after its release, Travel during a ride, otherwise Rest. Drive brings each frame to
 * step(), which serves Glide and Travel. Whatever changes the offset goes through moveTo(), which
 * places the inner node and the bar and then tells the listener.
 */
#include "engine/scene/Lists.h"

namespace ravo {
namespace {

constexpr float friction = 2.6f;      // a gliding list keeps 1/e of its speed after 1/friction seconds
constexpr float spring = 14;          // how hard an end pulls back what has gone beyond it
constexpr float slowest = 12;         // units a second; anything slower stands
constexpr float wheelStep = 60;       // units for one click of the wheel
constexpr float speedMemory = 0.06f;  // seconds of a finger's way that count for the speed at its release

/// One axis of a list that nobody holds: it slows down inside, and is pulled back where it is beyond the end `held`.
/// Both by their exact solutions, so that a slow frame ends where two quick ones would.
void glideAxis(float& at, float held, float& speed, float seconds) {
    float beyond = at - held;
    if (beyond == 0) {
        // The speed decays exponentially and the way is its integral: 1300 units a second lead at
        // most 1300 / 2.6 = 500 units further.
        const float kept = std::exp(-friction * seconds);
        at += speed * (1 - kept) / friction;
        speed *= kept;
        if (std::abs(speed) < slowest) speed = 0;
        return;
    }
    // A critically damped spring, which comes back without swinging to and fro. Both lines below
    // need the speed from before this frame, so pull is taken first.
    const float pull = speed + spring * beyond, kept = std::exp(-spring * seconds);
    beyond = (beyond + pull * seconds) * kept;
    speed = (speed - spring * pull * seconds) * kept;
    // Near the end but still fast is only passing by. Once home, at becomes exactly held, which
    // the comparison with 0 above relies on.
    const bool home = std::abs(beyond) < 0.5f && std::abs(speed) < slowest;
    if (home) speed = 0;
    at = home ? held : held + beyond;
}

/// Where a finger takes an axis that ends at `end`: beyond it the list follows less and less.
float resisted(float at, float to, float end, float view) {
    constexpr float furthest = 0.35f;  // of the view
    const float room = view * furthest;
    const bool outward = std::abs(to - end) > std::abs(at - end);
    // Outward the list follows by half at the end and not at all at the furthest point. In a view
    // of 200 room is 70, so 35 beyond the end a way of 20 moves it by 5.
    const float follows = outward ? 0.5f * (1 - std::abs(at - end) / room) : 0.5f;
    return std::clamp(at + (to - at) * follows, end - room, end + room);
}

}

class ScrollView::Drive : public Component {
public:
    void update(double seconds) override { static_cast<ScrollView&>(node()).step(static_cast<float>(seconds)); }
};

ScrollView::ScrollView(Size size, Direction direction) : _direction(direction) {
    // Comes first, since setInnerSize() below works on it; the view's size must be set before that
    // too, as the limits are computed from both.
    _inner = addChild(Node::create());
    setMark("isScrollView", 1);
    addComponent<Drive>();
    ClipNode::setSize(size);
    setInnerSize(size);
    addTouchListener(*this, {.began =
                                 [this](const Touch& touch) {
                                     if (!_touchEnabled || !_dragEnabled || !hits(*this, touch.at)) return false;
                                     _motion = Motion::Touched;
                                     _speed = {};
                                     _touchSeconds = touch.seconds;
                                     return true;
                                 },
                             .moved = [this](const Touch& touch) { drag(touch); },
                             .ended = [this](const Touch& touch) { letGo(touch); },
                             .cancelled = [this](const Touch& touch) { letGo(touch); },
                             .swallow = false});
    addMouseListener(*this, {.scrolled = [this](Vec2 at, Vec2 turn) { return wheel(at, turn); }});
}

void ScrollView::setInnerSize(Size size) {
    const float grown = size.height - inner().size().height;
    inner().setSize(size);
    // Keeps the top of the content where it is: when the height grows from 300 to 400, an offset
    // of -100 becomes -200, and the top stays at 200.
    const Vec2 next{_offset.x, _offset.y - grown};
    const bool springs = _bounces && (_motion == Motion::Touched || _motion == Motion::Glide);
    _to = inside({_to.x, _to.y - grown});
    moveTo(springs ? next : inside(next));
    // Needed besides moveTo(), which returns early when the offset is the same, though the bar's
    // length depends on the sizes.
    placeBar();
}

void ScrollView::setSize(Size size) {
    const float grown = size.height - this->size().height;
    ClipNode::setSize(size);
    moveTo(inside({_offset.x, _offset.y + grown}));
    placeBar();
}

void ScrollView::setDragEnabled(bool enabled) {
    _dragEnabled = enabled;
    if (!enabled && _motion == Motion::Touched) letGo({});
}

void ScrollView::setTouchEnabled(bool enabled) {
    _touchEnabled = enabled;
    if (!enabled && _motion == Motion::Touched) letGo({});
}

// The height is not capped at 0: content of 150 in a view of 200 gets 50 as both its lowest and
// highest offset, and so hangs from the top.
Vec2 ScrollView::minOffset() const {
    return {std::min(0.0f, size().width - inner().size().width), size().height - inner().size().height};
}

Vec2 ScrollView::maxOffset() const { return {0, std::max(0.0f, minOffset().y)}; }

Vec2 ScrollView::inside(Vec2 offset) const {
    const Vec2 low = minOffset(), high = maxOffset();
    return {std::clamp(offset.x, low.x, high.x), std::clamp(offset.y, low.y, high.y)};
}

void ScrollView::setOffset(Vec2 offset, float seconds) {
    // A NaN would pass through the clamp in inside() and end up as the node's position.
    if (!std::isfinite(offset.x) || !std::isfinite(offset.y)) return;
    if (seconds > 0) {
        _motion = Motion::Travel;
        _from = _offset;
        _to = inside(offset);
        _passed = 0;
        _duration = seconds;
    } else {
        if (_motion != Motion::Touched) _motion = Motion::Rest;
        moveTo(inside(offset));
    }
}

void ScrollView::moveTo(Vec2 offset) {
    if (offset == _offset) return;
    _offset = offset;
    inner().setPosition(offset);
    placeBar();
    scrolled();
}

void ScrollView::scrolled() {
    if (const auto call = _onScroll) call();  // a copy: the call may replace itself
}

void ScrollView::drag(const Touch& touch) {
    if (_motion != Motion::Touched) return;
    const Affine toHere = toWorld().inverse();
    Vec2 way = toHere.apply(touch.at) - toHere.apply(touch.previous);
    const Vec2 low = minOffset(), high = maxOffset();
    if (_direction == Direction::Vertical || low.x == high.x) way.x = 0;
    if (_direction == Direction::Horizontal || low.y == high.y) way.y = 0;
    if (way == Vec2{}) return;
    _dragging = true;

    const float seconds = static_cast<float>(touch.seconds - _touchSeconds);
    _touchSeconds = touch.seconds;
    const float window = std::max(seconds, speedMemory);
    // An average over the window. After 0.015 s three quarters of the old speed remain and way /
    // 0.06 is added; after a pause longer than the window only the new way counts.
    _speed = _speed * (1 - seconds / window) + way * (1 / window);

    const Vec2 next = _offset + way, end = inside(next), here = inside(_offset);
    if (next == end || !_bounces) return moveTo(end);
    // As far as the end it has followed the finger all the way.
    const Vec2 from{here.x == _offset.x ? end.x : _offset.x, here.y == _offset.y ? end.y : _offset.y};
    // From -10 with a way of 30 and the end at 0, the first 10 count in full and the other 20 by
    // half, so the list stands at 10.
    moveTo({next.x == end.x ? end.x : resisted(from.x, next.x, end.x, size().width),
            next.y == end.y ? end.y : resisted(from.y, next.y, end.y, size().height)});
}

void ScrollView::letGo(const Touch& touch) {
    _dragging = false;
    if (_motion != Motion::Touched) return;
    if (!_inertia || touch.seconds - _touchSeconds > 2 * speedMemory) _speed = {};
    // Also without speed, because a list let go beyond its end must still be pulled back; glide()
    // finds its own rest.
    _motion = Motion::Glide;
}

void ScrollView::step(float seconds) {
    if (_motion == Motion::Glide) return glide(seconds);
    if (_motion != Motion::Travel) return;
    _passed += seconds;
    const float left = std::max(0.0f, 1 - _passed / _duration);
    // Set before moveTo(), so that a listener can start a new ride without having it cancelled
    // here. Halfway through the time an eighth of the way is left.
    if (left == 0) _motion = Motion::Rest;
    moveTo(_to - (_to - _from) * (left * left * left));
}

void ScrollView::glide(float seconds) {
    Vec2 next = _offset;
    const Vec2 held = inside(_offset);
    glideAxis(next.x, held.x, _speed.x, seconds);
    glideAxis(next.y, held.y, _speed.y, seconds);
    if (!_bounces) next = inside(next);
    // An unchanged offset counts as well as a lost speed: without bouncing, a list at its end may
    // have speed left but no way to go.
    if ((_speed == Vec2{} || next == _offset) && next == inside(next)) _motion = Motion::Rest;
    moveTo(next);
}

bool ScrollView::wheel(Vec2 at, Vec2 turn) {
    if (!_touchEnabled || !hits(*this, at)) return false;
    // An ordinary wheel turns only up and down, so a horizontal list takes that turn with its sign
    // reversed.
    if (_direction == Direction::Horizontal && turn.x == 0) turn.x = -turn.y;
    if (_direction == Direction::Horizontal) turn.y = 0;
    if (_direction == Direction::Vertical) turn.x = 0;
    if (minOffset() == maxOffset() || turn == Vec2{}) return false;
    setOffset(_offset - turn * wheelStep);
    return true;
}

void ScrollView::setScrollBar(bool shown) {
    if (shown == _bar.alive()) return;
    if (shown)
        _bar = addChild(std::make_unique<ColorLayer>(Color{255, 255, 255, 180}, Size{}), 1);
    else
        _bar->removeFromParent();
    placeBar();
}

void ScrollView::placeBar() {
    if (!_bar) return;
    constexpr float thickness = 5, shortest = 24;
    const bool upright = _direction != Direction::Horizontal;
    const float view = upright ? size().height : size().width;
    const float all = upright ? inner().size().height : inner().size().width;
    _bar->setVisible(all > view);
    if (all <= view) return;
    const float length = std::max(shortest, view * view / all);
    // The offset falls from 0 to view - all. With a view of 200, content of 800 and an offset of
    // -300 the part is 0.5, and the bar of 50 stands at 75. The clamp keeps it in view while the
    // list is beyond an end.
    const float part = std::clamp(-(upright ? _offset.y : _offset.x) / (all - view), 0.0f, 1.0f);
    const float at = part * (view - length);
    _bar->setSize(upright ? Size{thickness, length} : Size{length, thickness});
    _bar->setPosition(upright ? Vec2{size().width - thickness - 2, at} : Vec2{at, 2});
}

PageView::PageView(Size size) : ScrollView(size, Direction::Horizontal) { setTouchEnabled(false); }

Node* PageView::addPage(Own<Node> page) {
    // Counted before the page is added: the third page of a view 300 wide goes to 600.
    page->setPosition({pageCount() * size().width, 0});
    Node* added = inner().addChild(std::move(page));
    setInnerSize({pageCount() * size().width, size().height});
    return added;
}

int PageView::pageCount() const { return static_cast<int>(inner().children().size()); }
int PageView::page() const { return _page; }

void PageView::turnTo(int page, float seconds) {
    _page = std::clamp(page, 0, std::max(0, pageCount() - 1));
    setOffset({-_page * size().width, 0}, seconds);
}

}
