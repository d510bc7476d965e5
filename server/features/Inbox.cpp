// The list of a player's gifts. docs/protocol/gifts.md.

#include "server/Feature.h"
#include "server/features/inbox/InboxGifts.h"

namespace ravo::server {

// Sends the player's gift list at login, with the status and on request, asking inbox::giftList
// for it each time, and hooks the owed prizes into the inbox.
void loadInbox(Commands& commands) {
    const auto addList = [](Request& request, Value& reply) { reply.set("gift_list", inbox::giftList(request)); };
    inbox::addOwedPrizes(commands);
    Feature feature(commands, "inbox");
    feature.join("login", addList);
    feature.addStatus(addList);
    feature.add("get_gift_list", [](Request& request) {
        return Value::map({{"gift_list", inbox::giftList(request)}});
    });
}

}
