#pragma once
// An App beside a true HTTP server on this device.

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/net/HttpServer.h"
#include "tests/client/NoFaults.h"

#include <gmock/gmock.h>

#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>

namespace ravo {

class HttpFixture : public testing::Test {
protected:
    HttpServer server;
    App app{{.draws = false}};
    log::Capture log;
    NoFaults faults;

    /// Frames without length until `done` says so: the clock of the game stands still. Only a failing test waits long.
    template <class F>
    testing::AssertionResult framesUntil(F done) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!done()) {
            if (std::chrono::steady_clock::now() > end) return testing::AssertionFailure() << "it never came";
            app.frame(0);
            std::this_thread::yield();
        }
        return testing::AssertionSuccess();
    }
};

}
