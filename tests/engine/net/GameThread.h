#pragma once
// Plays the game thread: keeps what workers post, and runs it while it waits for something.

#include "engine/base/Function.h"

#include <gtest/gtest.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>

namespace ravo {

class GameThread {
public:
    Post post() {
        return [this](Function<void()> call) {
            std::lock_guard holding(_lock);
            _posted.push_back(std::move(call));
            _changed.notify_one();
        };
    }

    /// Runs posted calls one by one until `done` says so. Only a test that fails waits out the minute.
    template <class F>
    testing::AssertionResult runUntil(F done) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!done()) {
            std::unique_lock holding(_lock);
            if (!_changed.wait_until(holding, end, [&] { return !_posted.empty(); }))
                return testing::AssertionFailure() << "nothing more came";
            const auto call = std::move(_posted.front());
            _posted.pop_front();
            holding.unlock();
            call();
        }
        return testing::AssertionSuccess();
    }

    size_t waiting() {
        std::lock_guard holding(_lock);
        return _posted.size();
    }

private:
    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<Function<void()>> _posted;
};

}
