// Verified purchases, and the history that they leave.

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "src/Absent/DedaVeController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/PurchaseConfig.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

/// After a reconnect a prize hunt comes back without its prize, to be collected. That is no second payment.
bool isToBeCollected(const Value& purchase) {
    return purchase["type"] == "prize_hunt" && !purchase["prize_hunt"].has("pull_prize");
}

}

void User::onIab_verify(Value data) {
    if (!header) return _waitingPurchases.add(user_id, data);
    _waitingPurchases.remove(user_id, data);
    // A receipt is sent until it was answered, so that more than one answer may come.
    const bool again = data.has("p_identify") && !_paidReceipts.insert(json::write(data["p_identify"])).second;
    if (again && !isToBeCollected(data)) return log::info("a purchase came again that was paid already");

    if (data.has("cg_total_purchase_dollar"))
        DedaVeController::getInstance().setTotalPurchaseDollar(amount(data["cg_total_purchase_dollar"]));
    EventCenter::getInstance().pushEvent(EVENTNAMES::PURCHASE::NEW_PAY);
    if (!again) addToPurchaseHistory(data);
    if (data.has("buy_coins") && replySteps.showPurchase) replySteps.showPurchase(*this, data);
    takePass(data);
}

void User::applyWaitingPurchases() {
    if (!header) return;
    // Each leaves the list when its turn comes: one that fails takes no other along.
    for (const Value& purchase : _waitingPurchases.of(user_id))
        guard("a purchase that waited", [&] { onIab_verify(purchase); });
}

void User::addToPurchaseHistory(const Value& purchase) {
    first_store_buy = amount(purchase["first_store_buy"], first_store_buy);
    if (purchase.has("last_purchase")) {
        last_purchase = amount(purchase["last_purchase"]);
        last_purchase_time = 0;
        max_purchase = std::max(max_purchase, last_purchase);
        total_purchase = amount(total_purchase + last_purchase, total_purchase);
    }
    if (last_purchase_time > 0) return;
    last_purchase_time = 1;
    if (UserGuideControl::getInstance().isNewUser() && replySteps.rebuildLobby) replySteps.rebuildLobby("new_pay");
}

int User::getFirstPurgeType() const {
    constexpr double kDay = 86400;
    if (last_purchase == 0) return 1;
    if (last_purchase_time > 3 * kDay && last_purchase <= 3 && max_purchase <= 10 && total_purchase <= 20) return 2;
    if (last_purchase_time > 9 * kDay && max_purchase <= 15) return 2;
    return last_purchase_time > 22.5 * kDay ? 2 : 0;
}

bool User::isPurchaseType(std::string_view list, std::string_view type) const {
    const auto types = PurchaseConfig::getInstance().buyType()[list].items();
    return !type.empty() && std::find(types.begin(), types.end(), Value(type)) != types.end();
}

}
