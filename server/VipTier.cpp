/*
 * Picks the player's row of VIP benefits and scales coin amounts by it. The calendar is asked with
 * the order's payment time, and a running boost activity moves the choice one row up.
 */
#include "server/VipTier.h"

#include "server/Calendar.h"
#include "server/GameServer.h"

#include <algorithm>
#include <cmath>

namespace ravo::server {

const Value& vipBenefits(const Request& request) {
    constexpr int64_t kTopTier = 7;
    const Tables& tables = request.server.tables();
    const PlayersCalendar calendar(request, request.paidAt);
    const auto isOn = [&](const Value& activity) { return calendar.isOn(activity.text()); };
    const bool isBoosted = std::ranges::any_of(tables.table("activity_parts")["vip"]["levelup"].items(), isOn);
    const int64_t tier = std::clamp<int64_t>(request.player()["vip_level"].asInt(), 1, kTopTier);
    // Rows count from 0: tier 1 reads row 0, and a boosted tier 7 reads row 7, so the table needs
    // an eighth row.
    return tables.store()["VIP_STATUS_BOOST"][tier - 1 + (isBoosted ? 1 : 0)];
}

int64_t atVipTier(const Request& request, int64_t coins) {
    return std::llround(static_cast<double>(coins) * vipBenefits(request)["coin_packages"].asNumber(1));
}

}
