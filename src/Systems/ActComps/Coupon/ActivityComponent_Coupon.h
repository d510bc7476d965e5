#pragma once
// The percentages of the coupon activities, and the beginner's row of three coupons. A ratio is a bonus in percent. The
// coupons themselves are held by CouponController.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Coupon : public ActivityComponent, public Single<ActivityComponent_Coupon> {
public:
    struct StoreAndChips {
        double store, chips;
    };

    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void afterCollectCommonReward() override;

    // Store coupons. What answers a Value answers none while nothing is held.
    /// The festival coupon's ratio, or its whole record where it has several; else the general coupon's.
    const Value& getActivityCouponPercent() const;
    double getActivityStoreCouponPercent(bool showMul = false) const;  ///< `showMul`: 125 as 2.2
    std::optional<StoreAndChips> getActivityStoreChipCouponPercent() const;
    const Value& getStoreCouponDiscountData() const { return _state.multiCoupon; }
    Value getMultiLevelCouponData() const { return _state.multiLevel ? _state.multiLevel : Value::map(); }
    const Value& getActivityCareStoreCouponPercent() const { return _state.careStoreRatio; }
    const Value& getSpecialCouponPercent() const { return _state.specialCare["ratio"]; }

    // The banks.
    const Value& getActivityBankCouponPercent() const { return _state.bankRatio; }
    const Value& getActivityCareBankCouponPercent() const { return _state.careBankRatio; }
    double getChipsBankCoupon() const { return _state.chipsBankRatio.asNumber(); }

    // Emeralds.
    const Value& getActivityEmeraldCouponPercent() const { return _state.emeraldRatio; }
    Value getActivity21110Data() const { return _state.emerald ? _state.emerald : Value::map(); }
    int getBefore20050CouponNum() const { return _state.emeraldCouponsAtLogin; }
    static int count20050CouponNum(const Value& list);
    void record20050CouponNum();

    // The beginner's coupons.
    Value getActivity43022Data() const { return _state.beginner ? _state.beginner : Value::map(); }
    bool needToShowBeginnerCoupon() const;  ///< one of the three is left
    int getBeginnerCouponType() const { return 1; }
    bool getBeginnerCouponFlag() const;  ///< this device has not shown the current one
    void setBeginnerCouponFlag(bool reset);
    bool needPopupBeginnerCoupon() const { return _state.isNextBeginnerDue; }
    void resetNeedPopUpBeginnerCoupon() { _state.isNextBeginnerDue = false; }
    int getBeginnerPopType() const { return _state.beginnerPopType; }
    void setBeginnerPopType(int type) { _state.beginnerPopType = type; }  ///< 1: the purchase began in the store
    void showBeginnerCouponDialog(const Value& data = {}, Once<> callback = {}, bool overlap = false);

    // Test groups.
    int getStoreCouponTwoABTest() const;
    int getStoreCouponThreeABCTest() const { return 0; }
    bool getStoreCouponStampABTest() const { return true; }
    bool isAustraliaDayCoupon() const { return activities::canPlay("australia_day_coupon"); }

private:
    void onStoreClosed();
    void takeEmeraldCoupon(const Value& record, bool is_login);
    void setActivity43022Data(const Value& record, bool is_login);

    struct State {
        Value festival, general, multiCoupon, multiLevel, emerald, beginner, specialCare;
        Value storeRatio, bankRatio, emeraldRatio, careBankRatio, careStoreRatio, chipsBankRatio;
        int emeraldCouponsAtLogin = 0;
        Value oldBeginnerIndex;
        bool isNextBeginnerDue = false;
        int beginnerPopType = 0;
    } _state;
};

}
