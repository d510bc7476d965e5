#pragma once
// Does one job after the other on a thread, which lives only while there are some. For .cpp files: it includes the
// thread headers.

#include "engine/base/Awaited.h"
#include "engine/base/Function.h"
#include "engine/base/Guard.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace ravo {

class Worker {
public:
    /// A long job asks now and then whether it is to stop. At the end the running one is awaited, the others never run.
    using Job = Function<void(const std::stop_token& stop)>;

    ~Worker() {
        _stop.request_stop();
        std::unique_lock lock(_mutex);
        _idle.wait(lock, [this] { return !_isBusy; });
    }
    void add(Job job) {
        const std::lock_guard lock(_mutex);
        _tasks.push_back({std::move(job), {}});
        if (!std::exchange(_isBusy, true)) std::thread([this] { run(); }).detach();
    }

private:
    struct Task {
        Job job;
        Awaited awaited;
    };
    void run() {
        std::unique_lock lock(_mutex);
        while (!_tasks.empty() && !_stop.stop_requested()) {
            {
                const Task task = std::move(_tasks.front());
                _tasks.pop_front();
                lock.unlock();
                guard("worker", [&] { task.job(_stop.get_token()); });
            }
            lock.lock();
        }
        _isBusy = false;
        _idle.notify_all();  // under the lock: once that is free, the worker may be gone
    }

    std::stop_source _stop;
    std::mutex _mutex;
    std::condition_variable _idle;
    std::deque<Task> _tasks;
    bool _isBusy = false;
};

}
