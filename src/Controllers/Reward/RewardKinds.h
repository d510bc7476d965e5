#pragma once

#include "src/Controllers/Reward/CommonReward.h"

namespace ravo {

/// The kinds of prizes that are known from the start, in the order in which a row shows them.
std::vector<RewardKind> commonRewardKinds();

}
