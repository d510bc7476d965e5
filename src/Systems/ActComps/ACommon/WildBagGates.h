#pragma once
// When the wild-bag offers may be put before the player unasked.

#include <cstdint>
#include <string>

namespace ravo {

class SeasonModel;

/// What the player still lacks in Around the World.
struct WildBagShowType {
    int type = 1;  ///< 1: the season; 2: one shop
    double reward = 0;
    int64_t points = 0;  ///< 0: nothing is close enough
    int shop = 0;
};
WildBagShowType getAtwWildBagGameShowType(const SeasonModel& season);

/// An offer pops once a day, and after a purchase on that day once an hour. A day begins at 05:00 UTC.
class WildOfferGate {
public:
    explicit WildOfferGate(std::string stem) : _stem(std::move(stem)) {}
    bool isPopEnabled(bool change, int64_t now) const;  ///< `change`: a yes counts as a pop
    bool isBoughtToday(int64_t now) const;
    int64_t getPurchaseTs() const;
    void savePurchaseTs(int64_t now) const;

private:
    std::string _stem;  // of its two keys in the settings
};

bool isAnyBuildingNearlyDone();

}
