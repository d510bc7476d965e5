#pragma once
// The client's copy of the server's `atw` block, and what follows from it. Shops ("levels") and their goods
// ("commodities") count from 1. Complete means full of points; collected means that the prize was taken.

#include "engine/base/Value.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

inline constexpr int kAtwBagKinds = 5;  ///< common, rare, deluxe, epic, premium, counted from 1
inline constexpr int kAtwWildBagKind = 6;
using AtwBagCounts = std::array<int, kAtwBagKinds>;

struct AtwGoodsId {
    int level = 0, index = 0;
    bool operator==(const AtwGoodsId&) const = default;
};

struct AtwProgress {
    int64_t current = 0, target = 1;
    AtwProgress capped() const { return {current < target ? current : target, target}; }
    float percent() const;  ///< 0 to 100; a target of 0 is full
};

class SeasonModel {
public:
    /// Stores the fields that the block holds; the others keep their values. The season has its own setter.
    void store(const Value& block);
    static bool isSeasonNumber(const Value& season);  ///< a whole number from 1 to 999: it becomes part of paths
    void setCurrentSeason(int season);
    void setCountdown(const Value& countdown) { _record.set("countdown", countdown); }
    void addBags(const Value& counts);
    void addPoints(const Value& result);  ///< of `bags_list[].delta_exp` and `target_list`; the sums stay as they are

    // The season.
    int getCurrentSeason() const { return _season; }
    int getCurretRound() const;
    bool isAtwPlus() const { return getCurretRound() > 1; }
    bool isSeasonComplete() const;
    bool isSeasonCollected() const { return _record["season_collected"] == 1; }
    double getComingTime() const;  ///< seconds until the countdown ends; -1 without one
    int64_t getAtwSeasonEndTs() const { return _record["end_ts"].asInt(); }
    double getAtwSeasonEndTime() const;  ///< seconds until `end_ts`; -1 without one

    // Shops.
    int getLevelCount() const { return static_cast<int>(getAllCommodityData().size()); }
    int getCurrentLevel() const;
    int getCurrentLevelProgress() const;  ///< shops whose prize was taken
    int getCollectedShopsCount() const;   ///< complete shops, collected or not
    std::vector<int> getUnfinishedShops() const;
    bool isLevelComplete(int level) const;
    bool isLevelCollected(int level) const { return _record["shop_collected"][level - 1] == 1; }
    bool isLevelLock(int level) const { return level != 1 && !isLevelCollected(level - 1); }
    AtwProgress getLevelProgress(int level) const;     ///< complete goods, of all
    AtwProgress getLevelProgressNew(int level) const;  ///< complete and collected goods, of all

    // Goods.
    const Value& getAllCommodityData() const { return _record["all_shop_goods"]; }
    const Value& getCommodityData(int level, int index) const { return getAllCommodityData()[level - 1][index - 1]; }
    int getLevelCommodityCount(int level) const { return static_cast<int>(getAllCommodityData()[level - 1].size()); }
    std::vector<AtwGoodsId> allGoods() const;  ///< shop by shop
    AtwProgress getCommodityProgress(int level, int index) const;
    bool isCommodityComplete(int level, int index) const;
    bool isCommodityCollected(int level, int index) const { return getCommodityData(level, index)["collected"] == 1; }
    bool isCommodityPrizeDue(int level, int index) const;  ///< complete and not collected
    /// The points of the goods of the i-th triple of `target_list`, from 1, before the result was added.
    std::optional<int64_t> getPreCommodityCur(const Value& result, int i) const;

    // Prizes, in coins.
    double getCommodityRewardData(int level, int index) const;
    double getLevelRewardData(int level) const;
    double getSeasonRewardData() const;
    int getDueCommodityCount() const;
    int getPrizeCollectableCount() const;
    bool SeasonPrizeCollectable() const { return isSeasonComplete() && getDueCommodityCount() > 0; }

    // Sums of points, as of the last goods table that was stored.
    AtwProgress getLevelProgressData(int level) const;
    AtwProgress getSeasonProgressData() const;
    struct LobbyTip {
        AtwProgress progress;
        int level;  ///< 0: the whole season
    };
    std::optional<LobbyTip> shouldShowLobbyTip() const;

    // Bags.
    AtwBagCounts getATWBagNum() const;
    int getBagTotal() const;
    double getBagSpinProgress() const;
    int getBagSpinTimes() const;
    int getBagMinPoint(int kind) const;
    int getAtwMinBetIndex() const { return static_cast<int>(_record["atw_mini_bet_idx"].asInt()); }
    double getAtwMinBetValue() const { return _record["atw_bet_value"].asNumber(); }

    // Wild bags: {points, end_ts}.
    const Value& getWildBags() const { return _record["wild_bags"]; }
    const Value& getWildBagInfo(int i) const { return getWildBags()[i - 1]; }
    Value getCurrentWildBag() const;    ///< the first that has not expired: the next to be spent
    int getWildBagCount() const;        ///< those that have not expired
    double getWildBagLeftTime() const;  ///< of the one that expires next; -1 without one

    // The tutorial. Within a season it never goes back.
    int getGuideIndex() const { return _guide + 1; }  ///< the step to show
    static constexpr int getMaxGuideIndex() { return 7; }
    bool isGuideEnd() const { return getGuideIndex() > getMaxGuideIndex(); }
    int getLastGuideIndex() const;

    // Store points.
    int64_t getAtwStorePoint() const { return _record["store_point"].asInt(); }
    bool isNeedExchange() const { return _record["need_exchange"] == 1; }
    double getExchangeCoins() const { return _record["coins"].asNumber(); }

private:
    void addPointTriples(const Value& triples);
    void sumProgress();

    int _season = 10;
    int _guide = 0;
    Value _record = Value::map();
    std::vector<AtwProgress> _shopSums;
};

// The names of a bag kind; empty for an unknown one.
std::string getBagName(int kind, bool upper = false);  ///< "Rare Bag"
std::string getBagBaseName(int kind, int count);       ///< the language key, "ATW.rare_bags"
std::string getItemNameByIndex(int kind);              ///< the reward kind, "bag_rare"; 6 is "bag_wild"

}
