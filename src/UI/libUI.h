#pragma once
// The toolkit of everybody who shows something. Plain functions; each group has its own file.

#include "engine/scene/Node.h"

#include <string_view>

namespace ravo::libUI {

using ravo::isValidNode;

// Layouts. The answer holds the layout's top-level nodes; nullptr when the file is missing or broken.
Node* createCreatorNode(Node& parent, std::string_view path, int z = 0, Vec2 position = {});
Own<Node> createCreatorNode(std::string_view path);
// Compiled editor layouts are the same files.
Node* createCsbNode(Node& parent, std::string_view path, int z = 0, Vec2 position = {});
Own<Node> createCsb(std::string_view path);

}
