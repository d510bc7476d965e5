#pragma once
// The record of a candle challenge: a step for each candle, and at some steps a free and a high prize. The candle
// challenge and the birthday challenge each hold one.

#include "engine/base/Value.h"

#include <functional>
#include <optional>
#include <vector>

namespace ravo {

struct PlainButton;
struct PlainLine;

enum class PrizeLane { Free, High };
PrizeLane laneOfType(std::string_view type);  ///< "free", or any other

struct LanePrizes {
    Value free, high;
};

struct MergedPrizes {
    void add(const Value& more);  ///< none adds nothing

    Value prize = Value::map();
    int count = 0;
};

class CandleTrack {
public:
    int64_t merge(const Value& record);  ///< returns the candles gained; that of a new run gains none
    const Value& record() const { return _record; }

    int64_t currentStep() const { return _record["current_candle"].asInt(); }
    std::optional<int64_t> lastStep() const;                    ///< that has a free prize
    int64_t lastCollectedStep() const;                          ///< of the free prizes; 0 without one
    bool isUnlocked() const { return _record["unlock"] == 1; }  ///< the high prizes are bought

    LanePrizes prizes() const { return {config(PrizeLane::Free), config(PrizeLane::High)}; }
    LanePrizes prizesAt(int64_t step) const;
    const Value& available(PrizeLane lane) const;  ///< the steps whose prizes wait
    bool hasAvailablePrize() const;                ///< the high ones count before they are bought
    bool isAvailable(int64_t step, PrizeLane lane) const;
    MergedPrizes availablePrizes(PrizeLane lane) const;
    MergedPrizes collectablePrizes(bool only_need_free) const;  ///< the high ones only once they are bought

    /// A line for each prize; `collect` makes the button of one that can be collected.
    std::vector<PlainLine> lines(const std::function<PlainButton(int64_t step, PrizeLane lane)>& collect) const;

private:
    const Value& config(PrizeLane lane) const;
    std::vector<int64_t> steps() const;  ///< rising

    Value _record;
};

}
