#pragma once
// The rebates, a short event of the cooking game (activity 16019).

#include "engine/base/Value.h"

namespace ravo {

class CookingRebates {
public:
    void takeFrom(const Value& reply);  ///< its `cooking_rebates`, when it has them
    const Value& getC16019() const { return _record; }
    void sendCollectCookingRebates(int index);  ///< 1 to 5; 0 collects all
    void onCollectCookingRebates(const Value& reply);

private:
    Value _record;
};

}
