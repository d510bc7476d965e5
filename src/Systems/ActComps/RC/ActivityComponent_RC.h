#pragma once
// The spin multiplier's boost, and its closing prize.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/RC/SpinMultiplierBoostBetNode.h"

namespace ravo {

class ActivityComponent_RC : public ActivityComponent, public Single<ActivityComponent_RC> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void updateBet(double bet, double base_bet) override;

    const Value& getSpinMultiplierBoostData();  ///< always with a `min_bet`
    const Value& get31104Data() const { return _state.closePrize; }
    void sendCollectMultiplierClosePrize() { activities::send("collect_multiplier_close_prize"); }

private:
    void addSMBoostNodeToThemeFooterOther();  ///< and removes it when the boost has ended
    void onCollectMultiplierClosePrize(const Value& data);

    struct State {
        Value boost, closePrize;
    } _state;
    Handle<SpinMultiplierBoostBetNode> SMBoostBetNode;
};

}
