#include "engine/scene/Sprite.h"

namespace ravo {

namespace {

Color mix(Color a, Color b) {
    const auto part = [](int x, int y) { return uint8_t((x * y + 127) / 255); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

}

ColorLayer::ColorLayer(Color color, Size size) {
    setColor(color);
    setOpacity(color.a);
    setSize(size);
}

void ColorLayer::draw(Renderer& renderer, const Affine& world, Color tint) {
    const auto corner = [&](float x, float y) {
        const Vec2 at = world.apply({x, y});
        return Vertex{at.x, at.y, 0, 0, tint};
    };
    const auto [width, height] = size();
    renderer.quad(nullptr, {corner(0, 0), corner(width, 0), corner(0, height), corner(width, height)});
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
    for (const Shape& shape : _shapes)
        renderer.polygon(shape.points, mix(shape.fill, tint), shape.border, mix(shape.borderColor, tint), world,
 _blend);
}

}
