#pragma once
// The side game of hammers and eggs.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class LuckySmashController : public Absent<LuckySmashController> {
public:
    virtual bool canShowSocHammers() const { return false; }
    virtual void updateEvent(std::string_view /*name*/, const Value& /*arguments*/ = {}) {}
};

}
