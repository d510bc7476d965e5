#pragma once
// The returning player's week: gifts for who comes back by a link.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class WelcomeBackWeek : public Absent<WelcomeBackWeek> {
public:
    virtual void setWelcomeBackData(const Value& /*record*/) {}
    virtual void showWelcomeBackPopup(const Value& /*recallGift*/ = {}) {}
};

}
