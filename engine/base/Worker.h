#pragma once
// A thread that does one job after the other. For .cpp files: it includes the thread headers.

#include "engine/base/Awaited.h"
#include "engine/base/Function.h"
#include "engine/base/Guard.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace ravo {

class Worker {
public:
    /// A long job asks now and then whether it is to stop. At the end the running one is awaited, the others never run.
    using Job = Function<void(const std::stop_token& stop)>;

    void add(Job job) {
        const std::lock_guard lock(_mutex);
        _tasks.push_back({std::move(job), {}});
        _wake.notify_one();
    }

private:
    struct Task {
        Job job;
        Awaited awaited;
    };
    void run(const std::stop_token& stop) {
        std::unique_lock lock(_mutex);
        while (_wake.wait(lock, stop, [this] { return !_tasks.empty(); }) && !stop.stop_requested()) {
            {
                const Task task = std::move(_tasks.front());
                _tasks.pop_front();
                lock.unlock();
                guard("worker", [&] { task.job(stop); });
            }
            lock.lock();
        }
    }

    std::mutex _mutex;
    std::condition_variable_any _wake;
    std::deque<Task> _tasks;
    std::jthread _thread{[this](const std::stop_token& stop) { run(stop); }};  // last, so that it stops first
};

}
