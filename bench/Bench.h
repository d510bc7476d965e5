#pragma once
// What the benchmarks share. A figure is a ratio taken in one run, so that it means the same on every machine.

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

namespace ravo::bench {

constexpr double kFrameSeconds = 1.0 / 60;

/// The processor time that this thread has had: what else the machine does is no part of it.
inline double threadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

template <class F>
double secondsOf(F&& work) {
    const double start = threadSeconds();
    work();
    return threadSeconds() - start;
}

/// For turns that differ in their work, where the best one would flatter.
inline double median(std::vector<double> turns) {
    std::ranges::sort(turns);
    return turns[turns.size() / 2];
}

/// How many times as long `ours` takes as `theirs`. They take turns; the best turn of each counts, so that a busy
/// machine disturbs neither.
template <class Ours, class Theirs>
double ratio(Ours&& ours, Theirs&& theirs, int turns = 30) {
    double best = 1e9, bestOfTheirs = 1e9;
    for (int i = 0; i < turns; ++i) {
        best = std::min(best, secondsOf(ours));
        bestOfTheirs = std::min(bestOfTheirs, secondsOf(theirs));
    }
    return best / bestOfTheirs;
}

/// For `return report(...)` at the end of main.
inline int report(const char* name, double figure, double limit) {
    std::printf("%s %.3g %g\n", name, figure, limit);
    return figure <= limit ? 0 : 1;
}

/// Keeps the compiler from leaving out work whose result nobody reads.
template <class T>
void keep(const T& result) {
    asm volatile("" : : "g"(&result) : "memory");
}

}
