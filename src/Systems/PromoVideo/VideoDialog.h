#pragma once
// Stands for an activity's promo video. This client has no video decoder: it shows the poster while a bar runs.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <string_view>

namespace ravo {

class ActivityBaseDialog;

bool hasStoredVideo(std::string_view activity_name);  ///< its record names a video, and the file is here
/// Data: {activity_name}. Null without a stored video.
Own<ActivityBaseDialog> makeVideoDialog(const Value& data);
void hideVideoDialog();  ///< if it is open

}
