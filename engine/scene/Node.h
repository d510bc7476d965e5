#pragma once
// The scene tree. A parent owns its children; everybody else remembers a node by a Handle.

#include "engine/base/Geometry.h"
#include "engine/base/Handle.h"
#include "engine/base/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class Action;
class Node;
class Renderer;
class SceneLoop;
struct ActionList;
struct Listeners;

template <class T>
using Own = std::unique_ptr<T>;
using NodeHandle = Handle<Node>;

/// A behaviour attached to a node; it lives as long as the node.
class Component {
public:
    virtual ~Component() = default;
    Node& node() const { return *_node; }
    virtual void attached() {}      ///< node() is set
    virtual void update(double) {}  ///< each frame while the node is in the running scene and not paused

private:
    friend class Node;
    friend class SceneLoop;
    Node* _node = nullptr;
    bool _failed = false;
};

class Node : public Tracked {
public:
    Node();
    ~Node() override;
    static Own<Node> create();

    // The tree. Children stand in drawing order: by local z-order, then as they were added.
    template <class T>
    T* addChild(Own<T> child, int zOrder = 0) {
        T* added = child.get();
        adopt(Own<Node>(std::move(child)), zOrder);
        return added;
    }
    Node* parent() const { return _parent; }
    const std::vector<Own<Node>>& children() const { return _children; }
    /// Ends this node and all below it: their handles test false at once, their memory stays until the frame ends, so a
    /// node may remove itself from its own callback. Does nothing to a node without a parent.
    void removeFromParent();
    void removeAllChildren();
    /// Takes it out of the tree alive, with its actions and listeners. Don't destroy it in a callback of its own.
    Own<Node> detach();
    /// The same, straight into another parent; its position's numbers stay.
    void changeParent(Node& parent, int zOrder = 0);
    Node* childByName(std::string_view name) const;  ///< the first child of that name, or nullptr
    Node* childByTag(int tag) const;
    Node* item(std::string_view dotPath) const;    ///< "root.btn_ok", from this node's children down
    Node* find(std::string_view slashPath) const;  ///< "root/des/1"; the empty path is this node
    /// No step of any path: its children are found as if they were its parent's. For the holder of an embedded layout.
    void setNoStep(bool noStep) { _noStep = noStep; }
    bool isNoStep() const { return _noStep; }
    template <class T>
    T* item(std::string_view dotPath) const {
        return dynamic_cast<T*>(item(dotPath));
    }
    bool inScene() const { return _running; }  ///< below the running scene or the overlay

    // Geometry, in the parent's space.
    Vec2 position() const { return _position; }
    void setPosition(Vec2 position) { _position = position, _moved = true; }
    Vec2 scale() const { return _scale; }
    void setScale(float scale) { setScale({scale, scale}); }
    virtual void setScale(Vec2 scale);
    float rotation() const { return _rotation; }  ///< degrees, clockwise
    void setRotation(float degrees) { _rotation = degrees, _moved = true; }
    Vec2 anchor() const { return _anchor; }  ///< (0, 0) for a plain node, (0.5, 0.5) for everything that draws
    void setAnchor(Vec2 anchor) { _anchor = anchor, _moved = true; }
    virtual Size size() const { return _size; }  ///< content size, unscaled; a label lays its text out first
    virtual void setSize(Size size);
    Rect boundingBox() const;  ///< in the parent's space
    /// From this node's space (origin: the lower left of its box).
    const Affine& toParent() const {
        if (_moved) place();
        return _toParent;
    }
    Affine toWorld() const;
    Vec2 worldPoint(Vec2 here = {}) const { return toWorld().apply(here); }
    Vec2 localPoint(Vec2 world) const { return toWorld().inverse().apply(world); }
    /// True: what is below this node does not show there.
    virtual bool clipsPoint(Vec2 /*world*/) const { return false; }

    // Look. Opacity and colour reach the children where they cascade (both do unless switched off).
    bool visible() const { return _visible; }
    void setVisible(bool visible) {
        if (_visible != visible) toggleVisible();
    }
    bool shown() const;  ///< visible with all its parents
    uint8_t opacity() const { return _color.a; }
    void setOpacity(float opacity);  ///< 0..255, held inside
    Color color() const { return {_color.r, _color.g, _color.b, 255}; }
    virtual void setColor(Color color);  ///< its alpha is not used
    void setCascades(bool opacity, bool color);
    int zOrder() const { return _zOrder; }
    void setZOrder(int zOrder);  ///< below 0 it is drawn behind its parent
    /// Drawn after everything whose global order is lower, whatever the tree says, with all below it and outside of
    /// every clip. 0 follows the tree.
    void setGlobalZOrder(float order);

    const std::string& name() const { return _name; }
    void setName(std::string_view name) { _name = name; }
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }
    /// Small marks that one feature leaves on a node for another ("isHiding", "stopTag", "isScrollView").
    const Value& mark(std::string_view key) const;
    void setMark(std::string_view key, Value value);

    // Time. Actions are in Action.h; they belong to the node and die with it. Only a node in the scene has time. What
    // is started in a frame, from whatever callback, has its first turn in the next one. An update that throws is
    // reported and not called again.
    void run(Action action, int tag = 0);  ///< a tag other than 0 replaces the running action of that tag
    bool hasAction(int tag) const;
    void stopAction(int tag);
    void stopActions();
    size_t actionCount() const;
    void setUpdate(std::function<void(double seconds)> update);  ///< one slot a node; empty clears it
    void pause();  ///< holds this node's actions and updates, not its children's
    void resume();
    bool isPaused() const override { return _paused; }

    /// Life-cycle calls of the node's owner: entered the running scene, left it.
    void setOnEnter(std::function<void()> call);
    void setOnExit(std::function<void()> call);

    template <class C, class... Args>
    C& addComponent(Args&&... args) {
        auto component = std::make_unique<C>(std::forward<Args>(args)...);
        C& added = *component;
        attach(std::move(component));
        return added;
    }
    template <class C>
    C* component() const {
        for (const auto& each : components())
            if (auto* found = dynamic_cast<C*>(each.get())) return found;
        return nullptr;
    }

    // Input listeners are in Input.h; they belong to the node too.
    Listeners& listeners();
    const Listeners* listenersOrNone() const { return _listeners.get(); }

protected:
    /// `tint` is this node's colour and opacity with what its parents hand down.
    virtual void draw(Renderer&, const Affine& /*world*/, Color /*tint*/) {}
    /// For nodes that draw their children in another way: through a clip, or into a texture.
    virtual void visit(Renderer&, const Affine& parentWorld, Color parentTint);
    // The life of a node, in this order. Each may add, move and remove nodes.
    virtual void entered() {}            ///< into the running scene, before its children
    virtual void enterFinished() {}      ///< its children have entered too
    virtual void visibilityChanged() {}  ///< its own flag, not a parent's
    virtual void exitStarted() {}        ///< before its children leave
    virtual void exited() {}             ///< after them
    virtual void cleanedUp() {}          ///< removed for good, once; its handles test false already
    /// Something that lives with this node but is no child: it has time, and only this node draws it.
    Node* addPart(Own<Node> part);
    /// Draws a node that is not among the children: a clip's shape, what is painted on a canvas.
    static void visitOther(Node& node, Renderer& renderer, const Affine& parentWorld, Color parentTint) {
        node.visit(renderer, parentWorld, parentTint);
    }
    void sizeChanged() { _moved = true; }  ///< for a node that computes its own size

private:
    friend class SceneLoop;
    struct Extra;  // what few nodes have: marks, components, parts, life-cycle calls, the update slot
    void adopt(Own<Node> child, int zOrder);
    void insert(Own<Node> child);
    Own<Node> release(Node& child);
    Node* below(size_t index) const;
    void enter();
    void exit();
    void end();
    void toggleVisible();
    void place() const;
    Color inherited(Color tint) const;
    void attach(std::unique_ptr<Component> component);
    const std::vector<std::unique_ptr<Component>>& components() const;
    Extra& extra();

    // What each frame reads stands in front.
    Node* _parent = nullptr;
    std::vector<Own<Node>> _children;
    mutable Affine _toParent;
    Vec2 _position, _scale{1, 1}, _anchor;
    Size _size;
    float _rotation = 0, _globalZOrder = 0;
    Color _color;
    int _zOrder = 0, _tag = 0;
    mutable bool _moved = true;
    bool _visible = true, _cascadeOpacity = true, _cascadeColor = true, _paused = false, _noStep = false;
    bool _running = false, _gone = false;
    std::unique_ptr<ActionList> _actions;
    std::unique_ptr<Listeners> _listeners;
    std::unique_ptr<Extra> _extra;
    std::string _name;
};

/// True only for a node that still exists.
inline bool isValidNode(const AnyHandle& node) { return node.alive(); }

}
