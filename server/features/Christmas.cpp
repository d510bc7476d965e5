// Christmas: the countdown's sign-in, the delivery, and missions that follow each other.

#include "server/features/catalogue/Packs.h"
#include "server/features/holidays/Holidays.h"

#include <algorithm>

namespace ravo::server {

namespace {
namespace christmas {

using holidays::worth;

// ---- The countdown ----

std::vector<Value> gifts(ActivityPlay& play) {
    // The test for sevens comes first, so day 21, which both rules match, gives chips and not tree
    // tokens. The remaining days grow by 0.02 each: day 1 asks dailyWorth() for 0.12 and day 26
    // for 0.62.
    std::vector<Value> all;
    for (int day = 1; day <= play.days(28); ++day) {
        if (day % 7 == 0)
            all.push_back(Value::map({{"chips", 10}}));
        else if (day % 3 == 0)
            all.push_back(Value::map({{"christmas_tree_token", 3}}));
        else
            all.push_back(holidays::dailyWorth(play, 0.1 + 0.02 * day));
    }
    return all;
}

Value countDownStatus(ActivityPlay& play) {
    // The list that is shown and the one that DailySignIn pays from both come from gifts(), so a
    // change to its rules reaches both.
    const Value prizes = holidays::listOf(gifts(play));
    const DailySignIn signIn(play.state, gifts(play));
    return Value::map({{"index", holidays::dayOf(signIn, play.request)},
                       {"sign_record", holidays::signRecord(play, signIn, static_cast<int>(prizes.size()))},
                       {"prize_config", prizes}});
}

/// A reward without coins does not name the balance.
Value signToday(ActivityPlay& play) {
    // The day is collected before countDownStatus() runs, because that builds its own DailySignIn
    // from the same record and has to see the new sign-in.
    Value reward = DailySignIn(play.state, gifts(play)).collect(play.request);
    if (!reward) return reward;
    if (reward["win"] == 0) reward.erase("coins");
    return Value::map({{"christmas_countdown_sign_info", countDownStatus(play)}, {"reward", reward}});
}

// ---- The delivery ----

constexpr int kDeliveryOffer = 60034;
constexpr int64_t kBoxes = 3;

Value boxPrize(ActivityPlay& play) { return holidays::boughtWorth(play, 5).set("chips", 20); }
// The count of opened boxes can pass three when more are bought, so the difference is held at 0:
// with four opened it would be -1.
int64_t boxesLeft(ActivityPlay& play) { return std::max<int64_t>(kBoxes - play.state["opened"].asInt(), 0); }

/// A box that was paid for beyond the three counts too.
Value deliveryStatus(ActivityPlay& play) {
    // The larger of the two counts is shown, so "unsold" cannot fall below 0. With one opened and
    // two waiting, both counts are 2 and none is unsold. With three opened and one waiting, the
    // count is 1, and that one is paid for.
    const auto waiting = static_cast<int64_t>(WaitingResult(play.state).count());
    const int64_t count = std::max(boxesLeft(play), waiting);
    const Value bought = WaitingResult(play.state).shown();  // as it was then
    return Value::map({{"count", count},
                       {"unsold", count - waiting},
                       {"prize", bought ? bought : boxPrize(play)},
                       {"pay_item", holidays::offer(play, kDeliveryOffer, 4.99)}});
}

// The box is put into the record first, so that the status in the same reply counts it as waiting.
// The "opened" count stays as it is until openBox() runs.
void deliverBox(ActivityPlay& play, Sale&, Value& reply) {
    WaitingResult(play.state).put(boxPrize(play));
    reply.set("christmas_delivery", deliveryStatus(play));
}

Value openBox(ActivityPlay& play) {
    const Value prize = WaitingResult(play.state).collect(play.request);
    if (!prize) return prize;
    // This is raised only after collect() has given a prize, so a failed request uses up no box.
    // It comes before deliveryStatus(), whose count is worked out from it.
    play.state.set("opened", play.state["opened"].asInt() + 1);
    return Value::map({{"christmas_delievry", prize}, {"count", deliveryStatus(play)["count"]}});
}

// ---- Missions ----

int64_t missionTarget(ActivityPlay& play) { return 10 + 10 * std::min<int64_t>(play.state["done"].asInt(), 9); }
// The target comes from the missions done: 10 spins for the first, 20 for the second, and 100 from
// the tenth on, where the cap of 9 holds it.
bool isMissionComplete(ActivityPlay& play) { return play.state["spins"].asInt() >= missionTarget(play); }
Value missionPrize(ActivityPlay& play) { return worth(play, 0.2).set("christmas_tree_token", 2); }

Value missionStatus(ActivityPlay& play) {
    // The list is positional, so its order is part of the reply's format: spins, target and prize
    // follow the leading 0.
    const Value task = Value::list({0, play.state["spins"].asInt(), missionTarget(play), missionPrize(play)});
    return Value::map({{"task_info", task}});
}

void countMissionSpin(ActivityPlay& play, const Spin&, Value&) {
    // Counting stops at the target, so spins made while a prize waits are not carried into the
    // next mission.
    if (!isMissionComplete(play)) play.state.set("spins", play.state["spins"].asInt() + 1);
}

Value collectMission(ActivityPlay& play) {
    if (!isMissionComplete(play)) return play.request.refuse("the mission is not complete");
    // The record moves on before the reply is built. With no spins against a target of at least
    // 10, a repeated request is refused, and the status shows the next mission.
    play.state.set("spins", 0).set("done", play.state["done"].asInt() + 1);
    return holidays::prizeReply(play, play.request.grant(missionPrize(play)), "christmas_task_status", missionStatus);
}

}
}

void loadChristmas(Commands& commands) {
    using namespace christmas;
    ActivityFeature countDown(commands, {"christmas_countdown"});
    countDown.addBlock("christmas_countdown_sign_info", {"login", "keepalive"}, countDownStatus);
    countDown.add("collect_christmas_countdown_sign", signToday);

    ActivityFeature delivery(commands, {"christmas_delivery"});
    delivery.addBlock("christmas_delivery", {"login", "keepalive"}, deliveryStatus);
    // A box is paid for before it is opened, so opening is registered for any time and not just
    // for the run.
    delivery.addAnyTime("collect_christmas_delievry", openBox);
    packs::sell(delivery, kDeliveryOffer, deliverBox, "christmas_delivery");

    ActivityFeature mission(commands, {"christmas_mission"});
    mission.onPaidSpin(countMissionSpin);
    // A complete mission whose prize was not collected is owed. An incomplete one yields an empty
    // value, whatever its spins.
    mission.owes([](ActivityPlay& play) { return isMissionComplete(play) ? missionPrize(play) : Value(); });
    mission.addBlock("christmas_task_status", {"login", "keepalive", "batch_spin"}, missionStatus);
    // The spin's result has told of a complete one; a second status would make the client collect twice.
    mission.addBlock("christmas_task_status", {"collect_coins"},
                     [](ActivityPlay& play) { return isMissionComplete(play) ? Value() : missionStatus(play); });
    mission.add("collect_christmas_task", collectMission);
}

}
