/*
 * Runs a jackpot meter as a repeating action on its node. Each tick may advance the increment in
 * the shared record, then shows this meter's reset value plus that increment. When a report has
 * come, follow() changes the record's rate, so the meters that share it speed up together.
 */
#include "src/HControllers/JackpotUpdateClass.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"

#include <algorithm>

namespace ravo {

static constexpr int kTicker = 11111111;    // the action's tag
static constexpr double kCatchUpTime = 30;  // seconds: the server's next report comes then

void JackpotUpdateClass::initial(bool allowK) {
    _allowK = allowK;
    _paused = false;
}

void JackpotUpdateClass::startRoll(std::shared_ptr<JackpotPoolRecord> record) {
    stopRoll();
    updateRollData(std::move(record));
    if (!_record) return;
    show();
    updateJackpotScale();
    node().run(action::forever(
                   action::sequence(action::wait(static_cast<float>(updateTime)), action::call([this] { tick(); }))),
               kTicker);
}

void JackpotUpdateClass::updateRollData(std::shared_ptr<JackpotPoolRecord> record) {
    _record = std::move(record);
    // tick() reads _record unchecked, so the action must not outlive it. A later record given here
    // doesn't start the action again; that takes startRoll().
    if (!_record) return stopRoll();
    _resetValue = _record->resetValue;
    _baseRate = _record->increaseRate;
    _ticks = _record->ticks;
    _handedOver = true;
}

void JackpotUpdateClass::tick() {
    if (_paused) return;
    // All meters of a record count along, and the first to reach a tick advances it. On slow frames they are up to two
    // ticks apart; one further behind has missed some, and joins in again.
    _ticks = std::max(_ticks + 1, _record->ticks - 2);
    // With the record at 12, a meter going from 12 to 13 adds the rate; the next one to reach 13
    // only shows the sum. A meter at 7 jumps to max(8, 10) = 10 and adds nothing until it passes
    // the record.
    if (_ticks > _record->ticks) {
        _record->increment = _record->increment.value_or(0) + _record->increaseRate;
        _record->ticks = _ticks;
    }
    show();
    if (!_handedOver && !_record->isUpdated) return;
    _handedOver = _record->isUpdated = false;
    follow();
    updateJackpotScale();
}

void JackpotUpdateClass::follow() {
    if (!_record->aimIncrement) return;
    const double missing = *_record->aimIncrement - _record->increment.value_or(0);
    if (missing > 0) {
        // The gap is spread over 30 s: 480 missing gives 480 / 30 / 16 = 1 more per tick. It
        // builds on _baseRate, so that successive reports don't pile up.
        _record->increaseRate = _baseRate + missing / kCatchUpTime * updateTime;
    } else {
        // At or past the aim, the server's figure replaces the increment, so the meter may drop
        // here.
        _record->increment = std::exchange(_record->aimIncrement, {});
        _record->increaseRate = _baseRate;
    }
}

void JackpotUpdateClass::show() {
    auto* label = dynamic_cast<Label*>(&node());
    if (!label) return;
    const std::string text = parserFunc(getShowValue());
    const bool refit = text.size() != label->text().size();
    label->setText(text);
    if (refit) updateJackpotScale();
}

void JackpotUpdateClass::updateJackpotScale() {
    if (maxWidth <= 0) return;
    const float width = node().size().width;
    node().setScale(width > 0 ? std::min(baseScale, maxWidth / width) : baseScale);
}

void JackpotUpdateClass::stopRoll() { node().stopAction(kTicker); }

void JackpotUpdateClass::pauseRoll() {
    // The action runs on, but tick() returns at once; other meters of the record may still advance
    // it.
    _paused = true;
    updateJackpotScale();
}

void JackpotUpdateClass::resumeRoll() {
    _paused = false;
    updateJackpotScale();
}

std::string JackpotUpdateClass::parserFunc(double value) const {
    return _allowK ? COIN_PARSER(value / 1000) + "K" : COIN_PARSER(value);
}

double JackpotUpdateClass::getShowValue() const { return _record ? _resetValue + _record->increment.value_or(0) : 0; }

double JackpotUpdateClass::getAimValue() const {
    return _record ? _resetValue + _record->aimIncrement.value_or(_record->increment.value_or(0)) : 0;
}

}
