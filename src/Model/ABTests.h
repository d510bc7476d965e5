#pragma once
// The account's test groups, as the login reply names them under `new_abtest`. Groups that follow from the user id are
// in User.

#include "engine/base/Value.h"

namespace ravo {

class ABTests {
public:
    void takeTests(const Value& new_abtest);  ///< each value only when it is there

    /// 0: neither button; 1 and 2: the max-bet button; 3 and 4: the payout button; 2 and 4 animate it.
    void setThemePayoutTest(const Value& group);
    int getThemePayoutTest(int themeId = 0) const;  ///< 0 payout button, 1 max-bet button, 2 neither
    bool getThemePayoutTestAnim(int themeId = 0) const;
    bool canShowPayOutBtn(int themeId = 0) const { return getThemePayoutTest(themeId) == 0; }
    bool isPayoutTest(int themeId = 0) const { return getThemePayoutTest(themeId) != 2; }

    void setSMABTest2(const Value& group) { _sm2_data = group; }
    bool isSMABtest() const { return _sm2_data.asInt() == 2; }
    void setPiggyDoubleABTest(const Value& group) { _piggyDoubleABTest = group; }
    int64_t getPiggyDoubleABTest() const {
        return _piggyDoubleABTest.asInt();
    }  ///< 0 the older layout, 1 and 2 the newer
    void setOOCPopABTest(const Value& group) { _oocPopABTest = group; }
    bool isOOCPopTest() const { return _oocPopABTest.asInt(-1) == 0; }  ///< out of coins: only purchase offers pop up
    void setRedPointABTest(const Value& group) { _redPointABTest = group; }
    bool isRedPointABTest() const { return _redPointABTest.asInt() == 1; }

    // Two tests that have ended, whatever a reply says.
    void setSpinMultipliierABTest(const Value&) {}
    bool isSpinMultipliierABTest() const { return false; }
    int getSpinMultiplayerType() const { return 0; }
    bool isStampsPickBonusABTest() const { return false; }

    void clearTests();  ///< before a login

private:
    Value theme_payout_test, _sm2_data, _piggyDoubleABTest, _oocPopABTest, _redPointABTest;
    bool theme_payout_anim = false;
};

}
