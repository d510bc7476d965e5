// The weekly reward for who allows notifications. The record "week_reward": {collected_until}.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"

namespace ravo::server {

namespace {

// Gives one prize a week, sized to the player's lowest bet, and reports its state. A week is named
// by its end in seconds, a multiple of 604,800 strictly after the day: day 1,296,000 gives
// 1,814,400, and a day exactly on a multiple gets the next one. "collected_until" keeps the end of
// the last week collected, which both the status and the collect command compare with.
int64_t rewardWeekEnd(int64_t day) {
    constexpr int64_t kSecondsOfWeek = 7 * 86400;
    return day - day % kSecondsOfWeek + kSecondsOfWeek;
}

bool hasCollected(Request& request, int64_t weekEnd) {
    return request.record("week_reward")["collected_until"].asInt() >= weekEnd;
}

Value weekPrize(Request& request) {
    return prizeInBets(request.server.tables().table("week_reward"), lowestBet(request));
}

void addWeekReward(Request& request, Value& reply) {
    const Value prize = weekPrize(request);
    const int64_t weekEnd = rewardWeekEnd(request.server.today());
    reply.set("red_reward", Value::map({{"week_reward", prize["coins"]},
                                        {"all_week_reward", prize},
                                        {"collect_week_reward", hasCollected(request, weekEnd) ? 1 : 0},
                                        {"week_end_time", weekEnd}}));
}

/// That of the week which his screen showed, if he has not had it.
Value collectWeekReward(Request& request) {
    int64_t weekEnd = rewardWeekEnd(request.server.calendar().dayShown(request));
    // If the shown week was collected, this week's reward is tried instead. Collecting an older
    // week stores its earlier end, so this week's stays open.
    if (hasCollected(request, weekEnd)) weekEnd = rewardWeekEnd(request.server.today());
    if (hasCollected(request, weekEnd)) return request.refuse("collected this week");
    request.record("week_reward").set("collected_until", weekEnd);
    return Value::map({{"week_prize", request.grant(weekPrize(request))}});
}

}

void loadNotifications(Commands& commands) {
    Feature notifications(commands, "notifications");
    notifications.add("collect_week_reward", collectWeekReward);
    notifications.join({"login", "keepalive", "collect_week_reward"}, addWeekReward);
}

}
