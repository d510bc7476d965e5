#include "engine/scene/Sprite.h"

namespace ravo {

void ClipNode::setStencil(Own<Node> stencil, float alphaThreshold) {
    _stencil = std::move(stencil);
    _threshold = alphaThreshold;
}

bool ClipNode::clipsPoint(Vec2 world) const {
    if (!_clips || _stencil) return false;
    return !Rect{0, 0, size().width, size().height}.contains(localPoint(world));
}

void ClipNode::visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) {
    Node::visit(renderer, parentWorld, parentTint);
}

}
