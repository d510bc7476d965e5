#pragma once
// The touch rule and the motions that all parts of a mission card share.

#include "engine/base/Function.h"
#include "engine/base/Handle.h"

#include <functional>

namespace ravo {

class BCMissionHost;
class Button;
class Node;

namespace cardControls {

inline constexpr float kStep = 0.2f;  ///< seconds of one shrink or growth

/// The list goes on scrolling under the button. A drag is no tap, and neither is a touch outside the list's strip.
void onTap(Button& button, BCMissionHost& dialog, std::function<void()> tap);

/// Stops the node and puts it at a scale.
void rest(Node& node, float scale = 1);
/// Squeezes it flat, runs `change`, and widens it again.
void turnOver(
    Node& node, Function<void()> change = [] {});
/// Drops it to nothing at once; after the delay it runs `change` and grows.
void growIn(
    Node& node, float delay, float scale, Function<void()> change = [] {});
/// After the delay it shrinks away, then runs `change` and stands at full size again.
void shrinkAndReset(Node& node, float delay, Function<void()> change);
void shrinkAway(Node& node);

}

}
