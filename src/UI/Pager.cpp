/*
 * Turns pages from three inputs: swipes, the wheel and the arrows. Each is reduced to a step of 1
 * or -1 for turnBy, which drops it while the pager is disabled; turnTo then checks the range, and
 * showPage updates the arrows and tells the owner.
 */
#include "src/UI/Pager.h"

#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "src/UI/TouchEvents.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {
constexpr float kShortestSwipe = 50;
}

void addSwipeEvent(Node& node, std::function<void(float)> swiped, NodeHandle area) {
    const auto began = [area](const Touch& touch) {
        // The box is in the coordinates of the area's parent, so the touch is converted to that
        // space first.
        return !area || area->boundingBox().contains(area->parent()->localPoint(touch.at));
    };
    const auto released = [swiped = std::move(swiped)](const Touch& touch) {
        // Only start and end count: 80 units right and 40 back give 40, which is no swipe.
        const float distance = touch.at.x - touch.start.x;
        if (std::abs(distance) >= kShortestSwipe) swiped(distance);
    };
    addTouchListener(node, {.began = began, .ended = released, .swallow = false});
}

void registerMouseDirectionEvent(Node& checkNode, std::function<void(float)> doneFunc) {
    // A touch pad sends many small turns for one gesture: those that follow the first within this time are ignored.
    constexpr float kGestureSeconds = 0.4f;
    constexpr int kGestureTag = 7301;
    const auto scrolled = [&checkNode, doneFunc = std::move(doneFunc)](Vec2, Vec2 wheel) {
        // The stronger axis decides, and a tie goes to the vertical one. A wheel of (3, -1) gives
        // -3, hence -150: the next page.
        const float turn = std::abs(wheel.x) > std::abs(wheel.y) ? -wheel.x : wheel.y;
        if (turn == 0 || checkNode.hasAction(kGestureTag)) return true;
        checkNode.run(action::wait(kGestureSeconds), kGestureTag);
        doneFunc(turn * kShortestSwipe);
        return true;
    };
    addMouseListener(checkNode, {.scrolled = scrolled});
}

void Pager::attached() {
    // A distance of -80 gives 1, or -1 when reversed.
    const auto swiped = [this](float distance) { turnBy((distance < 0) != _config.reversed ? 1 : -1); };
    addSwipeEvent(node(), swiped, _config.swipeArea);
    registerMouseDirectionEvent(node(), [this](float distance) { turnBy(distance < 0 ? 1 : -1); });
    addTouchEvent(_config.previous.get(), [this] { turnBy(-1); });
    addTouchEvent(_config.next.get(), [this] { turnBy(1); });
    // The inner max keeps the bounds valid for a count of 0, which gives page 0. showPage is
    // called directly because turnTo would return early for the current page.
    _page = std::clamp(_config.first, 0, std::max(0, _config.count - 1));
    showPage();
}

void Pager::turnBy(int pages) {
    if (_enabled) turnTo(_page + pages);
}

void Pager::turnTo(int page) {
    if (page == _page || page < 0 || page >= _config.count) return;
    _page = page;
    showPage();
}

void Pager::showPage() {
    if (_config.previous) _config.previous->setVisible(_page > 0);
    if (_config.next) _config.next->setVisible(_page < _config.count - 1);
    if (_config.show) _config.show(_page);
}

}
