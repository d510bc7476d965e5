/*
 * Keeps one player's season in his record: bags of points fill goods, full goods complete shops,
 * and collecting the shops leads to the season's prize and the next round. Bag points are spread
 * by scatter, while booster extras and wild bags name their goods; these paths meet in addPoints,
 * which raises `current`, and need tells how much of a target is still open. The object itself
 * holds just a reference to the record and the bet, so changes are visible to whoever reads that
 * record next. Prizes are computed afresh from round and bet at each collect.
 */
#include "server/features/atw/Season.h"

#include "server/GameServer.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace ravo::server::world {

namespace {

constexpr int kFirstSeason = 15;
constexpr int kGoodsPerShop[] = {3, 4, 4, 5, 5, 5, 6, 6, 6, 7};
constexpr int kShops = std::size(kGoodsPerShop);
// Each entry has to divide evenly by kPortionsPerBag, since spillBag divides in whole numbers and
// would drop a remainder: a bag of 150 gives three portions of 50.
constexpr int64_t kPointsPerBag[kBagKinds] = {60, 150, 300, 600, 1200};
// The odds must add up to 100. countSpin subtracts them in turn from a draw of 0 to 99, and with a
// smaller sum it would run off the end of the table.
constexpr int kBagOdds[kBagKinds] = {50, 27, 14, 7, 2};  // percent
constexpr int kPortionsPerBag = 3;
constexpr int kGoodsInReach = 12;  // a bag feeds the first unfinished goods
constexpr int kGuideStepWithBags = 5;
constexpr int64_t kCoinsPerPoint = 20;     // for bets of the tables
constexpr int64_t kLeastPaidPoints = 500;  // the first goods take fewer, but pay two bets
constexpr double kDay = 86400;

// The first goods of shop 1 take 100 points, the last of shop 10 take 1000 + 50 * 6 = 1300.
int64_t targetOf(int shop, int goods) { return 100 * shop + 50 * (goods - 1); }

Value noBags() { return Value::list({0, 0, 0, 0, 0}); }

}

Season::Season(Value& record, int64_t usualBet) : _record(record), _usualBet(usualBet) {
    // The record is held by reference and has to outlive this object.
    if (!record.has("season")) begin(kFirstSeason, 1);
}

// Replaces the goods and the collected marks, which also drops any raise kept on the goods. Bags,
// wild bags, the spin count and the guide are left alone and so carry over into the new round.
void Season::begin(int season, int round) {
    Value shops = Value::list();
    Value collected = Value::list();
    for (int shop = 1; shop <= kShops; ++shop) {
        Value goods = Value::list();
        for (int index = 1; index <= kGoodsPerShop[shop - 1]; ++index)
            goods.push(Value::map({{"current", 0}, {"target", targetOf(shop, index)}, {"collected", 0}}));
        shops.push(goods);
        collected.push(0);
    }
    _record.set("season", season).set("atw_round", round).set("all_shop_goods", shops).set("shop_collected", collected);
    if (!_record.has("atw_bag_list")) _record.set("atw_bag_list", noBags());
}

Value Season::block(double now) const {
    // The current shop is the first whose prize has not been collected, even if a later one is
    // complete already. It stays at the last shop when all are collected.
    int currentShop = 1;
    while (currentShop < kShops && _record["shop_collected"][currentShop - 1] == 1) ++currentShop;
    Value leastPoints = Value::list();
    for (const int64_t points : kPointsPerBag) leastPoints.push(points);

    Value block = Value::map();
    for (const char* field : {"season", "atw_round", "all_shop_goods", "shop_collected", "atw_bag_list"})
        block.set(field, _record[field]);
    for (const char* field : {"guide", "store_point", "need_exchange"}) block.set(field, _record[field].asInt());
    block.set("season_collected", 0).set("curr_shop_index", currentShop).set("atw_prizes", prizes());
    block.set("bag_progress", bagProgress()).set("bag_spin_time", kSpinsPerBag).set("bag_min_point_list", leastPoints);
    return block.set("wild_bags", liveWildBags(now));
}

// ---- Bags ----

int Season::countSpin(Random& random) {
    // The count runs from 0 to 9 and wraps on the tenth spin, which is the one that earns a bag.
    const int64_t spins = (_record["spins"].asInt() + 1) % kSpinsPerBag;
    _record.set("spins", spins);
    if (spins > 0) return 0;
    int kind = 0;
    // A draw of 80 loses 50 and then 27; the 3 that remain are below 14, so the index stops at 2
    // and the bag is of kind 3.
    for (int64_t draw = random.whole(0, 99); draw >= kBagOdds[kind]; ++kind) draw -= kBagOdds[kind];
    return kind + 1;
}

bool Season::opensSpinBags() const { return _record["season"].asInt() <= 7; }

double Season::bagProgress() const { return _record["spins"].asNumber() / kSpinsPerBag; }

void Season::addBags(const Value& counts) {
    Value& bags = _record.edit("atw_bag_list");
    for (int i = 0; i < kBagKinds; ++i) bags.set(i, bags[i].asInt() + counts[i].asInt());
}

int64_t Season::openBags(int kind, Random& random, Value& gains) {
    // Spilling a bag changes goods but never the bag list, so the count read here still holds when
    // the rest is written back. The round is checked before each bag; if one fills the round
    // halfway, what it has left over is lost.
    const int64_t held = _record["atw_bag_list"][kind - 1].asInt();
    int64_t opened = 0;
    for (; opened < held && !isRoundFull(); ++opened) spillBag(kind, random, gains);
    _record.edit("atw_bag_list").set(kind - 1, held - opened);
    return opened;
}

Value Season::openNewBag(int kind, Random& random) {
    Value gains = Value::list();
    spillBag(kind, random, gains);
    // No gains means that the round was full before the bag was opened. The whole bag then goes to
    // the last goods, for example [10, 7, 150] for kind 2; need stops at 0, so the surplus does
    // not reopen them.
    if (gains.empty()) {
        const int last = kGoodsPerShop[kShops - 1];
        addPoints(kShops, last, kPointsPerBag[kind - 1]);
        gains.push(Value::list({kShops, last, kPointsPerBag[kind - 1]}));
    }
    return Value::map({{"bag_type", kind}, {"bag_count", 1}, {"delta_exp", gains}});
}

void Season::spillBag(int kind, Random& random, Value& gains) {
    for (int portion = 0; portion < kPortionsPerBag; ++portion)
        scatter(kPointsPerBag[kind - 1] / kPortionsPerBag, random, gains);
}

Value Season::boosterExtras() const {
    constexpr size_t kMostExtras = 5;
    constexpr int64_t kExtraPoints = 200;
    Value extras = Value::map();
    // Takes the first five unfinished goods in shop order. In a fresh round these offer 100, 150,
    // 200, 200 and 200 points: the first three by their targets, the others by the limit.
    for (int shop = 1; shop <= kShops; ++shop) {
        for (int goods = 1; goods <= kGoodsPerShop[shop - 1] && extras.size() < kMostExtras; ++goods) {
            const int64_t points = std::min(kExtraPoints, need(shop, goods));
            if (points > 0) extras.set(std::to_string(extras.size() + 1), Value::list({shop, goods, points}));
        }
    }
    // The type is added last because the numbered keys are derived from the size.
    return extras.empty() ? Value() : extras.set("type", "atw");
}

Value Season::grantBoosterExtra(Random& random) {
    const Value extras = boosterExtras();
    if (!extras) return {};
    // One entry is the type, so the numbered keys end at size - 1. The points never exceed the
    // need, so the goods can't overflow.
    const Value& extra = extras[std::to_string(random.whole(1, static_cast<int64_t>(extras.size()) - 1))];
    addPoints(extra[0].asInt(), extra[1].asInt(), extra[2].asInt());
    return extra;
}

/// What the chosen goods cannot take goes to another.
void Season::scatter(int64_t points, Random& random, Value& gains) {
    while (points > 0) {
        // The list is built anew on each pass, as the goods served last may be full now. Only the
        // first twelve unfinished goods are in the draw, so early shops fill before later ones.
        std::vector<std::pair<int, int>> open;
        for (int shop = 1; shop <= kShops; ++shop)
            for (int goods = 1; goods <= kGoodsPerShop[shop - 1]; ++goods)
                if (need(shop, goods) > 0 && open.size() < kGoodsInReach) open.emplace_back(shop, goods);
        if (open.empty()) return;
        const auto [shop, goods] = open[random.whole(0, std::ssize(open) - 1)];
        // With 100 points and a need of 30, these goods take 30 and the other 70 go into another
        // draw. Open goods need at least 1, so the loop comes to an end.
        const int64_t given = std::min(points, need(shop, goods));
        addPoints(shop, goods, given);
        points -= given;

        // Gains hold one row for each pair of shop and goods, across all portions and bags; a pair
        // that is not there yet gets the next free row.
        int64_t row = 0;
        while (gains.has(row) && (gains[row][0] != shop || gains[row][1] != goods)) ++row;
        gains.set(row, Value::list({shop, goods, gains[row][2].asInt() + given}));
    }
}

Value Season::advanceGuide(int step) {
    const int64_t before = _record["guide"].asInt();
    // The guide never goes back, so the bags are granted once, on the call that reaches or jumps
    // past step 5. Repeating step 5 finds `before` at 5 and grants none.
    _record.set("guide", std::max<int64_t>(before, step));
    if (before >= kGuideStepWithBags || step < kGuideStepWithBags) return noBags();
    const Value granted = Value::list({1, 1, 0, 0, 0});
    addBags(granted);
    return granted;
}

// ---- Wild bags ----

void Season::addWildBag(int64_t points, double now) {
    // New bags go to the end and those that have ended are dropped here, so the first live bag is
    // the one added earliest.
    _record.set("wild_bags",
                liveWildBags(now).push(Value::map({{"points", points}, {"end_ts", std::floor(now) + kDay}})));
}

Value Season::liveWildBags(double now) const {
    Value live = Value::list();
    for (const Value& bag : _record["wild_bags"].items())
        if (bag["end_ts"].asNumber() > now) live.push(bag);
    return live;
}

bool Season::spendWildBag(const Value& rows, double now) {
    // Works on a filtered copy and spends its first bag alone; the record gets the list back only
    // when the rows are accepted.
    Value bags = liveWildBags(now);
    if (bags.empty() || !rows.isList() || rows.empty()) return false;
    int64_t left = bags[0]["points"].asInt();
    for (const Value& row : rows.items()) {
        const int64_t points = row["exp"].asInt();
        // For unknown goods need gives -1, so any positive number of points is refused there too.
        if (points <= 0 || points > left || points > need(row["lv"].asInt(), row["idx"].asInt())) return false;
        addPoints(row["lv"].asInt(), row["idx"].asInt(), points);
        left -= points;
    }
    if (left > 0 && !isRoundFull()) return false;  // they were placed from a smaller bag, which has just ended
    if (left > 0)
        bags.edit(int64_t{0}).set("points", left);  // for the next round
    else
        bags.erase(int64_t{0});
    _record.set("wild_bags", bags);
    return true;
}

// ---- Goods and prizes ----

/// -1 for goods that do not exist.
int64_t Season::need(int64_t shop, int64_t goods) const {
    // The shop has to be checked before it is used as an index into kGoodsPerShop.
    if (shop < 1 || shop > kShops || goods < 1 || goods > kGoodsPerShop[shop - 1]) return -1;
    const Value& record = _record["all_shop_goods"][shop - 1][goods - 1];
    // `current` can exceed the target after openNewBag, hence the floor at 0.
    return std::max<int64_t>(0, record["target"].asInt() - record["current"].asInt());
}

void Season::addPoints(int64_t shop, int64_t goods, int64_t points) {
    Value& record = _record.edit("all_shop_goods").edit(shop - 1).edit(goods - 1);
    record.set("current", record["current"].asInt() + points);
}

// Sets the points outright, so it can also lower them. With 30 missing, the second goods of shop 1
// stand at 120 of 150; a `missing` of the target or more empties them. Collected marks stay as
// they are.
void Season::fill(int onlyShop, int onlyGoods, int64_t missing) {
    for (int shop = 1; shop <= kShops; ++shop) {
        for (int goods = 1; goods <= kGoodsPerShop[shop - 1]; ++goods) {
            if ((onlyShop != 0 && shop != onlyShop) || (onlyGoods != 0 && goods != onlyGoods)) continue;
            const int64_t target = targetOf(shop, goods);
            _record.edit("all_shop_goods")
                .edit(shop - 1)
                .edit(goods - 1)
                .set("current", target - std::clamp<int64_t>(missing, 0, target));
        }
    }
}

bool Season::isShopComplete(int64_t shop) const {
    // Callers such as collectShop rely on this refusal before they index with the shop.
    if (shop < 1 || shop > kShops) return false;
    for (int goods = 1; goods <= kGoodsPerShop[shop - 1]; ++goods)
        if (need(shop, goods) > 0) return false;
    return true;
}

bool Season::isRoundFull() const {
    for (int shop = 1; shop <= kShops; ++shop)
        if (!isShopComplete(shop)) return false;
    return true;
}

/// Goods pay what their points are worth, a shop twice that of all its goods, the season twice what its shops pay. Each
/// round pays a tenth more, up to half as much again.
Value Season::prizes() const {
    // Round 1 pays 100 percent, round 3 pays 120, round 6 and later pay 150.
    const int64_t percent = 100 + 10 * std::clamp<int64_t>(_record["atw_round"].asInt() - 1, 0, 5);
    const auto worth = [&](int64_t points) {
        return points * kCoinsPerPoint * _usualBet / kBetOfTables * percent / 100;
    };
    Value goodsPrizes = Value::list();
    Value shopPrizes = Value::list();
    int64_t seasonPrize = 0;
    for (int shop = 1; shop <= kShops; ++shop) {
        Value row = Value::list();
        int64_t shopPrize = 0;
        for (int goods = 1; goods <= kGoodsPerShop[shop - 1]; ++goods) {
            const int64_t points = targetOf(shop, goods);
            // The minimum applies to the goods' own prize only. In round 1 at the bet of the
            // tables the first goods pay for 500 points, 10000 coins, but add just 2 * 2000 to the
            // shop's prize, which comes to 18000 for shop 1.
            row.push(worth(std::max(points, kLeastPaidPoints)));
            shopPrize += 2 * worth(points);
        }
        goodsPrizes.push(row);
        shopPrizes.push(shopPrize);
        seasonPrize += 2 * shopPrize;
    }
    return Value::map({{"product_prize", goodsPrizes}, {"shop_prize", shopPrizes}, {"season_prize", seasonPrize}});
}

int64_t Season::collectGoods(int64_t shop, int64_t goods, int64_t raise) {
    // Both unfinished goods and unknown ones (-1) end here, which keeps the indexes below in
    // range.
    if (need(shop, goods) != 0) return 0;
    Value& record = _record.edit("all_shop_goods").edit(shop - 1).edit(goods - 1);
    if (record["collected"] == 1) return 0;
    record.set("collected", 1);
    const int64_t coins = prizes()["product_prize"][shop - 1][goods - 1].asInt();
    // The larger raise counts, not their sum: 10000 coins with 25 given and 10 kept become 12500.
    return coins + coins * std::max(raise, record["raise"].asInt()) / 100;
}

void Season::keepRaise(int64_t raise) {
    for (int shop = 1; shop <= kShops; ++shop) {
        for (int goods = 1; goods <= kGoodsPerShop[shop - 1]; ++goods) {
            Value& record = _record.edit("all_shop_goods").edit(shop - 1).edit(goods - 1);
            // Goods that fill up later don't get this raise, and a new call overwrites the one
            // kept before.
            if (need(shop, goods) == 0 && record["collected"] != 1) record.set("raise", raise);
        }
    }
}

int64_t Season::collectShop(int64_t shop) {
    if (!isShopComplete(shop) || _record["shop_collected"][shop - 1] == 1) return 0;
    _record.edit("shop_collected").set(shop - 1, 1);
    return prizes()["shop_prize"][shop - 1].asInt();
}

int64_t Season::collectSeason() {
    for (const Value& collected : _record["shop_collected"].items())
        if (collected != 1) return 0;
    // The prize must be read before begin, which raises the round and with it the percent. begin
    // also clears the shops' marks, so a second call pays nothing.
    const int64_t coins = prizes()["season_prize"].asInt();
    begin(static_cast<int>(_record["season"].asInt()), static_cast<int>(_record["atw_round"].asInt()) + 1);
    return coins;
}

}
