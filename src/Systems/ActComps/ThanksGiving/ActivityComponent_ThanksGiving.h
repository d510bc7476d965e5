#pragma once
// Thanksgiving: the challenge in one slot, the daily lottery and the pass. Replies store their record and push an
// event; the popups' rows pay the prizes.

#include "src/Systems/ActComps/Holidays/Holidays.h"
#include "src/Systems/ActComps/ThanksGiving/ThanksgivingPass.h"

namespace ravo {

class ActivityComponent_ThanksGiving : public ActivityComponent, public Single<ActivityComponent_ThanksGiving> {
public:
    static constexpr char kLottery[] = "thanksgiving_lottery";  ///< the activity, and its lobby entry

    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;

    // The challenge. A status sync moves only `next_progress` and `next_idx`; the screen catches up.
    void setThanksGivingThemeChallengeData(const Value& data, bool from_status_sync = false);
    const Value& getThanksGivingThemeChallengeData();  ///< writes the defaults into the record
    void updateThanksGivingChallengeMul(double bet);
    void showNextChallengeProgress();
    void sendCollectThanksChallengePrize(int64_t index);

    // The lottery.
    void setThanksGivingLotteryData(const Value& data, bool fromLogin = false);
    const Value& getThanksGivingLotteryData() const { return _state.lottery; }
    bool isThanksGivingLotteryTodayCollected() const { return _state.lottery["drawing_flag"] == 1; }
    void sendThanksGivingLotterySpin();
    void sendThanksGivingLotteryCollect();

    // The pass, and its offer, which stays until another player logs in.
    ThanksgivingPass pass;
    void setThanksgivingPassBenefitData(const Value& data) { keepBlock(data, _passOffer); }
    const Value& getThanksgivingPassBenefitData() const { return _passOffer; }

private:
    void onCollectThanksChallengePrize(const Value& data);
    void onThanksGivingLotterySpin(const Value& data);
    void onCollectThanksGivingLottery(const Value& data);

    struct State {
        Value challenge;
        Value lottery = Value::map();
    } _state;
    Value _passOffer = Value::map();
    festival::AccountWatch _account;
};

void loadThanksgivingScreens();

}
