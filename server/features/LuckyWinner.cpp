// The ticket draws. Purchases earn tickets; when the run is over, each ticket wins coins. docs/protocol/catalogue.md.
// The record "tickets" outlasts the runs: {count, untold, end_ts, type, gift_run} and the awards that wait.

#include "server/GameServer.h"
#include "server/features/catalogue/Packs.h"
#include "server/features/inbox/InboxGifts.h"

#include <cmath>

namespace ravo::server {

namespace tickets {
namespace {

constexpr struct {
    const char* name;
    int awardType;
} kDraws[] = {
    {"lucky_winnerII", 2}, {"lucky_winnerIII", 8}, {"lucky_winnerIV", 10}, {"bonus_winner", 9}, {"fortune_raffle", 2}};
constexpr double kTicketWorth = 0.5;  // dollars

struct DrawRun {
    std::string_view name;
    int awardType;
    ActivityRun run;
};

/// The draw that is on, or was when he paid.
std::optional<DrawRun> findDraw(Request& request, std::optional<double> time = {}) {
    for (const auto& [name, awardType] : kDraws)
        if (const std::optional<ActivityRun> run = PlayersCalendar(request, time).find(name))
            return DrawRun{name, awardType, *run};
    return std::nullopt;
}

void award(Request& request, int64_t tickets, const Value& type) {
    const Value prize = coinPrize(coinsFor(request, kTicketWorth) * tickets);
    WaitingResult(request.record("tickets")).put(prize, Value::map({{"type", type}, {"prize", prize}}));
}

/// Draws the tickets of a run that is over, and enters him into the one that is on. Returns that one.
std::optional<DrawRun> settle(Request& request) {
    Value& record = request.record("tickets");
    if (record["count"].asInt() > 0 && record["end_ts"].asNumber() <= request.server.now()) {
        award(request, record["count"].asInt(), record["type"]);
        record.set("count", 0).set("untold", 0);
    }
    const std::optional<DrawRun> draw = findDraw(request);
    if (draw)
        record.set("end_ts", draw->run.end)
            .set("type", draw->awardType)
            .set("prize_type", draw->run.fields["prize_type"].asText("base"));
    return draw;
}

/// It tells of new tickets once.
Value block(Request& request) {
    Value& record = request.record("tickets");
    const Value award = WaitingResult(record).shown();
    Value block = Value::map({{"count", record["count"].asInt()},
                              {"delta_count", record["untold"].asInt()},
                              {"lucky_end_ts", record["end_ts"]},
                              {"prize_type", record["prize_type"]},
                              {"type", award ? award["type"] : record["type"]},
                              {"collected", award ? 0 : 1}});
    if (award) block.set("award_list", Value::list({award["prize"]}));
    record.set("untold", 0);
    return block;
}

void addBlocks(Request& request, Value& reply) {
    const std::optional<DrawRun> draw = settle(request);
    if (request.record("tickets").empty()) return;
    reply.set("lucky_winner", block(request));
    if (draw && draw->name == "bonus_winner") reply.set("lucky_winner20007", Value(reply["lucky_winner"]));
}

/// The client takes the tickets of "lucky_winnerIV" from the next keep-alive.
void earn(Request& request, Sale& sale, Value& reply) {
    const std::optional<DrawRun> current = settle(request), draw = findDraw(request, sale.time);
    const int64_t tickets = std::llround(sale.price);
    if (!draw) return;
    if (!current || current->run.start != draw->run.start) return award(request, tickets, draw->awardType);
    for (const char* field : {"count", "untold"}) packs::count(request.record("tickets"), field, tickets);
    if (draw->name != "lucky_winnerIV") reply.set("lucky_winner", block(request));
}

/// The run whose free ticket he has not taken yet.
std::optional<ActivityRun> runWithFreeTicket(Request& request) {
    const std::optional<DrawRun> draw = findDraw(request);
    if (!draw || request.record("tickets")["gift_run"] == draw->run.start) return std::nullopt;
    return draw->run;
}

Value freeTicket(Request& request) { return runWithFreeTicket(request) ? Value::map({{"count", 1}}) : Value(); }

Value takeFreeTicket(Request& request) {
    settle(request);
    Value& record = request.record("tickets");
    record.set("gift_run", runWithFreeTicket(request)->start);
    for (const char* field : {"count", "untold"}) packs::count(record, field);
    return block(request);
}

Value collectAward(Request& request) {
    const Value prize = WaitingResult(request.record("tickets")).collect(request);
    return prize ? Value::map({{"prize", prize}, {"lucky_winner", Value::map({{"collected", 1}})}}) : prize;
}

}
}

void loadLuckyWinner(Commands& commands) {
    commands.join("login", tickets::addBlocks);
    commands.join("keepalive", tickets::addBlocks);
    commands.shop().listeners.push_back(tickets::earn);
    inbox::addGift(commands, {"free_ticket", inbox::GiftType::Tickets, tickets::freeTicket, tickets::takeFreeTicket});
    commands.add("lucky_winner_prize_collect", tickets::collectAward);
    commands.add("lucky_winner_collect", [](Request& request) {
        return Value::map({{"count", request.record("tickets")["count"].asInt()}});
    });
}

}
