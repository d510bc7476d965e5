#pragma once
// One column of a slot's board. Where it stands is a curve over time, from the pull back at the start to the last
// bounce: frames only look it up, so long and short ones end on the same symbols.

#include "src/Hosts/Theme/View/SlotCell.h"

#include <limits>

namespace ravo {

/// How reels move. Lengths are in cells, times in seconds.
struct ReelPace {
    double speed = 24;
    double pull = 0.22, pullTime = 0.13;     ///< up, before it rolls down
    double riseTime = 0.2;                   ///< until it has its speed
    double startGap = 0.03, stopGap = 0.26;  ///< from reel to reel
    double bounce = 0.2, bounceTime = 0.26;  ///< past its end, and back
};
constexpr ReelPace kNormalPace{};
constexpr ReelPace kTurboPace{.speed = 34,
                              .pull = 0.1,
                              .pullTime = 0.05,
                              .riseTime = 0.1,
                              .startGap = 0,
                              .stopGap = 0.05,
                              .bounce = 0.14,
                              .bounceTime = 0.16};

class Reel : public Node {
public:
    /// Gives a cell its next symbol: the next of the result, or what rolls by.
    using Next = std::function<void(SlotCell& cell, bool isResult)>;
    Reel(int rows, Size cell, Next next);
    void addCells(const std::function<Own<SlotCell>(int row)>& create);

    /// From the one above the window (row 0) to the one below it.
    std::vector<Handle<SlotCell>> cells;
    SlotCell* getRetCell(int row) const;  ///< nullptr outside of them
    Vec2 center(int row) const;

    void start(const ReelPace& pace, double delay);
    /// After `seconds` at the earliest the result rolls in, so many symbols, and the reel stands on the last ones.
    void stop(double seconds, int symbols);
    double left() const;          ///< cells that a stopping reel has yet to go
    void hurry(double seconds);   ///< a stopping reel lands so soon; one that has just started, as soon as it can
    void setSpeed(double speed);  ///< of the steady roll, until the result comes
    double stopLength(int symbols) const { return symbols / _pace.speed; }

    enum class Event { None, Landed, Rested };
    /// Landed: it touches the end, and bounces from now on. A very long frame may leave it out.
    Event advance(double seconds);
    bool isTurning() const { return _turning; }
    bool isStopping() const { return _turning && _stopAt != kNever; }
    bool isLanded() const { return _landed; }

private:
    static constexpr double kNever = std::numeric_limits<double>::infinity();
    double travel(double time) const;
    void changeSpeed(double time, double speed);
    void beginResult(double time);
    void rollTo(double travel);
    void bringIn();
    void setOffset(double cells) { setPosition({position().x, static_cast<float>(-cells * _cell.height)}); }
    void restack();

    const int _rows;
    const Size _cell;
    Next _next;
    ReelPace _pace;
    double _time = 0;                                   // since it started
    double _lineFrom = 0, _lineTravel = 0, _speed = 0;  // the steady roll: from then and there, so fast
    double _stopAt = kNever;                            // when the result begins to roll in
    double _end = kNever;                               // the travel at which it stands
    double _in = 0;                                     // symbols that have come in
    int _symbols = 0;
    bool _turning = false, _landed = true;
};

}
