// The weekly reward for who allows notifications. The record "week_reward": {collected_until}.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"

namespace ravo::server {

namespace {

int64_t rewardWeekEnd(const Request& request) {
    constexpr int64_t kSecondsOfWeek = 7 * 86400;
    const int64_t today = request.server.today();
    return today - today % kSecondsOfWeek + kSecondsOfWeek;
}

bool hasCollectedThisWeek(Request& request) {
    return request.record("week_reward")["collected_until"].asInt() >= rewardWeekEnd(request);
}

Value weekPrize(Request& request) {
    return prizeInBets(request.server.tables().table("week_reward"), lowestBet(request));
}

void addWeekReward(Request& request, Value& reply) {
    const Value prize = weekPrize(request);
    reply.set("red_reward", Value::map({{"week_reward", prize["coins"]},
                                        {"all_week_reward", prize},
                                        {"collect_week_reward", hasCollectedThisWeek(request) ? 1 : 0},
                                        {"week_end_time", rewardWeekEnd(request)}}));
}

Value collectWeekReward(Request& request) {
    if (hasCollectedThisWeek(request)) return request.refuse("collected this week");
    request.record("week_reward").set("collected_until", rewardWeekEnd(request));
    return Value::map({{"week_prize", request.grant(weekPrize(request))}});
}

}

void loadNotifications(Commands& commands) {
    Feature notifications(commands, "notifications");
    notifications.add("collect_week_reward", collectWeekReward);
    notifications.join({"login", "keepalive", "collect_week_reward"}, addWeekReward);
}

}
