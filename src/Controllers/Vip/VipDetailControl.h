#pragma once
// VIP tiers and the rise to a new one.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

class VipDetailControl : public Single<VipDetailControl> {
public:
    virtual ~VipDetailControl() = default;
    virtual void reset() {}

    virtual void setVipNewValue(const Value& /*reply*/) {}
    /// Applies the VIP points and levels, and calls `done` when their dialogs are over.
    virtual void playVipLevelUp(const Value& levels, Once<> done = {}, bool sign = false);
};

}
