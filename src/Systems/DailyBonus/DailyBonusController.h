#pragma once
// Free coins every day: timed rewards, the daily slot and the prize map.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <vector>

namespace ravo {

class DailyBonusController : public Single<DailyBonusController> {
public:
    virtual ~DailyBonusController() = default;
    virtual void reset() {}

    virtual void refreshDailyBonusCount() {}
    /// When the red and the blue reward are ready, in server milliseconds.
    virtual std::vector<double> getDailyBonusCollectTime() const { return {}; }
    virtual void showVeDiveReDialogs(const Value& /*state*/) {}  ///< the pachinko
    virtual void onAdsCompleted(const Value& /*data*/) {}
};

}
