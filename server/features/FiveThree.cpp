// The five-three challenge. docs/protocol/slot-activities.md.
// Its record: {bet: the usual bet with which he began, counts: {<mission>: n}, skipped: {cell: true},
// taken: {"gold1": true ...}}. What counts for a mission is a spin, or a deed of that name (Request::did).

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/activities/Rules.h"

#include <limits>

namespace ravo::server {

namespace {

// Cells are numbered from 1, row by row: cell 7 is the second of row 2. Requests, the "skipped"
// keys and the functions below all use this number.
constexpr int kGridRows = 3, kGridColumns = 5;
constexpr int64_t kGridSkipPrice = 5;
// Days are counted from the start of the run, not from midnight.
constexpr int64_t kGridDay = 24 * 3600;
// The order matters: wasDoneBySpins takes the first name as the variant that may hold old spin
// counts.
const std::vector<std::string> kGridVariants = {"five_three_challenge", "summer_five_three"};

// The cell counts from 1 and the table from 0. The cell must be within 1 to 15 here;
// skipGridMission checks what the client sends before it gets this far.
const Value& gridMission(const ActivityPlay& play, int cell) {
    return play.request.server.tables().table("FiveThreeChallengeConfig")[play.name][cell - 1];
}

/// Goals in coins, and the least bet, follow the bet with which he began. A grid of an earlier version has none, and
/// keeps the goals that everybody had.
void beginGrid(ActivityPlay& play) {
    // Only an empty record gets a bet, so raising or lowering it later does not move the goals.
    // This has to run before anything else is written, or the record would no longer be empty and
    // would stay without a bet.
    if (play.state.empty()) play.state.set("bet", usualBet(play.request));
}

int64_t leastGridBet(const ActivityPlay& play) {
    constexpr int64_t kEarlierLeastBet = 400;
    return play.state["bet"].asInt(kEarlierLeastBet);
}

int64_t gridTarget(const ActivityPlay& play, int cell) {
    const Value& mission = gridMission(play, cell);
    // A mission with "bets" is a goal in coins: 200 bets for a player who began at 1,000 make
    // 200,000. The others have a fixed count in "target".
    return mission.has("bets") ? mission["bets"].asInt() * play.state["bet"].asInt(kBetOfTables)
                               : mission["target"].asInt();
}

/// The summer's grid opens a row a day.
bool isGridCellUnlocked(const ActivityPlay& play, int cell) {
    // Once the run is over, time stands at its last second. After a run of two days the day stays
    // 1, and the third row does not open late.
    const int64_t now = std::min(static_cast<int64_t>(play.request.server.now()), play.run.end - 1);
    const int64_t day = (now - play.run.start) / kGridDay;
    // Row and day both count from 0: cells 6 to 10 open 24 hours after the start, cells 11 to 15
    // after 48.
    return play.name != "summer_five_three" || (cell - 1) / kGridColumns <= day;
}

// The hooks for spins, big wins and deeds come through here, so a grid has its bet before its
// first count is stored. Without an open variant the result is empty and nothing is counted.
std::optional<ActivityPlay> openGrid(Request& request) {
    std::optional<ActivityPlay> play = ActivityFeature::open(request, kGridVariants);
    if (play) beginGrid(*play);
    return play;
}

// Counts are kept by mission name, whether or not its cell is open yet. What was gathered before a
// row opens shows up as soon as it does.
void countForGrid(ActivityPlay& play, const Value& steps) {
    Value& counts = play.state.edit("counts");
    for (const auto& [mission, step] : steps.fields())
        if (step != 0) counts.set(mission, counts[mission].asInt() + step.asInt());
}

/// What the spin brings, by mission.
Value gridSteps(const ActivityPlay& play, const Spin& spin) {
    // Wins are sums of coins, not numbers of wins. A free spin that wins 500 adds 500 to both
    // "wins" and "free_game_wins" but nothing to "high_bets", which takes paid spins only.
    return Value::map({{"level_ups", spin.levelsGained},
                       {"wins", spin.win},
                       {"free_game_wins", spin.isFree ? spin.win : 0},
                       {"high_bets", !spin.isFree && spin.bet >= leastGridBet(play) ? 1 : 0}});
}

/// An earlier version let spins bring on the missions outside the slots, and counted them as "spins". What they had
/// finished in a run that it began stays finished.
bool wasDoneBySpins(const ActivityPlay& play, int cell) {
    constexpr int64_t kNever = std::numeric_limits<int64_t>::max();
    // One entry for each cell in order: 30 old spins finish cell 1, while kNever marks a cell that
    // they could not finish.
    constexpr int64_t kSpinsNeeded[] = {30, kNever, 100, 40, kNever, kNever, kNever, 120, 60, 10, 150, 50, 80, 70, 200};
    return play.name == kGridVariants.front() && play.state["counts"]["spins"].asInt() >= kSpinsNeeded[cell - 1];
}

// A skipped cell reports its full target, which is how isGridCellDone and the chests come to see
// it as done. A locked cell reads 0 even when its count is already there.
int64_t gridProgress(const ActivityPlay& play, int cell) {
    if (play.state["skipped"].has(cell) || wasDoneBySpins(play, cell)) return gridTarget(play, cell);
    if (!isGridCellUnlocked(play, cell)) return 0;
    const std::string_view mission = gridMission(play, cell)["mission"].text();
    return std::min(play.state["counts"][mission].asInt(), gridTarget(play, cell));
}

bool isGridCellDone(const ActivityPlay& play, int cell) { return gridProgress(play, cell) >= gridTarget(play, cell); }

// Any type but "silver" and "gold" gets the final prize, so callers must settle the type first.
Value gridPrize(ActivityPlay& play, std::string_view type) {
    if (type == "silver") return Value::map({{"chips", 3}});
    return coinPrize(earnedCoins(play.request, type == "gold" ? 0.4 : 0.9));
}

Value gridOf(const std::function<Value(int cell)>& field) {
    Value rows = Value::list();
    for (int cell = 1; cell <= kGridRows * kGridColumns; ++cell) rows.edit((cell - 1) / kGridColumns).push(field(cell));
    return rows;
}

Value gridStatus(ActivityPlay& play) {
    // The block and the commands get their play without openGrid, so the bet is also set here,
    // before the goals are read.
    beginGrid(play);
    const auto taken = [&play](const std::string& type, int index) {
        return play.state["taken"].has(type + std::to_string(index)) ? 1 : 0;
    };
    Value status = Value::map({
        {"five_times_three_list", gridOf([&](int cell) { return gridProgress(play, cell); })},
        {"five_times_three_target", gridOf([&](int cell) { return gridTarget(play, cell); })},
        {"five_times_three_collected", gridOf([&](int cell) { return isGridCellDone(play, cell) ? 1 : 0; })},
        {"unlock", gridOf([&](int cell) { return isGridCellUnlocked(play, cell) ? 1 : 0; })},
        {"emerald_price_list", gridOf([](int) { return kGridSkipPrice; })},
        {"final_chest_collected", taken("final", 0)},
        {"final_prize", gridPrize(play, "final")},
        {"min_bet", leastGridBet(play)},
    });
    // Chests count from 1, as in the keys "gold1" to "gold3" and "silver1" to "silver5". The final
    // chest is the single key "final0".
    for (const auto& [type, chests] : {std::pair<std::string, int>("gold", kGridRows), {"silver", kGridColumns}})
        for (int chest = 1; chest <= chests; ++chest) {
            status.edit(type + "_chest_collected").push(taken(type, chest));
            status.edit(type + "_chest_prize").push(gridPrize(play, type));
        }
    return status;
}

/// A gold chest covers a row, a silver one a column, the final one all. None while a mission is open, and once taken.
Value takeGridPrize(ActivityPlay& play, const std::string& type, int64_t index) {
    int covered = 0;
    for (int cell = 1; cell <= kGridRows * kGridColumns; ++cell) {
        // Cell 8 belongs to gold chest 2 and silver chest 3. For the final chest the number goes
        // unused, as every cell is checked.
        const int chest = type == "gold" ? (cell - 1) / kGridColumns + 1 : (cell - 1) % kGridColumns + 1;
        if (type != "final" && chest != index) continue;
        if (!isGridCellDone(play, cell)) return {};
        ++covered;
    }
    const std::string key = type + std::to_string(index);
    // A chest that does not exist, such as silver 6, covers no cell. Without this test it would
    // count as finished, since no open mission was met.
    if (covered == 0 || play.state["taken"].has(key)) return {};
    play.state.edit("taken").set(key, true);
    return gridPrize(play, type);
}

Value takeAllOfGrid(ActivityPlay& play) {
    Sale sum;
    for (int row = 1; row <= kGridRows; ++row) sum.addBonus(takeGridPrize(play, "gold", row));
    for (int column = 1; column <= kGridColumns; ++column) sum.addBonus(takeGridPrize(play, "silver", column));
    // The index 0 must be the one that collectGridPrize uses, since the key in "taken" is made
    // from it.
    sum.addBonus(takeGridPrize(play, "final", 0));
    return sum.bonus;
}

Value collectGridPrize(ActivityPlay& play) {
    const std::string asked = play.request.data["type"].asText();
    // Any other text, or none, means silver.
    const std::string type = asked == "gold" || asked == "final" ? asked : "silver";
    // For the final chest the client's index is ignored. An index of 1 would make the key
    // "final1", and a chest already taken as "final0" would pay again.
    const Value prize = takeGridPrize(play, type, type == "final" ? 0 : play.request.data["index"].asInt());
    if (!prize) return play.request.refuse("nothing to collect");
    return Value::map({{"prize_info", play.request.grant(prize)},
                       {"reward_info", prize},
                       {"five_times_three_challenge_status", gridStatus(play)}});
}

Value skipGridMission(ActivityPlay& play) {
    const auto cell = static_cast<int>(play.request.data["index"].asInt());
    // The range comes first because the later checks look the cell up. A locked or finished cell
    // is refused before any chips are taken.
    if (cell < 1 || cell > kGridRows * kGridColumns || !isGridCellUnlocked(play, cell) || isGridCellDone(play, cell))
        return play.request.refuse("no open mission");
    if (!play.request.pay(kGridSkipPrice, Money::Chips)) return play.request.refuse("too few chips");
    // Only the mark is stored and the counts stay as they are; gridProgress turns it into a full
    // target.
    play.state.edit("skipped").set(std::to_string(cell), true);
    return Value::map({{"five_times_three_challenge_status", gridStatus(play)}});
}

}

void loadFiveThree(Commands& commands) {
    ActivityFeature grid(commands, kGridVariants);
    // These three hooks are set on the commands themselves and not on the grid, so each has to
    // open the activity on its own.
    commands.onSpin([](Request& request, const Spin& spin, Value&) {
        if (std::optional<ActivityPlay> play = openGrid(request)) countForGrid(*play, gridSteps(*play, spin));
    });
    commands.onBigWin([](Request& request, const BigWin&, Value&) {
        if (std::optional<ActivityPlay> play = openGrid(request)) countForGrid(*play, Value::map({{"big_wins", 1}}));
    });
    // The deed's name is used directly as the mission's name, so a new mission of this kind needs
    // no code here as long as the two match.
    commands.onDeed([](Request& request, const std::string& deed, int64_t times) {
        if (std::optional<ActivityPlay> play = openGrid(request)) countForGrid(*play, Value::map().set(deed, times));
    });
    grid.addBlock("five_times_three_challenge_status", {"login", "keepalive", "status_sync"}, gridStatus);
    grid.add("collect_five_times_three", collectGridPrize);
    grid.owes(takeAllOfGrid);
    grid.addChipSpend("five_three_skip", skipGridMission);
}

}
