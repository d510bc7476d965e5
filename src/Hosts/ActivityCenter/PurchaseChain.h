#pragma once
// What follows a purchase: its prize, and then, one after the other, the popups of the activities that it has touched.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/SharedCallback.h"
#include "engine/base/Value.h"

#include <deque>
#include <functional>
#include <memory>
#include <span>

namespace ravo {

/// A popup that a purchase may owe.
struct PurchaseStep {
    std::string_view key;  ///< in the centre's `rets`
    void (*show)(const Value& record, const SharedCallback& next);
    std::string_view field = {};  ///< of the reply, which asks for it; none: it is noted elsewhere
    std::string_view count = {};  ///< a number in that field; at 0 nothing is asked for
};

class PurchaseChain : public Single<PurchaseChain> {
public:
    void load();  ///< each collected purchase starts a walk, when the one before it is through
    void reset();
    void setSteps(std::span<const PurchaseStep> steps) { _steps = steps; }
    /// Runs the hooks of a purchase, which may collect its prize. What they open comes before the walk that this
    /// starts, and what they queue comes after it.
    void startAfter(const std::function<void()>& hooks);

    /// Notes the popups that the reply asks for in the centre's `rets`, and walks through all that are noted there.
    void handleCollectStorePrize(const Value& data, Once<> callback = {});

private:
    struct Walk;
    void walkOn(const std::shared_ptr<Walk>& walk);
    void showNextStep(const std::shared_ptr<Walk>& walk);
    void onPrizeCollected(const Value& prize);
    void start(bool isNoneOpen);
    void walkNextPurchase();

    std::span<const PurchaseStep> _steps;
    std::weak_ptr<Walk> _walk;  // lives while a popup holds its continuation
    std::deque<Value> _waiting;
    bool _hooksRun = false;
};

inline PurchaseChain& purchaseChain() { return PurchaseChain::getInstance(); }

}
