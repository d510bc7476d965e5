#pragma once
// The star deluxe offers: each purchase brings stars, and a full bar pays a prize. Four skins share a record with one
// target; "atw_cbo" has one with three.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

class StarBooster {
public:
    void load();  ///< its popups and its lobby entry
    void reset() { *this = {}; }
    void take(const Value& data, bool isLogin);

    const Value& oneTarget() const { return _oneTarget; }        ///< {star, target}
    const Value& threeTargets() const { return _threeTargets; }  ///< {star, target: [3], has_reward: [3]}
    void setAtwCboData(const Value& record);
    void setAtwCboNewData(const Value& record);
    bool isBarFull() const { return _oneTarget["star"].asNumber() >= _oneTarget["target"].asNumber(1); }
    Value duePrizes() const;  ///< of the three, by their numbers from 1

    // The final-prize checks. With no prize due, `showCboFlag` opens the bar's popup and drops the callback.
    void isAtwCboCollectFull(bool showCboFlag, Once<> callback = {}) const;
    void isNewAtwCboCollectFull(bool showCboFlag, Once<> callback = {}, Value prizelist = {}) const;

    void sendCollectAtwCboPrize() const;
    void sendCollectNewAtwCboPrize(int64_t index) const;
    void onCollectAtwCboPrize(const Value& reply);

private:
    void showBarAfterPrize(Value before, const Value& reply);

    Value _oneTarget = Value::map(), _threeTargets = Value::map();
};

}
