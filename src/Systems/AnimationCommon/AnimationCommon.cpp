#include "src/Systems/AnimationCommon/AnimationCommon.h"

#include "engine/scene/Node.h"

#include <span>
#include <utility>

namespace ravo::anim {

namespace {

struct Key {
    float duration, value;
};
constexpr Key kJump[] = {{0.15f, 1.25f}, {0.1f, 0.9f}, {0.1f, 1.05f}, {0.08f, 1}};
constexpr Key kPop[] = {{0.2f, 1.1f}, {0.1f, 0.92f}, {0.1f, 1}};
constexpr Key kQuickPop[] = {{0.1f, 1.1f}, {0.06f, 1}};
constexpr Key kBreakingDown[] = {{0, 2.5f}, {0.15f, 0.9f}, {0.1f, 1}};
constexpr Key kShake[] = {{0.05f, 8}, {0.1f, -16}, {0.1f, 16}, {0.05f, -8}};

Action scaleThrough(std::span<const Key> keys, float base) {
    std::vector<Action> steps;
    for (const Key& key : keys) steps.push_back(action::scaleTo(key.duration, key.value * base));
    return action::sequence(std::move(steps));
}

/// Answers the scale that it had.
float shrink(Node& node) {
    const float scale = node.scale().x;
    node.setScale(0.001f);
    return scale;
}

float shrinkUnlessSmall(Node& node) { return node.scale().x > 0.3f ? shrink(node) : 1; }

}

Action createAnimJump(Node& node) { return scaleThrough(kJump, shrink(node)); }
Action createAnimPop(Node& node) { return scaleThrough(kPop, shrinkUnlessSmall(node)); }
Action createAnimPopQuick(Node& node) { return scaleThrough(kQuickPop, shrinkUnlessSmall(node)); }
Action createAnimPopWithScale(Node& node) { return action::sequence(action::show(), scaleThrough(kPop, shrink(node))); }
Action createAnimPop(float baseScale) { return scaleThrough(kPop, baseScale); }
Action createAnimJump(float targetScale) { return scaleThrough(kJump, targetScale); }
Action createAnimPopQuick(float baseScale) { return scaleThrough(kQuickPop, baseScale); }
Action createAnimBreakingDown(float baseScale) { return scaleThrough(kBreakingDown, baseScale); }

Action createAnimPopByScale() {
    std::vector<Action> steps;
    float before = 1;
    for (const Key& key : kPop) {
        const float factor = key.value / std::exchange(before, key.value);
        steps.push_back(action::scaleBy(key.duration, {factor, factor}));
    }
    return action::sequence(std::move(steps));
}

Action createAnimJumpByMulSacle(const Node& node, float multiplier) {
    const float own = node.scale().x;
    return action::sequence(action::scaleTo(0.2f, own * multiplier), scaleThrough(kJump, multiplier),
                            action::scaleTo(0.1f, own));
}

Action createAnimShaking() {
    std::vector<Action> steps;
    for (const Key& key : kShake) steps.push_back(action::rotateBy(key.duration, key.value));
    return action::sequence(std::move(steps));
}

Action createAnimScaleToBigAndShaking(float peak) {
    return action::spawn(action::sequence(action::scaleTo(0.1f, peak), action::wait(0.2f), action::scaleTo(0.1f, 1)),
                         createAnimShaking());
}

Action createAnimMoveByUpDown() {
    return action::sequence(action::moveBy(0.5f, {0, 10}), action::moveBy(0.5f, {0, -10}));
}

}
