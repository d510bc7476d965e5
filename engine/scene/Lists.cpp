/*
 * Moves a larger inner node behind a view, and shows long lists with a few cells that are used in
 * turn. Finger, wheel, glide, timed travel and code all end in moveTo(), which shifts the inner
 * node, places the bar and calls scrolled(); the table overrides that to hand out cells for the
 * rows in view. Drive feeds the passing time to step(), where _motion decides what goes on. The y
 * axis points up, so the top of a tall list shows at its lowest offset.
 */
#include "engine/scene/Lists.h"

namespace ravo {
namespace {

constexpr float spring = 14;      // of the bounce: higher is harder
constexpr float friction = 2.6f;  // share of its speed that a gliding list loses in a second, as a power of e
constexpr float slowest = 12;     // units a second; slower counts as standing
constexpr float wheelStep = 60;   // units for one click of the wheel

// Clamping does not remove NaN, and one such value would stay in every later sum.
float sane(float number) { return std::isfinite(number) ? number : 0; }

}

// Gives the view its time. The cast holds because the ScrollView constructor adds this component
// to itself.
class ScrollView::Drive : public Component {
public:
    void update(double seconds) override { static_cast<ScrollView&>(node()).step(static_cast<float>(seconds)); }
};

ScrollView::ScrollView(Size size, Direction direction) : _direction(direction) {
    _inner = addChild(Node::create());
    setMark("isScrollView", 1);
    addComponent<Drive>();
    ClipNode::setSize(size);
    // Needs the view's size set just before, since the limits of the offset are worked out from
    // both sizes.
    setInnerSize(size);
    listen();
}

void ScrollView::listen() {
    addTouchListener(*this, {.began =
                                 [this](const Touch& touch) {
                                     // Returning true even before the finger moves stops a glide
                                     // or a travel at once, as the motion and speed are replaced
                                     // here.
                                     if (!_touchEnabled || !hits(*this, touch.at)) return false;
                                     _motion = Motion::Drag;
                                     _speed = {};
                                     _touchSeconds = touch.seconds;
                                     return true;
                                 },
                             .moved = [this](const Touch& touch) { drag(touch); },
                             .ended = [this](const Touch&) { letGo(); },
                             .cancelled = [this](const Touch&) { letGo(); },
                             .swallow = false});
    addMouseListener(*this, {.scrolled = [this](Vec2 at, Vec2 turn) { return wheel(at, turn); }});
}

void ScrollView::setInnerSize(Size size) {
    // The distance from the view's lower edge to the content's top. With a view of 100, a height
    // of 300 and offset -200 it is 100; growing to 500 gives offset -400, and the top stays put.
    const float fromTop = inner().size().height + _offset.y;
    inner().setSize(size);
    moveTo(inside({_offset.x, fromTop - size.height}));
    // moveTo() does nothing when the offset is unchanged, but the bar's length depends on the
    // sizes too.
    placeBar();
}

void ScrollView::setSize(Size size) {
    const float grown = size.height - this->size().height;
    ClipNode::setSize(size);
    // A view that grows by 50 raises the offset by 50, so the content keeps its distance from the
    // upper edge.
    moveTo(inside({_offset.x, _offset.y + grown}));
    placeBar();
}

void ScrollView::setTouchEnabled(bool enabled) {
    _touchEnabled = enabled;
    if (!enabled && _motion == Motion::Drag) letGo();
}

Vec2 ScrollView::minOffset() const {
    // Only x is held at 0 or below. Content of 60 in a view of 100 gives y = 40 here and in
    // maxOffset(), which pins it to the top.
    return {std::min(0.0f, size().width - inner().size().width), size().height - inner().size().height};
}
Vec2 ScrollView::maxOffset() const { return {0, std::max(0.0f, minOffset().y)}; }

Vec2 ScrollView::inside(Vec2 offset) const {
    const Vec2 low = minOffset(), high = maxOffset();
    return {std::clamp(sane(offset.x), low.x, high.x), std::clamp(sane(offset.y), low.y, high.y)};
}

void ScrollView::setOffset(Vec2 offset, float seconds) {
    if (seconds > 0) {
        _motion = Motion::Travel;
        _from = _offset;
        _to = inside(offset);
        _passed = 0;
        _duration = seconds;
    } else {
        // A drag goes on after a jump from code; a glide or travel ends.
        if (_motion != Motion::Drag) _motion = Motion::Rest;
        moveTo(inside(offset));
    }
}

void ScrollView::moveTo(Vec2 offset) {
    if (offset == _offset) return;
    // The offset, the node and the bar are all up to date before scrolled(), whose callback may
    // read them or scroll again.
    _offset = offset;
    inner().setPosition(offset);
    placeBar();
    scrolled();
}

void ScrollView::scrolled() {
    // A copy is called, so the callback may replace itself through setOnScroll().
    if (const auto call = _onScroll) call();
}

void ScrollView::drag(const Touch& touch) {
    if (_motion != Motion::Drag) return;
    // Both points are converted, so that the content follows the finger in a scaled or turned view
    // too.
    const Affine toHere = toWorld().inverse();
    Vec2 way = toHere.apply(touch.at) - toHere.apply(touch.previous);
    if (_direction == Direction::Horizontal) way.y = 0;
    if (_direction == Direction::Vertical) way.x = 0;
    if (way == Vec2{}) return;
    _dragging = true;

    // The floor keeps two events at the same moment from dividing by zero.
    const float seconds = std::max(0.001f, static_cast<float>(touch.seconds - _touchSeconds));
    _touchSeconds = touch.seconds;
    const float share = std::min(1.0f, seconds / 0.06f);  // a mean over the last moments, not one jump of the finger
    // Longer gaps weigh more: 15 ms gives a share of 0.25, so 6 units in that time, a speed of
    // 400, add 100 to three quarters of the old speed. From 60 ms on, the old speed is forgotten.
    _speed = _speed * (1 - share) + way * (share / seconds);

    const Vec2 next = _offset + way, held = inside(next);
    // Beyond an edge, half of the excess is taken back at each move. Steps of 10 from the edge
    // reach 5, then 7.5, and never quite 10.
    moveTo(_bounces ? held + (next - held) * 0.5f : held);
}

void ScrollView::letGo() {
    _dragging = false;
    if (_motion != Motion::Drag) return;
    if (!_inertia) _speed = {};
    // Also entered without speed, because a list pulled past its edge still has to spring back.
    _motion = Motion::Glide;
}

bool ScrollView::wheel(Vec2 at, Vec2 turn) {
    if (!_touchEnabled || !hits(*this, at)) return false;
    // An ordinary wheel turns only in y, so a horizontal list takes that turn sideways.
    if (_direction == Direction::Horizontal && turn.x == 0) turn.x = -turn.y;
    if (_direction == Direction::Horizontal) turn.y = 0;
    if (_direction == Direction::Vertical) turn.x = 0;
    // Refusing here passes the wheel to the listeners behind, such as an outer list. A list that
    // can scroll takes the turn even at its end.
    if (minOffset() == maxOffset() || turn == Vec2{}) return false;
    setOffset(_offset - turn * wheelStep);
    return true;
}

void ScrollView::step(float seconds) {
    if (_motion == Motion::Travel) {
        _passed += seconds;
        const float left = std::max(0.0f, 1 - _passed / _duration);
        // Set before moveTo(), so that a callback that starts a new travel is not overruled.
        if (left == 0) _motion = Motion::Rest;
        // The rest of the way shrinks with the cube of the time left: at half time 0.125 of it
        // remains, so the list starts fast and arrives softly.
        moveTo(_to - (_to - _from) * (left * left * left));
    } else if (_motion == Motion::Glide) {
        const Vec2 held = inside(_offset);
        const auto axis = [&](float at, float edge, float& speed) {
            float beyond = at - edge;
            if (beyond == 0) {
                const float lost = std::exp(-friction * seconds);
                // The exact distance under steady friction, so the glide does not depend on the
                // frame rate. A speed of 260 carries the list less than 260 / 2.6 = 100 units.
                const float way = speed * (1 - lost) / friction;
                speed = std::abs(speed * lost) < slowest ? 0 : speed * lost;
                return at + way;
            }
            // Past an edge a damped spring takes over, also solved exactly for the elapsed time.
            // It snaps to the edge once it is within half a unit and slower than the limit;
            // otherwise it would creep towards it without end.
            const float pull = speed + spring * beyond, fade = std::exp(-spring * seconds);
            beyond = (beyond + pull * seconds) * fade;
            speed = (speed - spring * pull * seconds) * fade;
            if (std::abs(beyond) >= 0.5f || std::abs(speed) >= slowest) return edge + beyond;
            speed = 0;
            return edge;
        };
        Vec2 next{axis(_offset.x, held.x, _speed.x), axis(_offset.y, held.y, _speed.y)};
        if (!_bounces) next = inside(next);
        if (_speed == Vec2{} && next == inside(next)) _motion = Motion::Rest;
        moveTo(next);
    }
}

// A view that scrolls both ways gets the upright bar only.
void ScrollView::setScrollBar(bool shown) {
    if (shown == _bar.alive()) return;
    if (shown)
        _bar = addChild(std::make_unique<ColorLayer>(Color{255, 255, 255, 110}, Size{}), 1);
    else
        _bar->removeFromParent();
    placeBar();
}

void ScrollView::placeBar() {
    if (!_bar) return;
    const bool down = _direction != Direction::Horizontal;
    const float view = down ? size().height : size().width, all = down ? inner().size().height : inner().size().width;
    _bar->setVisible(all > view);
    if (all <= view) return;
    constexpr float thick = 5, least = 24;
    // The bar covers the share that shows: a view of 100 over 400 gives 25, but it is never
    // shorter than 24.
    const float length = std::max(least, view * view / all);
    // Offset 0 puts the bar at the lower or left end, the lowest offset at the other; the clamp
    // holds it there during a bounce.
    const float part = std::clamp(-(down ? _offset.y : _offset.x) / (all - view), 0.0f, 1.0f);
    const float at = part * (view - length);
    _bar->setSize(down ? Size{thick, length} : Size{length, thick});
    _bar->setPosition(down ? Vec2{size().width - thick - 2, at} : Vec2{at, 2});
}

struct TableView::Cells {
    struct Shown {
        int index;
        NodeHandle node;
    };
    Source source;
    // Running sums that never fall, which the binary search in showCells() relies on. Rows of 50,
    // 0 and 30 give 50, 50 and 80.
    std::vector<float> ends;  // of each row along the list, from the first one's start
    std::vector<Size> sizes;
    std::vector<Shown> shown;
    std::vector<NodeHandle> spare;
    bool busy = false, again = false;
};

TableView::TableView(Size size, Direction direction, Source source)
    : ScrollView(size, direction), _cells(std::make_unique<Cells>()) {
    _cells->source = std::move(source);
    reloadData();
}
TableView::~TableView() = default;

// The cells on show go back to the spare ones, and the sizes of all rows are asked for again, so
// the cost grows with the row count. The source must have cellSize as soon as count gives more
// than 0; its other functions may be left out.
void TableView::reloadData() {
    Cells& cells = *_cells;
    if (cells.busy) {
        cells.again = true;
        return;
    }
    for (auto& each : cells.shown) {
        if (each.node) each.node->setVisible(false);
        cells.spare.push_back(each.node);
    }
    cells.shown.clear();

    const bool down = direction() != Direction::Horizontal;
    const int count = cells.source.count ? std::max(0, cells.source.count()) : 0;
    cells.ends.resize(count);
    cells.sizes.resize(count);
    float end = 0;
    for (int i = 0; i < count; ++i) {
        const Size size = cells.source.cellSize(i);
        cells.sizes[i] = {std::max(0.0f, sane(size.width)), std::max(0.0f, sane(size.height))};
        end += down ? cells.sizes[i].height : cells.sizes[i].width;
        cells.ends[i] = end;
    }
    setInnerSize(down ? Size{size().width, end} : Size{end, size().height});
    // Needed besides setInnerSize(), which calls scrolled() only when the offset changes.
    showCells();
}

void TableView::scrolled() {
    if (_cells) showCells();
    ScrollView::scrolled();
}

Rect TableView::cellBox(int index) const {
    if (index < 0 || index >= static_cast<int>(_cells->ends.size())) return {};
    const Size size = _cells->sizes[index];
    const float end = _cells->ends[index];
    if (direction() == Direction::Horizontal) return {end - size.width, 0, size.width, size.height};
    // Rows are counted from the top but y runs upwards: in a height of 150, the first row of 50
    // stands at y = 100.
    return {0, inner().size().height - end, size.width, size.height};
}

void TableView::showCells() {
    Cells& cells = *_cells;
    if (cells.busy) {
        cells.again = true;
        return;
    }
    cells.busy = true;
    const bool down = direction() != Direction::Horizontal;
    // How far the view's start lies past the first row's start; negative while the list is pulled
    // beyond it.
    const float from = down ? inner().size().height + offset().y - size().height : -offset().x;
    const float to = from + (down ? size().height : size().width);
    // The first row that ends after the view's start. With rows of 50 and a view from 60 to 160,
    // that is row 1, and the loop below stops after row 3, which starts at 150.
    const int first =
        static_cast<int>(std::upper_bound(cells.ends.begin(), cells.ends.end(), from) - cells.ends.begin());
    int last = first;
    while (last < static_cast<int>(cells.ends.size()) && (last == 0 || cells.ends[last - 1] < to)) ++last;

    // Cells that left the view are freed before new rows are served, so scrolling can use them at
    // once.
    std::erase_if(cells.shown, [&](auto& each) {
        if (each.index >= first && each.index < last && each.node) return false;
        if (each.node) each.node->setVisible(false);
        cells.spare.push_back(each.node);
        return true;
    });
    for (int i = first; i < last; ++i) {
        const Rect box = cellBox(i);
        // Rows without length get no cell, and rows already on show are not filled again.
        if ((down ? box.height : box.width) <= 0 || cellAtIndex(i)) continue;
        // A cell may have been destroyed elsewhere, which leaves an empty handle here.
        std::erase_if(cells.spare, [](const NodeHandle& each) { return !each; });
        NodeHandle cell;
        if (cells.spare.empty()) {
            cell = inner().addChild(cells.source.newCell ? cells.source.newCell() : Node::create());
        } else {
            cell = cells.spare.back();
            cells.spare.pop_back();
        }
        // Entered before the filling, so that cellAtIndex() already finds the cell from within the
        // callback.
        cells.shown.push_back({i, cell});
        cell->setVisible(true);
        cell->setPosition({box.x, box.y});
        if (cells.source.fill) cells.source.fill(*cell, i);
    }
    cells.busy = false;
}

Node* TableView::cellAtIndex(int index) const {
    for (const auto& each : _cells->shown)
        if (each.index == index) return each.node.get();
    return nullptr;
}

void TableView::scrollToIndex(int index, float seconds) {
    const Rect box = cellBox(index);
    if (box == Rect{}) return;
    // Brings the row's upper edge to the view's: in a view of 100, a row whose top is at 200 needs
    // offset -100. setOffset() holds the result within the limits, so the last rows may stop short
    // of the top.
    setOffset(
        direction() == Direction::Horizontal ? Vec2{-box.x, offset().y} : Vec2{offset().x, size().height - box.top()},
        seconds);
}

}
