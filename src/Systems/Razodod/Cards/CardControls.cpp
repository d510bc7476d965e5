/*
 * Gives buttons a tap rule that leaves scrolling alone, and nodes a few motions by scale. Each
 * motion first stops the node's running actions, so a new one replaces the old, and a `change`
 * that has not run by then is dropped.
 */
#include "src/Systems/Razodod/Cards/CardControls.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/RazododResources.h"

#include <cmath>

namespace ravo::cardControls {

namespace {
constexpr float kFlipPause = 0.01f, kMostTapTravel = 20;
}

void onTap(Button& button, BCMissionHost& dialog, std::function<void()> tap) {
    button.setSwallow(false);
    button.setHandler([host = Handle(&dialog), tap = std::move(tap)](Button::Event event, const Touch& touch) {
        const Vec2 way = touch.at - touch.start;
        // Each axis is measured by itself: a move of 15 by 25 is a drag, one of 15 by 18 still a
        // tap.
        if (event != Button::Event::Ended || std::abs(way.x) > kMostTapTravel || std::abs(way.y) > kMostTapTravel)
            return;
        if (!host || !host->missionHitTest(touch.at)) return;
        RazododResources::playMusic("click");
        tap();
    });
}

void rest(Node& node, float scale) {
    node.stopActions();
    node.setScale(scale);
}

void turnOver(Node& node, Function<void()> change) {
    rest(node);
    // `change` runs at zero width, where a swap of the content cannot be seen.
    node.run(action::sequence(action::scaleTo(kStep, Vec2{0, 1}), action::call(std::move(change)),
                              action::wait(kFlipPause), action::scaleTo(kStep, 1)));
}

void growIn(Node& node, float delay, float scale, Function<void()> change) {
    rest(node, 0);
    node.run(action::sequence(action::wait(delay), action::call(std::move(change)), action::wait(kFlipPause),
                              action::scaleTo(kStep, scale)));
}

void shrinkAndReset(Node& node, float delay, Function<void()> change) {
    rest(node);
    // The scale returns to 1 after `change`, which can therefore hide the node before it would
    // reappear.
    node.run(action::sequence(action::wait(delay), action::scaleTo(kStep, 0), action::call(std::move(change)),
                              action::call([&node] { node.setScale(1); })));
}

void shrinkAway(Node& node) {
    node.stopActions();
    node.run(action::scaleTo(kStep, 0));
}

}
