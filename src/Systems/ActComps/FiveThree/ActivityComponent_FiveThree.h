/*
 * Declares the component that owns both variants of the challenge and passes data, bets and
 * collect replies on to them.
 */
#pragma once
// The five-three challenge and its summer twin. One block of the server feeds both.

#include "src/Systems/ActComps/FiveThree/FiveThreeChallenge.h"

namespace ravo {

class ActivityComponent_FiveThree : public ActivityComponent, public Single<ActivityComponent_FiveThree> {
public:
    ActivityComponent_FiveThree();
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void updateBet(double bet, double base_bet) override;

    FiveThreeChallenge& challenge() { return _challenge; }
    FiveThreeChallenge& summer() { return _summer; }
    // Any name other than that of the summer variant gives the plain challenge, an unknown one
    // too.
    FiveThreeChallenge& variant(std::string_view name) { return name == _summer.name() ? _summer : _challenge; }

private:
    void onFiveThreeCollectPrize(const Value& data);
    FiveThreeChallenge _challenge, _summer;
};

void loadFiveThreePopups();

}
