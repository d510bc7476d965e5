#pragma once
// The seasonal challenge's cooking game.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class CookingZorlexController : public Absent<CookingZorlexController> {
public:
    virtual void setWildBasketCount(int /*count*/) {}
    virtual void updateCookingRebates(const Value& /*rebates*/) {}
    virtual void updateEvent(std::string_view /*name*/, const Value& /*data*/ = {}) {}
};

}
