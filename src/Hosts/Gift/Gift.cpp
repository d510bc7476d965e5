/*
 * Connects gifts and pushed coins to the rest of the game. It builds the inbox popup, adds
 * GiftControl as a source of its lines, and routes the replies that bring gift lists or payments
 * to GiftControl's handlers.
 */
#include "src/Hosts/Gift/Gift.h"

#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Gift/Inbox.h"

namespace ravo {

void loadGift() {
    EventCenter::getInstance().registerEvent(EVENTNAMES::INBOX::ACTIVITIES_CHANGED, "GiftControl", [] {
        GiftControl::getInstance().refreshGiftList(true);
        GiftControl::getInstance().refreshLobbyFooterCount();
    });
    inbox().load();
    inbox().addSource({.lines = [] { return GiftControl::getInstance().inboxLines(); },
                       .opened = [] { GiftControl::getInstance().getGiftList(); }});
    // Any of these replies may bring a gift_list; takeGiftList passes over one that has none.
    for (const char* command : {"login", "status_sync", "get_gift_list"})
        systems().addRoutes({{command, reply(&GiftControl::takeGiftList)}});
    addPlainPayment({"collect_gift_coin", "prize"});
    systems().addRoutes({{"collect_gift_coin", reply(&GiftControl::onGiftCollected)}});
    systems().addRoutes({{"collect_broadcast_coins", reply(&GiftControl::onPushedCoins)},
                         {"get_send_msg_coins", reply(&GiftControl::onPushedCoins)}});
}

}
