/*
 * Fills the plain popups of the spin-up wheel from the purchase's record and registers them by
 * key. An offer shows the wheel beside the buttons to buy, read the rules or collect. A result
 * first turns the wheel; when it stops, a mark goes into the popup's data and an event of the same
 * name refreshes the page, so that fillResult runs again and now shows the prize. The winning
 * wedge comes from PurchaseControl, where StoreControl puts it before it opens the result. Closing
 * an offer or a result passes the purchase to the collector.
 */
#include "src/Hosts/Store/SpinUp.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/LuckyWheel.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kWheelStands = "spinup_wheel_stands";  // an event, and a mark in the popup's data

PlainButton spinUpRules(const Value& level) {
    return plain::button("btn_info", {"ACTIVITY_B.rules"}, [level] {
        popups().popupDialogDirectly("spinup_info", Value::map({{"level", level}}));
    });
}

/// The wheel's wedges, from 1. The pointer stands where it last stopped.
void showWheel(PlainPage& page, const Value& wheel) {
    const int pointer = PurchaseControl::getInstance().getCurrentWheelIndex();
    for (const Value& coins : wheel.items()) {
        // The wedge about to be added has the number size + 1: with pointer 3, the wedge added
        // when two are already there is lit. A pointer of 0 lights none.
        const bool isAtPointer = std::ssize(page.choices) + 1 == pointer;
        page.choices.push_back({.prize = Value::map({{"coins", coins}}), .lit = isAtPointer});
    }
}

void fillOffer(PlainPage& page) {
    const Value offer = page.data["spinup_item"];
    page.headline = {"COMMON_BUTTON.x_coins_upper", {COIN_PARSER(page.data["buy_coins"].asNumber())}};
    page.text = {"SPINUP_INFO.offer"};
    showWheel(page, offer["wheel"]);
    page.buttons = {plain::buy(offer), spinUpRules(offer["level"]), plain::collect({}).closing()};
}

/// A turn of the best wheel empties the bar, so the next one may pay less.
LanguageText askForAnotherTurn(const Value& wheel) {
    // Both start at the first wedge, as a least that started at 0 would stay there. Wedges of 500,
    // 2000 and 1000 give 500 and 2000.
    double least = wheel[0].asNumber(), most = least;
    for (const Value& coins : wheel.items()) {
        least = std::min(least, coins.asNumber());
        most = std::max(most, coins.asNumber());
    }
    return {"SPINUP_INFO.again", {COIN_PARSER(least), COIN_PARSER(most)}};
}

/// The wheel that was paid for turns to what it gave.
Own<Node> makeTurningWheel(ActivityBaseDialog& popup) {
    constexpr float kScale = 0.53f, kOpens = 0.7f;
    popup.setMark("holdsPopups", true);  // what the pack before it has won comes afterwards
    std::vector<double> wedges;
    for (const Value& coins : popup.data["spinup"]["wheel"].items()) wedges.push_back(coins.asNumber());
    // At least 1, because std::clamp needs an upper bound that is not below the lower one, even
    // for a wheel without wedges.
    const int last = std::max(static_cast<int>(wedges.size()), 1);
    const int won = std::clamp(PurchaseControl::getInstance().getCurrentWheelIndex(), 1, last);

    app().frames().loadSheet("poster/textures/wheel.plist");
    auto wheel = std::make_unique<LuckyWheel>("poster/textures/wheel", wedges, [] { playMusic("click"); });
    wheel->setScale(kScale);
    // The reference is to the node itself, so it still holds after the wheel's ownership moves to
    // the holder. The mark is set before the event, since the refill looks for it and would
    // otherwise still wish good luck.
    const auto stand = [&popup, &wheel = *wheel] {
        wheel.light();
        popup.data.set(kWheelStands, true);
        activityCenter().updateEvent(kWheelStands);
    };
    // LuckyWheel counts its wedges from 0, so number 3 is passed as 2.
    const auto spin = [&wheel = *wheel, won, stand] { wheel.spin(won - 1, {&wheel, stand}); };
    wheel->run(action::sequence(action::wait(kOpens), action::call(spin)));
    auto holder = Node::create();  // the popup scales what it gets
    holder->addChild(std::move(wheel));
    return holder;
}

void fillResult(PlainPage& page) {
    const Value& wedges = page.data["spinup"]["wheel"];
    page.buttons = {plain::collect({}).closing()};
    // Until the wheel stands, the page must not give the prize away: it has just a headline and
    // the button to collect.
    if (!page.data.has(kWheelStands)) {
        page.headline = {"SLOT.good_luck"};
        return;
    }
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = Value::map({{"coins", wedges[PurchaseControl::getInstance().getCurrentWheelIndex() - 1]}});
    // The record of a paid turn may carry a further offer; its buy button then goes in front of
    // the one to collect.
    if (const Value& again = page.data["spinup_item"]) {
        page.text = askForAnotherTurn(again["wheel"]);
        page.buttons.insert(page.buttons.begin(), plain::buy(again, {.repeats = true}));
    }
}

void fillInvitation(PlainPage& page) {
    constexpr double kFullBar = 6;
    const Value& status = StoreControl::getInstance().getSpinupData();
    const double progress = status["spin_up_boost_progress"].asNumber();
    // A progress of 4 shows the rule and a bar of 4 out of 6; from 6 on the advice takes the
    // rule's place.
    page.text = {progress < kFullBar ? "SPINUP_INFO.rule1" : "SPINUP_INFO.advice"};
    page.progress = {progress, kFullBar, "SPINUP_INFO.bar"};
    page.buttons = {plain::store(), spinUpRules(status["level"])};
}

void collectBehind(ActivityBaseDialog& popup) {
    purchaseCollector().collect(popup.data, popup.item("root.body.buttons"));
}

}

void addSpinUpPopups() {
    const std::vector<std::string> skins{"super_spin_up", "spinup"};
    addPlainPopup(
        {.key = "spinup_offer", .activities = skins, .fill = fillOffer, .outlasts = true, .onClose = collectBehind});
    addPlainPopup({.key = "spinup_result",
                   .activities = skins,
                   .fill = fillResult,
                   .refreshOn = {kWheelStands},
                   .outlasts = true,
                   .onClose = collectBehind,
                   .motif = makeTurningWheel});
    // These popups read StoreControl's status and have no purchase behind them, so they do without
    // collectBehind.
    addPlainPopups({"spinup_popup", "super_spin_up_popup"}, {.fill = fillInvitation});
    addPlainPopup({.key = "spinup_advice", .activities = skins, .fill = fillInvitation, .outlasts = true});
}

}
