#pragma once
// Tells from which bet a jackpot can be won.

#include "engine/base/Value.h"
#include "src/Systems/Absent/Absent.h"

namespace ravo {

class JackpotBetDialog : public Absent<JackpotBetDialog> {
public:
    virtual void show(const Value& /*data*/, const Value& /*jackpotTarget*/) {}
};

}
