#pragma once
// The node types of a layout, each made from its own fields.

#include "engine/scene/Node.h"

namespace ravo {

class Fields;

/// Never nullptr: an unknown type gives a plain node, a missing image or font a stand-in, each with a line in the log.
Own<Node> makeLayoutNode(Fields& fields);

}
