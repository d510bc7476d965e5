// What every challenge game sells: a booster, with goods of Around the World, and a few packs of tokens.

#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/features/atw/Season.h"
#include "server/features/challenge/Season.h"

namespace ravo::server::challenge {

namespace {

constexpr int kBoosterOffer = 190'200;

struct BoosterDeal {
    double price;
    double worth;  ///< dollars for which the store sells as many coins
    int tokens, seconds;
};
// The position is also the item's slot and the index into each game's `boosterDialogs`, so the
// order must match those tables.
constexpr BoosterDeal kBoosterDeals[] = {{1.99, 1.99, 5, 3600}, {4.99, 4.99, 15, 3 * 3600}, {0.99, 1.99, 5, 3600}};

Value boosterPrize(const BoosterDeal& deal) {
    return Value::map({{"b_token", deal.tokens}, {"double_token", deal.seconds}});
}

/// Each game announces the usual booster, the super booster and the sale under names of their own, in this order.
int runningDeal(const Request& request) {
    // The first dialog found running decides, game by game. With none running the result is 0, so
    // the usual booster is on offer at all times.
    const PlayersCalendar calendar(request);
    for (const auto& [tag, game] : request.server.tables().challenge()["bTags"].fields())
        for (int index = 0; index < static_cast<int>(std::size(kBoosterDeals)); ++index)
            if (calendar.find(game["boosterDialogs"][index].text())) return index;
    return 0;
}

// Guards the display as well as the grant, so a player below the unlock level neither sees extras
// nor gets them.
bool bringsBoosterExtra(Request& request) {
    return request.server.isOn("atw") && levelOfPlayer(request) >= world::kUnlockLevel;
}

void showBoosterExtras(Request& request, Value& block, std::string_view field) {
    if (!bringsBoosterExtra(request)) return;
    // When all goods are complete there are no extras, and the field is left out.
    if (const Value extras = world::Season(request.record("atw")).boosterExtras()) block.set(field, extras);
}

void showBoosterDeal(Request& request, Value& info) {
    const int index = runningDeal(request);
    const BoosterDeal& deal = kBoosterDeals[index];
    // The deal's index goes out as the slot and comes back as sale.slot. Coins follow the worth,
    // not the price: the sale at 0.99 brings the coins of 1.99 and shows 1.99 as the usual price.
    Value item = offerRecord(request, kBoosterOffer, deal.price, index).set("coins", packCoins(request, deal.worth));
    if (deal.price < deal.worth) item.set("usual_price", deal.worth);
    addToPrize(item, boosterPrize(deal));
    info.set("b_booster_deal", item);
    showBoosterExtras(request, info, "booster_extra");
}

constexpr int kTokenDealOffer = 190'201;
constexpr double kTokenDealPrice = 0.99;
constexpr int kDealTokens = 9, kTokenDealsAllowed = 2;

Value tokenDealPrize() { return Value::map({{"b_token", kDealTokens}}); }

void showTokenDeal(Request& request, Value& info) {
    Value deal =
        offerRecord(request, kTokenDealOffer, kTokenDealPrice).set("coins", packCoins(request, kTokenDealPrice));
    addToPrize(deal, tokenDealPrize());
    deal.set("token", kDealTokens);
    // Read from the challenge's current record, where sellTokenDeal counts each purchase.
    deal.set("current", currentRecord(request)["token_deals"].asInt());
    deal.set("maximum", kTokenDealsAllowed);
    info.set("b_token_deal", deal);
}

void sellTokenDeal(Request& request, Sale& sale) {
    Value& record = currentRecord(request);
    record.set("token_deals", record["token_deals"].asInt() + 1);
    sale.type = "activity";
    sale.coins = packCoins(request, sale.price);
    sale.addBonus(tokenDealPrize());
}

}

void addBoosterDeal(Feature& feature) {
    feature.addStoreInfo(showBoosterDeal);
    feature.addStoreInfo(showTokenDeal);
    feature.sell(kTokenDealOffer, sellTokenDeal);
    // These requests can change which goods are open, so their replies carry the extras worked out
    // anew.
    feature.join({"collect_atw_all_shop", "open_atw_bag", "open_all_atw_bag", "consume_atw_wild_bag"},
                 [](Request& request, Value& reply) { showBoosterExtras(request, reply, "promotion_atw"); });
    feature.sell(kBoosterOffer, [](Request& request, Sale& sale) {
        // A slot beyond the table would read past its end; such a sale gets no coins or bonus
        // here.
        if (sale.slot >= std::ssize(kBoosterDeals)) return;
        // The deal is taken from the slot rather than from runningDeal, so the buyer gets what he
        // paid for even if another deal runs by then.
        const BoosterDeal& deal = kBoosterDeals[sale.slot];
        sale.type = "activity";
        sale.coins = packCoins(request, deal.worth);
        sale.addBonus(boosterPrize(deal));
    });
    feature.onPurchase([](Request& request, Sale& sale, Value& reply) {
        if (sale.offer != kBoosterOffer || !bringsBoosterExtra(request)) return;
        // The extra is drawn from the goods open when the purchase is collected, which may differ
        // from those shown with the deal. The points are in the record already; the reply only
        // reports them.
        const Value goods = world::Season(request.record("atw")).grantBoosterExtra(request.server.random());
        if (goods) reply.set("booster_goods", Value::map({{"target_list", Value::list({goods})}}));
    });
}

}
