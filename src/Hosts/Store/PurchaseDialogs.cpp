/*
 * Shows what a purchase brought, in coins, chips and VIP points, and collects it at the button.
 */
#include "src/Hosts/Store/PurchaseDialogs.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Model/ReplyFields.h"

namespace ravo {

PurchaseResultDialog::PurchaseResultDialog(const Value& purchase)
    : CreatorNode("store/ui/purchase_result"), _purchase(purchase) {}

void PurchaseResultDialog::loadControls() {
    const double coins = amount(_purchase["buy_coins"]);
    const double chips = amount(_purchase["buy_chips"]);
    // Only the first VIP row supplies the points on show.
    const double points = amount(_purchase["vip_level_up"][0]["vip_points_delta"]);
    at("root.coins").setVisible(coins > 0);
    at<Label>("root.coins.label").setText(COIN_PARSER(coins));
    at("root.chips").setVisible(chips > 0);
    at<Label>("root.chips.label").setText(COIN_PARSER(chips));
    // Without coins the chips move to the free place and the picture changes: chips if there are
    // some, otherwise a gift.
    if (coins == 0) {
        at("root.chips").setPosition(at("root.coins").position());
        at<Sprite>("root.picture")
            .setImage(chips > 0 ? "#store/textures/main/chips6.png" : "#store/textures/main/gift.png");
    }
    at("root.vip").setVisible(points > 0);
    setText("root.vip", {"STORE.vip_points", {COIN_PARSER(points)}}, 400);
    onTap("root.btn_collect", [this] { collect(); });
}

void PurchaseResultDialog::collect() {
    // Collected before hiding, while the button is still there as the start of the flight. The
    // purchase must have been held before; a second tap credits nothing, because the collector has
    // already dropped it.
    purchaseCollector().collect(_purchase, &at("root.btn_collect"));
    hide();
}

}
