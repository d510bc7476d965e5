/*
 * Turns a slot's reels behind a clipping window. start sets them off in turn, stop plans when each
 * one ends, and advance moves them with each update, reporting every landing and finally that all
 * stand. _stopping means that a result is under way, and _hurried keeps a fastStop until the next
 * start. Held columns do not start; held cells are copies placed over the window while the reel
 * turns behind them.
 */
#include "src/Hosts/Theme/View/SpinLayer.h"

#include <algorithm>

namespace ravo {

namespace {
constexpr double kExpecting = 1.6;       // seconds that a reel rolls longer
constexpr double kExpectingSpeed = 1.3;  // times the usual one
constexpr double kHurry = 1.8;
}

SpinLayer::SpinLayer(int columns, int rows, Size cell, ReelCalls calls)
    : _rows(rows), _cell(cell), _calls(std::move(calls)), _held(columns), _expecting(columns) {
    setSize({cell.width * static_cast<float>(columns), cell.height * static_cast<float>(rows)});
    Node* window = addChild(std::make_unique<ClipNode>());
    window->setSize(size());
    for (int col = 1; col <= columns; ++col) {
        Reel* reel = window->addChild(std::make_unique<Reel>(
            rows, cell, [this, col](SlotCell& next, bool isResult) { _calls.update(next, col, isResult); }));
        reel->setPosition({cell.width * static_cast<float>(col - 1), 0});
        reel->addCells([&](int row) { return _calls.create(col, row); });
        spins.push_back(reel);
    }
    _heldCells = addChild(Node::create());
    setUpdate([this](double seconds) { advance(seconds); });
}

// A stop that is still under way does not report: its answer is dropped with the layer.
SpinLayer::~SpinLayer() { _stood.drop(); }

SlotCell* SpinLayer::getRetCell(int col, int row) const {
    const Reel* found = reel(col);
    return found ? found->getRetCell(row) : nullptr;
}

std::vector<ReelCell*> SpinLayer::cells(int col) const {
    std::vector<ReelCell*> all;
    if (const Reel* found = reel(col))
        for (const auto& cell : found->cells) all.push_back(cell.get());
    return all;
}

Vec2 SpinLayer::center(int col, int row) const {
    // Reels differ only in their x position, so the first one supplies the row's center for every
    // column.
    return Vec2{_cell.width * static_cast<float>(col - 1), 0} + spins.front()->center(row);
}

void SpinLayer::start(const ReelPace& pace) {
    if (isTurning()) return;
    _pace = pace;
    _hurried = _stopping = false;
    double delay = 0;
    for (int col = 1; col <= columns(); ++col) {
        // A held column uses up no gap: with columns 1 and 2 held, column 3 starts without delay.
        if (isHeld(col)) continue;
        reel(col)->start(pace, delay);
        delay += pace.startGap;
    }
}

void SpinLayer::stop(const std::vector<ReelStop>& stops, double seconds, Once<> stood) {
    _stood = std::move(stood);
    _stopping = true;
    double at = seconds, landing = seconds;
    for (int col = 1; col <= columns(); ++col) {
        const ReelStop stop = col <= static_cast<int>(stops.size()) ? stops[col - 1] : ReelStop{0};
        // Set before standing reels are skipped, so no flag of an earlier spin survives.
        _expecting[col - 1] = stop.expecting && !_hurried;
        if (!reel(col)->isTurning()) continue;
        // With seconds 0.4, stopGap 0.2 and stopLength 0.3, columns 1 and 2 stop at 0.4 and 0.6.
        // An expecting column 3 waits for the landing at 0.9 and stops at 0.9 + 1.6 = 2.5 instead
        // of 0.8.
        if (_expecting[col - 1]) at = landing + kExpecting;
        reel(col)->stop(at, stop.symbols);
        landing = at + reel(col)->stopLength(stop.symbols);
        at += _pace.stopGap;
    }
    // Applies a fastStop that came before the result was known.
    if (_hurried) fastStop();
}

void SpinLayer::fastStop() {
    _hurried = true;
    if (!_stopping) return;
    // Otherwise the next landing would let expect() change the speed of a hurried reel.
    _expecting.assign(_expecting.size(), false);
    double left = 1;
    for (const auto& reel : spins) left = std::max(left, reel->left());
    // The longest way left sets one time for all: 18 left at speed 20 gives 18 / 36 = 0.5.
    for (const auto& reel : spins) reel->hurry(left / (_pace.speed * kHurry));
}

bool SpinLayer::isTurning() const {
    return std::ranges::any_of(spins, [](const auto& reel) { return reel->isTurning(); });
}

void SpinLayer::advance(double seconds) {
    for (int col = 1; col <= columns(); ++col) {
        // Taken before the reel moves, so an event after its landing is not reported as a second
        // one.
        const bool flew = !reel(col)->isLanded();
        if (reel(col)->advance(seconds) != Reel::Event::None && flew) landed(col);
    }
    // If every column is held nothing turns, and stood is answered at the next update.
    if (!_stopping || isTurning()) return;
    _stopping = false;
    // _stood is emptied and _stopping cleared before the call, so the callback can start and stop
    // the reels anew.
    guard("reels stand", [&] { std::exchange(_stood, {})(); });
}

void SpinLayer::landed(int col) {
    guard("a reel lands", [&] {
        if (_calls.landed) _calls.landed(col);
    });
    // Finds the next reel that still turns, passing over held ones, and lets it roll on if it is
    // flagged.
    for (int next = col + 1; next <= columns(); ++next)
        if (reel(next)->isTurning()) return expect(next);
}

void SpinLayer::expect(int col) {
    if (!_expecting[col - 1]) return;
    reel(col)->setSpeed(_pace.speed * kExpectingSpeed);
    guard("a reel rolls on", [&] {
        if (_calls.expecting) _calls.expecting(col);
    });
}

void SpinLayer::hold(int col) {
    if (reel(col)) _held[col - 1] = true;
}

SlotCell* SpinLayer::hold(int col, int row) {
    // A second hold of the same cell answers the existing copy instead of stacking another.
    if (SlotCell* held = heldCell(col, row)) return held;
    const SlotCell* found = row >= 1 && row <= _rows ? getRetCell(col, row) : nullptr;
    if (!found) return nullptr;
    SlotCell* held = _heldCells->addChild(found->copy());
    held->setPosition(center(col, row));
    // Unique while col is within 1 to columns(): with 5 columns, row 1 ends at 10 and row 2 starts
    // at 11. heldCell() must use the same formula.
    held->setTag(row * columns() + col);
    return held;
}

SlotCell* SpinLayer::heldCell(int col, int row) const {
    return static_cast<SlotCell*>(_heldCells->childByTag(row * columns() + col));
}

void SpinLayer::release() {
    _held.assign(_held.size(), false);
    _heldCells->removeAllChildren();
}

}
