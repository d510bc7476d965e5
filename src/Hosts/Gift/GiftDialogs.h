#pragma once
// Gifts that come from outside the game: by a link that opened it, or with a pushed message.

#include "src/UI/CreatorNode.h"
#include "src/UI/PopupData.h"

namespace ravo {

/// Of the server's answer to a link: {gift_coins, prize}, with a GiftFlight; or {invalid_type} when there is none for
/// this player.
Own<Dialog> linkGift(const PopupData& reply);
/// Coins, with what the player's VIP tier adds to them: {coins, vip_bonus}, the bonus in percent, with its HeldCoins.
Own<Dialog> pushedGift(const PopupData& gift);

}
