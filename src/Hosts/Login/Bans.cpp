/*
 * Reads the answer to a login, keeps the kind and end of a ban, and opens the dialog that explains
 * it. isRefused() runs first: it puts the server's time on User before any end is compared with
 * the clock. The dialog belongs to one answer and goes with the next. A restricted player is a
 * separate case, sent out through LoginControl when he taps.
 */
#include "src/Hosts/Login/Bans.h"

#include "engine/App.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Login/View/SuspendDialog.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <cmath>

namespace ravo {

bool Bans::isRefused(const Value& reply) {
    if (_suspendDialog) _suspendDialog->removeFromParent();  // each login is answered anew
    const Value& frozenUntil = reply["ban_black_status"]["ban_login_ts"];
    if ((reply.has("banned_type") || frozenUntil) && reply.has("server_time")) {
        User& user = User::getInstance();
        user.serverTime = amount(reply["server_time"]);
        user.serverTime2 = user.serverTime * 1000;
        user.preLocalTime = app().clock().now() * 1000;
    }
    // A short ban that has run out does not refuse; control falls through to the frozen login
    // below.
    if (reply.has("banned_type")) {
        setBannedData(reply["banned_type"], reply["banned_ts"]);
        if (isLongBannedUser() || isShortBannedUser()) {
            showSuspend();
            return true;
        }
    }
    // The end is in seconds and the clock in milliseconds. An end equal to now no longer keeps him
    // out.
    if (!frozenUntil || frozenUntil.asNumber() <= getServerTime() / 1000) return false;
    setBannedData(FrozenLogin, frozenUntil);
    showSuspend();
    return true;
}

void Bans::setBannedData(const Value& type, const Value& endTs) {
    _type = smallNumber(type);
    _endTs.reset();
    if (endTs) _endTs = amount(endTs);
}

// With an end of 1000 and a clock of 998700 ms the floor gives 998, so 2 seconds are left.
double Bans::getBannedTsLeftTime() const { return _endTs ? *_endTs - std::floor(getServerTime() / 1000) : -1; }

void Bans::showSuspend() { _suspendDialog = openDialog(makeCreatorNode<SuspendDialog>()); }

void Bans::checkIsRestrictUser() {
    if (!User::getInstance().isRestrict) return;
    sendAction("user_restrict");
    LoginControl::getInstance().exitGame();
}

}
