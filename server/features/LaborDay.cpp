// Labor day: a daily punch-in, buildings that spins raise one after the other, and a pass whose spare tokens fill
// chests.

#include "server/features/catalogue/Packs.h"
#include "server/features/holidays/Holidays.h"

#include <algorithm>

namespace ravo::server {

namespace {
namespace labor_day {

using holidays::prizeReply;
using holidays::worth;
using enum Track::Lane;

// ---- The collection ----

constexpr char kSetBlock[] = "labor_day_set_status";
constexpr int kPunchDays = 7, kDaysForFinalPrize = 2;

// The tokens are of the prize kind that addPass() registers, so a punch-in also moves the pass on.
Value punchPrize(ActivityPlay& play) { return worth(play, 0.2).set("labor_day_token", 5); }
Value finalPrize(ActivityPlay& play) { return worth(play, 1).set("chips", 10); }
// Each of the seven days has the same prize. The sign-in and the buildings both work on the state
// of the collection.
DailySignIn punchIn(ActivityPlay& play) { return DailySignIn(play.state, std::vector(kPunchDays, punchPrize(play))); }
// The targets add up over the buildings, so these take 30, 60 and 110 spins.
Track buildings(ActivityPlay& play) { return holidays::track(play, play.state, {30, 90, 200}); }

/// None when he has missed too many days for it.
Value finalPrizeInReach(ActivityPlay& play) {
    const bool isInReach = holidays::daysInReach(play, punchIn(play), kPunchDays) >= kDaysForFinalPrize;
    return isInReach ? finalPrize(play) : Value();
}

/// The share of each building in the track's points, or in its targets.
Value perBuilding(const Track& track, int64_t points) {
    Value list = Value::list();
    int64_t start = 0;
    for (const Track::Step& step : track.steps()) {
        // With targets 30, 90 and 200, 100 points give 30, 60 and 10: the first two buildings are
        // full and the third has begun.
        list.push(std::clamp(points, start, step.target) - start);
        start = step.target;
    }
    return list;
}

Value buildingProgress(ActivityPlay& play) { return perBuilding(buildings(play), buildings(play).points()); }

Value setStatus(ActivityPlay& play) {
    // Read once for the targets and prizes. Its last target, taken as points, fills all buildings,
    // so perBuilding() then returns their sizes: 30, 60 and 110.
    const Track city = buildings(play);
    return Value::map({{"building_progress", buildingProgress(play)},
                       {"building_target", perBuilding(city, city.steps().back().target)},
                       {"building_prize", holidays::prizes(city)},
                       {"building_collected", holidays::collected(city)},
                       {"today_check_in_flag", punchIn(play).isDue(play.request) ? 0 : 1},
                       {"check_in_prize", punchPrize(play)},
                       {"check_in_days", punchIn(play).signedDays()},
                       {"check_in_target", kDaysForFinalPrize},
                       {"check_in_final_prize", finalPrizeInReach(play)},
                       {"check_in_final_flag", play.state["final_collected"].asInt()},
                       {"labor_day_guide", play.state["guide"].asInt()}});
}

/// None when it is not due.
Value takeFinalPrize(ActivityPlay& play) {
    if (punchIn(play).signedDays() < kDaysForFinalPrize || play.state.has("final_collected")) return {};
    // Set before the prize is handed back, so the caller has to grant what it gets: a second call
    // returns nothing. Both the collect command and the owed prizes come through here.
    play.state.set("final_collected", 1);
    return finalPrize(play);
}

Value collectPrizeOfType(ActivityPlay& play, std::string_view type) {
    if (type == "check_in_prize") return punchIn(play).collect(play.request);
    // The request counts buildings from 1 and the track counts steps from 0, so building 2 is step
    // 1. A missing, zero or negative number becomes -1, which is no step.
    if (type == "building_finish_prize")
        return buildings(play).collect(play.request,
                                       std::max<int64_t>(play.request.data["building_idx"].asInt(), 0) - 1);
    // An unknown type ends here too, with an empty prize and so with the refusal.
    const Value prize = type == "check_in_final_prize" ? takeFinalPrize(play) : Value();
    return prize ? play.request.grant(prize) : play.request.refuse("that prize is not due");
}

Value collectSetPrize(ActivityPlay& play) {
    const std::string_view type = play.request.data["collect_type"].text();
    Value reply = prizeReply(play, collectPrizeOfType(play, type), kSetBlock, setStatus);
    // A refusal goes back without the type.
    if (reply) reply.set("collect_type", type);
    return reply;
}

Value buildingRanking(ActivityPlay& play) {
    const int64_t building = play.request.data["building_idx"].asInt();
    // For a number below 1 the status stays empty, and with it the target, so the check below
    // refuses it. `target` refers into `status`, which must therefore live as long.
    const Value status = building > 0 ? setStatus(play) : Value();
    const Value& target = status["building_target"][building - 1];
    if (!target) return play.request.refuse("no such building");
    // The points within this building alone: with 100 points in all, the third one scores 10.
    const int64_t score = status["building_progress"][building - 1].asInt();
    return Value::map({{"building_idx", building}, {"ranking", holidays::ranking(score, target.asInt())}});
}

void addCollection(Commands& commands) {
    ActivityFeature set(commands, {"labor_day_collection"});
    set.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) { buildings(play).add(1); });
    set.owes(buildings);
    // Apart from the track, as the final prize depends on the days signed and not on the spins.
    set.owes(takeFinalPrize);
    set.addBlock(kSetBlock, {"login", "status_sync"}, setStatus);
    set.addBlock("labor_day_warm_up", {"login", "status_sync"}, [](ActivityPlay& play) {
        return Value::map({{"prize", finalPrizeInReach(play)}});
    });
    set.add("collect_labor_day_set_prize", collectSetPrize);
    set.add("get_labor_day_ranking_list", buildingRanking);
    set.add("get_labor_day_building_progress", [](ActivityPlay& play) {
        return Value::map({{"building_progress", buildingProgress(play)}});
    });
    set.add("set_labor_day_guide", [](ActivityPlay& play) {
        // Kept just as the client sent it and only handed back with the status.
        play.state.set("guide", play.request.data["guide"].asInt());
        return Value::map({{"labor_day_guide", play.state["guide"]}});
    });
}

// ---- The pass ----

constexpr char kPass[] = "labor_day_mission";
constexpr char kPassBlock[] = "labor_day_pass_status";
constexpr char kFromPrize[] = "1", kFromSpin[] = "7";
constexpr int kPassOffer = 60016;
constexpr int64_t kDailySpinTokens = 150, kTokensForChest = 25;
// These bring 5 + 10 + 35 = 50 tokens, which with the 150 of a day's spins make 200, the last
// target of pass(). Who changes one of the three has to look at the others. Each target must also
// be a different number of spins that a day can reach.
constexpr struct {
    int64_t spins, tokens;
} kMissions[] = {{20, 5}, {60, 10}, {120, 35}};

/// A day's spins and missions bring the tokens of all levels: who buys it on the last day can reach them.
Track pass(ActivityPlay& play) { return holidays::track(play, play.state, {10, 30, 60, 120, 200}); }
// Only whole chests count: 60 tokens make 2, and 10 stay over.
int64_t fullChests(ActivityPlay& play) { return Tokens(play.state).count() / kTokensForChest; }

void giveTokens(ActivityPlay& play, int64_t count, std::string_view source) {
    // Must be read before the tokens are added, since the difference tells how many of them the
    // track took.
    const int64_t before = pass(play).points();
    pass(play).add(count);
    // What the track did not take becomes spare tokens for the chests. If 25 come at 190 points
    // and the track stops at 200, it takes 10 and 15 are spare.
    Tokens(play.state).add(count - (pass(play).points() - before));
    // Remembered until syncedPassStatus() tells the client; a later gain overwrites it.
    play.state.set("token_from", source);
}

Value dueSteps(const Track& track, Track::Lane lane) {
    Value list = Value::list();
    for (const int step : track.due(lane)) list.push(step);
    return list;
}

Value missions(int64_t spinsToday) {
    Value list = Value::list();
    for (const auto& [spins, tokens] : kMissions)
        list.push(Value::map({{"mission_type", "spin"},
                              {"current", std::min(spinsToday, spins)},
                              {"target", spins},
                              {"prize", Value::map({{"labor_day_token", tokens}})}}));
    return list;
}

Value passStatus(ActivityPlay& play) {
    const int64_t spinsToday = holidays::today(play)["spins"].asInt();
    const Track levels = pass(play);
    return Value::map({{"mission_config", missions(spinsToday)},
                       {"current_daily_limit_mission", std::min(spinsToday, kDailySpinTokens)},
                       {"daily_limit_mission", kDailySpinTokens},
                       {"free_prize_config", holidays::prizes(levels)},
                       {"high_prize_config", holidays::prizes(levels, Paid)},
                       {"high_prize_target", holidays::targets(levels)},
                       {"free_collected_dict", holidays::collected(levels)},
                       {"high_collected_dict", holidays::collected(levels, Paid)},
                       {"available_free_prize", dueSteps(levels, Free)},
                       {"available_high_prize", dueSteps(levels, Paid)},
                       {"unlock", levels.isPaid() ? 1 : 0},
                       {"unlock_chest", fullChests(play)},
                       {"labor_day_token", Tokens(play.state).count()},
                       {"all_labor_day_token", levels.points()}});
}

/// One for each spin, up to the day's limit, and those of the missions.
void earnSpinTokens(ActivityPlay& play, const Spin&, Value&) {
    // Includes the spin being handled, and goes on past the daily limit.
    const int64_t spinsToday = holidays::today(play)["spins"].asInt() + 1;
    holidays::today(play).set("spins", spinsToday);
    // The 150th spin of a day still brings a token, the 151st does not.
    int64_t earned = spinsToday <= kDailySpinTokens ? 1 : 0;
    // Compared for equality, so a mission pays on one spin of the day and needs no mark that it
    // was paid. Spin 60 brings 1 + 10 = 11 tokens.
    for (const auto& [spins, tokens] : kMissions)
        if (spins == spinsToday) earned += tokens;
    // A spin without a gain must not name itself as the source of an earlier one.
    if (earned > 0) giveTokens(play, earned, kFromSpin);
}

/// Only the status that follows a gain names its source.
Value syncedPassStatus(ActivityPlay& play) {
    // A copy, not a reference, because the next line removes the field from the state.
    const Value source = play.state["token_from"];
    play.state.erase("token_from");
    Value status = passStatus(play);
    if (source) status.set("token_from", source);
    return status;
}

Value passItem(ActivityPlay& play) {
    // Once the pass is paid for, the store gets an empty map in place of the offer.
    return pass(play).isPaid() ? Value::map() : holidays::offer(play, kPassOffer, 9.99);
}

Value collectLevels(ActivityPlay& play) {
    const Value& asked = play.request.data;
    // Either takes all that is due or one step of one lane. A missing index becomes -1, so it does
    // not pass for the first step.
    const Value prize = asked["collect_all"] == 1 ? pass(play).collectAll(play.request)
                                                  : pass(play).collect(play.request, asked["index"].asInt(-1),
                                                                       holidays::laneOf(asked["type"]));
    return prizeReply(play, prize, kPassBlock, passStatus);
}

Value chestPrize(ActivityPlay& play) { return worth(play, 0.2); }

Value worthOfTokens(ActivityPlay& play) {
    // Multiplied before it is divided, so tokens short of a full chest have their worth too: with
    // chests of 1000 coins, 30 tokens are worth 30 * 1000 / 25 = 1200.
    return coinPrize(Tokens(play.state).count() * chestPrize(play)["coins"].asInt() / kTokensForChest);
}

Value openChests(ActivityPlay& play) {
    const int64_t count = play.request.data["chest_num"].asInt();
    // Both bounds matter: below 1 the price would be zero or negative and the size of the list
    // further down wrong, and above the full chests there are not enough tokens.
    if (count < 1 || count > fullChests(play)) return play.request.refuse("too few chests are full");
    const Value each = chestPrize(play);
    // Bought before the reply is put together, so its pass status shows the tokens that are left.
    // Two chests cost 50 tokens, and their coins are granted as one sum.
    const Value total =
        Tokens(play.state).buy(play.request, count * kTokensForChest, coinPrize(count * each["coins"].asInt()));
    return Value::map({{kPassBlock, passStatus(play)},
                       {"prize_info", holidays::listOf(std::vector(static_cast<size_t>(count), each))},
                       {"total_prize", total}});
}

void addPass(Commands& commands) {
    ActivityFeature feature(commands, {kPass});
    feature.onPaidSpin(earnSpinTokens);
    feature.owes(pass);
    feature.keeps({"tokens"}, worthOfTokens);
    feature.addBlock(kPassBlock, {"login", "status_sync"}, [](ActivityPlay& play) {
        // A login leaves the source of the last gain in the state, so the next status_sync can
        // still name it.
        return play.request.command == "login" ? passStatus(play) : syncedPassStatus(play);
    });
    feature.addBlock(kPassBlock, {"collect_store"}, passStatus);
    feature.addBlock("labor_day_pass_upgrade_item", {"store_info"}, passItem);
    // The client hears no keep-alive for the pass.
    feature.addBlock("store_info", {"status_sync"}, [](ActivityPlay& play) {
        return Value::map({{"labor_day_pass_upgrade_item", passItem(play)}});
    });
    feature.add("collect_labor_day_pass_prize", collectLevels);
    feature.add("collect_labor_day_pass_chest_prize", openChests);
    packs::sell(feature, kPassOffer, [](ActivityPlay& play, Sale&, Value&) { pass(play).unlockPaid(); });
    commands.addPrizeKind("labor_day_token", [](Request& request, const Value& amount, Value&) {
        // The prize may come from another activity, such as the punch-in, so the pass is opened
        // here by its own name to reach its own state.
        ActivityPlay play = ActivityFeature::openAnyTime(request, {kPass});
        giveTokens(play, amount.asInt(), kFromPrize);
    });
}

}
}

// The two are separate activities, each with its own state; the prize kind labor_day_token is what
// joins them.
void loadLaborDay(Commands& commands) {
    labor_day::addCollection(commands);
    labor_day::addPass(commands);
}

}
