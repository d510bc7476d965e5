#pragma once
// Timed calls, looked at once a frame. Game thread only; a call may add and cancel, itself included.
// Calls that are due in one frame run in the order of their times, then as they were added. An entry stands still while
// its owner is paused, and goes with it. One that throws is reported and given up.

#include "engine/base/Function.h"
#include "engine/base/Handle.h"

#include <cstdint>
#include <vector>

namespace ravo {

class Scheduler {
public:
    using Id = uint64_t;  ///< 0 is no entry
    Scheduler() = default;
    Scheduler(const Scheduler&) = delete;
    ~Scheduler();

    /// Calls once, `delay` seconds of game time from now; 0 means the next frame.
    Id once(double delay, Function<void()> call) { return add(delay, false, std::move(call), {}); }
    Id once(Owner owner, double delay, Function<void()> call) { return add(delay, false, std::move(call), owner); }
    /// Calls every `interval` seconds, the first time one interval from now; 0 means every frame. At most once a frame.
    Id every(double interval, Function<void()> call) { return add(interval, true, std::move(call), {}); }
    Id every(Owner owner, double interval, Function<void()> call) {
        return add(interval, true, std::move(call), owner);
    }
    void cancel(Id id);
    bool pending(Id id) const;

    void advance(double seconds);  ///< the frame loop's call

private:
    struct Entry {
        Id id;
        double due, interval;
        bool repeats;
        Owner owner;
        Function<void()> call;  // empty while it runs
        bool cancelled = false;
    };
    struct Due {
        double due;
        Id id;
    };
    Id add(double interval, bool repeats, Function<void()> call, Owner owner);
    Entry* find(Id id);
    void run(Id id);

    std::vector<Entry> _entries;  // by id; cancelled ones stay until the next frame
    double _now = 0;
    Id _last = 0;
};

}
