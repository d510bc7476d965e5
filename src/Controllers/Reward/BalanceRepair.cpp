#include "src/Controllers/Reward/BalanceRepair.h"

#include "engine/base/Log.h"
#include "src/Common/GameScene.h"
#include "src/Common/ThemePause.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// Nothing on the screen is about to pay, and no request has gone out since the one that is being answered.
bool areBalancesSettled() {
    const PausableTheme* slot = inTheme() ? playedTheme() : nullptr;
    if (slot ? slot->isBusy() : !isInLobby()) return false;
    return popups().isFree() && potp().lastStamp() == potp().replyStamp();
}

}

void BalanceRepair::onKeepAlive(const Value& reply) {
    if (const int doubts = potp().repliesInDoubt(); std::exchange(_doubts, doubts) != doubts) {
        _inDoubt = true;
        _lastDrift.reset();
    }
    if (!_inDoubt) return;
    if (!areBalancesSettled()) return _lastDrift.reset();
    User& user = User::getInstance();
    const double coins = amount(reply["coins"], user.coins);
    const Drift drift{user.coins - coins, user.chips - amount(reply["chips"], user.chips),
                      user.exp - amount(reply["experience"], user.exp)};
    if (drift != Drift{}) {
        // What is still on its way into the header has arrived by the next keep-alive.
        if (std::exchange(_lastDrift, drift) != drift) return;
        log::info("balances repaired: off by {:.0f} coins, {:.0f} chips and {:.0f} experience", drift.coins,
                  drift.chips, drift.exp);
        takeServerBalance(coins);
        user.setChips(reply, true);
        user.takeExp(reply);
    }
    _inDoubt = false;
}

}
