/*
 * Creates nodes of the various kinds, hangs them into a parent, and moves, hides or removes them
 * later. Most creators go through put, which places the new node and gives its ownership to the
 * parent; the pointer that comes back is merely borrowed. Functions that return Own leave the node
 * with the caller, who still has to add it.
 */
#include "engine/scene/Scene.h"
#include "src/Common/GameScene.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/NumberFont.h"
#include "src/UI/libUI.h"

namespace ravo::libUI {

Own<Node> createCreatorNode(std::string_view path) { return CreatorUITools::getInstance().createUi(path); }

Node* createCreatorNode(Node& parent, std::string_view path, int z, Vec2 position) {
    auto built = createCreatorNode(path);
    // A layout that could not be built leaves the parent unchanged, and the caller gets null.
    if (!built) return nullptr;
    built->setPosition(position);
    return parent.addChild(std::move(built), z);
}

Own<Node> createCsb(std::string_view path) { return createCreatorNode(path); }

Node* createCsbNode(Node& parent, std::string_view path, int z, Vec2 position) {
    return createCreatorNode(parent, path, z, position);
}

template <class T>
static T* put(Node& parent, Own<T> node, const Place& place) {
    // Lets a creator pass on a failed creation as null, so callers must test the result before
    // using it.
    if (!node) return nullptr;
    node->setPosition(place.position);
    node->setScale(place.scale);
    return parent.addChild(std::move(node), place.z);
}

Node* createNode(Node& parent, Place place) { return put(parent, Node::create(), place); }

Sprite* createSprite(Node& parent, std::string_view image, Place place) {
    return put(parent, Sprite::create(image), place);
}

Button* createButton(Node& parent, std::function<void()> onTap, std::string_view image, Place place) {
    Button* button = put(parent, Button::create(image), place);
    // The handler is attached after the button has joined its parent, and is dropped when there is
    // no button.
    if (button) button->setOnTap(std::move(onTap));
    return button;
}

Label* createFont(Node& parent, std::string_view fontFile, Place place) {
    return put(parent, FONTS::create(fontFile), place);
}

Own<Label> createFontTTF(std::string_view fontFile, float size) { return FONTS::create(fontFile, {}, size); }

Own<ProgressBar> createProgressBar(std::string_view image) { return ProgressBar::create(image); }
Own<ProgressBar> createProgressTimer(std::string_view image) {
    return ProgressBar::create(image, ProgressBar::Kind::Radial);
}

ClipNode* createContainer(Node& parent, Rect box, int z) {
    auto* container = put(parent, std::make_unique<ClipNode>(), {.position = {box.x, box.y}, .z = z});
    // No null test is needed, because make_unique never yields null and put therefore adds the
    // node.
    container->setSize({box.width, box.height});
    return container;
}

void removeNode(Node* node) {
    if (node) node->removeFromParent();
}

void setNodeVisible(Node* node, bool visible) {
    if (node) node->setVisible(visible);
}

void changeOnlyParent(Node* node, Node* parent, int z) {
    // A node without a parent has no old transform to convert from, so it is left alone.
    if (!node || !parent || !node->parent()) return;
    const Affine old = node->parent()->toWorld(), now = parent->toWorld();
    const auto length = [](float x, float y) { return std::hypot(x, y); };
    // The length of each transformed axis is the parent's scale in the world. From a parent at 2
    // to one at 0.5 the stretch is 4, which keeps the node's size on screen. The node's own
    // rotation is not converted.
    const Vec2 stretch{length(old.a, old.b) / length(now.a, now.b), length(old.c, old.d) / length(now.c, now.d)};
    // Must be worked out before changeParent, while node->parent() is still the old one.
    const Vec2 place = parent->localPoint(node->parent()->worldPoint(node->position()));
    node->changeParent(*parent, z);
    node->setPosition(place);
    node->setScale({node->scale().x * stretch.x, node->scale().y * stretch.y});
}

void hideOrSHowOtherNodeWithScene(const Node& node, bool show) {
    if (!scene()) return;
    // Climbs to the child of the scene that holds the node; that branch is spared. A node outside
    // the scene matches no branch, so then each child of the scene is switched.
    const Node* branch = &node;
    while (branch->parent() && branch->parent() != scene()) branch = branch->parent();
    for (const auto& each : scene()->children())
        if (each.get() != branch) each->setVisible(show);
}

}
