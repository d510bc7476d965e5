/*
 * Works out what purchases give, and keeps the sellers that fill an order. The ids of offer items
 * carry offer, slot and price, so storeItem and saleOf can take them apart again. Coin amounts
 * build on one another: plainCoins scales with the usual bet, coinsFor adds the VIP tier, and
 * packCoins the pack's and the sale's percents.
 */
#include "server/Shop.h"

#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/VipTier.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace ravo::server {

namespace {

// An offer's item id reads OOOOOSSDD: offer, slot, whole dollars. The client's rule is in src/Common/Prices.cpp.
constexpr int kItemsPerSlot = 100;
constexpr int kItemsPerOffer = 10'000;
constexpr int kFirstOffer = 100;
constexpr int kLastOffer = 200'000;

bool isOfferItem(int64_t item) { return item / kItemsPerOffer >= kFirstOffer && item / kItemsPerOffer <= kLastOffer; }

}

// Offer 100 at 4.99 in slot 3 becomes 1,000,304. The bound on offers keeps the largest id,
// 2,000,009,999, within a 32-bit int; a slot or price of 100 would spill into the digits to its
// left.
int offerItem(int offer, double price, int slot) {
    const bool isValid = offer >= kFirstOffer && offer <= kLastOffer && slot >= 0 && slot < 100;
    if (!isValid || price < 0.5 || price >= 100) throw std::range_error("no such store item");
    return offer * kItemsPerOffer + slot * kItemsPerSlot + static_cast<int>(price);
}

Value offerRecord(Request& request, int offer, double price, int slot) {
    return Value::map(
        {{"item_id", offerItem(offer, price, slot)}, {"price", price}, {"vip_point", vipPointsFor(request, price)}});
}

Value storeItem(const Tables& tables, int64_t item) {
    if (!isOfferItem(item)) return tables.store()["STORE_ITEMS"][item];
    // The id holds only whole dollars, so the price is taken to end in .99: a last part of 04
    // gives 499 cents and 4.99, and 00 gives the suffix 099.
    const int64_t cents = item % kItemsPerSlot * 100 + 99;
    return Value::list({"offer", fmt::format("{:03}", cents), static_cast<double>(cents) / 100});
}

Sale saleOf(int item, double price) {
    Sale sale;
    sale.item = item;
    sale.price = price;
    if (isOfferItem(item)) {
        // 1,000,304 gives offer 100 and slot 3.
        sale.offer = item / kItemsPerOffer;
        sale.slot = item % kItemsPerOffer / kItemsPerSlot;
    }
    return sale;
}

int64_t coinsFor(Request& request, double dollars) { return atVipTier(request, plainCoins(request, dollars)); }

int usualPackPercent(double price) {
    constexpr struct {
        int dollars, percent;
    } kPacks[] = {{5, 20}, {10, 40}, {20, 60}, {50, 100}, {100, 150}};
    // The rows rise, so the last one reached wins: 4.99 rounds up to 5 and gets 20.
    int percent = 0;
    for (const auto& pack : kPacks)
        if (std::ceil(price) >= pack.dollars) percent = pack.percent;
    return percent;
}

int64_t salePercent(const Request& request, std::string_view field) {
    constexpr double kStillShown = 5;  // seconds for which an open store sells at the terms of a sale that has ended
    const int64_t percent = PlayersCalendar(request, request.paidAt).largest(field);
    if (!request.paidAt) return percent;
    return std::max(percent, PlayersCalendar(request, *request.paidAt - kStillShown).largest(field));
}

int packPercent(Request& request, double price) {
    const int64_t sale = salePercent(request, "store_bonus");
    // The percents multiply: a usual 20 with a sale of 50 makes 120 * 150 / 100 - 100 = 80, not
    // 70.
    return static_cast<int>((100 + usualPackPercent(price)) * (100 + sale) / 100) - 100;
}

int64_t packCoins(Request& request, double price) {
    return coinsFor(request, price) * (100 + packPercent(request, price)) / 100;
}

int64_t plainCoins(Request& request, double dollars) {
    constexpr double kBetsPerDollar = 300;
    // A price times 100 may fall just short of the whole cent in a double, and the test of the
    // last digit needs it exact.
    const int64_t cents = std::llround(dollars * 100);
    const int64_t paid = cents % 10 == 9 ? cents + 1 : cents;  // 4.99 buys as much as 5
    return std::llround(static_cast<double>(paid) / 100 * kBetsPerDollar * static_cast<double>(usualBet(request)));
}

int64_t earnedCoins(Request& request, double dollars) {
    // Goes by the rate for one dollar, so that a worth of 0.09 isn't rounded up as a price would
    // be. A dollar earns 30 usual bets.
    return std::llround(dollars * static_cast<double>(plainCoins(request, 1)) / 10);
}

int64_t chipsFor(double dollars) { return std::llround(dollars) * 50; }

Value addVipPoints(const Tables& tables, Account& player, int64_t gain) {
    const double points = player["vip_points"].asNumber() + static_cast<double>(gain);
    int64_t level = 0;
    for (const Value& needed : tables.store()["VIP_POINTS_THRESHOLD"].items())
        if (points >= needed.asNumber()) ++level;
    // A level once held stays, even when the points alone would give a lower one.
    level = std::max(level, player["vip_level"].asInt());
    player.set("vip_points", points);
    player.set("vip_level", level);
    return Value::map({{"vip_level", level}, {"vip_points", points}, {"vip_points_delta", gain}});
}

int64_t vipPointsFor(Request& request, double dollars) {
    return std::llround(dollars) * 10 * vipBenefits(request)["vip_points"].asInt(1);
}

// Numbers add up over several calls, 100 coins and then 50 making 150; a value that is neither
// number nor list replaces the earlier one.
void Sale::addBonus(const Value& prize) {
    for (const auto& [kind, amount] : prize.fields()) {
        if (amount.isNumber())
            bonus.set(kind, bonus[kind].asNumber() + amount.asNumber());
        else if (amount.isList())
            for (const Value& each : amount.items()) bonus.edit(kind).push(each);
        else
            bonus.set(kind, amount);
    }
}

Value Sale::stored() const {
    return Value::map({{"item", item},
                       {"price", price},
                       {"type", type},
                       {"coins", coins},
                       {"chips", chips},
                       {"fields", fields},
                       {"bonus", bonus},
                       {"picks", picks},
                       {"time", time},
                       {"runs", runs}});
}

Sale Sale::read(const Value& stored) {
    // Offer and slot aren't stored, as saleOf derives them from the item. Any other new field must
    // go into both stored() and read(), or it is lost on the way.
    Sale sale = saleOf(static_cast<int>(stored["item"].asInt()), stored["price"].asNumber());
    sale.type = stored["type"].asText();
    sale.coins = stored["coins"].asInt();
    sale.chips = stored["chips"].asInt();
    sale.fields = stored["fields"];
    sale.bonus = stored["bonus"];
    sale.picks = stored["picks"];
    sale.time = stored["time"].asNumber();
    sale.runs = stored["runs"];
    return sale;
}

void Shop::addOffer(int offer, Seller seller) {
    if (!offers.try_emplace(offer, std::move(seller)).second)
        throw std::logic_error(fmt::format("two features sell offer {}", offer));
}

Value Shop::storeInfo(Request& request) const {
    Value info;
    // The parts share one value and run in the order they were added, so a later one can replace
    // what an earlier one wrote.
    for (const auto& part : infoParts) part(request, info);
    return info;
}

}
