// The timed rewards and their boosters. The record "daily_bonus": by reward {collected_ts, count}, by booster its end.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/VipTier.h"
#include "server/ads/AdClaims.h"
#include "server/features/daily/DailySlot.h"

#include <algorithm>

namespace ravo::server {

namespace {

// Runs two timed coin cards, red and blue, and the boosters sold beside them, by the rules in the
// table "daily_bonus". Collecting a card stores the time, from which bonusReadyAt derives the next
// one, and a count, which picks the next prize. Boosters are kept as end times that
// extendBonusBooster pushes back, and a watched video clears a card's wait. dailyBonusInfo gathers
// all this for the replies, and the daily slot and the daily prize take their level multiplier
// from it.
constexpr int kBonusBoosterOffer = 22001;
constexpr int kDailySlotType = 8;

const Value& dailyBonusTable(Request& request) { return request.server.tables().table("daily_bonus"); }
int64_t bonusClock(Request& request) { return static_cast<int64_t>(request.server.now()); }

// Returns 0, which is ready at once, for a card that was never collected or whose wait a video has
// ended.
int64_t bonusReadyAt(Request& request, const std::string& reward) {
    const Value& record = request.record("daily_bonus");
    const Value& rule = dailyBonusTable(request)["rewards"][reward];
    if (!record[reward]["collected_ts"]) return 0;
    const int64_t collected = record[reward]["collected_ts"].asInt();
    // What counts is whether the booster ran when the card was collected. A card collected at 1000
    // with "speedy" ending at 1001 keeps the short wait, and a booster bought later does not
    // shorten a wait that has begun.
    const bool isBoosted = collected < record["speedy"].asInt();
    return collected + rule[isBoosted ? "speedy_wait" : "wait"].asInt();
}

/// The prizes come in the table's order, so that a card stays the same until it is collected.
int64_t bonusCardCoins(Request& request, const std::string& reward) {
    // The count wraps around the table: with 3 bets, count 4 picks index 1. The list must not be
    // empty, as its size is the divisor.
    const Value& bets = dailyBonusTable(request)["rewards"][reward]["bets"];
    const auto count = static_cast<size_t>(request.record("daily_bonus")[reward]["count"].asInt());
    const int64_t coins = bets[count % bets.size()].asInt() * lowestBet(request);
    // With a bet of 20, a lowest bet of 100 and 25 percent, this gives 2000 + 500 = 2500;
    // fractions of the VIP share are dropped.
    return coins + coins * vipBenefits(request)["scratch_percent"].asInt() / 100;
}

void addDailyBonus(Request& request, Value& reply) { reply.set("daily_bonus", dailyBonusInfo(request)); }

Value collectTimedReward(Request& request) {
    constexpr int kClockSlack = 2;  // seconds by which the client's idea of the server's time may run ahead
    const int64_t type = request.data["type"].asInt();
    // The daily slot's free spin arrives through the same command but keeps its own record, so it
    // leaves before the card rules apply.
    if (type == kDailySlotType) return drawFreeSpin(request);
    if (type != 1 && type != 2) return request.refuse("no such reward");
    const std::string reward = type == 1 ? "red" : "blue";
    if (bonusReadyAt(request, reward) > bonusClock(request) + kClockSlack) return request.refuse("not ready");

    // The coins must be worked out before the count goes up, or the player would get the next
    // card's prize and not the one he was shown.
    const Value prize = request.grant(Value::map({{"coins", bonusCardCoins(request, reward)}}));
    Value& record = request.record("daily_bonus");
    record.set(reward,
               Value::map({{"collected_ts", bonusClock(request)}, {"count", record[reward]["count"].asInt() + 1}}));
    if (reward == "blue") request.did("blue_cards");
    return Value::map({{"daily_bonus_prize", prize}});
}

// Rewrites the card's entry with its count alone. Without collected_ts it is ready at once, and
// the kept count leaves its prize unchanged.
Commands::Part endBonusWait(std::string reward) {
    return [reward](Request& request, Value& reply) {
        Value& record = request.record("daily_bonus");
        record.set(reward, Value::map({{"count", record[reward]["count"].asInt()}}));
        addDailyBonus(request, reply);
    };
}

Commands::PrizeKind extendBonusBooster(std::string kind) {
    return [kind](Request& request, const Value& seconds, Value& granted) {
        Value& record = request.record("daily_bonus");
        // Time is added to whatever is still left. With now at 4000 and 86400 seconds granted, an
        // end of 5000 becomes 91400, while an expired end of 1000 becomes 90400.
        const int64_t end = std::max(record[kind].asInt(), bonusClock(request)) + seconds.asInt();
        record.set(kind, end);
        granted.set(kind + "_end_time", end);
    };
}

void sellBonusBooster(Request& request, Sale& sale) {
    constexpr int64_t kSecondsOfDay = 24 * 60 * 60;
    // The slot is the booster's place in the table, as dailyBonusInfo numbered the offers, so both
    // must follow the same order.
    const Value& booster = dailyBonusTable(request)["boosters"][static_cast<size_t>(sale.slot)];
    sale.type = "activity";
    sale.coins = packCoins(request, sale.price);
    // A sale below the table's price brings the coins without the booster. The bonus is given in
    // seconds under the booster's kind, which leads to extendBonusBooster: 3 days become 259200.
    if (booster && sale.price >= booster["price"].asNumber())
        sale.addBonus(Value::map().set(booster["kind"].asText(), booster["days"].asInt() * kSecondsOfDay));
}

}

Value dailyBonusInfo(Request& request) {
    constexpr int kLowestBetOfAll = 50;
    const Value& table = dailyBonusTable(request);
    Value info = Value::map({{"level_multiplier", lowestBet(request) / kLowestBetOfAll},
                             {"slot_blast_multiplier", table["slot_blast_multiplier"]}});
    for (const char* reward : {"red", "blue"})
        info.set(reward,
                 Value::map({{"ready_ts", bonusReadyAt(request, reward)}, {"coins", bonusCardCoins(request, reward)}}));
    int slot = 0;
    for (const Value& booster : table["boosters"].items()) {
        const std::string kind = booster["kind"].asText();
        const double price = booster["price"].asNumber();
        // The boosters share one offer id, and the running slot number is what tells them apart
        // when one is sold.
        Value offer = offerRecord(request, kBonusBoosterOffer, price, slot++);
        offer.set("coins", packCoins(request, price)).set("time", booster["days"]);
        info.set(kind, Value::map({{"end_ts", request.record("daily_bonus")[kind].asInt()}, {"offer", offer}}));
    }
    // The hook runs last, so other features can add to the finished record. currentFactors in the
    // daily slot reads a spin_multiplier from here and counts it as 1 when none was added.
    request.server.commands().runHook("daily_bonus_info", request, info);
    return info;
}

void loadDailyBonus(Commands& commands) {
    constexpr int kBlueVideo = 4, kRedVideo = 14;
    Feature daily(commands, "daily");
    // The reply starts empty because addDailyBonus, joined to this command below, fills it.
    daily.add("get_daily_bonus", [](Request&) { return Value::map(); });
    daily.add("collect_daily_bonus", collectTimedReward);
    daily.join({"login", "keepalive", "enter_lobby", "collect_store", "get_daily_bonus", "collect_daily_bonus"},
               addDailyBonus);
    for (const char* kind : {"speedy", "slot_blast"}) daily.addPrizeKind(kind, extendBonusBooster(kind));
    daily.sell(kBonusBoosterOffer, sellBonusBooster);
    addAdReward(commands, kBlueVideo, endBonusWait("blue"));
    addAdReward(commands, kRedVideo, endBonusWait("red"));
}

}
