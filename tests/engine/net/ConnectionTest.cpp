#include "engine/base/Log.h"
#include "engine/net/Connection.h"
#include "engine/net/Http.h"
#include "engine/net/MessageServer.h"
#include "tests/engine/net/GameThread.h"
#include "tests/engine/net/TestCertificate.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <random>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Puts the length in front as four bytes, highest first, because each later and higher byte is
// inserted before the former. "[]" becomes 0 0 0 2 and the two brackets. The size is taken
// beforehand, as the text grows in the loop.
std::string framed(std::string text) {
    const auto size = static_cast<uint32_t>(text.size());
    for (int shift = 0; shift < 32; shift += 8) text.insert(text.begin(), static_cast<char>(size >> shift));
    return text;
}

/// The client's end, with what it was told.
struct Ends {
    // Declared before the connection, and so destroyed after it: the connection posts to `game`,
    // and its callbacks write to the two lists.
    GameThread game;
    std::vector<std::string> told;
    std::vector<Value> messages;
    Connection connection;

    explicit Ends(ConnectionOptions options = {})
        : connection(game.post(),
                     {[this] { told.push_back("opened"); },
                      [this](const std::string& error) { told.push_back("failed: " + error); },
                      [this](const Value& message) { messages.push_back(message); },
                      [this](const std::string& error) { told.push_back("lost: " + error); }},
                     std::move(options)) {}

    /// Connects and gives the first thing that it is told.
    std::string connect(uint16_t port, const std::string& host = "127.0.0.1") {
        // connect() must not call back before it returns. The count is compared right after it,
        // and then runUntil() stops at the first new entry.
        const size_t before = told.size();
        connection.connect(host, port);
        EXPECT_EQ(told.size(), before);
        EXPECT_TRUE(game.runUntil([&] { return told.size() > before; }));
        return told.back();
    }
};

/// Answers [command, payload, meta] with the same.
struct Echo {
    // Set from the server's callback while the test polls it, hence atomic; 0 stands for nobody
    // yet. It comes before `end`, so that the server has stopped before it goes.
    std::atomic<MessageServer::Peer> peer = 0;
    MessageServer end;
    explicit Echo(MessageServer::Options options = {})
        : end({.opened = [this](MessageServer::Peer opened) { peer = opened; },
               .message = [this](MessageServer::Peer from, const Value& message) { end.send(from, message); }},
              std::move(options)) {}
};

/// The client may see the connection before the server does: waits for both.
std::string connect(Ends& client, Echo& server) {
    // Without this the peer of an earlier connection would end the wait below at once.
    server.peer = 0;
    const std::string told = client.connect(server.end.port());
    while (told == "opened" && server.peer == 0) std::this_thread::yield();
    return told;
}

TEST(Connection, CarriesMessagesBothWaysInOrder) {
    Echo server;
    Ends client;
    // A message sent before the connection opens is refused, not kept for later: it is missing
    // from the messages compared below.
    EXPECT_FALSE(client.connection.send(Value::list({"early"})));
    ASSERT_EQ(connect(client, server), "opened");
    std::vector<Value> sent;
    // From an empty text to one that takes many reads to arrive, so frames have to be put together
    // again, and in order.
    for (const size_t size : {0, 1, 100, 70'000, 700'000}) {
        sent.push_back(Value::list(
            {"spin", Value::map({{"text", std::string(size, 'x')}, {"ü", nullptr}}), Value::map({{"_timestamp", 7}})}));
        EXPECT_TRUE(client.connection.send(sent.back()));
    }
    ASSERT_TRUE(client.game.runUntil([&] { return client.messages.size() == sent.size(); }));
    EXPECT_EQ(client.messages, sent);

    log::Capture lines;
    // One byte above 16 MiB, even without the quotes. The message is refused before anything is
    // sent, so the connection stays usable.
    EXPECT_FALSE(client.connection.send(std::string((16 << 20) + 1, 'x')));
    EXPECT_TRUE(client.connection.isOpen());
    EXPECT_TRUE(lines.has("too long"));
}

TEST(Connection, TellsWhyItFailsAndWhyItIsLost) {
    Ends client;
    uint16_t gone;
    {
        Echo server;
        // Kept for the end of the test, when nobody listens on this port any more and the system
        // refuses the connection.
        gone = server.end.port();
        ASSERT_EQ(connect(client, server), "opened");
        server.end.close(server.peer);
        ASSERT_TRUE(client.game.runUntil([&] { return client.told.size() == 2; }));
        EXPECT_EQ(client.told.back(), "lost: the other side closed the connection");
        EXPECT_FALSE(client.connection.isOpen());
        EXPECT_EQ(connect(client, server), "opened");
    }
    // The second loss comes from the server's destructor: opened, lost, opened, lost.
    ASSERT_TRUE(client.game.runUntil([&] { return client.told.size() == 4; }));
    EXPECT_THAT(client.told.back(), HasSubstr("lost"));
    EXPECT_THAT(client.connect(gone), HasSubstr("failed: Connection refused"));
}

TEST(Connection, AServerThatNeverAnswersIsGivenUp) {
    const int silent = ::socket(AF_INET, SOCK_STREAM, 0);
    // The port is left at 0, so the system picks a free one; getsockname() then tells which.
    sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof here;
    ASSERT_EQ(::bind(silent, reinterpret_cast<sockaddr*>(&here), size), 0);
    // The system completes TCP connections for a listening socket even if nobody accepts them. The
    // client thus gets through and waits for the server's part of the TLS handshake, which never
    // comes. Plain TCP would count as opened here.
    ASSERT_EQ(::listen(silent, 4), 0);
    ASSERT_EQ(::getsockname(silent, reinterpret_cast<sockaddr*>(&here), &size), 0);
    EXPECT_EQ(Ends({.timeout = 0.05, .alwaysTls = true}).connect(ntohs(here.sin_port)), "failed: no answer in time");
    // Nor does the end of the game wait for it.
    Ends({.timeout = 1e6, .alwaysTls = true}).connection.connect("127.0.0.1", ntohs(here.sin_port));
    ::close(silent);
}

TEST(Connection, NothingComesAfterClose) {
    Echo server;
    Ends client;
    ASSERT_EQ(connect(client, server), "opened");
    client.connection.send(Value::list({"tick"}));
    while (client.game.waiting() == 0) std::this_thread::yield();  // the answer is there, not yet delivered
    // The answer is already in the queue of the game thread and will run during the next wait. It
    // has to find out by itself that its connection was closed.
    client.connection.close();
    EXPECT_FALSE(client.connection.isOpen());
    // Replaced by the connect() that follows before it could tell anything, so the two openings
    // below are the first and the last.
    client.connection.connect("127.0.0.1", server.end.port());
    EXPECT_EQ(connect(client, server), "opened");
    EXPECT_THAT(client.told, ElementsAre("opened", "opened"));
    EXPECT_TRUE(client.messages.empty());
}

TEST(Connection, EndsWithMessagesInFlight) {
    // Either side may go first while data is under way both ways; a thread stuck in a read or
    // write would hang the test here.
    for (const bool clientFirst : {true, false}) {
        Ends client;
        auto server = std::make_unique<Echo>();
        ASSERT_EQ(connect(client, *server), "opened");
        // More than the system holds for a side that does not read on.
        for (int i = 0; i < 4; ++i) server->end.sendBytes(server->peer, framed(std::string(8 << 20, ' ') + "[]"));
        for (int i = 0; i < 50; ++i) client.connection.send(Value::list({"tick", std::string(50'000, 'x')}));
        if (clientFirst) client.connection.close();
        server.reset();
    }
}

TEST(Connection, SpeaksTlsOnlyWithTheRightServer) {
    TempFolder folder;
    const std::string certificate = folder / "cert.pem", key = folder / "key.pem";
    makeCertificate(certificate, key, "localhost");
    Echo server({.certificate = certificate, .key = key});
    const uint16_t port = server.end.port();

    // The server's own certificate serves as the authority that this client trusts.
    Ends trusting({.alwaysTls = true, .caFile = certificate});
    ASSERT_EQ(trusting.connect(port, "localhost"), "opened");
    const Value message = Value::list({"login", Value::map({{"text", std::string(200'000, 'x')}})});
    trusting.connection.send(message);
    ASSERT_TRUE(trusting.game.runUntil([&] { return !trusting.messages.empty(); }));
    EXPECT_EQ(trusting.messages[0], message);
    // Server and authority are the same as before, but the certificate is made out to localhost.
    // Trust in the issuer alone must not be enough.
    EXPECT_THAT(trusting.connect(port, "127.0.0.1"), HasSubstr("failed: certificate verify failed"));  // another name

    Ends stranger({.alwaysTls = true});
    EXPECT_THAT(stranger.connect(port, "localhost"), HasSubstr("failed: certificate verify failed"));

    // The HTTP client checks the same. The server speaks no HTTP: whoever trusts it only sees it hang up.
    Http http(stranger.game.post());
    std::vector<std::string> errors;
    // The first round trusts just what the client trusts by default and fails at the certificate.
    // The second gets past it, so its error has to be another.
    for (const std::string& ca : {std::string(), certificate}) {
        http.send({.url = "https://localhost:" + std::to_string(port), .caFile = ca},
                  [&](const HttpAnswer& answer) { errors.push_back(answer.error); });
        ASSERT_TRUE(stranger.game.runUntil([&] { return errors.size() == (ca.empty() ? 1u : 2u); }));
    }
    EXPECT_THAT(errors[0], HasSubstr("certificate"));
    EXPECT_THAT(errors[1], testing::Not(HasSubstr("certificate")));
}

/// A client that sends whatever it is given.
class RawClient {
public:
    explicit RawClient(uint16_t port) : _socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        EXPECT_EQ(::connect(_socket, reinterpret_cast<const sockaddr*>(&to), sizeof to), 0);
    }
    ~RawClient() { ::close(_socket); }
    // Writing to a connection that the server has hung up would raise SIGPIPE and end the whole
    // test; with the flag it is a plain failure, which the caller takes as a sign to connect anew.
    bool send(const std::string& bytes) { return ::send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) >= 0; }

private:
    int _socket;
};

struct Nonsense {
    // A fixed seed, and the standard fixes the sequence of this generator, so a failure can be
    // repeated.
    std::mt19937 random{7};
    uint32_t below(uint32_t n) { return random() % n; }
    std::string noise(size_t size) {
        std::string bytes(size, 0);
        for (char& byte : bytes) byte = static_cast<char>(random());
        return bytes;
    }
    std::string next() {
        switch (below(100)) {
            case 0:
                // Its first four bytes are read as the length, and any first byte but 0 already
                // means 16 MiB or more.
                return noise(4 + below(200));  // most likely a huge length
            case 1:
                // The whole frame has 4 + 11 = 15 bytes and at most 13 are sent, so the end is
                // missing each time.
                return framed("[\"spin\",{}]").substr(0, below(14));  // cut: what follows is taken for its rest
            case 2:
                // Up to 4,999 open lists, to try the depth that the JSON reader allows.
                return framed(std::string(below(5000), '['));
            case 3:
                return framed("");
            default:
                break;
        }
        // From here on the lengths are right, so the content gets through to the JSON reader: a
        // quarter random bytes, the rest texts that are broken or not shaped like a usual message.
        if (below(4) == 0) return framed(noise(below(200)));
        static const char* const wrong[] = {
            "null", "17", "\"spin\"", "{\"a\":1}", "[]", "[1,2,3]", "[\"spin\",[],0]", "[{}]", "[\"spin\"", "[1e999]"};
        return framed(wrong[below(std::size(wrong))]);
    }
};

/// Ten thousand messages of nonsense, half to each end: both go on.
TEST(Connection, SurvivesNonsense) {
    log::setLevel(log::Level::Off);
    Nonsense nonsense;
    Echo victim, server;  // two: a raw client may be gone before its connection is taken, and would pass for the next
    // Counts messages across connections: a server that hangs up on nonsense makes send() fail,
    // and the outer loop goes on with a new client.
    for (int sent = 0; sent < 5'000;) {
        RawClient raw(victim.end.port());
        while (sent < 5'000 && raw.send(nonsense.next())) ++sent;
    }
    Ends client;
    for (int sent = 0; sent < 5'000;) {
        ASSERT_EQ(connect(client, server), "opened");
        for (int i = 0; i < 50; ++i, ++sent) server.end.sendBytes(server.peer, nonsense.next());
        server.end.close(server.peer);
        // The client may hang up by itself on nonsense or see the server close; either way it must
        // be closed before the next round.
        ASSERT_TRUE(client.game.runUntil([&] { return !client.connection.isOpen(); }));
    }
    for (Echo* each : {&victim, &server}) {
        ASSERT_EQ(client.connect(each->end.port()), "opened");
        // Some nonsense is valid JSON and may have been delivered as a message, so the list is
        // emptied before the real one is awaited.
        client.messages.clear();
        client.connection.send(Value::list({"still", "here"}));
        ASSERT_TRUE(client.game.runUntil([&] { return !client.messages.empty(); }));
        EXPECT_EQ(client.messages[0], Value::list({"still", "here"}));
    }
    log::setLevel(log::Level::Info);
}

}
}
