// VIP points from prizes and new levels, and the yearly rule. The record "vip_year" is what the client is told of it.

#include "server/Calendar.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/VipTier.h"

namespace ravo::server {

namespace {

// Gives VIP points for prizes, for levels gained by a spin and by order, with addVipPoints doing
// the sum each time. Prizes and spins copy the totals it returns into their reply. The yearly rule
// is separate: it reads and changes one record and touches no points.
constexpr int64_t kVipPointsALevel = 5;

void mergeVipTotals(const Value& totals, Value& into) {
    for (const auto& [name, field] : totals.fields()) into.set(name, field);
}

void addLevelUpVipPoints(Request& request, const Spin& spin, Value& result) {
    for (int row = 0; row < spin.levelsGained; ++row) {
        // The benefits are read again for each level, so a change made by the points of one row
        // counts for the next. Two levels at a vip_points of 3 give 15 points in row 0 and 15 in
        // row 1; without that benefit each gives 5.
        const int64_t points = kVipPointsALevel * vipBenefits(request)["vip_points"].asInt(1);
        mergeVipTotals(addVipPoints(request.server.tables(), request.player(), points),
                       result.edit("levelup").edit(row));
    }
}

Value confirmVipYear(Request& request) {
    // An empty record stays empty, as a lone popup field would make login send it in place of the
    // default.
    if (Value& year = request.record("vip_year"); !year.empty()) year.set("popup", 1);
    return {};
}

}

void loadVip(Commands& commands) {
    Feature vip(commands, "vip");
    vip.addPrizeKind("vip_point", [](Request& request, const Value& amount, Value& granted) {
        mergeVipTotals(addVipPoints(request.server.tables(), request.player(), amount.asInt()), granted);
    });
    vip.onSpin(addLevelUpVipPoints);
    vip.join({"login", "keepalive"}, [](Request& request, Value& reply) {
        // A stored record goes before the calendar. The default below is only written to the
        // reply, so it ends with vip_reset.
        if (const Value& year = request.player()["vip_year"])
            reply.set("vip_2023", year);
        else if (PlayersCalendar(request).isOn("vip_reset"))
            reply.set("vip_2023", Value::map({{"popup", 1}, {"display", 0}, {"vip_lastm_mul", 2.5}}));
    });
    commands.add("vip_new_rule", confirmVipYear);
    vip.addOrder("points", [](GameServer& server, Account& player, const Value& arguments) {
        addVipPoints(server.tables(), player, arguments[0].asInt());
    });
    vip.addOrder("year",
                 [](GameServer&, Account& player, const Value& arguments) { player.set("vip_year", arguments[0]); });
}

}
