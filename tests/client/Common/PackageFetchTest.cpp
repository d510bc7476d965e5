/*
 * Downloads zipped packages from a local server and checks when they are fetched, unpacked and
 * recorded. A request first reads the package's digest file, and fetches the zip only if that
 * digest isn't installed yet. The server notes the kinds of file asked for, so the tests can
 * compare the exact sequence of transfers. Callbacks arrive during frames, which await runs before
 * it hands over and empties the list.
 */
#include "src/Common/PackageFetch.h"

#include "engine/storage/Digest.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/storage/WholeFile.h"
#include "src/Common/RavoState.h"
#include "tests/client/Network/HttpFixture.h"
#include "tests/engine/storage/ZipMaker.h"

namespace ravo {
namespace {

using testing::ElementsAre;

/// A resource server with one package, "HotUpdate/lobby_1".
struct PackageServer {
    HttpServer http;
    // Guards the three fields below, which the handler uses while the test changes or takes them.
    std::mutex mutex;
    std::string zip, digest;
    std::vector<std::string> asked;

    PackageServer() {
        http.handle("GET", "/", [this](const HttpServer::Request& request) {
            const std::lock_guard lock(mutex);
            // Keeps what follows the last dot of the path, "md5" or "zip".
            asked.push_back(request.path.substr(request.path.rfind('.') + 1));
            // An empty digest turns the answers for both files into a 404.
            return HttpServer::Answer{.status = digest.empty() ? 404 : 200,
                                      .body = asked.back() == "md5" ? digest : zip};
        });
    }
    void publish(const std::vector<ZipEntry>& files) {
        const std::lock_guard lock(mutex);
        zip = makeZip(files);
        // The digest file lists a second zip too, so the client must work with a text of two
        // lines.
        digest = md5Of(zip) + "  lobby_1.zip\n" + std::string(32, '0') + "  lobby_1_etc2.zip\n";
    }
    // Changes the digest but not the zip, so the two no longer match.
    void sayDigest(std::string text) {
        const std::lock_guard lock(mutex);
        digest = std::move(text);
    }
    std::vector<std::string> takeAsked() {
        const std::lock_guard lock(mutex);
        return std::exchange(asked, {});
    }
};

struct PackageFetchTest : HttpFixture {
    PackageServer packages;
    std::vector<std::string> heard;

    PackageFetchTest() {
        state().resourceServer = packages.http.url("/");
        loadPackages();
        packages.publish({{"ui/lobby.json", "one"}, {"1.version", ""}});
    }
    // The name of the requester is its line on success; on failure the error code follows it, as
    // in "forged 6".
    void fetch(const std::string& who, const std::string& folder = "lobby", bool triesOnce = false) {
        downloadZip({.dir = folder,
                     .zipFileName = "HotUpdate/lobby_1",
                     .md5FileName = "HotUpdate/lobby_1",
                     .triesOnce = triesOnce,
                     .handleSuccess = [this, who] { heard.push_back(who); },
                     .handleError = [this, who](int code) { heard.push_back(who + " " + std::to_string(code)); }});
    }
    std::vector<std::string> await(size_t count) {
        EXPECT_TRUE(framesUntil([&] { return heard.size() >= count; }));
        return std::exchange(heard, {});
    }
};

TEST_F(PackageFetchTest, InstallsAPackageOnce) {
    EXPECT_FALSE(isDownloadSuc("HotUpdate/lobby_1"));
    EXPECT_FALSE(app.files().exists("lobby/ui/lobby.json"));
    fetch("first");
    EXPECT_THAT(await(1), ElementsAre("first"));
    EXPECT_EQ(app.files().read("lobby/ui/lobby.json"), "one");
    // The record keeps the whole text of the digest file, not just the sum.
    EXPECT_EQ(isDownloadSuc("HotUpdate/lobby_1"), packages.digest);
    EXPECT_THAT(packages.takeAsked(), ElementsAre("md5", "zip"));

    fetch("again");
    EXPECT_THAT(await(1), ElementsAre("again"));
    // The digest is the one on record, so the zip is not fetched again.
    EXPECT_THAT(packages.takeAsked(), ElementsAre("md5"));

    // What was a file becomes a folder in the new zip, so the old file has to go before the new
    // one can be written.
    packages.publish({{"ui/lobby.json/now/a/folder", "two"}});
    fetch("newer");
    await(1);
    EXPECT_EQ(app.files().read("lobby/ui/lobby.json/now/a/folder"), "two");
    EXPECT_TRUE(app.files().exists("lobby/1.version")) << "what a differential zip leaves out stays";

    // The digest on record still matches, but without its folder the package must be installed
    // again.
    app.files().removeFolder(resourceRoot() + "lobby");
    fetch("deleted meanwhile");
    await(1);
    EXPECT_TRUE(app.files().exists("lobby/ui/lobby.json/now/a/folder"));
}

TEST_F(PackageFetchTest, EverybodyWhoWaitsIsServed) {
    fetch("1");
    fetch("2");
    // Another folder shares the transfer and gets its own unpacked copy.
    fetch("3", "other/folder");
    EXPECT_THAT(await(3), ElementsAre("1", "2", "3"));
    EXPECT_THAT(packages.takeAsked(), ElementsAre("md5", "zip"));
    EXPECT_TRUE(app.files().exists("lobby/ui/lobby.json"));
    EXPECT_TRUE(app.files().exists("other/folder/ui/lobby.json"));

    // The record says "installed", the new folder says that it is not.
    fetch("4", "third");
    await(1);
    EXPECT_TRUE(app.files().exists("third/ui/lobby.json"));
}

TEST_F(PackageFetchTest, GivesUpAfterThreeAttempts) {
    faults.expect("no folder for packages");
    fetch("good");
    await(1);
    packages.takeAsked();

    packages.publish({{"ui/lobby.json", "forged"}});
    // The zip is intact, but its sum differs from the digest, which fails with code 6.
    packages.sayDigest(std::string(32, 'f'));
    fetch("forged");
    EXPECT_THAT(await(1), ElementsAre("forged 6"));
    // Each attempt reads the digest anew, so a digest that was merely outdated could be put right
    // by the next one.
    EXPECT_THAT(packages.takeAsked(), ElementsAre("md5", "zip", "md5", "zip", "md5", "zip"));
    // The old files survive the failure although their record is gone.
    EXPECT_EQ(app.files().read("lobby/ui/lobby.json"), "one");
    EXPECT_FALSE(isDownloadSuc("HotUpdate/lobby_1"));

    fetch("once", "lobby", true);
    EXPECT_THAT(await(1), ElementsAre("once 6"));
    EXPECT_THAT(packages.takeAsked(), ElementsAre("md5", "zip"));
    fetch("once", "lobby", true);
    // The one who joins did not ask for a single try, so the shared transfer gets all three
    // attempts and both hear the result.
    fetch("joins it");
    EXPECT_THAT(await(2), ElementsAre("once 6", "joins it 6"));
    EXPECT_THAT(packages.takeAsked(), ElementsAre("md5", "zip", "md5", "zip", "md5", "zip"));

    // The first is answered with a 404, the second with a 200 whose text holds no digest; both end
    // in code 1.
    for (const char* digest : {"", "<html>log in first</html>"}) {
        packages.sayDigest(digest);
        fetch("offline");
        EXPECT_THAT(await(1), ElementsAre("offline 1"));
    }

    // Publishing renews the digest as well, so this zip passes the sum and fails with code 2 for
    // the entry that leads out of its folder.
    packages.publish({{"../lobby.json", "out"}});
    fetch("hostile");
    EXPECT_THAT(await(1), ElementsAre("hostile 2"));
    EXPECT_FALSE(app.files().exists("lobby.json"));
    fetch("elsewhere", "../elsewhere");
    EXPECT_THAT(await(1), ElementsAre("elsewhere 2"));

    // The failures before must not keep a proper package from being installed.
    packages.publish({{"ui/lobby.json", "two"}});
    fetch("at last");
    EXPECT_THAT(await(1), ElementsAre("at last"));
    EXPECT_EQ(app.files().read("lobby/ui/lobby.json"), "two");
}

}
}
