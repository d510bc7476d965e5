/*
 * Small helpers that turn server records into reply routes, prize cells, packs and buttons for the
 * offer popups; they keep no state of their own.
 */
#include "src/Systems/ActComps/Independence/OfferPages.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"

namespace ravo::catalogue {

void onReply(std::string_view command, std::function<void(const Value&)> handler) {
    systems().addRoutes({{std::string(command), std::move(handler)}});
}

void showPrize(const Value& prize, Once<> then) { collectCommonReward(prize, {.update_chips = true}, std::move(then)); }

std::vector<PlainChoice> prizeCells(const Value& prizes, int64_t winner) {
    std::vector<PlainChoice> cells;
    // The size is read before the new cell is added, so size + 1 is its place from 1: for winner 2
    // the second cell sees 1 + 1. A winner of 0 matches no cell.
    for (const Value& prize : prizes.items()) cells.push_back({.prize = prize, .won = std::ssize(cells) + 1 == winner});
    return cells;
}

Value packWith(const Value& item, const Value& extra) {
    // Starts from the extra, so its other fields survive. Coins of 500 and 200 make 700, while
    // `vip_point` is the item's even if the extra has one.
    Value pack = extra.isMap() ? extra : Value::map();
    return pack.set("coins", item["coins"].asNumber() + extra["coins"].asNumber()).set("vip_point", item["vip_point"]);
}

PlainButton buySpins(const Value& item, PlainPurchase purchase) {
    return plain::buy(item, std::move(purchase))
        .saying({"CATALOGUE.spins_for", {item["spin_num"].asText("0"), convertPriceNew(item["price"].asNumber())}});
}

PlainButton spin(PlainCall tap) { return plain::button("btn_spin", {"PLAIN_POPUP.spin"}, std::move(tap)); }

}
