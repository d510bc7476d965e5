// What every challenge game sells: a booster, with goods of Around the World, and a few packs of tokens.

#include "server/GameServer.h"
#include "server/features/atw/Season.h"
#include "server/features/challenge/Season.h"

namespace ravo::server::challenge {

namespace {

constexpr int kBoosterOffer = 190'200;
constexpr double kBoosterPrice = 1.99;
constexpr int kBoosterTokens = 5, kBoosterSeconds = 3600;

Value boosterPrize() { return Value::map({{"b_token", kBoosterTokens}, {"double_token", kBoosterSeconds}}); }

void showBoosterExtras(Request& request, Value& block, std::string_view field) {
    if (!request.server.isOn("atw")) return;
    if (const Value extras = world::Season(request.record("atw")).boosterExtras()) block.set(field, extras);
}

void showBoosterDeal(Request& request, Value& info) {
    Value deal = offerRecord(kBoosterOffer, kBoosterPrice).set("coins", coinsFor(request, kBoosterPrice));
    addToPrize(deal, boosterPrize());
    info.set("b_booster_deal", deal);
    showBoosterExtras(request, info, "booster_extra");
}

constexpr int kTokenDealOffer = 190'201;
constexpr double kTokenDealPrice = 0.99;
constexpr int kDealTokens = 9, kTokenDealsAllowed = 2;

Value tokenDealPrize() { return Value::map({{"b_token", kDealTokens}}); }

void showTokenDeal(Request& request, Value& info) {
    Value deal = offerRecord(kTokenDealOffer, kTokenDealPrice).set("coins", coinsFor(request, kTokenDealPrice));
    addToPrize(deal, tokenDealPrize());
    deal.set("token", kDealTokens);
    deal.set("current", currentRecord(request)["token_deals"].asInt());
    deal.set("maximum", kTokenDealsAllowed);
    info.set("b_token_deal", deal);
}

void sellTokenDeal(Request& request, Sale& sale) {
    Value& record = currentRecord(request);
    record.set("token_deals", record["token_deals"].asInt() + 1);
    sale.type = "activity";
    sale.coins = coinsFor(request, sale.price);
    sale.addBonus(tokenDealPrize());
}

}

void addBoosterDeal(Feature& feature) {
    feature.addStoreInfo(showBoosterDeal);
    feature.addStoreInfo(showTokenDeal);
    feature.sell(kTokenDealOffer, sellTokenDeal);
    feature.join({"collect_atw_all_shop", "open_atw_bag", "open_all_atw_bag", "consume_atw_wild_bag"},
                 [](Request& request, Value& reply) { showBoosterExtras(request, reply, "promotion_atw"); });
    feature.sell(kBoosterOffer, [](Request& request, Sale& sale) {
        sale.type = "activity";
        sale.coins = coinsFor(request, sale.price);
        sale.addBonus(boosterPrize());
    });
    feature.onPurchase([](Request& request, Sale& sale, Value&) {
        if (sale.offer != kBoosterOffer || !request.server.isOn("atw")) return;
        world::Season(request.record("atw")).grantBoosterExtra(request.server.random());
    });
}

}
