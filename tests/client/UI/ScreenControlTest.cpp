/*
 * Checks that orientation switches pile up and are taken back one at a time, that the web platform
 * refuses to turn, and that the login scene drops an earlier upright switch. The tests share the
 * single ScreenControl instance and compare its flag with the view's, since the two can drift
 * apart.
 */
#include "src/UI/ScreenControl.h"

#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "src/Event/EventCenter.h"
#include "tests/client/Hosts/Login/LoginFixture.h"

namespace ravo {

TEST(ScreenControl, EachSwitchCanBeTakenBack) {
    App app({.draws = false});
    ScreenControl& screen = ScreenControl::getInstance();
    screen.resumeScreenOrientation();
    EXPECT_FALSE(app.view().portrait());

    screen.setScreenOrientation(true);   // an upright slot
    screen.setScreenOrientation(false);  // a dialog that lies
    EXPECT_FALSE(app.view().portrait());
    screen.resumeScreenOrientation();
    EXPECT_TRUE(app.view().portrait() && screen.getIsPortrait());
    screen.resumeScreenOrientation();
    EXPECT_FALSE(app.view().portrait() || screen.isPortrait);

    // Equal switches count separately: two upright ones need two resumes, so after one the screen
    // still stands.
    screen.setScreenOrientation(true), screen.setScreenOrientation(true);
    screen.resumeScreenOrientation();
    EXPECT_TRUE(screen.isPortrait);
    // Turns the view without telling the controller; the reset applies the orientation it still
    // remembers.
    app.view().setPortrait(false);
    screen.resetScreenOrientation();
    EXPECT_TRUE(app.view().portrait());
}

TEST(ScreenControl, ADesktopWindowNeverTurns) {
    App app({.draws = false});
    app.device().setPlatform(Platform::Web);
    ScreenControl& screen = ScreenControl::getInstance();
    bool heard = false;
    // The flag is read inside the callback because it is true only while listeners are told; once
    // setScreenOrientation returns, it is false again.
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::CHANGE_PORTRAIT, "test",
                                             [&] { heard = screen.isPortrait; });
    screen.setScreenOrientation(true);
    EXPECT_TRUE(heard) << "listeners learn what was asked for";
    EXPECT_FALSE(screen.isPortrait || screen.getIsPortrait() || app.view().portrait());
}

TEST_F(LoginFixture, TheLoginScreenLiesAlsoForWhoComesFromAnUprightSlot) {
    ScreenControl& screen = ScreenControl::getInstance();
    screen.setScreenOrientation(true);
    login().showLoginScene();
    EXPECT_FALSE(app.view().portrait() || screen.isPortrait);
    // The upright switch is no longer there to return to, so this resume changes nothing.
    screen.resumeScreenOrientation();
    EXPECT_FALSE(screen.isPortrait);
}

}
