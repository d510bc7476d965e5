/*
 * Loads the inbox and routes the replies of two coin commands to one handler, so both are treated
 * alike.
 */
#include "src/Systems/Gift/Gift.h"

#include "src/Systems/Gift/GiftControl.h"
#include "src/Systems/Gift/Inbox.h"
#include "src/Systems/SystemController.h"

namespace ravo {

void loadGift() {
    inbox().load();
    systems().addRoutes({{"collect_broadcast_coins", reply(&GiftControl::onPushedCoins)},
                         {"get_send_msg_coins", reply(&GiftControl::onPushedCoins)}});
}

}
