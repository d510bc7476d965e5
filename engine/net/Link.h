#pragma once
// One connection of the game, the same at both ends: each message a length of 4 bytes, high byte first, then UTF-8
// JSON. Lives on its IoThread. Includes asio: for the .cpp files of this folder only.

#include "engine/base/Budget.h"
#include "engine/base/Value.h"

#include <asio.hpp>
#include <asio/ssl.hpp>

#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <string>

namespace ravo {

class Link : public std::enable_shared_from_this<Link> {
public:
    using Stream = asio::ssl::stream<asio::ip::tcp::socket>;
    struct Hooks {
        std::function<void(Value message)> message;
        std::function<void(const std::string& why)> ended;  ///< once; never after `close`
        std::function<void(std::string text)> text;         ///< in place of `message`: as it came, JSON or not
    };
    static constexpr size_t longest = Budget::kMessage;

    Link(asio::ip::tcp::socket socket, asio::ssl::context& context, bool secure);
    Stream& stream() { return _stream; }
    void start(Hooks hooks);
    void send(std::string bytes);
    void close();

    /// The bytes of a message, or none when it is too long.
    static std::string frame(const Value& message) { return frame(json::write(message)); }
    static std::string frame(std::string text);

private:
    void readLength();
    void readMessage(size_t size);
    void take();
    void write();
    void end(const std::string& why);
    void end(const asio::error_code& error);
    template <class F>
    void withStream(F use) {
        _secure ? use(_stream) : use(_stream.next_layer());
    }

    Stream _stream;
    const bool _secure;
    Hooks _hooks;
    bool _ended = false;
    std::array<unsigned char, 4> _length{};
    std::string _incoming;
    std::deque<std::string> _outgoing;
    size_t _waiting = 0;  ///< bytes in _outgoing
};

}
