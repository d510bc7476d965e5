/*
 * Keeps a tree in which a parent owns its nodes and a node points back at its parent, and tells
 * nodes when they enter the running scene, leave it or end. Changes to the tree first put the
 * vectors and the parent pointer right and then call enter, exit or end, so callbacks meet the
 * tree in its new shape. Setters of geometry mark the transform stale, and toParent computes it
 * when asked. Actions, updates and global order go to the current SceneLoop, which also keeps
 * removed nodes in memory until its close.
 */
#include "engine/scene/Node.h"

#include "engine/base/Guard.h"
#include "engine/scene/Listeners.h"
#include "engine/scene/SceneLoop.h"

#include <numbers>

namespace ravo {

Node::Node() = default;
Node::~Node() = default;
Own<Node> Node::create() { return std::make_unique<Node>(); }

// ---- The tree ----

void Node::adopt(Own<Node> child, int zOrder) {
    if (!child) return;
    Node& added = *child;
    added._zOrder = zOrder;
    insert(std::move(child));
    // An ended parent ends what it is given, so that no live node hangs below a dead one. Under a
    // running parent, enter returns at once for a node that runs already.
    if (_gone)
        added.end();
    else if (_running)
        added.enter();
}

void Node::insert(Own<Node> child) {
    child->_parent = this;
    auto place = _children.end();
    // _children must stay sorted by z-order, since visit and SceneLoop::collect take the negative
    // ones from the front. Appending is enough unless the last child stands higher; then the place
    // is behind the last equal one: 0 put into 0, 0, 5 lands at index 2.
    if (!_children.empty() && _children.back()->_zOrder > child->_zOrder)
        place = std::ranges::upper_bound(_children, child->_zOrder, {},
                                         [](const Own<Node>& each) { return each->_zOrder; });
    _children.insert(place, std::move(child));
}

Own<Node> Node::release(Node& child) {
    const auto takeFrom = [&](std::vector<Own<Node>>& nodes) -> Own<Node> {
        const auto found = std::ranges::find(nodes, &child, &Own<Node>::get);
        if (found == nodes.end()) return nullptr;
        Own<Node> taken = std::move(*found);
        nodes.erase(found);
        return taken;
    };
    Own<Node> taken = takeFrom(_children);
    if (!taken && _extra) taken = takeFrom(_extra->parts);
    child._parent = nullptr;
    return taken;
}

void Node::removeFromParent() {
    if (!_parent) return;
    // self keeps the node alive while its callbacks run, though the tree has let go of it. Without
    // a current loop it is destroyed on return.
    Own<Node> self = _parent->release(*this);
    exit();
    end();
    if (SceneLoop* loop = SceneLoop::current()) loop->_removed.push_back(std::move(self));
}

void Node::removeAllChildren() {
    // The list is taken away and the parent pointers are cleared before the first callback. A
    // callback can then change _children, and a child that removes itself finds no parent and does
    // nothing.
    std::vector<Own<Node>> gone = std::exchange(_children, {});
    for (const auto& child : gone) child->_parent = nullptr;
    for (const auto& child : gone) {
        child->exit();
        child->end();
    }
    if (SceneLoop* loop = SceneLoop::current()) std::ranges::move(gone, std::back_inserter(loop->_removed));
}

Own<Node> Node::detach() {
    if (!_parent) return nullptr;
    Own<Node> self = _parent->release(*this);
    exit();
    return self;
}

void Node::changeParent(Node& parent, int zOrder) {
    if (!_parent) return;
    for (const Node* each = &parent; each; each = each->_parent)
        if (each == this) return reportFault("changeParent", "a node can't stand below itself");
    Own<Node> self = _parent->release(*this);
    // Between two running parents no exit is called and the enter in adopt returns at once, so the
    // node moves without life-cycle calls.
    if (!parent._running) exit();
    parent.adopt(std::move(self), zOrder);
}

void Node::setZOrder(int zOrder) {
    if (zOrder == _zOrder) return;
    _zOrder = zOrder;
    // Taken out and put in again to keep the order; it then stands last among equals: with A 0, B
    // 1, C 1, setting A to 1 gives B, C, A.
    if (Node* parent = _parent)
        if (Own<Node> self = parent->release(*this)) parent->insert(std::move(self));
}

/// First the children, then the parts; nullptr past the end.
Node* Node::below(size_t index) const {
    if (index < _children.size()) return _children[index].get();
    index -= _children.size();
    return _extra && index < _extra->parts.size() ? _extra->parts[index].get() : nullptr;
}

// Callbacks of enter and exit may add, move and remove whatever they like. So both go over what is below the node until
// nobody is left in the old state.
void Node::enter() {
    if (_running) return;
    _running = true;
    SceneLoop::current()->join(*this);
    guard("entered", [&] { entered(); });
    // Calls a copy, since the callback may set another onEnter and so destroy the function while
    // it runs.
    if (_extra && _extra->onEnter) guard("onEnter", [call = _extra->onEnter] { call(); });
    // Removing a node shifts the indexes: if A of A, B removes itself on entering, B slides to
    // index 0 while i goes on to 1, and the next pass finds it. When this node itself leaves the
    // scene, both loops stop and enterFinished is not called.
    for (bool again = true; again && _running;) {
        again = false;
        for (size_t i = 0; Node* each = _running ? below(i) : nullptr; ++i) {
            if (each->_running) continue;
            each->enter();
            again = true;
        }
    }
    if (_running) guard("enterFinished", [&] { enterFinished(); });
}

void Node::exit() {
    if (!_running) return;
    _running = false;
    SceneLoop::current()->leave(*this);
    guard("exitStarted", [&] { exitStarted(); });
    for (bool again = true; again;) {
        again = false;
        for (size_t i = 0; Node* each = below(i); ++i) {
            if (!each->_running) continue;
            each->exit();
            again = true;
        }
    }
    guard("exited", [&] { exited(); });
    if (_extra && _extra->onExit) guard("onExit", [call = _extra->onExit] { call(); });
}

/// For every handle the node and all below it are gone; their memory is not.
void Node::end() {
    if (std::exchange(_gone, true)) return;
    endLife();
    // The scripts are stopped but stay in the list, because one of them may be running at this
    // moment.
    if (_actions)
        for (const auto& script : _actions->all) script->stop();
    for (bool again = true; again;) {
        again = false;
        for (size_t i = 0; Node* each = below(i); ++i) {
            if (each->_gone) continue;
            each->end();
            again = true;
        }
    }
    guard("cleanedUp", [&] { cleanedUp(); });
}

Node* Node::addPart(Own<Node> part) {
    if (!part) return nullptr;
    Node& added = *extra().parts.emplace_back(std::move(part));
    added._parent = this;
    if (_gone)
        added.end();
    else if (_running)
        added.enter();
    return &added;
}

// ---- Finding ----

/// Of several children of one name the first below which the rest of the path leads on. Without a separator the path is
/// one name.
static Node* walk(const Node& from, std::string_view path, char separator) {
    const size_t end = separator ? path.find(separator) : path.npos;
    const std::string_view name = path.substr(0, end);
    if (name.empty()) return nullptr;
    for (const auto& child : from.children()) {
        Node* found = nullptr;
        if (child->isNoStep())
            found = walk(*child, path, separator);
        else if (child->name() == name)
            found = end == path.npos ? child.get() : walk(*child, path.substr(end + 1), separator);
        // Going on after a failed branch lets "a.b" succeed when the first "a" has no "b" but the
        // second one has.
        if (found) return found;
    }
    return nullptr;
}

Node* Node::childByName(std::string_view name) const { return walk(*this, name, '\0'); }

Node* Node::childByTag(int tag) const {
    const auto found = std::ranges::find(_children, tag, [](const Own<Node>& each) { return each->_tag; });
    return found == _children.end() ? nullptr : found->get();
}

Node* Node::item(std::string_view dotPath) const { return walk(*this, dotPath, '.'); }
Node* Node::find(std::string_view slashPath) const {
    return slashPath.empty() ? const_cast<Node*>(this) : walk(*this, slashPath, '/');
}

// ---- Geometry ----

void Node::setScale(Vec2 scale) { _scale = scale, _moved = true; }
void Node::setSize(Size size) { _size = size, _moved = true; }

// Puts scale, rotation and position together, then moves the origin back by the anchor. The angle
// is negated because degrees count clockwise: 90 at scale 1 gives sin -1 and cos 0, so a and d are
// 0, b is -1 and c is 1.
void Node::place() const {
    float sin = 0, cos = 1;
    if (_rotation != 0) {
        const float angle = -_rotation * (std::numbers::pi_v<float> / 180);
        sin = std::sin(angle);
        cos = std::cos(angle);
    }
    const Affine turned{cos * _scale.x, sin * _scale.x, -sin * _scale.y, cos * _scale.y, _position.x, _position.y};
    if (_anchor == Vec2{}) {
        _toParent = turned;
    } else {
        const Size box = size();
        // Anchor (0.5, 0.5), size 100 x 40 and position (200, 100) without scale or rotation put
        // the lower left corner at (150, 80).
        const Vec2 origin = turned.apply({-_anchor.x * box.width, -_anchor.y * box.height});
        _toParent = {turned.a, turned.b, turned.c, turned.d, origin.x, origin.y};
    }
    // Cleared last, since size() is virtual and may call sizeChanged while it lays out, which sets
    // the flag again.
    _moved = false;
}

Affine Node::toWorld() const {
    Affine world = toParent();
    for (const Node* each = _parent; each; each = each->_parent) world = each->toParent() * world;
    return world;
}

Rect Node::boundingBox() const {
    const Size box = size();
    return toParent().bounds({0, 0, box.width, box.height});
}

// ---- Look ----

void Node::toggleVisible() {
    _visible = !_visible;
    if (!_gone) visibilityChanged();
}

bool Node::shown() const {
    const Node* each = this;
    while (each && each->_visible) each = each->_parent;
    // Null means the walk passed the root without meeting a hidden node. A detached node can pass
    // too, so SceneLoop::raised asks for _running as well.
    return !each;
}

void Node::setOpacity(float opacity) {
    // The comparison also turns NaN into 0. The upper limit comes before the rounding to keep the
    // cast in range: 127.5 becomes 128, and 300 becomes 255.5 and then 255.
    _color.a = opacity > 0 ? static_cast<uint8_t>(std::min(opacity, 255.0f) + 0.5f) : 0;
}

void Node::setColor(Color color) { _color = {color.r, color.g, color.b, _color.a}; }
void Node::setCascades(bool opacity, bool color) { _cascadeOpacity = opacity, _cascadeColor = color; }

void Node::setGlobalZOrder(float order) {
    _globalZOrder = order;
    if (_running && order != 0) SceneLoop::current()->raise(*this);
}

Color Node::inherited(Color tint) const {
    if (!_cascadeColor) tint.r = tint.g = tint.b = 255;
    if (!_cascadeOpacity) tint.a = 255;
    return tint;
}

// By index, since what draws may add and remove nodes too.
void Node::visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) {
    const Affine world = parentWorld * toParent();
    const Color tint = parentTint * _color;
    if (_children.empty()) return draw(renderer, world, tint);
    const Color below = inherited(tint);
    size_t i = 0;
    const auto visitNext = [&] {
        Node& child = *_children[i++];
        // Children with a global order are left out, as SceneLoop::inOrder draws them as roots of
        // their own.
        if (child._visible && child._globalZOrder == 0) child.visit(renderer, world, below);
    };
    while (i < _children.size() && _children[i]->_zOrder < 0) visitNext();
    draw(renderer, world, tint);
    while (i < _children.size()) visitNext();
}

// ---- Time ----

void Node::run(Action action, int tag) {
    if (tag != 0) stopAction(tag);
    std::vector<Step> steps = std::move(action).steps();
    if (_gone || steps.empty()) return;
    auto script = std::make_unique<Script>(std::move(steps));
    script->node = this;
    script->tag = tag;
    if (_running) SceneLoop::current()->_scripts.join(*script);
    if (!_actions) _actions = std::make_unique<ActionList>();
    _actions->all.push_back(std::move(script));
}

bool Node::hasAction(int tag) const {
    return tag != 0 && _actions && std::ranges::find(_actions->all, tag, &Script::tag) != _actions->all.end();
}

void Node::stopAction(int tag) {
    if (tag != 0 && _actions) _actions->drop([tag](const Script& each) { return each.tag == tag; });
}

void Node::stopActions() {
    if (_actions) _actions->drop([](const Script&) { return true; });
}

size_t Node::actionCount() const { return _actions ? _actions->all.size() : 0; }

void Node::setUpdate(std::function<void(double)> update) {
    SceneLoop* const loop = SceneLoop::current();
    // The old function may be the one calling this, so the loop keeps it until close. What a move
    // leaves behind is unspecified, hence the null below.
    if (loop && _extra) loop->_replaced.push_back(std::move(_extra->update));
    extra().update = nullptr;
    // Wrapped, so that it lies on the heap: a small one would lose its captures when it replaces itself while it runs.
    if (update) _extra->update = [call = std::move(update)](double seconds) { call(seconds); };
    if (_running) loop->join(*this);
}

void Node::pause() { _paused = true; }
void Node::resume() { _paused = false; }

void Node::setOnEnter(std::function<void()> call) { extra().onEnter = std::move(call); }
void Node::setOnExit(std::function<void()> call) { extra().onExit = std::move(call); }

// ---- What few nodes have ----

Node::Extra& Node::extra() {
    if (!_extra) {
        _extra = std::make_unique<Extra>();
        _extra->node = this;
    }
    return *_extra;
}

const Value& Node::mark(std::string_view key) const {
    static const Value none;
    if (!_extra) return none;
    const auto found = _extra->marks.find(key);
    return found == _extra->marks.end() ? none : found->second;
}

void Node::setMark(std::string_view key, Value value) {
    extra().marks.insert_or_assign(std::string(key), std::move(value));
}

void Node::attach(std::unique_ptr<Component> component) {
    // The component lies on the heap, so the reference holds even if attached() adds more and the
    // vector grows.
    Component& added = *extra().components.emplace_back(std::move(component));
    added._node = this;
    if (_running) SceneLoop::current()->join(*this);
    added.attached();
}

const std::vector<std::unique_ptr<Component>>& Node::components() const {
    static const std::vector<std::unique_ptr<Component>> none;
    return _extra ? _extra->components : none;
}

Listeners& Node::listeners() {
    if (!_listeners) _listeners = std::make_unique<Listeners>();
    return *_listeners;
}

}
