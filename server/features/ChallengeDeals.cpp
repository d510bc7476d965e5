// Beside the games of the seasonal challenge: their endless deal, and the mow game's magic wheel.
// docs/protocol/linked-prizes.md.

#include "server/ActivityFeature.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// ---- The endless deal: a free step, then a paid one, and so on. Its record: {index} ----

constexpr int kChallengeDealOffer = 10900, kChallengeDealStepsShown = 4;

// Counting starts at 0, so the deal opens with a free step: 0 and 2 are free, 1 and 3 are paid.
bool isChallengeDealStepFree(int64_t index) { return index % 2 == 0; }

Value challengeDealStep(ActivityPlay& play, int64_t index) {
    // A free step and the paid one after it share a price: steps 0 and 1 stand at 0.99, steps 2
    // and 3 at 1.99. From step 18 on it stays at 9.99. A free step gives a fifth of the coins for
    // that price.
    const double price = static_cast<double>(std::min<int64_t>(index / 2, 9)) + 0.99;
    if (isChallengeDealStepFree(index)) return Value::map({{"prize", coinPrize(coinsFor(play.request, price) / 5)}});
    const int64_t coins = packCoins(play.request, price);
    return Value::map({{"product", offerRecord(play.request, kChallengeDealOffer, price).set("coins", coins)}});
}

Value challengeDealStatus(ActivityPlay& play) {
    const int64_t index = play.state["index"].asInt();
    Value status = Value::map({{"index", index}});
    // The list starts at the player's next step, not at the first of the deal: at index 3 it shows
    // steps 3 to 6.
    for (int i = 0; i < kChallengeDealStepsShown; ++i) status.edit("steps").push(challengeDealStep(play, index + i));
    return status;
}

Value collectFreeChallengeDealStep(ActivityPlay& play) {
    const int64_t index = play.state["index"].asInt();
    if (!isChallengeDealStepFree(index)) return play.request.refuse("the next step is not free");
    // The index moves on before the prize is granted, but the prize is still made from the old
    // number, that of the step just taken. The status built afterwards shows the new one.
    play.state.set("index", index + 1);
    Value prize = play.request.grant(challengeDealStep(play, index)["prize"]);
    return prize.set("endless_deal_status", challengeDealStatus(play));
}

/// The free step behind a bought one.
Value takeOwedChallengeDealStep(ActivityPlay& play) {
    const int64_t index = play.state["index"].asInt();
    // The very first step is free too, but no purchase stands before it, so it is not owed. At
    // index 2 the paid step 1 has been bought and step 2 is handed over; the index is then 3, and
    // a second call returns nothing.
    if (index == 0 || !isChallengeDealStepFree(index)) return {};
    play.state.set("index", index + 1);
    return challengeDealStep(play, index)["prize"];
}

void addChallengeEndlessDeal(Commands& commands) {
    ActivityFeature deal(commands, {"archer_endless", "bingo_endless_deal", "blast_endless_deal", "coin_mania_endless",
                                    "cooking_endless", "gof_endless", "journey_endless_deal", "makeover_endless",
                                    "mow_endless_deal", "rocket_endless_deal", "tower_endless_deal"});
    deal.addBlock("endless_deal_status", {"login", "keepalive", "collect_store"}, challengeDealStatus);
    deal.add("collect_free_endless_deal", collectFreeChallengeDealStep);
    deal.owes(takeOwedChallengeDealStep);
    deal.sell(kChallengeDealOffer, [](ActivityPlay& play, Sale& sale) {
        sale.type = "activity";
        sale.coins = packCoins(play.request, sale.price);
        const int64_t index = play.state["index"].asInt();
        // The purchase moves the deal on if a paid step was next. At a free step it brings its
        // coins and leaves the index, so the free prize is not skipped.
        if (!isChallengeDealStepFree(index)) play.state.set("index", index + 1);
    });
}

// ---- The magic wheel: ten paid spins earn a turn, whose points fill a track. Its record: {spins, turns}, and that
// ----

constexpr int kMowSpinsForATurn = 10;
// Turns go through these in order and start over. One round gives 100 points, so ten turns, or 100
// paid spins, reach the last target of 200.
constexpr int kMowWheelPoints[] = {20, 10, 30, 15, 25};

// The track is built anew from the play's state on each call. Its prizes grow with their targets:
// 20 points bring a twentieth of the earned coins, 200 points half of them.
Track mowTrack(ActivityPlay& play) {
    std::vector<Track::Step> steps;
    for (const int target : {20, 50, 100, 200})
        steps.push_back({target, coinPrize(earnedCoins(play.request, 1) * target / 400)});
    return Track(play.state, std::move(steps));
}

bool hasMowTurn(ActivityPlay& play) {
    // Spins are not used up; the turns taken are compared with the turns earned. With 35 spins
    // three turns are earned, so after two one still waits, and after three the next comes at 40
    // spins. Once the track is finished, no further turn is given.
    return play.state["spins"].asInt() / kMowSpinsForATurn > play.state["turns"].asInt() &&
           !mowTrack(play).isFinished();
}

Value mowWheelRecord(ActivityPlay& play) {
    const Track track = mowTrack(play);
    Value record = Value::map({{"curr_point", track.points()}, {"finished_all", track.isFinished() ? 1 : 0}});
    for (const Track::Step& step : track.steps()) record.edit("targets").push(step.target);
    // Steps that are reached but not collected are listed by their number as text, the same keys
    // that collectMowExtras uses for its prizes.
    for (const int step : track.due()) record.edit("extra_disconnection").set(std::to_string(step), 1);
    if (hasMowTurn(play)) record.set("wheel_prize", 1);
    return record;
}

/// Returns the points that it brings.
int takeMowTurn(ActivityPlay& play) {
    // The turns taken so far pick the points, so the outcome is fixed and not drawn: turn 0 brings
    // 20, turn 3 brings 15, and turn 5 is back at 20.
    const int64_t turn = play.state["turns"].asInt();
    const int points = kMowWheelPoints[turn % std::ssize(kMowWheelPoints)];
    play.state.set("turns", turn + 1);
    mowTrack(play).add(points);
    return points;
}

// A turn of 30 points is worth a tenth of the earned coins.
Value mowTurnPrize(ActivityPlay& play, int points) { return coinPrize(earnedCoins(play.request, 1) * points / 300); }

Value turnMowWheel(ActivityPlay& play) {
    if (!hasMowTurn(play)) return play.request.refuse("no turn of the wheel waits");
    const int points = takeMowTurn(play);
    Value prize = play.request.grant(mowTurnPrize(play, points));
    return Value::map({{"collected_wheel_prize", prize.set("delta_points", points)}});
}

Value takeAllOfMow(ActivityPlay& play) {
    Sale sum;
    while (hasMowTurn(play)) sum.addBonus(mowTurnPrize(play, takeMowTurn(play)));
    // The steps come after the turns, because the points of those turns may reach further targets.
    // The loop before ends because each pass raises "turns".
    sum.addBonus(mowTrack(play).takeAll());
    return sum.bonus;
}

Value collectMowExtras(ActivityPlay& play) {
    Value prizes;
    for (const int step : mowTrack(play).due())
        prizes.set(std::to_string(step), mowTrack(play).collect(play.request, step));
    return prizes ? Value::map({{"collected_extra_prize", prizes}}) : play.request.refuse("nothing to collect");
}

void addMowWheel(Commands& commands) {
    ActivityFeature wheel(commands, {"mow_spin"});
    wheel.onPaidSpin(
        [](ActivityPlay& play, const Spin&, Value&) { play.state.set("spins", play.state["spins"].asInt() + 1); });
    wheel.addBlock("mow_magic_wheel_info", {"login", "keepalive", "status_sync"}, mowWheelRecord);
    wheel.owes(takeAllOfMow);
    wheel.add("mow_wheel_collect", turnMowWheel);
    wheel.add("mow_wheel_extra_collect", collectMowExtras);
}

}

void loadChallengeDeals(Commands& commands) {
    addChallengeEndlessDeal(commands);
    addMowWheel(commands);
}

}
