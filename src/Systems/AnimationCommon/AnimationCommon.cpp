/*
 * Builds motions from tables of durations and values, and runs none of them itself. A table's
 * scales are multiplied by a base, which is either given by the caller or read from the node. The
 * versions that take a node to shrink change it while the motion is being built, so it stays tiny
 * until the motion is run.
 */
#include "src/Systems/AnimationCommon/AnimationCommon.h"

#include <utility>

namespace ravo::anim {

namespace {

/// Answers the scale that it had.
float shrink(Node& node) {
    const float scale = node.scale().x;
    node.setScale(0.001f);
    return scale;
}

// A node this small is taken to be still shrunk by an earlier pop. Answering 1 keeps its tiny
// scale from becoming the size at which the new pop ends.
float shrinkUnlessSmall(Node& node) { return node.scale().x > 0.3f ? shrink(node) : 1; }

}

// With a base of 0.5 the pop table gives 0.55, 0.46 and 0.5. The table is read only during the
// call, so a braced list written in the call is fine.
Action AnimJump(AnimConfig config, float base) {
    std::vector<Action> steps;
    for (const AnimStep& step : config) steps.push_back(action::scaleTo(step.duration, step.value * base));
    return action::sequence(std::move(steps));
}

Action AnimShaking(AnimConfig config) {
    std::vector<Action> steps;
    for (const AnimStep& step : config) steps.push_back(action::rotateBy(step.duration, step.value));
    return action::sequence(std::move(steps));
}

// The node must have its full scale here, because whatever it has becomes the end of the jump.
Action createAnimJump(Node& node) { return AnimJump(AnimJumpConfig1, shrink(node)); }
Action createAnimPop(Node& node) { return AnimJump(AnimPopConfig1, shrinkUnlessSmall(node)); }
Action createAnimPopQuick(Node& node) { return AnimJump(AnimPopConfigQuick1, shrinkUnlessSmall(node)); }
Action createAnimPopWithScale(Node& node) {
    return action::sequence(action::show(), AnimJump(AnimPopConfig1, shrink(node)));
}
Action createAnimPop(float baseScale) { return AnimJump(AnimPopConfig1, baseScale); }
Action createAnimJump(float targetScale) { return AnimJump(AnimJumpConfig1, targetScale); }
Action createAnimPopQuick(float baseScale) { return AnimJump(AnimPopConfigQuick1, baseScale); }
Action createAnimBreakingDown(float baseScale) { return AnimJump(AnimBreakingDownConfig1, baseScale); }

Action createAnimPopByScale() {
    std::vector<Action> steps;
    float before = 1;
    for (const AnimStep& step : AnimPopConfig1) {
        // Turns the table's scales into ratios: 1.1, then 0.92 / 1.1, then 1 / 0.92. Their product
        // is 1, so the node ends at the scale it started from.
        const float factor = step.value / std::exchange(before, step.value);
        steps.push_back(action::scaleBy(step.duration, {factor, factor}));
    }
    return action::sequence(std::move(steps));
}

Action createAnimJumpByMulSacle(const Node& node, float multiplier) {
    const float own = node.scale().x;
    return action::sequence(action::scaleTo(0.2f, own * multiplier), AnimJump(AnimJumpConfig1, multiplier),
                            action::scaleTo(0.1f, own));
}

// The table's turns of 8, -16, 16 and -8 degrees add up to 0, so the node ends at its old angle.
Action createAnimShaking() { return AnimShaking(AnimShakingConfig1); }

Action createAnimScaleToBigAndShaking(float peak) {
    // Always ends at scale 1, whatever the node had before. Scaling takes 0.4 s and shaking 0.3 s,
    // so the whole lasts 0.4 s.
    return action::spawn(action::sequence(action::scaleTo(0.1f, peak), action::wait(0.2f), action::scaleTo(0.1f, 1)),
                         createAnimShaking());
}

Action createAnimMoveByUpDown() {
    return action::sequence(action::moveBy(0.5f, {0, 10}), action::moveBy(0.5f, {0, -10}));
}

Action onNode(NodeHandle node, Action motion) {
    // Must be read before `motion` is moved into the lambda.
    const float seconds = motion.duration();
    auto start = [node, motion = std::move(motion)] {
        // Runs a copy, so that the step can be repeated. The handle is checked at that moment, as
        // the node may have gone since the motion was built.
        if (node) node->run(motion.clone());
    };
    return action::sequence(action::call(std::move(start)), action::wait(seconds));
}

}
