/*
 * Tells a suspended player why he can't get in, with quitting as the only button and no way to
 * close. Unless the ban is a long one, a countdown is added, and its end hides the dialog and
 * starts the login again.
 */
#include "src/Controllers/Login/View/SuspendDialog.h"

#include "src/Controllers/Login/LoginControl.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

LoginControl& loginControl() { return LoginControl::getInstance(); }

// Any type other than the long and the short ban gets the text for a frozen login.
CommonPop message() {
    const int type = loginControl().getBannedType();
    return {.title = {"LOGIN.title_suspend"},
            .content = {type == LoginControl::LongBan    ? "LOGIN.long_suspend"
                        : type == LoginControl::ShortBan ? "LOGIN.short_suspend"
                                                         : "LOGIN.frozen_login"},
            .btnLabel = {"COMMON_BUTTON.quit_now"},
            .btnFunc = [] { loginControl().exitGame(); },
            .noClose = true};
}

}

SuspendDialog::SuspendDialog() : CommonPopDialog(Frame::Small, message()) {}

void SuspendDialog::loadControls() {
    CommonPopDialog::loadControls();
    // The base has to load first, since the countdown hangs on its root.
    if (!root() || loginControl().isLongBannedUser()) return;
    Label* left = root()->addChild(libUI::createFontTTF("fonts/text.ttf", 34));
    left->setPosition({0, -72});
    left->setTextColor({255, 226, 122, 255});
    libUI::configCountDownLabel(
        left, [] { return loginControl().getBannedTsLeftTime(); },
        [this] {
            hide();
            loginControl().login();
        });
}

}
