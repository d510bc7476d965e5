/*
 * Reports nothing to show: a request for the dialog runs its closed callback at once, so a caller
 * waiting for that goes on.
 */
#pragma once
// The rewards centre.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class RewardsCenterController : public Absent<RewardsCenterController> {
public:
    /// Options: {pageIndex, from}.
    virtual void showRewardsCenterDialog(const Value& /*options*/ = {}, Once<> closed = {}) { closed(); }
    virtual bool getEnterSmokingHotMark(bool /*clear*/ = false) { return false; }
};

}
