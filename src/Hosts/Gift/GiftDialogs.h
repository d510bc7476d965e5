#pragma once
// Gifts that come from outside the game: by a link that opened it, or with a pushed message. They have been granted
// when their popup opens.

#include "engine/base/Value.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

/// Of the server's answer to a link: {gift_coins, prize}, or {invalid_type} when there is none for this player.
Own<Dialog> linkGift(const Value& reply);
/// Coins, with what the player's VIP tier adds to them: {coins, vip_bonus}, the bonus in percent.
Own<Dialog> pushedGift(const Value& gift);

}
