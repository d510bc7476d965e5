/*
 * Works out whether the player is close enough to a goal, and whether enough time has passed, for
 * a wild-bag offer to appear by itself. leftInShop measures one shop, and
 * getAtwWildBagGameShowType weighs the shops and the season from it. WildOfferGate holds no times
 * itself but reads and writes them in the settings, so gates with the same stem share them.
 */
#include "src/Systems/ActComps/ACommon/WildBagGates.h"

#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/libMM.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

#include <cmath>

namespace ravo {

namespace {

// The shift by 18000 seconds moves the start of the day to 05:00 UTC. Rounding down matters for
// times before the shift: 0 gives day -1, where a plain cast would give day 0.
int64_t wildOfferDay(int64_t seconds) { return static_cast<int64_t>(std::floor((seconds - 18000) / 86400.0)); }

// Adds up the goods that are not complete. With one at 300 of 1000 and one at 500 of 500, 700
// points are left and only the first one's reward counts. The shop's own reward is added only
// while something is left to earn it with.
WildBagShowType leftInShop(const SeasonModel& season, int shop) {
    WildBagShowType left{.type = 2, .shop = shop};
    for (int goods = 1; goods <= season.getLevelCommodityCount(shop); ++goods) {
        const AtwProgress progress = season.getCommodityProgress(shop, goods);
        if (progress.current >= progress.target) continue;
        left.points += progress.target - progress.current;
        left.reward += season.getCommodityRewardData(shop, goods);
    }
    if (left.points > 0) left.reward += season.getLevelRewardData(shop);
    return left;
}

}

WildBagShowType getAtwWildBagGameShowType(const SeasonModel& season) {
    constexpr int64_t kCloseToSeason = 20000, kCloseToShop = 10000;
    WildBagShowType all{.reward = season.getSeasonRewardData()};
    for (int shop = 1; shop <= season.getLevelCount(); ++shop) {
        const WildBagShowType left = leftInShop(season, shop);
        all.points += left.points;
        all.reward += left.reward;
    }
    // The season wins over a single shop. A finished season also returns here, with 0 points,
    // which callers read as nothing to show.
    if (all.points <= kCloseToSeason) return all;
    // The highest shop that is close enough wins, and shop 1 is not considered. If shops 1 to 3
    // lack 12000, 4000 and 9000 points, the season's 25000 is too far and shop 3 is returned.
    for (int shop = season.getLevelCount(); shop >= 2; --shop)
        if (const WildBagShowType left = leftInShop(season, shop); left.points > 0 && left.points <= kCloseToShop)
            return left;
    all.points = 0;
    return all;
}

bool WildOfferGate::isPopEnabled(bool change, int64_t now) const {
    const int64_t last = libMM::getIntegerForKey(_stem + "_last_pop");
    // After a pop at 10:00 UTC the answer at 10:30 is no. From 11:00 it is yes only if he has
    // bought on that day; otherwise the offer waits until the next 05:00.
    if (wildOfferDay(last) == wildOfferDay(now) && (now - last < 3600 || !isBoughtToday(now))) return false;
    if (change) libMM::setIntegerForKey(_stem + "_last_pop", now);
    return true;
}

bool WildOfferGate::isBoughtToday(int64_t now) const { return wildOfferDay(getPurchaseTs()) == wildOfferDay(now); }

int64_t WildOfferGate::getPurchaseTs() const { return libMM::getIntegerForKey(_stem + "_last_purchase"); }

void WildOfferGate::savePurchaseTs(int64_t now) const { libMM::setIntegerForKey(_stem + "_last_purchase", now); }

bool isAnyBuildingNearlyDone() {
    constexpr int kBuildings = 9;
    const BuildYourDreamController& dream = BuildYourDreamController::getInstance();
    for (int building = 1; building <= kBuildings; ++building) {
        const int reached = dream.getBydItemLevel(building);
        if (reached >= dream.getBydMaxLevel()) continue;
        // Compares the experience over all levels, not just the current one. Buildings 1 to 3 may
        // lack at most 100000, 4 to 6 need 80 percent and 7 to 9 need 90. With levels of 100, 200
        // and 300, two reached and 200 gained in the third, the player has 500 of 600: enough for
        // building 5, too little for building 8.
        double gained = dream.getItemCurrentExp(building), total = 0;
        for (int level = 1; level <= dream.getBydMaxLevel(); ++level) {
            total += dream.getItemTargetExp(building, level);
            if (level <= reached) gained += dream.getItemTargetExp(building, level);
        }
        if (building <= 3 ? total - gained <= 100000 : gained >= total * (building <= 6 ? 0.8 : 0.9)) return true;
    }
    return false;
}

}
