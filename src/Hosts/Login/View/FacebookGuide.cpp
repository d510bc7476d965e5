/*
 * Shows the guide to connecting a Facebook account and decides when to offer it.
 * offerFacebookGuide first rules out builds and players it makes no sense for, then allows it once
 * a day. In the lobby it goes through the entry steps, where CommonDialogs has a handler under the
 * same key; elsewhere it joins the popup queue directly.
 */
#include "src/Hosts/Login/View/FacebookGuide.h"

#include "engine/App.h"
#include "engine/platform/Device.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/UI/Adapt.h"
#include "src/UI/PopupController.h"

namespace ravo {

FacebookGuide::FacebookGuide() : CreatorNode("commontips/userguide_facebook/ui/userguide_facebook") {}

void FacebookGuide::loadControls() {
    addTouchEvent(node().item("root.btn_connect"), [this] {
        // A second tap while the guide is closing would start another login.
        if (isHiding()) return;
        hide();
        LoginControl::getInstance().accounts().loginPlatform(ACCOUNT_PLATFORM::FACEBOOK);
    });
}

void FacebookGuide::place() {
    CreatorNode::place();
    adaptBackground(&at("root.ad_bg01_80"));
}

bool hasFacebookSignIn() { return !isFacebook() && app().device().services().signIn->isAvailable(); }

void offerFacebookGuide() {
    constexpr const char* kLastOffer = "facebook_guide_day";
    const auto today = static_cast<int64_t>(User::getInstance().getLastDayTs());
    // This is asked before the day is stored, so a player who can't use the guide doesn't spend
    // the day's offer on it.
    if (!hasFacebookSignIn() ||
        LoginControl::getInstance().accounts().platform(ACCOUNT_PLATFORM::FACEBOOK).isLoggedIn())
        return;
    if (libMM::getIntegerForKey(kLastOffer) == today) return;
    // The day counts from the moment the guide is queued, not from when it is seen. A second
    // purchase on the same day finds it here and leaves.
    libMM::setIntegerForKey(kLastOffer, today);
    // In the lobby it waits for what the purchase itself still has to show, such as a game that was bought.
    if (isInLobby())
        LobbyThemeControl::getInstance().addEnterHandleData(kFacebookGuide);
    else
        popups().addDialogToPopupTail(kFacebookGuide);
}

}
