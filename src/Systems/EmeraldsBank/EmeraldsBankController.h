#pragma once
// The bank in which emeralds gather until the player buys it.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class EmeraldsBankController : public Single<EmeraldsBankController> {
public:
    virtual ~EmeraldsBankController() = default;
    virtual void reset() {}

    virtual Value getBankData() const { return {}; }  ///< {emeralds, price}
    virtual void buyBank() {}
    virtual void openBank(const Value& /*purchase*/) {}  ///< the player has taken what he bought
};

}
