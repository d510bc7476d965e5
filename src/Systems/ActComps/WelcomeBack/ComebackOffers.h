#pragma once
// The two things that a returning player can buy. A popup's `config` is {is_front, is_tail}; with neither it opens at
// once.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include <optional>

namespace ravo {

struct PlainPage;

/// Bought once, then collected once.
class WelcomeBackBundle {
public:
    void load();
    void setWelcomeBackBundleData(const Value& record, bool is_login);
    void setWelcomeBackBundleStoreInfo(const Value& offer) { keepBlock(offer, _offer); }

    int64_t endTime() const { return _record["end_ts"].asInt(); }
    bool isWelcomeBackBundleAvailable() const { return isIn(kOffered) && activities::canPlay("welcome_back_bundle"); }
    bool isWelcomeBackBundleUncollected() const { return isIn(kBought); }
    bool canShowWelcomeBackBundleDialog() const;
    void showWelcomeBackBundleDialog(const Value& config, const Value& data, Once<> callback) const;

private:
    enum Stage { kOffered, kBought, kCollected };
    bool isIn(Stage stage) const { return _record["purchase_flag"] == stage; }
    void setWelcomeBackBundleCollected();

    Value _record, _offer;
};

/// A booster that drops free coins every few hours. The store holds their state.
class WelcomeBackUpgrade {
public:
    enum class State { Offered, CoinsDue, CountingDown, TaskOpen };
    static constexpr int kHighestLevel = 100;

    void load();
    void setData(const Value& data);
    void setWelcomeBackUpgradeStoreInfo(const Value& offer);

    bool isWelcomeBackUpgradePurchase() const;
    bool isWelcomeBackUpgradeAvailable() const;
    std::optional<State> getWelcomeUpgradeHeaderState() const;  ///< nothing when it is neither offered nor bought
    bool is30304ABtest() const { return _testGroup == 1; }
    static bool canShowWelcomeBackUpgradeDialog(bool is_login);
    /// `config` also has: suffix, is_login.
    static void showWelcomeBackUpgradeDialog(const Value& config, const Value& data, Once<> callback);

private:
    void fillPage(PlainPage& page) const;
    int64_t offerLeftTime() const;  ///< negative when it is not offered

    Value _offer;
    bool _isPurchased = false;
    int64_t _testGroup = 0;
};

/// True once a day on this device: it notes the day under that setting.
bool takeDailyLoginTag(std::string_view setting);

}
