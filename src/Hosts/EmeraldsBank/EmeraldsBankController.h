#pragma once
// The bank in which emeralds gather until the player buys it. Its record is part of the store's.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class Node;

class EmeraldsBankController : public Single<EmeraldsBankController> {
public:
    virtual ~EmeraldsBankController() = default;
    void reset() { _bought = {}; }  // the server sends it again with the login

    /// {state, purchase_data}, as EmeraldsBankDialog takes them. The dialog that sold the bank, if still open, goes on.
    void showEmeraldsBankDialog(const Value& opening = Value::map());

    virtual Value getBankData() const;  ///< {emeralds, price}, the price as it is shown; none without a bank
    virtual bool isForSale() const;     ///< not while it is paid for
    virtual void buyBank();
    /// The emeralds of the bank that he bought, once, from that button into the header. However the dialog ends, he
    /// gets them. Returns the seconds of the flight.
    float takeEmeralds(const Node* button = nullptr);

private:
    Value _bought;  // not taken yet
};

}
