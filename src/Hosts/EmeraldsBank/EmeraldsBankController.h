#pragma once
// The bank in which emeralds gather until the player buys it. Its record is part of the store's.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class EmeraldsBankController : public Single<EmeraldsBankController> {
public:
    virtual ~EmeraldsBankController() = default;
    virtual void reset() {}

    /// {state, purchase_data}, as EmeraldsBankDialog takes them. The dialog that sold the bank, if still open, goes on.
    void showEmeraldsBankDialog(const Value& opening = Value::map());

    virtual Value getBankData() const;  ///< {emeralds, price}, the price as it is shown; none without a bank
    virtual void buyBank();
    virtual void openBank(const Value& purchase);  ///< the player has taken what he bought
};

}
