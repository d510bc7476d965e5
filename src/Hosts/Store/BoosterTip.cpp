/*
 * Builds the cash back notice with its two texts and a button that opens the coin store. The
 * caller owns the node and must be ready for nullptr.
 */
#include "src/Hosts/Store/BoosterTip.h"

#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

Own<Node> boosterTip(const Value& show) {
    constexpr int kCashBack = 2;
    constexpr float kWidth = 300;
    // Both conditions are tested before the node is made: the data must carry is_show, and the
    // store must agree to display this booster.
    if (!show.has("is_show") || !StoreControl::getInstance().displayBooster(kCashBack)) return nullptr;
    Own<Node> tip = libUI::createCreatorNode("lobby/ui/booster_tip");
    if (!tip) return nullptr;
    tip->setName("booster_tip");
    // Each pair joins a label's path to its text key; both labels get the same maximum width.
    for (const auto& [label, key] :
         {std::pair{"root.label_title", "LOBBY.booster_cash_back"}, {"root.label_name", "LOBBY.booster_with_coins"}})
        ctorUIComponent<LanguageLabel>(tip->item(label)).setOriginMaxWidth(kWidth).setStringConfig({key});
    addTouchEvent(tip->item("root.btn"), [] {
        StoreControl::getInstance().showStoreDialog(Value::map({{"is_coins", true}, {"from", "booster_tip"}}));
    });
    return tip;
}

}
