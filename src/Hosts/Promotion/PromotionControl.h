#pragma once
// The store's deal, and the free coins for a player who has run out at the lowest bet.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class PromotionControl : public Single<PromotionControl> {
public:
    virtual ~PromotionControl() = default;
    virtual void reset() { _dayOfOffer.reset(); }

    // Without a deal the callbacks come at once. Options: {type, delay, from, from_supply}.
    virtual bool isPromotion() const;
    virtual void showDealDialog(const Value& options = {}, Once<> closed = {});
    virtual void showAutoDisplayDealDialog(Once<> done, const Value& options = {});  ///< once a login, and a day

    virtual bool isLowestFreeSpinCoinsEnable() const;
    virtual void showLowestFreeSpinCoinsPop(Once<> closed = {});
    double getLowestFreeSpinCoins() const;
    void onCollectLowestFreeCoins(const Value& reply);

    // The deal's end is the server's, and it has no pick bonus.
    virtual void resetPromotionLeftTime(bool /*isLogin*/) {}
    virtual void setPickBonusData(const Value& /*record*/) {}

private:
    std::optional<double> _dayOfOffer;
};

}
