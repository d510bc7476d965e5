/*
 * Drives one scene and an overlay: open readies the lists, update and act give running nodes their
 * time, and draw and listening go over the roots in the same order. Nodes, scripts and update
 * functions taken out by callbacks wait in _removed, _ended and _replaced, so code still running
 * in them keeps its memory. close frees them and so must not be called from within such a
 * callback.
 */
#include "engine/scene/SceneLoop.h"

#include "engine/base/Guard.h"
#include "engine/scene/Listeners.h"

namespace ravo {

SceneLoop* SceneLoop::_current = nullptr;

SceneLoop::SceneLoop() {
    // Must come before the overlay enters, since enter joins the current loop.
    _current = this;
    _overlay = Node::create();
    _overlay->enter();
}

SceneLoop::~SceneLoop() {
    clear();
    _overlay->exit();
    _overlay.reset();
    close();
    _current = nullptr;
}

void SceneLoop::clear() {
    setScene(nullptr);
    _overlay->removeAllChildren();
    _overlay->stopActions();
    close();
}

void SceneLoop::setScene(Own<Node> scene) {
    if (_scene) {
        _scene->exit();
        _scene->end();
        _removed.push_back(std::move(_scene));
    }
    _scene = std::move(scene);
    if (_scene) _scene->enter();
}

// ---- Who takes part ----

void SceneLoop::join(Node& node) {
    if (node._globalZOrder != 0) raise(node);
    if (node._actions)
        for (const auto& script : node._actions->all) _scripts.join(*script);
    if (node._extra && (node._extra->update || !node._extra->components.empty())) _updates.join(*node._extra);
}

void SceneLoop::leave(Node& node) {
    if (node._actions)
        for (const auto& script : node._actions->all) _scripts.leave(*script);
    if (node._extra) _updates.leave(*node._extra);
}

// A script may drop itself while it runs, so it moves to _ended and leaves a null, which is erased
// after the loop. Without a current loop it is freed on return.
void ActionList::drop(const std::function<bool(const Script&)>& which) {
    SceneLoop* const loop = SceneLoop::current();
    std::vector<std::unique_ptr<Script>> here;
    auto& ended = loop ? loop->_ended : here;
    for (auto& script : all) {
        if (!which(*script)) continue;
        script->stop();
        if (loop) loop->_scripts.leave(*script);
        ended.push_back(std::move(script));
    }
    std::erase(all, nullptr);
}

// ---- A frame ----

void SceneLoop::open() {
    _updates.openFrame();
    _scripts.openFrame();
}

void SceneLoop::update(double seconds) {
    _updates.each([&](Node::Extra& extra) {
        Node& node = *extra.node;
        // Asked again before each call, as the one before may have paused or removed the node.
        const auto awake = [&] { return node._running && !node._paused; };
        for (size_t i = 0; i < extra.components.size() && awake(); ++i) {
            Component& component = *extra.components[i];
            if (!component._failed) component._failed = !guard("component", [&] { component.update(seconds); });
        }
        if (extra.update && awake() && !guard("update", [&] { extra.update(seconds); })) node.setUpdate({});
    });
}

void SceneLoop::act(double seconds) {
    _scripts.each([&](Script& script) {
        // A script is dropped once run returns true. One stopped during its own run is skipped,
        // because whoever stopped it has dealt with it already.
        if (script.node->_paused || !script.run(seconds) || script.stopped()) return;
        script.node->_actions->drop([&](const Script& each) { return &each == &script; });
    });
}

void SceneLoop::close() {
    const auto free = [](auto& gone) {
        // Moved out of the vector before it is destroyed, since its destructor may add to the same
        // vector and make that one reallocate.
        for (size_t i = 0; i < gone.size(); ++i) const auto freed = std::move(gone[i]);  // which may remove more
        gone.clear();
    };
    // Freeing one list may fill another, hence the rounds until the three are empty.
    while (!_removed.empty() || !_ended.empty() || !_replaced.empty()) {
        free(_ended);
        free(_replaced);
        free(_removed);
    }
}

// ---- Order ----

void SceneLoop::raise(Node& node) {
    if (std::ranges::find(_raised, NodeHandle(&node)) == _raised.end()) _raised.push_back(&node);
}

/// The nodes with a global order that show, lowest first.
std::vector<Node*> SceneLoop::raised() const {
    std::vector<Node*> found;
    for (const NodeHandle& each : _raised)
        if (Node* node = each.get(); node && node->_running && node->_globalZOrder != 0 && node->shown())
            found.push_back(node);
    std::ranges::stable_sort(found, {}, &Node::_globalZOrder);
    return found;
}

// Goes up to the root and multiplies on the way back, so a raised node gets the tint that
// Node::visit would hand it in the tree.
Color SceneLoop::tintBelow(const Node* node) {
    return node ? node->inherited(tintBelow(node->_parent) * node->_color) : Color{};
}

/// Calls `each` for all roots in drawing order: the scene, the overlay, and what has left the tree's order.
template <class F>
void SceneLoop::inOrder(F each) const {
    const std::vector<Node*> raised = this->raised();
    // Orders -1, 2, 5 put front at 2: -1 is drawn before the scene, the others after the overlay.
    const auto front = std::ranges::find_if(raised, [](const Node* node) { return node->_globalZOrder > 0; });
    std::for_each(raised.begin(), front, each);
    for (Node* root : {_scene.get(), _overlay.get()})
        if (root && root->_visible) each(root);
    std::for_each(front, raised.end(), each);
}

void SceneLoop::draw(Renderer& renderer) {
    // raise only adds, so entries that no longer count are dropped here.
    std::erase_if(_raised, [](const NodeHandle& each) { return !each || !each->_running || each->_globalZOrder == 0; });
    inOrder([&](Node* node) {
        const Node* parent = node->_parent;
        node->visit(renderer, parent ? parent->toWorld() : Affine{}, tintBelow(parent));
    });
}

std::vector<NodeHandle> SceneLoop::listening() const {
    std::vector<NodeHandle> found;
    inOrder([&](Node* node) { collect(*node, found); });
    return found;
}

// Follows the order of Node::visit, so what is drawn later also comes later in the list; a change
// to one order must be made in the other.
void SceneLoop::collect(Node& node, std::vector<NodeHandle>& found) {
    auto child = node._children.begin();
    const auto collectNext = [&] {
        Node& next = **child++;
        if (next._visible && next._globalZOrder == 0) collect(next, found);
    };
    while (child != node._children.end() && (*child)->_zOrder < 0) collectNext();
    if (node._listeners && !node._listeners->all.empty()) found.push_back(&node);
    while (child != node._children.end()) collectNext();
}

}
