/*
 * Registers the spin-up popups and fills their pages. Offer and result pages draw on the popup's
 * own data and show the wheel; the invitation draws on the status held by StoreControl and shows a
 * progress bar. The fill functions only describe a page with texts, choices and buttons. Purchases
 * are collected separately, by the close handler of the offer and the result.
 */
#include "src/Systems/Store/SpinUp.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Systems/ActivityCenter/ActivityBaseDialog.h"
#include "src/Systems/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// The handler holds its own Value, because the tap comes long after the page has been filled.
PlainButton spinUpRules(const Value& level) {
    return plain::button("btn_info", {"COMMON_BUTTON.tell_me_more"}, [level] {
        popups().popupDialogDirectly("spinup_info", Value::map({{"level", level}}));
    });
}

/// The wheel's wedges, from 1. The pointer stands where it last stopped.
void showWheel(PlainPage& page, const Value& wheel) {
    const int pointer = PurchaseControl::getInstance().getCurrentWheelIndex();
    for (const Value& coins : wheel.items()) {
        // The wedge about to be added has the number size + 1: with two choices present and the
        // pointer at 3, the third is lit. The page must therefore come without choices. A pointer
        // outside the wheel lights none.
        const bool isAtPointer = std::ssize(page.choices) + 1 == pointer;
        page.choices.push_back({.prize = Value::map({{"coins", coins}}), .lit = isAtPointer});
    }
}

void fillOffer(PlainPage& page) {
    const Value offer = page.data["spinup_item"];
    page.text = {"SPINUP_INFO.offer"};
    showWheel(page, offer["wheel"]);
    page.buttons = {plain::buy(offer), spinUpRules(offer["level"]), plain::collect({}).closing()};
}

void fillResult(PlainPage& page) {
    page.headline = {"PLAIN_POPUP.you_won"};
    showWheel(page, page.data["spinup"]["wheel"]);
    page.buttons = {plain::collect({}).closing()};
    if (const Value& again = page.data["spinup_item"]) {
        page.text = {"SPINUP_INFO.again"};
        // Put in front, so that buying again comes before collecting, as on the offer page.
        page.buttons.insert(page.buttons.begin(), plain::buy(again));
    }
}

void fillInvitation(PlainPage& page) {
    constexpr double kFullBar = 6;
    const Value& status = StoreControl::getInstance().getSpinupData();
    const double progress = status["spin_up_boost_progress"].asNumber();
    // A progress of 4 shows the rule and a bar of 4 out of 6; from 6 on the advice takes its
    // place.
    page.text = {progress < kFullBar ? "SPINUP_INFO.rule1" : "SPINUP_INFO.advice"};
    page.progress = {progress, kFullBar};
    page.buttons = {plain::store(), spinUpRules(status["level"])};
}

// Runs as the popup's onClose, which is why the collect buttons above carry no handler of their
// own and merely close.
void collectBehind(ActivityBaseDialog& popup) {
    StoreControl::getInstance().collectPurchase(popup.data, popup.item("root.body.buttons"));
}

}

void addSpinUpPopups() {
    const std::vector<std::string> skins{"super_spin_up", "spinup"};
    addPlainPopup(
        {.key = "spinup_offer", .activities = skins, .fill = fillOffer, .outlasts = true, .onClose = collectBehind});
    addPlainPopup(
        {.key = "spinup_result", .activities = skins, .fill = fillResult, .outlasts = true, .onClose = collectBehind});
    // These two and the advice below share one filler. They have no onClose, as an invitation
    // holds no purchase to collect.
    addPlainPopups({"spinup_popup", "super_spin_up_popup"}, {.fill = fillInvitation});
    addPlainPopup({.key = "spinup_advice", .activities = skins, .fill = fillInvitation, .outlasts = true});
}

}
