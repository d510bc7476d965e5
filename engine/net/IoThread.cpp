/*
 * Listens on the IPv4 loopback address and passes accepted sockets to a callback, one after the
 * other, on the thread that runs the io_context.
 */
#include "engine/net/IoThread.h"

#include "engine/base/Log.h"

namespace ravo {

using asio::ip::tcp;

Acceptor::Acceptor(asio::io_context& io, uint16_t port, Welcome welcome)
    : _acceptor(io), _pause(io), _welcome(std::move(welcome)) {
    try {
        _acceptor = tcp::acceptor(io, {asio::ip::address_v4::loopback(), port});
        _port = _acceptor.local_endpoint().port();
        // Posted, so that _welcome runs on the loop and not in the constructor's thread. After a
        // failure nothing is posted and the port stays 0.
        asio::post(io, [this] { accept(); });
    } catch (const std::exception& fault) {
        log::error("cannot listen on port {}: {}", port, fault.what());
    }
}

void Acceptor::accept() {
    _acceptor.async_accept([this](asio::error_code error, tcp::socket socket) {
        // The acceptor is closed or gone: its members must not be touched.
        if (error == asio::error::operation_aborted) return;
        if (!error) {
            _welcome(std::move(socket));
            return accept();
        }
        // Most likely too many files are open: trying at once again would only burn time.
        log::error("cannot take a connection: {}", error.message());
        _pause.expires_after(std::chrono::milliseconds(100));
        _pause.async_wait([this](asio::error_code cancelled) {
            if (!cancelled) accept();
        });
    });
}

}
