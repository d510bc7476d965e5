#include "src/Common/Nodes.h"

namespace ravo {

void setEnableRecursiveCascading(Node* node, bool enable) {
    if (!node) return;
    node->setCascades(enable, enable);
    for (const auto& child : node->children()) setEnableRecursiveCascading(child.get(), enable);
}

}
