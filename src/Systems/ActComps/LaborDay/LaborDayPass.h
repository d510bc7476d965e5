#pragma once
// The labor day pass (60016): missions earn tokens for a free and a high track, and after the last level for chests.
// The server says which prizes wait.

#include "src/Systems/ActComps/Holidays/PassWalk.h"

namespace ravo {

class LaborDayPass {
public:
    void load();

    void setLaborDayPassData(const Value& record);
    const Value& getLaborDayPassData() const { return _record; }
    void setLaborDayPassBenefitData(const Value& offer);
    const Value& getLaborDayPassBenefitData() const { return _offer; }
    int getLaborDayPassAvailablePrizeNum() const;
    PassPrize prizeOf(int index, PassLane lane) const;  ///< from 0
    void setLaborDayPassNewReward(bool flag) { _hasNewReward = flag; }
    bool getLaborDayPassNewReward() const { return _hasNewReward; }
    bool showLaborDayPass() const;  ///< whether it can be shown

    // These two send.
    void onCollectLaborDayPassPrize(bool all, int index = 0, PassLane type = PassLane::Free);
    void onCollectLaborDayPassChestPrize(int64_t count);

private:
    void announceNewReward(std::string_view token_from);
    void collectLaborDayPassPrize(const Value& reply);
    void collectLaborDayPassChestPrize(const Value& reply);

    Value _record = Value::map();
    Value _offer = Value::map();
    bool _hasNewReward = false;
};

}
