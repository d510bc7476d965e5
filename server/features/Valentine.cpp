// Valentine's: a pass with a puzzle and a ranking, a road that opens a step a day, a daily gift, and daily tasks.

#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/features/catalogue/Packs.h"
#include "server/features/holidays/Holidays.h"

#include <algorithm>
#include <numeric>

namespace ravo::server {

namespace {
namespace valentine {

using holidays::prizeReply;
using holidays::worth;

// ---- The pass ----

constexpr char kPass[] = "valentine_pass";
constexpr char kPassBlock[] = "valentine_pass_status";
constexpr int kPassOffer = 60039;

Track pass(ActivityPlay& play) { return holidays::track(play, play.state, {10, 30, 60, 120, 200}); }
Value puzzlePrize(ActivityPlay& play) { return worth(play, 3); }

// The first rank gets 6, the second 3, the third 2. The 6.0 keeps the division from cutting ranks
// beyond the sixth down to nothing. Ranks must start from 1.
Value rankPrize(Request& request, int rank) { return coinPrize(earnedCoins(request, 6.0 / rank)); }

Value rankPrizes(ActivityPlay& play) {
    Value list = Value::list();
    // The ranking is made here only for its number of rows: there is one prize for each.
    const int ranks = static_cast<int>(holidays::ranking(0).size());
    for (int rank = 1; rank <= ranks; ++rank) list.push(rankPrize(play.request, rank));
    return list;
}

Value passStatus(ActivityPlay& play) {
    const Track levels = pass(play);
    return holidays::passStatus(levels, "haunt_reward")
        .set("ranking_reward", rankPrizes(play))
        .set("token", levels.points())
        .set("puzzle_max_num", levels.steps().size())
        .set("puzzle_reward", puzzlePrize(play))
        .set("puzzle_collected", play.state["puzzle_collected"].asInt());
}

/// None when it is not due.
Value takePuzzle(ActivityPlay& play) {
    // Both the command and the end of the run come through here, and the mark is set before the
    // prize is handed out, so it is paid once.
    if (!pass(play).isFinished() || play.state.has("puzzle_collected")) return {};
    play.state.set("puzzle_collected", 1);
    return puzzlePrize(play);
}

Value collectPuzzle(ActivityPlay& play) {
    const Value prize = takePuzzle(play);
    if (!prize) return play.request.refuse("no puzzle waits");
    return prizeReply(play, play.request.grant(prize), kPassBlock, passStatus);
}

// The ranking's record, {run, score}, outlasts its run: the result is due when that is over.

constexpr char kRank[] = "valentine_pass_rank";
constexpr int64_t kLeastRankedTokens = 40;

// None while the run in which the score was made is still in the player's calendar. The result is
// due when there is no run, or one with another start.
Value rankResult(Request& request) {
    const Value& record = request.record(kRank);
    const std::optional<ActivityRun> run = PlayersCalendar(request).find(kPass);
    if (!record.has("score") || (run && record["run"] == run->start)) return {};
    int rank = 0;
    // Counts the rows down to the player's own. Were his row not among them, he would get the last
    // rank.
    for (const Value& row : holidays::ranking(record["score"].asInt()).items()) {
        ++rank;
        if (row.has("is_myself")) break;
    }
    return Value::map({{"rank", rank}, {"prize", rankPrize(request, rank)}});
}

/// Tokens go on beyond the last level: they are the score.
void earnToken(ActivityPlay& play, const Spin&, Value&) {
    const int64_t tokens = play.state["points"].asInt() + 1;
    play.state.set("points", tokens);
    // A result that still waits is left alone: the new run's score would overwrite it. Until he
    // collects it, tokens of the new run count for the pass but not for this record.
    if (tokens >= kLeastRankedTokens && !rankResult(play.request))
        play.request.record(kRank).set("run", play.run.start).set("score", tokens);
}

Value collectRankResult(Request& request) {
    // The command is shared, so a request for another ranking gets an empty answer here rather
    // than a refusal.
    if (request.data["rank_type"].text() != kRank) return {};
    const Value result = rankResult(request);
    if (!result) return request.refuse("no result waits");
    // Clearing it makes a second request find no result, and lets earnToken record a score again.
    // The prize was worked out before.
    request.record(kRank).clear();
    return Value::map({{"rank_type", kRank}, {"valentine_rank_prize", request.grant(result["prize"])}});
}

void addPass(Commands& commands) {
    ActivityFeature feature(commands, {kPass});
    feature.onPaidSpin(earnToken);
    feature.addBlock(kPassBlock, {"login", "keepalive", "collect_store", "status_sync"}, passStatus);
    feature.addBlock("valentine_pass_pay_item", {"store_info"},
                     [](ActivityPlay& play) { return holidays::offer(play, kPassOffer, 9.99); });
    holidays::addPassCommands(feature, "collect_valentine_pass", kPassBlock, passStatus, pass);
    packs::sell(feature, kPassOffer, [](ActivityPlay& play, Sale&, Value&) { pass(play).unlockPaid(); });
    feature.add("collect_valentine_pass_puzzle", collectPuzzle);
    feature.owes(takePuzzle);
    feature.add("get_valentine_pass_ranking", [](ActivityPlay& play) {
        return Value::map({{"ranking", holidays::ranking(pass(play).points())}});
    });

    commands.addShared("collect_rank_manager", collectRankResult);
    // Joined to the commands themselves and not to the feature, because the result falls due when
    // the activity's run is over.
    for (const char* command : {"login", "keepalive"})
        commands.join(command, [](Request& request, Value& reply) {
            if (const Value result = rankResult(request)) reply.set("valentine_pass_rank_info", result);
        });
}

// ---- The road of love: a track whose points are the days ----

constexpr char kRoadBlock[] = "valentine_minigame_status";
constexpr char kRoadGuide[] = "guide_1";

// The points are set from the calendar at each call, so no spin or login has to count them, and a
// day without a visit still opens its step.
Track road(ActivityPlay& play) {
    play.state.set("points", holidays::daysRun(play));
    // Round brackets on purpose: this is the number of elements, not one element. The next line
    // fills in 0, 1, 2 and so on, so the first step is open from the start.
    std::vector<int64_t> days(play.days(7));
    std::iota(days.begin(), days.end(), 0);
    return holidays::track(play, play.state, days);
}

Value roadStatus(ActivityPlay& play) {
    const Track steps = road(play);
    // Counts from 0: when two days have passed, the targets 0, 1 and 2 are reached, and the day is
    // 2.
    return Value::map({{"day", steps.reached() - 1},
                       {"prize_list", holidays::prizes(steps)},
                       {"collected", holidays::collected(steps)},
                       {kRoadGuide, play.state[kRoadGuide].asInt()}});
}

void addRoad(Commands& commands) {
    ActivityFeature feature(commands, {"road_of_love"});
    feature.addBlock(kRoadBlock, {"login", "keepalive"}, roadStatus);
    feature.owes(road);
    feature.add("collect_valentine_minigame", [](ActivityPlay& play) {
        // A request without "idx" asks for -1, which is no step, rather than for the first one.
        const Value prize = road(play).collect(play.request, play.request.data["idx"].asInt(-1));
        return prizeReply(play, prize, kRoadBlock, roadStatus);
    });
    feature.add("guide_valentine_minigame", [](ActivityPlay& play) {
        if (play.request.data["guide_type"] != 1) return play.request.refuse("no such guide");
        play.state.set(kRoadGuide, 1);
        return Value::map({{kRoadGuide, 1}});
    });
}

// ---- The daily gift. "missed" counts the days that were signed before the booster was bought ----

constexpr char kGiftBlock[] = "valentines_daily_sign";
constexpr int kGiftDays = 7, kBoosterOffer = 60041;

// Rises by the day, from 0.1 on the first to 0.7 on the seventh.
std::vector<Value> plainGifts(ActivityPlay& play) {
    std::vector<Value> prizes;
    for (int day = 1; day <= kGiftDays; ++day) prizes.push_back(holidays::dailyWorth(play, 0.1 * day));
    return prizes;
}

// What the booster adds to each day, from 0.5 to 3.5. This list is told before the purchase too,
// as what he could get.
std::vector<Value> boosterGifts(ActivityPlay& play) {
    std::vector<Value> prizes;
    for (int day = 1; day <= kGiftDays; ++day) prizes.push_back(holidays::boughtWorth(play, 0.5 * day));
    return prizes;
}

/// What each day brings him: with the booster, both.
std::vector<Value> gifts(ActivityPlay& play) {
    std::vector<Value> prizes = plainGifts(play);
    const std::vector<Value> boosts = boosterGifts(play);
    // Without the booster the loop doesn't run at all. Only the coins are added up, so a gift of
    // another kind in either list would get lost here.
    for (size_t day = 0; day < prizes.size() && play.state.has("booster"); ++day)
        prizes[day] = coinPrize(prizes[day]["coins"].asInt() + boosts[day]["coins"].asInt());
    return prizes;
}

DailySignIn giftDays(ActivityPlay& play) { return DailySignIn(play.state, gifts(play)); }

// Only the booster's part, since the plain gifts of those days were his already. With "missed" at
// 3 it adds up the first three: 0.5, 1 and 1.5.
Value missedGifts(ActivityPlay& play) {
    const Value boosts = holidays::listOf(boosterGifts(play));
    Sale sum;
    for (int64_t day = 0; day < play.state["missed"].asInt(); ++day) sum.addBonus(boosts[day]);
    return sum.bonus;
}

Value giftStatus(ActivityPlay& play) {
    const DailySignIn days = giftDays(play);
    return Value::map({{"curr_idx", holidays::dayOf(days, play.request)},
                       {"sign_record", holidays::signRecord(play, days, kGiftDays)},
                       {"booster_flag", play.state.has("booster") ? 1 : 0},
                       {"prize_config", holidays::listOf(gifts(play))},
                       {"booster_prize_config", holidays::listOf(boosterGifts(play))},
                       {"miss_booster_prize", missedGifts(play)},
                       {"pay_item", holidays::offer(play, kBoosterOffer, 4.99)}});
}

// The sum has to be taken before "missed" is erased, as it is worked out from it. Afterwards there
// is nothing left for a second request or the end of the run.
Value takeMissedGifts(ActivityPlay& play) {
    const Value missed = missedGifts(play);
    play.state.erase("missed");
    return missed;
}

/// At the end of the run: who has paid for the booster also gets the last day's gift.
Value takeUncollectedGifts(ActivityPlay& play) {
    Sale sum;
    sum.addBonus(takeMissedGifts(play));
    // Without the booster an unsigned last day brings nothing at the end.
    if (play.state.has("booster")) sum.addBonus(giftDays(play).take(holidays::lastDay(play)));
    return sum.bonus;
}

Value takeGift(ActivityPlay& play) {
    // The one command has two uses: "miss_booster" set to 1 asks for the parts missed, anything
    // else signs the day.
    if (play.request.data["miss_booster"] != 1) return giftDays(play).collect(play.request);
    const Value missed = takeMissedGifts(play);
    return missed ? play.request.grant(missed) : play.request.refuse("nothing was missed");
}

void addDailyGift(Commands& commands) {
    ActivityFeature feature(commands, {"daily_gift"});
    feature.addBlock(kGiftBlock, {"login", "keepalive"}, giftStatus);
    feature.owes(takeUncollectedGifts);
    feature.add("collect_valentines_daily_sign",
                [](ActivityPlay& play) { return prizeReply(play, takeGift(play), kGiftBlock, giftStatus); });
    packs::sell(feature, kBoosterOffer, [](ActivityPlay& play, Sale&, Value& reply) {
        const int signedDays = giftDays(play).signedDays();
        // Only the first purchase counts the missed days. After it, each signed day pays both
        // parts, so counting again would pay the booster's part twice. Who buys after signing
        // three days has 3 missed, and gets both from the fourth on.
        if (!play.state.has("booster")) play.state.set("booster", true).set("missed", signedDays);
        reply.set(kGiftBlock, giftStatus(play));
    });
}

// ---- The love tasks: a track of each day ----

constexpr char kTaskBlock[] = "valentine_task_status";
constexpr int64_t kBoosterChips = 10, kBoosterSeconds = 1800;

constexpr char kTasks[] = "love_task";

// The record of the day is passed in, so the same targets serve the current day and one that is
// over but not yet closed.
Track tasksOf(ActivityPlay& play, Value& day) { return holidays::track(play, day, {10, 40, 100}); }

/// Of the day that the record has, even if it is over.
Value takeTaskPrizes(ActivityPlay& play) { return tasksOf(play, play.state.edit("today")).takeAll(); }

// Moves the unclaimed prizes of an ended day to the inbox, each under its task's number, which
// collectTask uses to find it again.
void endTaskDay(ActivityPlay& play) {
    if (!holidays::hasDayEnded(play)) return;
    const Track day = tasksOf(play, play.state.edit("today"));
    for (const int type : day.due()) Owed(play.request, kTasks).add(day.steps()[static_cast<size_t>(type)].free, type);
    // Marks them as taken in the day's record, so that neither a second call nor the end of the
    // run pays them again. It must follow the loop, which needs them still due.
    takeTaskPrizes(play);
}
// The old day is closed before the current record is asked for. The other methods get the day's
// track from here, so whichever comes first after midnight does it.
Track tasks(ActivityPlay& play) {
    endTaskDay(play);
    return tasksOf(play, holidays::today(play));
}
// "booster" holds the time at which it ends. Without one it reads as 0, which is long past.
bool isBoosted(ActivityPlay& play) { return play.state["booster"].asNumber() > play.request.server.now(); }

/// Today's, else one that has gone to the inbox at midnight, when its page was open.
Value collectTask(ActivityPlay& play) {
    const int64_t type = play.request.data["task_type"].asInt(-1);
    // Has to come first: if the day has just ended, this is what puts its prizes where the next
    // line looks for them.
    Track today = tasks(play);
    // Today's prize goes first when both are due, and the earlier one stays in the inbox. If
    // neither is there, today's track gives the answer to the request.
    const Value earlier = today.status(type) == Track::Status::Due ? Value() : Owed(play.request, kTasks).take(type);
    return earlier ? play.request.grant(earlier) : today.collect(play.request, type);
}

Value taskStatus(ActivityPlay& play) {
    Value status = Value::map({{"booster", play.state["booster"].asInt()},
                               {"booster_seconds", kBoosterSeconds},
                               {"booster_chips", kBoosterChips}});
    const Track day = tasks(play);
    const Value collected = holidays::collected(day);
    int type = 0;
    // Points are shared by the tasks and capped for each: 55 of them show as 10 of 10, 40 of 40
    // and 55 of 100.
    for (const Track::Step& task : day.steps()) {
        status.edit("task_list")
            .push(Value::map({{"type", type},
                              {"progress", std::min(day.points(), task.target)},
                              {"target", task.target},
                              {"prize", task.free},
                              {"collected", collected[type]}}));
        ++type;
    }
    return status;
}

// Payment is the last check, so no chips are taken while a booster runs or when there are no tasks
// left for it to speed up.
Value buyTaskBooster(ActivityPlay& play) {
    if (isBoosted(play)) return play.request.refuse("the booster is on");
    if (tasks(play).isFinished()) return play.request.refuse("the day's tasks are done");
    if (!play.request.pay(kBoosterChips, Money::Chips)) return play.request.refuse("too few chips");
    play.state.set("booster", play.endAfter(kBoosterSeconds));
    return Value::map({{kTaskBlock, taskStatus(play)}});
}

void addLoveTasks(Commands& commands) {
    ActivityFeature feature(commands, {kTasks});
    // Pays from the day in the record, without closing it first: at the end of the run that day
    // may be the last one played.
    feature.owes(takeTaskPrizes);
    // Does nothing while the day of the record is still going on, so it may run at any moment.
    commands.addEnding([](Request& request) {
        if (auto play = ActivityFeature::open(request, {kTasks})) endTaskDay(*play);
    });
    feature.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) {
        const int points = isBoosted(play) ? 2 : 1;
        // The points go to the current day: on the first spin after midnight tasks() has closed
        // the old one before they are added.
        tasks(play).add(points);
    });
    feature.addBlock(kTaskBlock, {"login", "keepalive", "status_sync"}, taskStatus);
    feature.addChipSpend("valentine_task_booster", buyTaskBooster);
    feature.add("collect_valentine_task", [](ActivityPlay& play) {
        Value prize = collectTask(play);
        // The status is added only to a real prize, and after collecting, so it already shows the
        // task as collected.
        if (prize) prize.set(kTaskBlock, taskStatus(play));
        return prize;
    });
}

}
}

void loadValentine(Commands& commands) {
    valentine::addPass(commands);
    valentine::addRoad(commands);
    valentine::addDailyGift(commands);
    valentine::addLoveTasks(commands);
}

}
