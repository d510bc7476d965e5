/*
 * Trades a push message's id and key for coins at the server, and shows the coins from the answer
 * in a popup. The footer's count is left to the inbox.
 */
#include "src/Systems/Gift/GiftControl.h"

#include "src/Controllers/DeepLinkControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Network/Socket.h"
#include "src/Systems/Gift/Inbox.h"
#include "src/UI/PopupController.h"

namespace ravo {

void GiftControl::refreshLobbyFooterCount() { inbox().refresh(); }

void GiftControl::collectBroadcastCoins(const Value& pair) {
    // The order in the pair matters: the id first, then the key.
    potp().send("collect_broadcast_coins", Value::map({{"reward_id", pair[0]}, {"key", pair[1]}}), true);
}

/// The popup credits the coins.
void GiftControl::onPushedCoins(const Value& reply) {
    // Cleared before the amount is looked at, so an answer without coins also ends the
    // notification.
    DeepLinkControl::getInstance().clearNotificationData();
    const double coins = amount(reply["win"]);
    if (coins <= 0) return;
    popups().addDialogToPopupFront("broadcast", Value::map({{"coins", coins}, {"vip_bonus", reply["vip_bonus"]}}));
}

}
