// The five-three challenge: every paid spin counts for each of its missions. docs/protocol/slot-activities.md.
// Its record: {spins, skipped: {cell: true}, taken: {"gold1": true ...}}.

#include "server/ActivityFeature.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

constexpr int kGridRows = 3, kGridColumns = 5;
constexpr int64_t kGridSkipPrice = 5, kGridLeastBet = 400;

int64_t gridTarget(int cell) { return cell * 10; }

int64_t gridProgress(const ActivityPlay& play, int cell) {
    if (play.state["skipped"].has(cell)) return gridTarget(cell);
    const bool needsBet = cell == kGridRows * kGridColumns && play.name == "summer_five_three";
    return std::min(play.state[needsBet ? "high_spins" : "spins"].asInt(), gridTarget(cell));
}

bool isGridCellDone(const ActivityPlay& play, int cell) { return gridProgress(play, cell) >= gridTarget(cell); }

Value gridPrize(ActivityPlay& play, std::string_view type) {
    return coinPrize(coinsFor(play.request, 1) * (type == "final" ? 10 : type == "gold" ? 2 : 1) / 10);
}

Value gridOf(const std::function<Value(int cell)>& field) {
    Value rows = Value::list();
    for (int cell = 1; cell <= kGridRows * kGridColumns; ++cell) rows.edit((cell - 1) / kGridColumns).push(field(cell));
    return rows;
}

Value gridStatus(ActivityPlay& play) {
    const auto taken = [&play](const std::string& type, int index) {
        return play.state["taken"].has(type + std::to_string(index)) ? 1 : 0;
    };
    Value status = Value::map({
        {"five_times_three_list", gridOf([&](int cell) { return gridProgress(play, cell); })},
        {"five_times_three_target", gridOf(gridTarget)},
        {"five_times_three_collected", gridOf([&](int cell) { return isGridCellDone(play, cell) ? 1 : 0; })},
        {"unlock", gridOf([](int) { return 1; })},
        {"emerald_price_list", gridOf([](int) { return kGridSkipPrice; })},
        {"final_chest_collected", taken("final", 0)},
        {"final_prize", gridPrize(play, "final")},
        {"min_bet", kGridLeastBet},
    });
    for (const auto& [type, chests] : {std::pair<std::string, int>("gold", kGridRows), {"silver", kGridColumns}})
        for (int chest = 1; chest <= chests; ++chest) {
            status.edit(type + "_chest_collected").push(taken(type, chest));
            status.edit(type + "_chest_prize").push(gridPrize(play, type));
        }
    return status;
}

Value collectGridPrize(ActivityPlay& play) {
    const std::string asked = play.request.data["type"].asText();
    const std::string type = asked == "gold" || asked == "final" ? asked : "silver";
    const int64_t index = type == "final" ? 0 : play.request.data["index"].asInt();
    int covered = 0;
    for (int cell = 1; cell <= kGridRows * kGridColumns; ++cell) {
        const int chest = type == "gold" ? (cell - 1) / kGridColumns + 1 : (cell - 1) % kGridColumns + 1;
        if (type != "final" && chest != index) continue;
        if (!isGridCellDone(play, cell)) return play.request.refuse("a mission is open");
        ++covered;
    }
    const std::string key = type + std::to_string(index);
    if (covered == 0 || play.state["taken"].has(key)) return play.request.refuse("nothing to collect");
    play.state.edit("taken").set(key, true);
    const Value prize = gridPrize(play, type);
    return Value::map({{"prize_info", play.request.grant(prize)},
                       {"reward_info", prize},
                       {"five_times_three_challenge_status", gridStatus(play)}});
}

Value skipGridMission(ActivityPlay& play) {
    const int64_t cell = play.request.data["index"].asInt();
    if (cell < 1 || cell > kGridRows * kGridColumns || isGridCellDone(play, static_cast<int>(cell)))
        return play.request.refuse("no open mission");
    if (!play.request.pay(kGridSkipPrice, Money::Chips)) return play.request.refuse("too few chips");
    play.state.edit("skipped").set(std::to_string(cell), true);
    return Value::map({{"five_times_three_challenge_status", gridStatus(play)}});
}

}

void loadFiveThree(Commands& commands) {
    ActivityFeature grid(commands, {"five_three_challenge", "summer_five_three"});
    grid.onPaidSpin([](ActivityPlay& play, const Spin& spin, Value&) {
        play.state.set("spins", play.state["spins"].asInt() + 1);
        if (spin.bet >= kGridLeastBet) play.state.set("high_spins", play.state["high_spins"].asInt() + 1);
    });
    grid.addBlock("five_times_three_challenge_status", {"login", "keepalive", "status_sync"}, gridStatus);
    grid.add("collect_five_times_three", collectGridPrize);
    grid.addChipSpend("five_three_skip", skipGridMission);
}

}
