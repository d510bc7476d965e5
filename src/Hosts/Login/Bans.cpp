// Players whom the server keeps out.

#include "src/Common/ServerClock.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Login/View/SuspendDialog.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <cmath>

namespace ravo {

void LoginControl::setBannedData(const Value& type, const Value& endTs) {
    _bannedType = smallNumber(type);
    _bannedTs.reset();
    if (endTs) _bannedTs = amount(endTs);
}

double LoginControl::getBannedTsLeftTime() const {
    return _bannedTs ? *_bannedTs - std::floor(getServerTime() / 1000) : -1;
}

void LoginControl::showSuspend() {
    if (_suspendDialog) _suspendDialog->removeFromParent();  // each new connection asks again
    _suspendDialog = openDialog(makeCreatorNode<SuspendDialog>());
}

void LoginControl::checkIsRestrictUser() {
    if (!User::getInstance().isRestrict) return;
    sendAction("user_restrict");
    exitGame();
}

}
