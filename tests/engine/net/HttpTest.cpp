#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/net/HttpServer.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/net/GameThread.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>
#include <asio.hpp>

#include <thread>

namespace ravo {
namespace {

using testing::HasSubstr;

struct HttpTest : testing::Test {
    TempFolder folder;
    GameThread game;
    HttpServer server;
    // Declared last, so it is destroyed first, while the queue it posts to still exists.
    Http http{game.post()};

    HttpAnswer ask(HttpCall request, Http::Progress progress = {}) {
        std::optional<HttpAnswer> answer;
        http.send(
            std::move(request), [&](const HttpAnswer& came) { answer = came; }, std::move(progress));
        EXPECT_TRUE(game.runUntil([&] { return answer.has_value(); }));
        // If the wait failed there is no answer; an empty one lets the test go on to its own
        // checks.
        return answer.value_or(HttpAnswer());
    }
    HttpCall get(std::string_view path) { return {server.url(path)}; }
    // Counts the entries of the top folder without going deeper, so "packages" is one, whatever is
    // in it.
    size_t filesLeft() { return std::distance(std::filesystem::directory_iterator(folder.path()), {}); }
};

TEST_F(HttpTest, PostsAndReadsTheAnswer) {
    server.handle("POST", "/log", [](const HttpServer::Request& request) -> HttpServer::Answer {
        // The query is handed over undecoded, and the header is found although it was sent as
        // "X-Kind": case does not count in header names.
        return {201, fmt::format("{}|{}|{}", request.query, request.header("x-kind"), request.body)};
    });
    const HttpAnswer answer = ask({server.url("/log?user=a%20b"),
                                   "POST",
                                   R"({"coins":1})",
                                   {{"X-Kind", "report"}, {"Content-Type", "application/json"}}});
    EXPECT_EQ(answer.status, 201);
    EXPECT_EQ(answer.body, R"(user=a%20b|report|{"coins":1})");
    // A known path with the wrong method gives 405, an unknown path 404.
    EXPECT_EQ(ask(get("/log")).status, 405);
    EXPECT_EQ(ask(get("/nothing")).status, 404);
}

TEST_F(HttpTest, ASavedFileExistsOnlyOnSuccess) {
    const std::string package(3'000'000, 'p');
    ASSERT_TRUE(writeWhole(folder / "packages/a.zip", package));
    server.serveFolder("/packages/", folder / "packages");
    server.handle("GET", "/cut",
                  [&](const auto&) { return HttpServer::Answer{.body = package, .cutAfter = 2'000'000}; });

    const std::string saved = folder / "got.zip";
    HttpCall request = get("/cut");
    request.saveAs = saved;
    // The answer stops after 2 of its 3 million bytes. A status of 200 had arrived by then, but a
    // partial body must not pass for success.
    EXPECT_EQ(ask(request).status, 0);
    request.url = server.url("/packages/b.zip");
    const HttpAnswer missing = ask(request);
    EXPECT_EQ(missing.status, 404);
    EXPECT_THAT(missing.body, HasSubstr("Not Found"));
    // Just the "packages" folder: neither the cut download nor the 404 left anything behind. The
    // page of the 404 went into the body although a file was asked for.
    EXPECT_EQ(filesLeft(), 1u);

    request.url = server.url("/packages/a.zip");
    int64_t last = 0;
    EXPECT_TRUE(ask(request, [&](int64_t received, int64_t total) {
                    // The count of bytes may not fall, and the last report has to be the full
                    // size.
                    EXPECT_GE(received, last);
                    EXPECT_EQ(total, 3'000'000);
                    last = received;
                }).ok());
    EXPECT_EQ(last, 3'000'000);
    EXPECT_EQ(readWhole(saved), package);
    EXPECT_EQ(filesLeft(), 2u);

    log::Capture lines;
    // A path below a regular file cannot be created by any user, so this also fails when the tests
    // run as root.
    request.saveAs = folder / "got.zip/below-a-file";
    EXPECT_THAT(ask(request).error, HasSubstr("cannot write"));
}

TEST_F(HttpTest, PlainOnlyToThisDevice) {
    server.handle("GET", "/away", [&](const auto&) {
        return HttpServer::Answer{.status = 302, .headers = {{"Location", "http://192.0.2.1/"}}};
    });
    // A redirect is followed as long as it stays on this device.
    server.handle("GET", "/near", [&](const auto&) {
        return HttpServer::Answer{.status = 302, .headers = {{"Location", server.url("/here")}}};
    });
    server.handle("GET", "/here", [](const auto&) { return HttpServer::Answer{.body = "here"}; });
    server.handle("GET", "/file", [](const auto&) {
        return HttpServer::Answer{.status = 302, .headers = {{"Location", "file:///etc/passwd"}}};
    });
    EXPECT_EQ(ask(get("/near")).body, "here");
    // Neither capitals in the scheme nor an IPv6 address get round the rule, and it holds for the
    // target of a redirect as well as for the first URL.
    for (const std::string& url :
         {std::string("http://192.0.2.1/"), std::string("HTTP://[2001:db8::1]/"), server.url("/away")})
        EXPECT_EQ(ask({url}).error, "plain HTTP goes to this device only") << url;
    // Other schemes are refused too, even for this device and even when a redirect leads to them.
    for (const std::string& url : {std::string("file:///etc/passwd"), std::string("ftp://127.0.0.1/"), std::string(),
                                   std::string("http://"), server.url("/file")}) {
        const HttpAnswer answer = ask({url});
        EXPECT_EQ(answer.status, 0) << url;
        EXPECT_FALSE(answer.error.empty()) << url;
    }
}

TEST_F(HttpTest, NeitherSideTakesInTooMuch) {
    server.handle("GET", "/huge",
                  [](const auto&) { return HttpServer::Answer{.body = std::string((64 << 20) + 1, 'x')}; });
    const HttpAnswer huge = ask(get("/huge"));
    EXPECT_THAT(huge.error, HasSubstr("64 MiB"));
    // The body is one byte over the limit; what was received until then is dropped, not returned
    // as a part.
    EXPECT_TRUE(huge.body.empty());
    EXPECT_EQ(ask({.url = server.url("/huge"), .headers = {{"X-Long", std::string(20'000, 'x')}}}).status, 431);
    // No body is sent with these two. The server has to judge by the announced length instead of
    // waiting for the bytes.
    EXPECT_EQ(ask({.url = server.url("/huge"), .headers = {{"Content-Length", "99999999"}}}).status, 413);
    EXPECT_EQ(ask({.url = server.url("/huge"), .headers = {{"Content-Length", "-1"}}}).status, 400);
}

/// Answers one request with this head and then with bytes for as long as somebody takes them.
struct EndlessServer {
    asio::io_context io;
    asio::ip::tcp::acceptor port{io, {asio::ip::address_v4::loopback(), 0}};
    // Last of the members: the thread uses `io` and `port` as soon as it starts.
    std::thread thread;
    explicit EndlessServer(std::string head)
        : thread([this, head = std::move(head)] {
              asio::ip::tcp::socket client = port.accept();
              const std::string bytes(1 << 16, 'x');
              // Errors are taken as codes, because an exception that left the thread would end the
              // process. The first failed write also ends the loop.
              asio::error_code gone;
              asio::write(client, asio::buffer(head + "\r\n\r\n"), gone);
              while (!gone) asio::write(client, asio::buffer(bytes), gone);
          }) {}
    // Waits until the client has hung up. Each of these servers therefore needs one request, or
    // accept() would block for good.
    ~EndlessServer() { thread.join(); }
    std::string url() const { return fmt::format("http://127.0.0.1:{}/", port.local_endpoint().port()); }
};

TEST_F(HttpTest, AFileThatNeverEndsDoesNotFillTheDisk) {
    EXPECT_EQ(HttpCall().longestFile, int64_t{2} << 30);
    // Without a Content-Length the client can tell from the bytes it has counted alone that 1 MiB
    // is exceeded.
    const EndlessServer unannounced("HTTP/1.1 200 OK");
    EXPECT_THAT(ask({.url = unannounced.url(), .saveAs = folder / "a.zip", .longestFile = 1 << 20}).error,
                HasSubstr("does not end"));
    // One byte more than the default of 2 GiB, which is 2,147,483,648: refused by the
    // announcement.
    const EndlessServer tooLarge("HTTP/1.1 200 OK\r\nContent-Length: 2147483649");
    EXPECT_THAT(ask({.url = tooLarge.url(), .saveAs = folder / "a.zip"}).error, HasSubstr("are announced"));
    // Here the limit equals the announced size and lets it pass, so it is the free space on the
    // disk that decides.
    const EndlessServer forALargerDisk("HTTP/1.1 200 OK\r\nContent-Length: 4000000000000000");
    EXPECT_THAT(
        ask({.url = forALargerDisk.url(), .saveAs = folder / "a.zip", .longestFile = 4'000'000'000'000'000}).error,
        HasSubstr("no room"));
    EXPECT_EQ(filesLeft(), 0u);
}

TEST_F(HttpTest, ASilentServerIsGivenUp) {
    server.handle("GET", "/slow", [](const auto&) { return HttpServer::Answer{.delay = 3600}; });
    HttpCall request = get("/slow");
    // The limit is on the time without any data, and this server would send nothing for an hour.
    request.silenceTimeout = 0.05;
    EXPECT_THAT(ask(request).error, HasSubstr("silent"));
}

TEST_F(HttpTest, CancelledAndOrphanedCallsNeverCome) {
    server.handle("GET", "/slow", [](const auto&) { return HttpServer::Answer{.delay = 3600}; });
    server.handle("GET", "/fast", [](const auto&) { return HttpServer::Answer{}; });
    const auto never = [](const HttpAnswer&) { ADD_FAILURE() << "came"; };
    http.cancel(http.send(get("/slow"), never));
    // Cancelled when the answer already waits to be delivered.
    const Http::Id late = http.send(get("/fast"), never);
    while (game.waiting() == 0) std::this_thread::yield();
    http.cancel(late);
    {
        // Destroyed with two requests under way; one of them may already have its answer in the
        // queue.
        Http other(game.post());
        other.send(get("/slow"), never);
        other.send(get("/fast"), never);
    }
    // The queue is run in order, so a call left over from the requests above would come up here
    // before this answer.
    EXPECT_EQ(ask(get("/fast")).status, 200);
}

TEST_F(HttpTest, NothingSlipsIntoTheHeaders) {
    // A line break in the method, in a value or in a name would each start a header line of its
    // own. The request is refused as a whole.
    for (HttpCall request : {HttpCall{.method = "GET / HTTP/1.1\r\nX: "}, HttpCall{.headers = {{"A", "b\r\nX: 1"}}},
                             HttpCall{.headers = {{"A: b\r\nX", "1"}}}}) {
        request.url = server.url("/");
        EXPECT_THAT(ask(request).error, HasSubstr("no HTTP"));
    }
}

TEST_F(HttpTest, AServerKeepsAFewSilentClientsOnly) {
    asio::io_context io;
    std::vector<asio::ip::tcp::socket> silent;
    const asio::ip::tcp::endpoint port(asio::ip::address_v4::loopback(), server.port());
    for (int i = 0; i < 200; ++i) {
        // Each client announces 16 million bytes and sends none, so its connection stays busy
        // until the server gives it up.
        silent.emplace_back(io).connect(port);
        asio::write(silent.back(), asio::buffer(std::string("POST / HTTP/1.1\r\nContent-Length: 16000000\r\n\r\n")));
    }
    EXPECT_EQ(ask(get("/nothing")).status, 404);
    char byte;
    asio::error_code gone;
    // Blocks until the server closes the oldest connection, which then shows as an error. Had the
    // server sent a byte, there would be none.
    silent.front().read_some(asio::buffer(&byte, 1), gone);
    EXPECT_TRUE(gone) << "it was hung up on";
}

TEST_F(HttpTest, ServesNothingOutsideItsFolder) {
    ASSERT_TRUE(writeWhole(folder / "served/a b.txt", "inside"));
    ASSERT_TRUE(writeWhole(folder / "secret", "secret"));
    // The link lies inside the served folder but leads out of it, so checking the path as text is
    // not enough.
    std::filesystem::create_symlink(folder / "secret", folder / "served/link");
    server.serveFolder("/f/", folder / "served");
    EXPECT_EQ(ask(get("/f/a%20b.txt")).body, "inside");
    // Dots and slashes may come encoded, so the path must be checked after decoding. A zero byte,
    // a broken escape and the folder itself are no files either.
    for (const char* path : {"/f/%2e%2e/secret", "/f/..%2fsecret", "/f/link", "/f/", "/f/%00", "/f/%zz"})
        EXPECT_FALSE(ask(get(path)).ok()) << path;
}

// A blank becomes %20, not a plus, and the slash is encoded too, so the result fits into one part
// of a path. The ü is two bytes in UTF-8 and gives two escapes.
TEST(Http, PercentEncodes) { EXPECT_EQ(Http::percentEncode("a-b c/ü&"), "a-b%20c%2F%C3%BC%26"); }

}
}
