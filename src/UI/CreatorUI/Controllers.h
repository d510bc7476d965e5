#pragma once
// The behaviours that a layout may attach to its nodes, by module path: "UI/CreatorUI/CreatorWidget".

#include "engine/scene/Node.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUI/CreatorWidget.h"

namespace ravo {

class DataPlace;

/// `entry` is a module path, or a record of `name` and `config`. An unknown one gives nullptr and a line in the log.
Component* addController(Node& node, const Value& entry);
Component* addController(Node& node, const Value& entry, DataPlace& place);

/// By the last step of its path ("CreatorLayout"); nullptr when the node has none.
Component* getController(const Node& node, std::string_view name);
/// The same by type, also on a node that was not found: getController<Animation>(node->item("root.cell")).
template <class C>
C* getController(const Node* node) {
    return node ? node->component<C>() : nullptr;
}

}
