// Halloween: a sign-in, a lottery of chests, spin tasks, a pass, a wheel of coupons and a deal of chests.

#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/features/catalogue/Packs.h"
#include "server/features/holidays/Holidays.h"

#include <algorithm>

namespace ravo::server {

namespace {
namespace halloween {

using holidays::prizeReply;
using holidays::worth;

// Runs the Halloween event as six activities that meet in one currency, the lottery's chests.
// Sign-in, spin tasks, pass and deal put "halloween_lottery" in their prizes, and addLottery
// registers bookChests for that kind, so the chests land in the lottery's state whichever activity
// gave them. There they count twice, as tokens to open and as points towards targets. An opened
// chest or a turn of the coupon wheel first leaves a waiting result, which a second command pays.
// Status functions build the client's blocks from the saved state.
Value drawOneOf(ActivityPlay& play, const Value& prizes) {
    // The list must not be empty, or the upper bound would be -1. Both callers pass four prizes.
    return prizes[play.request.server.random().whole(0, static_cast<int64_t>(prizes.size()) - 1)];
}

// ---- Miss Shadow ----

constexpr int kSignDays = 7;

Value dailyPrize() { return Value::map({{"halloween_lottery", 1}}); }
// Days count from 0, so the worth grows from 0.1 on the first day to 0.7 on the seventh.
Value prizeOfDay(ActivityPlay& play, int day) { return holidays::dailyWorth(play, 0.1 * (day + 1)); }

DailySignIn signIn(ActivityPlay& play) {
    std::vector<Value> prizes;
    for (int day = 0; day < kSignDays; ++day)
        prizes.push_back(dailyPrize().set("coins", prizeOfDay(play, day)["coins"]));
    // Each day's prize is its coins together with one chest. The object is only a view over
    // play.state and is built again for each request.
    return DailySignIn(play.state, std::move(prizes));
}

Value signStatus(ActivityPlay& play) {
    const DailySignIn days = signIn(play);
    const int day = holidays::dayOf(days, play.request);
    Value status = Value::map({{"day", day},
                               {"collected", days.isDue(play.request) ? 0 : 1},
                               {"first", day == 0 ? 1 : 0},
                               {"base_prize", dailyPrize()},
                               {"last_day_collected", days.signedDays() == kSignDays ? 1 : 0}});
    // These entries leave out the chest, which "base_prize" shows once for all days.
    for (int each = 0; each < holidays::daysInReach(play, days, kSignDays); ++each)
        status.edit("continuous_prize").push(prizeOfDay(play, each));
    return status;
}

void addSignIn(Commands& commands) {
    ActivityFeature sign(commands, {"halloween_miss_shadow"});
    sign.addBlock("halloween_sign", {"login", "keepalive"}, signStatus);
    sign.add("collect_halloween_sign", [](ActivityPlay& play) {
        return prizeReply(play, signIn(play).collect(play.request), "halloween_sign", signStatus);
    });
}

// ---- The lottery: its track counts the chests found, its tokens those not opened yet ----

constexpr char kLottery[] = "halloween_lottery_draw";
constexpr char kLotteryBlock[] = "halloween_lottery_status";
constexpr int64_t kSpinsForChest = 20;

// The points are chests found, not chests opened, so opening one never takes a target away.
Track chestTargets(ActivityPlay& play) { return holidays::track(play, play.state, {1, 3, 6, 10, 15, 22, 30}); }

/// Also on the days before the lottery: it begins with them.
void giveChests(ActivityPlay& play, int64_t count) {
    // Both counts must grow together. After three chests found and two opened there is one token
    // left, but the track stands at 3 and has reached the targets 1 and 3.
    Tokens(play.state).add(count);
    chestTargets(play).add(count);
}

Value lotteryStatus(ActivityPlay& play) {
    const Track found = chestTargets(play);
    Value unseen = Value::list();
    for (const Value& result : play.state["waiting"].items()) unseen.push(result["shown"]);
    // Chests given before the lottery begins are held but shown as 0 until it is on.
    return Value::map({{"lottery", play.isOn() ? Tokens(play.state).count() : 0},
                       {"collected_num", play.state["opened"].asInt()},
                       {"target_list", holidays::targets(found)},
                       {"reward_info", holidays::prizes(found)},
                       {"target_collected", holidays::collected(found)},
                       {"disconnect", Value::map({{"spin", unseen}})}});
}

Value drawChestPrize(ActivityPlay& play) {
    return drawOneOf(
        play, Value::list({worth(play, 0.1), worth(play, 0.3), worth(play, 1), worth(play, 0.2).set("chips", 5)}));
}

Value openChest(ActivityPlay& play) {
    // The token is spent before anything is drawn, so a player without chests changes nothing. The
    // prize is fixed here and kept in the state; collectChests pays it later, so several opened
    // chests can wait at once.
    if (!Tokens(play.state).spend(1)) return play.request.refuse("no chest is held");
    play.state.set("opened", play.state["opened"].asInt() + 1);
    WaitingResult(play.state).put(drawChestPrize(play));
    return Value::map({{kLotteryBlock, lotteryStatus(play)}});
}

// Opens chests until no token is left and returns the sum, without leaving waiting results, for
// use where the player is no longer there to look at each one.
Value openAllChests(ActivityPlay& play) {
    Sale sum;
    while (Tokens(play.state).spend(1)) sum.addBonus(drawChestPrize(play));
    return sum.bonus;
}

/// Chests wait for this Halloween's lottery. Those that are left, or come, when it is over open at once, and his inbox
/// has what they bring.
void openChestsLeft(Request& request) {
    // While the whole event is still on, chests are kept even if the lottery is not running,
    // because it may yet begin.
    if (PlayersCalendar(request).isOn("halloween_collection")) return;
    ActivityPlay play = ActivityFeature::openAnyTime(request, {kLottery});
    if (play.isOn() || Tokens(play.state).count() == 0) return;
    Owed owed(request, kLottery);
    // The targets are taken before the points are erased below, since the track works them out
    // from those fields.
    owed.add(chestTargets(play).takeAll());
    owed.add(openAllChests(play));
    for (const char* field : {"points", "free_collected"}) play.state.erase(field);  // the next one counts anew
}

void bookChests(Request& request, const Value& count, Value&) {
    // Opened at any time because a chest can arrive while the lottery is off. If the event is over
    // as well, the call below turns it into an inbox prize within the same request.
    ActivityPlay play = ActivityFeature::openAnyTime(request, {kLottery});
    giveChests(play, count.asInt());
    openChestsLeft(request);
}

// Pays all opened chests together: two waiting prizes become one grant. The list is erased before
// the status is built, so the reply no longer shows them.
Value collectChests(ActivityPlay& play) {
    Sale sum;
    for (const Value& result : play.state["waiting"].items()) sum.addBonus(result["prize"]);
    if (!sum.bonus) return play.request.refuse("no prize waits");
    play.state.erase("waiting");
    return prizeReply(play, play.request.grant(sum.bonus), kLotteryBlock, lotteryStatus);
}

void addLottery(Commands& commands) {
    ActivityFeature lottery(commands, {kLottery});
    lottery.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) {
        // The counter is not set back after a chest, so chests come at spins 20, 40, 60 and so on.
        play.state.set("spins", play.state["spins"].asInt() + 1);
        if (play.state["spins"].asInt() % kSpinsForChest == 0) giveChests(play, 1);
    });
    lottery.addBlock(kLotteryBlock, {"login", "keepalive", "status_sync"}, lotteryStatus);
    holidays::addBlockAfterEnd(commands, kLottery, kLotteryBlock, lotteryStatus);
    lottery.showsResults();
    lottery.owes(chestTargets);
    lottery.owes(openAllChests);
    lottery.keeps({"tokens"}, openAllChests);  // those that come before it
    lottery.add("halloween_lottery_spin", openChest);
    // Results already drawn can be collected after the lottery's end, unlike opening a chest,
    // which is an ordinary command.
    lottery.addAnyTime("collect_halloween_lottery", collectChests);
    lottery.add("collect_halloween_lottery_target", [](ActivityPlay& play) {
        const Value prize = chestTargets(play).collect(play.request, play.request.data["idx"].asInt(-1));
        return prizeReply(play, prize, kLotteryBlock, lotteryStatus);
    });
    // This is the link to the other activities: without it the "halloween_lottery" in their prizes
    // would not reach the lottery's tokens.
    commands.addPrizeKind("halloween_lottery", bookChests);
    commands.addEnding(openChestsLeft);
}

// ---- The spin challenge: a collected task begins again ----

constexpr char kTaskBlock[] = "halloween_task_status";
constexpr int64_t kUnlockChips = 20;

// The name is the key of the spin count in the state and also a part of the status field and of
// the collect command, so renaming a task loses its saved count.
struct Task {
    std::string name;
    int64_t target;
    double dollars;
};
const Task kNormalTask{"normal", 30, 0.2}, kChallengeTask{"challenge", 80, 1};

Value taskPrize(ActivityPlay& play, const Task& task) { return worth(play, task.dollars).set("halloween_lottery", 1); }

Value taskStatus(ActivityPlay& play) {
    Value status = Value::map();
    // The count shown stops at the target although the saved one runs on: 45 spins of the normal
    // task appear as 30 of 30.
    for (const Task& task : {kNormalTask, kChallengeTask})
        status.set(task.name + "_task", Value::list({0, std::min(play.state[task.name].asInt(), task.target),
                                                     task.target, taskPrize(play, task)}));
    if (!play.state.has("unlocked")) status.set("unlock_chips", kUnlockChips);
    return status.set("chests", play.state["chests"].asInt());
}

/// Spins go on counting while a prize waits: automatic ones may run.
void advanceTask(ActivityPlay& play, const Task& task) { play.state.set(task.name, play.state[task.name].asInt() + 1); }

/// None when the task is not complete.
Value takeTask(ActivityPlay& play, const Task& task) {
    const int64_t spins = play.state[task.name].asInt();
    if (spins < task.target) return {};
    // Only the target is subtracted, so surplus spins go towards the next round: 65 spins of the
    // normal task give two prizes and leave 5.
    play.state.set(task.name, spins - task.target).set("chests", play.state["chests"].asInt() + 1);
    return taskPrize(play, task);
}

Value unlockChallenge(ActivityPlay& play) {
    // Checked before paying, so that a repeated request costs no chips.
    if (play.state.has("unlocked")) return play.request.refuse("it is unlocked already");
    if (!play.request.pay(kUnlockChips, Money::Chips)) return play.request.refuse("too few chips");
    play.state.set("unlocked", true);
    return Value::map({{kTaskBlock, taskStatus(play)}});
}

void addSpinChallenge(Commands& commands) {
    ActivityFeature challenge(commands, {"halloween_spin_challenge"});
    challenge.onPaidSpin([](ActivityPlay& play, const Spin&, Value&) {
        advanceTask(play, kNormalTask);
        // Spins made before the unlocking do not count for the challenge.
        if (play.state.has("unlocked")) advanceTask(play, kChallengeTask);
    });
    challenge.addBlock(kTaskBlock, {"login", "keepalive", "status_sync"}, taskStatus);
    challenge.addChipSpend("halloween_challenge_unlock", unlockChallenge);
    for (const Task& task : {kNormalTask, kChallengeTask}) {
        // The task is captured by value because the loop runs over temporary copies that are gone
        // when the handler is called.
        challenge.owes([task](ActivityPlay& play) {
            // Pays each completed round, not just one. The loop ends because each prize takes a
            // full target off the count.
            Sale sum;
            while (const Value prize = takeTask(play, task)) sum.addBonus(prize);
            return sum.bonus;
        });
        challenge.add("collect_halloween_" + task.name + "_task", [task](ActivityPlay& play) {
            const Value prize = takeTask(play, task);
            if (!prize) return play.request.refuse("the task is not complete");
            return prizeReply(play, play.request.grant(prize), kTaskBlock, taskStatus);
        });
    }
}

// ---- The pass ----

constexpr char kPassBlock[] = "halloween_pass_status";
constexpr int kPassOffer = 60019;

/// Each of its prizes holds a chest of the lottery, too.
Track pass(ActivityPlay& play) {
    // Starts from the common holiday steps, adds a chest to both lanes and builds a second track
    // over the same state, so points and collected steps carry over between calls.
    std::vector<Track::Step> steps = holidays::track(play, play.state, {10, 30, 60, 120, 200}).steps();
    for (Track::Step& step : steps)
        for (Value* prize : {&step.free, &step.paid}) prize->set("halloween_lottery", 1);
    return Track(play.state, std::move(steps));
}

Value passStatus(ActivityPlay& play) {
    return holidays::passStatus(pass(play), "haunt_pass")
        .set("thriller", pass(play).points())
        .set("pay_item", holidays::offer(play, kPassOffer, 9.99));
}

void addPass(Commands& commands) {
    ActivityFeature feature(commands, {"halloween_pass"});
    feature.onPaidSpin([](ActivityPlay& play, const Spin&, Value& result) {
        // One point for each paid spin, so the last step needs 200 of them. The next line builds
        // the pass again and reads the new total from the state.
        pass(play).add(1);
        result.set("halloween_pass_thriller", Value::map({{"thriller", pass(play).points()}}));
    });
    feature.addBlock(kPassBlock, {"login", "keepalive"}, passStatus);
    feature.addBlock("activities", {"store_info"}, [](ActivityPlay& play) {
        return Value::map().set(kPassOffer, Value::map({{"data", passStatus(play)["pay_item"]}}));
    });
    holidays::addPassCommands(feature, "collect_halloween_pass", kPassBlock, passStatus, pass);
    packs::sell(feature, kPassOffer, [](ActivityPlay& play, Sale&, Value& reply) {
        // Unlocked first, so that the status in the reply already shows the paid track as bought.
        pass(play).unlockPaid();
        reply.set(kPassBlock, passStatus(play));
    });
}

// ---- The coupon blast ----

constexpr char kBlastBlock[] = "halloween_promotion_status";
constexpr int64_t kBlastChips = 10;

// Both the shown list and the draw come from here, so the client sees the same four prizes that
// can be won.
Value blastPrizes(ActivityPlay& play) {
    return Value::list({worth(play, 0.2).set("coupon_store", 1), worth(play, 0.2).set("coupon_money_bank", 1),
                        worth(play, 0.2).set("coupon_emerald", 1), worth(play, 2)});
}

Value blastStatus(ActivityPlay& play) {
    return Value::map({{"spin_chips", kBlastChips},
                       {"prize_list", blastPrizes(play)},
                       {"result", WaitingResult(play.state).shown()}});
}

Value spinBlast(ActivityPlay& play) {
    // One result at a time: a waiting prize blocks the next turn before any chips are paid.
    if (WaitingResult(play.state).count() > 0) return play.request.refuse("a prize waits");
    if (!play.request.pay(kBlastChips, Money::Chips)) return play.request.refuse("too few chips");
    // Saved before the reply is built. If the reply is lost, the next login shows the result again
    // while the activity is on.
    WaitingResult(play.state).put(drawOneOf(play, blastPrizes(play)));
    return Value::map({{kBlastBlock, blastStatus(play)}});
}

Value collectBlast(ActivityPlay& play) {
    Value reply = prizeReply(play, WaitingResult(play.state).collect(play.request), kBlastBlock, blastStatus);
    // Three of the four prizes hold a coupon, so the store's info is sent along with a successful
    // collect; a refusal goes back without it.
    if (reply) reply.set("store_info", play.request.server.commands().shop().storeInfo(play.request));
    return reply;
}

void addCouponBlast(Commands& commands) {
    ActivityFeature blast(commands, {"halloween_coupon_blast"});
    blast.addBlock(kBlastBlock, {"login", "keepalive"}, blastStatus);
    blast.addChipSpend("halloween_promotion", spinBlast);
    // The turn was paid for with chips, so its prize can be collected after the activity's end.
    blast.addAnyTime("collect_halloween_promotion", collectBlast);
}

// ---- The deal ----

constexpr char kDealBlock[] = "halloween_hot_deal_pay_item";
constexpr int kDealOffer = 60026, kDealChests = 25;

Value dealStatus(ActivityPlay& play) {
    return holidays::offer(play, kDealOffer, 2.99)
        .set("halloween_lottery", kDealChests)
        .set("purchase_num", play.state["bought"].asInt());
}

void addTokenDeal(Commands& commands) {
    ActivityFeature deal(commands, {"halloween_token_hotdeal"});
    deal.addBlock(kDealBlock, {"login", "keepalive"}, dealStatus);
    packs::sell(deal, kDealOffer, [](ActivityPlay& play, Sale& sale, Value& reply) {
        play.state.set("bought", play.state["bought"].asInt() + 1);
        // The chests travel as a bonus of the sale under the common prize kind. The 25 of one
        // purchase reach the lottery targets up to 22 even for a player who had found none.
        sale.addBonus(Value::map({{"halloween_lottery", kDealChests}}));
        reply.set(kDealBlock, dealStatus(play));
    });
}

}
}

void loadHalloween(Commands& commands) {
    // The countdown follows the activity that covers the whole event, the same one that
    // openChestsLeft checks before it opens the chests left over.
    ActivityFeature(commands, {"halloween_collection"})
        .addBlock("halloween_countdown", {"login", "keepalive"}, [](ActivityPlay& play) {
            return Value::map({{"end_ts", play.run.end}});
        });
    halloween::addSignIn(commands);
    halloween::addLottery(commands);
    halloween::addSpinChallenge(commands);
    halloween::addPass(commands);
    halloween::addCouponBlast(commands);
    halloween::addTokenDeal(commands);
}

}
