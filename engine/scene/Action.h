#pragma once
// What a node does over time:
//
//   window->run(action::sequence(action::wait(0.01), action::scaleTo(0.576, 1).eased(ease::backOut()),
//                                action::call([this] { opened(); })));
//
// An action belongs to its node and dies with it; pending calls are dropped. The one exception: the steps behind a
// removeSelf in the same sequence still run, in the same frame. Time left over by a step goes to the next one. An
// action that is started in a frame, from whatever callback, begins in the next one. A call that throws is reported and
// not made again; the action goes on.

#include "engine/base/Function.h"
#include "engine/base/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ravo {

class Node;

/// t is the elapsed fraction, the answer the covered one.
using Ease = float (*)(float t, float rate);
struct Easing {
    Ease curve;
    float rate;
};
namespace ease {
Easing linear();
Easing backOut();        ///< overshoots by 10 % near t = 0.58
Easing in(float rate);   ///< t^rate
Easing out(float rate);  ///< t^(1/rate): "rate 2" is the square root, not 1 - (1 - t)^2
Easing inOut(float rate);
Easing sineIn();
Easing sineOut();
Easing cubicIn();
Easing cubicOut();  ///< 1 - (1 - t)^3
Easing cubicInOut();
Easing quadIn();
}

struct Step;

class Action {
public:
    explicit Action(std::vector<Step> steps);
    Action(Action&&) noexcept;
    Action& operator=(Action&&) noexcept;
    ~Action();
    Action eased(Easing easing) &&;  ///< on a group: each of the moves in it
    Action clone() const;            ///< shares what it calls
    float duration() const;          ///< infinite for action::forever

    std::vector<Step> steps() &&;  ///< for the engine: Script.h

private:
    std::vector<Step> _steps;
};

namespace action {
Action wait(float seconds);  ///< 0 waits for the next frame; a negative time ends at once
Action call(Function<void()> call);
Action sequence(std::vector<Action> steps);
Action spawn(std::vector<Action> together);
template <class... More>
Action sequence(Action first, More... more) {
    std::vector<Action> steps;
    steps.push_back(std::move(first));
    (steps.push_back(std::move(more)), ...);
    return sequence(std::move(steps));
}
template <class... More>
Action spawn(Action first, More... more) {
    std::vector<Action> steps;
    steps.push_back(std::move(first));
    (steps.push_back(std::move(more)), ...);
    return spawn(std::move(steps));
}
Action repeat(Action action, int count);
Action forever(Action action);  ///< an action without a length runs once a frame

// "To" ends at its target. "By" adds to what others do to the node meanwhile, so that two of them add up.

Action moveTo(float seconds, Vec2 to);
Action moveBy(float seconds, Vec2 by);
Action scaleTo(float seconds, float to);
Action scaleTo(float seconds, Vec2 to);
Action scaleBy(float seconds, Vec2 by);
Action rotateTo(float seconds, float degrees);  ///< by the shorter way
Action rotateBy(float seconds, float degrees);
Action fadeTo(float seconds, float opacity);
Action fadeIn(float seconds);  ///< from the opacity that it has
Action fadeOut(float seconds);
Action tintTo(float seconds, Color color);
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action bezierBy(float seconds, Vec2 control1, Vec2 control2, Vec2 end);  ///< all three from where the node stands
Action jumpTo(float seconds, Vec2 to, float height, int jumps);
Action progressFromTo(float seconds, float from, float to);  ///< on a ProgressBar, percent
Action frames(std::vector<std::string> frameNames, float secondsEach,
              bool loop);  ///< on a Sprite; unknown ones are left out
/// `step` gets the eased fraction each frame, 1 at the end.
Action tween(float seconds, std::function<void(Node&, float)> step);

Action place(Vec2 at);
Action show();
Action hide();
Action removeSelf();
}

}
