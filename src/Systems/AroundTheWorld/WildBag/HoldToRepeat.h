#pragma once
// The wild bag's plus and minus: a tap is one step; held for a second, the button steps ten times a second.

#include "engine/scene/Button.h"

namespace ravo {

/// With a `tolerance`, a finger that has moved that far is a drag, and its release no step.
void addHoldToRepeat(Button& button, std::function<void()> step, float tolerance = 0);
void stopRepeating(Button& button);
void enableRepeating(Button& button, bool enabled);  ///< disabling ends a hold

}
