#pragma once
// Asks the player to rate the app.

#include "engine/App.h"

#include <string_view>

namespace ravo {

class NewRateUsControl : public Single<NewRateUsControl> {
public:
    virtual ~NewRateUsControl() = default;
    virtual void reset() {}

    virtual void showRateUsDialog(std::string_view /*from*/) {}
};

}
