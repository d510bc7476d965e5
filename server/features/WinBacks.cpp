// Jackpot again, rocket up and boosted wins: spins gather coins, which come on top of the player's next purchase.
// docs/protocol/slot-activities.md. The record "win_backs": {<activity id>: {run, coins}}.

#include "server/GameServer.h"
#include "server/Request.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

constexpr int kJackpotAgainId = 20105, kRocketUpId = 20018, kBoostedWinsId = 20104;
constexpr int kJackpotAgainBets = 500, kRocketUpMulti = 2, kRocketUpPercent = 1, kBoostedWinsPercent = 10;

/// Returns the activity's record, or null while it is off. By id, as the registry has no name for the boosted wins.
Value* winBackRecord(Request& request, int id) {
    for (const ActivityRun& run : request.server.calendar().running()) {
        if (run.id != id) continue;
        Value& record = request.record("win_backs").edit(std::to_string(id));
        if (record["run"].asInt(run.start) != run.start) record = {};
        return &record.set("run", run.start);
    }
    return nullptr;
}

int64_t winBackLimit(Request& request) { return coinsFor(request, 2); }

void gatherWinBack(Request& request, Value& record, int64_t coins) {
    record.set("coins", std::min(record["coins"].asInt() + coins, winBackLimit(request)));
}

void addWinBackBlocks(Request& request, Value& reply) {
    if (const Value* jackpot = winBackRecord(request, kJackpotAgainId))
        reply.set("jackpot_match",
                  Value::map({{"total_win", (*jackpot)["coins"].asInt()}, {"limit_times", kJackpotAgainBets}}));
    if (const Value* rocket = winBackRecord(request, kRocketUpId))
        reply.set("cashback_rocketup", Value::map({{"multi", kRocketUpMulti},
                                                   {"coins", (*rocket)["coins"].asInt()},
                                                   {"limit", winBackLimit(request)}}));
    if (const Value* boost = winBackRecord(request, kBoostedWinsId))
        reply.set("boosted_wins", Value::map({{"win", (*boost)["coins"].asInt()}, {"ratio", kBoostedWinsPercent}}));
}

void gatherWinBacks(Request& request, const Spin& spin, Value& result) {
    if (Value* jackpot = winBackRecord(request, kJackpotAgainId)) {
        const int64_t won = std::min(result["jackpot_win"]["coins"].asInt(), spin.bet * kJackpotAgainBets);
        jackpot->set("coins", std::max(won, (*jackpot)["coins"].asInt()));
    }
    if (Value* rocket = winBackRecord(request, kRocketUpId); rocket && !spin.isFree && spin.win == 0)
        gatherWinBack(request, *rocket, spin.bet * kRocketUpMulti * kRocketUpPercent / 100);
    if (Value* boost = winBackRecord(request, kBoostedWinsId)) {
        gatherWinBack(request, *boost, spin.win * kBoostedWinsPercent / 100);
        if (spin.win >= 10 * spin.bet && !boost->has("told")) {
            boost->set("told", true);
            result.set("boosted_wins_pop", Value::map({{"pop", 1}, {"first_boosted_win", (*boost)["coins"]}}));
        }
    }
    addWinBackBlocks(request, result);
}

void payWinBacks(Request& request, Sale& sale, Value& reply) {
    for (const int id : {kJackpotAgainId, kRocketUpId, kBoostedWinsId}) {
        Value* record = winBackRecord(request, id);
        if (!record || (*record)["coins"].asInt() == 0) continue;
        sale.addBonus(coinPrize((*record)["coins"].asInt()));
        record->erase("coins");
    }
    addWinBackBlocks(request, reply);
}

}

void loadWinBacks(Commands& commands) {
    commands.onSpin(gatherWinBacks);
    commands.join("enter_theme", addWinBackBlocks);
    commands.shop().listeners.push_back(payWinBacks);
    commands.shop().infoParts.push_back([](Request& request, Value& info) {
        if (winBackRecord(request, kBoostedWinsId)) info.set("boosted_wins_limit", winBackLimit(request));
    });
    commands.add("set_boosted_win_flag", [](Request&) { return Value::map(); });  // for the statistics only
}

}
