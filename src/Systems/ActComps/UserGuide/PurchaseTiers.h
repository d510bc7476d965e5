#pragma once
// The two offers in which a new player's purchases unlock prizes. Each is one merged record with an end timer; their
// tiers count from 1, and one command collects for both.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include <optional>

namespace ravo {

struct PlainPage;

inline constexpr std::string_view kCollectNewUserPurchasePrize = "collect_new_user_purchase_prize";
void sendCollectNewUserPurchasePrize(int tier, bool is_coin_bonanza = false);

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
    void setCumulativePurchaseData(const Value& data, bool is_collect_store = false, bool is_login = false);
    void afterPurchase() const;  ///< a tier that it has completed is paid in the lobby

    double getCumulativePurchaseTotal() const { return _record["new_user_tp"].asNumber(-1); }
    const Value& showCumulativePurchaseSpine() const { return _record["last_total"]; }  ///< the total before a purchase
    std::vector<double> getCumulativePurchasePriceConfig() const;
    std::optional<int> isCumulativePurchaseDisconnect() const;  ///< the first tier that is due
    bool isCumulativePurchaseEnd() const;

private:
    const Value& stateOf(int tier) const;
    void showCumulativePurchaseWinDialog(Once<> callback) const;
    void fillTiers(PlainPage& page) const;
};

/// A row of purchases, each followed by a free prize.
class CoinBonanza : public PurchaseTiers {
public:
    void load();
    void setCoinBonanzaData(const Value& data, bool is_login = false);

    bool isCoinBonanzaLastDay() const { return isAvailable() && leftTime() <= 86'400; }
    bool isCoinBonanzaFreeGreenBtn() const { return _record["button"] == 1; }  ///< else its buttons are pink
    std::optional<int> isCoinBonanzaDisconnect() const { return firstTierIn(kDue); }
    bool isCoinBonanzaEnd() const;
    int getCoinBonanzaBuyIndex() const;
    int getCoinBonanzaIndex() const;  ///< from 0: a purchase and a prize for each tier

private:
    std::optional<int> firstTierIn(TierState state) const;
    void fillTiers(PlainPage& page) const;
};

}
