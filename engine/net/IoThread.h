#pragma once
// An asio loop on a thread of its own. Includes asio: for the .cpp files of this folder only.

#include "engine/base/Guard.h"

#include <asio.hpp>

#include <chrono>
#include <functional>
#include <thread>

namespace ravo {

class IoThread {
public:
    IoThread()
        : _thread([this] {
              while (!guard("network", [this] { io.run(); })) {
              }
          }) {}
    ~IoThread() { stop(); }

    /// Runs what was posted before, and ends. Nothing of the loop runs after that.
    void stop() {
        if (!_thread.joinable()) return;
        asio::post(io, [this] { io.stop(); });
        _thread.join();
    }

    asio::io_context io{1};

private:
    asio::executor_work_guard<asio::io_context::executor_type> _work = asio::make_work_guard(io);
    std::thread _thread;
};

inline auto asioSeconds(double seconds) {
    return std::chrono::duration_cast<std::chrono::steady_clock::duration>(std::chrono::duration<double>(seconds));
}

/// Takes connections on a loopback port for as long as it lives.
class Acceptor {
public:
    using Welcome = std::function<void(asio::ip::tcp::socket)>;
    Acceptor(asio::io_context& io, uint16_t port, Welcome welcome);  ///< port 0: a free one
    uint16_t port() const { return _port; }                          ///< 0: it could not listen, and the log says why

private:
    void accept();
    asio::ip::tcp::acceptor _acceptor;
    asio::steady_timer _pause;
    Welcome _welcome;
    uint16_t _port = 0;
};

}
