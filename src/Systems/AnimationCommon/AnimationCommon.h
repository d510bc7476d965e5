#pragma once
// Ready motions for a node. They are actions: chain them with action::sequence, repeat, forever, wait and call.
//
//   node.run(action::sequence(action::wait(0.5f), anim::createAnimPop(node), anim::createAnimShaking()));

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "src/Systems/AnimationCommon/AnimationCommonConfig.h"

namespace ravo::anim {

// By a table of one's own:  AnimJump({{0.2f, 1.1f}, {0.1f, 1}}, size)
Action AnimJump(AnimConfig config, float base = 1);  ///< through its scales, each times `base`
Action AnimShaking(AnimConfig config);

// These shrink the node at once, and bring it back to the scale that it had.
Action createAnimJump(Node& node);
Action createAnimPop(Node& node);  ///< a node at 0.3 or less is not shrunk, and ends at 1
Action createAnimPopQuick(Node& node);
Action createAnimPopWithScale(Node& node);  ///< also makes it visible

// These start from the node as it is.
Action createAnimPop(float baseScale);
Action createAnimJump(float targetScale);
Action createAnimPopQuick(float baseScale);
Action createAnimPopByScale();  ///< around the scale that it has when the motion starts
Action createAnimBreakingDown(float baseScale = 1);
Action createAnimJumpByMulSacle(const Node& node, float multiplier = 1);
Action createAnimShaking();
Action createAnimScaleToBigAndShaking(float peak = 1.2f);
inline Action createAnimBigScaleToBigAndShaking() { return createAnimScaleToBigAndShaking(1.5f); }
Action createAnimMoveByUpDown();

/// As a step of a sequence: moves another node, and lasts as long. Without the node only its time passes.
Action onNode(NodeHandle node, Action motion);

}
