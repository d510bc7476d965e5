/*
 * Binds taps to buttons and to plain nodes alike. A Button gets the handler itself; any other node
 * gets a TapArea, which listens for touches and decides whether one is a tap. The looks also put a
 * TapArea on a Button, there only to follow its pressed state. Touches merely set _pressed, and
 * update() compares it with what is shown and changes the nodes.
 */
#include "src/UI/TouchEvents.h"

#include "engine/scene/Button.h"
#include "src/Common/Music.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr float kDragDistance = 20;  // in x or in y; the same as that of a Button in a list
constexpr Color kDark{115, 115, 115, 255};

/// Hears taps on a node that is no button, and changes the look of what is pressed.
class TapArea : public Component {
public:
    enum class Look { Same, Zoom, Gray, Dark };
    std::function<void()> tap;
    // Without a limit, a finger may wander anywhere over the node and still tap.
    float tolerance = INFINITY;

    // One area per node, so binding again reuses it instead of adding a second listener.
    static TapArea& of(Node& node) {
        TapArea* area = node.component<TapArea>();
        return area ? *area : node.addComponent<TapArea>();
    }
    void attached() override {
        // A Button hears its own touches; a listener here would handle them twice.
        if (button()) return;
        _listener = addTouchListener(node(), {.began = [this](const Touch& touch) { return begin(touch); },
                                              .moved = [this](const Touch& touch) { _pressed = isTap(touch); },
                                              .ended = [this](const Touch& touch) { end(touch); },
                                              .cancelled = [this](const Touch&) { _pressed = false; }});
    }
    void setLook(Look look, float scale, std::vector<NodeHandle> nodes) {
        // Undoes the old look while its scale and nodes are still known; otherwise a pressed node
        // would stay changed.
        show(false);
        _look = look, _scale = scale, _nodes = std::move(nodes);
        if (_nodes.empty()) _nodes.push_back(&node());
    }
    void update(double) override {
        const bool pressed = button() ? button()->pressed() : _pressed;
        if (pressed != _shown) show(pressed);
    }

private:
    Button* button() const { return dynamic_cast<Button*>(&node()); }
    bool begin(const Touch& touch) {
        // A list scrolls under the finger, as it does under a button.
        _inList = false;
        for (const Node* each = node().parent(); each && !_inList; each = each->parent())
            _inList = static_cast<bool>(each->mark("isScrollView"));
        // In a list the touch is not swallowed, so the list can hear it too.
        setSwallow(node(), _listener, !_inList);
        // Refused without a handler, with the mark switched off, or outside the node. A refused
        // touch never shows as pressed.
        return _pressed = tap && node().mark("touchEnabled").asBool(true) && hits(node(), touch.at);
    }
    void end(const Touch& touch) {
        _pressed = false;
        // Judged again where the finger lifts: sliding off cancels the tap, and sliding back
        // restores it.
        if (!isTap(touch)) return;
        if (const auto call = tap) call();  // a copy: the call may replace itself
    }
    bool isTap(const Touch& touch) const {
        // In a list the limit is at most 20, for each axis by itself: 18 across and 18 down is a
        // tap, 25 across is not.
        const float most = _inList ? std::min(tolerance, kDragDistance) : tolerance;
        const Vec2 way = touch.at - touch.start;
        return hits(node(), touch.at) && std::abs(way.x) <= most && std::abs(way.y) <= most;
    }
    void show(bool pressed) {
        if (_shown == pressed) return;
        _shown = pressed;
        for (const NodeHandle& each : _nodes) {
            if (!each) continue;
            // Multiplied and divided back, so the node's own scale survives: 0.5 goes to 0.55 at
            // 1.1 and returns to 0.5.
            if (_look == Look::Zoom) each->setScale(each->scale() * (pressed ? _scale : 1 / _scale));
            if (_look == Look::Dark) each->setColor(pressed ? kDark : Color{});
            // Only sprites have the effect; other nodes in the list keep their look.
            auto* sprite = _look == Look::Gray ? dynamic_cast<Sprite*>(each.get()) : nullptr;
            if (sprite) sprite->setEffect(pressed ? Effect::Gray : Effect::None);
        }
    }
    Look _look = Look::Same;
    float _scale = 1;
    std::vector<NodeHandle> _nodes;
    ListenerId _listener = 0;
    bool _pressed = false, _shown = false, _inList = false;
};

void bindWithLook(Node* node, std::function<void()> tap, TapArea::Look look, float scale = 1,
                  std::vector<NodeHandle> nodes = {}) {
    if (!node) return;
    addTouchEvent(node, std::move(tap));
    TapArea::of(*node).setLook(look, scale, std::move(nodes));
}

}

void addTouchEvent(Node* node, std::function<void()> onTap) {
    // Stays empty when no handler is given, so binding an empty one clears the earlier handler and
    // its click sound.
    std::function<void()> tap;
    if (onTap)
        tap = [onTap = std::move(onTap)] {
            playMusic("click_btn");
            onTap();
        };
    // The cast gives null for a null node too, hence the test of `node` in the other branch.
    if (auto* button = dynamic_cast<Button*>(node))
        button->setOnTap(tap);
    else if (node)
        TapArea::of(*node).tap = tap;
}

void addTouchEventZoom(Node* button, std::function<void()> tap, float scale, std::vector<NodeHandle> nodes) {
    bindWithLook(button, std::move(tap), TapArea::Look::Zoom, scale, std::move(nodes));
}

void addTouchEventGray(Node* button, std::function<void()> tap, std::vector<NodeHandle> nodes) {
    bindWithLook(button, std::move(tap), TapArea::Look::Gray, 1, std::move(nodes));
}

void addTouchEventDark(Node* button, std::function<void()> tap, std::vector<NodeHandle> nodes) {
    bindWithLook(button, std::move(tap), TapArea::Look::Dark, 1, std::move(nodes));
}

void addTouchBtnMoveArea(Node* node, std::function<void()> tap) {
    addTouchEvent(node, std::move(tap));
    if (auto* button = dynamic_cast<Button*>(node))
        button->setTapTolerance(kDragDistance);
    else if (node)
        TapArea::of(*node).tolerance = kDragDistance;
}

void AddMouseMoveEvent(Node* node, std::function<void(Vec2 at)> moved) {
    if (node) addMouseListener(*node, {.moved = std::move(moved)});
}

}
