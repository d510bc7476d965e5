/*
 * Tests touches against node boxes and binds click, button and key handlers to nodes. The hit
 * tests bring the touch into the node's own space and compare it with a box there; addClickEvent
 * uses them both when a touch begins and when it ends. The handlers for Button objects rely on the
 * button's events instead. Key listeners share one time of the last press taken, so a press
 * answered by one also holds back the others.
 */
#include "src/Common/Touch.h"

#include "engine/App.h"

namespace ravo {

// ---- Hits ----

static bool inside(Vec2 point, Rect box) {
    return point.x >= box.x && point.x <= box.right() && point.y >= box.y && point.y <= box.top();
}

// A node 100 wide at scale 2 is tested as 200 of its own units. That is 400 in its parent, where
// it is drawn 200 wide.
static Size grownBox(const Node& node) {
    return {node.size().width * node.scale().x, node.size().height * node.scale().y};
}

bool containsPoint(const Touch& touch, const Node& node) { return containsPointWithScale(touch, node, {0, 0, 1, 1}); }

bool containsPointByRepair(const Touch& touch, const Node& node) {
    return inside(node.localPoint(touch.at), {0, 0, node.size().width, node.size().height});
}

bool containsPointWithAncor(const Touch& touch, const Node& node) {
    const Size box = grownBox(node);
    return inside(node.localPoint(touch.at), {-box.width / 2, -box.height / 2, box.width, box.height});
}

bool containsPointWithScale(const Touch& touch, const Node& node, BoxPart part) {
    const Size box = grownBox(node);
    // With the default part, a box of 200 by 100 is hit from 20 to 150 across and from 25 to 82
    // upwards.
    return inside(node.localPoint(touch.at),
                  {box.width * part.minX, box.height * part.minY, box.width * (part.maxX - part.minX),
                   box.height * (part.maxY - part.minY)});
}

// ---- Touches ----

ListenerId addEventToNode(Node* node, TouchListener listener) {
    return node && listener.began ? addTouchListener(*node, std::move(listener)) : 0;
}

void removeClickEvent(Node* node) {
    if (node) removeAllListeners(*node);
}

void addClickEvent(Node* node, std::function<void()> clickEvent, ClickEvent options) {
    if (!node) return;
    // The listener lives as long as the node, and a removed node until the frame ends.
    Node& button = *node;
    const auto up = [&button, call = std::move(options.up)] {
        if (call) call(button);
    };
    addEventToNode(
        node, {.began =
                   [&button, down = std::move(options.down), anywhere = !!options.clickOutEvent](const Touch& touch) {
                       // With a clickOutEvent, a touch that begins outside is taken without
                       // `down`, yet `up` still follows, and letting go inside counts as a click.
                       const bool hit = containsPoint(touch, button);
                       if (hit && down) down(button);
                       return hit || anywhere;
                   },
               .ended =
                   [&button, up, click = std::move(clickEvent), out = options.clickOutEvent](const Touch& touch) {
                       up();
                       const auto& call = containsPoint(touch, button) ? click : out;
                       if (call) call();
                   },
               .cancelled = [up](const Touch&) { up(); },
               .swallow = !options.isIgnoreSwallow});
}

void addBtnEvent(Button* btn, std::function<void()> event) {
    constexpr int kMostMoves = 5;
    if (!btn) return;
    btn->setSwallow(false);
    // The count sits behind a shared pointer because the handler cannot change its own captures,
    // and copies of it must count together.
    btn->setHandler(
        [btn, event = std::move(event), moves = std::make_shared<int>(0)](Button::Event what, const Touch&) {
            // Counts move events, not distance: after five the release is still a tap, after six
            // it is not. A new press or a cancel starts again from zero.
            if (what == Button::Event::Moved)
                ++*moves;
            else if (what != Button::Event::Ended)
                *moves = 0;
            else if (btn->visible() && *moves <= kMostMoves && event)
                event();
        });
}

void specialBtnFunc(Node* btnNode, std::function<void()> event) {
    auto* button = btnNode ? btnNode->item<Button>("button") : nullptr;
    Node* normal = btnNode ? btnNode->childByName("normal") : nullptr;
    Node* press = btnNode ? btnNode->childByName("press") : nullptr;
    // If one part is missing, nothing is bound and the mark is not set either.
    if (!button || !normal || !press) return;
    // Handles, not pointers: either look may be gone by the time the button reports.
    const auto show = [normal = NodeHandle(normal), press = NodeHandle(press)](bool pressed) {
        if (normal) normal->setVisible(!pressed);
        if (press) press->setVisible(pressed);
    };
    btnNode->setMark("touchEnabled", true);
    show(false);
    button->setHandler([=, node = NodeHandle(btnNode), event = std::move(event)](Button::Event what, const Touch&) {
        const bool enabled = node && node->mark("touchEnabled");
        if (what == Button::Event::Began && enabled) show(true);
        if (what == Button::Event::Cancelled) show(false);
        if (what != Button::Event::Ended || !enabled) return;
        show(false);
        if (event) event();
    });
}

void zoomOnTouch(Node& sender, Button::Event event, float scale) {
    // Sets the scale outright, so it suits nodes whose normal scale is 1: with 0.1 they go to 1.1
    // and back. Moves are ignored, which keeps the node enlarged while the finger slides.
    if (event != Button::Event::Moved) sender.setScale(event == Button::Event::Began ? 1 + scale : 1);
}

// ---- The back key ----

namespace {
struct LastPress : Single<LastPress> {
    double taken = 0;
};
}

ListenerId addKeyboardEvent(Node* node, std::function<void()> func, KeyEvent options) {
    if (!node) return 0;
    return addKeyListener(*node, [func = std::move(func), options, over = false](Key key) mutable {
        // A spent listener answers false, so the key goes on to those below.
        if (over || key != options.key) return false;
        const double now = app().clock().monotonic();
        double& last = LastPress::getInstance().taken;
        // A press that comes too soon is swallowed, not passed down, and does not restart the
        // wait. After one taken at 10.0, a press at 10.2 is lost and one at 10.35 counts.
        if (now - last <= options.minColddownInterval) return true;
        last = now;
        // Set before the call, so that a press arriving during it finds the listener spent.
        // Without a function it is never spent and goes on blocking.
        over = func && options.onetimeonly;
        if (func) func();
        return true;
    });
}

}
