#pragma once
// The activities inside the games of the seasonal challenge.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/CActivityInB/MowMagicWheel.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_CActivityInB : public ActivityComponent, public Single<ActivityComponent_CActivityInB> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onBatchSpin(const Value& data) override;
    void afterCollectCommonReward() override;

    // The archer's spin tasks, counted from 1.
    const Value& getActivity17018Data() const { return _state.archer; }
    bool isArcherSpinFinish() const;
    std::optional<int> getArcherSpinCurrentTask() const;
    bool canShowArcherSpin() const;
    int countArcherPrizes() const;  ///< that wait to be collected
    void sendCollectActivity17018(int task);

    // Bingo's Olivia challenge.
    const Value& getOliviaChallengeData() const { return _state.olivia; }
    const Value& getOliviaChallengePrizeData() const { return _state.oliviaPrize; }
    bool OliviaChallengeCanShow() const;
    void sendCollectOliviaChallengePrize();
    void showCollectOliviaChallengePrizeDialog(Once<> callback = {});

    // The tower's treasure, and the mow game's wheel.
    void setTowerTreasure(Value record) { _state.towerTreasure = std::move(record); }
    void takeTowerTreasure(const Value& record);
    bool getTowerTreasureEnable() const { return _state.towerTreasure["in_game"] == 1; }
    int64_t getTowerTreasureLeftTime() const;  ///< the end itself, not a span
    MowMagicWheel& mowWheel() { return _state.mowWheel; }

    // The starter pack's four coupons.
    const Value& getActBoosterCouponData() const { return _state.couponIndex; }
    const Value& getActBoosterCouponRatioData() const { return _state.couponRatios; }  ///< by step, from 1
    bool hasActBoosterCouponRatio() const;

    void buyPowerBarPurchase(Once<> callback);  ///< calls back when that purchase's prize is collected
    void sendCollectFreeEndlessDeal() { activities::send("collect_free_endless_deal"); }
    void setRefreshBoosterFlag(bool on) { _state.refreshCollectFlag = on; }
    bool getRefreshBoosterFlag() const { return _state.refreshCollectFlag; }
    int getThemeACABTestData(std::string_view check_type) const {
        return static_cast<int>(_state.abTests[check_type].asInt());
    }

private:
    void addPopups();
    void takeArcherTasks(const Value& record);
    void fillArcherTasks(PlainPage& page);
    void fillOlivia(PlainPage& page);
    bool isOliviaPrizeDue() const;
    void takeOlivia(const Value& record, std::string_view from);
    void takeStarterPack(const Value& pack);
    void dealCouponAnim();
    void onSendCollectActivity17018(const Value& message);
    void onCollectOliviaChallengePrize(const Value& data);
    void onCollectFreeEndlessDeal(const Value& data);

    struct State {
        Value archer, olivia, oliviaPrize, towerTreasure, couponIndex, couponRatios, abTests;
        MowMagicWheel mowWheel;
        ParkedCallback powerBarBought;
        bool refreshCollectFlag = false;
    } _state;
    bool lastActBoosterCoupon = false;  // the next coupon is yet to be announced; outlasts a login
};

void loadChallengeDealPages();

}
