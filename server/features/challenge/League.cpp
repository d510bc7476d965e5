// The challenge's league: the player among sixty made-up rivals, and the prize of a finished season.

#include "server/GameServer.h"
#include "server/features/challenge/Season.h"

#include <algorithm>

namespace ravo::server::challenge {

namespace {

constexpr int kRivals = 60;
constexpr int kScoreGap = 30;  // between two rivals
constexpr int kTopRoom = 5;
// For room 1; `tierCoins` multiplies them by the room. The tier is the index, so a room's table
// may not have more than these eight tiers.
constexpr int kTierCoins[] = {5'000'000, 3'000'000, 2'000'000, 1'000'000, 600'000, 400'000, 250'000, 100'000};
constexpr const char* kPrizeKinds[] = {"stamp", "byd", "atw"};

// Of the 61 places of a room, by its level.
constexpr int kLastPromoted[] = {6, 12, 18, 18, 0};
// Places count from 1 here. 62 lies beyond the last place, so nobody drops out of room 1, just as
// the 0 above lets nobody rise from room 5.
constexpr int kFirstDemoted[] = {62, 32, 44, 44, 44};

constexpr const char* kFirstNames[] = {"Ava", "Ben", "Cleo", "Dario", "Elin", "Femi", "Gus", "Hana", "Ivo", "June"};
constexpr const char* kInitials[] = {"K.", "M.", "R.", "S.", "T.", "W."};

// Rooms run from 1 to 5, and a new player starts in 1. The clamp keeps `room - 1` a valid index
// for the promotion tables.
int roomOf(const Value& record) { return std::clamp<int>(record["room"].asInt(1), 1, kTopRoom); }
// Falls from 1,800 for rival 0 to 30 for rival 59. `placingOf` relies on this order.
int64_t rivalScore(int rival) { return kScoreGap * (kRivals - rival); }
int64_t tierCoins(const Value& record, int room, size_t tier) {
    return atLatestBets(record, int64_t{kTierCoins[tier]} * room);
}

/// From 0. Equal scores share a place.
int placingOf(int64_t score) {
    // Counts the rivals with a strictly higher score: 1,800 gives 0, 1,795 gives 1, and anything
    // below 30 gives 60.
    int better = 0;
    while (better < kRivals && rivalScore(better) > score) ++better;
    return better;
}

const Value& prizeTiers(const GameServer& server, int room) { return server.tables().challenge()["PrizeConfig"][room]; }

/// From 0; the number of tiers for a place without a prize.
size_t tierOf(const Value& tiers, int placing) {
    // A tier's `max` is its last place counted from 1, while `placing` counts from 0. With a `max`
    // of 3, placing 2 is still inside and placing 3 moves on.
    size_t tier = 0;
    while (tier < tiers.size() && tiers[tier]["max"].asInt() <= placing) ++tier;
    return tier;
}

Value leagueTable(Request& request) {
    const Value& record = currentRecord(request);
    const int64_t score = record["score"].asInt();
    const int own = placingOf(score);
    const Value self = Value::map({{"placing", own},
                                   {"score", score},
                                   {"nick_name", Account::kOwnName},
                                   {"user_icon_id", request.player().avatar()}});
    Value rows = Value::list();
    for (int rival = 0; rival < kRivals; ++rival) {
        // The player's row goes in before the rival of the same index, so he stands first among
        // equals.
        if (rival == own) rows.push(self);
        // Stepping by 7 visits all ten first names, and the initial shifts with every ten rivals,
        // so no two of the sixty share a name: rival 0 is Ava K., rival 10 is Ava W.
        const std::string name = std::string(kFirstNames[rival * 7 % 10]) + " " + kInitials[(rival + rival / 10) % 6];
        // Rivals behind the player move down by one, and one with his score keeps the shared
        // place. At 1,770 points the placings run 0, 1, 1, 3.
        rows.push(Value::map({{"placing", rivalScore(rival) < score ? rival + 1 : rival},
                              {"score", rivalScore(rival)},
                              {"nick_name", name},
                              {"user_icon_id", rival % 6 + 1}}));
    }
    // Behind all the rivals, his index never came up in the loop.
    if (own == kRivals) rows.push(self);

    const int room = roomOf(record);
    const Value& tiers = prizeTiers(request.server, room);
    Value coins = Value::list();
    int64_t pool = 0;
    for (size_t tier = 0; tier < tiers.size(); ++tier) {
        coins.push(tierCoins(record, room, tier));
        // `min` and `max` are both part of the tier, hence the 1. The pool is what all places of
        // the room win together.
        pool += tierCoins(record, room, tier) * (tiers[tier]["max"].asInt() - tiers[tier]["min"].asInt() + 1);
    }
    return Value::map({{"ranking_level", room},
                       {"rewards", pool},
                       {"reward_list", coins},
                       {"leader_board", rows},
                       {"focus", Value::map({{"index", own}, {"info", self}})}});
}

/// A place wins a pick in its own tier and in every lower one.
Value leaguePrize(const GameServer& server, const Value& last, const std::function<int64_t(size_t tier)>& pickIn) {
    // Goes by the room in which the season was played, as the player may have changed rooms since.
    const Value& tiers = prizeTiers(server, last["ranking_level"].asInt());
    Value prize = Value::map({{"coins", last["coins"]}});
    for (size_t tier = tierOf(tiers, last["place"].asInt()); tier < tiers.size(); ++tier) {
        const int64_t pick = pickIn(tier);
        // A pick is 1 to 3, in the order of `kPrizeKinds`. Any other number adds nothing for that
        // tier.
        if (pick >= 1 && pick <= 3) addToPrize(prize, tiers[tier]["prize"][kPrizeKinds[pick - 1]]);
    }
    return prize;
}

Value collectLeaguePrize(Request& request) {
    Value& record = currentRecord(request);
    const Value last = record["last"];
    if (last["has_prize"].asInt() != 1) return request.refuse("no league prize waits");
    // Cleared before the prize is granted, so that a second request is refused. `last` above still
    // holds the values to pay by.
    record.edit("last").set("has_prize", 0);
    const Value& picks = request.data["choose_prize_list"];
    return request.grant(leaguePrize(request.server, last, [&](size_t tier) { return picks[tier].asInt(); }));
}

void showOwnPlace(Request& request, Value& reply) {
    const int place = leaguePlace(currentRecord(request));
    // `leaguePlace` counts from 1 with 0 for no score, the reply from 0, with an empty map for no
    // score.
    reply.set("current_b_ranking", place > 0 ? Value::map({{"rank", place - 1}}) : Value::map());
}

}

void settleLeague(const GameServer& server, Value& record) {
    const int64_t score = record["score"].asInt();
    if (score <= 0) {
        // He stays in his room, and has heard how he came there. A prize that waits is paid by the room of its season.
        if (record.has("last") && record["last"]["has_prize"].asInt() != 1)
            record.edit("last").set("ranking_level", roomOf(record));
        return;
    }
    record.erase("score");
    // He has not picked, so the first kind is taken in each tier. This has to happen before `last`
    // is overwritten below.
    if (record["last"]["has_prize"].asInt() == 1)  // of an earlier season: this one takes its place
        addToPrize(record.edit("owed"), leaguePrize(server, record["last"], [](size_t) { return 1; }));
    const int room = roomOf(record);
    const int placing = placingOf(score);
    const Value& tiers = prizeTiers(server, room);
    const size_t tier = tierOf(tiers, placing);
    const bool hasPrize = tier < tiers.size();
    // Place, room and coins are fixed now, before the room changes: `leaguePrize` pays by them
    // later.
    record.set("last", Value::map({{"has_prize", hasPrize ? 1 : 0},
                                   {"place", placing},
                                   {"ranking_level", room},
                                   {"coins", hasPrize ? tierCoins(record, room, tier) : 0},
                                   {"config", Value::map({{"name", "b_zone"}})}}));
    // Both tests use the old room, and their ranges do not overlap. From room 2, places 1 to 12
    // rise, 13 to 31 stay, and 32 and below drop.
    if (placing + 1 <= kLastPromoted[room - 1]) record.set("room", room + 1);
    if (placing + 1 >= kFirstDemoted[room - 1]) record.set("room", room - 1);
}

int leaguePlace(const Value& record) {
    const int64_t score = record["score"].asInt();
    return score > 0 ? placingOf(score) + 1 : 0;
}

void addLeague(Feature& feature) {
    feature.join({"login", "keepalive"}, [](Request& request, Value& reply) {
        showOwnPlace(request, reply);
        if (const Value& last = currentRecord(request)["last"]) reply.set("last_b_ranking", last);
    });
    feature.addStatus(showOwnPlace);
    feature.add("get_b_ranking", leagueTable);
    feature.add("collect_b_system_ranking_prize", collectLeaguePrize);
    feature.addOrder("place", [](GameServer& server, Account& player, const Value& arguments) {
        const int place = std::clamp<int>(arguments[0].asInt(), 1, kRivals + 1);
        // Ten points above the rival at that place, so there is no tie. Place 1 gives 1,810; place
        // 61 gives 10, which is below the last rival but still counts as having scored.
        currentRecord(server, player).set("score", rivalScore(place - 1) + kScoreGap / 3);
    });
}

}
