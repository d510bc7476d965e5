/*
 * Gives the mowing game's calls a harmless default: the setters ignore their arguments, and the
 * wheel node comes back null, so a caller must test it.
 */
#pragma once
// The seasonal challenge's mowing game.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Systems/Absent/Absent.h"

namespace ravo {

class MowController : public Absent<MowController> {
public:
    virtual void setNeedDiffStorePoint(bool /*on*/) {}
    virtual void updateToken(const Value& /*token*/) {}
    virtual void setBoosters(const Value& /*boosters*/) {}
    virtual Own<Node> getBZoneWheelNode() { return nullptr; }
};

}
