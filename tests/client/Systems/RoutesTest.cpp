/*
 * Holds every route the client's systems name against the server: it must be a command, a push, or
 * one that the client itself lists as absent.
 */
#include "server/GameServer.h"
#include "src/Controllers/SystemController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

using RoutesTest = LiveGame;

TEST_F(RoutesTest, EachIsACommandOrAPushOfTheServer) {
    logIn();
    const server::Commands& commands = gameServer().commands();
    for (const std::string_view route : systems().commands()) {
        const std::string name(route);
        EXPECT_TRUE(commands.find(name) || commands.isPush(name) || systems().isAbsentRoute(name))
            << "the server neither answers nor pushes \"" << name << '"';
    }
}

}
