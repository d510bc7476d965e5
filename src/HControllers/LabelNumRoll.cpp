/*
 * Rolls a label's number to a target with a repeating action. nrStartRoll() derives the step from
 * distance and duration, and step() adds it with some jitter until the value equals _end. A new
 * target during a roll changes _end and _step under the running action.
 */
#include "src/HControllers/LabelNumRoll.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"

#include <algorithm>
#include <cmath>

namespace ravo {

static constexpr int kRoll = 10101010;  // the action's tag

void LabelNumRoll::nrInit(double beginNum, int secFrame, NumberParser parserFunc) {
    _current = beginNum;
    _perSecond = std::max(1, secFrame);
    _parser = std::move(parserFunc);
}

void LabelNumRoll::nrStartRoll(std::optional<double> beginNum, double endNum, double playDur, NumberParser parserFunc,
                               Hooks hooks) {
    if (beginNum) _current = *beginNum;
    _end = endNum;
    if (parserFunc) _parser = std::move(parserFunc);
    // From 0 to 1000 in 1 s at 25 steps a second gives 40. From 0 to 10 gives 0.4, floored to 0
    // and then made 1; downwards, -0.4 floors to -1, so the direction holds.
    _step = std::floor((_end - _current) / std::max(1.0, std::ceil(playDur * _perSecond)));
    if (_step == 0) _step = 1;
    if (node().hasAction(kRoll)) return;

    _hooks = std::move(hooks);
    show();
    node().run(action::forever(action::sequence(action::wait(1.0f / static_cast<float>(_perSecond)),
                                                action::call([this] { step(); }))),
               kRoll);
}

// Hooks are called as copies: one may start the next roll, which replaces them.
void LabelNumRoll::step() {
    if (_current == _end) return nrStopRoll();
    const double jitter = std::floor(std::abs(_step) * 0.2);
    // A step of 40 has a jitter of 8, so the value moves by 32 to 48.
    _current += _step + std::floor(app().random().real() * (2 * jitter + 1)) - jitter;
    // Overshoot is cut to exactly _end, as the roll ends only on equality.
    if (_step > 0 ? _current > _end : _current < _end) _current = _end;
    show();
    if (const auto hears = _hooks.nrValueFunc) hears(_current);
}

void LabelNumRoll::show() {
    if (const auto shows = _hooks.setStringFunc) return shows(_current);
    write(_parser);
}

void LabelNumRoll::write(const NumberParser& parser) {
    if (auto* label = dynamic_cast<Label*>(&node()))
        label->setText(parser ? parser(_current) : dealValueToRetString(_current));
}

void LabelNumRoll::nrSetCurValue(double val, const NumberParser& parser) {
    // Setting _end too makes a running roll stop at its next step.
    _current = _end = val;
    write(parser ? parser : _parser);
}

void LabelNumRoll::nrStopRoll() { node().stopAction(kRoll); }

void LabelNumRoll::nrOverRoll() {
    nrStopRoll();
    nrSetCurValue(_end);
}

void cleanLabelNumRoll(const Node* label) {
    if (auto* roll = label ? label->component<LabelNumRoll>() : nullptr) roll->nrStopRoll();
}

}
