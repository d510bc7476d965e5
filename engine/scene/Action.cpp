/*
 * Builds actions as flat lists of steps and supplies the easing curves for them. A group is one
 * step followed by the steps it holds, and its size counts itself and everything inside, so a
 * reader can jump from one child to the next. The functions in action make single steps or join
 * finished actions into such groups. Here the list is only built, copied and measured; steps()
 * hands it on.
 */
#include "engine/scene/Action.h"

#include "engine/scene/Script.h"

#include <limits>
#include <numbers>

namespace ravo {

namespace ease {

// A power on each half, meeting in the middle.
static float inOutCurve(float t, float rate) {
    // With rate 2, t = 0.25 gives 0.125 and t = 0.75 gives 0.875; both halves reach 0.5 in the
    // middle.
    return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
}
static float outPower(float t, float rate) { return 1 - std::pow(1 - t, rate); }
static float inPower(float t, float rate) { return std::pow(t, rate); }

Easing linear() {
    // A curve is a plain function pointer and cannot capture anything, so the rate travels beside
    // it; this curve ignores it.
    return {[](float t, float) { return t; }, 1};
}
Easing backOut() {
    return {[](float t, float) {
                const float u = t - 1;
                // The two factors differ by exactly 1, which makes the curve start at 0 (u = -1)
                // and end at 1 (u = 0).
                return 1 + u * u * (2.70158f * u + 1.70158f);
            },
            1};
}
Easing in(float rate) { return {inPower, rate}; }
Easing out(float rate) { return {inPower, 1 / rate}; }
Easing inOut(float rate) { return {inOutCurve, rate}; }
Easing sineIn() {
    return {[](float t, float) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); }, 1};
}
Easing sineOut() {
    return {[](float t, float) { return std::sin(t * std::numbers::pi_v<float> / 2); }, 1};
}
Easing cubicIn() { return in(3); }
Easing cubicOut() { return {outPower, 3}; }
Easing cubicInOut() { return inOut(3); }
Easing quadIn() { return in(2); }

}

// ---- Action ----

Action::Action(std::vector<Step> steps) : _steps(std::move(steps)) {}
Action::Action(Action&&) noexcept = default;
Action& Action::operator=(Action&&) noexcept = default;
Action::~Action() = default;

Action Action::eased(Easing easing) && {
    // Overwrites easings set earlier on inner actions, so the outermost call wins.
    for (Step& step : _steps) step.easing = easing;
    return std::move(*this);
}

Action Action::clone() const { return Action(_steps); }

// Length of the step at this index with all that it holds. A sequence of a wait of 1 and a spawn
// of 2 and 3 seconds takes 1 + 3 = 4.
static float durationFrom(const std::vector<Step>& steps, size_t at) {
    const Step& step = steps[at];
    // A repeat holds exactly one action, right behind it. Its count of 0 means without end.
    if (const auto* group = std::get_if<Repeat>(&step.what))
        return group->count ? durationFrom(steps, at + 1) * static_cast<float>(group->count)
                            : std::numeric_limits<float>::infinity();
    // A negative wait counts as no time here, though the step keeps its value.
    float sum = std::max(0.0f, step.duration), longest = sum;
    for (size_t i = 1; i < step.size; i += steps[at + i].size) {
        const float inside = durationFrom(steps, at + i);
        sum += inside;
        longest = std::max(longest, inside);
    }
    return std::holds_alternative<Spawn>(step.what) ? longest : sum;
}

// Needs at least one step, so it must not be called on an action whose steps were moved out.
float Action::duration() const { return durationFrom(_steps, 0); }

std::vector<Step> Action::steps() && { return std::move(_steps); }

namespace action {

template <class T>
static Action step(T what, float seconds = 0) {
    std::vector<Step> steps;
    // For other steps a negative time becomes 0: moveTo(-0.5, ...) is stored with 0, wait(-0.5)
    // with -0.5.
    const bool takesTime = seconds > 0 || std::is_same_v<T, Wait>;  // a wait of less than nothing has its meaning
    steps.push_back({.what = std::move(what), .duration = takesTime ? seconds : 0});
    return Action(std::move(steps));
}

/// Puts one step in front of those that it holds.
template <class T>
static Action group(T what, std::vector<Action> inside) {
    std::vector<Step> steps;
    steps.push_back({.what = what});
    for (Action& each : inside) std::ranges::move(std::move(each).steps(), std::back_inserter(steps));
    // Set last, when the inner steps are in. A sequence of a wait and a spawn of two moves has
    // five steps: the sequence's size is 5, the spawn's 3. An empty group has size 1 and takes no
    // time.
    steps.front().size = static_cast<uint32_t>(steps.size());
    return Action(std::move(steps));
}

Action wait(float seconds) { return step(Wait{}, seconds); }
// Held by a shared_ptr, so that copied steps call the same function object, along with any state
// it carries.
Action call(Function<void()> call) { return step(Call{std::make_shared<Function<void()>>(std::move(call))}); }
Action sequence(std::vector<Action> steps) { return group(Sequence{}, std::move(steps)); }
Action spawn(std::vector<Action> together) { return group(Spawn{}, std::move(together)); }

static Action repeated(Action action, int count) {
    std::vector<Action> inside;
    inside.push_back(std::move(action));
    return group(Repeat{count}, std::move(inside));
}
// A count of 0 or less becomes an empty sequence, because Repeat{0} would run forever.
Action repeat(Action action, int count) { return count > 0 ? repeated(std::move(action), count) : sequence({}); }
Action forever(Action action) { return repeated(std::move(action), 0); }

Action moveTo(float seconds, Vec2 to) { return step(MoveTo{to}, seconds); }
Action moveBy(float seconds, Vec2 by) { return step(MoveBy{by}, seconds); }
Action scaleTo(float seconds, float to) { return scaleTo(seconds, Vec2{to, to}); }
Action scaleTo(float seconds, Vec2 to) { return step(ScaleTo{to}, seconds); }
Action scaleBy(float seconds, Vec2 by) { return step(ScaleBy{by}, seconds); }
Action rotateTo(float seconds, float degrees) { return step(RotateTo{degrees}, seconds); }
Action rotateBy(float seconds, float degrees) { return step(RotateBy{degrees}, seconds); }
Action fadeTo(float seconds, float opacity) { return step(FadeTo{opacity}, seconds); }
Action fadeIn(float seconds) { return fadeTo(seconds, 255); }
Action fadeOut(float seconds) { return fadeTo(seconds, 0); }
Action tintTo(float seconds, Color color) { return step(TintTo{color}, seconds); }
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return step(BezierTo{control1, control2, end}, seconds);
}
Action bezierBy(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return step(BezierBy{control1, control2, end}, seconds);
}
Action jumpTo(float seconds, Vec2 to, float height, int jumps) {
    return step(JumpTo{to, {}, height, static_cast<float>(jumps)}, seconds);
}
Action tween(float seconds, std::function<void(Node&, float)> each) { return step(Tween{std::move(each)}, seconds); }

Action place(Vec2 at) { return moveTo(0, at); }
Action show() {
    // A tween without length serves as a one-time change; the fraction is ignored.
    return tween(0, [](Node& node, float) { node.setVisible(true); });
}
Action hide() {
    return tween(0, [](Node& node, float) { node.setVisible(false); });
}
Action removeSelf() { return step(Leave{}); }

}

}
