#pragma once
// Free coins every day: the lobby's BONUS entry, the timed rewards, their boosters and the daily slot's factors.

#include "src/Hosts/FeatureController.h"

#include <vector>

namespace ravo {

/// The server knows these numbers.
enum class TimedReward { Red = 1, Blue = 2 };
/// Speedy shortens the red reward's wait; slot blast multiplies the daily slot's wins.
enum class BonusBooster { Speedy, SlotBlast };

class DailyBonusController : public FeatureController, public Single<DailyBonusController> {
public:
    /// On the controller's own bus, when the server has sent a new record.
    static constexpr std::string_view kChanged = "daily_bonus_changed";

    DailyBonusController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "free_bonus"}) {}
    void load();
    void reset() override { _record = {}; }
    const Value& record() const { return _record; }  ///< the server's `daily_bonus`; none while it offers nothing

    // The lobby's entry.
    void showBonusDialog();
    int getReadyCount() const;
    virtual void refreshDailyBonusCount() { refreshLobbyEntry(); }

    // Timed rewards.
    bool isReady(TimedReward reward) const;
    double getTimeLeft(TimedReward reward) const;  ///< seconds
    double getCoins(TimedReward reward) const;     ///< what lies under its card
    /// When the red and the blue reward are ready, in server milliseconds.
    virtual std::vector<double> getDailyBonusCollectTime() const;
    void collect(TimedReward reward, const Node* button, AnswerCall then);
    bool canSkipWait(TimedReward reward) const;
    void skipWait(TimedReward reward) const;  ///< plays a video
    void onAdsCompleted(const Value& reply) { takeRecord(reply); }

    // Boosters.
    double getTimeLeft(BonusBooster booster) const;     ///< seconds
    const Value& getOffer(BonusBooster booster) const;  ///< {item_id, price, time in days}
    void buy(BonusBooster booster, std::function<void()> onBought) const;
    void showBoosterInfo(BonusBooster booster) const;

    void markMultiplierNoticeSeen(const std::string& notice);

    // The daily slot's factors, 1 for none.
    double getSocLevelMultiplier() const { return factor("level_multiplier"); }
    double getSocDailyBonusMultiplier() const { return factor("spin_multiplier"); }
    double getSocVipMul() const;
    double getSocSlotBlastMul() const;

    virtual void showVeDiveReDialogs(const Value& state);  ///< the pachinko's loading screen, once that game is open

private:
    void takeRecord(const Value& reply);
    void requestRecord() const;
    void emptyCard(TimedReward reward);
    double factor(std::string_view field) const;

    Value _record;
};

inline DailyBonusController& dailyBonus() { return DailyBonusController::getInstance(); }

}
