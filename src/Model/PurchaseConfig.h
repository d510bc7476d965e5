#pragma once
// What the store knows of each type of purchase.

#include "engine/App.h"
#include "src/Common/Prices.h"

namespace ravo {

class PurchaseConfig : public Single<PurchaseConfig> {
public:
    virtual ~PurchaseConfig() = default;

    /// Lists of types: {boosterType, missionPassType, normalType}.
    virtual Value buyType() const { return storeTables()["buyType"]; }
};

}
