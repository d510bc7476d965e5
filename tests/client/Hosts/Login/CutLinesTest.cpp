// The whole road against the local server, with a line that breaks.

#include "rig/Journey.h"
#include "server/GameServer.h"
#include "src/Common/GameScene.h"
#include "src/Entrance/Game.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

// The server is declared before the game that holds its address, so it is destroyed after it. The
// game is built by start and not with the fixture, which lets a test order a fault on the server
// before the client first connects.
struct CutLinesTest : testing::Test {
    server::GameServer server;
    std::unique_ptr<Game> game;
    void start() { game = std::make_unique<Game>(GameOptions{.app = {.draws = false}, .builtIn = &server}); }

    /// True once the player is in the lobby with the coins that the server knows, and can ask for more.
    testing::AssertionResult isAtHome() {
        // Up to 60 seconds are played, and fewer once both conditions hold: the lobby may be on
        // screen while the line is still logging in again. The consent is given anew in each
        // round, since the question may come at any point of the wait.
        for (int i = 0; i < 60 && !(isInLobby() && loginHook().isLogining()); ++i) {
            game->app().play(1);
            // Whose first login was cut off is no new player at the second: he may be asked.
            LoginControl::getInstance().consent().agreePolicyOldUser();
        }
        if (!isInLobby()) return testing::AssertionFailure() << "he is in " << (scene() ? scene()->sceneName : "");
        const User& user = User::getInstance();
        const server::Account* account = server.accounts().find(user.user_id);
        if (!account) return testing::AssertionFailure() << "the server does not know " << user.user_id;
        if (user.coins != static_cast<double>(account->balance()))
            return testing::AssertionFailure() << user.coins << " here, there " << account->balance();
        return testing::AssertionSuccess();
    }
    // A fault that has struck is no longer found under its command, so false is the proof that the
    // line really broke.
    bool isPlanned(const std::string& command) { return server.misbehave().take(command).has_value(); }
};

TEST_F(CutLinesTest, WhereverTheLineBreaksTheNewPlayerComesIntoTheLobby) {
    for (const std::string command : {"pre_login", "get_thirdparty_id", "login", "enter_lobby"})
        for (const std::string when : {"cut before ", "cut after ", "repeat "}) {
            SCOPED_TRACE(when + command);
            // The former client goes first. Otherwise it could use up the new fault, or change the
            // number of accounts after it has been counted.
            game.reset();
            const size_t players = server.accounts().all().size();
            ASSERT_TRUE(server.command(when + command));
            start();
            EXPECT_TRUE(isAtHome());
            EXPECT_FALSE(isPlanned(command)) << "it never happened";
            // One account more, whether the line broke before the server handled the command or
            // after it: a second one would mean that the repeated login had registered him twice.
            EXPECT_EQ(server.accounts().all().size(), players + 1);
        }
}

TEST_F(CutLinesTest, WhereverItBreaksLaterHePlaysOnWhereHeWas) {
    start();
    ASSERT_TRUE(isAtHome());
    // The address of the scene is kept to show later that the lobby was not built a second time.
    const GameScene* lobby = scene();
    const int64_t player = User::getInstance().user_id;
    for (const std::string command : {"pre_login", "reconnect", "collect_rate_coins"})
        for (const std::string when : {"cut before ", "cut after "}) {
            SCOPED_TRACE(when + command);
            server::Account& account = *server.accounts().find(player);
            // The reward is paid once per account, so the mark is cleared to let the next round
            // ask for it again.
            account.set("has_rated", {});
            const int64_t before = account.balance();
            ASSERT_TRUE(server.command(when + command));
            potp().send("collect_rate_coins", {}, true);
            // The first two commands belong to connecting, so the line has to go down and come
            // back before their fault can strike. The third meets its fault when it is sent.
            if (command != "collect_rate_coins") game->setOnline(false);  // it may not have arrived
            game->app().play(3);
            game->setOnline(true);
            game->app().play(40);
            EXPECT_FALSE(isPlanned(command)) << "the line never broke";
            EXPECT_EQ(account.balance(), before + 100'000) << "asked for once, paid once";
            EXPECT_EQ(potp().getUnsendMsgIds(), "");
            EXPECT_EQ(scene(), lobby);
            EXPECT_TRUE(loginHook().isLogining());
        }
}

TEST_F(CutLinesTest, ANewDayNeedsANewLogin) {
    start();
    ASSERT_TRUE(isAtHome());
    const int64_t player = User::getInstance().user_id;
    ASSERT_TRUE(server.command("day"));
    game->setOnline(false);
    // Booked while the client is offline, the 500 can reach it only through a new login: 20'000
    // before, 20'500 after.
    server.accounts().find(player)->book(server::Money::Coins, 500, "gift", 1);
    game->app().play(3);
    game->setOnline(true);
    game->app().play(20);
    EXPECT_TRUE(isAtHome());
    EXPECT_EQ(User::getInstance().user_id, player);
    EXPECT_EQ(User::getInstance().coins, 20'500);
}

}
}
