// What a big win sets off, and the balloon. docs/protocol/slot-activities.md.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

bool isBigSpinWin(const Spin& spin) { return spin.win >= 10 * spin.bet; }

/// The win is for sale on top of the store's coins. The repeat-win offer rides on the spin, the plus offer on the
/// collect of the next feature.
void addRepeatOffer(Commands& commands, const std::string& name, const char* reply) {
    static constexpr double kPrice = 1.99;
    ActivityFeature offer(commands, {name});
    const auto coins = [](ActivityPlay& play) { return coinsFor(play.request, kPrice) + play.state["win"].asInt(); };
    offer.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value&) {
        if (isBigSpinWin(spin)) play.state.set("win", spin.win).set("due", true);
    });
    offer.addBlock(name, {"login", "enter_theme", reply}, [](ActivityPlay& play) { return play.state["win"]; });
    offer.addBlock(name + "_deal_info", {reply}, [coins](ActivityPlay& play) -> Value {
        if (!play.state.has("due")) return {};
        play.state.erase("due");
        const Value item = offerRecord(play.run.id, kPrice).set("coins", coins(play));
        return Value::map({{"win", play.state["win"]}, {"item_list", Value::list({item})}});
    });
    offer.sell(name == "repeat_win" ? 20101 : 20102, [coins](ActivityPlay& play, Sale& sale) {
        sale.type = "activity";
        sale.coins = coins(play);
        play.state.erase("win");
    });
}

Value deluxePick(ActivityPlay& play) {
    Value record = Value::map({{"flag", 1}});
    if (WaitingResult(play.state).count() > 0) record.set("pick_game", Value::list({0, 0, 0})).set("win_type", 1);
    return record;
}

void addDeluxePick(Commands& commands) {
    ActivityFeature deluxe(commands, {"repeat_win_deluxe"});
    deluxe.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value&) {
        if (!isBigSpinWin(spin)) return;
        WaitingResult(play.state).put(coinPrize(spin.win / 2));
        play.state.set("due", true);
    });
    deluxe.addBlock("repeat_win_deluxe", {"login"}, deluxePick);
    deluxe.addBlock("repeat_win_deluxe", {"batch_spin"}, [](ActivityPlay& play) -> Value {
        if (!play.state.has("due")) return {};
        play.state.erase("due");
        return deluxePick(play);
    });
    deluxe.addAnyTime("repeat_win_deluxe_collect", [](ActivityPlay& play) {
        const Value prize = WaitingResult(play.state).collect(play.request);
        return prize ? Value::map({{"prize", prize}, {"repeat_win_deluxe", Value::map({{"flag", 1}})}}) : prize;
    });
}

constexpr int kWheelTimes[] = {2, 3, 5, 2, 10, 3};

Value wheelRecord(ActivityPlay& play) {
    Value record = Value::map({{"limit_times", 10},
                               {"first_play", play.state["played"].asInt()},
                               {"win_index", WaitingResult(play.state).shown().asInt(-1)}});
    for (const int times : kWheelTimes) record.edit("wheel_list").push(times);
    return record;
}

void addJackpotWheel(Commands& commands) {
    ActivityFeature wheel(commands, {"jackpot_again_wheel"});
    wheel.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value& result) {
        if (!isBigSpinWin(spin)) return;
        const size_t index = spin.win / spin.bet % std::size(kWheelTimes);
        WaitingResult(play.state).put(coinPrize(spin.bet * kWheelTimes[index]), index);
        result.set("jackpot_wheel", wheelRecord(play));
    });
    wheel.addBlock("jackpot_wheel", {"enter_theme"}, wheelRecord);
    wheel.addAnyTime("collect_jackpot_wheel", [](ActivityPlay& play) {
        const Value prize = WaitingResult(play.state).collect(play.request);
        if (!prize) return prize;
        play.state.set("played", 1);
        return Value::map({{"prize", prize}, {"jackpot_wheel", wheelRecord(play)}});
    });
}

Value balloonRecord(ActivityPlay& play) {
    const int64_t limit = 50 + play.state["added"].asInt();
    const int64_t current = std::min(play.state["spins"].asInt(), limit);
    return Value::map({{"current", current},
                       {"limit", limit},
                       {"is_full", current == limit},
                       {"prize", coinPrize(coinsFor(play.request, 1) * limit / 500)}});
}

void addBalloon(Commands& commands) {
    static constexpr int kAddedByPurchase = 25;
    ActivityFeature balloon(commands, {"balloon_challenge"});
    balloon.onPaidSpin(
        [](ActivityPlay& play, const Spin&, Value&) { play.state.set("spins", play.state["spins"].asInt() + 1); });
    balloon.onPurchase([](ActivityPlay& play, Sale&, Value& reply) {
        play.state.set("added", play.state["added"].asInt() + kAddedByPurchase);
        reply.set("activity20108", balloonRecord(play).set("add_balloon_limit_num", kAddedByPurchase));
    });
    balloon.addBlock("activity20108", {"enter_theme", "batch_spin"}, balloonRecord);
    balloon.add("collect_activity20108", [](ActivityPlay& play) {
        const Value record = balloonRecord(play);
        if (!record.has("is_full")) return play.request.refuse("the balloon is not full");
        play.state.erase("spins");
        play.state.erase("added");
        return Value::map({{"prize", play.request.grant(record["prize"])}, {"activity20108", balloonRecord(play)}});
    });
}

}

void loadBigWinOffers(Commands& commands) {
    addRepeatOffer(commands, "repeat_win", "batch_spin");
    addRepeatOffer(commands, "repeat_win_plus", "collect_coins");
    addDeluxePick(commands);
    addJackpotWheel(commands);
    // The registry has no boosted wins, so the calendar cannot run them: their flag is only acknowledged.
    commands.add("set_boosted_win_flag", [](Request&) { return Value::map(); });
    addBalloon(commands);
}

}
