// The festivals' offers and sales. docs/protocol/festivals.md.

#include "server/LowestBet.h"
#include "server/features/festival/Prizes.h"
#include "server/features/inbox/InboxGifts.h"

namespace ravo::server {

namespace festival {
namespace {

// ---- The prize hunt: stamps only show, and the coins are the prize of "collect_store" ----

constexpr int kPrizeHuntOffer = 20422;

Value huntOffers(ActivityPlay& play) {
    // The number of packs is also passed as the slot of the offer, and sellHuntPacks opens as many
    // packs as the slot of the sale says.
    const auto offer = [&](double price, int packs) {
        return coinOffer(play.request, kPrizeHuntOffer, price, packs).set("stamp_pack", packs);
    };
    return Value::map({{"sale_list", Value::map({{"1", offer(1.99, 1)}, {"10", offer(14.99, 10)}})},
                       {"count", play.state["packs"].asInt()},
                       {"pull_prize_type", "stamp"}});
}

// Opens the packs at the sale and notes the result in the fields of the sale. Stamps are not
// stored; the state keeps only how many packs were opened.
void sellHuntPacks(ActivityPlay& play, Sale& sale) {
    constexpr int kStampsInPack = 3, kStampsInAlbum = 120, kPacksForWildStamp = 5;
    Value pulls = Value::list();
    for (int pack = 0; pack < sale.slot; ++pack) {
        Value stamps = Value::list();
        for (int i = 0; i < kStampsInPack; ++i)
            stamps.push(Value::map({{"id", play.request.server.random().whole(1, kStampsInAlbum)}}));
        // The count runs on over all purchases. With 3 packs opened before, a sale of ten covers
        // packs 4 to 13, so wild stamps 1 and 2 lie in packs 5 and 10.
        const int64_t packs = count(play.state, "packs");
        if (packs % kPacksForWildStamp == 0) stamps.push(Value::map({{"wild_stamp", packs / kPacksForWildStamp}}));
        const Value genie = Value::list({Value::map({{"id", packs}})});
        pulls.push(Value::map({{"stamp_config", Value::map({{"stamp_list", stamps}, {"genie_stamp_list", genie}})}}));
    }
    sale.type = "prize_hunt";
    sale.fields.set("prize_hunt", Value::map({{"pull_prize", pulls}, {"need_collect_store", 1}}));
    // Added once for the sale and reckoned from its price, not once for each pack.
    sale.addBonus(coinPrize(packCoins(play.request, sale.price)));
}

/// A pack that was bought before this login is not opened again: it comes back only to be collected.
void dropOpenedPacks(Request& request, Value&) {
    // Only the pulls are removed. The purchase stays open with its type and the rest of its reply,
    // so its coins can still be collected.
    Value& purchases = request.record("purchases");
    for (int64_t i = 0; i < std::ssize(purchases["open"]); ++i)
        if (purchases["open"][i]["reply"]["type"] == "prize_hunt")
            purchases.edit("open").edit(i).edit("reply").erase("prize_hunt");
}

void addPrizeHunt(Commands& commands) {
    ActivityFeature hunt(commands, {"prize_hunt", "halloween_prize_hunt"});
    hunt.addBlock("prize_hunt", {"store_info"}, huntOffers);
    hunt.sell(kPrizeHuntOffer, sellHuntPacks);
    commands.join("login", dropOpenedPacks);
}

// ---- Buy three, get three free: `idx` steps are done ----

constexpr int kLadderOffer = 21082;
// Purchases and free prizes take turns, and "idx" counts both. Even values wait for the purchase
// of rung idx / 2, odd ones for the free prize of that rung, and 6 means that all is done.
constexpr double kLadderPrices[] = {1.99, 4.99, 9.99};

// Half of the coins that the price of the rung stands for. The rung is used as an index, so the
// caller has to keep it below 3.
Value ladderFreePrize(Request& request, int64_t rung) { return coinPrize(coinsFor(request, kLadderPrices[rung]) / 2); }

Value ladderStatus(ActivityPlay& play) {
    Value items = Value::list(), prizes = Value::list();
    for (int rung = 0; rung < std::ssize(kLadderPrices); ++rung) {
        items.push(coinOffer(play.request, kLadderOffer, kLadderPrices[rung], rung));
        prizes.push(ladderFreePrize(play.request, rung));
    }
    return Value::map({{"purchase_item_list", items},
                       {"free_prize", prizes},
                       {"idx", play.state["idx"].asInt()},
                       {"prize_type", "base"}});
}

/// None when no prize is due.
Value takeLadderPrize(ActivityPlay& play) {
    const int64_t done = play.state["idx"].asInt();
    // At 3 the second rung is bought and its prize is due: 3 / 2 gives rung 1. The second test
    // keeps the index inside the price list.
    if (done % 2 != 1 || done / 2 >= std::ssize(kLadderPrices)) return {};
    count(play.state, "idx");
    return ladderFreePrize(play.request, done / 2);
}

void addLadder(Commands& commands) {
    ActivityFeature ladder(commands, {"three_stage_promotion"});
    ladder.addBlock("three_buy_three_free_status", {"login", "keepalive"}, ladderStatus);
    ladder.sell(kLadderOffer, sellCoins);
    ladder.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        // Only the rung whose turn it is moves the ladder: slot 1 needs idx 2. Any other purchase
        // still sells its coins through sellCoins but makes no free prize due.
        if (sale.offer != kLadderOffer || play.state["idx"].asInt() != 2 * sale.slot) return;
        count(play.state, "idx");
        reply.set("three_buy_three_free_status", ladderStatus(play));
    });
    ladder.add("collect_three_buy_three_free_prize", [](ActivityPlay& play) {
        const Value prize = takeLadderPrize(play);
        if (!prize) return play.request.refuse("no prize is due");
        const Value granted = play.request.grant(prize);
        return Value::map({{"prize", granted}, {"three_buy_three_free_status", ladderStatus(play)}});
    });
    // Called without a loop, because one call makes idx even, and then nothing more is due until
    // the next purchase.
    ladder.owes(takeLadderPrize);
}

// ---- The combination promotion: the prizes of bought bundles wait, also beyond its end ----

constexpr int kBundleOffer = 21095;
// The place in this list is the slot of the offer, and it is compared with the number of bundles
// bought, so the order of the prices is the order of purchase.
constexpr double kBundlePrices[] = {2.99, 9.99, 19.99};
// Names the record for the login handler and is also the first skin of the feature. Both uses must
// stay the same, or the login would look for waiting prizes in another record.
constexpr const char* kBundleRecord = "new_year_combination_promotion";

Value bundlePrize(Request& request, double price) {
    return coinPrize(coinsFor(request, price) / 2).set("chips", chipsFor(price) / 5);
}

// Takes the bare state and no play, since the login handler has only the record.
Value bundleStatus(const Value& state) {
    Value disconnect = Value::list();
    for (const Value& result : state["waiting"].items()) disconnect.push(Value::map({{"prize", result["prize"]}}));
    return Value::map({{"purchase_times", state["bought"].asInt()}, {"disconnect", disconnect}});
}

Value bundleOffers(ActivityPlay& play) {
    Value bundles = Value::list();
    for (int slot = 0; const double price : kBundlePrices)
        bundles.push(
            coinOffer(play.request, kBundleOffer, price, slot++).set("prize", bundlePrize(play.request, price)));
    return bundles;
}

Value collectBundlePrizes(ActivityPlay& play) {
    Sale sum;  // adds prizes up
    for (const Value& result : play.state["waiting"].items()) sum.addBonus(result["prize"]);
    // Tested before anything is erased; with nothing put aside the command is refused.
    if (sum.bonus.empty()) return play.request.refuse("no prize waits");
    // Must come after the sum and before bundleStatus, which would otherwise list the prizes as
    // still waiting.
    play.state.erase("waiting");
    return Value::map(
        {{"prize", play.request.grant(sum.bonus)}, {"black_friday_promotion_info", bundleStatus(play.state)}});
}

void addCombination(Commands& commands) {
    ActivityFeature bundles(commands, {kBundleRecord, "black_five_combination_promotion"});
    bundles.showsResults();
    bundles.addBlock("black_friday_promotion_info", {"login", "keepalive"},
                     [](ActivityPlay& play) { return bundleStatus(play.state); });
    bundles.addBlock("black_friday_promotion", {"store_info"}, bundleOffers);
    bundles.sell(kBundleOffer, sellCoins);
    bundles.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        // Bundles count in order: with one bought, only slot 1, at 9.99, moves on. Buying the
        // first again brings its coins but no further prize.
        if (sale.offer != kBundleOffer || play.state["bought"].asInt() != sale.slot) return;
        count(play.state, "bought");
        // Put aside and not granted with the purchase; collectBundlePrizes adds up what waits and
        // pays it in one go.
        WaitingResult(play.state).put(bundlePrize(play.request, sale.price));
        reply.set("black_friday_promotion_info", bundleStatus(play.state));
    });
    bundles.addAnyTime("collect_black_friday_promotion", collectBundlePrizes);
    // The block above depends on the promotion; this handler reads the record itself, so prizes
    // that still wait are shown after its end as well.
    commands.join("login", [](Request& request, Value& reply) {
        const Value& state = request.record(kBundleRecord);
        if (!state["waiting"].empty()) reply.set("black_friday_promotion_info", bundleStatus(state));
    });
}

// ---- One plus one, and one plus two: {bought, collected: how many} ----

struct FreeDeal {
    std::vector<std::string> skins;
    int id;
    const char *block, *command;
    double price;
    // Counts the coin prizes only. The chips at place 0 come on top, so 1 means two prizes and 2
    // means three, and loops over the places run up to and including this number.
    int freePrizes;
};

// The handlers keep references to these entries, so the array must live as long as the commands
// do.
const FreeDeal kFreeDeals[] = {
    {{"c_21084", "one_plus_one_free_v2"}, 21084, "one_plus_one_deal", "collect_one_plus_one_deal_prize", 4.99, 1},
    {{"c_21085"}, 21085, "labor_day", "collect_labor_day_prize", 9.99, 2},
};

Value freeDealPrize(Request& request, const FreeDeal& deal, int64_t place) {
    return place == 0 ? chipPrize(chipsFor(deal.price) / 5) : coinPrize(packCoins(request, deal.price));
}

Value freeDealStatus(ActivityPlay& play, const FreeDeal& deal) {
    Value flags = Value::list(), prizes = Value::list();
    for (int place = 0; place <= deal.freePrizes; ++place) {
        // Prizes are taken strictly in order, so one number is enough: with 1 collected of three,
        // the flags are 1, 0, 0.
        flags.push(flag(place < play.state["collected"].asInt()));
        prizes.push(freeDealPrize(play.request, deal, place));
    }
    return Value::map({{"activity_id", deal.id},
                       {"purchase_flag", flag(play.state.has("bought"))},
                       {"collect_list", flags},
                       {"prize_list", prizes},
                       {"prize_type", "base"}});
}

/// None when he has bought nothing, or has them all.
Value takeFreeDealPrize(ActivityPlay& play, const FreeDeal& deal) {
    const int64_t place = play.state["collected"].asInt();
    // A place equal to freePrizes is still valid. For the deal with 2, places 0, 1 and 2 are given
    // out, and at 3 there is nothing left.
    if (!play.state.has("bought") || place > deal.freePrizes) return {};
    count(play.state, "collected");
    return freeDealPrize(play.request, deal, place);
}

void addFreeDeal(Commands& commands, const FreeDeal& deal) {
    ActivityFeature feature(commands, deal.skins);
    feature.addBlock(deal.block, {"login", "keepalive"},
                     [&deal](ActivityPlay& play) { return freeDealStatus(play, deal); });
    // The same block name carries two things: the state of the deal at login and keepalive, the
    // offer itself in the store.
    feature.addBlock(deal.block, {"store_info"},
                     [&deal](ActivityPlay& play) { return coinOffer(play.request, deal.id, deal.price); });
    feature.sell(deal.id, sellCoins);
    feature.onPurchase([&deal](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.offer != deal.id) return;
        // A mark and not a count. Buying again sells the coins once more but does not reset
        // "collected", so the free prizes come once in a run.
        play.state.set("bought", true);
        reply.set(deal.block, freeDealStatus(play, deal));
    });
    feature.add(deal.command, [&deal](ActivityPlay& play) {
        const Value prize = takeFreeDealPrize(play, deal);
        if (!prize) return prize;  // another deal may owe one
        return play.request.grant(prize).set(deal.block, freeDealStatus(play, deal));
    });
    feature.owes([&deal](ActivityPlay& play) {
        Sale sum;
        while (const Value prize = takeFreeDealPrize(play, deal)) sum.addBonus(prize);
        return sum.bonus;
    });
}

// ---- The coin rush. Its record outlasts the run: {price, coins: of purchases that were not picked for yet,
// credit: picked, inbox: put aside} ----

constexpr const char* kCoinRushRecord = "coin_rush";

/// What is multiplied. Records from before the coins were kept have only the price.
int64_t rushingCoins(Request& request, const Value& rush) {
    // The sum stored in "coins" wins; the price is the fallback for a record without it.
    return rush["coins"].asInt(coinsFor(request, rush["price"].asNumber()));
}

Value pickCoinRush(ActivityPlay& play) {
    Request& request = play.request;
    // An empty answer and not a refusal, as the request names another activity.
    if (request.data["activity"] != "2020_bonus") return {};
    Value& rush = request.record(kCoinRushRecord);
    if (!rush.has("price")) return request.refuse("there is nothing to pick");
    constexpr int kMostTimes = 10;  // as the lobby card promises
    // The factor is drawn here, on the server: 1,000 coins and a 7 give 7,000.
    const int64_t coins = rushingCoins(request, rush) * request.server.random().whole(1, kMostTimes);
    // Both go once the coins are worked out, so a purchase is multiplied only once; "price" is
    // also the mark that a pick is open.
    for (const char* waiting : {"price", "coins"}) rush.erase(waiting);
    // The reply holds the whole credit, with earlier picks that have not been collected yet.
    if (!request.data.has("send_inbox")) return Value::map({{"total_credit", count(rush, "credit", coins)}});
    count(rush, "inbox", coins);
    return Value::map();
}

Value collectCoinRush(Request& request) {
    Value& rush = request.record(kCoinRushRecord);
    // One command pays out either sum; the other one stays where it is.
    const char* field = request.data["is_inbox"] == 1 ? "inbox" : "credit";
    const int64_t coins = rush[field].asInt();
    if (coins <= 0) return request.refuse("no bonus waits");
    // Erased before the grant, so asking again finds nothing and is refused.
    rush.erase(field);
    return Value::map({{"prize", request.grant(coinPrize(coins))}});
}

void joinCoinRushLogin(Request& request, Value& reply) {
    const Value& rush = request.record(kCoinRushRecord);
    // A sum that is already picked comes before a pick that is still open; the open one shows once
    // the credit is collected. What lies in the inbox is told in either case.
    if (rush.has("credit"))
        reply.set("bonus_2020", Value::map({{"total_credit", rush["credit"]}}));
    else if (rush.has("price"))
        reply.set("bonus_2020", Value::map({{"price", rush["price"]}}));
    if (rush.has("inbox")) reply.set("coin_rush_inbox", Value::map({{"total_credit", rush["inbox"]}}));
}

void addCoinRushGift(Commands& commands) {
    // An empty map means that the gift is there but has nothing to tell yet, an empty value that
    // there is no gift. Opening only shows the sum; collectCoinRush pays it.
    const auto shown = [](Request& request) {
        return request.record(kCoinRushRecord).has("inbox") ? Value::map() : Value();
    };
    const auto open = [](Request& request) {
        return Value::map(
            {{"coin_rush_inbox", Value::map({{"total_credit", request.record(kCoinRushRecord)["inbox"]}})}});
    };
    inbox::addGift(commands, {"coin_rush_inbox", inbox::GiftType::CoinRush, shown, open});
}

void addCoinRush(Commands& commands) {
    ActivityFeature feature(commands, {"2020_bonus"});
    feature.showsResults();
    // The offer is not checked, so whatever purchase reaches this handler feeds the rush. Several
    // before a pick add up and are multiplied together.
    feature.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        Value& rush = play.request.record(kCoinRushRecord);
        const int64_t bought = sale.coins > 0 ? sale.coins : coinsFor(play.request, sale.price);
        // Has to come before the price is raised. If the record has no coins yet, rushingCoins
        // works them out from the price, and with the new price included this purchase would count
        // twice.
        rush.set("coins", rushingCoins(play.request, rush) + bought);
        rush.set("price", rush["price"].asNumber() + sale.price);
        reply.set("bonus_2020", Value::map({{"price", rush["price"]}}));
    });
    feature.addAnyTime("pick_or_send_inbox", pickCoinRush);
    commands.add("collect_bonus_2020", collectCoinRush);
    commands.join("login", joinCoinRushLogin);
    addCoinRushGift(commands);
}

// ---- Sales in the coin store ----

void addMarkDown(Commands& commands) {
    constexpr int64_t kUpTo = 60;
    ActivityFeature markDown(commands, {"independence_sale"});
    // The plus turns the constant into a plain value, so the lambda can use it without capturing
    // it.
    markDown.addBlock("Activity21025_up_to", {"login", "keepalive"}, [](ActivityPlay&) { return Value(+kUpTo); });
    markDown.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        if (sale.type != "store") return;
        // Draws 1 to 6 and multiplies by ten, so the ratio is a full ten from 10 to 60. At 30, a
        // pack of 20,000 coins brings 6,000 more.
        const int64_t ratio = 10 * play.request.server.random().whole(1, kUpTo / 10);
        Value bonus = coinPrize(sale.coins * ratio / 100);
        sale.addBonus(bonus);
        // The ratio is set after the bonus has been added to the sale, as it belongs to the reply
        // and is no prize.
        reply.set("discount_coupon_result", bonus.set("ratio", ratio));
    });
}

// Indexed by the number of coupons already used: 30 percent more on the first coin pack, 50 on the
// second, 100 on the third.
constexpr int kCouponRatios[] = {30, 50, 100};

void addFestivalCoupons(Commands& commands) {
    ActivityFeature coupons(commands, {"labor_day_coupon"});
    coupons.onPurchase([](ActivityPlay& play, Sale& sale, Value&) {
        const int64_t used = play.state["used"].asInt();
        // Other purchases use up no coupon, and after the third the index would leave the list.
        if (!sale.isCoinPack() || used >= std::ssize(kCouponRatios)) return;
        sale.addBonus(coinPrize(sale.coins * kCouponRatios[used] / 100));
        count(play.state, "used");
    });
    coupons.addBlock("festival_coupon21020", {"login", "keepalive", "collect_store"}, [](ActivityPlay& play) {
        // Counted from 1 for the client. It becomes 4 when all three are used, which points at
        // none of the ratios.
        return Value::map({{"index", play.state["used"].asInt() + 1},
                           {"ratio1", kCouponRatios[0]},
                           {"ratio2", kCouponRatios[1]},
                           {"ratio3", kCouponRatios[2]}});
    });
}

constexpr int kSalePlaces = 3;
constexpr int64_t kSalePickCoins = 50'000;

Value salePickStatus(ActivityPlay& play) {
    Value flags = Value::list();
    for (int type = 1; type <= kSalePlaces; ++type) flags.push(flag(play.state["picked"].has(type)));
    // The same reckoning as in the collect command, so the sum shown is the sum paid.
    return Value::map({{"pick_collect_list", flags}, {"pick_coins", atHisBets(play.request, kSalePickCoins)}});
}

void addSalePicks(Commands& commands) {
    ActivityFeature picks(commands, {"birthday_sale"});
    picks.addBlock("21059_status", {"login", "keepalive"}, salePickStatus);
    picks.add("collect_sale_pick_coins", [](ActivityPlay& play) {
        const int64_t type = play.request.data["type"].asInt();
        // The type comes from the client and becomes a key of the record, so it is held to 1 to 3.
        // Each place pays once.
        if (type < 1 || type > kSalePlaces || play.state["picked"].has(type))
            return play.request.refuse("that pick is not due");
        // Marked before the status is built, so the reply already shows this pick as collected.
        play.state.edit("picked").set(std::to_string(type), true);
        return Value::map({{"prize", play.request.grant(coinPrize(atHisBets(play.request, kSalePickCoins)))},
                           {"21059_status", salePickStatus(play)}});
    });
}

void addDeals(Commands& commands) {
    addPrizeHunt(commands);
    addLadder(commands);
    addCombination(commands);
    for (const FreeDeal& deal : kFreeDeals) addFreeDeal(commands, deal);
    addCoinRush(commands);
    addMarkDown(commands);
    addFestivalCoupons(commands);
    addSalePicks(commands);
    // Sells nothing: it only passes on the style that the run sets, or 1 if it sets none.
    ActivityFeature(commands, {"lobby_style"})
        .addBlock("offer_purchase_ui_id", {"login", "keepalive"},
                  [](ActivityPlay& play) { return Value(play.run.fields["style"].asInt(1)); });
}

}
}

void loadFestivalDeals(Commands& commands) { festival::addDeals(commands); }

}
