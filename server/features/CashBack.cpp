// Cash back: for an hour after a purchase of coins, a share of every losing bet is put aside. The player gets it in
// the lobby once the hour is over.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"

namespace ravo::server {

namespace {

constexpr int kCashBackSeconds = 3600, kCashBackPercent = 3;
constexpr int kTipLevels = 5;  // the last digit of the levels at which players without it hear of it

bool cashBackRuns(Request& request) { return request.record("cashback")["end_ts"].asNumber() > request.server.now(); }

void extendCashBack(Value& record, double now, int64_t seconds) {
    record.set("end_ts", std::max(static_cast<int64_t>(now), record["end_ts"].asInt()) + seconds);
    record.set("ratio", kCashBackPercent);
}

}

void loadCashBack(Commands& commands) {
    Feature cashBack(commands, "cashback");
    cashBack.onPurchase([](Request& request, Sale& sale, Value& reply) {
        if (sale.type != "store") return;
        extendCashBack(request.record("cashback"), request.server.now(), kCashBackSeconds);
        reply.set("cashback", request.record("cashback"));
    });
    cashBack.join("enter_theme", [](Request& request, Value& reply) {
        if (cashBackRuns(request)) reply.set("cashback", request.record("cashback"));
    });
    cashBack.join("login", [](Request&, Value& reply) {
        reply.set("booster_tips", Value::map({{"cashback_deluxe", kTipLevels}}));
    });
    cashBack.onPaidSpin([](Request& request, const Spin& spin, Value& result) {
        if (spin.levelsGained && levelOfPlayer(request) % 10 == kTipLevels) result.set("booster_tips", 1);
        if (!cashBackRuns(request) || spin.win > 0) return;
        Value& record = request.record("cashback");
        record.set("coins", record["coins"].asInt() + spin.bet * kCashBackPercent / 100);
        result.set("cashback", record);
    });
    cashBack.join("enter_lobby", [](Request& request, Value& reply) {
        const int64_t coins = request.record("cashback")["coins"].asInt();
        if (coins <= 0 || cashBackRuns(request)) return;
        request.record("cashback").erase("coins");
        reply.set("cashback_prize", request.grant(Value::map({{"coins", coins}})));
    });
    cashBack.addOrder("grant", [](GameServer& server, Account& player, const Value& arguments) {
        extendCashBack(player.edit("cashback"), server.now(), arguments[0].asInt());
    });
}

}
