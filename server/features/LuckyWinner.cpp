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

/// Draws the tickets of a run that is over, and enters him into the one that is on. Returns that one's name, or "".
std::string_view settle(Request& request) {
    Value& record = request.record("tickets");
    if (record["count"].asInt() > 0 && record["end_ts"].asNumber() <= request.server.now()) {
        const Value prize = coinPrize(coinsFor(request, kTicketWorth) * record["count"].asInt());
        WaitingResult(record).put(prize, Value::map({{"type", record["type"]}, {"prize", prize}}));
        record.set("count", 0).set("untold", 0);
    }
    for (const auto& draw : kDraws)
        if (const std::optional<ActivityRun> run = PlayersCalendar(request).find(draw.name)) {
            record.set("end_ts", run->end).set("type", draw.awardType);
            record.set("prize_type", run->fields["prize_type"].asText("base"));
            return draw.name;
        }
    return {};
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
    const std::string_view draw = settle(request);
    if (request.record("tickets").empty()) return;
    reply.set("lucky_winner", block(request));
    if (draw == "bonus_winner") reply.set("lucky_winner20007", Value(reply["lucky_winner"]));
}

/// The client takes the tickets of "lucky_winnerIV" from the next keep-alive.
void earn(Request& request, Sale& sale, Value& reply) {
    const std::string_view draw = settle(request);
    if (draw.empty()) return;
    for (const char* field : {"count", "untold"})
        packs::count(request.record("tickets"), field, std::llround(sale.price));
    if (draw != "lucky_winnerIV") reply.set("lucky_winner", block(request));
}

/// The run whose free ticket he has not taken yet.
std::optional<ActivityRun> runWithFreeTicket(Request& request) {
    for (const auto& draw : kDraws)
        if (const std::optional<ActivityRun> run = PlayersCalendar(request).find(draw.name))
            return request.record("tickets")["gift_run"] == run->start ? std::nullopt : run;
    return std::nullopt;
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
