#pragma once
// What the server's features sell, and who hears of a purchase. They enter it through Feature; the commands are in
// server/features/Purchases.cpp.
//
// A purchase has two steps. "new_pay" verifies the receipt, asks the item's seller what it gives, and sets that aside.
// "collect_store" books it and tells the listeners.

#include "engine/base/Value.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace ravo::server {

class Account;
struct Request;
class Tables;

/// The id of a store item that needs no row in STORE_ITEMS. `offer` is the activity's id, or another number from 100 to
/// 200,000 that only this offer uses; `price` one of 0.99, 1.99 ... 99.99; `slot` (0 to 99) tells its items apart.
int offerItem(int offer, double price, int slot = 0);
/// The same as the client is told of it: {item_id, price, vip_point}.
Value offerRecord(Request& request, int offer, double price, int slot = 0);
/// The item's row, [kind, product suffix, price]; none when there is no such item.
Value storeItem(const Tables& tables, int64_t item);

/// What so much money buys him at the plain rate, which follows his VIP tier: for what comes on top of a purchase, and
/// for packs that say how much more than this they give.
int64_t coinsFor(Request& request, double dollars);
/// The same at the lowest tier: for gifts that nobody pays for, and for limits.
int64_t plainCoins(Request& request, double dollars);
/// What a purchase of that price gives at once: as much as the store's coin pack beside it, also while that is on sale.
int64_t packCoins(Request& request, double price);
/// The sale on the packs or the money bank: "store_bonus", "emerald_bonus", "bank_bonus". An order also counts one that
/// had just ended at his tap.
int64_t salePercent(const Request& request, std::string_view field);
/// How much more than the plain rate that pack gives, in percent: with the sale, and without any.
int packPercent(Request& request, double price);
int usualPackPercent(double price);
/// What play pays in prizes that are worth so much: a tenth, or nobody's coins would matter after an hour of spins.
int64_t earnedCoins(Request& request, double dollars);
int64_t chipsFor(double dollars);
int64_t vipPointsFor(Request& request, double dollars);  ///< they follow his tier too
/// Books them, and returns {vip_level, vip_points, vip_points_delta} with the new totals.
Value addVipPoints(const Tables& tables, Account& player, int64_t gain);

/// One paid order.
struct Sale {
    int item = 0;
    double price = 0;
    int offer = 0;  ///< 0: the item has a row in STORE_ITEMS
    int slot = 0;

    /// Picks the client's result dialog. A sale that its seller leaves without a type gives coins for the price.
    std::string type;
    int64_t coins = 0;  ///< shown and credited by the result dialog, like `chips`
    int64_t chips = 0;
    Value fields;     ///< further fields of the "new_pay" reply
    Value bonus;      ///< a prize of any kinds; it is the prize of the "collect_store" reply
    Value picks;      ///< the extras that the buyer has chosen, if the offer lets him: "pick_list" of his order
    double time = 0;  ///< when the player chose to buy it
    Value runs;       ///< those activities' runs that count for it, by the record's name

    /// Coupons for coin packs are only for these. Offers and funds may have the same type, but a seller of their own.
    bool isCoinPack() const { return type == "store" && offer == 0; }
    void addBonus(const Value& prize);                                      ///< sums amounts, joins lists
    int64_t boughtCoins() const { return coins + bonus["coins"].asInt(); }  ///< some offers give theirs as a prize
    Value stored() const;
    static Sale read(const Value& stored);
};

struct Shop {
    /// Runs once, when the receipt is verified. The player has paid: it must not refuse. request.data is what he sent
    /// with the receipt; what is needed of it later, the seller keeps.
    using Seller = std::function<void(Request& request, Sale& sale)>;
    using Listener = std::function<void(Request& request, Sale& sale, Value& reply)>;

    void addOffer(int offer, Seller seller);
    Value storeInfo(Request& request) const;  ///< none when no feature has a part in it

    std::map<int, Seller> offers;
    std::map<std::string, Seller> kinds;  ///< of the rows of STORE_ITEMS
    std::vector<Listener> listeners;
    std::vector<std::function<void(Request& request, Value& info)>> infoParts;
    std::map<std::string, std::function<Value(Request& request)>> chipSpends;
};

Sale saleOf(int item, double price);

}
