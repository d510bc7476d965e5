#pragma once

#include <cstdint>
#include <utility>

namespace ravo {

/// What the game thread has asked another thread for, and is told by a post. By the system's clock that comes when it
/// comes; a frame that is played by hand waits for it first, so that a journey has it in the same frame on every run.
/// Hold one from the request until the answer is posted.
class Awaited {
public:
    Awaited();
    Awaited(Awaited&& other) noexcept : _round(std::exchange(other._round, 0)) {}
    Awaited& operator=(Awaited&&) = delete;
    ~Awaited();

    /// Until none is left. What takes longer than `seconds` is never waited for again.
    static void wait(double seconds);

private:
    uint64_t _round;  // 0: moved away
};

}
