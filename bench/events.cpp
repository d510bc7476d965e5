// An event pushed to ten observers, against ten calls through std::function.

#include "bench/Bench.h"
#include "src/Event/EventCenter.h"

#include <functional>
#include <vector>

using namespace ravo;

// Times pushing one event through an EventCenter against calling the same lambda directly from a
// vector of std::function. Both sides make 200,000 calls a turn, so the ratio shows what the
// centre adds to each call.
int main() {
    constexpr int kObservers = 10, kTimes = 20'000;
    int64_t calls = 0;
    EventCenter center;
    std::vector<std::function<void(const Value&)>> functions;
    for (int i = 0; i < kObservers; ++i) {
        const auto observer = [&calls](const Value&) { ++calls; };
        center.registerEvent(EVENTNAMES::USER::REFRESH_COINS, "observer " + std::to_string(i), observer);
        // Other events are registered too, so the centre has to find the right one among eleven
        // names.
        center.registerEvent("another event " + std::to_string(i), "observer", observer);
        functions.emplace_back(observer);
    }
    const Value data = 1;
    const double ratio = bench::ratio(
        [&] {
            for (int i = 0; i < kTimes; ++i) center.pushEvent(EVENTNAMES::USER::REFRESH_COINS, data);
        },
        [&] {
            for (int i = 0; i < kTimes; ++i)
                for (const auto& function : functions) function(data);
        });
    bench::keep(calls);
    return bench::report("events", ratio, 2.5);
}
