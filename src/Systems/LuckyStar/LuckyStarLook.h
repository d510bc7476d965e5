#pragma once
// Sounds, skeletons and motions that the lucky-star screens share.

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace ravo {

class Skeleton;

namespace lucky_star {

inline constexpr float kFade = 8 / 30.f;  ///< seconds, of masks and marks

void playSound(std::string_view name);
/// Adds a skeleton of the package that plays for ever.
Skeleton* addLoop(Node* holder, std::string_view skeleton, std::string animation = "animation");
void addTitle(Node& holder);
/// Adds the pointing hand to `parent`, right of `target`.
Node* addHand(Node& parent, Vec2 target);
std::string boxAnimation(int day, int pose);  ///< 1 opening, 2 open, 3 idle, 4 glowing

/// Fills the holder with a reward, coins first, centred on `middle`.
void showReward(Node& holder, const Value& reward, float scale, Vec2 middle);
void popBubble(Node& bubble);
void foldBubble(Node& bubble);
void fadeMaskIn(Node& mask, float opacity);
void fadeMaskOut(Node& mask);
void after(Node& node, float seconds, Function<void()> call);

}

}
