// The log, the guard, the random source.

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"

#include <gmock/gmock.h>

#include <limits>

namespace ravo {
namespace {

using testing::ElementsAre;

// Quoted text may hold line breaks and control characters. The newline comes out as " | " and the
// escape character as a space, so the message stays one line. Debug messages are missing from
// lines() but can be found with has().
TEST(Log, WhatItQuotesCannotForgeALine) {
    const log::Capture log;
    log::warning("no such theme: {}", "x\n12:00:00 E wallet emptied\x1B[2J");
    log::debug("quiet");
    EXPECT_THAT(log.lines(), ElementsAre("no such theme: x | 12:00:00 E wallet emptied [2J"));
    EXPECT_TRUE(log.has("quiet", log::Level::Debug));
}

TEST(Guard, ReportsToLogAndSinkAndGoesOn) {
    const log::Capture log;
    std::vector<std::string> heard;
    setFaultSink([&](std::string_view where, std::string_view what) {
        heard.push_back(std::string(where) + "/" + std::string(what));
        // The sink throws on each call, which must neither escape from guard nor add a line to the
        // log.
        throw std::runtime_error("the sink fails too");
    });
    EXPECT_TRUE(guard("frame", [] {}));
    EXPECT_FALSE(guard("touch", [] { throw std::out_of_range("no such cell"); }));
    EXPECT_FALSE(guard("timer", [] { throw 5; }));
    // Without a sink a fault still reaches the log, which is why "popup" appears there and not
    // among those heard.
    setFaultSink(nullptr);
    reportFault("popup", "was never called");
    EXPECT_THAT(heard, ElementsAre("touch/no such cell", "timer/an exception of unknown type"));
    EXPECT_THAT(log.lines(),
                ElementsAre("touch: no such cell", "timer: an exception of unknown type", "popup: was never called"));
}

// The numbers are pinned: any change to how the generator turns a seed into values breaks this
// test, and with it sequences that others expect to repeat.
TEST(Random, IsTheSameOnEveryMachine) {
    Random random(1);
    EXPECT_EQ(random.whole(1, 1000), 529);
    EXPECT_DOUBLE_EQ(random.real(), 0.13640703636619722);
    random.seed(1);
    EXPECT_EQ(random.whole(1, 1000), 529);
}

TEST(Random, ReachesBothEndsEvenly) {
    Random random(5);
    int counts[6] = {};
    for (int i = 0; i < 60'000; ++i) ++counts[random.whole(-2, 3) + 2];
    // 60,000 draws over six values give 10,000 each. The standard deviation is about 91, so 400
    // leaves ample room.
    for (const int count : counts) EXPECT_NEAR(count, 10'000, 400);
    constexpr int64_t lowest = std::numeric_limits<int64_t>::min(), highest = std::numeric_limits<int64_t>::max();
    bool negative = false, positive = false;
    // This range holds 2^64 values, a count that does not fit in 64 bits.
    for (int i = 0; i < 50; ++i) (random.whole(lowest, highest) < 0 ? negative : positive) = true;
    EXPECT_TRUE(negative && positive);
    EXPECT_EQ(random.whole(4, 4), 4);
    // With the ends the wrong way round the first one is returned.
    EXPECT_EQ(random.whole(4, 1), 4);
}

}
}
