/*
 * Keeps the season's record as the server sent it and answers from it what is complete, collected,
 * due or running out. store() merges a reply into the record, addBags and addPoints apply gains to
 * it, and the getters work their answers out on each call. The sums per shop are the exception:
 * they are cached in _shopSums, which store() rebuilds when new goods arrive. Levels, goods
 * indexes and bag kinds start at 1 while the lists in the record start at 0, hence the many "- 1".
 */
#include "src/Systems/AroundTheWorld/SeasonModel.h"

#include "src/Common/ServerClock.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/SeasonLook.h"

#include <numeric>

namespace ravo {

namespace {

// Only these fields pass from a reply into the record. A getter for a further field of the reply
// needs its name here.
constexpr const char* kRecordFields[] = {"season_collected",
                                         "curr_shop_index",
                                         "shop_collected",
                                         "all_shop_goods",
                                         "atw_prizes",
                                         "bag_progress",
                                         "bag_spin_time",
                                         "bag_min_point_list",
                                         "wild_bags",
                                         "store_point",
                                         "end_ts",
                                         "need_exchange",
                                         "coins",
                                         "atw_round",
                                         "atw_bag_list",
                                         "atw_mini_bet_idx",
                                         "atw_bet_value"};
constexpr size_t kLongestRecordList = 100;

struct BagNames {
    const char *plain, *upper, *stem;
};
constexpr BagNames kBagNames[kAtwBagKinds] = {{"Common Bag", "COMMON BAG", "common"},
                                              {"Rare Bag", "RARE BAG", "rare"},
                                              {"Deluxe Bag", "DELUXE BAG", "deluxe"},
                                              {"Epic Bag", "EPIC BAG", "epic"},
                                              {"Premium Bag", "PREMIUM BAG", "premium"}};

bool isBagKind(int kind) { return kind >= 1 && kind <= kAtwBagKinds; }

// Forces points into 0 to 10^12. Even 10,000 goods at the upper limit add up to 10^16, so the
// sums, and the factors 4 and 5 in isNearlyFull, stay well inside int64_t.
int64_t pointsIn(const Value& field, int64_t fallback = 0) {
    constexpr int64_t kMost = 1'000'000'000'000;
    return std::clamp<int64_t>(field.asInt(fallback), 0, kMost);
}

bool isPointTriple(const Value& triple) { return triple[0].isNumber() && triple[1].isNumber() && triple[2].isNumber(); }

// Counts in whole seconds of the server's clock. A time that is not a number gives -1, which
// callers testing for "> 0" treat as run out.
double secondsUntil(const Value& time) {
    return time.isNumber() ? time.asNumber() - std::floor(getServerTime() / 1000) : -1;
}

// True from 80 percent up to just below full, compared in whole numbers to avoid rounding. With a
// target of 100, 79 fails (395 < 400), 80 passes (400 >= 400) and 100 fails because nothing is
// left to do.
bool isNearlyFull(AtwProgress sums) { return sums.current < sums.target && sums.current * 5 >= sums.target * 4; }

}

// A target of 0 reads as full, which also avoids the division by zero.
float AtwProgress::percent() const { return target > 0 ? static_cast<float>(100.0 * capped().current / target) : 100; }

// A reply may carry only some of the fields; those it lacks keep their stored value.
void SeasonModel::store(const Value& block) {
    for (const char* field : kRecordFields)
        if (block.has(field)) _record.set(field, withShortLists(block[field], kLongestRecordList));
    if (block.has("all_shop_goods")) sumProgress();
    // The guide step only rises here, so a reply with an older step cannot set the tutorial back.
    _guide = std::max(_guide, smallNumber(block["guide"]));
}

// Accepts whole numbers from 1 to 999; 2.5 fails because it differs from its floor.
bool SeasonModel::isSeasonNumber(const Value& season) {
    const double number = season.asNumber();
    return season.isNumber() && number >= 1 && number <= 999 && number == std::floor(number);
}

void SeasonModel::setCurrentSeason(int season) {
    // Steps belong to one season. Since store() only raises _guide, a new season must be set
    // before its block is stored, or the step just read would be cleared here.
    if (season != _season) _guide = 0;
    _season = season;
}

// Adds by position, kind 1 first. The new list has an entry for each kind, even where the old list
// or the gain was shorter.
void SeasonModel::addBags(const Value& counts) {
    const AtwBagCounts held = getATWBagNum();
    Value sums = Value::list();
    for (int i = 0; i < kAtwBagKinds; ++i) sums.push(held[i] + smallNumber(counts[i]));
    _record.set("atw_bag_list", sums);
}

// A result brings points in two places, the delta_exp of each bag and the target_list. Both hold
// triples of level, goods index and points, and both count.
void SeasonModel::addPoints(const Value& result) {
    for (const Value& bag : result["bags_list"].items()) addPointTriples(bag["delta_exp"]);
    addPointTriples(result["target_list"]);
}

void SeasonModel::addPointTriples(const Value& triples) {
    for (const Value& triple : triples.items()) {
        const int level = smallNumber(triple[0]);
        const int index = smallNumber(triple[1]);
        // A malformed triple, or one for goods the record does not hold, is skipped before
        // anything is written.
        if (!isPointTriple(triple) || !getCommodityData(level, index).isMap()) continue;
        const AtwProgress before = getCommodityProgress(level, index);
        Value& goods = _record.edit("all_shop_goods").edit(level - 1).edit(index - 1);
        // The target is written back as it was read, so goods that lacked one now hold the
        // fallback of 1.
        goods.set("current", before.current + pointsIn(triple[2])).set("target", before.target);
    }
}

// Here a missing target counts as 0, unlike in getCommodityProgress, so goods without data add
// nothing to their shop's sum.
void SeasonModel::sumProgress() {
    _shopSums.clear();
    for (const Value& shop : getAllCommodityData().items()) {
        AtwProgress sums{0, 0};
        for (const Value& goods : shop.items()) {
            sums.current += pointsIn(goods["current"]);
            sums.target += pointsIn(goods["target"]);
        }
        _shopSums.push_back(sums);
    }
}

// ---- The season and its shops ----

int SeasonModel::getCurretRound() const { return smallNumber(_record["atw_round"], 1, 1); }
// Rests on the goods being complete, not on prizes being collected. With no shops at all the list
// is empty and the answer is true.
bool SeasonModel::isSeasonComplete() const { return getUnfinishedShops().empty(); }
double SeasonModel::getComingTime() const { return secondsUntil(_record["countdown"]); }
double SeasonModel::getAtwSeasonEndTime() const { return secondsUntil(_record["end_ts"]); }
int SeasonModel::getCurrentLevel() const { return smallNumber(_record["curr_shop_index"], 1, 1); }

int SeasonModel::getCurrentLevelProgress() const {
    int collected = 0;
    for (const Value& shop : _record["shop_collected"].items()) collected += shop == 1;
    return collected;
}

// Counts the shops whose goods are all complete; whether a shop's own prize has been collected
// plays no part. getCurrentLevelProgress counts the collected ones.
int SeasonModel::getCollectedShopsCount() const {
    return getLevelCount() - static_cast<int>(getUnfinishedShops().size());
}

std::vector<int> SeasonModel::getUnfinishedShops() const {
    std::vector<int> shops;
    for (int level = 1; level <= getLevelCount(); ++level)
        if (!isLevelComplete(level)) shops.push_back(level);
    return shops;
}

bool SeasonModel::isLevelComplete(int level) const {
    const AtwProgress goods = getLevelProgress(level);
    return goods.current == goods.target;
}

// Counts goods that are complete, collected or not. getLevelProgressNew also asks for the prize to
// be collected: of 4 goods with 3 complete and 1 of those collected, this gives 3 of 4 and the
// other 1 of 4.
AtwProgress SeasonModel::getLevelProgress(int level) const {
    AtwProgress goods{0, getLevelCommodityCount(level)};
    for (int index = 1; index <= goods.target; ++index) goods.current += isCommodityComplete(level, index);
    return goods;
}

AtwProgress SeasonModel::getLevelProgressNew(int level) const {
    AtwProgress goods{0, getLevelCommodityCount(level)};
    for (int index = 1; index <= goods.target; ++index)
        goods.current += isCommodityComplete(level, index) && isCommodityCollected(level, index);
    return goods;
}

// ---- Goods ----

std::vector<AtwGoodsId> SeasonModel::allGoods() const {
    std::vector<AtwGoodsId> all;
    for (int level = 1; level <= getLevelCount(); ++level)
        for (int index = 1; index <= getLevelCommodityCount(level); ++index) all.push_back({level, index});
    return all;
}

AtwProgress SeasonModel::getCommodityProgress(int level, int index) const {
    const Value& goods = getCommodityData(level, index);
    // The fallback of 1 makes goods without data read 0 of 1. With 0 they would be 0 of 0, which
    // isCommodityComplete takes as complete.
    return {pointsIn(goods["current"]), pointsIn(goods["target"], 1)};
}

bool SeasonModel::isCommodityComplete(int level, int index) const {
    const AtwProgress progress = getCommodityProgress(level, index);
    return progress.current >= progress.target;
}

bool SeasonModel::isCommodityPrizeDue(int level, int index) const {
    return isCommodityComplete(level, index) && !isCommodityCollected(level, index);
}

// Works back to the points that the goods of the i-th target had before the result, so it must run
// after addPoints. With 65 now, 5 from the target and 10 from a bag, it returns 50. i starts at 1,
// and an entry that is absent gives nullopt.
std::optional<int64_t> SeasonModel::getPreCommodityCur(const Value& result, int i) const {
    const Value& entry = result["target_list"][i - 1];
    if (!entry) return std::nullopt;
    int64_t added = pointsIn(entry[2]);
    // The bags may have given points to the same goods, and addPoints has added those as well.
    for (const Value& bag : result["bags_list"].items())
        for (const Value& triple : bag["delta_exp"].items())
            if (isPointTriple(triple) && triple[0] == entry[0] && triple[1] == entry[1]) added += pointsIn(triple[2]);
    return getCommodityProgress(smallNumber(entry[0]), smallNumber(entry[1])).current - added;
}

// ---- Prizes ----

double SeasonModel::getCommodityRewardData(int level, int index) const {
    return amount(_record["atw_prizes"]["product_prize"][level - 1][index - 1]);
}

double SeasonModel::getLevelRewardData(int level) const {
    return amount(_record["atw_prizes"]["shop_prize"][level - 1]);
}

double SeasonModel::getSeasonRewardData() const { return amount(_record["atw_prizes"]["season_prize"]); }

int SeasonModel::getDueCommodityCount() const {
    int due = 0;
    for (const auto [level, index] : allGoods()) due += isCommodityPrizeDue(level, index);
    return due;
}

// Counts goods, shops and the season together. When the last goods of the last shop become
// complete and all else is collected, the result is 3: the goods, their shop and the season.
int SeasonModel::getPrizeCollectableCount() const {
    int due = getDueCommodityCount();
    for (int level = 1; level <= getLevelCount(); ++level) due += isLevelComplete(level) && !isLevelCollected(level);
    return due + (isSeasonComplete() && !isSeasonCollected());
}

// ---- Sums ----

AtwProgress SeasonModel::getLevelProgressData(int level) const {
    return level >= 1 && level <= std::ssize(_shopSums) ? _shopSums[level - 1] : AtwProgress{};
}

AtwProgress SeasonModel::getSeasonProgressData() const {
    // Without sums the default progress is returned instead of 0 of 0, which percent() would show
    // as 100.
    if (_shopSums.empty()) return {};
    AtwProgress season{0, 0};
    for (const AtwProgress& shop : _shopSums) {
        season.current += shop.current;
        season.target += shop.target;
    }
    return season;
}

// The season comes before any shop and is marked by level 0. Among the shops the search runs from
// the last to the first, so the highest level that is nearly full wins.
std::optional<SeasonModel::LobbyTip> SeasonModel::shouldShowLobbyTip() const {
    if (isNearlyFull(getSeasonProgressData())) return LobbyTip{getSeasonProgressData(), 0};
    for (int level = getLevelCount(); level >= 1; --level)
        if (isNearlyFull(getLevelProgressData(level))) return LobbyTip{getLevelProgressData(level), level};
    return std::nullopt;
}

// ---- Bags ----

AtwBagCounts SeasonModel::getATWBagNum() const {
    AtwBagCounts counts{};
    for (int i = 0; i < kAtwBagKinds; ++i) counts[i] = smallNumber(_record["atw_bag_list"][i]);
    return counts;
}

int SeasonModel::getBagTotal() const {
    const AtwBagCounts counts = getATWBagNum();
    return std::accumulate(counts.begin(), counts.end(), 0);
}

double SeasonModel::getBagSpinProgress() const { return std::min(1.0, amount(_record["bag_progress"])); }
int SeasonModel::getBagSpinTimes() const { return smallNumber(_record["bag_spin_time"], 1000); }
int SeasonModel::getBagMinPoint(int kind) const { return smallNumber(_record["bag_min_point_list"][kind - 1]); }

// Returns the first bag in list order that has not run out. A bag without an end time counts as
// running, and an empty Value means there is none.
Value SeasonModel::getCurrentWildBag() const {
    for (const Value& bag : getWildBags().items())
        if (!bag.has("end_ts") || secondsUntil(bag["end_ts"]) > 0) return bag;
    return {};
}

int SeasonModel::getWildBagCount() const {
    int live = 0;
    for (const Value& bag : getWildBags().items()) live += secondsUntil(bag["end_ts"]) > 0;
    return live;
}

// Finds the smallest time that is still above 0, with -1 standing for "none yet" and, at the end,
// for "no bag runs". Bags with -5, 300 and 120 seconds left give 120.
double SeasonModel::getWildBagLeftTime() const {
    double soonest = -1;
    for (const Value& bag : getWildBags().items()) {
        const double left = secondsUntil(bag["end_ts"]);
        if (left > 0 && (soonest < 0 || left < soonest)) soonest = left;
    }
    return soonest;
}

// The short tutorial goes from step 1 straight to 5, so the step before 5 is 1 there. In all other
// cases it is one less, as 6 gives 5.
int SeasonModel::getLastGuideIndex() const {
    return seasonLook(_season).shortGuide && getGuideIndex() == 5 ? 1 : getGuideIndex() - 1;
}

std::string getBagName(int kind, bool upper) {
    if (!isBagKind(kind)) return {};
    return upper ? kBagNames[kind - 1].upper : kBagNames[kind - 1].plain;
}

// Builds a text key, not a text to show: kind 2 gives "ATW.rare_bags" for a count of 3 and
// "ATW.rare_bag" for 1 or 0. An unknown kind gives an empty string.
std::string getBagBaseName(int kind, int count) {
    if (!isBagKind(kind)) return {};
    return std::string("ATW.") + kBagNames[kind - 1].stem + (count > 1 ? "_bags" : "_bag");
}

std::string getItemNameByIndex(int kind) {
    // The wild bag has no row in kBagNames, so it is answered before the table is read.
    if (kind == kAtwWildBagKind) return "bag_wild";
    return isBagKind(kind) ? std::string("bag_") + kBagNames[kind - 1].stem : std::string();
}

}
