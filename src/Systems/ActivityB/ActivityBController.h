#pragma once
// The hub of the seasonal challenge.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

class ActivityBController : public Single<ActivityBController> {
public:
    virtual ~ActivityBController() = default;
    virtual void reset() {}

    /// By tag: {resource: [[package type, key]], ...}.
    virtual Value getAllBTags() const { return {}; }
    /// A package's key in this season.
    virtual std::string ConvertKeyWithBSeason(std::string_view key) const { return std::string(key); }
    virtual void addCheckRankPrizeData(const Value& /*lastRanking*/) {}
    virtual bool isBoosterABTestUser() const { return false; }
};

}
