/*
 * Builds layouts through CreatorUITools, either handed to the caller as owner or added to a
 * parent, which then owns them. A layout that can't be built leaves the parent unchanged and gives
 * nullptr.
 */
#include "src/UI/libUI.h"

#include "src/UI/CreatorUI/CreatorUITools.h"

namespace ravo::libUI {

Own<Node> createCreatorNode(std::string_view path) { return CreatorUITools::getInstance().createUi(path); }

Node* createCreatorNode(Node& parent, std::string_view path, int z, Vec2 position) {
    auto built = createCreatorNode(path);
    if (!built) return nullptr;
    built->setPosition(position);
    return parent.addChild(std::move(built), z);
}

Own<Node> createCsb(std::string_view path) { return createCreatorNode(path); }

Node* createCsbNode(Node& parent, std::string_view path, int z, Vec2 position) {
    return createCreatorNode(parent, path, z, position);
}

}
