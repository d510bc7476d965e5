/*
 * Rolls a ring of cells down one column and stops it on a given result. start() lays out the
 * curve, advance() adds the frame's time and looks up the travel, and rollTo() brings in as many
 * symbols as that travel asks for, each filled by _next. stop() only sets when the result may
 * begin; beginResult() then fixes the travel at which the reel stands.
 */
#include "src/Hosts/Theme/View/Reel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ravo {

Reel::Reel(int rows, Size cell, Next next) : _rows(rows), _cell(cell), _next(std::move(next)) {
    setSize({cell.width, cell.height * static_cast<float>(rows)});
}

void Reel::addCells(const std::function<Own<SlotCell>(int row)>& create) {
    for (int row = 0; row <= _rows + 1; ++row) {
        cells.push_back(addChild(create(row), row));
        cells.back()->setPosition(center(row));
    }
}

SlotCell* Reel::getRetCell(int row) const {
    return row >= 0 && row < static_cast<int>(cells.size()) ? cells[row].get() : nullptr;
}

// The y axis points up. With 3 rows of height 100, row 0 lies at 350, above the window, and row 4
// at -50, below it.
Vec2 Reel::center(int row) const { return {_cell.width / 2, (static_cast<float>(_rows - row) + 0.5f) * _cell.height}; }

void Reel::start(const ReelPace& pace, double delay) {
    _pace = pace;
    // The delay is negative time, for which travel() stays at 0.
    _time = -delay;
    _speed = pace.speed;
    _lineFrom = pace.pullTime + pace.riseTime;
    // Where the rise ends, so that the steady roll joins it without a jump: at the normal pace 24
    // * 0.2 / 2 - 0.22 = 2.18 cells.
    _lineTravel = pace.speed * pace.riseTime / 2 - pace.pull;
    _stopAt = _end = kNever;
    _in = 0;
    _turning = true;
    _landed = false;
}

void Reel::stop(double seconds, int symbols) {
    if (!_turning || _end != kNever) return;
    // The result waits for the steady roll, as beginResult() replaces the curve by a straight
    // line.
    _stopAt = std::max(_time + seconds, _lineFrom);
    _symbols = std::max(symbols, _rows + 1);  // fewer would leave old symbols on the board
}

double Reel::left() const {
    if (!isStopping() || _landed) return 0;
    return (_end == kNever ? _in + _symbols : _end) - travel(_time);
}

void Reel::hurry(double seconds) {
    if (!isStopping() || _landed) return;
    if (_time < _lineFrom) {
        _stopAt = _lineFrom;
        return;
    }
    if (_end == kNever) beginResult(_time);
    // The remaining cells set the speed: 5 cells in 0.25 s make 20 a second.
    changeSpeed(_time, left() / seconds);
}

void Reel::setSpeed(double speed) {
    if (_turning && _end == kNever && _time >= _lineFrom) changeSpeed(_time, speed);
}

/// How far it has come, in cells down.
double Reel::travel(double time) const {
    if (time <= 0) return 0;
    if (time >= _lineFrom) return _lineTravel + _speed * (time - _lineFrom);
    const double rising = time - _pace.pullTime;
    if (rising < 0) return -_pace.pull * std::sin(std::numbers::pi / 2 * time / _pace.pullTime);
    return _pace.speed * rising * rising / (2 * _pace.riseTime) - _pace.pull;
}

void Reel::changeSpeed(double time, double speed) {
    // The travel has to be taken from the old line before its start and speed are replaced, or the
    // reel would jump.
    _lineTravel = travel(time);
    _lineFrom = time;
    _speed = speed;
}

Reel::Event Reel::advance(double seconds) {
    if (!_turning) return Event::None;
    _time += seconds;
    // Begins at _stopAt and not at the frame's own time, so a long frame does not shift the
    // result.
    if (_end == kNever && _time >= _stopAt) beginResult(_stopAt);
    const double now = travel(_time);
    if (now < _end) {
        rollTo(now);
        return Event::None;
    }
    rollTo(_end);
    // The time since the steady roll crossed _end, as a share of the bounce.
    const double bounced = (_time - _lineFrom - (_end - _lineTravel) / _speed) / _pace.bounceTime;
    if (bounced < 1) {
        // x(1 - x)² peaks at 4/27 for x = 1/3, and 6.75 is 27/4, so the peak is exactly the pace's
        // bounce.
        setOffset(_pace.bounce * 6.75 * bounced * (1 - bounced) * (1 - bounced));  // furthest after a third of the time
        return std::exchange(_landed, true) ? Event::None : Event::Landed;
    }
    _turning = false;
    _landed = true;
    restack();
    return Event::Rested;
}

void Reel::beginResult(double time) {
    // Symbols due before this moment come in while _end is still kNever, so _next gives them as
    // passing ones and not as the result.
    rollTo(travel(time));
    changeSpeed(time, _pace.speed);
    _end = _in + _symbols;
}

void Reel::rollTo(double travel) {
    while (_in + 1 <= travel) bringIn();
    setOffset(travel - _in);
}

/// The cell that has left the window at its foot comes in again above it.
void Reel::bringIn() {
    std::ranges::rotate(cells, cells.end() - 1);
    for (int row = 0; row <= _rows + 1; ++row) cells[row]->setPosition(center(row));
    ++_in;
    const bool isResult = _end != kNever;
    // A symbol with n more to come ends in row n. With 3 rows, those with 4 or fewer to come are
    // still among the cells at the end and come in sharp.
    const bool stays = isResult && _end - _in <= _rows + 1;
    cells.front()->setFast(!stays && _time >= _lineFrom);
    _next(*cells.front(), isResult);
}

/// A lower symbol lies on the one above it.
void Reel::restack() {
    for (int row = 0; row <= _rows + 1; ++row) {
        cells[row]->setFast(false);
        cells[row]->setZOrder(row);
    }
}

}
