#pragma once
// The VIP tiers and what each is worth. Levels count from 1; level 8 is the top tier while a status boost runs.

#include "engine/base/Geometry.h"
#include "engine/base/Value.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

inline constexpr int kMaxVipLevel = 7, kMaxVipBoostLevel = 8;
inline constexpr int VIP_YEAR = 2023;
inline constexpr std::string_view VIP_INTRODUCTION_KEY_POINTS = "vip_introduction_points";

enum class VIP_REWARD_TYPE { STATUS_POINTS = 1, LUMITRA_REWARD, REWARD_GIFT, LUMITRA_GIFT, PREMIUM_SIPPORT, FAN_PAGE };

/// A name in one or two lines, and where a view puts it.
struct VipNamePair {
    std::string_view upper, lower;
    float landscape = 0, portrait = 0;
};

struct VipTier {
    std::string_view name;
    std::string_view nameKey;
    VipNamePair headName, activityName;
    Color color;
};
const VipTier* vipTier(int level);  ///< null outside 1 to 7

/// A row of VIP_STATUS_BOOST in res/config/store.json, by which the server pays; none outside 1 to 8.
const Value& vipStatusBoost(int boostLevel);

struct VipBenefit {
    std::string_view name, description;  ///< language keys
    std::vector<std::string> rewards;    ///< one text a level
    bool (*show_func)() = nullptr;       ///< left out: always listed
};
std::span<const VipBenefit> vip_rewards_config();

std::optional<double> vipMutiplier(VIP_REWARD_TYPE type, int boostLevel);

}
