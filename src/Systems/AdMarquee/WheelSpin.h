#pragma once
// The rules of the ad wheel's light. Cells count from 0.

#include "engine/base/Value.h"

#include <bitset>
#include <vector>

namespace ravo {

class WheelCells {
public:
    static constexpr int kCount = 10;

    explicit WheelCells(const Value& collected_list = {});  ///< repeated and foreign values mark nothing
    bool isCollected(int cell) const { return _collected[static_cast<size_t>(cell)]; }
    std::vector<int> inPlay() const;

    struct Step {
        int cell;
        float seconds;
    };
    /// The light's way over the cells in play: whole laps, then on to the won cell.
    std::vector<Step> spinTo(int wonCell) const;

private:
    std::bitset<kCount> _collected;
};

}
