// What a big win sets off, and the balloon. docs/protocol/slot-activities.md.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"
#include "server/features/inbox/InboxGifts.h"

namespace ravo::server {

namespace {

// Turns big wins into something more: an offer to buy the win again, a pick worth half of it, or a
// wheel that multiplies the bet. A balloon that paid spins fill runs beside them. Each is an
// activity with its numbers in `play.state`: a big win leaves an offer or a waiting prize there,
// blocks show it in later replies, and a purchase or a collect command uses it up. Handlers tell
// wins apart by `BigWin::Of`, so that a free game isn't rewarded both alone and within the sum.
constexpr int kRepeatMostBets = 140;
constexpr double kRepeatPrice = 1.99;

/// A spin that brings free games counts with their sum, and so does each of them.
bool countsWithOthers(const BigWin& win, const Value& reply) {
    return win.of == BigWin::Of::FreeGame || reply.has("free_spins");
}

// ---- Repeat win: the win is for sale on top of the store's coins ----

int64_t repeatOfferCoins(ActivityPlay& play) {
    // The offer and the sale both take their coins from here, so he gets the number that he was
    // shown.
    return packCoins(play.request, kRepeatPrice) + play.state["win"].asInt();
}

/// None when there is no win that he hasn't bought.
Value repeatOffer(ActivityPlay& play) {
    const int64_t win = play.state["win"].asInt();
    if (win == 0) return {};
    const Value item = offerRecord(play.request, play.run.id, kRepeatPrice).set("coins", repeatOfferCoins(play));
    return Value::map({{"win", win}, {"item_list", Value::list({item})}});
}

void offerWinAgain(ActivityPlay& play, int64_t win, Value& reply) {
    // Stored first, because repeatOffer reads it from the state. It replaces a win that is still
    // on offer, even a larger one.
    play.state.set("win", win);
    const std::string name(play.name);
    reply.set(name, win).set(name + "_deal_info", repeatOffer(play));
}

ActivityFeature addRepeatOffer(Commands& commands, const std::string& name, int id) {
    ActivityFeature offer(commands, {name});
    offer.addBlock(name, {"login", "enter_theme", "collect_store"},
                   [](ActivityPlay& play) { return Value(play.state["win"].asInt()); });
    offer.addBlock(name + "_deal_info", {"login", "keepalive", "collect_store"}, repeatOffer);
    offer.sell(id, [](ActivityPlay& play, Sale& sale) {
        sale.type = "activity";
        // Has to come before the erase, since the sum includes the saved win. The erase then ends
        // the offer, so that a win is sold once.
        sale.coins = repeatOfferCoins(play);
        play.state.erase("win");
    });
    return offer;
}

void addRepeatWins(Commands& commands) {
    ActivityFeature base = addRepeatOffer(commands, "repeat_win", 20101);
    base.onBigWin([](ActivityPlay& play, const BigWin& win, Value& reply) {
        // At a bet of 1,000 a win of 200,000 is offered as 140,000. The sum of free games is left
        // to the plus offer.
        if (win.of == BigWin::Of::PaidSpin) offerWinAgain(play, std::min(win.coins, kRepeatMostBets * win.bet), reply);
    });
    base.addBlock("repeat_win_max_multi", {"login", "enter_theme", "collect_store", "batch_spin"},
                  [](ActivityPlay&) { return Value(kRepeatMostBets); });

    // This offer is capped by price and not by bets: at the plain coins for 3.98, twice what it
    // costs. The handlers copy the lambda, as they outlive this function.
    const auto plusLimit = [](ActivityPlay& play) { return plainCoins(play.request, 2 * kRepeatPrice); };
    ActivityFeature plus = addRepeatOffer(commands, "repeat_win_plus", 20102);
    plus.addBlock("repeat_win_plus_limit", {"login", "keepalive", "collect_store"}, plusLimit);
    plus.onBigWin([plusLimit](ActivityPlay& play, const BigWin& win, Value& reply) {
        if (win.of == BigWin::Of::FreeGames) offerWinAgain(play, std::min(win.coins, plusLimit(play)), reply);
    });
}

// ---- The deluxe pick, the wheel and the balloon ----

Value deluxePick(ActivityPlay& play) {
    Value record = Value::map({{"flag", 1}});
    // The pick is shown only while a prize waits; otherwise the record is just the flag.
    if (WaitingResult(play.state).count() > 0) record.set("pick_game", Value::list({0, 0, 0})).set("win_type", 1);
    return record;
}

void addDeluxePick(Commands& commands) {
    ActivityFeature deluxe(commands, {"repeat_win_deluxe"});
    deluxe.onBigWin([](ActivityPlay& play, const BigWin& win, Value& reply) {
        if (countsWithOthers(win, reply)) return;
        // Stored before deluxePick runs, which looks for a waiting prize. The half is rounded
        // down: 25,001 leaves 12,500.
        WaitingResult(play.state).put(coinPrize(win.coins / 2));
        reply.set("repeat_win_deluxe", deluxePick(play));
    });
    deluxe.addBlock("repeat_win_deluxe", {"login"}, deluxePick);
    deluxe.addAnyTime("repeat_win_deluxe_collect", [](ActivityPlay& play) {
        const Value prize = WaitingResult(play.state).collect(play.request);
        // When nothing waits, what `collect` returned goes back as it is.
        return prize ? Value::map({{"prize", prize}, {"repeat_win_deluxe", Value::map({{"flag", 1}})}}) : prize;
    });
    inbox::addResults(commands, "repeat_win_deluxe");
}

constexpr int kWheelTimes[] = {2, 3, 5, 2, 10, 3};

// Shown to the client as `max_bet` and used as the cap when a prize is made, so both follow from
// one place.
int64_t wheelMostBet(ActivityPlay& play) { return plainCoins(play.request, 1); }

Value wheelRecord(ActivityPlay& play) {
    // A `win_index` of -1 says that no prize waits, since 0 is a real place on the wheel.
    Value record = Value::map({{"limit_times", BigWin::kBets},
                               {"max_bet", wheelMostBet(play)},
                               {"total_win", play.state["total_win"].asInt()},
                               {"first_play", play.state["played"].asInt()},
                               {"win_index", WaitingResult(play.state).shown().asInt(-1)}});
    for (const int times : kWheelTimes) record.edit("wheel_list").push(times);
    return record;
}

void addJackpotWheel(Commands& commands) {
    ActivityFeature wheel(commands, {"jackpot_again_wheel"});
    wheel.onBigWin([](ActivityPlay& play, const BigWin& win, Value& reply) {
        if (countsWithOthers(win, reply)) return;
        // The place is not drawn but follows from the win: 25,000 at a bet of 1,000 is 25 bets,
        // and 25 % 6 = 1 picks 3 times.
        const size_t index = win.coins / win.bet % std::size(kWheelTimes);
        // The place is stored with the prize, so that wheelRecord can show it until he collects.
        // With a cap of 500, a bet of 1,000 at 3 times pays 1,500.
        WaitingResult(play.state).put(coinPrize(std::min(win.bet, wheelMostBet(play)) * kWheelTimes[index]), index);
        reply.set("jackpot_wheel", wheelRecord(play));
    });
    wheel.addBlock("jackpot_wheel", {"login", "keepalive", "enter_theme"}, wheelRecord,
                   Value::map({{"limit_times", 0}, {"total_win", 0}, {"win_index", -1}}));
    wheel.addAnyTime("collect_jackpot_wheel", [](ActivityPlay& play) {
        const Value prize = WaitingResult(play.state).collect(play.request);
        if (!prize) return prize;
        // Updated before wheelRecord runs, so that the reply already has the new total.
        play.state.set("played", 1).set("total_win", play.state["total_win"].asInt() + prize["win"].asInt());
        return Value::map({{"prize", prize}, {"jackpot_wheel", wheelRecord(play)}});
    });
}

constexpr int kBalloonSpins = 50, kBalloonGrowth = 25;

// A spin is worth a thousandth of the plain coins for a price of 1. Multiplying first keeps the
// fraction: 100,500 coins and 50 spins give 5,025, where dividing first would give 5,000.
Value balloonPrize(ActivityPlay& play, int64_t spins) { return coinPrize(plainCoins(play.request, 1) * spins / 1000); }

Value balloonRecord(ActivityPlay& play) {
    const int64_t limit = kBalloonSpins + play.state["added"].asInt();
    // Spins beyond the limit stay in the state but aren't shown. The prize below is that of the
    // full balloon, not of the spins so far.
    const int64_t current = std::min(play.state["spins"].asInt(), limit);
    return Value::map({{"current", current},
                       {"limit", limit},
                       {"purchase", 1},
                       {"is_full", current == limit},
                       {"prize", balloonPrize(play, limit)}});
}

/// Of the balloons that he has filled, also when a purchase has made the first hold more since. A purchase that is
/// collected after the end adds to what was paid then.
Value takeOwedBalloons(ActivityPlay& play) {
    const int64_t spins = play.state["spins"].asInt(), paid = play.state["paid_at_end"].asInt();
    // Spins of an unfinished step don't count: 120 without a purchase give 100. After a purchase
    // the step is 25, so 80 give 75.
    const int64_t filled = spins - spins % (play.state.has("added") ? kBalloonGrowth : kBalloonSpins);
    if (spins < kBalloonSpins || filled <= paid) return {};
    // Lets a later call pay just the rest: with 50 paid and 75 filled, the prize is for 25 spins.
    play.state.set("paid_at_end", filled);
    return balloonPrize(play, filled - paid);
}

void addBalloon(Commands& commands) {
    ActivityFeature balloon(commands, {"balloon_challenge"});
    balloon.onPaidSpin(
        [](ActivityPlay& play, const Spin&, Value&) { play.state.set("spins", play.state["spins"].asInt() + 1); });
    balloon.onPurchase([](ActivityPlay& play, Sale&, Value& reply) {
        // A purchase raises the limit, so a balloon that was full at 50 spins then stands at 50 of
        // 75.
        play.state.set("added", play.state["added"].asInt() + kBalloonGrowth);
        reply.set("activity20108", balloonRecord(play).set("add_balloon_limit_num", kBalloonGrowth));
    });
    balloon.addBlock("activity20108", {"login", "enter_theme", "batch_spin"}, balloonRecord);
    balloon.owes(takeOwedBalloons);
    balloon.add("collect_activity20108", [](ActivityPlay& play) {
        const Value record = balloonRecord(play);
        if (!record.has("is_full")) return play.request.refuse("the balloon is not full");
        // Those of automatic spins that went on count for the next one.
        play.state.set("spins", play.state["spins"].asInt() - record["limit"].asInt());
        // The next balloon holds 50 again. The prize still follows the old limit, because `record`
        // was made before; the block in the reply is made afterwards and shows the new balloon.
        play.state.erase("added");
        return Value::map({{"prize", play.request.grant(record["prize"])}, {"activity20108", balloonRecord(play)}});
    });
}

}

void loadBigWinOffers(Commands& commands) {
    addRepeatWins(commands);
    addDeluxePick(commands);
    addJackpotWheel(commands);
    addBalloon(commands);
}

}
