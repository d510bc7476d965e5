// The game is killed at any moment while packages come. Whatever it then takes for present has to be whole.

#include "tests/client/Controllers/Download/ServedPackages.h"

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <random>
#include <thread>

// POSIX leaves this declaration to the program. It hands the variables set in runAndKill on to the
// new process.
extern char** environ;

namespace ravo {
namespace {

// Names of the environment variables through which the test tells the other process where its data
// lies and which server to ask.
constexpr const char* kFolder = "RAVO_KILLED_GAME";
constexpr const char* kServer = "RAVO_KILLED_GAMES_SERVER";
constexpr int kPackages = 3, kFiles = 40;

Package packageNo(int number) { return {DOWNLOAD_TYPE::SYSTEM, "p" + std::to_string(number)}; }

// Both processes open the game this way, so the one that checks looks at the packages as the
// killed one did.
void openGame(const std::string& server) {
    state().resourceServer = server;
    loadPackages();
    loadDownloads();
}

/// The game that is killed, a process of its own. It says when the first bytes arrive.
TEST(KilledGame, DISABLED_Fetches) {
    // Works only when started by runAndKill, which sets both variables; the DISABLED_ prefix keeps
    // it out of ordinary runs. The clock is the real one, since the kill comes after a stretch of
    // real time, and the loop at the end has no exit of its own.
    const std::string path = std::getenv(kFolder);
    App app(
        {.dataDir = path + "data", .resources = {path + "built", path + "res"}, .draws = false, .manualClock = false});
    openGame(std::getenv(kServer));
    for (int i = 0; i < kPackages; ++i)
        if (downloads().needDownload(packageNo(i)))
            downloads().downloadRes(
                {.package = packageNo(i),
                 .onSuccess = [] {},
                 .onProgress = [](int, int64_t, int64_t) { static_cast<void>(::write(STDOUT_FILENO, "!", 1)); }});
    while (true) app.frame();
}

struct KilledGameTest : testing::Test {
    PackedResources res;
    server::WebServer web{{.packages = res.path + "server"}};

    /// Half of the files return to what they were before: a difference between other versions leaves them out.
    static std::string contentOf(int file, int version) { return std::to_string(file % 2 ? version % 2 : version); }

    void publish(int version) const {
        for (int i = 0; i < kPackages; ++i) {
            // Keeps the package out of the install, so that it has to be fetched.
            res.write(packageNo(i).key + "/package.json", R"({"install": false})");
            // From version 1 to 3 the odd files stay at "1", so that difference leaves them out,
            // but in version 2 they hold "0". If it were laid over the files of version 2, the odd
            // ones would keep "0", and checkPresent would notice.
            for (int file = 0; file < kFiles; ++file)
                res.write(packageNo(i).key + "/" + std::to_string(file) + ".json", contentOf(file, version));
        }
        ASSERT_EQ(res.pack(), "");
    }

    void runAndKill(std::chrono::microseconds after) const {
        int out[2];
        ASSERT_EQ(::pipe(out), 0);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        // The other game's standard output becomes the pipe, through which its "!" arrives.
        posix_spawn_file_actions_adddup2(&actions, out[1], STDOUT_FILENO);
        // The test starts its own program again, limited to the one disabled test. The strings are
        // kept in variables because the argument list needs writable characters that live until
        // the spawn.
        std::string program = "/proc/self/exe", filter = "--gtest_filter=KilledGame.DISABLED_Fetches",
                    all = "--gtest_also_run_disabled_tests", quiet = "--gtest_brief=1";
        char* arguments[] = {program.data(), filter.data(), all.data(), quiet.data(), nullptr};
        ::setenv(kFolder, res.path.c_str(), 1);
        ::setenv(kServer, web.url("/packages/").c_str(), 1);
        pid_t game = 0;
        ASSERT_EQ(::posix_spawn(&game, program.c_str(), &actions, nullptr, arguments, environ), 0);
        posix_spawn_file_actions_destroy(&actions);
        ::close(out[1]);
        char letter = 0;
        // Ends at the "!" or when the pipe closes. Because this side has closed its writing end, a
        // game that stops early ends the loop instead of blocking it.
        while (::read(out[0], &letter, 1) == 1 && letter != '!') {
        }
        // Counted from the first bytes and not from the start of the process, so that the kill
        // falls into the work on the packages. The process is then waited for, so that it no
        // longer writes when the test opens the same data.
        std::this_thread::sleep_for(after);
        ::kill(game, SIGKILL);
        ::waitpid(game, nullptr, 0);
        ::close(out[0]);
    }

    /// How many packages the game takes for present.
    int checkPresent(int version) const {
        int present = 0;
        for (int i = 0; i < kPackages; ++i) {
            // A package that is missing is allowed after a kill. One that counts as present must
            // have all 40 files in the published version.
            if (downloads().needDownload(packageNo(i))) continue;
            ++present;
            for (int file = 0; file < kFiles; ++file) {
                const std::string name = packageNo(i).key + "/" + std::to_string(file) + ".json";
                EXPECT_EQ(app().files().read(name), contentOf(file, version)) << name;
            }
        }
        return present;
    }
};

TEST_F(KilledGameTest, NeverUsesHalfAPackage) {
    const int kills = std::getenv("RAVO_LONG") ? 50 : 3;
    // The fixed seed gives the same sequence of delays in each run.
    std::mt19937 random(1);
    int version = 0, present = kPackages;
    // One round more than there are kills: the last one lets the fetch finish.
    for (int i = 0; i <= kills && !HasFailure(); ++i) {
        // Something must be left to fetch. A new version comes out when everything is present, and
        // in every third round also over an unfinished fetch; in the other rounds the next game
        // goes on with what the kill left.
        if (present == kPackages || i % 3 == 2) publish(++version);
        if (HasFatalFailure()) return;  // with nothing to fetch the other game would never speak
        if (i < kills) runAndKill(std::chrono::microseconds(random() % 100'000));
        App app({.dataDir = res.path + "data", .resources = {res.path + "built", res.path + "res"}, .draws = false});
        openGame(web.url("/packages/"));
        present = checkPresent(version);
        if (i < kills) continue;
        for (int each = 0; each < kPackages; ++each)
            downloads().downloadRes({.package = packageNo(each), .onSuccess = [] {}});
        app.play(5);
        EXPECT_EQ(checkPresent(version), kPackages) << "the next start repairs it";
    }
}

}
}
