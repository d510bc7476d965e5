/*
 * Sends a fault to the log, then to the sink if one is set. Reports come from any thread, so the
 * sink is shared under a mutex, while the teardown count and the mark against recursion belong to
 * each thread.
 */
#include "engine/base/Guard.h"

#include "engine/base/Log.h"
#include "engine/base/Teardown.h"

#include <exception>
#include <memory>
#include <mutex>

namespace ravo {

namespace {

std::mutex sinkMutex;
std::shared_ptr<const FaultSink> sink;
thread_local int teardowns = 0;

std::shared_ptr<const FaultSink> currentSink() {
    // The copy keeps the sink alive during its call, even if it is replaced meanwhile, and the
    // call runs without the lock.
    std::lock_guard lock(sinkMutex);
    return sink;
}

}

Teardown::Teardown() { ++teardowns; }
Teardown::~Teardown() { --teardowns; }

void setFaultSink(FaultSink next) {
    auto made = next ? std::make_shared<const FaultSink>(std::move(next)) : nullptr;
    std::lock_guard lock(sinkMutex);
    sink = std::move(made);
}

void reportFault(std::string_view where, std::string_view what) noexcept {
    thread_local bool reporting = false;  // a sink that itself fails is not asked about that
    if (teardowns > 0 && what == "was never called") return;
    try {
        log::error("{}: {}", where, what);
        const auto hearer = reporting ? nullptr : currentSink();
        if (!hearer) return;
        reporting = true;
        (*hearer)(where, what);
    } catch (...) {
    }
    reporting = false;
}

void detail::reportCurrentException(std::string_view where) noexcept {
    try {
        // Throws the exception being handled once more to learn its type, so this must be called
        // from within a catch block.
        throw;
    } catch (const std::exception& fault) {
        reportFault(where, fault.what());
    } catch (...) {
        reportFault(where, "an exception of unknown type");
    }
}

}
