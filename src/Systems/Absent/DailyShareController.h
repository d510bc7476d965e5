#pragma once
// Sharing with friends, and its daily rewards.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Systems/Absent/Absent.h"

namespace ravo {

class DailyShareController : public Absent<DailyShareController> {
public:
    /// Today's task of that kind: {coins, collected}.
    virtual Value getShareData(int /*kind*/) const { return {}; }
    virtual void share(int /*kind*/) {}
    /// Step 1: he has shared; 2: he has taken the coins.
    virtual void sendCollectSoliaire(int /*kind*/, int /*step*/) {}
    /// Options: {delay, deal_pop, from}.
    virtual void showDailyShareDialog(const Value& /*options*/ = {}, Once<> closed = {}) { closed(); }
};

}
