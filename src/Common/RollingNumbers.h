#pragma once
// Labels that count up to their number. Each runs in the label's update slot: a new one takes the old one's place, and
// label.setUpdate({}) stops it. Rolls that may get a new target on the way: HControllers/LabelNumRoll.h.

#include "engine/base/Once.h"
#include "engine/scene/Label.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

using NumberParser = std::function<std::string(double)>;

namespace LABEL {

struct CountUp {
    std::string fmt;                 ///< around the number: "+%s"
    std::optional<double> duration;  ///< seconds; left out: digit place by digit place, a value a frame
    NumberParser parser;             ///< in place of `fmt`
    std::vector<double> steps;       ///< what to add to the start, one after the other; left out: 1, 2, 3, 5, 8 ... off
};
/// From `start` up by `off`. On slow frames it takes longer than `duration`: each step shows.
void update(Label& label, double start, double off, CountUp how = {});
/// Along `how.steps` in just `how.duration`, on slow frames with gaps, and then calls back.
void update_strict(Label& label, double start, CountUp how, Once<> callback = {});
/// In equal steps, at most `maxFrameRate` a second.
void updateLongTime(Label& label, double start, double off, double maxFrameRate, double duration,
                    NumberParser coinParse = {});

}

}
