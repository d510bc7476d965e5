/*
 * Keeps verified purchases between the moment their result is due to show and the moment they are
 * credited. hold enters a purchase in _uncollected and collect takes it out, so hold must come
 * first. Whichever reaches collect first, the dialog's button or the closing callback of
 * queueDialog, does the crediting.
 */
#include "src/Hosts/Store/PurchaseCollector.h"

#include "src/Common/Flights.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

void PurchaseCollector::hold(const Value& purchase) {
    // The identity is written as JSON text to serve as a key; holding the same purchase twice
    // leaves one entry.
    _uncollected.insert(json::write(purchase["p_identify"]));
    PurchaseControl::getInstance().holdGoods(purchase);
    EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::PURCHASE_HELD);
}

void PurchaseCollector::queueDialog(std::string_view key, const Value& data, const Value& purchase, Once<> callback) {
    // Held before the popup is queued, as collect ignores a purchase that is not in the set. If
    // the dialog has already collected, the collect in the callback does nothing, and the
    // feature's own callback still runs.
    hold(purchase);
    popups().addDialogToPopupFront(key, data, [this, purchase, callback = std::move(callback)]() mutable {
        collect(purchase);
        callback();
    });
}

float PurchaseCollector::collect(const Value& purchase, const Node* button) {
    // erase returns how many entries it removed: 1 the first time, 0 for a repeat or for a
    // purchase that was never held, which ends here without credit.
    if (!_uncollected.erase(json::write(purchase["p_identify"]))) return 0;
    PurchaseControl& purchases = PurchaseControl::getInstance();
    purchases.resumeDisconnectData(purchases.checkDisconnectData(purchase["order_id"].text()));

    float seconds = 0;
    // Without a button there is nothing for the chips to fly from, so they go straight to the
    // user's balance.
    if (const double chips = amount(purchase["buy_chips"]); chips > 0 && button)
        seconds = flyChipsOnButton(button, chips, true);
    else if (chips > 0)
        User::getInstance().addChips(chips, true);

    const double coins = amount(purchase["buy_coins"]);
    // Sent even when the purchase has no coins, since this is how the server learns of the
    // collect; only the button is left out then.
    const float coinSeconds = collectAtTap({.command = "collect_store",
                                            .payload = Value::map({{"type", purchase["type"]},
                                                                   {"collect_type", purchase["collect_type"].asInt()},
                                                                   {"p_identify", purchase["p_identify"]}}),
                                            .coins = coins,
                                            .button = coins > 0 ? button : nullptr,
                                            .prizeField = "booked",
                                            .answered = purchases.onBooked(purchase["p_identify"])});
    giveVipPoints(purchase);
    // The longer flight counts, not the sum: 1.2 seconds for chips and 0.8 for coins give 1.2.
    return std::max(seconds, coinSeconds);
}

void PurchaseCollector::giveVipPoints(const Value& purchase) {
    const Value& rows = purchase["vip_level_up"];
    if (!rows.empty()) VipDetailControl::getInstance().playVipLevelUp(rows, {}, true);
}

// Purchases left from earlier are worked off one by one: the answer to one collect can bring the
// next, which goes through the user's verification like a new one.
void PurchaseCollector::onCollectStore(const Value& reply) {
    if (reply["type"] == "piggy") EventCenter::getInstance().pushEvent(EVENTNAMES::MONEY_BANK::AFTER_COLLECT_STORE);
    // A login brings only the oldest of the purchases that were never collected.
    if (const Value& next = reply["login_reward"]) User::getInstance().onIab_verify(next);
}

}
