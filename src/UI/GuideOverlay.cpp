/*
 * Dims the screen with a large black layer that claims touches, and raises chosen nodes above it
 * by making them its own children. lift() records where a node came from, putBack() restores that
 * from the record, and closing or leaving the scene puts back what is still lifted.
 */
#include "src/UI/GuideOverlay.h"

#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "src/Common/FadeAway.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

GuideOverlay::GuideOverlay(float opacity, float fadeSeconds) {
    constexpr float kSide = 8000;  // covers the window from any parent
    _dimmer = addChild(std::make_unique<ColorLayer>(Color{0, 0, 0, 255}, Size{kSide, kSide}), -1);
    _dimmer->setPosition({-kSide / 2, -kSide / 2});
    _dimmer->setOpacity(0);
    _dimmer->run(action::fadeTo(fadeSeconds, opacity));
    const auto tapped = [this](const Touch&) {
        if (const auto call = _onTap) call();  // a copy: the call may replace itself
    };
    addTouchListener(*_dimmer, {.began = [](const Touch&) { return true; }, .ended = tapped});
}

void GuideOverlay::lift(Node* node) {
    if (!node || !node->parent() || node->parent() == this) return;
    Lifted lifted{node, node->parent(), {}, node->position(), node->scale(), node->zOrder()};
    bool isAfter = false;
    for (const Own<Node>& sibling : node->parent()->children()) {
        // Among equal z-orders the place in the list decides what is drawn on top, so the siblings
        // behind the node are noted.
        if (isAfter && sibling->zOrder() == node->zOrder()) lifted.drawnAfter.emplace_back(sibling.get());
        isAfter = isAfter || sibling.get() == node;
    }
    _lifted.push_back(std::move(lifted));
    libUI::changeOnlyParent(node, this);
}

void GuideOverlay::putBack(const Node* node) {
    const auto found = std::ranges::find_if(_lifted, [node](const Lifted& each) { return each.node.get() == node; });
    if (found == _lifted.end()) return;
    const Lifted lifted = std::move(*found);
    _lifted.erase(found);
    if (!lifted.node) return;
    // Its old parent is gone, so the node has no place to return to.
    if (!lifted.parent) return lifted.node->removeFromParent();
    lifted.node->changeParent(*lifted.parent, lifted.zOrder);
    lifted.node->setPosition(lifted.position);
    lifted.node->setScale(lifted.scale);
    // The node came back as the last of its z-order. From A, N, B it is now A, B, N; adding B
    // again restores A, N, B.
    for (const NodeHandle& sibling : lifted.drawnAfter)
        if (sibling && sibling->parent() == lifted.parent.get())
            sibling->changeParent(*lifted.parent, sibling->zOrder());
}

// Each pass erases one record, even that of a node that has died, whose handle matches as null; so
// the loop ends.
void GuideOverlay::putAllBack() {
    while (!_lifted.empty()) putBack(_lifted.back().node.get());
}

void GuideOverlay::close(float fadeSeconds) {
    putAllBack();
    if (_dimmer) removeAllListeners(*_dimmer);
    fadeAway(*this, fadeSeconds);
}

}
