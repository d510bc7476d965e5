#pragma once
// Verified purchases that came while no header could show their prize. They wait on disk, each for its player.

#include "src/Model/JsonStore.h"

#include <vector>

namespace ravo {

class WaitingPurchases {
public:
    /// The same purchase waits once, and of login rewards the newest.
    void add(int64_t userId, const Value& purchase);
    void remove(int64_t userId, const Value& purchase);
    std::vector<Value> of(int64_t userId) const;  ///< oldest first

private:
    std::vector<Value> read(int64_t userId) const;
    void write(const std::vector<Value>& entries);
    JsonStore _store{"spinindex.db"};
};

}
