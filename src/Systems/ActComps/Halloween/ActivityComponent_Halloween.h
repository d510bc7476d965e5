#pragma once
// Halloween: the countdown, Miss Shadow's sign-in, the lottery, the spin challenge, the pass, the coupon blast and the
// token deal. Replies store their record and push an event; the popups' rows pay the prizes.

#include "src/Systems/ActComps/Halloween/HalloweenLottery.h"
#include "src/Systems/ActComps/Halloween/HalloweenPass.h"
#include "src/Systems/ActComps/Halloween/MissShadowSignIn.h"
#include "src/Systems/ActComps/Holidays/Holidays.h"

namespace ravo {

class ActivityComponent_Halloween : public ActivityComponent, public Single<ActivityComponent_Halloween> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;

    void setActivity60017Data(const Value& data) { keepBlock(data, _state.countDownTime60017); }
    const Value& getActivity60017Data() const { return _state.countDownTime60017; }

    // The spin challenge. A task is [kind, progress, target, prize].
    void setHalloweenSpinChallengeData(const Value& data) { keepBlock(data, _kept.halloweenSpinChallengeData); }
    const Value& getHalloweenSpinChallengeData() const { return _kept.halloweenSpinChallengeData; }
    int getHalloweenTaskCompleteNum() const;                        ///< a task beyond its target does not count
    void sendHalloweenSpinChallengeCollect(std::string_view type);  ///< "normal" or "challenge"

    // The coupon blast.
    void setHalloweenCouponBlastData(const Value& data) { keepBlock(data, _state.Activity60022Data); }
    const Value& getHalloweenCouponBlastData() const { return _state.Activity60022Data; }
    void sendHalloweenPromotionSpin(const Value& data = {});  ///< paid with chips
    void sendCollectHalloweenPromotion();

    // The token deal.
    void setHalloweenTokenHotdealData(const Value& data) { keepBlock(data, _kept.halloweenTokenHotdealData); }
    const Value& getHalloweenTokenHotdealData() const { return _kept.halloweenTokenHotdealData; }
    bool isHalloweenTokenSaleNotOver() const;

    MissShadowSignIn signIn;
    HalloweenLottery lottery;
    HalloweenPass pass;

private:
    void takeSpinChallenge(const Value& data, std::string_view from);
    void onCollectHalloweenTask(const Value& data);
    void onCollectHalloweenPromotion(const Value& data);

    struct State {
        Value countDownTime60017 = Value::map();
        Value Activity60022Data = Value::map();
    } _state;
    /// Until another player logs in.
    struct Kept {
        Value halloweenSpinChallengeData, halloweenTokenHotdealData;
    } _kept;
    festival::AccountWatch _account;
};

void loadHalloweenScreens();

}
