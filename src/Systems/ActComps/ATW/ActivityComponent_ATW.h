#pragma once
// The activities that are linked to Around the World.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

/// What the boost day's tip at the bet is decided from.
struct BoostDayBets {
    double atw = 0;    ///< the lowest bet that earns bags
    double boost = 0;  ///< the lowest that counts for the boost
    double roomMax = 0;
    bool isNormalRoom = true;

    /// 0: no tip. 1: the boost needs the high-limit room; 2: a higher bet; 3: it has just been reached. Negative: the
    /// same after Around the World's own tip. Nothing: the tip stays as it is.
    std::optional<int> tipType(std::optional<double> last, double bet) const;
};

class ActivityComponent_ATW : public ActivityComponent, public Single<ActivityComponent_ATW> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onEnterTheme(const Value& data) override { setAtwBoostDayData(data["atw_boost_day"]); }
    void onBatchSpin(const Value& data) override;
    void updateBet(double bet, double base_bet) override;
    void onAtwResult(const Value& reply);  ///< to opened bags, a wild bag or the season prize

    double getAtwFinalSetRatio() const { return _state.atwFinalSetRatio.asNumber(); }  ///< percent
    const Value& getAtwCarnivalData() const { return _state.atwCarnivalData; }
    const Value& getAtwSpinupSpecialData() const { return _state.atwSpinupSpecialData; }
    const Value& getAtwFinalMoneyBankData() const { return _state.atwFinalMoneyBankData; }
    const Value& getWildBagUpgradeData() const { return _state.wild_bag_upgrade; }
    const Value& getWildBagUpgradeBenefitData() const { return _state.wild_bag_upgrade_item; }
    /// The activity leads an ad column of the lobby, and the player is below Around the World's level.
    static bool isLabbyAndAtw(int activityId);

    // The boost day: {progress, target, free_progress_flag, valid_min_bet, activity_min_bet}.
    const Value& getAtwBoostDayData() const { return _state.boostDay; }
    bool getAtwBoostDayFreeAvailable() const { return _state.boostDay["free_progress_flag"] == 0; }
    bool isAtwBoostDayAvailable() const;
    std::optional<int> getAtwBoostDayThemeTipType(double bet) const;
    static void sendCollectAtwBoostDayFreeProgress() { activities::send("update_atw_boost_day"); }

private:
    void setAtwLists(const Value& data);
    void setAtwBoostDayData(const Value& record, bool isCounted = false);
    void showBetTip(int type);

    struct State {
        Value atwFinalSetRatio, atwCarnivalData, atwSpinupSpecialData;
        Value atwFinalMoneyBankData = Value::map();
        Value boostDay, wild_bag_upgrade, wild_bag_upgrade_item;
    } _state;
    NodeHandle themeBetNode_23034;
};

}
