#pragma once
// The lists of activities that the centre treats alike. What it asks of particular ones: ActivityFacts.h.

#include <string>
#include <string_view>
#include <vector>

namespace ravo::ActivityConfig {

std::string hotPopupKeyByActName(std::string_view name);

inline constexpr int advertiseHDownload[] = {14005, 16005};  ///< ad slots whose art is their activity's package
inline constexpr int activityIDInboxRefresh[] = {20053, 50004, 50005, 50006, 50008};

/// The activities of a place and part, from res/config/activity_parts.json; empty when there is none.
const std::vector<std::string>& activityShowConfig(std::string_view place, std::string_view part);
std::vector<int> activityHNew();  ///< the ids of the ad slots that the client places itself

}
