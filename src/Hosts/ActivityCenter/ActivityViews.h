#pragma once
// The view classes of an activity, by class key. They are compiled in and listed in Views under the activity's plain
// resource key, but are handed out only while its package is installed.

#include "engine/scene/Node.h"

#include <optional>
#include <string>
#include <vector>

namespace ravo::activityViews {

/// In Views, the package of the client's own activity popups.
inline constexpr std::string_view kCommonPopups = "ActivityC";

/// Where Views lists its dialogs; nothing when its package is not offered or not installed.
std::optional<std::string> packageOfDialogs(std::string_view activity_name);

// Null when the package is not there, or the build has no such class.
Own<Node> createActivityView(std::string_view activity_name, std::string_view dialog_key, const Value& data = {});
/// From the system package of its resource key, whatever its season, slot or skin.
Own<Node> createObject(std::string_view activity_name, std::string_view dialog_key, const Value& data = {});
Own<Node> createObjectByResourceKey(std::string_view resource_key, std::string_view dialog_key, const Value& data = {});
Own<Node> createObjectOf(std::string_view package, std::string_view dialog_key, const Value& data);  ///< asks nothing

bool is20402ShowTheme();  ///< the mission unlocks the slot on pre-sale
const std::vector<std::string>& getChallengeActivityName();

}
