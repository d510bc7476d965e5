// The store's own goods: coin and chip packs, the deal, the two banks, and free coins for who has run out.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/VipTier.h"
#include "server/features/catalogue/CouponBook.h"
#include "server/features/comeback/Returning.h"

#include <algorithm>
#include <cmath>

namespace ravo::server {

namespace {

// Lists the store's goods with their worth for this player, and works out the same goods again
// when one is sold. The list and the sale share their helpers, so a change to a helper alters both
// what is shown and what is given. The records "store" and "chips_spent" hold the day of the last
// deal, the banks bought, what both banks have saved and when free coins are next due. Paid spins
// fill the money bank, and a sale empties the bank that it sells.
struct StorePack {
    int item;
    int percent;  ///< more than the plain rate
};
constexpr int kCoinPacks[] = {17, 15, 11, 7, 5, 1};
constexpr StorePack kChipPacks[] = {{201, 0}, {202, 10}, {203, 20}, {204, 30}, {205, 50}, {206, 80}};
constexpr StorePack kStoreDeal = {51, 200};
constexpr int kStoreDealType = 5;
constexpr int kMoneyBankItems[] = {74, 75, 76, 77, 307};  // each bank that is bought makes way for a larger one
constexpr int kMostSaved = 3;                             // times the plain rate, on top of what a new bank holds
constexpr StorePack kEmeraldBank = {210, 10};             // a new one holds as much as the pack of its price
constexpr double kFreeCoinsWorth = 0.2;                   // dollars
constexpr double kFreeCoinsPause = 4 * 3600;

double itemPrice(Request& request, int item) { return storeItem(request.server.tables(), item)[2].asNumber(); }

Value itemRecord(Request& request, int item) {
    const double price = itemPrice(request, item);
    return Value::map({{"item_id", item}, {"price", price}, {"vip_point", vipPointsFor(request, price)}});
}

// Whole numbers only, the fraction is dropped: 15 with 10 percent more is 1650 / 100 = 16.
int64_t withPercent(int64_t amount, int percent) { return amount * (100 + percent) / 100; }

Value coinPack(Request& request, int item) {
    const double price = itemPrice(request, item);
    return itemRecord(request, item)
        .set("coins", packCoins(request, price))
        .set("percent", packPercent(request, price));
}

int emeraldSale(const Request& request) { return static_cast<int>(salePercent(request, "emerald_bonus")); }

// The sale multiplies the pack's own bonus instead of being added to it: 50 percent with a sale of
// 20 gives 150 * 120 / 100 = 180, so 80 percent rather than 70.
StorePack onSale(StorePack pack, int percent) {
    return {pack.item, static_cast<int>(withPercent(100 + pack.percent, percent)) - 100};
}

// Takes the percent as given, so a caller who wants the sale counted must pass the pack through
// onSale first. The emerald bank does not, and so its base stays out of the sale.
Value chipPack(Request& request, StorePack pack) {
    const int64_t plain = chipsFor(itemPrice(request, pack.item));
    return itemRecord(request, pack.item).set("chips", withPercent(plain, pack.percent)).set("percent", pack.percent);
}

// An item that is not in the list counts as a pack at the plain rate.
StorePack chipPackOf(int item) {
    const auto found = std::ranges::find(kChipPacks, item, &StorePack::item);
    return found == std::end(kChipPacks) ? StorePack{item, 0} : *found;
}

/// What the deal adds at the end of a season of Around the World.
Value seasonEndPrize(Request& request, const PlayersCalendar& calendar) {
    // The empty value means no prize; storeDeal then leaves its field out.
    const bool isAdded = request.server.isOn("atw") && calendar.isOn("atw_deal");
    return isAdded ? Value::map({{"bag_rare", 2}, {"bag_epic", 1}}) : Value();
}

int64_t dealCoins(Request& request) {
    return withPercent(coinsFor(request, itemPrice(request, kStoreDeal.item)), kStoreDeal.percent);
}

/// Once a day, until midnight.
Value storeDeal(Request& request) {
    const int64_t today = request.server.today();
    // `deal_day` is the midnight that began the day of the purchase. The empty answer makes
    // addStoreGoods leave out the promotion and its place in the out-of-coins list.
    if (request.record("store")["deal_day"].asInt() == today) return {};
    Value deal = itemRecord(request, kStoreDeal.item);
    deal.set("coins", dealCoins(request)).set("percent", kStoreDeal.percent);
    // Marks the deal for a player with no counted purchase; addStoreGoods looks at this field as
    // well.
    if (!request.record("purchases").has("count")) deal.set("offer", 1);
    if (const Value prize = seasonEndPrize(request, PlayersCalendar(request)))
        deal.set("atw_season_end_prize", Value::list({prize}));
    // What the goods would cost at the plain rate, ending in .99 again: a price of 4.99 is rounded
    // to 5, three times that is 15, less a cent is 14.99.
    const double worth = withPercent(std::llround(deal["price"].asNumber()), kStoreDeal.percent) - 0.01;
    return deal.set("type", kStoreDealType).set("original_price", worth).set("end_ts", today + 86400);
}

/// A new bank holds as much as the coin pack of its price. A sale on the packs leaves it as it is: the bank has special
/// offers of its own.
Value moneyBank(Request& request) {
    const Value& record = request.record("store");
    // The number of banks bought is the index of the next; after the last item, that one is
    // offered again and again.
    const size_t size = std::min<size_t>(record["banks_bought"].asInt(), std::size(kMoneyBankItems) - 1);
    const int item = kMoneyBankItems[size];
    const double price = itemPrice(request, item);
    const int64_t plain = plainCoins(request, price), pack = withPercent(plain, usualPackPercent(price));
    const auto offer = static_cast<int>(salePercent(request, "bank_bonus"));
    // With a plain 1000 and a pack of 1200, the bank is full at 1200 + 3 * 1000 = 4200, or 4620
    // under an offer of 10 percent. The offer is applied to both sides before the smaller is
    // taken, and the VIP tier to both after it, so a full bank has `coins` equal to `max_coins`.
    // fillMoneyBank depends on that.
    const int64_t most = withPercent(pack + kMostSaved * plain, offer);
    const int64_t coins = std::min(most, withPercent(pack + record["saved"].asInt(), offer));
    return itemRecord(request, item)
        .set("coins", atVipTier(request, coins))
        .set("max_coins", atVipTier(request, most))
        .set("welcome_back_flag", endOfComebackBank(request))
        .set("percent", offer);
}

/// It saves one emerald for every two that are spent.
Value emeraldBank(Request& request) {
    const int64_t most = kMostSaved * chipsFor(itemPrice(request, kEmeraldBank.item));
    // Half is rounded down, so 7 spent emeralds save 3. The saving stops at three times the plain
    // chips of the bank's price; the count itself may run on beyond that.
    const int64_t saved = std::min(request.record("chips_spent")["since_bank"].asInt() / 2, most);
    const Value bank = chipPack(request, kEmeraldBank);
    return itemRecord(request, kEmeraldBank.item).set("emeralds", bank["chips"].asInt() + saved);
}

Value freeCoins(Request& request) {
    const double next = request.record("store")["free_coins_ts"].asNumber();
    const double coins = static_cast<double>(plainCoins(request, kFreeCoinsWorth));
    // Without a `store_bonus` among his benefits the factor is 1, so he gets the plain coins.
    const double bonus = vipBenefits(request)["store_bonus"].asNumber(1);
    return Value::map({{"coins", std::llround(coins * bonus)}, {"next_ts", next}});
}

void addStoreGoods(Request& request, Value& info) {
    const PlayersCalendar calendar(request);
    const int64_t sale = calendar.largest("store_bonus");
    if (sale > 0) info.set("activity_promotion", Value::map({{"percent", sale}}));
    // The ratio is in percent of the plain amount and includes the sale: a sale of 50 gives 150,
    // none gives 100.
    if (calendar.isOn("super_saver") || calendar.isOn("c_32002")) info.set("super_saver_ratio", 100 + sale);
    Value coins = Value::list();
    for (const int item : kCoinPacks) coins.push(coinPack(request, item));
    const int chipSale = emeraldSale(request);
    if (chipSale > 0) info.set("emerald_promotion", Value::map({{"percent", chipSale}}));
    Value chips = Value::list();
    for (const StorePack pack : kChipPacks) chips.push(chipPack(request, onSale(pack, chipSale)));
    // The chip packs are wrapped in one more list, the coin packs are not.
    info.set("coin_items", coins).set("chip_items", Value::list({chips}));
    info.set("piggy_bank", moneyBank(request)).set("emerald_bank", emeraldBank(request));
    info.set("lowest_free", freeCoins(request));

    Value outOfCoins = Value::list();
    if (const Value deal = storeDeal(request)) {
        info.set("promotion", deal);
        // The client puts an `offer` ahead of this list by itself.
        if (!deal.has("offer")) outOfCoins.push(Value::map({{"type", deal["type"]}}));
    }
    // The order is deal, bank, store; the last two are there even when the deal is gone.
    outOfCoins.push(Value::map({{"type", "piggy"}})).push(Value::map({{"type", "store"}}));
    info.set("out_of_coins", outOfCoins);
}

void sellCoins(Request& request, Sale& sale) {
    sale.type = "store";
    // The coupon's percent is applied to coins that already contain the pack's own percent, so the
    // two multiply.
    sale.coins = withPercent(packCoins(request, sale.price), CouponBook(request, sale.time).redeem(CouponGoods::Coins));
}

void sellChips(Request& request, Sale& sale) {
    sale.type = "store_chips";
    // Built the same way as in addStoreGoods, with the emerald sale as it stands when the purchase
    // is handled.
    const StorePack pack = onSale(chipPackOf(sale.item), emeraldSale(request));
    const int64_t chips = chipPack(request, pack)["chips"].asInt();
    sale.chips = withPercent(chips, CouponBook(request, sale.time).redeem(CouponGoods::Chips));
}

/// Also when the day has ended since the tap: that of today is still to be had then.
void sellDeal(Request& request, Sale& sale) {
    sale.type = "promotion";
    sale.coins = dealCoins(request);
    sale.addBonus(seasonEndPrize(request, PlayersCalendar(request, sale.time)));
    Value& record = request.record("store");
    // The division and multiplication round the sale's time down to midnight: 200000 becomes 2 *
    // 86400 = 172800. The larger day is kept, so a purchase of yesterday that is handled late does
    // not reopen a deal already bought today.
    record.set("deal_day", std::max(record["deal_day"].asInt(), static_cast<int64_t>(sale.time) / 86400 * 86400));
}

void sellMoneyBank(Request& request, Sale& sale) {
    const Value bank = moneyBank(request);
    // Only the bank that is on offer now can be sold. If one was bought in between and the next
    // item has taken its place, the sale is left untouched and the savings stay.
    if (bank["item_id"].asInt() != sale.item) return;
    sale.type = "piggy";
    sale.coins = withPercent(bank["coins"].asInt(), CouponBook(request, sale.time).redeem(CouponGoods::MoneyBank));
    Value& record = request.record("store");
    // `bank` has been worked out above, before this empties the savings; afterwards it would show
    // the next bank. The higher count is what brings that one.
    record.set("saved", 0).set("banks_bought", record["banks_bought"].asInt() + 1);
}

void sellEmeraldBank(Request& request, Sale& sale) {
    sale.type = "emerald_bank";
    // Must be read before `since_bank` goes back to 0, or the sale would bring only what a new
    // bank holds.
    const int64_t emeralds = emeraldBank(request)["emeralds"].asInt();
    sale.chips = withPercent(emeralds, CouponBook(request, sale.time).redeem(CouponGoods::EmeraldBank));
    sale.fields.set("buy_coins", sale.chips);  // of this type it counts emeralds
    request.record("chips_spent").set("since_bank", 0);
}

void fillMoneyBank(Request& request, const Spin& spin, Value& result) {
    // Half the bet is saved, rounded down, until the bank is full. The last spin may carry `saved`
    // past the limit, but moneyBank caps what is shown and sold.
    if (const Value bank = moneyBank(request); bank["coins"] != bank["max_coins"]) {
        Value& record = request.record("store");
        record.set("saved", record["saved"].asInt() + spin.bet / 2);
    }
    // Worked out anew, so that the reply contains what this spin has added.
    result.set("piggy_bank", moneyBank(request));
    if (spin.levelsGained > 0) result.set("store_info", request.server.commands().shop().storeInfo(request));
}

Value collectFreeCoins(Request& request) {
    const Value offer = freeCoins(request);
    if (request.server.now() < offer["next_ts"].asNumber()) return request.refuse("too early");
    // Set before the reply is put together, so the `store_info` in it already names the next time.
    // Whole seconds are stored, four hours from this one.
    request.record("store").set("free_coins_ts", std::floor(request.server.now()) + kFreeCoinsPause);
    return Value::map({{"prize", request.grant(Value::map({{"coins", offer["coins"]}}))},
                       {"store_info", request.server.commands().shop().storeInfo(request)}});
}

}

void loadStore(Commands& commands) {
    // This assigns the whole table, so kinds entered earlier would be lost. Each key leads to the
    // function that fills in the sale.
    commands.shop().kinds = {{"coins", sellCoins},
                             {"chips", sellChips},
                             {"deal", sellDeal},
                             {"money_bank", sellMoneyBank},
                             {"emerald_bank", sellEmeraldBank}};
    Feature store(commands, "store");
    store.addStoreInfo(addStoreGoods);
    store.onPaidSpin(fillMoneyBank);
    store.add("collect_lowest_free_coins", collectFreeCoins);
}

}
