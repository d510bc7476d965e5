#pragma once
// The commands that all surveys share.

#include <string_view>

namespace ravo::surveys {

inline constexpr std::string_view kDefaultType = "survey_20231227";

void sendCollectSurveyReward(std::string_view type = kDefaultType);
void sendRefreshSurveyStatus(std::string_view type = kDefaultType);

}
