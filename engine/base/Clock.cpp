#include "engine/base/Clock.h"

#include <chrono>
#include <ctime>

namespace ravo {

double SystemClock::now() const {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

/// The standard steady clock stands still while the computer sleeps.
double SystemClock::monotonic() const {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double Random::real() { return static_cast<double>(_engine() >> 11) * 0x1p-53; }

int64_t Random::whole(int64_t from, int64_t to) {
    if (from >= to) return from;
    const uint64_t span = static_cast<uint64_t>(to) - static_cast<uint64_t>(from) + 1;
    if (span == 0) return static_cast<int64_t>(_engine());
    // The numbers above the last full span would favour the low answers.
    const uint64_t surplus = -span % span;
    uint64_t drawn = _engine();
    while (drawn < surplus) drawn = _engine();
    return static_cast<int64_t>(static_cast<uint64_t>(from) + drawn % span);
}

}
