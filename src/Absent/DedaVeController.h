#pragma once
// The side game DedaVe.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class DedaVeController : public Absent<DedaVeController> {
public:
    virtual bool isAvailable() const { return false; }
    virtual bool isInDedaVeScene() const { return false; }
    virtual Node* getMainUI() const { return nullptr; }
    /// The collect activity that runs: {activity_name}.
    virtual Value getCurrentCollectAciivityCData() const { return {}; }
    virtual void setActivityCDataById(std::string_view /*key*/, const Value& /*record*/) {}
    virtual void setTotalPurchaseDollar(double /*dollars*/) {}
};

}
