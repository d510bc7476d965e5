// Around the World: docs/protocol/atw.md.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/ads/AdClaims.h"
#include "server/features/atw/Season.h"

namespace ravo::server {

namespace world {
namespace {

// Hands out bags for spins, videos, guide steps and prizes, opens them, and pays coins for goods,
// shops and the whole season. Season holds the rules and is built anew over the player's "atw"
// record, which is the state that the handlers share. A handler checks the request, lets Season
// change the record, pays through `request.grant` and builds its reply from the changed record.
// Bags granted as prizes come back here through the prize kinds. Entering a slot stores the bet
// that its later spins are measured against.
constexpr int kLowestBetIndex = 2;  // from 1: the smallest bet earns no bags
constexpr int kBagVideoSource = 15;
constexpr const char* kFinalSet = "atw_final_set";  // the activity that raises the prizes of goods
constexpr int kFinalSetPercent = 50;
constexpr int64_t kCoinsPerStorePoint = 1000;
constexpr const char* kBagFields[kBagKinds] = {"bag_common", "bag_rare", "bag_deluxe", "bag_epic", "bag_premium"};

// Built anew for each use over the same record, so that two of them in one request see each
// other's changes.
Season seasonOf(Request& request) { return Season(request.record("atw"), usualBet(request)); }

int playerLevel(const Request& request) {
    return request.server.tables().levelAt(request.player()["experience"].asNumber());
}

int64_t lowestBet(const Request& request, int theme) {
    // An empty table gives 0, which every bet reaches. With the bets 100, 200 and 500 the place
    // min(2, 3) - 1 picks 200; a single bet is taken itself instead of reading past the end.
    const std::vector<int64_t> bets = request.server.tables().bets(theme, playerLevel(request)).all;
    return bets.empty() ? 0 : bets[std::min<size_t>(kLowestBetIndex, bets.size()) - 1];
}

// Kinds count from 1 and places from 0: kind 3 with count 2 gives {0, 0, 2, 0, 0}. The caller must
// keep the kind within 1 to kBagKinds.
Value oneKindOfBags(int kind, const Value& count) { return Value::list({0, 0, 0, 0, 0}).set(kind - 1, count); }

void countBags(Request& request, const Value& counts) {
    int64_t bags = 0;
    for (const Value& count : counts.items()) bags += count.asInt();
    request.did("bags", bags);
}

void giveBags(Request& request, const Value& counts) {
    seasonOf(request).addBags(counts);
    countBags(request, counts);
}

Value giveOpenedBag(Request& request, int kind) {
    request.did("bags");
    return seasonOf(request).openNewBag(kind, request.server.random());
}

/// The store's items, in the order of their prices.
Value storeItems(Request& request) {
    Value items = Value::list({Value::map({{"coins", atHisBets(request, 1'000'000)}}), Value::map({{"chips", 20}})});
    for (int kind = 1; kind <= kBagKinds; ++kind) items.push(Value::map({{"atw", oneKindOfBags(kind, 1)}}));
    return items.push(Value::map({{"wild_bag", Value::list({5000})}}));
}

// Places 0 and 1 belong to the coins and the chips, 2 to 6 to the bags by kind, 7 to the wild bag.
// buyStoreItem pairs this list with storeItems by place alone, so the two must change together.
Value storePrices() { return Value::list({500, 500, 100, 250, 500, 1000, 2000, 5000}); }

Value blockOf(Request& request) {
    Value block = seasonOf(request).block(request.server.now());
    // What an exchange of the store points would bring: 30 points put 30,000 into atHisBets.
    // exchangeStorePoints uses the same formula, so that the sum shown is the sum paid.
    block.set("coins", atHisBets(request, block["store_point"].asInt() * kCoinsPerStorePoint));
    return block.set("commodity_list", storeItems(request)).set("price_list", storePrices());
}

// ---- Parts of other replies ----

void addBlock(Request& request, Value& reply) { reply.set("atw", blockOf(request)); }

void addSeasonConfig(Request& request, Value& daily_config) {
    const int64_t season = seasonOf(request).block(request.server.now())["season"].asInt();
    const int64_t redDot = request.record("atw")["red_dot"].asInt();
    // The season goes out lower by one than in the block: 3 there is 2 here.
    daily_config.set("atw", Value::map({{"available", 1}, {"season", season - 1}, {"red_dot", redDot}}));
}

/// It holds until he leaves the slot, also when he reaches levels with higher bets there.
void addLowestBet(Request& request, Value& reply) {
    if (!reply.has("theme_id")) return;
    const int64_t bet = lowestBet(request, static_cast<int>(reply["theme_id"].asInt()));
    // countSpin compares with this stored value and does not work the bet out again.
    request.record("atw").set("lowest_bet", bet);
    reply.set("atw_mini_bet_idx", kLowestBetIndex).set("atw_bet_value", bet);
}

void countSpin(Request& request, const Spin& spin, Value& result) {
    if (playerLevel(request) < kUnlockLevel) return;
    Season season = seasonOf(request);
    Value block = Value::map();
    const int64_t leastBet = request.record("atw")["lowest_bet"].asInt();
    // A spin below the stored bet does not reach the season and earns 0, though the reply still
    // carries the progress. Otherwise this is the kind of the bag earned, or 0 when there is none.
    const int earned = spin.bet >= leastBet ? season.countSpin(request.server.random()) : 0;
    if (earned > 0 && season.opensSpinBags()) {
        block.set("atw", Value::map({{"bags_list", Value::list({giveOpenedBag(request, earned)})}}));
    } else if (earned > 0) {
        giveBags(request, oneKindOfBags(earned, 1));
        block.set("delta_bag", oneKindOfBags(earned, 1));
    }
    block.set("bag_progress", season.bagProgress()).set("bag_spin_time", kSpinsPerBag);
    result.set("atw", block).set("atw_mini_bet_idx", kLowestBetIndex);
}

/// Every second bag comes opened.
void payBagVideo(Request& request, Value& reply) {
    // The video reward is registered with the commands and not with the feature, so the switch is
    // checked here, before the video is counted.
    if (!request.server.isOn("atw")) return;
    Value& record = request.record("atw");
    // The count before this video decides: 0, 2 and 4 give an unopened common bag through the
    // prize kind "atw", 1 and 3 one that is opened here.
    const int64_t earlier = record["bag_videos"].asInt();
    record.set("bag_videos", earlier + 1);
    if (earlier % 2 == 0) {
        reply.set("atw_ad_prize", request.grant(Value::map({{"atw", oneKindOfBags(1, 1)}})));
    } else {
        const Value points = giveOpenedBag(request, 1)["delta_exp"];
        reply.set("atw_ad_prize", Value::map({{"atw", Value::map({{"target_list", points}})}}));
    }
}

// ---- Commands ----

Value guide(Request& request) {
    const int64_t step = request.data["index"].asInt();
    // Checked before the cast, so that a number too large for an int can't turn into a valid step.
    if (step < 1 || step > 7) return request.refuse("no such step");
    const Value granted = seasonOf(request).advanceGuide(static_cast<int>(step));
    countBags(request, granted);
    return Value::map({{"atw", Value::map({{"delta_bag", granted}})}});
}

// The caller's call to Season has run by now, as the argument, and 0 means that it had nothing to
// pay. The block is built after the grant, so it shows the record as the collecting left it.
Value payPrize(Request& request, int64_t coins) {
    if (coins == 0) return request.refuse("this prize is not due");
    return request.grant(Value::map({{"coins", coins}})).set("atw", blockOf(request));
}

Value collectGoods(Request& request) {
    const Value& data = request.data;
    const int raise = ActivityFeature::openAnyTime(request, {kFinalSet}).isOn() ? kFinalSetPercent : 0;
    return payPrize(request,
                    seasonOf(request).collectGoods(data["shop_idx"].asInt(), data["product_idx"].asInt(), raise));
}

Value collectShop(Request& request) {
    return payPrize(request, seasonOf(request).collectShop(request.data["shop_idx"].asInt()));
}

Value collectSeason(Request& request) { return payPrize(request, seasonOf(request).collectSeason()); }

/// Opens the bags of the kinds `first` to `last`. The points stand in `delta_exp` only.
Value openBags(Value& record, Random& random, int first, int last) {
    // Kinds without bags add nothing to `bags`, so an empty list tells both callers that there was
    // nothing to open. `gains` is handed from kind to kind and collects the points of them all.
    Value bags = Value::list();
    Value gains = Value::list();
    for (int kind = first; kind <= last; ++kind)
        if (const int64_t count = Season(record).openBags(kind, random, gains); count > 0)
            bags.push(Value::map({{"bag_type", kind}, {"bag_count", count}}));
    return Value::map({{"bags_list", bags}, {"delta_exp", gains}, {"atw_bag_list", record["atw_bag_list"]}});
}

Value openOneKind(Request& request) {
    const int64_t kind = request.data["type"].asInt();
    if (kind < 1 || kind > kBagKinds) return request.refuse("no such bag");
    Value result = openBags(request.record("atw"), request.server.random(), kind, kind);
    // A copy, since the list that it comes from is erased below. When no bag was opened the list
    // is empty, and so is this value.
    const Value bag = result["bags_list"][0];
    if (!bag) return request.refuse("no bag to open");
    result.erase("bags_list");
    return Value::map({{"atw", result.set("bag_info", bag)}});
}

Value openAllKinds(Request& request) {
    const Value result = openBags(request.record("atw"), request.server.random(), 1, kBagKinds);
    return result["bags_list"].empty() ? request.refuse("no bag to open") : Value::map({{"atw", result}});
}

Value consumeWildBag(Request& request) {
    if (!seasonOf(request).spendWildBag(request.data["wild_list"], request.server.now()))
        return request.refuse("the wild bag does not cover this");
    return Value::map({{"atw", blockOf(request)}});
}

Value buyStoreItem(Request& request) {
    // The client counts from 1: 3 becomes place 2, the common bag for 100 points. A missing, zero
    // or negative index ends as -1, which names no item.
    const int64_t place = std::max<int64_t>(request.data["store_idx"].asInt(), 0) - 1;
    const Value item = storeItems(request)[place];
    Value& record = request.record("atw");
    const int64_t left = record["store_point"].asInt() - storePrices()[place].asInt();
    // The item is tested as well, because a place outside the lists has no price and `left` alone
    // would not stop it.
    if (!item || left < 0) return request.refuse("too few store points");
    // Written before the grant; afterwards it would overwrite any change that the grant makes to
    // the points in the same record.
    record.set("store_point", left);
    Value reward = request.grant(item);
    if (!item.has("coins")) {
        reward.erase("win");
        reward.erase("coins");
    }
    if (item.has("chips")) reward.set("chips", item["chips"]);
    return Value::map({{"store_point", left}, {"reward_info", reward}});
}

Value exchangeStorePoints(Request& request) {
    Value& record = request.record("atw");
    // The flag allows a single exchange: it is cleared below together with the points, so a
    // repeated request is refused.
    if (record["need_exchange"] != 1) return request.refuse("nothing to exchange");
    const Value reward =
        request.grant(Value::map({{"coins", atHisBets(request, record["store_point"].asInt() * kCoinsPerStorePoint)}}));
    // Comes after the grant, whose coins are worked out from the points, and before blockOf, which
    // then shows 0.
    record.set("store_point", 0).set("need_exchange", 0);
    return Value::map({{"atw", blockOf(request)}, {"reward_info", reward}});
}

void addPrizeKinds(Feature& feature) {
    feature.addPrizeKind("atw", [](Request& request, const Value& counts, Value&) { giveBags(request, counts); });
    for (int kind = 1; kind <= kBagKinds; ++kind)
        feature.addPrizeKind(kBagFields[kind - 1], [kind](Request& request, const Value& count, Value&) {
            // `kind` is captured by value, since the loop is long over when a prize is granted.
            giveBags(request, oneKindOfBags(kind, count));
        });
    feature.addPrizeKind("wild_bag", [](Request& request, const Value& points, Value&) {
        // Each entry is a bag of its own, so {5000} is one bag with 5,000 points and counts as
        // one.
        for (const Value& each : points.items()) seasonOf(request).addWildBag(each.asInt(), request.server.now());
        request.did("bags", static_cast<int64_t>(points.size()));
    });
}

// ---- Orders ----

void collectUpTo(GameServer&, Account& player, const Value& arguments) {
    // Takes the shops from 1 to the given number through filling, collecting the goods and
    // collecting the shop, in this order. The coins that Season returns are dropped, so the order
    // moves the season on without paying.
    Season season(player.edit("atw"));
    for (int shop = 1; shop <= arguments[0].asInt(); ++shop) {
        season.fill(shop, 0, 0);
        for (int goods = 1; goods <= std::ssize(player["atw"]["all_shop_goods"][shop - 1]); ++goods)
            season.collectGoods(shop, goods);
        season.collectShop(shop);
    }
}

void pushDashboard(GameServer& server, Account& player, const Value& arguments) {
    Value& record = player.edit("atw");
    Value reply = Value::map();
    // A kind outside 1 to kBagKinds opens no bag, and points of 0 or less add no wild bag. The
    // push goes out in any case, even with an empty reply.
    if (const int kind = static_cast<int>(arguments[0].asInt()); kind >= 1 && kind <= kBagKinds) {
        Value bag = Season(record).openNewBag(kind, server.random());
        const Value points = bag["delta_exp"];
        bag.erase("delta_exp");
        reply.set("atw", Value::map({{"bags_list", Value::list({bag})}, {"target_list", points}}));
    }
    if (const int64_t points = arguments[1].asInt(); points > 0) {
        Season(record).addWildBag(points, server.now());
        reply.set("atw_wild_bags", record["wild_bags"]);
    }
    server.push("collect_dashboard", reply);
}

void addOrders(Feature& feature) {
    // The changes are lambdas without captures, so they convert to a plain function pointer. The
    // order keeps a copy of it, because `change` itself is gone when the order runs.
    const auto order = [&](const char* verb, void (*change)(Season, const Value& arguments, double now)) {
        feature.addOrder(verb, [change](GameServer& server, Account& player, const Value& arguments) {
            change(Season(player.edit("atw")), arguments, server.now());
        });
    };
    // The second word may be left out and then counts as 1.
    order("season",
          [](Season season, const Value& words, double) { season.begin(words[0].asInt(), words[1].asInt(1)); });
    // The words themselves are the counts by kind: 0 0 2 0 0 adds two deluxe bags.
    order("bags", [](Season season, const Value& words, double) { season.addBags(words); });
    order("wild", [](Season season, const Value& words, double now) { season.addWildBag(words[0].asInt(), now); });
    order("fill", [](Season season, const Value& words, double) {
        season.fill(words[0].asInt(), words[1].asInt(), words[2].asInt());
    });
    feature.addOrder("collected", collectUpTo);
    feature.addOrder("dashboard", pushDashboard);
}

}
}

void loadAroundTheWorld(Commands& commands) {
    Feature feature(commands, "atw");
    feature.join({"login", "keepalive"}, world::addBlock);
    feature.addDailyConfig(world::addSeasonConfig);
    feature.join("enter_theme", world::addLowestBet);
    feature.onPaidSpin(world::countSpin);
    feature.add("atw_guide", world::guide);
    feature.add("collect_atw_product", world::collectGoods);
    feature.add("collect_atw_shop", world::collectShop);
    feature.add("collect_atw_all_shop", world::collectSeason);
    feature.add("open_atw_bag", world::openOneKind);
    feature.add("open_all_atw_bag", world::openAllKinds);
    feature.add("consume_atw_wild_bag", world::consumeWildBag);
    feature.add("collect_atw_store", world::buyStoreItem);
    feature.add("collect_atw_store_point_prize", world::exchangeStorePoints);
    addAdReward(commands, world::kBagVideoSource, world::payBagVideo);
    feature.addPush("collect_dashboard");
    world::addPrizeKinds(feature);
    world::addOrders(feature);

    ActivityFeature finalSet(commands, {world::kFinalSet});
    // The client is told the same constant that collectGoods adds while this activity is on, so
    // the raise shown and the raise paid stay equal.
    finalSet.addBlock("atw_more_coins_multi", {"login", "keepalive"},
                      [](ActivityPlay&) { return Value(world::kFinalSetPercent); });
    finalSet.owes([](ActivityPlay& play) {
        // Hands the raise over to the season and returns an empty value, so that nothing is paid
        // at this point.
        world::seasonOf(play.request).keepRaise(world::kFinalSetPercent);
        return Value();
    });
}

}
