#pragma once
// The lucky-star sign-in. This client does not have the returning player's week.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class WelcomeBackWeekController : public Single<WelcomeBackWeekController> {
public:
    virtual ~WelcomeBackWeekController() = default;
    virtual void reset() {}

    virtual bool canPlayLuckyStar() const { return false; }
    virtual void showLuckyStarDialog() {}

    virtual void setWelcomeBackData(const Value& /*record*/) {}
    virtual void showWelcomeBackPopup(const Value& /*recallGift*/ = {}) {}
};

}
