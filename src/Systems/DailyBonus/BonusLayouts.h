#pragma once
// The layouts of the BONUS frame's pages and dialogs come in pairs, "<name>_h" and "<name>_v".

#include <string>

namespace ravo {

class Node;

/// The one of the pair that suits the window as it is held now.
std::string orientedLayout(std::string_view pair);
/// Builds a layout below `node`, and applies its override table, if it has one.
void buildLocalized(const std::string& layout, Node& node);

}
