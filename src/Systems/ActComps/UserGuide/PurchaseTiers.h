#pragma once
// The two offers in which a new player's purchases unlock prizes. Each is one merged record with an end timer; their
// tiers count from 1, and one command collects for both.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

#include <optional>

namespace ravo {

struct PlainPage;

inline constexpr std::string_view kCollectNewUserPurchasePrize = "collect_new_user_purchase_prize";

class PurchaseTiers {
public:
    int64_t endTime() const { return _record["end_ts"].asInt(-1); }
    int64_t leftTime() const { return activities::leftUntil(_record["end_ts"]); }
    bool isAvailable() const { return leftTime() > 0; }

protected:
    enum TierState { kLocked, kDue, kCollected };
    void armEndTimer(const char* group, std::function<void()> onEnd) const;

    Value _record;
};

/// Three prizes for the sum of his purchases.
class CumulativePurchase : public PurchaseTiers {
public:
    void load();
    void setData(const Value& data, bool is_collect_store = false, bool is_login = false);
    void afterPurchase() const;  ///< a tier that it has completed is paid in the lobby

    double total() const { return _record["new_user_tp"].asNumber(-1); }
    std::optional<double> totalBeforePurchase() const { return _lastTotal; }
    std::vector<double> prices() const;
    std::optional<int> dueTier() const;
    bool isEnd() const;
    static void sendCollect(int tier);

private:
    const Value& stateOf(int tier) const;
    void showCumulativePurchaseWinDialog(Once<> callback) const;
    void fillTiers(PlainPage& page) const;

    std::optional<double> _lastTotal;
};

/// A row of purchases, each followed by a free prize.
class CoinBonanza : public PurchaseTiers {
public:
    void load();
    void setData(const Value& data, bool is_login = false);

    bool isLastDay() const { return isAvailable() && leftTime() <= 86'400; }
    std::optional<int> dueTier() const { return firstTierIn(kDue); }
    bool isEnd() const;
    int buyIndex() const;
    int trackPosition() const;  ///< from 0: a purchase and a prize for each tier
    static void sendCollect(int tier);

private:
    std::optional<int> firstTierIn(TierState state) const;
    void fillTiers(PlainPage& page) const;
};

}
