// Bonuses on the store's coin packs, and small offers around it. docs/protocol/catalogue.md.

#include "server/GameServer.h"
#include "server/features/catalogue/Packs.h"

#include <algorithm>
#include <cmath>

namespace ravo::server {

// ---- Bonuses on coin packs, in percent ----

namespace packBonus {
namespace {

constexpr int kCash = 10, kSlotBlast = 25, kCharms = 50, kCharmPurchases = 3, kHighLimitId = 24020;

// The percentage is taken of the coins in the sale: 2000 coins at 25 percent add a bonus of 500.
// Sales of another type get nothing, which keeps offers that set their type to "activity" out of
// these bonuses.
void pay(Sale& sale, int64_t percent) {
    if (sale.type == "store") sale.addBonus(coinPrize(sale.coins * percent / 100));
}

/// It grows with the player's level.
int64_t boostedCoins(ActivityPlay& play) {
    // The level counts up to 80, so the result runs to 100 at most: level 30 gives 50, level 95
    // gives 100. The block shown to the client and the purchase handler both call this, so the
    // ratio promised and the ratio paid follow one formula.
    return 20 + std::min(play.request.server.tables().levelAt(play.request.player()["experience"].asNumber()), 80);
}

// Falls from 3 to 0 as the purchase handler counts up "used". At 0 a purchase brings no more
// bonus.
int64_t charmsLeft(ActivityPlay& play) { return kCharmPurchases - play.state["used"].asInt(); }

void addHighLimit(Request& request, Value& reply) {
    // The flag's value is the end of the run, not a yes or no. Outside a run the field is left out
    // of the reply.
    if (const auto run = packs::unnamedRun(request, kHighLimitId)) reply.set("high_limit_flag", run->end);
}

void load(Commands& commands) {
    ActivityFeature cash(commands, {"zorlex_cash", "zorlex_cash_2"});
    cash.addBlock("zorlex_cash_ratio", {"login", "keepalive"}, [](ActivityPlay&) { return kCash; });
    cash.onPurchase([](ActivityPlay&, Sale& sale, Value&) { pay(sale, kCash); });

    ActivityFeature boosted(commands, {"boosted_coins"});
    boosted.addBlock("special_lv_coef_ratio", {"login", "keepalive", "batch_spin"}, boostedCoins);
    boosted.onPurchase([](ActivityPlay& play, Sale& sale, Value&) { pay(sale, boostedCoins(play)); });

    ActivityFeature blast(commands, {"slot_blast"});
    blast.addBlock("activity20009", {"login", "keepalive"}, [](ActivityPlay&) {
        return Value::map({{"ratio", kSlotBlast}});
    });
    blast.onPurchase([](ActivityPlay&, Sale& sale, Value&) { pay(sale, kSlotBlast); });

    ActivityFeature charms(commands, {"lucky_charms_blast"});
    charms.addBlock("activity24013", {"login", "keepalive", "collect_store"}, [](ActivityPlay& play) {
        return Value::map({{"count", charmsLeft(play)}, {"ratio", kCharms}});
    });
    charms.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        // Both checks come before the count, so a sale that is not a coin pack uses up none of the
        // three purchases. With "used" at 2 the purchase still pays; with 3 it stops here.
        if (!sale.isCoinPack() || charmsLeft(play) <= 0) return;
        packs::count(play.state, "used");
        pay(sale, kCharms);
    });

    commands.join("login", addHighLimit);
    commands.join("keepalive", addHighLimit);
}

}
}

// ---- Buy three, get one free: a track of purchases ----

namespace threeAndOne {
namespace {

constexpr int kOffer = 24010;
constexpr double kPrices[] = {1.99, 2.99, 4.99};

// A track with a single step: its target is the number of prices, 3, and its prize is the free
// pack. It is built anew from the play's state on each call, so the record, the collection and the
// purchase handler share their progress through that state.
Track purchases(ActivityPlay& play) { return Track(play.state, {{std::ssize(kPrices), packs::coins(play, 10)}}); }

Value record(ActivityPlay& play) {
    const Track track = purchases(play);
    Value items = Value::list();
    for (const double price : kPrices) items.push(packs::item(play, kOffer, price));
    // "free_collected" turns 1 when step 0 has been collected. While the prize is merely earned it
    // stays 0, and "bought" tells the client how far the track has come.
    return Value::map({{"prize_type", play.run.fields["prize_type"].asText("base")},
                       {"item_list", items},
                       {"bought", track.points()},
                       {"free_prize", track.steps()[0].free},
                       {"free_collected", track.status(0) == Track::Status::Collected ? 1 : 0}});
}

Value collect(ActivityPlay& play) {
    const Value prize = purchases(play).collect(play.request, 0);
    // The record is built after the collection, so it already shows the free prize as taken. An
    // empty result is passed on as it came, without a record.
    return prize ? Value::map({{"prize", prize}, {"independence_day_promotion_info", record(play)}}) : prize;
}

void load(Commands& commands) {
    ActivityFeature offer(commands, {"three_and_one_for_free"});
    offer.addBlock("independence_day_promotion_info", {"login", "keepalive", "collect_store"}, record);
    // The point is added without a look at the price, so three purchases of one pack count as much
    // as one of each.
    packs::sell(offer, kOffer, [](ActivityPlay& play, Sale&, Value&) { purchases(play).add(1); });
    offer.add("collect_independence_promotion_free_prize", collect);
    offer.owes(purchases);
}

}
}

// ---- The time-limited deal, which a coin pack opens. State: {end_ts} ----

namespace timedDeal {
namespace {

constexpr int kOffer = 20004, kSeconds = 1800, kPercent = 150;
constexpr double kPrice = 4.99;

// The deal is closed from the very second of "end_ts" on, and also once a purchase has erased that
// field.
bool isOpen(ActivityPlay& play) { return play.state["end_ts"].asNumber() > play.request.server.now(); }
// The percentage comes on top of the usual coins: 1000 become 1000 * 250 / 100 = 2500. The store's
// record and the sale both use this, so they reckon alike.
int64_t coins(ActivityPlay& play, double price) { return coinsFor(play.request, price) * (100 + kPercent) / 100; }

void load(Commands& commands) {
    ActivityFeature deal(commands, {"limited_time_promotion"});
    deal.addBlock("time_limited_deal_info", {"store_info"}, [](ActivityPlay& play) {
        return offerRecord(play.request, kOffer, kPrice)
            .set("coins", coins(play, kPrice))
            .set("percent", kPercent)
            .set("end_ts", play.state["end_ts"].asInt());
    });
    deal.sell(kOffer, [](ActivityPlay& play, Sale& sale) {
        // This type also keeps the deal's own purchase from opening the next deal, because the
        // purchase handler below looks for "store". Erasing "end_ts" closes the deal that was
        // bought.
        sale.type = "activity";
        sale.coins = coins(play, sale.price);
        play.state.erase("end_ts");
    });
    deal.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        // A further coin pack bought while the deal is open does not prolong it; the end is set
        // again only after it has passed or been erased.
        if (sale.type == "store" && !isOpen(play)) play.state.set("end_ts", play.endAfter(kSeconds));
    });
}

}
}

// ---- The gold card, which a larger purchase wins. It waits in the record "gold_card". ----

namespace goldCard {
namespace {

constexpr int kActivityId = 20048;
constexpr double kLeastPrice = 9.99;

WaitingResult cards(Request& request) { return WaitingResult(request.record("gold_card")); }

// Used at login and right after a win, so a card left uncollected is shown again when the player
// returns. Without a waiting prize the reply stays as it is.
void addGame(Request& request, Value& reply) {
    if (const Value prize = cards(request).shown()) reply.set("gold_card_bonus_game", Value::map({{"prize", prize}}));
}

void win(Request& request, Sale& sale, Value& reply) {
    // The run is looked up for the time of the sale, not for the present moment. The price limit
    // is inclusive: 9.99 itself wins a card.
    if (sale.price < kLeastPrice || !packs::unnamedRun(request, kActivityId, sale.time)) return;
    // The prize is drawn and stored here, so showing it again or collecting it later does not roll
    // anew. If the pack for 0.99 is worth 1000 coins and the factor is 4, the card holds 4000.
    cards(request).put(coinPrize(coinsFor(request, 0.99) * request.server.random().whole(2, 6)));
    addGame(request, reply);
}

void load(Commands& commands) {
    commands.join("login", addGame);
    commands.shop().listeners.push_back(win);
    commands.add("collect_gold_card_bonus", [](Request& request) {
        const Value prize = cards(request).collect(request);
        return prize ? Value::map({{"prize", prize}}) : prize;
    });
}

}
}

// ---- The lucky deal: its coins are multiplied by chance ----

namespace luckyDeal {
namespace {

constexpr int kOffer = 20089, kLeastMultiple = 2, kMostMultiple = 5;

void load(Commands& commands) {
    ActivityFeature deal(commands, {"lucky_deal"});
    deal.addBlock("lucky_deal", {"store_info"}, [](ActivityPlay& play) {
        return packs::item(play, kOffer, 2.99).set("max_multiple", kMostMultiple);
    });
    deal.sell(kOffer, [](ActivityPlay& play, Sale& sale) {
        // The multiple is drawn once and kept in the sale's fields, so the reply reports the same
        // number that made the coins. With a pack of 1000 and a multiple of 3, the sale and the
        // prize shown are both 3000.
        const int64_t multiple = play.request.server.random().whole(kLeastMultiple, kMostMultiple);
        sale.type = "balloon_choose_one_a";
        sale.coins = packCoins(play.request, sale.price) * multiple;
        sale.fields = Value::map({{"multiple", multiple}, {"prize", coinPrize(sale.coins)}});
    });
    deal.onPurchase([](ActivityPlay&, Sale& sale, Value& reply) {
        // The offer is checked because the fields hold a multiple and a prize just for this deal's
        // sales.
        if (sale.offer == kOffer) reply.set("balloon_bonus_game_status", sale.fields);
    });
}

}
}

void loadCataloguePromotions(Commands& commands) {
    packBonus::load(commands);
    threeAndOne::load(commands);
    timedDeal::load(commands);
    goldCard::load(commands);
    luckyDeal::load(commands);
}

}
