#pragma once
// Timed calls, looked at once a frame. Game thread only; a call may add and cancel, itself included.

#include "engine/base/Handle.h"

#include <functional>
#include <memory>

namespace ravo {

class Scheduler {
public:
    using Id = uint64_t;  ///< 0 is no entry
    Scheduler();
    ~Scheduler();

    /// Calls once, `delay` seconds of game time from now; 0 means the next frame.
    Id once(double delay, std::function<void()> call) { return add(delay, false, std::move(call), {}); }
    Id once(const Tracked* owner, double delay, std::function<void()> call) { return add(delay, false, std::move(call), owner); }
    /// Calls every `interval` seconds, the first time one interval from now; 0 means every frame.
    Id every(double interval, std::function<void()> call) { return add(interval, true, std::move(call), {}); }
    Id every(const Tracked* owner, double interval, std::function<void()> call) { return add(interval, true, std::move(call), owner); }
    void cancel(Id id);
    bool pending(Id id) const;

    void advance(double seconds);  ///< the frame loop's call

private:
    Id add(double interval, bool repeat, std::function<void()> call, AnyHandle owner);
    struct Entries;
    std::unique_ptr<Entries> _entries;
};

}
