#include "server/ads/AdClaims.h"

#include "server/GameServer.h"

namespace ravo::server {

namespace {

constexpr const char* kAdLimitsHook = "ad limits";
constexpr const char* kAdDayEndHook = "ad day ends";
std::string adRewardHook(int64_t source) { return "ad reward " + std::to_string(source); }

}

void addAdReward(Commands& commands, int source, Commands::Part pay) {
    commands.addHook(adRewardHook(source), std::move(pay));
}

void addAdLimits(Commands& commands, Commands::Part part) { commands.addHook(kAdLimitsHook, std::move(part)); }

void onAdDayEnd(Commands& commands, Commands::Part part) { commands.addHook(kAdDayEndHook, std::move(part)); }

bool payAdReward(Request& request, int64_t source, Value& reply) {
    if (!request.server.commands().runHook(adRewardHook(source), request, reply)) return false;
    Value& record = adRecord(request);
    if (!reply.has("error")) record.set("videos", record["videos"].asInt() + 1);
    return true;
}

Value& adRecord(Request& request) {
    Value& record = request.record("ads");
    if (record["day"].asInt() == request.server.today()) return record;
    request.server.commands().runHook(kAdDayEndHook, request, record);
    return record.set("day", request.server.today()).set("count", 0).set("videos", 0);
}

void renewAdKey(Request& request) {
    // The number keeps keys apart, whatever is drawn.
    Value& record = adRecord(request);
    const int64_t number = record["keys"].asInt() + 1;
    record.set("keys", number);
    record.set("key",
               std::to_string(number) + "-" + std::to_string(request.server.random().whole(0, 1'000'000'000'000)));
}

int64_t adCoins(Request& request) { return earnedCoins(request, 1); }

void addAdData(Request& request, Value& reply) {
    if (!request.server.isOn("ads")) return;
    constexpr int kVideosAndInterstitials = 2;
    Value limits = Value::map();
    request.server.commands().runHook(kAdLimitsHook, request, limits);
    Value& record = adRecord(request);
    record.set("reported_day", request.server.today()).set("reported_coins", adCoins(request));
    if (!record["key"]) renewAdKey(request);
    reply.set("adData", Value::map({{"key", record["key"]}, {"coin", adCoins(request)}}))
        .set("ad_limit_info", limits)
        .set("user_ad_type", kVideosAndInterstitials)
        .set("adv_count", record["count"]);
}

void addChangedAdData(Request& request, Value& reply) {
    const Value& record = adRecord(request);
    if (record["reported_day"].asInt() != request.server.today() ||
        record["reported_coins"].asInt() != adCoins(request))
        addAdData(request, reply);
}

}
