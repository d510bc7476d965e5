#pragma once
// The vault's page of badges. The badges put their own in the place of this one, which stays locked.

#include "engine/scene/Node.h"
#include "src/Common/Hook.h"

#include <functional>

namespace ravo {

class VaultBadges : public Hook<VaultBadges> {
public:
    virtual bool isAvailable() const { return false; }  ///< the player has reached their level
    virtual int getUnlockLevel() const { return 1; }
    virtual void fetch(std::function<void()> /*onDone*/) const {}  ///< what is missing of their package
    virtual Own<Node> makePage(bool /*isPortrait*/) const { return nullptr; }
};

}
