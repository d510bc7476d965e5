/*
 * Connects the purchase flow to the rest of the game at start. Server commands are routed into
 * PurchaseControl::oncmd, the practice sheet is registered as a popup, and entering the lobby
 * sends the payments that were waiting for it. Two journey steps drive the same flow from a
 * script.
 */
#include "src/Controllers/Purchase/Purchase.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PracticeBilling.h"
#include "src/Controllers/Purchase/StoreWrapper.h"
#include "src/Controllers/SystemController.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Network/Protocols.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// Each route keeps a view of its command, not a copy, so the names passed in must outlive the
// routes, as string literals do.
void routeToPurchases(std::initializer_list<std::string_view> commands) {
    for (const std::string_view cmd : commands)
        systems().addRoutes(
            {{std::string(cmd), [cmd](const Value& data) { PurchaseControl::getInstance().oncmd(cmd, data); }}});
}

void addPurchaseSteps() {
    addJourneyStep("buy", [](const StepWords& words) -> std::string {
        PurchaseControl::getInstance().buy({.storeId = Value(words.back()).asInt()});
        app().play(1);
        return {};
    });
    // Compares the count as text with the step's last word; a mismatch returns a sentence with the
    // real number.
    addJourneyStep("orders open", [](const StepWords& words) -> std::string {
        const std::string count = std::to_string(PracticeBilling::openOrders().size());
        return count == words.back() ? "" : count + " orders are open";
    });
}

}

void loadPurchase() {
    routeToPurchases({NEW_PAY, GET_WINDOWS_TOKEN, SEARCH_ALL_WINDOWS_PRODUCT_IDS, CREATE_XSOLLA_PAYMENT});
    // A server may answer a receipt under the build's verify command; the local one never does.
    const std::initializer_list<std::string_view> verifyCommands = {
        "iab_verify", "facebook_verify", "ios_verify", "microsoft_verify", "mac_verify", "xsolla_verify"};
    routeToPurchases(verifyCommands);
    systems().markAbsentRoutes(verifyCommands);
    systems().addRoutes({{"consume_chips", reply(&PurchaseControl::onConsumeChips)}});

    popups().mergePopupConfig({{"practice_purchase", {popup<PracticeSheet>, {}}}});
    // PurchaseControl queues "buy_msg" when a receipt has to wait. The recovery runs before next()
    // lets the lobby go on.
    LobbyThemeControl::getInstance().addEnterHandler("buy_msg", [](const Value&, Once<> next) {
        PurchaseControl::getInstance().recoverPurchases();
        next();
    });
    addPurchaseSteps();
}

}
