#pragma once
// Verified purchases whose result shows: each is collected once, however its dialog closes.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Event/EventGroup.h"

#include <set>
#include <string>
#include <string_view>

namespace ravo {

namespace EVENTNAMES {
EVENTS(STORE, PURCHASE_HELD)  // it waits for its collect
}

class PurchaseCollector : public Single<PurchaseCollector> {
public:
    void reset() { _uncollected.clear(); }  ///< the server sends them again with the login
    void hold(const Value& purchase);       ///< until `collect`, or the next login, which brings it again
    /// For a result dialog of a feature's own, which waits for its turn. When it gets none, since the player has gone
    /// on to another scene, the purchase is collected without it.
    void queueDialog(std::string_view key, const Value& data, const Value& purchase, Once<> callback = {});
    /// Credits a purchase that is being shown and tells the server, once. Coins and chips fly from the button. Returns
    /// the seconds of the flight.
    float collect(const Value& purchase, const Node* button = nullptr);
    /// Applies a purchase's VIP totals.
    void giveVipPoints(const Value& purchase);
    void onCollectStore(const Value& reply);

private:
    std::set<std::string> _uncollected;  // the p_identify of each result that shows
};

inline PurchaseCollector& purchaseCollector() { return PurchaseCollector::getInstance(); }

}
