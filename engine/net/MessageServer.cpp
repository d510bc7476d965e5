/*
 * Accepts sockets and runs the handlers on the one thread that Server owns. A socket becomes a
 * Link, shakes hands if TLS is on, then gets its number and its place in `links`; from there its
 * hooks lead to the handlers. Sending and closing from outside are posted to that thread, so
 * `links` needs no lock. A peer that has left by the time such a call runs is not found, and the
 * call does nothing.
 */
#include "engine/net/MessageServer.h"

#include "engine/base/Log.h"
#include "engine/net/IoThread.h"
#include "engine/net/Link.h"

#include <unordered_map>

namespace ravo {

using asio::ip::tcp;

namespace {

// Without a certificate the context stays bare, but a Link needs one even for plain sockets. After
// a loading error `secure` is still true, so handshakes fail instead of falling back to plain
// text.
asio::ssl::context serverTls(const MessageServer::Options& options) {
    asio::ssl::context tls(asio::ssl::context::tls_server);
    asio::error_code error;
    if (options.certificate.empty()) return tls;
    tls.use_certificate_chain_file(options.certificate, error);
    if (!error) tls.use_private_key_file(options.key, asio::ssl::context::pem, error);
    if (error) log::error("cannot speak TLS with {} and {}: {}", options.certificate, options.key, error.message());
    return tls;
}

}

struct MessageServer::Server {
    const Handlers handlers;
    const bool secure;
    asio::ssl::context tls;
    IoThread thread;
    std::unordered_map<Peer, std::shared_ptr<Link>> links;
    Peer last = 0;
    // Stays the last member: its callback uses those above, and it needs thread.io to exist.
    Acceptor acceptor;

    Server(Handlers handlers, const Options& options)
        : handlers(std::move(handlers)),
          secure(!options.certificate.empty()),
          tls(serverTls(options)),
          acceptor(thread.io, options.port, [this](tcp::socket socket) { welcome(std::move(socket)); }) {}
    // The thread must stop before the members go, since its calls use them.
    ~Server() { thread.stop(); }

    void welcome(tcp::socket socket) {
        auto link = std::make_shared<Link>(std::move(socket), tls, secure);
        if (!secure) return open(std::move(link));
        // Taken out first because the link moves into the callback, which alone keeps it alive
        // during the handshake. If that fails, the link goes with the callback and no handler
        // hears of it.
        Link::Stream& stream = link->stream();
        stream.async_handshake(asio::ssl::stream_base::server,
                               [this, link = std::move(link)](asio::error_code error) mutable {
                                   if (!error) open(std::move(link));
                               });
    }

    void open(std::shared_ptr<Link> link) {
        const Peer peer = ++last;
        links.emplace(peer, link);
        // Runs before the link starts to read, so no message can come ahead of it.
        if (handlers.opened) guard("server", [&] { handlers.opened(peer); });
        Link::Hooks hooks;
        hooks.message = [this, peer](Value message) {
            if (handlers.message) guard("server", [&] { handlers.message(peer, message); });
        };
        hooks.ended = [this, peer](const std::string& why) {
            log::debug("peer {}: {}", peer, why);
            links.erase(peer);
            if (handlers.closed) guard("server", [&] { handlers.closed(peer); });
        };
        // Set only when there is a handler, because a Link with a text hook never calls the
        // message hook.
        if (handlers.text)
            hooks.text = [this, peer](std::string text) {
                guard("server", [&] { handlers.text(peer, std::move(text)); });
            };
        link->start(std::move(hooks));
    }
};

MessageServer::MessageServer(Handlers handlers, Options options)
    : _server(std::make_unique<Server>(std::move(handlers), options)) {}
MessageServer::~MessageServer() = default;

uint16_t MessageServer::port() const { return _server->acceptor.port(); }

void MessageServer::send(Peer peer, const Value& message) {
    if (std::string bytes = Link::frame(message); !bytes.empty()) sendBytes(peer, std::move(bytes));
}

void MessageServer::sendText(Peer peer, std::string text) {
    if (std::string bytes = Link::frame(std::move(text)); !bytes.empty()) sendBytes(peer, std::move(bytes));
}

void MessageServer::sendBytes(Peer peer, std::string bytes) {
    run([server = _server.get(), peer, bytes = std::move(bytes)]() mutable {
        const auto link = server->links.find(peer);
        if (link != server->links.end()) link->second->send(std::move(bytes));
    });
}

void MessageServer::close(Peer peer) {
    run([server = _server.get(), peer] {
        // Taken out of the map but held by the node until it is closed. Link::close() calls no
        // hook, so `closed` does not run for a peer the server dropped itself.
        const auto link = server->links.extract(peer);
        if (link) link.mapped()->close();
    });
}

void MessageServer::run(Function<void()> call) {
    // Posting never runs the call on the spot, even from a handler, so one call is never nested in
    // another.
    asio::post(_server->thread.io, [call = std::move(call)] { guard("server", call); });
}

void MessageServer::later(double seconds, Function<void()> call) {
    // The callback owns the timer; otherwise it would be destroyed on return, which cancels the
    // wait.
    auto timer = std::make_shared<asio::steady_timer>(_server->thread.io, asioSeconds(seconds));
    timer->async_wait([timer, call = std::move(call)](asio::error_code cancelled) {
        if (!cancelled) guard("server", call);
    });
}

}
