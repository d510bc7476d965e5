#pragma once
// The small games that come with a purchase.

#include "src/Absent/Absent.h"

namespace ravo {

class LittleGameController : public Absent<LittleGameController> {
public:
    virtual void showLuckyPinballGameDialog(const Value& /*options*/) {}
};

}
