#pragma once
// What features put into a player's inbox. A gift is read from its feature's record, so it leaves the inbox wherever
// the player collects it. docs/protocol/gifts.md.

#include "server/Request.h"

namespace ravo::server::inbox {

enum class GiftType { Prize = 1, Tickets, Blast, CoinRush, FreeGames };

struct Gift {
    std::string id;
    GiftType type;
    Commands::Handler shown;    ///< what its line shows, {count, prize, theme, activity}, all optional; none: no gift
    Commands::Handler collect;  ///< the reply to "collect_gift_coin"; asked only while it is shown
};

void addGift(Commands& commands, Gift gift);
Value giftList(Request& request);

/// What waits for him in server/Owed.h.
void addOwedPrizes(Commands& commands);
/// Results of an activity (WaitingResult) that its own screens no longer offer, also while it runs.
void addResults(Commands& commands, const std::string& record);

}
