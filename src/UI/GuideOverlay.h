#pragma once
// A tutorial step: everything is dimmed and can't be touched, except the nodes that are lifted above the dimmer.
//
//   auto* guide = addChild(std::make_unique<GuideOverlay>(), 100);
//   guide->lift(&at("root.btn_open"));
//   guide->close();

#include "engine/scene/Node.h"

namespace ravo {

/// Hands, bubbles and texts are added as its children, from z-order 1. However it is removed, lifted nodes go back.
class GuideOverlay : public Node {
public:
    explicit GuideOverlay(float opacity = 170, float fadeSeconds = 0.2f);

    /// The node keeps its place on the screen and takes touches. While it is lifted its old path does not find it.
    void lift(Node* node);
    void putBack(const Node* node);  ///< to the parent, place and drawing order that it had
    void putAllBack();
    void setOnTap(std::function<void()> tap) { _onTap = std::move(tap); }  ///< on the dimmed area
    void close(float fadeSeconds = 0.2f);                                  ///< touches pass at once

protected:
    void exitStarted() override { putAllBack(); }

private:
    struct Lifted {
        NodeHandle node, parent;
        std::vector<NodeHandle> drawnAfter;  // siblings of the same z-order
        Vec2 position, scale;
        int zOrder;
    };
    std::vector<Lifted> _lifted;
    NodeHandle _dimmer;
    std::function<void()> _onTap;
};

}
