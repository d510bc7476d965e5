/*
 * Makes labels count up by building a list of offsets from the start value and installing an
 * update function that shows them one after the other. update() shows one offset at a time and may
 * run late, update_strict() picks the offset by elapsed time, and updateLongTime() builds an even
 * list and hands it to update(). The functions hold the label by handle, and clear its update slot
 * when done.
 */
#include "src/Common/RollingNumbers.h"

#include "src/Common/Fonts.h"
#include "src/Common/FormatText.h"

#include <algorithm>
#include <cmath>

namespace ravo::LABEL {

namespace {

constexpr double kRoundingError = 1e-9;  // six frames of 1/60 s are not quite 0.1 s

/// Adds 1, 2, 3, 5, 8 ... below `off`, each on top of `base`.
void hurry(std::vector<double>& steps, double base, double off) {
    for (double term = 1, next = 2; term < off; next += std::exchange(term, next)) steps.push_back(base + term);
}

// For 10: 1, 2, 3, 5, 8, 10. `off` is added even when it is 0, so the list is never empty and can
// be divided by.
std::vector<double> defaultSteps(double off) {
    std::vector<double> steps;
    hurry(steps, 0, off);
    steps.push_back(off);
    return steps;
}

/// 250 goes by way of 100 and 200.
std::vector<double> stepsByDigits(double off) {
    // Zero, negative numbers and NaN have no leading digit to work with, so they take a single
    // step.
    if (!(off >= 1)) return {off};
    const double unit = std::pow(10, std::floor(std::log10(off))), leading = std::floor(off / unit);
    std::vector<double> steps;
    const auto climb = [&](double base, double by) {
        hurry(steps, base, by);
        steps.push_back(base + by);
    };
    // 250 has unit 100 and leading digit 2: two climbs end on 100 and 200, then the rest of 50
    // goes 201, 202, 203, 205 ... 234, 250.
    for (double pass = 0; pass < leading; ++pass) climb(pass * unit, unit);
    if (const double rest = std::fmod(off, unit); rest > 0) climb(leading * unit, rest);
    return steps;
}

// Moves the parser or the format out of `how`, so it can be called once for each CountUp.
NumberParser parserOf(CountUp& how) {
    if (how.parser) return std::move(how.parser);
    if (how.fmt.empty()) return [](double number) { return int2String(number); };
    return [fmt = std::move(how.fmt)](double number) {
        const Value value = int2String(number);
        return formatText(fmt, {&value, 1});
    };
}

}

void update(Label& label, double start, double off, CountUp how) {
    if (!how.duration) {
        how.steps = stepsByDigits(off);
    } else if (how.steps.empty()) {
        how.steps = defaultSteps(off);
    }
    // Must be worked out before the steps are moved into the function below. Ten steps in one
    // second give 0.1 s each; without a duration it is just below 0, so each frame shows a step.
    const double delay = how.duration.value_or(0) / static_cast<double>(how.steps.size()) - kRoundingError;
    label.setUpdate([shown = Handle(&label), start, delay, parser = parserOf(how), steps = std::move(how.steps),
                     next = size_t{0}, waited = 0.0](double seconds) mutable {
        waited += seconds;
        if (next == steps.size()) return shown->setUpdate({});
        if (waited < delay) return;
        // Time beyond the delay is dropped, not carried over, so a slow frame skips no step.
        waited = 0;
        shown->setText(parser(start + steps[next++]));
    });
}

void update_strict(Label& label, double start, CountUp how, Once<> callback) {
    const double duration = how.duration.value_or(0);
    if (how.steps.empty()) how.steps.push_back(0);
    label.setUpdate([shown = Handle(&label), start, duration, parser = parserOf(how), steps = std::move(how.steps),
                     done = callback.share(), passed = 0.0](double seconds) mutable {
        passed += seconds;
        const auto count = static_cast<double>(steps.size());
        // Four steps in 2 s: at 0.6 s ceil(1.2) picks the second, at 2.1 s ceil(4.2) is past the
        // last and ends the roll.
        const double step = std::max(1.0, std::ceil(passed * count / duration));
        if (step <= count) return shown->setText(parser(start + steps[static_cast<size_t>(step) - 1]));
        shown->setText(parser(start + steps.back()));
        // Cleared before the callback, so that a new roll started there on this label stays.
        shown->setUpdate({});
        if (done) done();
    });
}

void updateLongTime(Label& label, double start, double off, double maxFrameRate, double duration,
                    NumberParser coinParse) {
    // 1000 in 2 s at 30 a second gives 60 steps of about 16.7, shown as 17, 34, 50 ..., after a
    // lead-in of 1, 2, 3, 5, 8, 13. A small `off` gets steps of 1.
    const double count = std::min(off / duration, maxFrameRate) * duration;
    std::vector<double> steps;
    hurry(steps, 0, std::min(off, off / count));
    for (double i = 1; i <= count; ++i) steps.push_back(std::min(std::ceil(i * off / count), off));
    // `count` need not be whole, so the loop may stop short of `off`.
    steps.push_back(off);
    if (!coinParse) coinParse = parseValueWithoutKB;
    update(label, start, off, {.duration = duration, .parser = std::move(coinParse), .steps = std::move(steps)});
}

}
