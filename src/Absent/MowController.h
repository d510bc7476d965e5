#pragma once
// The seasonal challenge's mowing game.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

namespace ravo {

class MowController : public Absent<MowController> {
public:
    virtual void setNeedDiffStorePoint(bool /*on*/) {}
    virtual void updateToken(const Value& /*token*/) {}
    virtual void setBoosters(const Value& /*boosters*/) {}
    virtual bool canPlayWheelNode() const { return false; }
    virtual bool isFinishWheelNode() const { return false; }
    virtual Own<Node> getBZoneWheelNode() { return nullptr; }  ///< for its card in the challenge zone
};

}
