/*
 * Tells a banned player the reason and offers to quit. The message is picked by the kind of ban
 * when the dialog is built; loadControls then adds a countdown unless the ban is a long one. When
 * the countdown ends, the dialog closes and the login starts again by itself.
 */
#include "src/Hosts/Login/View/SuspendDialog.h"

#include "src/Hosts/Login/LoginControl.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

LoginControl& loginControl() { return LoginControl::getInstance(); }

CommonPop message() {
    const int type = loginControl().bans().getBannedType();
    return {.title = {"COMMON_POP.title_short_suspend"},
            .content = {type == Bans::LongBan    ? "COMMON_POP.content_long_suspend"
                        : type == Bans::ShortBan ? "COMMON_POP.content_short_suspend"
                                                 : "LOGIN.frozen_login"},
            .btnLabel = {"COMMON_BUTTON.quit_now"},
            .btnFunc = [] { loginControl().exitGame(); },
            .noClose = true};
}

}

SuspendDialog::SuspendDialog() : CommonPopDialog(Frame::Middle, message()) {}

void SuspendDialog::loadControls() {
    CommonPopDialog::loadControls();
    if (!root() || loginControl().bans().isLongBannedUser()) return;
    constexpr float kCountDownHeight = 40;
    Node &panel = nodeAt(*root(), "bg2"), &content = nodeAt(*root(), "node_content");
    // The text moves up by half the countdown's height to make room. The countdown sits 40 above
    // the panel's lower edge: for a panel of height 400 centred at 0, that is at -160.
    content.setPosition(content.position() + Vec2{0, kCountDownHeight / 2});
    Label* left = root()->addChild(libUI::createFontTTF("fonts/text.ttf", 34));
    left->setPosition({0, panel.position().y - panel.size().height / 2 + kCountDownHeight});
    left->setTextColor({255, 226, 122, 255});
    libUI::configCountDownLabel(
        left, [] { return loginControl().bans().getBannedTsLeftTime(); },
        [this] {
            hide();
            loginControl().login();
        });
}

}
