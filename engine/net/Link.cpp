/*
 * Carries framed messages over one socket, plain or TLS, in two independent chains of asynchronous
 * calls. The reading chain alternates between a length and a body, and take() hands each body to a
 * hook. The writing chain sends the front of a queue until the queue is empty. Pending calls hold
 * a shared_ptr to the link, so it must be owned by one before start() or send(). There is no lock:
 * everything has to run on the link's one thread. A failure in either chain goes through end(),
 * which closes the socket and reports once.
 */
#include "engine/net/Link.h"

#include "engine/base/Log.h"

#include <fmt/format.h>
#include <netinet/tcp.h>

namespace ravo {

namespace {

// The length bytes count too, so four waiting messages of full length already exceed it.
constexpr size_t mostWaiting = 4 * Link::longest;

/// A peer that vanished without a word is noticed after some 20 seconds, before a slot gives up its spin.
void watch(asio::ip::tcp::socket& socket) {
    asio::error_code ignored;
    socket.set_option(asio::ip::tcp::no_delay(true), ignored);
    socket.set_option(asio::socket_base::keep_alive(true), ignored);
    // Probes alone would need 15 + 3 * 5 = 30 seconds on a silent line. The user timeout, in
    // milliseconds, ends it sooner and also covers sent data that is never acknowledged.
    for (const auto& [option, value] :
         {std::pair{TCP_KEEPIDLE, 15}, {TCP_KEEPINTVL, 5}, {TCP_KEEPCNT, 3}, {TCP_USER_TIMEOUT, 20'000}})
        ::setsockopt(socket.native_handle(), IPPROTO_TCP, option, &value, sizeof value);
}

}

Link::Link(asio::ip::tcp::socket socket, asio::ssl::context& context, bool secure)
    : _stream(std::move(socket), context), _secure(secure) {
    watch(_stream.next_layer());
}

std::string Link::frame(std::string text) {
    if (text.size() > longest) {
        log::error("a message of {} bytes is too long to be sent", text.size());
        return {};
    }
    const size_t size = text.size();
    // 300 bytes give 0, 0, 1, 44. Even an empty text yields four bytes, so an empty result can
    // only mean "too long".
    const char length[4]{static_cast<char>(size >> 24), static_cast<char>(size >> 16), static_cast<char>(size >> 8),
                         static_cast<char>(size)};
    return text.insert(0, length, sizeof length);
}

void Link::start(Hooks hooks) {
    _hooks = std::move(hooks);
    readLength();
}

void Link::readLength() {
    withStream([this](auto& stream) {
        asio::async_read(stream, asio::buffer(_length), [self = shared_from_this()](asio::error_code error, size_t) {
            // A read may have finished just before close(): the flag, not the error, keeps hooks
            // from running afterwards.
            if (self->_ended) return;
            if (error) return self->end(error);
            const auto& length = self->_length;
            const size_t size = size_t{length[0]} << 24 | length[1] << 16 | length[2] << 8 | length[3];
            if (size > longest)
                return self->end(fmt::format("a message of {} bytes came: at most 16 MiB are taken", size));
            self->readMessage(size);
        });
    });
}

/// Takes memory only as the bytes arrive.
void Link::readMessage(size_t size) {
    withStream([this, size](auto& stream) {
        // Appends to _incoming, which take() has left empty, and stops at the message's end so
        // that the next length stays unread.
        asio::async_read(stream, asio::dynamic_buffer(_incoming), asio::transfer_exactly(size),
                         [self = shared_from_this()](asio::error_code error, size_t) {
                             if (self->_ended) return;
                             if (error) return self->end(error);
                             self->take();
                             self->readLength();
                         });
    });
}

void Link::take() {
    std::string text = std::exchange(_incoming, {});
    if (_hooks.text) return _hooks.text(std::move(text));
    std::string fault;
    Value message = json::parse(text, &fault);
    if (!fault.empty())
        log::warning("a message that is no JSON is left out: {}", fault);
    else
        _hooks.message(std::move(message));
}

void Link::send(std::string bytes) {
    if (_ended) return;
    _waiting += bytes.size();
    if (_waiting > mostWaiting) return end("the other side takes nothing in");
    _outgoing.push_back(std::move(bytes));
    // Streams allow one async_write at a time. With more than one entry a write is under way, and
    // its callback goes on with the queue.
    if (_outgoing.size() == 1) write();
}

void Link::write() {
    withStream([this](auto& stream) {
        // The buffer points into the front string, which must stay in place until the callback;
        // push_back on a deque does not move it.
        asio::async_write(stream, asio::buffer(_outgoing.front()),
                          [self = shared_from_this()](asio::error_code error, size_t) {
                              if (error) return self->end(error);
                              self->_waiting -= self->_outgoing.front().size();
                              self->_outgoing.pop_front();
                              if (!self->_outgoing.empty()) self->write();
                          });
    });
}

void Link::end(const asio::error_code& error) {
    const bool closed = error == asio::error::eof || error == asio::error::connection_reset ||
                        error == asio::ssl::error::stream_truncated;
    end(closed ? "the other side closed the connection" : error.message());
}

void Link::end(const std::string& why) {
    if (_ended) return;
    // Closing first sets _ended, so a hook that calls send() or close() cannot lead back here.
    close();
    _hooks.ended(why);
}

void Link::close() {
    _ended = true;
    asio::error_code ignored;
    _stream.next_layer().shutdown(asio::ip::tcp::socket::shutdown_both, ignored);
    _stream.next_layer().close(ignored);
}

}
