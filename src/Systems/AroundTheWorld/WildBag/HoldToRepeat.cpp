/*
 * Drives a button's single and repeated steps through a tagged action that runs on the button
 * itself, started and stopped by its touch events.
 */
#include "src/Systems/AroundTheWorld/WildBag/HoldToRepeat.h"

#include "engine/scene/Action.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"

namespace ravo {

namespace {

constexpr int kHoldTag = 41;

}

void addHoldToRepeat(Button& button, std::function<void()> step, float tolerance) {
    const auto clickAndStep = [step = std::move(step)] {
        atwRes().playMusic("click");
        step();
    };
    button.setHandler([&button, clickAndStep, tolerance](Button::Event event, const Touch& touch) {
        if (event == Button::Event::Moved) return;
        stopRepeating(button);
        if (event == Button::Event::Began) {
            Action repeat = action::forever(action::sequence(action::call(clickAndStep), action::wait(0.1f)));
            // A release is a step too: held for 1.25 seconds, the button steps at about 1.0, 1.1
            // and 1.2 and once more when let go.
            button.run(action::sequence(action::wait(1), std::move(repeat)), kHoldTag);
        }
        const float moved = std::max(std::abs(touch.at.x - touch.start.x), std::abs(touch.at.y - touch.start.y));
        // The larger of the two axis distances counts, and a tolerance of 0 ignores movement.
        if (event == Button::Event::Ended && (tolerance == 0 || moved < tolerance)) clickAndStep();
    });
}

void stopRepeating(Button& button) { button.stopAction(kHoldTag); }

void enableRepeating(Button& button, bool enabled) {
    if (button.enabled() != enabled) button.setEnabled(enabled);
    // The repeating action does not ask whether the button is enabled, so it has to be stopped
    // here.
    if (!enabled) stopRepeating(button);
}

}
