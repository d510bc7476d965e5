/*
 * Stores listeners on their nodes and hands them touches, keys and mouse events. An event goes
 * through a snapshot of the scene's listeners; those that claim a touch are kept in _claimed, and
 * its moves and its end go to them alone. Callbacks may remove listeners or nodes, so hears() is
 * asked again right before a call. Moves and ends count only between touchBegan() and the end or
 * cancel of that touch.
 */
#include "engine/scene/Input.h"

#include "engine/base/Guard.h"
#include "engine/scene/Listeners.h"
#include "engine/scene/SceneLoop.h"

namespace ravo {

// ---- Listeners ----

static ListenerId add(Node& node, Listener listener) {
    // One counter serves all nodes, so an id is not tied to its node; the first one given out is
    // 1.
    static ListenerId last = 0;
    listener.id = ++last;
    node.listeners().all.push_back(std::make_shared<Listener>(std::move(listener)));
    return last;
}

ListenerId addTouchListener(Node& node, TouchListener listener) { return add(node, {.touch = std::move(listener)}); }
ListenerId addKeyListener(Node& node, std::function<bool(Key)> released) {
    return add(node, {.key = std::move(released)});
}
ListenerId addMouseListener(Node& node, MouseListener listener) { return add(node, {.mouse = std::move(listener)}); }

void setSwallow(Node& node, ListenerId touchListener, bool swallow) {
    if (!node.listenersOrNone()) return;
    for (const auto& each : node.listeners().all)
        if (each->id == touchListener) each->touch.swallow = swallow;
}

template <class F>
static void removeWhere(Node& node, F which) {
    if (!node.listenersOrNone()) return;
    // The assignment runs for matches only. The mark matters because a snapshot or _claimed may
    // still share the listener after it has left the node's list; hears() then turns it down.
    std::erase_if(node.listeners().all, [&](const auto& each) { return which(*each) && (each->removed = true); });
}
void removeListener(Node& node, ListenerId id) {
    removeWhere(node, [id](const Listener& each) { return each.id == id; });
}
void removeAllListeners(Node& node) {
    removeWhere(node, [](const Listener&) { return true; });
}

// The point is taken back into the node's own space, so a turned or scaled node is tested against
// its plain box. Only the clips of its ancestors are asked, not its own.
bool hits(const Node& node, Vec2 world) {
    const Size box = node.size();
    const Affine t = node.toWorld();
    // A zero determinant, as from a scale of 0, has no inverse.
    if (t.a * t.d == t.b * t.c) return false;  // shrunk to nothing
    if (!Rect{0, 0, box.width, box.height}.contains(t.inverse().apply(world))) return false;
    for (const Node* each = node.parent(); each; each = each->parent())
        if (each->clipsPoint(world)) return false;
    return true;
}

// ---- Asking ----

/// All that could hear now. A callback may end, hide or silence those behind it: see `hears`.
std::vector<Input::Heard> Input::fromTop() const {
    std::vector<Heard> heard;
    // An empty list silences keys and the mouse as well as touches while the scene changes.
    if (_betweenScenes) return heard;
    const std::vector<NodeHandle> nodes = SceneLoop::current()->listening();
    // Nodes run backwards, but the listeners of one node are asked in the order they were added.
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
        for (const auto& listener : (*node)->listenersOrNone()->all) heard.push_back({*node, listener});
    return heard;
}

// The handle is tested first, as the node may have died since the snapshot; the removed mark
// covers a listener taken off a living node.
static bool hears(const NodeHandle& node, const Listener& listener) {
    return node && node->inScene() && !listener.removed;
}

void Input::tell(std::string_view what, const std::function<void()>& call) {
    // A count and not a flag, since a callback can set off another touch or key before it returns.
    ++_telling;
    guard(what, call);
    --_telling;
}

void Input::touchBegan(Vec2 at) {
    if (_touching) return;
    // Set before anyone is asked, so that a touchBegan() from within a callback is turned away.
    _touching = true;
    _touch = {at, at, at};
    _began = _lastUsed = _clock.monotonic();
    for (const Heard& each : fromTop()) {
        const TouchListener& touch = each.listener->touch;
        if (!touch.began || !hears(each.node, *each.listener) || !each.node->shown()) continue;
        bool claimed = false;
        tell("touch began", [&] { claimed = touch.began(_touch); });
        if (!_touching) return;  // it ended or cancelled the touch itself
        if (!claimed) continue;
        _claimed.push_back(each);
        // Listeners in front that claimed without swallowing keep their claim; for example a list
        // and the button on it can both follow one finger.
        if (touch.swallow) break;
    }
}

void Input::moveTouch(Vec2 at) {
    _touch.previous = _touch.at;
    _touch.at = at;
    _lastUsed = _clock.monotonic();
    _touch.seconds = _lastUsed - _began;
}

// Loops by index and copies the entry because a callback may end the touch, which empties
// _claimed; the size is read anew at each turn, and the copy keeps the running listener alive.
void Input::tellClaimed(std::function<void(const Touch&)> TouchListener::*what) {
    for (size_t i = 0; i < _claimed.size(); ++i) {
        const Heard each = _claimed[i];
        const auto& call = each.listener->touch.*what;
        if (call && hears(each.node, *each.listener)) tell("touch", [&] { call(_touch); });
    }
}

void Input::touchMoved(Vec2 at) {
    if (!_touching) return;
    moveTouch(at);
    tellClaimed(&TouchListener::moved);
}

void Input::touchEnded(Vec2 at) {
    if (!_touching) return;
    moveTouch(at);
    endTouch(&TouchListener::ended);
}

void Input::touchCancelled() {
    if (_touching) endTouch(&TouchListener::cancelled);
}

// The claimed touch is cancelled here, so its listeners can still tidy up before the scene goes.
void Input::sceneEnds() {
    touchCancelled();
    _betweenScenes = true;
}

/// The touch is over before anybody hears of it: the callbacks may begin the next one.
void Input::endTouch(std::function<void(const Touch&)> TouchListener::*how) {
    _touching = false;
    const std::vector<Heard> claimed = std::exchange(_claimed, {});
    // Copied because a callback may begin the next touch, which overwrites _touch.
    const Touch touch = _touch;
    for (const Heard& each : claimed) {
        const auto& call = each.listener->touch.*how;
        if (call && hears(each.node, *each.listener)) tell("touch ended", [&] { call(touch); });
    }
}

// Goes from the top down until a listener takes the key; hidden nodes are passed over.
void Input::keyReleased(Key key) {
    _lastUsed = _clock.monotonic();
    for (const Heard& each : fromTop()) {
        if (!each.listener->key || !hears(each.node, *each.listener) || !each.node->shown()) continue;
        bool taken = false;
        tell("key", [&] { taken = each.listener->key(key); });
        if (taken) return;
    }
}

// A move reaches the listeners of hidden nodes too, and none can keep it from the rest. It counts
// neither for lastUsed() nor for isTelling().
void Input::mouseMoved(Vec2 at) {
    _mouse = at;
    for (const Heard& each : fromTop())
        if (const auto& moved = each.listener->mouse.moved; moved && hears(each.node, *each.listener))
            guard("mouse", [&] { moved(at); });
}

void Input::mouseScrolled(Vec2 at, Vec2 wheel) {
    _lastUsed = _clock.monotonic();
    for (const Heard& each : fromTop()) {
        const auto& scrolled = each.listener->mouse.scrolled;
        if (!scrolled || !hears(each.node, *each.listener) || !each.node->shown()) continue;
        bool taken = false;
        guard("mouse wheel", [&] { taken = scrolled(at, wheel); });
        if (taken) return;
    }
}

}
