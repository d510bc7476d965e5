// The spin multiplier. The record "multiplier": row (from 0), spins in its bar, end_ts, first_day, and the notices that
// the player has not seen yet.

#include "server/Calendar.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"

#include <algorithm>

namespace ravo::server {

namespace {

// Paid spins fill a bar, and a full bar moves the player up one row of a table whose value goes
// into the daily bonus info. Both showing and filling first call multiplierRecord with the rows
// that are open now; it starts the record, starts it over when its time is up and keeps its row
// within those rows. So a row index is used only after that call. Notices gather in the same
// record until the client reports each as seen.
constexpr int64_t kMultiplierDay = 24 * 60 * 60;
constexpr const char* kMultiplierBoost = "spin_multiplier_boost";

const Value& multiplierTable(Request& request) { return request.server.tables().table("spin_multiplier"); }

/// The table up to the first row whose activity does not run.
Value multiplierRows(Request& request) {
    Value rows = Value::list();
    for (const Value& row : multiplierTable(request)["rows"].items()) {
        // Stops rather than skips, so the rows that are left keep their index from the full table.
        // A row behind a closed one stays hidden even if its own activity runs.
        if (row.has("activity") && !PlayersCalendar(request).isOn(row["activity"].text())) break;
        rows.push(row);
    }
    return rows;
}

/// Today's record: started, or started over, as needed.
Value& multiplierRecord(Request& request, const Value& rows) {
    Value& record = request.record("multiplier");
    const int64_t midnight = request.server.today() + kMultiplierDay;
    if (!record.has("end_ts")) {
        record.set("end_ts", midnight).set("first_day", true);
        // A row that the record already has is kept; only a record without one begins at the
        // table's first-day row.
        if (!record.has("row")) record.set("row", multiplierTable(request)["first_day_row"]);
        record.edit("notices").set("guide", true);
    } else if (record["end_ts"].asNumber() <= request.server.now()) {
        // Read before the record is replaced. Of the notices only an unseen guide outlives the
        // day; `spins` and `first_day` go with the old record, so the bar is empty again.
        const Value notices = record["notices"].has("guide") ? Value::map({{"guide", true}}) : Value::map();
        record = Value::map({{"row", 0}, {"end_ts", midnight}, {"notices", notices}});
    }
    // The rows can become fewer when an activity ends: with six left, a player on row 7 is put on
    // row 5, the last.
    if (const auto top = static_cast<int64_t>(rows.size()) - 1; record["row"].asInt() > top) record.set("row", top);
    return record;
}

void addMultiplierInfo(Request& request, Value& info) {
    if (!request.server.isOn("multiplier")) return;
    const Value rows = multiplierRows(request);
    Value block = multiplierRecord(request, rows);
    // `extendable` tells that the full table has more rows than are open to this player now.
    block.set("rows", rows).set("extendable", rows.size() < multiplierTable(request)["rows"].size());
    info.set("spin_multiplier", rows[static_cast<size_t>(block["row"].asInt())]["value"]);
    info.set("multiplier", block);
}

void fillMultiplierBar(Request& request, const Spin& spin, Value&) {
    const Value& boost = multiplierTable(request)["boost"];
    const bool isBoosted = PlayersCalendar(request).isOn(kMultiplierBoost) && spin.bet >= boost["min_bet"].asInt();
    const Value rows = multiplierRows(request);
    Value& record = multiplierRecord(request, rows);
    const auto index = static_cast<size_t>(record["row"].asInt());
    // On the top row `next` lies beyond the list; the test of `!next` below relies on this.
    const Value &row = rows[index], &next = rows[index + 1];
    const int64_t spins = record["spins"].asInt() + (isBoosted ? boost["spins"].asInt() : 1);
    // The stored count stops at a full bar, while the test below uses the uncapped one. With 18 of
    // 20 and a boost of 5, 20 is stored and the 3 left over are lost.
    record.set("spins", std::min(spins, row["spins"].asInt()));
    if (spins < row["spins"].asInt()) return;

    if (!next) {  // the top row's bar restarts the count-down
        // Counts a full 24 hours from this spin, unlike the end at midnight that a new record
        // gets.
        record.set("spins", 0).set("end_ts", static_cast<int64_t>(request.server.now()) + kMultiplierDay);
        return;
    }
    // Since the full bar is kept, the first paid spin after he has reached the level moves him up.
    if (levelOfPlayer(request) < next["level"].asInt()) return;  // the bar stays full until then
    record.set("spins", 0).set("row", static_cast<int64_t>(index) + 1);
    if (next["stage"] != row["stage"]) record.edit("notices").set("stage", true);
    // The player now stands on index + 1, so this holds when that is the last open row: from index
    // 4 to 5 of six.
    if (index + 2 == rows.size()) record.edit("notices").set("top", true);
}

Value seeMultiplierNotice(Request& request) {
    request.record("multiplier").edit("notices").erase(request.data["notice"].text());
    return Value::map();
}

void addMultiplierVariant(Request& request, Value& reply) {
    constexpr int kControlGroup = 0, kTestGroup = 2;
    reply.edit("new_abtest")
        .set("abtest_spin_multiplier_new", request.server.isOn("multiplier_new") ? kTestGroup : kControlGroup);
}

void addMultiplierBoost(Request& request, Value& reply) {
    if (PlayersCalendar(request).isOn(kMultiplierBoost)) reply.set("31102_SM_boost", multiplierTable(request)["boost"]);
}

}

void loadSpinMultiplier(Commands& commands) {
    Feature multiplier(commands, "multiplier");
    commands.addSwitch("multiplier_new");
    commands.addHook("daily_bonus_info", addMultiplierInfo);
    multiplier.onPaidSpin(fillMultiplierBar);
    multiplier.add("see_multiplier_notice", seeMultiplierNotice);
    multiplier.join("login", addMultiplierVariant);
    multiplier.join({"login", "keepalive"}, addMultiplierBoost);
}

}
