/*
 * Runs HttpRequest against a local server and checks who hears of a file, whether it came from
 * disk, and how often the server was asked. The fixture's handler answers with the current status
 * and body, and the callbacks append a line to a shared list. Results found on disk and refused
 * names are reported inside the call itself; the rest need frames, so those tests wait on the
 * length of the list.
 */
#include "src/Common/HttpRequest.h"

#include "engine/storage/Files.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "tests/client/Network/HttpFixture.h"

#include <filesystem>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct HttpRequestTest : HttpFixture {
    // Atomic, so that the server's handler may count while the test reads.
    std::atomic<int> asked = 0;
    std::string body = "a picture";
    int status = 200;
    std::vector<std::string> heard;

    HttpRequestTest() {
        server.handle("GET", "/", [this](const HttpServer::Request&) {
            ++asked;
            return HttpServer::Answer{.status = status, .body = body};
        });
        state().resourceServer = server.url("/");
    }
    HttpRequest& http() { return HttpRequest::getInstance(); }
    HttpRequest::Callback arrives(std::string who) {
        return [this, who](const std::string& name, bool isLocal) {
            heard.push_back(who + " " + name + (isLocal ? " local" : ""));
        };
    }
    HttpRequest::Failed fails(std::string who) {
        return [this, who](const std::string&) { heard.push_back(who + " failed"); };
    }
    // The list accumulates, so the count includes lines heard earlier in the same test.
    testing::AssertionResult hears(size_t count) {
        return framesUntil([&] { return heard.size() >= count; });
    }
};

TEST_F(HttpRequestTest, OneTransferServesEverybodyWhoWaits) {
    // Both requests are made before a frame runs, so the second finds the first one's transfer
    // under way and joins it.
    for (const char* who : {"1", "2"}) http().downloadFile("ads/new.png", arrives(who));
    ASSERT_TRUE(hears(2));
    http().downloadFile("ads/new.png", arrives("3"));
    EXPECT_THAT(heard, ElementsAre("1 ads/new.png", "2 ads/new.png", "3 ads/new.png local"));
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(app.files().read("ads/new.png"), "a picture");

    // The last argument asks for a new transfer even though the file is already on disk, hence the
    // second request.
    http().downloadFile("ads/new.png", arrives("4"), true);
    ASSERT_TRUE(hears(4));
    EXPECT_EQ(asked, 2);
}

TEST_F(HttpRequestTest, AFailureReachesAllAndBlocksNothing) {
    const std::string url = server.url("/answer");
    // A 200 fails as well when its body is too short: "tiny" has 4 bytes, while the 7 of "at last"
    // are accepted further down.
    for (const auto& [answers, with] : {std::pair{404, "not found"}, {200, "tiny"}}) {
        status = answers;
        body = with;
        heard.clear();
        http().sendGetRequest(url, arrives("1"), fails("1"));
        http().sendGetRequest(url, arrives("2"), fails("2"));
        ASSERT_TRUE(hears(2));
        EXPECT_THAT(heard, ElementsAre("1 failed", "2 failed"));
        EXPECT_FALSE(app.files().exists(hash(url)));
    }
    body = "at last";
    http().sendGetRequest(url, arrives("3"), fails("3"));
    // The list still holds the two failures of the last round, so the third line is the new
    // answer.
    ASSERT_TRUE(hears(3));
    EXPECT_EQ(heard.back(), "3 " + hash(url));
}

TEST_F(HttpRequestTest, WhatIsTooSmallToBeAFileIsFetchedAgainButForMusic) {
    const std::string url = server.url("/song"), folder = app.files().writablePath() + "RVDownloadRes/";
    app.files().makeFolder(folder);
    app.files().write(folder + "five", "12345");
    app.files().write(folder + "six", "123456");
    // A single byte is enough for music, which is stored under the hash of its address.
    app.files().write(folder + hash(url) + ".mp3", "1");
    http().downloadFile("six", arrives("six"));
    http().downloadMp3(url, arrives("song"));
    http().downloadFile("config/levels.json", arrives("installed"));
    EXPECT_THAT(heard,
                ElementsAre("six six local", "song " + hash(url) + ".mp3 local", "installed config/levels.json local"));
    // 5 bytes are too few and 6 were enough above, so this one goes to the server and comes back
    // without "local".
    http().downloadFile("five", arrives("five"));
    ASSERT_TRUE(hears(4));
    EXPECT_EQ(heard.back(), "five five");
}

TEST_F(HttpRequestTest, NamesStayInTheirFolder) {
    const std::string writable = app.files().writablePath();
    app.files().makeFolder(writable + "RVDownloadRes");
    // The link makes a name that looks as if it stayed inside the folder lead out of it.
    std::filesystem::create_directory_symlink(writable, writable + "RVDownloadRes/link");
    const char* const names[] = {"../settings.json",   "/etc/passwd",  "a/../../b", "a\\b", "", "c:x",
                                 "link/settings.json", "link/new/file"};
    // A new transfer is demanded, so no file on disk can answer in place of the refusal.
    for (const char* name : names) http().downloadFile(name, arrives(name), true, fails(name));
    EXPECT_EQ(heard.size(), std::size(names));
    EXPECT_THAT(heard, testing::Each(testing::EndsWith(" failed")));
    EXPECT_EQ(asked, 0);
    // "link/new/file" must be refused before its folders are made, or "new" would appear here.
    EXPECT_FALSE(std::filesystem::exists(writable + "new"));
}

}
}
