// Thanksgiving: a challenge in one slot, a free draw each day, and a pass whose tokens come from daily missions.

#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/features/catalogue/Packs.h"
#include "server/features/holidays/Holidays.h"

#include <algorithm>

namespace ravo::server {

namespace {
namespace thanksgiving {

using holidays::prizeReply;
using holidays::worth;

// ---- The challenge. Its stages count from 1, and go on into the endless steps ----

constexpr int64_t kSpinPoints = 10, kEndlessStep = 3000, kLastTarget = 2000;
// Bets are in multiples of the player's usual bet. Rows must rise, because the loop in
// collectPoints keeps the last one that fits.
constexpr struct {
    int64_t usualBets, ratio;
} kBetRatios[] = {{2, 2}, {5, 3}};

// kLastTarget has to stay the last target here: the endless steps are counted on from it.
Track stages(ActivityPlay& play) { return holidays::track(play, play.state, {100, 400, 1000, kLastTarget}); }

// The one endless step that is next in line. With none collected it has index 5 and target 2000 +
// 3000 = 5000; after one, index 6 and target 8000.
Value endlessStage(ActivityPlay& play) {
    const int64_t step = play.state["endless_collected"].asInt() + 1;
    return Value::map({{"index", std::ssize(stages(play).steps()) + step},
                       {"target_point", kLastTarget + step * kEndlessStep},
                       {"prize", worth(play, 0.5)}});
}

// The symbol is the last character of the activity's name, so "thanksgiving_theme_2" gives 2. A
// name added in addChallenge must end in a digit too.
Value challengeStatus(ActivityPlay& play) {
    const Track track = stages(play);
    const Value collected = holidays::collected(track);
    Value status = Value::map({{"progress", track.points()},
                               {"symbol_type", play.name.back() - '0'},
                               {"endless_index", Value::list({kEndlessStep})},
                               {"endless_stage", endlessStage(play)}});
    size_t place = 0;
    for (const Track::Step& stage : track.steps())
        status.edit("prize_map")
            .push(
                Value::map({{"target_point", stage.target}, {"prize", stage.free}, {"collected", collected[place++]}}));
    // The client gets the bets as amounts: the multiple is turned into the player's own bet here.
    for (const auto& [bets, ratio] : kBetRatios)
        status.edit("bet_to_ratio").push(Value::list({bets * usualBet(play.request), ratio}));
    return status;
}

void collectPoints(ActivityPlay& play, const Spin& spin, Value&) {
    // A run without a "tid" takes the spin's own theme as the default, so spins in every slot
    // count for it.
    if (play.run.fields["tid"].asInt(spin.theme) != spin.theme) return;
    int64_t multiplier = 1;
    // No break, so the highest row wins: a spin at five times the usual bet passes both rows and
    // earns 10 * 3 = 30 points.
    for (const auto& [bets, ratio] : kBetRatios)
        if (spin.bet >= bets * usualBet(play.request)) multiplier = ratio;
    play.state.set("points", play.state["points"].asInt() + kSpinPoints * multiplier);
}

/// None when it is not due.
Value takeEndlessStage(ActivityPlay& play) {
    // Read before the count goes up: afterwards endlessStage would describe the following step,
    // with its higher target.
    const Value endless = endlessStage(play);
    if (play.state["points"].asInt() < endless["target_point"].asInt()) return {};
    play.state.set("endless_collected", play.state["endless_collected"].asInt() + 1);
    return endless["prize"];
}

// The index of the request counts from 1, but the track's places from 0. Index 3 collects place 2;
// index 5 means the endless step as long as none of those is collected.
Value collectStage(ActivityPlay& play) {
    const int64_t index = std::max<int64_t>(play.request.data["index"].asInt(), 0);
    const Value prize = endlessStage(play)["index"] == index ? takeEndlessStage(play) : Value();
    return prize ? play.request.grant(prize) : stages(play).collect(play.request, index - 1);
}

// The loop ends because each step taken raises the next target by 3000 while the points stay. With
// 8500 points it takes those at 5000 and 8000, and stops at 11000.
Value takeAllStages(ActivityPlay& play) {
    Sale sum;
    sum.addBonus(stages(play).takeAll());
    while (const Value prize = takeEndlessStage(play)) sum.addBonus(prize);
    return sum.bonus;
}

void addChallenge(Commands& commands) {
    ActivityFeature challenge(commands, {"thanksgiving_theme_1", "thanksgiving_theme_2", "thanksgiving_theme_3"});
    challenge.onPaidSpin(collectPoints);
    challenge.owes(takeAllStages);
    challenge.addBlock("thanksgiving_theme_challenge", {"login", "keepalive", "status_sync"}, challengeStatus);
    challenge.add("collect_thanks_challenge_prize", [](ActivityPlay& play) {
        const Value prize = collectStage(play);
        // An empty result goes back as it is, so that it isn't wrapped up as a prize.
        return prize ? Value::map({{"prize_info", prize}}) : prize;
    });
}

// ---- The lottery ----

constexpr char kLottery[] = "thanksgiving_lottery";
constexpr char kLotteryBlock[] = "free_gift_blast";

// The draw picks a place in this list evenly, so each prize has one chance in four. The list is
// also what the client shows.
Value lotteryPrizes(ActivityPlay& play) {
    return Value::list({worth(play, 0.1), worth(play, 0.25), Value::map({{"chips", 5}}), worth(play, 1)});
}

bool hasDrawnToday(const ActivityPlay& play) { return play.state["drawn_on"] == play.request.server.today(); }

// The day's draw counts as used only once its prize is collected. While the prize waits, the flag
// stays 0 and "disconnection" names it, so a client that lost the reply can go on.
Value lotteryStatus(ActivityPlay& play) {
    const Value drawn = WaitingResult(play.state).shown();
    const bool isCollected = !drawn && hasDrawnToday(play);
    return Value::map({{"drawing_flag", isCollected ? 1 : 0},
                       {"prize_list", lotteryPrizes(play)},
                       {"disconnection", drawn ? Value::map({{"prize", drawn}}) : Value::map()}});
}

/// A draw that waits is told again.
Value draw(ActivityPlay& play) {
    // A waiting result skips the whole block, the check of the day included: neither a second
    // prize is drawn nor the first refused.
    if (WaitingResult(play.state).count() == 0) {
        if (hasDrawnToday(play)) return play.request.refuse("today's draw is made");
        play.state.set("drawn_on", play.request.dayOfGift(play.state["drawn_on"]));
        const Value prizes = lotteryPrizes(play);
        WaitingResult(play.state).put(prizes[play.request.server.random().whole(0, std::ssize(prizes) - 1)]);
    }
    return Value::map({{kLotteryBlock, lotteryStatus(play)}});
}

// Collecting works at any time and the block is told after the end too, so a prize drawn in the
// last moments isn't lost with the run.
void addLottery(Commands& commands) {
    ActivityFeature lottery(commands, {kLottery});
    lottery.addBlock(kLotteryBlock, {"login", "keepalive", "batch_spin"}, lotteryStatus);
    holidays::addBlockAfterEnd(commands, kLottery, kLotteryBlock, lotteryStatus);
    lottery.showsResults();
    lottery.add("free_gift_blast_spin", draw);
    lottery.addAnyTime("collect_free_gift_blast", [](ActivityPlay& play) {
        return prizeReply(play, WaitingResult(play.state).collect(play.request), kLotteryBlock, lotteryStatus);
    });
}

// ---- The pass ----

constexpr char kPassBlock[] = "thanksgiving_pass_status";
constexpr int kPassOffer = 60030;
constexpr double kPassPrice = 9.99;
// All missions share the one spin count of the day, so 100 spins complete the three of them for
// 120 tokens. A row's place is its id, in requests and in the day's record.
constexpr struct {
    int64_t spins, tokens;
} kMissions[] = {{10, 20}, {40, 40}, {100, 60}};

/// A day's missions bring the tokens of all levels: who buys it on the last day can reach them.
Track pass(ActivityPlay& play) { return holidays::track(play, play.state, {10, 20, 40, 80, 120}); }

/// None when it is not complete, or collected.
int64_t takeMissionTokens(Value& day, int64_t id) {
    // The range is checked first, since the id may come straight from a request and is then used
    // to index kMissions.
    if (id < 0 || id >= std::ssize(kMissions) || day["spins"].asInt() < kMissions[id].spins || day["collected"].has(id))
        return 0;
    // Marked here, for both callers: a mission that was collected by hand adds nothing when
    // closeDay goes over the same record.
    day.edit("collected").set(std::to_string(id), 1);
    return kMissions[id].tokens;
}

/// The day of the record goes into the pass with all missions that are complete.
Value closeDay(ActivityPlay& play) {
    for (int64_t id = 0; id < std::ssize(kMissions); ++id) {
        const int64_t tokens = takeMissionTokens(play.state.edit("today"), id);
        pass(play).add(tokens);
    }
    // Nothing to pay directly: the tokens have raised the pass, and its levels bring the prizes.
    return {};
}

// An ended day has to be closed before holidays::today is asked for the current record, or its
// complete missions would bring no tokens.
Value& today(ActivityPlay& play) {
    if (holidays::hasDayEnded(play)) closeDay(play);
    return holidays::today(play);
}

Value passStatus(ActivityPlay& play) {
    // Must come before the pass is read: it may close an ended day and so add tokens to the pass.
    const Value day = today(play);
    Value status = holidays::passStatus(pass(play), "haunt_pass").set("token", pass(play).points());
    status.set("current_daily_limit_mission", day["collected"].size()).set("daily_limit_mission", std::size(kMissions));
    int id = 0;
    // Progress stops at the need of each mission: after 55 spins the second shows 40 of 40 and the
    // third 55 of 100.
    for (const auto& [spins, tokens] : kMissions) {
        status.edit("task_info")
            .push(
                Value::list({id, std::min(day["spins"].asInt(), spins), spins, tokens, day["collected"][id].asInt()}));
        ++id;
    }
    return status;
}

// "new" is set only on the very spin that completes a mission, the 10th, 40th or 100th of the day,
// so the client announces it once.
void countMissionSpin(ActivityPlay& play, const Spin&, Value& result) {
    const int64_t spins = today(play)["spins"].asInt() + 1;
    today(play).set("spins", spins);
    Value status = passStatus(play);
    for (size_t id = 0; id < std::size(kMissions); ++id)
        if (kMissions[id].spins == spins) status.set("new", id);
    result.set(kPassBlock, status);
}

Value collectMission(ActivityPlay& play) {
    // A request without "task_idx" becomes -1, which takeMissionTokens answers with 0, like a
    // mission that is unfinished or already collected.
    const int64_t id = play.request.data["task_idx"].asInt(-1);
    const int64_t tokens = takeMissionTokens(today(play), id);
    if (tokens == 0) return play.request.refuse("that mission is not due");
    pass(play).add(tokens);
    return Value::map({{kPassBlock, passStatus(play).set("task_idx", id)}});
}

void addPass(Commands& commands) {
    ActivityFeature feature(commands, {"thanksgiving_pass"});
    feature.owes(closeDay);  // before the pass itself
    feature.onPaidSpin(countMissionSpin);
    feature.addBlock(kPassBlock, {"login", "keepalive", "collect_store"}, passStatus);
    feature.addBlock("thanksgiving_pass_pay_item", {"store_info"}, [](ActivityPlay& play) {
        return holidays::offer(play, kPassOffer, kPassPrice).set("value", kPassPrice);
    });
    feature.add("collect_thanksgiving_task", collectMission);
    holidays::addPassCommands(feature, "collect_thanksgiving_pass", kPassBlock, passStatus, pass);
    packs::sell(feature, kPassOffer, [](ActivityPlay& play, Sale&, Value&) { pass(play).unlockPaid(); });
}

}
}

void loadThanksgiving(Commands& commands) {
    thanksgiving::addChallenge(commands);
    thanksgiving::addLottery(commands);
    thanksgiving::addPass(commands);
}

}
