// The PC deal: sold once to each player, with a prize on top. docs/protocol/operations.md.
// The record "pc_deal": {bought, bought_at, prize_due, untold: a prize that was booked while the player was away}.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

constexpr int kPCDealOffer = 51003;
constexpr double kPCDealPrice = 9.99;
constexpr int64_t kPCDealPrize = 2'000'000;

int64_t pcDealCoins(Request& request) { return 3 * coinsFor(request, kPCDealPrice); }

}

void loadPCDeal(Commands& commands) {
    ActivityFeature deal(commands, {"cloud_deal"});
    deal.addBlock("pc_deal", {"store_info"}, [](ActivityPlay& play) {
        if (play.request.record("pc_deal").has("bought")) return Value();
        return Value(offerRecord(play.request, kPCDealOffer, kPCDealPrice).set("coins", pcDealCoins(play.request)));
    });
    // He may have paid for it twice before the first order was verified. The second brings the coins, not the prize.
    deal.sell(kPCDealOffer, [](ActivityPlay& play, Sale& sale) {
        Value& record = play.request.record("pc_deal");
        const bool isFirst = !record.has("bought");
        const bool wasOffered = isFirst || sale.time <= record["bought_at"].asNumber();
        if (!wasOffered || sale.price != kPCDealPrice) return;
        if (isFirst) record.set("bought", true).set("bought_at", play.request.server.now()).set("prize_due", true);
        sale.type = "store";
        sale.coins = pcDealCoins(play.request);
    });
    commands.shop().listeners.push_back([](Request& request, Sale& sale, Value& reply) {
        if (sale.offer != kPCDealOffer || !request.player()["pc_deal"].has("prize_due")) return;
        request.record("pc_deal").erase("prize_due");
        reply.set("fbw_new_user_payment_prize", request.grant(coinPrize(atHisBets(request, kPCDealPrize))));
    });
    commands.join("login", [](Request& request, Value& reply) {
        if (!request.player()["pc_deal"].has("untold")) return;
        Value& record = request.record("pc_deal");
        reply.set("fbw_new_user_payment_prize", record["untold"]);
        record.erase("untold");
    });
    Feature(commands, "pc_deal").addOrder("elsewhere", [](GameServer&, Account& player, const Value&) {
        if (!player.book(Money::Coins, kPCDealPrize, "pc_deal", 0)) return;
        player.edit("pc_deal").set("bought", true).set("untold", Value::map({{"win", kPCDealPrize}}));
    });
}

}
