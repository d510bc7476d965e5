#pragma once
// What Around the World asks of the activities that are linked to it. Their component answers.

#include "engine/base/Value.h"
#include "src/Common/Hook.h"

namespace ravo {

class AtwActivities : public Hook<AtwActivities> {
public:
    virtual void onAtwResult(const Value& /*reply*/) const {}   ///< to opened bags, a wild bag or the season prize
    virtual bool isWildBagGameDue() const { return false; }     ///< tells so once
    virtual double getAtwFinalSetRatio() const { return 0; }    ///< percent on top of a goods' prize
    virtual Value getBankDiscountStatus() const { return {}; }  ///< {max_count, collect_count}
};

inline const AtwActivities& atwActivities() { return AtwActivities::current(); }

}
