/*
 * Gives a node its own render target, into which other nodes are painted and which is then drawn
 * as one quad. Paintings add up until clear() makes the target transparent again.
 */
#include "engine/App.h"
#include "engine/scene/Sprite.h"

namespace ravo {

CanvasNode::CanvasNode(Size size) {
    setAnchor({0.5f, 0.5f});
    setSize(size);
    // Rounded up to whole pixels: a width of 100.5 gets a target 101 wide, and draw() uses that
    // size.
    _target = app().renderer().makeTarget(int(std::ceil(size.width)), int(std::ceil(size.height)));
}

void CanvasNode::clear() {
    Renderer& renderer = app().renderer();
    renderer.into(_target, [&] { renderer.clear({0, 0, 0, 0}); });
}

void CanvasNode::paint(Node& node) {
    Renderer& renderer = app().renderer();
    const bool visible = node.visible();
    // Shown for the painting only, so that a hidden node can be painted too; its own setting
    // returns afterwards.
    node.setVisible(true);
    renderer.into(_target, [&] { visitOther(node, renderer, {}, {}); });
    node.setVisible(visible);
}

void CanvasNode::draw(Renderer& renderer, const Affine& world, Color tint) {
    const float width = float(_target->width), height = float(_target->height);
    const auto corner = [&](float x, float y) {
        const Vec2 at = world.apply({x * width, y * height});
        // Flips the texture vertically: corner (0, 0) of the node takes texture coordinate (0, 1).
        return Vertex{at.x, at.y, x, 1 - y, tint};
    };
    renderer.quad(_target, {corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)}, _blend);
}

}
