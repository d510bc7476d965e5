/*
 * Tells listeners when the mouse enters or leaves their nodes, with at most one registration
 * entered at a time. Every move looks for the registration under the mouse and compares it with
 * `_lastTriggerNode`; on a change the old one hears "out" first, then the new one "in", at once or
 * after its delay. Registrations are shared pointers, so one that is removed during its own
 * callback lives until the call ends.
 */
#include "src/UI/MouseStopControl.h"

#include "engine/scene/Action.h"
#include "src/UI/TouchEvents.h"

#include <algorithm>
#include <ranges>

namespace ravo {

static constexpr int kDelayedIn = 20043;  // the action's tag

struct MouseStopControl::Registration {
    NodeHandle node;
    Callback callback;
    Owner handler;
    double delayTime = 0;

    bool gone() const { return !node || handler.gone(); }
    // The bounding box is in the parent's coordinates, so the mouse is converted by the parent; a
    // node without one is never hit.
    bool contains(Vec2 mouse) const {
        if (!node->parent()) return false;
        const Rect box = node->boundingBox();
        const Vec2 at = node->parent()->localPoint(mouse);
        return box.contains(at) && at.x > box.x && at.y > box.y;  // an edge belongs to neither of two neighbours
    }
    void tell(Vec2 mouse, Hover hover) const {
        if (!handler.gone()) callback(mouse, hover);
    }
    void stopWaiting() const {
        if (node && delayTime > 0) node->stopAction(kDelayedIn);
    }
};

void MouseStopControl::addListener(Node* node, Callback callback, Owner handler, double delayTime) {
    if (!node) return;
    _events_tag.push_back(std::make_shared<Registration>(Registration{node, std::move(callback), handler, delayTime}));
    // The mark keeps a node with several registrations to one mouse event. It is not cleared on
    // removal, so adding the node again does not attach a second one.
    if (node->mark("_isInit")) return;
    node->setMark("_isInit", true);
    AddMouseMoveEvent(node, [this](Vec2 at) { mouseMoved(at); });
}

void MouseStopControl::mouseMoved(Vec2 at) {
    // Comes first because `contains` uses the node without testing it.
    std::erase_if(_events_tag, [](const Shared& each) { return each->gone(); });
    // Where nodes overlap, the one registered last wins.
    const auto lastFirst = _events_tag | std::views::reverse;
    const auto found = std::ranges::find_if(lastFirst, [at](const Shared& each) { return each->contains(at); });
    const Shared entered = found == lastFirst.end() ? nullptr : *found;
    if (entered == _lastTriggerNode) return;

    // The new registration is stored before "out" is told, so a callback that removes it clears
    // `_lastTriggerNode` and the test below sees that. Leaving during the delay cancels "in" but
    // still tells "out".
    if (const Shared left = std::exchange(_lastTriggerNode, entered)) {
        left->stopWaiting();
        left->tell(at, Hover::Out);
    }
    if (!entered || entered != _lastTriggerNode || entered->gone()) return;  // the "out" may have removed it
    if (entered->delayTime > 0)
        entered->node->run(action::sequence(action::wait(static_cast<float>(entered->delayTime)),
                                            action::call([entered, at] { entered->tell(at, Hover::In); })),
                           kDelayedIn);
    else
        entered->tell(at, Hover::In);
}

// Cancels a waiting "in" of the entered registration and forgets it without telling "out".
void MouseStopControl::remove(const std::function<bool(const Registration&)>& test) {
    if (_lastTriggerNode && test(*_lastTriggerNode)) std::exchange(_lastTriggerNode, nullptr)->stopWaiting();
    std::erase_if(_events_tag, [&](const Shared& each) { return test(*each); });
}

void MouseStopControl::removeListener(const Node* node, Owner handler) {
    remove([&](const Registration& each) { return each.node.get() == node && each.handler == handler; });
}

void MouseStopControl::removeNodeListener(const Node* node) {
    remove([&](const Registration& each) { return each.node.get() == node; });
}

void MouseStopControl::reset() {
    remove([](const Registration&) { return true; });
}

}
