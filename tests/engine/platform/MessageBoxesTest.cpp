/*
 * Checks that message boxes live in a process of their own, which neither keeps a dead game's
 * resources nor takes the game down with it. A shell script plays the box and leaves files behind,
 * and the tests wait for these. Each file is written under another name and then renamed, so
 * whoever finds it finds it complete.
 */
#include "engine/platform/MessageBoxes.h"

#include "engine/net/HttpServer.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/TempFolder.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <optional>
#include <set>
#include <thread>

namespace ravo {
namespace {

/// A game that is killed while a box is open. The box is a script that notes its process and what it was given.
TEST(MessageBoxes, ABoxHoldsNothingOfAKilledGame) {
    const TempFolder folder;
    const std::string seen = folder / "seen", script = folder / "box";
    ASSERT_TRUE(writeWhole(
        script, "#!/bin/sh\necho $$ >" + seen + ".new; mv " + seen + ".new " + seen + "; sleep 100\n", 0755));
    int out[2];
    ASSERT_EQ(::pipe(out), 0);
    const pid_t game = ::fork();
    if (game == 0) {
        const FolderLock lock(folder / "data");
        const HttpServer web;
        MessageBoxes boxes({script});
        boxes.show("Your saved game was damaged.");
        const uint16_t port = web.port();
        // The port goes out last. Once the parent has read it, the lock is taken, the server
        // listens and show() has returned.
        if (::write(out[1], &port, sizeof port) == sizeof port) ::pause();
        ::_exit(1);
    }
    uint16_t port = 0;
    ASSERT_EQ(::read(out[0], &port, sizeof port), static_cast<ssize_t>(sizeof port));
    std::optional<std::string> box;
    while (!(box = readWhole(seen))) std::this_thread::yield();
    ::kill(game, SIGKILL);
    ::waitpid(game, nullptr, 0);
    // Both lines would fail if the box had inherited the descriptors of the lock or the listening
    // socket, since it is still running here.
    EXPECT_NO_THROW(FolderLock(folder / "data"));
    EXPECT_EQ(HttpServer(port).port(), port);
    ::kill(-::getpgid(std::stoi(*box)), SIGKILL);
    for (const int end : out) ::close(end);
}

/// What the box's process gets, one packet a text; and a new process when the last one has ended.
TEST(MessageBoxes, EachTextIsShownAlsoAfterACrash) {
    const TempFolder folder;
    const std::string script = folder / "box";
    // The script ends after three bytes, just the length of "one" or "two", so another text needs
    // another process. The process number keeps their files apart.
    ASSERT_TRUE(writeWhole(script,
                           "#!/bin/sh\nhead -c 3 >" + folder.path() + "$$.new; mv " + folder.path() + "$$.new " +
                               folder.path() + "$$.text\n",
                           0755));
    const auto texts = [&] {
        std::set<std::string> found;
        for (const auto& entry : std::filesystem::directory_iterator(folder.path()))
            if (entry.path().extension() == ".text") found.insert(readWhole(entry.path()).value_or(""));
        return found;
    };
    MessageBoxes boxes({script});
    boxes.show("one");
    while (texts().empty()) std::this_thread::yield();
    while (texts().size() < 2) boxes.show("two");
    // A set, because "two" is sent until it turns up and may well be shown more than once.
    EXPECT_EQ(texts(), (std::set<std::string>{"one", "two"}));
}

}
}
