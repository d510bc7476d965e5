#pragma once
// Time and chance are given to the engine, so that a test or a headless play drives them by hand.

#include <cstdint>
#include <random>

namespace ravo {

class Clock {
public:
    virtual ~Clock() = default;
    virtual double now() const = 0;        ///< seconds since 1970, with fractions; the player may change it
    virtual double monotonic() const = 0;  ///< seconds that only grow, also while the computer sleeps; for measuring
};

class SystemClock : public Clock {
public:
    double now() const override;
    double monotonic() const override;
};

/// Stands still until it is moved. The frame loop of a test or journey moves it by each frame's length.
class ManualClock : public Clock {
public:
    explicit ManualClock(double start = 1'800'000'000) : _now(start) {}
    double now() const override { return _now; }
    double monotonic() const override { return _monotonic; }
    void advance(double seconds) {
        _now += seconds;
        _monotonic += seconds;
    }
    void setWallClock(double now) { _now = now; }  ///< what a player does who turns the device's clock

private:
    double _now;
    double _monotonic = 0;
};

class Random {
public:
    explicit Random(uint64_t seed = 1) : _engine(seed) {}
    void seed(uint64_t seed) { _engine.seed(seed); }
    double real();                            ///< 0 <= r < 1, the same on every machine
    int64_t whole(int64_t from, int64_t to);  ///< both ends included

private:
    std::mt19937_64 _engine;
};

}
