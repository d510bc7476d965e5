#pragma once
// Bags as prizes. In a prize record "bag_common" to "bag_premium" are counts; `atw` is a list of all five, or an opened
// result ({bags_list, target_list}); `wild_bag` lists the points of wild bags. Collecting the prize credits them.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

void loadAtwRewards();

/// Like collectCommonReward, but bags or points that come alone show in the feature's own popups.
void collectAtwReward(const Value& prize, Once<> callback = {});

// What a spin has earned. Without `notify` it is only credited; when it is counted already, it only shows.
void collectSpinBags(const Value& counts, bool notify, bool isCounted);
void collectOpenedSpinBags(const Value& bags_list, bool notify, bool isCounted);

}
