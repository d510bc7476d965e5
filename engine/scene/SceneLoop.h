#pragma once
// The life of the tree from frame to frame: whose turn it is, what is drawn in which order, and the memory of what was
// removed. The App owns one; nodes find it by themselves.

#include "engine/scene/Node.h"
#include "engine/scene/Script.h"
#include "engine/scene/Turns.h"

#include <map>

namespace ravo {

struct Node::Extra {
    std::map<std::string, Value, std::less<>> marks;
    std::vector<std::unique_ptr<Component>> components;
    std::vector<Own<Node>> parts;
    std::function<void()> onEnter, onExit;
    std::function<void(double)> update;
    Node* node = nullptr;
    Seat seat;
};

class SceneLoop {
public:
    SceneLoop();
    ~SceneLoop();
    SceneLoop(const SceneLoop&) = delete;
    static SceneLoop* current() { return _current; }

    void setScene(Own<Node> scene);  ///< the old one ends with all below it
    Node* scene() const { return _scene.get(); }
    Node& overlay() const { return *_overlay; }
    void clear();  ///< the end: nothing is left but an empty overlay

    // A frame, in this order.
    void open();                  ///< whoever has joined until now takes part
    void update(double seconds);  ///< update slots and components
    void act(double seconds);     ///< actions
    void draw(Renderer& renderer);
    void close();  ///< frees what was removed

    /// The visible nodes that have input listeners, in drawing order.
    std::vector<NodeHandle> listening() const;

private:
    friend class Node;
    friend struct ActionList;
    void join(Node& node);
    void leave(Node& node);
    void raise(Node& node);
    std::vector<Node*> raised() const;
    template <class F>
    void inOrder(F each) const;
    static Color tintBelow(const Node* node);
    static void collect(Node& node, std::vector<NodeHandle>& found);

    static SceneLoop* _current;
    Own<Node> _scene, _overlay;
    Turns<Node::Extra> _updates;
    Turns<Script> _scripts;
    std::vector<NodeHandle> _raised;  // those with a global z-order

    // Gone, but maybe still running its last callback.
    std::vector<Own<Node>> _removed;
    std::vector<std::unique_ptr<Script>> _ended;
    std::vector<std::function<void(double)>> _replaced;
};

}
