/*
 * Counts the requests in flight under one mutex. A constructor adds one, and the destructor takes
 * it off and wakes the waiters at zero.
 */
#include "engine/base/Awaited.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace ravo {

namespace {

struct All {
    std::mutex lock;
    std::condition_variable none;
    int left = 0;
    uint64_t round = 1;  // raised at a time-out, so that requests still pending no longer count
};

All& all() {
    static All& made = *new All;  // outlives every static
    return made;
}

}

Awaited::Awaited() {
    const std::lock_guard holding(all().lock);
    _round = all().round;
    ++all().left;
}

Awaited::~Awaited() {
    const std::lock_guard holding(all().lock);
    // A moved-from object has round 0 and a timed-out one an older round, so neither may lower the
    // count of the present round.
    if (_round == all().round && --all().left == 0) all().none.notify_all();
}

void Awaited::wait(double seconds) {
    std::unique_lock holding(all().lock);
    if (all().none.wait_for(holding, std::chrono::duration<double>(seconds), [] { return all().left == 0; })) return;
    all().left = 0;
    ++all().round;
}

}
