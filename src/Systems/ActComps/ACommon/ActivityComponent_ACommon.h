#pragma once
// The offers that every collection season shares, and the stall of each scheduled offer.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_ACommon : public ActivityComponent, public Single<ActivityComponent_ACommon> {
public:
    std::string getPromotionStallByActivityID(int activityId) const;  ///< "all", "piggy"; "" without one
    Value getBankDiscountStatus() const { return Value::map(); }  ///< {max_count, collect_count}; none is kept yet
    Value getAtwWildBagGameData() const;
    void onPlayAtwWildBagGame(const Value& data);
};

}
