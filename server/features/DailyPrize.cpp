// The daily prize. The record "daily_prize": total, the stamps of all cycles, and day, when the last one's day began.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/features/daily/DailySlot.h"

namespace ravo::server {

namespace {

/// The table's coins are those of the lowest level.
Value scaledDailyPrize(const Value& prize, int64_t factor) {
    // The coins alone are scaled; other kinds of prize are passed on in the table's amounts.
    return Value(prize).set("coins", prize["coins"].asInt() * factor);
}

// Serves both the replies and collectDailyPrize, so what is paid comes from the same calculation
// as what is shown.
Value dailyPrizeBlock(Request& request) {
    constexpr int64_t kDay = 24 * 60 * 60;
    const Value& table = request.server.tables().table("daily_prize");
    const int64_t factor = dailyBonusInfo(request)["level_multiplier"].asInt();
    const Value& record = request.record("daily_prize");
    const bool isOpen = record["day"].asInt() < request.server.today();
    // A week or a cycle that today's stamp has completed stays in view until tomorrow.
    const auto stampsOf = [&](int64_t length) {
        const int64_t total = record["total"].asInt();
        // After the seventh stamp of a week of 7 the total is 7, and (7 - 1) % 7 + 1 shows 7 full
        // days. The next day the same total gives 7 % 7 = 0 and a new week begins.
        return isOpen ? total % length : (total - 1) % length + 1;
    };

    Value week = Value::list(), chests = Value::list();
    for (const Value& prize : table["week"].items()) week.push(scaledDailyPrize(prize, factor));
    for (const Value& chest : table["chests"].items())
        chests.push(Value(chest).set("prize", scaledDailyPrize(chest["prize"], factor)));
    return Value::map({{"cycle", table["cycle"]},
                       {"stamps", stampsOf(table["cycle"].asInt())},
                       {"week_day", stampsOf(static_cast<int64_t>(week.size()))},
                       {"open", isOpen},
                       {"next_day_ts", request.server.today() + kDay},
                       {"week", week},
                       {"chests", chests}});
}

Value collectDailyPrize(Request& request) {
    const Value block = dailyPrizeBlock(request);
    if (!block.has("open")) return request.refuse("already collected");

    // Before today's stamp week_day is the number of days already done in this week, and so the
    // index of today's prize: a total of 9 in a week of 7 gives 2, the third entry.
    Value prize = block["week"][static_cast<size_t>(block["week_day"].asInt())];
    for (const Value& chest : block["chests"].items()) {
        // The block still counts without today's stamp, hence the + 1: a chest at 7 stamps opens
        // when 6 are shown.
        if (chest["stamps"].asInt() != block["stamps"].asInt() + 1) continue;
        for (const auto& [kind, amount] : chest["prize"].fields())
            prize.set(kind, prize[kind].asInt() + amount.asInt());
    }
    Value& record = request.record("daily_prize");
    // The total never starts over; week and cycle are both derived from it by remainder, so they
    // may have different lengths.
    record.set("total", record["total"].asInt() + 1).set("day", request.dayOfGift(record["day"]));
    return Value::map({{"daily_prize_result", request.grant(prize)}});
}

}

void loadDailyPrize(Commands& commands) {
    Feature prize(commands, "daily_prize");
    prize.add("get_daily_prize", [](Request&) { return Value::map(); });
    prize.add("collect_daily_prize", collectDailyPrize);
    // The block is joined to the collecting command as well, so its reply shows the new stamp and
    // the closed day.
    prize.join({"login", "keepalive", "enter_lobby", "get_daily_prize", "collect_daily_prize"},
               [](Request& request, Value& reply) { reply.set("daily_prize", dailyPrizeBlock(request)); });
}

}
