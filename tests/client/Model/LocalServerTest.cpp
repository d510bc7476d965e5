// What the player model makes of the true answers of the local server.

#include "server/GameServer.h"
#include "src/Common/ServerClock.h"
#include "src/Entrance/Game.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <gtest/gtest.h>

using namespace ravo;

TEST(LocalServerTest, ClientAndServerAgreeOnThePlayer) {
    server::GameServer server;
    // The game keeps the server's address, so the server is declared first and destroyed last.
    Game game({.app = {.draws = false}, .builtIn = &server});
    game.app().play(1);
    User& user = User::getInstance();
    EXPECT_EQ(user.coins, 20'000);
    EXPECT_EQ(user.level, 1);
    EXPECT_TRUE(user.isNewUser);
    // The client counts milliseconds and the server seconds. The tolerance is wide here and
    // shrinks to 50 ms after the keepalive.
    EXPECT_NEAR(getServerTime(), server.now() * 1000, 1100);

    // This changes only the server's record; the client learns of it through reLogin() below.
    server.accounts().find(user.user_id)->set("experience", 2600);  // the table's third level
    potp().send("collect_rate_coins", {}, true);
    potp().send("keepalive", Value::map());
    game.app().play(0.2);
    EXPECT_NEAR(getServerTime(), server.now() * 1000, 50);
    // Both requests must be answered before the new login, with none still waiting.
    EXPECT_EQ(potp().getUnsendMsgIds(), "");
    LoginControl::getInstance().reLogin();
    game.app().play(0.2);
    EXPECT_EQ(user.coins, 120'000);
    EXPECT_EQ(user.level, 3);
    EXPECT_FALSE(user.isNewUser);
}
