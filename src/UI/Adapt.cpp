/*
 * Fits nodes to the window and tells them when its size changes. A component on the node compares
 * the window's size with the last one seen and calls back on a difference. The other functions
 * work on demand and keep nothing, so a caller that wants to stay fitted has to call them again
 * from that callback. Scales are taken from the x axis, which assumes evenly scaled parents.
 */
#include "src/UI/Adapt.h"

#include "engine/App.h"
#include "engine/base/Scheduler.h"
#include "engine/render/View.h"
#include "src/Common/Native.h"
#include "src/Include/Screen.h"

#include <algorithm>
#include <memory>

namespace ravo {

namespace {

class FollowsWindow : public Component {
public:
    std::function<void()> changed;
    /// A node that is paused gets no updates, but the window turns all the same: a slot stands still below a popup.
    void attached() override {
        // The task needs its own id to cancel itself, but the id is known only once every() has
        // returned; hence the shared holder. The handle tells when the node is gone.
        const auto look = std::make_shared<Scheduler::Id>();
        *look = app().scheduler().every(0, [look, handle = NodeHandle(&node())] {
            Node* self = handle.get();
            if (!self) return app().scheduler().cancel(*look);
            if (self->isPaused() && self->inScene()) self->component<FollowsWindow>()->update(0);
        });
    }
    void update(double) override {
        // The exchange stores the new size before changed() runs, so each new size is reported
        // once.
        if (const Size window = app().view().size(); window != std::exchange(_window, window)) changed();
    }

private:
    Size _window = app().view().size();
};

}

// A node has one follower, so a second call replaces the first callback. Nothing is called at
// once: the first layout is up to the caller.
void onWindowChanged(Node& node, std::function<void()> changed) {
    auto* follows = node.component<FollowsWindow>();
    if (!follows) follows = &node.addComponent<FollowsWindow>();
    follows->changed = std::move(changed);
}

void adaptBackground(Node* node) {
    if (!node || !node->parent() || node->size().width <= 0 || node->size().height <= 0) return;
    const Size window = app().view().size(), size = node->size();
    const float around = getWorldScale(node->parent());
    // The larger ratio covers the window: a 1000 x 1000 picture in a 1200 x 800 window gets 1.2,
    // not 0.8. Dividing by the parents' scale keeps that size on the screen.
    node->setScale(std::max(window.width / size.width, window.height / size.height) / (around > 0 ? around : 1));
    const Vec2 middle = getNodePos(node, window.center());
    // Must follow setScale, as it uses the new scale. With anchor 0 the node stands half its
    // scaled width left of the middle.
    const Vec2 fromMiddle{(node->anchor().x - 0.5f) * size.width * node->scale().x,
                          (node->anchor().y - 0.5f) * size.height * node->scale().y};
    node->setPosition(middle + fromMiddle);
}

void adaptBackgroundII(Node* node) { adaptBackground(node); }

float scaleToFit(Size design, Size room) { return std::min(room.width / design.width, room.height / design.height); }

Size spareRoom(Size design) {
    const Size window = app().view().size();
    const float scale = scaleToFit(design, window);
    // For a design of 1000 x 500 in a 1200 x 800 window the scale is 1.2, leaving 0 in width and
    // about 167 in height. The max keeps rounding from giving a negative rest.
    return {std::max(0.f, window.width / scale - design.width), std::max(0.f, window.height / scale - design.height)};
}

float getChromeScale() { return needAdaptChrome() ? SHRINKSCALE_V() : 1; }

void adaptRichText(Node* label, Node* other, float otherWidth, float room, float scale) {
    if (!label || !other) return;
    const float width = label->size().width, left = room - otherWidth;
    // A text 400 wide beside prizes of 200 in a room of 500 has 300 left and shrinks to 0.75. It
    // then stands at -200 and the prizes at 150 - 200 = -50. With no text or no room left, the
    // given scale stays.
    label->setScale(width > 0 && left > 0 ? std::min(scale, left / width) : scale);
    label->setPosition({-otherWidth, label->position().y});
    other->setPosition({width * label->scale().x / 2 - otherWidth, other->position().y});
}

float getWorldScale(const Node* node) {
    float scale = 1;
    for (; node; node = node->parent()) scale *= node->scale().x;
    return scale;
}

Vec2 getNodePos(const Node* node, Vec2 world) {
    return node && node->parent() ? node->parent()->localPoint(world) : world;
}

void setNodeGlobalZOrder(Node* node, float order) {
    if (node) node->setGlobalZOrder(order);
}

}
