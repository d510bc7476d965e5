#pragma once
// The badges that are earned in each slot.

#include "engine/App.h"

namespace ravo {

class BadgeController : public Single<BadgeController> {
public:
    virtual ~BadgeController() = default;
    virtual void reset() {}
};

}
