#pragma once
// Ribbons on the header, the footer and other screens that say which activity has switched on a part of them.
// res/config/activity_parts.json names the activities of each place and part.

#include "engine/scene/Node.h"
#include "src/Common/Hook.h"

#include <string>
#include <string_view>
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

/// Which activities are on. The activity centre answers.
class ActivityPartHook : public Hook<ActivityPartHook> {
public:
    virtual bool canShowPart(std::string_view /*place*/, std::string_view /*part*/) const { return false; }
    virtual int64_t getPartLeftTime(std::string_view /*place*/, std::string_view /*part*/) const { return -1; }
    virtual std::string getPartTitle(std::string_view /*place*/, std::string_view /*part*/) const { return {}; }
};

/// Adds "activity_mark", which comes and goes with its activities by itself. Nothing without a holder.
void addActivityMark(Node* holder, ActivityMark mark);

}
