#include "engine/App.h"
#include "engine/scene/Sprite.h"

namespace ravo {

CanvasNode::CanvasNode(Size size) {
    setAnchor({0.5f, 0.5f});
    setSize(size);
    _target = app().renderer().makeTarget(int(std::ceil(size.width)), int(std::ceil(size.height)));
}

void CanvasNode::clear() {
    app().renderer().into(_target, [] { app().renderer().clear({0, 0, 0, 0}); });
}

void CanvasNode::paint(Node& node) {
    Renderer& renderer = app().renderer();
    renderer.into(_target, [&] { visitOther(node, renderer, {}, {}); });
}

void CanvasNode::draw(Renderer& renderer, const Affine& world, Color tint) {
    Vertex corners[4];
    for (int i = 0; i < 4; ++i) {
        const Vec2 at = world.apply({i & 1 ? float(_target->width) : 0, i & 2 ? float(_target->height) : 0});
        corners[i] = {at.x, at.y, i & 1 ? 1.f : 0.f, i & 2 ? 0.f : 1.f, tint};
    }
    renderer.quad(_target, corners, _blend);
}

}
