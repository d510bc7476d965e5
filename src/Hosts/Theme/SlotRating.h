#pragma once
// The server asks for a rating at a good moment: the request shows when the spin, or its free games, are over.

#include "engine/base/Handle.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class ThemeFooter;

class SlotRating {
public:
    explicit SlotRating(const Handle<ThemeFooter>& footer) : _footer(footer) {}

    void onSpin(bool isFreeGame);  ///< a wish that was not shown has had its time, but for free games
    // Both look for "rate_us". A spin brings it to its end by itself; a collect's wish waits for the next end.
    void onSpinReply(const Value& result);
    void onCollect(const Value& reply);
    void waitForLastFreeGame(const Value& rate_us);  ///< the player first sees all that he has won
    void playRateUs(const Value& rate_us = {});

    void setPopRateUsType(int type) { _type = type; }
    std::optional<int> getPopRateUsType() const { return _type; }  ///< of the collect; below 0: a spin

private:
    const Handle<ThemeFooter>& _footer;
    bool _isPending = false;
    std::optional<int> _type;
};

}
