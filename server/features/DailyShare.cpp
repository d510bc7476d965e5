// The day's share tasks. docs/protocol/rewards.md.
// The record "daily_share": {steps: {<kind>: his last step}, days: {<kind>: the day whose task that was}}.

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

/// What he shared on an earlier day without taking the coins is owed to him.
void endShareDay(Request& request) {
    Value& record = request.record(kDailyShare);
    for (const auto& [kind, coins] : kShareTaskCoins) {
        const std::string key = std::to_string(kind);
        if (record["steps"][key] != kShared || record["days"][key] == request.server.today()) continue;
        Owed(request, kDailyShare).add(Value::map({{"coins", atHisBets(request, coins)}}), kind);
        record.edit("steps").set(key, kShareRewardTaken);
    }
}

/// Each task begins anew with the day, unless its coins still wait.
void addShareTasks(Request& request, Value& reply) {
    const Value& record = request.record(kDailyShare);
    Value tasks = Value::map();
    for (const auto& [kind, coins] : kShareTaskCoins) {
        const std::string key = std::to_string(kind);
        const int64_t step = record["steps"][key].asInt();
        const bool isOpen = step != kShared && record["days"][key] != request.server.today();
        tasks.set(key, Value::map({{"coins", atHisBets(request, coins)}, {"collected", isOpen ? 0 : step}}));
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
    Value& record = request.record(kDailyShare);
    const bool isWaiting = record["steps"][key] == kShared;
    const int64_t step = request.data["step"].asInt(), day = request.dayOfGift(record["days"][key]);
    Value reply = Value::map();
    if (step == kShared && !isWaiting && record["days"][key] != day) {
        record.edit("steps").set(key, kShared);
        record.edit("days").set(key, day);
        request.did("shares");
    } else if (step == kShareRewardTaken && isWaiting) {
        record.edit("steps").set(key, kShareRewardTaken);
        reply.set("share_prize", request.grant(Value::map({{"coins", atHisBets(request, task->second)}})));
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
