#pragma once
// How every bubble of the sidebar pops, holds and folds.

#include "engine/scene/Action.h"

namespace ravo {

inline constexpr float kBubbleHold = 6;  ///< seconds

inline Action bubblePop() {
    return action::sequence(action::scaleTo(0.17f, 1), action::scaleTo(0.12f, 1.05f), action::scaleTo(0.12f, 0.95f),
                            action::scaleTo(0.12f, 1));
}

inline Action bubbleFold() {
    return action::sequence(action::scaleTo(0.08f, 1.05f), action::scaleTo(0.08f, 1), action::scaleTo(0.25f, 0));
}

}
