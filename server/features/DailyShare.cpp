// The day's share tasks. The record "daily_share": {day, steps: the last step of each kind}. docs/protocol/rewards.md.

#include "server/Calendar.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/Owed.h"

namespace ravo::server {

namespace {

/// The game, a new level, a jackpot, the VIP tier; and a slot's jackpot, whose dialog offers it: less than that paid.
const std::map<int64_t, int64_t> kShareTaskCoins{{2, 100'000}, {3, 50'000}, {4, 50'000}, {5, 50'000}, {6, 10'000}};
constexpr const char* kDailyShare = "daily_share";
constexpr int64_t kShared = 1, kShareRewardTaken = 2;
constexpr int kShareFooterEntry = 29;
constexpr double kShareEntryTime = 3 * 86'400;  // from the first login; later other entries need the room

/// A new day begins the tasks anew, when he is told of it: until then he shares on the list that he sees. What he has
/// shared and not taken the coins for is owed to him.
void endShareDay(Request& request) {
    Value& record = request.record(kDailyShare);
    if (record["day"].asInt() == request.server.today()) return;
    for (const auto& [kind, coins] : kShareTaskCoins)
        if (record["steps"][std::to_string(kind)] == kShared)
            Owed(request, kDailyShare).add(Value::map({{"coins", atHisBets(request, coins)}}), kind);
    record = Value::map({{"day", request.server.today()}, {"steps", Value::map()}});
}

void addShareTasks(Request& request, Value& reply) {
    const Value& steps = request.record(kDailyShare)["steps"];
    Value tasks = Value::map();
    for (const auto& [kind, coins] : kShareTaskCoins) {
        const std::string key = std::to_string(kind);
        tasks.set(key, Value::map({{"coins", atHisBets(request, coins)}, {"collected", steps[key].asInt()}}));
    }
    reply.set("daily_share", tasks);
}

void addShareToFooter(Request& request, Value& daily_config) {
    const double age = request.server.now() - request.player()["register_time"].asNumber();
    if (age < kShareEntryTime) addToLobbyFooter(daily_config, kShareFooterEntry);
}

Value collectShareTask(Request& request) {
    const auto task = kShareTaskCoins.find(request.data["type"].asInt());
    if (task == kShareTaskCoins.end()) return request.refuse("no such share task");
    const std::string key = std::to_string(task->first);
    Value& steps = request.record(kDailyShare).edit("steps");
    const int64_t step = request.data["step"].asInt();
    Value reply = Value::map();
    if (step == steps[key].asInt() + 1 && step <= kShareRewardTaken) {
        steps.set(key, step);
        if (step == kShareRewardTaken)
            reply.set("share_prize", request.grant(Value::map({{"coins", atHisBets(request, task->second)}})));
        else
            request.did("shares");
    } else if (const Value owed = step == kShareRewardTaken ? Owed(request, kDailyShare).take(task->first) : Value()) {
        reply.set("share_prize", request.grant(owed));  // he tapped just before midnight
    } else {
        return request.refuse("not the task's next step");
    }
    addShareTasks(request, reply);
    return reply;
}

}

void loadDailyShare(Commands& commands) {
    Feature share(commands, kDailyShare);
    share.add("collect_solitaire", collectShareTask);
    share.join({"login", "keepalive"}, addShareTasks);
    share.addDailyConfig(addShareToFooter);
    share.addEnding(endShareDay);
}

}
