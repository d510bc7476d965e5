// The daily ad wheel, and the prizes for the number of videos watched in a day.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/ads/AdClaims.h"

#include <algorithm>

namespace ravo::server {

namespace ad_wheel {

constexpr const char* kWheel = "ad_wheel";
constexpr int kSource = 17, kFreeSpins = 1, kSecondsADay = 24 * 60 * 60;

struct Prize {
    int videoWorths, chips;  // coins are a multiple of what a plain video pays
};
constexpr Prize kCells[] = {{1, 0}, {0, 5}, {3, 0}, {2, 0}, {0, 10}, {10, 0}, {1, 0}, {0, 20}, {5, 0}, {2, 0}};
constexpr int kCellCount = std::size(kCells);

struct Stage {
    int videos;
    Prize prize;
};
constexpr Stage kStages[] = {{5, {5, 0}}, {15, {10, 20}}, {25, {25, 50}}};
enum StageState { Open, Reached, Collected };

void beginDay(Request& request) {
    adRecord(request);  // the day before ends there first
    Value& wheel = request.record(kWheel);
    if (wheel["day"].asInt() == request.server.today()) return;
    wheel.set("day", request.server.today()).set("coins", adCoins(request)).set("free", kFreeSpins);
    wheel.set("won", Value::list()).set("stages", Value::list());
}

/// "won" holds today's cells; "pending" those not collected yet, which outlive the day.
Value& record(Request& request) {
    beginDay(request);
    return request.record(kWheel);
}

bool holds(const Value& list, int64_t number) {
    for (const Value& item : list.items())
        if (item.asInt() == number) return true;
    return false;
}

Value prizeOf(const Value& wheel, const Prize& prize) {
    Value fields = Value::map();
    if (prize.videoWorths) fields.set("coins", prize.videoWorths * wheel["coins"].asInt());
    if (prize.chips) fields.set("chips", prize.chips);
    return fields;
}

int64_t videoSpinsLeft(const Value& wheel) {
    return kCellCount - static_cast<int64_t>(wheel["won"].size()) - wheel["free"].asInt();
}

int64_t pendingCell(const Value& wheel) {
    const Value& pending = wheel["pending"];
    return pending.empty() ? -1 : pending[pending.size() - 1].asInt();
}

StageState stateOf(const Value& wheel, const Value& ads, int64_t stage) {
    if (holds(wheel["stages"], stage)) return Collected;
    return ads["videos"].asInt() >= kStages[stage].videos ? Reached : Open;
}

/// The stages that he has reached and not collected. The wheel may be open with one of them.
void endDay(Request& request, Value& ads) {
    const Value& wheel = request.record(kWheel);
    if (wheel["day"] != ads["day"]) return;
    for (int64_t stage = 0; stage < std::ssize(kStages); ++stage)
        if (stateOf(wheel, ads, stage) == Reached)
            Owed(request, kWheel).add(prizeOf(wheel, kStages[stage].prize), stage);
}

void reportWheel(Request& request, Value& limits) {
    const Value& wheel = record(request);
    Value prizes = Value::list();
    for (const Prize& prize : kCells) prizes.push(prizeOf(wheel, prize));
    limits.set("ad_lottery_machine_status", Value::map({{"prize_list", prizes},
                                                        {"result_idx", pendingCell(wheel)},
                                                        {"collected_list", wheel["won"]},
                                                        {"free_left_times", wheel["free"]},
                                                        {"ad_left_times", videoSpinsLeft(wheel)},
                                                        {"today_end_ts", request.server.today() + kSecondsADay}}));
}

void reportProgress(Request& request, Value& limits) {
    const Value &wheel = record(request), &ads = adRecord(request);
    Value prizes = Value::list(), states = Value::list();
    for (int64_t stage = 0; stage < std::ssize(kStages); ++stage) {
        prizes.push(prizeOf(wheel, kStages[stage].prize));
        states.push(Value::list({kStages[stage].videos, static_cast<int>(stateOf(wheel, ads, stage))}));
    }
    limits.set("ad_push_map_status", Value::map({{"ad_counter", ads["videos"].asInt()},
                                                 {"collect_info", states},
                                                 {"prize_list", prizes},
                                                 {"today_end_ts", request.server.today() + kSecondsADay}}));
}

void spin(Request& request) {
    Value& wheel = record(request);
    std::vector<int> inPlay;
    for (int cell = 0; cell < kCellCount; ++cell)
        if (!holds(wheel["won"], cell)) inPlay.push_back(cell);
    const int cell = inPlay[static_cast<size_t>(request.server.random().whole(0, std::ssize(inPlay) - 1))];
    wheel.edit("won").push(cell);
    wheel.edit("pending").push(cell);
}

Value spinFree(Request& request) {
    Value& wheel = record(request);
    if (wheel["free"].asInt() <= 0 || videoSpinsLeft(wheel) < 0) return request.refuse("no free spin left");
    const int64_t day = request.dayOfGift(wheel["free_on"]);
    if (day == wheel["day"].asInt()) wheel.set("free", wheel["free"].asInt() - 1);
    wheel.set("free_on", day);
    spin(request);
    Value reply = Value::map();
    addAdData(request, reply);
    return reply;
}

void spinForVideo(Request& request, Value& reply) {
    if (request.server.isOn("ad_wheel") && videoSpinsLeft(record(request)) > 0)
        spin(request);
    else
        reply.set("error", "no spin left");
}

Value collectCell(Request& request) {
    Value& wheel = record(request);
    const int64_t cell = pendingCell(wheel);
    if (cell < 0 || cell >= kCellCount) return request.refuse("no prize");
    const auto last = static_cast<int64_t>(wheel["pending"].size()) - 1;
    wheel.edit("pending").erase(last);
    return Value::map({{"ad_lottery_machine_prize", request.grant(prizeOf(wheel, kCells[cell]))}});
}

/// Today's, else one that has gone to the inbox at midnight. None when neither is due.
Value takeStage(Request& request, int64_t stage) {
    Value& wheel = record(request);
    if (stage < 0 || stage >= std::ssize(kStages)) return {};
    if (stateOf(wheel, adRecord(request), stage) != Reached) return Owed(request, kWheel).take(stage);
    wheel.edit("stages").push(stage);
    return prizeOf(wheel, kStages[stage].prize);
}

Value collectStage(Request& request) {
    const Value prize = takeStage(request, request.data["prize_index"].asInt(-1));
    if (!prize) return request.refuse("no prize");
    Value reply = Value::map({{"prize_result", request.grant(prize)}});
    addAdData(request, reply);
    return reply;
}

}

void loadAdWheel(Commands& commands) {
    Feature feature(commands, ad_wheel::kWheel);
    feature.add("get_ad_lottery_machine_free_result", ad_wheel::spinFree);
    feature.add("collect_ad_lottery_machine_prize", ad_wheel::collectCell);
    feature.add("collect_ad_push_prize", ad_wheel::collectStage);
    feature.add("get_ad_wheel_result", [](Request&) { return Value::map(); });
    addAdReward(commands, ad_wheel::kSource, ad_wheel::spinForVideo);
    onAdDayEnd(commands, ad_wheel::endDay);
    feature.addEnding(ad_wheel::beginDay);
    addAdLimits(commands, [](Request& request, Value& limits) {
        if (!request.server.isOn("ad_wheel")) return;
        ad_wheel::reportWheel(request, limits);
        ad_wheel::reportProgress(request, limits);
    });
}

}
