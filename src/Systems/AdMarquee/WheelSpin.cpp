/*
 * Plans the light's whole run in advance, from the won cell to a list of cells and the seconds
 * spent on each. Collected cells drop out first. The number of steps is then whole laps plus the
 * won cell's rank, so the run must end there, and the pace is spread over that number.
 */
#include "src/Systems/AdMarquee/WheelSpin.h"

#include <algorithm>

namespace ravo {

namespace {

/// By the number of cells in play, of which each is a multiple.
constexpr int kLapSteps[] = {30, 30, 30, 42, 44, 45, 48, 49, 56, 54, 60};
constexpr float kFastestStep = 0.04f;

float triangular(int n) { return static_cast<float>(n * (n + 1) / 2); }

// Speeds up over 8 steps from 0.34 s to about 0.05 s, holds 0.04 s, then slows over the last 18.
// Any `count` but 1 must be at least 18, or the subtraction below wraps; two cells in play already
// give 31.
std::vector<float> stepDelays(size_t count) {
    constexpr size_t kSlowingSteps = 18;
    std::vector<float> delays;
    for (int left = 8; left > 0; --left) delays.push_back(kFastestStep + 0.25f / 30 * triangular(left));
    if (count == 1) return {delays.front() / 2};

    delays.resize(count - kSlowingSteps, kFastestStep);
    const auto slowDown = [&](int steps, float rate) {
        const float from = delays.back();
        for (int step = 1; step <= steps; ++step) delays.push_back(from + rate * triangular(step));
    };
    slowDown(10, 0.1f / 30);
    slowDown(4, 0.45f / 30);
    slowDown(4, 0.45f / 30);
    delays[count - 2] *= 1.25f;
    delays[count - 1] /= 2;
    return delays;
}

}

WheelCells::WheelCells(const Value& collected_list) {
    for (const Value& entry : collected_list.items())
        if (const int64_t cell = entry.asInt(-1); cell >= 0 && cell < kCount) _collected.set(static_cast<size_t>(cell));
}

std::vector<int> WheelCells::inPlay() const {
    std::vector<int> cells;
    for (int cell = 0; cell < kCount; ++cell)
        if (!isCollected(cell)) cells.push_back(cell);
    return cells;
}

std::vector<WheelCells::Step> WheelCells::spinTo(int wonCell) const {
    WheelCells withWon = *this;  // the light ends on the server's cell, even if that is drawn as won
    withWon._collected.reset(static_cast<size_t>(wonCell));
    const std::vector<int> cells = withWon.inPlay();
    const auto rank = std::ranges::find(cells, wonCell) - cells.begin() + 1;
    // With cells 2, 5 and 7 in play and 5 won, the rank is 2 and the count 42 + 2 = 44. The last
    // step has index 43, and 43 % 3 = 1 picks cell 5.
    const size_t count = cells.size() == 1 ? 1 : static_cast<size_t>(kLapSteps[cells.size()] + rank);
    std::vector<Step> steps;
    for (const float seconds : stepDelays(count)) steps.push_back({cells[steps.size() % cells.size()], seconds});
    return steps;
}

}
