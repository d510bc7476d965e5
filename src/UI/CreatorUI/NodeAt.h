#pragma once
// Nodes that a layout must have. For one that may be absent there is Node::item.

#include "engine/scene/Node.h"

namespace ravo {

/// The node at a dot path below `from`. When it is missing or of another type, that is reported as a fault and the
/// result is a stand-in that shows nowhere. T: Node, Label, Sprite, Scale9Sprite, Button, ProgressBar, ClipNode,
/// Skeleton. `where` names the layout in the report; left out, the name of `from` does.
template <class T = Node>
T& nodeAt(const Node& from, std::string_view path, std::string_view where = {});

}
