#pragma once
// Store points that have been won: their count pops up, then it flies into the shop behind a few tokens.

#include "engine/scene/Node.h"

#include <functional>

namespace ravo {

/// It plays at the origin of `holder`. Without a count the callback comes at once; never when the holder goes.
void flyLuckyLoot(Node& holder, Node& shop, double count, std::function<void()> landed);

}
