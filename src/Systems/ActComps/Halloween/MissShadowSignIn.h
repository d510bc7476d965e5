#pragma once
// Miss Shadow's sign-in (60021): a daily prize, and one for each day in a row. Days count from 1.

#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class MissShadowSignIn {
public:
    void load();

    void setMissShadowPrizeData(const Value& data, bool setIsLastDayCollected = false);
    const Value& getMissShadowPrizeData() const { return _record; }
    bool isLastDayCollectShadowPrize() const { return _isLastDayCollected; }
    bool isMissShadowTodayCollected() const { return _record["collected"] == 1; }
    bool isShadowFirstDay() const { return _record["first"] == 1; }
    int getShadowContinuousDay() const;  ///< 0 without a record
    const Value& getMissShadowBasePrize() const { return _record["base_prize"]; }
    Value getMissShadowRewardByindex(int index) const;  ///< none without a list of prizes

    // Today's item stays the lit one after it is collected.
    bool shouldShadowItemShowLightByIndex(int idx) const { return _lightIndex == idx; }
    bool shouldShadowItemShowCollectedBoardByIndex(int idx) const { return _lightIndex > idx; }

    void sendCollectShadowChallengePrize();

private:
    void onCollectShadowGift(const Value& data);

    Value _record = Value::map();
    std::optional<int> _lightIndex;
    bool _isLastDayCollected = false;
};

}
