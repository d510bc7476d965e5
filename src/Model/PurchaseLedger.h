#pragma once
// Verified purchases that this install still owes the player, and those it has paid. A receipt may come more than once:
// it is resent until it was answered, and the platform's store replays it.

#include "src/Model/JsonStore.h"

#include <vector>

namespace ravo {

class PurchaseLedger {
public:
    /// Keeps it until a header shows. The same purchase is kept once, and of login rewards the newest.
    void wait(int64_t userId, const Value& purchase);
    /// Those that wait for this player, oldest first; they wait no longer.
    std::vector<Value> takeWaiting(int64_t userId);

    bool isPaid(int64_t userId, const Value& purchase) const;
    void setPaid(int64_t userId, const Value& purchase);

private:
    JsonStore _store{"spinindex.db"};
};

}
