#pragma once
// What the parts of the tapping game's screen share: the package's skeletons and sounds, and a few motions.

#include "engine/scene/Action.h"
#include "src/Common/Spine.h"

namespace ravo {

class Label;

namespace crazyClick {

inline constexpr float kMaskOpacity = 255 * 0.75f;

Skeleton* addSpine(Node& holder, std::string_view folder, SpinePlay how = {});
/// In place of what the holder has shown: the two clips of the player's language, one after the other.
void playLanguagePair(Node& holder, std::string_view folder, bool loopSecond = false);
Skeleton* addLogo(Node& holder, std::string_view clip);  ///< looping, in the player's language
void playSound(std::string_view name);

void popIn(Node& node, float delay = 0);
void shrinkAway(Node& node, std::function<void()> then = {});  ///< it is hidden then
void dim(Node& mask);
void undim(Node& mask, float seconds = 0.2f);  ///< it is hidden then
Action after(float seconds, std::function<void()> call);

/// Whole numbers, rounded down. The label is fitted to the number at which it ends.
void showTotal(Label& label, double number, float width);
void rollTotal(Label& label, double to, float seconds, float width);

}

}
