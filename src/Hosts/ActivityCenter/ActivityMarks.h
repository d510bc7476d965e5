#pragma once
// Ribbons on the header, the footer and other screens that say which activity has switched on a part of them.
// res/config/activity_parts.json names the activities of each place and part.

#include "engine/scene/Node.h"

#include <string>
#include <vector>

namespace ravo {

struct ActivityMark {
    enum class Says { Sale, Title, Time, TitleAndTime };
    std::string place;
    std::vector<std::string> parts;  ///< the first one that is on shows
    Says says = Says::Sale;
    Vec2 position;
    float scale = 1;
};

/// Adds "activity_mark", which comes and goes with its activities by itself. Nothing without a holder.
void addActivityMark(Node* holder, ActivityMark mark);

}
