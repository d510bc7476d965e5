#pragma once
// The Lucky 7 bonus game.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class Lucky7Controller : public Absent<Lucky7Controller> {
public:
    virtual void setData(const Value& /*status*/, bool /*isNormal*/) {}
    virtual void showLoadingDialog(const Value& /*options*/ = {}) {}  ///< options: {overlap}
};

}
