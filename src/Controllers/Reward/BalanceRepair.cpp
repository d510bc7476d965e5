#include "src/Controllers/Reward/BalanceRepair.h"

#include "engine/base/Log.h"
#include "src/Common/GameScene.h"
#include "src/Common/ThemePause.h"
#include "src/Controllers/Reward/CommonReward.h"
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

void takeBalances(const Value& reply) {
    User& user = User::getInstance();
    if (!mayReplyHoldLaterTaps()) takeRepliedCoins(reply["coins"]);  // otherwise the next keep-alives see to it
    user.setChips(reply, true);
    user.takeExp(reply);
    if (amount(reply["vip_points"]) > user.vip_points) rewardScreens().showVipPoints(reply, {});
}

void BalanceRepair::doubt() {
    _inDoubt = true;
    _lastDrift.reset();
}

void BalanceRepair::onKeepAlive(const Value& reply) {
    if (const int doubts = potp().repliesInDoubt(); std::exchange(_doubts, doubts) != doubts) doubt();
    if (!_inDoubt) return;
    if (!areBalancesSettled()) return _lastDrift.reset();
    const User& user = User::getInstance();
    const Drift drift{.coins = user.coins - amount(reply["coins"], user.coins),
                      .chips = user.chips - amount(reply["chips"], user.chips),
                      .exp = user.exp - amount(reply["experience"], user.exp),
                      .vipPoints = user.vip_points - amount(reply["vip_points"], user.vip_points)};
    if (drift != Drift{}) {
        // What is still on its way into the header has arrived by the next keep-alive.
        if (std::exchange(_lastDrift, drift) != drift) return;
        log::info("balances repaired: off by {:.0f} coins, {:.0f} chips, {:.0f} experience and {:.0f} VIP points",
                  drift.coins, drift.chips, drift.exp, drift.vipPoints);
        takeBalances(reply);
    }
    _inDoubt = false;
}

}
