#pragma once
// The reward for sharing the day's first jackpot. The daily share puts its own in the place of this one, which is never
// open.

#include "engine/base/Value.h"
#include "src/Common/Hook.h"

namespace ravo {

class JackpotShares : public Hook<JackpotShares> {
public:
    virtual Value record() const { return {}; }  ///< {coins, collected}, or none
    virtual void sendCollect(int /*step*/) {}    ///< 1: he has shared; 2: he has taken the coins
};

}
