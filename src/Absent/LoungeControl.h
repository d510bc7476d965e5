/*
 * Reports a closed lounge with no time left and ignores the least bet.
 */
#pragma once
// The high-limit lounge.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class LoungeControl : public Absent<LoungeControl> {
public:
    virtual bool isOpen() const { return false; }
    virtual double getLoungeLeftTime() const { return 0; }  ///< seconds
    virtual double getLoungeDealLeftTime() const { return 0; }
    virtual void updateLoungeSpinBet(double /*leastBet*/) {}
    // closed runs at once, or a caller that goes on only after the dialog would wait forever.
    virtual void showLoungeEndDialog(const Value& /*pass*/, Once<> closed = {}) { closed(); }
};

}
