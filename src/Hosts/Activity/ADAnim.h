#pragma once
// Decorations that a slot's activity has for each slot, from res/config/ad_animations.json. Every lookup gives a copy
// for the activity's slot of the day, in whose `spine` entries the first element is a skeleton's path.

#include "engine/base/Geometry.h"
#include "engine/base/Value.h"

#include <functional>
#include <string_view>

namespace ravo {

class Node;

const Value& ActiveADAnimConfig();

/// {spine, btn}. None for an unknown ad type, or a slot without decoration.
Value getADAnimConfig(int activeType);
/// {spine, list}: `list` holds the card's skeletons or sprites. Empty for a slot without any; none for an unknown ad
/// type. Added data {key, value} is set in each record of `list`; any other is appended to both lists.
Value getADAnimConfigExtend(int activeType, std::string_view pathName = {}, const Value& addData = {});

void addADAnimH(Node& parent, int adID);  ///< on the tall card, counted from its lower left
void addADAnimV(Node& parent, int adID, const std::function<Vec2(Vec2)>& pos_func);  ///< on a wide slot

}
