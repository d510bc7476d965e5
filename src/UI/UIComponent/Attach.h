#pragma once
#include "engine/App.h"
#include "engine/scene/Node.h"

namespace ravo {

/// The node that stands in for one that a layout lacks. Nobody sees it.
struct SpareNode : Single<SpareNode> {
    Own<Node> node = Node::create();
};

/// Gives a node a behaviour, once: asked again, the answer is the one that it has. A layout may lack the node; what is
/// then set on the answer shows nowhere.
template <class C>
C& ctorUIComponent(Node* node) {
    if (!node) node = SpareNode::getInstance().node.get();
    if (C* had = node->component<C>()) return *had;
    return node->addComponent<C>();
}

template <class C>
bool hasUIComponent(const Node* node) {
    return node && node->component<C>();
}

}
