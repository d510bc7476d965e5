/*
 * Checks the lobby's background during festivals and that its cards appear after an early turn of
 * the window.
 */
#include "engine/render/View.h"
#include "engine/scene/Sprite.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Model/User.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct LobbyPictureTest : LiveGame {};

TEST_F(LobbyPictureTest, IsThatOfTheFestivalWhileItRuns) {
    logIn();
    const std::string usual = User::getInstance().getLobbyBg();
    for (const std::string festival : {"halloween_collection", "christmas_countdown"}) {
        SCOPED_TRACE(festival);
        logIn({"activity on " + festival});
        EXPECT_NE(User::getInstance().getLobbyBg(), usual);
        // The name alone is not enough: the picture has to load as well.
        EXPECT_TRUE(Sprite::create(User::getInstance().getLobbyBg()));
        logIn({"activity off " + festival});
        EXPECT_EQ(User::getInstance().getLobbyBg(), usual);
    }
}

TEST_F(LobbyPictureTest, FollowsAWindowThatTurnsBeforeItsFirstFrame) {
    logIn();
    for (const bool upright : {true, false}) {
        LobbyControl::getInstance().initScene("LobbyScene");
        // Comes straight after the scene is set up, with no frame between. The loop turns the
        // window upright and then back.
        app().view().setPortrait(upright);
        play(2);
        EXPECT_TRUE(shown("theme_101"));
    }
}

}
}
