#include "engine/scene/Sprite.h"

namespace ravo {

void ClipNode::setStencil(Own<Node> stencil, float alphaThreshold) {
    if (_stencil) _stencil->removeFromParent();
    _stencil = addPart(std::move(stencil));
    _threshold = alphaThreshold;
}

/// A stencil's exact shape is for the eye: a finger only has to hit its box.
bool ClipNode::clipsPoint(Vec2 world) const {
    if (!_clips) return false;
    const Vec2 at = localPoint(world);
    if (_stencil) return _stencil->boundingBox().contains(at) == _inverted;
    return Rect{0, 0, size().width, size().height}.contains(at) == _inverted;
}

void ClipNode::visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) {
    if (!_clips) return Node::visit(renderer, parentWorld, parentTint);
    const Affine world = parentWorld * toParent();
    const Rect box{0, 0, size().width, size().height};
    const auto content = [&] { Node::visit(renderer, parentWorld, parentTint); };
    if (!_stencil && !_inverted) return renderer.clipped(box, world, content);
    const auto shape = [&] {
        // How far the clip itself has faded does not change its shape.
        if (_stencil)
            visitOther(*_stencil, renderer, world, {});
        else
            renderer.box(box, world, {});
    };
    renderer.stencil(shape, _threshold, _inverted, content);
}

}
