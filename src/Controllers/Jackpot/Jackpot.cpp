/*
 * Hooks the jackpots into the lobby: a tip in the header, and a meter on the slots' cards.
 */
#include "src/Controllers/Jackpot/Jackpot.h"

#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Controllers/Jackpot/JackpotTip.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/UI/UIComponent.h"

namespace ravo {

/// The slot's largest jackpot runs on its card, once the server has told of it.
static void showJackpot(Node& card, int themeId, bool isOpen) {
    Node* plate = card.item("root.jackpot");
    // Cards without a jackpot plate are left as they are.
    if (!plate) return;
    Node* label = plate->childByName("label");
    auto& meter = ctorUIComponent<JackpotMeter>(label);
    meter.maxWidth = 180;
    // The meter is set up before isOpen is asked, so a closed card's label is configured too,
    // though its plate stays hidden.
    plate->setVisible(JackpotControl::getInstance().configJackpotUI(themeId, "grand", {}, label) && isOpen);
}

void loadJackpots() {
    // Called for its constructor, which starts the keep-alive timer and registers for the server's
    // messages.
    JackpotControl::getInstance();
    HeaderFooterControl::getInstance().addHeaderTip("jp_notif", jackpotTip);
    LobbyThemeControl::getInstance().addCardPart(showJackpot);
}

}
