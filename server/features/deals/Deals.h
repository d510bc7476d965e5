#pragma once
// What the store's deals share. docs/protocol/store-deals.md.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"

#include <span>

namespace ravo::server::deals {

using Skins = std::vector<std::string>;

Value prizeWorth(Request& request, double dollars, int64_t chips = 0);  ///< of an offer; see coinsFor

/// Free and paid steps that are taken in turn. A purchase pays its coins and unlocks the step, which is then collected
/// like a free one.
class Chain {
public:
    struct Step {
        double price = 0;  ///< 0: free
        double worth = 0;  ///< of its prize, in dollars
        int chips = 0;
        int points = 0;  ///< stars or tokens
        bool hasChest = false;
    };
    Chain(ActivityPlay& play, std::span<const Step> steps, int offer) : _play(play), _steps(steps), _offer(offer) {}

    int size() const { return static_cast<int>(_steps.size()); }
    int position() const;  ///< the next step, from 0; size() at the end
    const Step& step(int place) const { return _steps[static_cast<size_t>(place)]; }
    Value prize(int place) const { return prizeWorth(_play.request, step(place).worth, step(place).chips); }
    Value product(int place) const;  ///< {item_id, price, coins, step}; none for a free step

    bool isBought() const { return _play.state.has("bought"); }
    bool isDue() const { return position() < size() && (step(position()).price == 0 || isBought()); }
    bool isUnlocked() const { return position() > 0 && isDue(); }  ///< by a purchase, for this step or an earlier one
    void sell(Sale& sale);
    int advance();  ///< returns the step that it has left

private:
    ActivityPlay& _play;
    std::span<const Step> _steps;
    int _offer;
};

}
