#pragma once
// The activities that are linked to Around the World.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_ATW : public ActivityComponent, public Single<ActivityComponent_ATW> {
public:
    /// A reply to opened bags, a wild bag or the season prize: `rare_atw_list`, `promotion_atw` and their like.
    void onAtwResult(const Value& /*reply*/) {}
    bool isAtwWildBagGamePopEnabled(bool /*change*/) { return false; }
    bool isAtwBoostDayAvailable() const;
    std::optional<int> getAtwBoostDayThemeTipType(double bet) const;  ///< 0: no tip; negative: a delayed one
};

}
