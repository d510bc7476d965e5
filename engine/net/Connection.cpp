/*
 * Opens a TLS or plain socket on an IO thread and reports to the game thread through `post`. The
 * public methods belong to the game thread and hand work over; on the IO thread an Attempt goes
 * from look-up to connect, handshake and a started Link. Its events travel back through `tell`,
 * which drops them unless their number is still the current one. `GameSide` is thus used on the
 * game thread, `Client::attempt` on the IO thread, and neither needs a lock.
 */
#include "engine/net/Connection.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/net/IoThread.h"
#include "engine/net/Link.h"

namespace ravo {

using asio::ip::tcp;

namespace {

/// What the game thread knows of the connection. Events of an older attempt find another number and are dropped.
struct GameSide {
    ConnectionEvents events;
    uint64_t attempt = 0;
    bool open = false;
};

}

struct Connection::Client {
    Client(Post post, ConnectionOptions options) : post(std::move(post)), options(std::move(options)) {}
    struct Attempt;

    const Post post;
    const ConnectionOptions options;
    std::shared_ptr<GameSide> game = std::make_shared<GameSide>();
    // Declared before `attempt` and so destroyed after it: the attempt's resolver, socket and
    // timer belong to `thread.io`.
    IoThread thread;
    // Used on the thread.
    std::shared_ptr<Attempt> attempt;
    // Look-ups not yet answered, those of given-up attempts included.
    int resolving = 0;
};

/// One attempt to connect, and the link that it leads to.
struct Connection::Client::Attempt : std::enable_shared_from_this<Attempt> {
    Client& client;
    const std::weak_ptr<GameSide> game;
    // Read on the game thread, after `close` has raised the count. The first connect gets 1, a
    // second one 2, and from then on events of 1 are dropped.
    const uint64_t number;
    std::string host;
    asio::ssl::context tls{asio::ssl::context::tls_client};
    tcp::resolver resolver;
    tcp::socket socket;
    asio::steady_timer timeout;
    std::shared_ptr<Link> link;
    bool decided = false;  ///< opened, failed or given up

    explicit Attempt(Client& client)
        : client(client),
          game(client.game),
          number(client.game->attempt),
          resolver(client.thread.io),
          socket(client.thread.io),
          timeout(client.thread.io) {}

    void start(const std::string& host, uint16_t port) {
        if (host.empty()) return fail("no server is named");
        this->host = host;
        // One span for look-up, connect and handshake together; `opened` cancels it.
        timeout.expires_after(asioSeconds(client.options.timeout));
        timeout.async_wait([self = shared_from_this()](asio::error_code cancelled) {
            if (!cancelled) self->fail("no answer in time");
        });
        ++client.resolving;
        resolver.async_resolve(
            host, std::to_string(port), [self = shared_from_this()](asio::error_code error, const auto& found) {
                --self->client.resolving;
                if (self->failed(error)) return;
                asio::async_connect(self->socket, found, [self](asio::error_code error, const tcp::endpoint& server) {
                    if (!self->failed(error)) self->secure(server);
                });
            });
    }

    void secure(const tcp::endpoint& server) {
        const bool plain = server.address().is_loopback() && !client.options.alwaysTls;
        asio::error_code error;
        if (!plain) {
            tls.set_default_verify_paths(error);
            if (!error && !client.options.caFile.empty()) tls.load_verify_file(client.options.caFile, error);
            if (failed(error)) return;
        }
        // The link has the socket from here on, which is why `stop` closes both.
        link = std::make_shared<Link>(std::move(socket), tls, !plain);
        if (plain) return opened();
        Link::Stream& stream = link->stream();
        stream.set_verify_mode(asio::ssl::verify_peer);
        // A valid chain alone would admit a certificate made out to another host.
        stream.set_verify_callback(asio::ssl::host_name_verification(host));
        SSL_set_min_proto_version(stream.native_handle(), TLS1_2_VERSION);
        // Names the host in the handshake, so that a server with several certificates can choose.
        SSL_set_tlsext_host_name(stream.native_handle(), host.c_str());
        stream.async_handshake(asio::ssl::stream_base::client, [self = shared_from_this()](asio::error_code error) {
            if (!self->failed(error)) self->opened();
        });
    }

    void opened() {
        decided = true;
        timeout.cancel();
        // Posted before the link starts, so that no message is posted ahead of it.
        tell([](GameSide& game) {
            game.open = true;
            if (game.events.opened) game.events.opened();
        });
        link->start({[this](Value message) {
                         tell([message = std::move(message)](GameSide& game) {
                             if (game.events.message) game.events.message(message);
                         });
                     },
                     [this](const std::string& why) {
                         tell([why](GameSide& game) {
                             game.open = false;
                             if (game.events.lost) game.events.lost(why);
                         });
                     }});
    }

    // True also without an error once the attempt is decided: a connect that succeeds just after
    // the timeout goes no further. Handlers broken off by `stop` end here too, without a second
    // report.
    bool failed(const asio::error_code& error) {
        if (error) fail(error.message());
        return decided;
    }

    void fail(const std::string& why) {
        if (decided) return;
        stop();
        tell([why](GameSide& game) {
            if (game.events.failed) game.events.failed(why);
        });
    }

    void stop() {
        decided = true;
        timeout.cancel();
        resolver.cancel();
        asio::error_code ignored;
        socket.close(ignored);
        if (link) link->close();
    }

    template <class F>
    void tell(F event) const {
        // Takes copies and a weak pointer, not `this`: the event may run when the attempt is gone.
        // The lock keeps GameSide alive even if a callback destroys the Connection.
        client.post([game = game, number = number, event = std::move(event)] {
            const auto here = game.lock();
            if (here && here->attempt == number) guard("connection", [&] { event(*here); });
        });
    }
};

Connection::Connection(Post post, ConnectionEvents events, ConnectionOptions options)
    : _client(std::make_unique<Client>(std::move(post), std::move(options))) {
    _client->game->events = std::move(events);
}

Connection::~Connection() {
    close();
    _client->thread.stop();
    // Events still queued find nothing and are dropped. It also keeps the callbacks from dying on
    // the thread below.
    _client->game.reset();
    // The look-up of a name cannot be broken off and may take long: it ends without us.
    if (_client->resolving) std::thread([client = std::move(_client)] {}).detach();
}

void Connection::connect(const std::string& host, uint16_t port) {
    close();
    auto next = std::make_shared<Client::Attempt>(*_client);
    asio::post(_client->thread.io, [client = _client.get(), next = std::move(next), host, port] {
        client->attempt = next;
        next->start(host, port);
    });
}

bool Connection::isOpen() const { return _client->game->open; }

bool Connection::send(const Value& message) {
    if (!isOpen()) return false;
    std::string bytes = Link::frame(message);
    if (bytes.empty()) return false;
    // `open` was set by an event of the current attempt, and a later `close` queues its stop
    // behind this, so attempt and link are there.
    asio::post(_client->thread.io, [client = _client.get(), bytes = std::move(bytes)]() mutable {
        client->attempt->link->send(std::move(bytes));
    });
    return true;
}

void Connection::close() {
    // Raised at once: events already on their way are void when this returns.
    ++_client->game->attempt;
    _client->game->open = false;
    asio::post(_client->thread.io, [client = _client.get()] {
        if (const auto old = std::exchange(client->attempt, nullptr)) old->stop();
    });
}

}
