/*
 * Draws plain coloured shapes: a box as large as its node, and polygons that are collected once
 * and drawn each frame in the order they were added.
 */
#include "engine/scene/Sprite.h"

namespace ravo {

ColorLayer::ColorLayer(Color color, Size size) {
    setColor(color);
    // The alpha becomes the node's opacity, so a fade starts from it.
    setOpacity(color.a);
    setSize(size);
}

void ColorLayer::draw(Renderer& renderer, const Affine& world, Color tint) {
    renderer.box({0, 0, size().width, size().height}, world, tint);
}

DrawNode::DrawNode() { setAnchor({0.5f, 0.5f}); }

void DrawNode::polygon(std::vector<Vec2> points, Color fill, float border, Color borderColor) {
    _shapes.push_back({std::move(points), fill, borderColor, border});
}

size_t DrawNode::pointCount() const {
    size_t count = 0;
    for (const Shape& shape : _shapes) count += shape.points.size();
    return count;
}

void DrawNode::draw(Renderer& renderer, const Affine& world, Color tint) {
    // The stored colours stay as given; the tint is multiplied in anew for each drawing.
    for (const Shape& shape : _shapes)
        renderer.polygon(shape.points, shape.fill * tint, shape.border, shape.borderColor * tint, world, _blend);
}

}
