#pragma once
// The numbers and names that all parts of the badges share.

#include <array>

namespace ravo::BadgeConfig {

/// A slot's six tasks count from 1, and form three tiers.
inline constexpr int primaryCount = 1, middleCount = 2, highCount = 3;
inline constexpr int totalType = 3;
inline constexpr int totalCount = primaryCount + middleCount + highCount;
inline constexpr int numOfConfig = 30;  ///< groups of the catalogue: 100, 110 ... 390
inline constexpr const char* activityBTag = "badge";

/// Returns the tier, 1 to 3; 0 for a number that is no task.
constexpr int getTaskType(int task) {
    if (task < 1 || task > totalCount) return 0;
    if (task <= primaryCount) return 1;
    return task <= primaryCount + middleCount ? 2 : 3;
}

}
