#pragma once
// A process that writes without end and is killed in the middle of it.

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdint>
#include <random>

namespace ravo {

/// Calls `write(n)` with n = first, first + 1, ... in a process of its own until that is killed at a random moment, and
/// gives the last n whose call had ended.
template <class F>
int64_t killWhileWriting(int64_t first, std::mt19937& random, F write) {
    int ends[2];
    if (::pipe(ends) != 0) return -1;
    const pid_t child = ::fork();
    if (child == 0) {
        for (int64_t n = first;; ++n) {
            write(n);
            if (::write(ends[1], &n, sizeof n) != sizeof n) ::_exit(1);
        }
    }
    ::close(ends[1]);
    int64_t written = -1, next;
    if (::read(ends[0], &next, sizeof next) == sizeof next) written = next;
    const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(random() % 3000);
    while (std::chrono::steady_clock::now() < end) {
    }
    ::kill(child, SIGKILL);
    while (::read(ends[0], &next, sizeof next) == sizeof next) written = next;
    ::close(ends[0]);
    ::waitpid(child, nullptr, 0);
    return written;
}

}
