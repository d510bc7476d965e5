/*
 * Describes a party whose challenge is over: data handed in is dropped and the state is empty,
 * though the prize type still reads "base".
 */
#pragma once
// The level-up party, its challenge and its pinball.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string>

namespace ravo {

class LevelUpPartyController : public Absent<LevelUpPartyController> {
public:
    virtual void setChallengeData(const Value& /*record*/) {}
    // True is the closed answer here, unlike the other checks: false would tell callers that a
    // challenge runs.
    virtual bool isChallengeEnd() const { return true; }
    virtual Value getChallengeState() const { return {}; }
    virtual std::string getChallengePrizeType() const { return "base"; }
    virtual bool getChallengeBuyInAdTag() const { return false; }
    virtual void setPinballData(const Value& /*reward*/) {}
    virtual void enterPinball(const Value& /*reward*/) {}
    virtual void onBatchSpin(const Value& /*reply*/) {}
};

}
