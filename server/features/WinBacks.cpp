// Jackpot again, rocket up and boosted wins: spins gather coins, which wait in the inbox once the run is over.
// docs/protocol/slot-activities.md. The record "win_backs": {<activity id>: {run, coins, due}}; `due` is what earlier
// runs have left. Jackpot again adds `paid`, rocket up `today` {day, bought, returned}.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"
#include "server/features/inbox/InboxGifts.h"

namespace ravo::server {

namespace {

// Gathers coins for three activities from spins and hands them over through inbox gifts. Spins,
// big wins and purchases reach the code through general hooks, so each handler asks winBackRecord
// whether its activity is on. That call also moves the coins of an earlier run to `due` when a new
// run is first seen. Blocks show what is gathering now, while the gifts pay only what finished
// runs have left.
constexpr int kJackpotAgainId = 20105, kRocketUpId = 20018, kBoostedWinsId = 20104;
constexpr int kJackpotAgainBets = 15'000;  // for the bar: what a grand jackpot of 10,000 bets grows to
constexpr int kRocketUpMulti = 2, kRocketUpPercent = 10, kBoostedWinsPercent = 10;

/// Returns the activity's record, or null while it is off.
Value* winBackRecord(Request& request, int id) {
    for (const ActivityRun& run : PlayersCalendar(request).running()) {
        if (run.id != id) continue;
        Value& record = request.record("win_backs").edit(std::to_string(id));
        // A new record has no run yet and takes the default, so nothing is moved. When the start
        // differs, old due and coins are added up and the other fields dropped: due 200 and coins
        // 300 become due 500, and paid, told and today begin anew.
        if (record["run"].asInt(run.start) != run.start)
            record = Value::map({{"due", record["due"].asInt() + record["coins"].asInt()}});
        // Points into the stored record, so callers change the account's data directly.
        return &record.set("run", run.start);
    }
    return nullptr;
}

int64_t boostedWinsLimit(Request& request) { return plainCoins(request, 2); }

/// Null until the player has bought something in this run.
Value* paidJackpotAgain(Request& request) {
    Value* record = winBackRecord(request, kJackpotAgainId);
    // The mark goes with the old record, so each run needs a purchase of its own.
    return record && record->has("paid") ? record : nullptr;
}

Value& rocketToday(Request& request, Value& rocket) {
    const int64_t day = request.server.today();
    // A new day begins with nothing bought or returned, so room left from yesterday lapses. The
    // coins already gathered lie outside `today` and stay.
    if (rocket["today"]["day"].asInt(-1) != day) rocket.set("today", Value::map({{"day", day}}));
    return rocket.edit("today");
}

/// What lost bets can still bring back today.
int64_t rocketRoom(const Value& today) { return today["bought"].asInt() * kRocketUpMulti - today["returned"].asInt(); }

void fuelRocket(Request& request, Value& rocket, int64_t bet) {
    Value& today = rocketToday(request, rocket);
    // A lost bet of 5,000 brings back 500, or less if the room is smaller. Before the day's first
    // purchase the room is 0, and so is the rebate.
    const int64_t rebate = std::min(bet * kRocketUpPercent / 100, rocketRoom(today));
    today.set("returned", today["returned"].asInt() + rebate);
    rocket.set("coins", rocket["coins"].asInt() + rebate);
}

Value jackpotAgainBlock(ActivityPlay& play) {
    const Value* jackpot = paidJackpotAgain(play.request);
    if (!jackpot) return {};
    return Value::map({{"total_win", (*jackpot)["coins"].asInt()}, {"limit_times", kJackpotAgainBets}});
}

Value rocketUpBlock(ActivityPlay& play) {
    Value* rocket = winBackRecord(play.request, kRocketUpId);
    if (!rocket) return {};
    const Value today = rocketToday(play.request, *rocket);
    const int64_t coins = (*rocket)["coins"].asInt();
    return Value::map({{"multi", today["bought"].asInt() > 0 ? kRocketUpMulti : 0},
                       {"ratio", kRocketUpPercent},
                       {"coins", coins},
                       {"limit", coins + rocketRoom(today)}});
}

Value boostedWinsBlock(ActivityPlay& play) {
    const Value* boost = winBackRecord(play.request, kBoostedWinsId);
    return boost ? Value::map({{"win", (*boost)["coins"].asInt()}, {"ratio", kBoostedWinsPercent}}) : Value();
}

void gatherWinBacks(Request& request, const Spin& spin, Value& result) {
    if (Value* jackpot = paidJackpotAgain(request)) {
        const int64_t won = result["jackpot_win"]["coins"].asInt();
        // Keeps the largest jackpot since the purchase, not the sum. A spin without a jackpot
        // reads as 0 and changes nothing.
        jackpot->set("coins", std::max(won, (*jackpot)["coins"].asInt()));
    }
    // Only a paid spin that won nothing counts as a lost bet.
    if (Value* rocket = winBackRecord(request, kRocketUpId); rocket && !spin.isFree && spin.win == 0)
        fuelRocket(request, *rocket, spin.bet);
    if (Value* boost = winBackRecord(request, kBoostedWinsId)) {
        // Needs no purchase, and wins of free spins count too. A win of 2,550 adds 255, rounded
        // down, until the limit is reached.
        const int64_t boosted = (*boost)["coins"].asInt() + spin.win * kBoostedWinsPercent / 100;
        boost->set("coins", std::min(boosted, boostedWinsLimit(request)));
    }
}

/// With the first big win he hears of what has gathered.
void tellBoostedWins(Request& request, const BigWin&, Value& reply) {
    Value* boost = winBackRecord(request, kBoostedWinsId);
    if (!boost || boost->has("told")) return;
    // Kept in the run's record, so the message comes once a run and again in the next.
    boost->set("told", true);
    reply.set("boosted_wins_pop", Value::map({{"pop", 1}, {"first_boosted_win", (*boost)["coins"]}}));
}

void openWinBacks(Request& request, Sale& sale, Value&) {
    // Any sale opens jackpot again, whatever was bought; for the rocket the coins of the sale
    // decide how much room it adds.
    if (Value* jackpot = winBackRecord(request, kJackpotAgainId)) jackpot->set("paid", true);
    if (Value* rocket = winBackRecord(request, kRocketUpId)) {
        Value& today = rocketToday(request, *rocket);
        today.set("bought", today["bought"].asInt() + sale.boughtCoins());
    }
}

/// The coins of the runs that are over.
int64_t dueWinBack(Request& request, int id) {
    const Value& record = request.record("win_backs")[std::to_string(id)];
    // Must come before winBackRecord, which would create a record for a player who has none.
    if (!record) return 0;
    // While a run is on, its own coins are still growing and only `due` is payable. Once it is
    // over they count as well: due 200 and coins 300 give 200 during the run and 500 after it.
    if (const Value* running = winBackRecord(request, id)) return (*running)["due"].asInt();
    return record["due"].asInt() + record["coins"].asInt();
}

void addWinBackGift(Commands& commands, int id) {
    const auto shown = [id](Request& request) {
        const int64_t coins = dueWinBack(request, id);
        return coins > 0 ? Value::map({{"prize", coinPrize(coins)}, {"activity", id}}) : Value();
    };
    const auto collect = [id](Request& request) {
        // The amount is read before anything is erased, and by the same function as the shown
        // gift, so both agree.
        const int64_t coins = dueWinBack(request, id);
        // A running activity loses only `due` and goes on gathering; otherwise the whole record
        // goes, since its coins are part of the payment.
        if (Value* running = winBackRecord(request, id))
            running->erase("due");
        else
            request.record("win_backs").erase(std::to_string(id));
        return Value::map({{"prize", request.grant(coinPrize(coins))}});
    };
    inbox::addGift(commands, {"win_back_" + std::to_string(id), inbox::GiftType::Prize, shown, collect});
}

}

void loadWinBacks(Commands& commands) {
    // These hooks are not tied to a run, unlike the blocks below.
    commands.onSpin(gatherWinBacks);
    commands.onBigWin(tellBoostedWins);
    commands.shop().listeners.push_back(openWinBacks);
    ActivityFeature(commands, {"jackpot_again"})
        .addBlock("jackpot_match", {"login", "enter_theme", "batch_spin", "collect_store"}, jackpotAgainBlock,
                  Value::map());
    ActivityFeature(commands, {"rocket_up"})
        .addBlock("cashback_rocketup", {"login", "keepalive", "enter_theme", "batch_spin", "collect_store"},
                  rocketUpBlock);
    ActivityFeature(commands, {"boosted_wins"})
        .addBlock("boosted_wins", {"login", "enter_theme", "batch_spin", "collect_store"}, boostedWinsBlock,
                  Value::map());
    // The gifts are registered apart from the activities, because they must remain collectable
    // when no run is on.
    for (const int id : {kJackpotAgainId, kRocketUpId, kBoostedWinsId}) addWinBackGift(commands, id);
    commands.shop().infoParts.push_back([](Request& request, Value& info) {
        // The limit is in the store's info only while boosted wins is running.
        if (winBackRecord(request, kBoostedWinsId)) info.set("boosted_wins_limit", boostedWinsLimit(request));
    });
    commands.add("set_boosted_win_flag", [](Request&) { return Value::map(); });  // for the statistics only
}

}
