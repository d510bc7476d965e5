#pragma once
// What a player is offered when he has run out of coins.

#include "engine/App.h"

#include <optional>

namespace ravo {

/// The bet of the slot in which it happened.
struct LowestFreeData {
    bool isMinBet = false;
    std::optional<double> minBet;
    bool isHigh = false;  ///< a high-limit room
};

class DialogControl : public Single<DialogControl> {
public:
    virtual ~DialogControl() = default;
    virtual void reset() {}

    virtual void outofcoins(bool isPortrait, const LowestFreeData& bet);
};

}
