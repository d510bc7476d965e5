#pragma once
// From a layout file to live nodes. docs/screens.md describes the file; its path is "<package>/ui/<layout>", or with
// the ending ".csb" that of a compiled editor layout.

#include "engine/App.h"
#include "engine/scene/Node.h"

namespace ravo {

class Button;

class CreatorUITools : public Single<CreatorUITools> {
public:
    /// A new node that holds the layout's top-level nodes; nullptr when the file is missing or broken.
    Own<Node> createUi(std::string_view path);
    /// Builds the top-level nodes under `node`, where item("root.btn_ok") finds them. Answers it, or nullptr.
    Node* createUi(std::string_view path, Node& node);
    Node* createUiNode(std::string_view path, Node& node) { return createUi(path, node); }
    Node* createUiByNode(std::string_view path, Node& parent) { return createUi(path, parent); }
};

/// Whether "<layout>_v" is a form of its own: a file of that name, or differences ("v") stated in the layout itself.
bool hasPortraitLayout(std::string_view layout);

/// The buttons below a built layout, a node before its children. Instances of one embedded layout repeat their paths.
struct LayoutButton {
    std::string path;
    Button* button;
};
std::vector<LayoutButton> layoutButtons(const Node& built);

}
