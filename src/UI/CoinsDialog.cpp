/*
 * Shows an amount of coins and pays it once, by button or back key. Both ways meet in collect,
 * which calls the overridable pay and closes the dialog after the time it answers.
 */
#include "src/UI/CoinsDialog.h"

#include "engine/scene/Action.h"
#include "src/Common/Flights.h"
#include "src/Common/Fonts.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

void CoinsDialog::loadControls() {
    TipDialog::loadControls();
    if (!root()) return;
    Node *icon = root()->item(_row.icon), *amount = root()->item(_row.amount);
    if (auto* label = dynamic_cast<Label*>(amount)) label->setText(COIN_PARSER(_coins));
    for (Node* each : {icon, amount}) libUI::setNodeVisible(each, _coins > 0);
    if (icon) libUI::adaptForTwoElement(icon, amount, {.maxWidth = _row.width, .scale = 0.9f, .gap = 10});
    addTouchEvent(root()->item(_row.button), [this] { collect(); });
}

void CoinsDialog::collect() {
    constexpr float kLongestFlight = 2;
    // Further taps during the flight end here, so the coins are paid only once.
    if (isHiding() || std::exchange(_collected, true)) return;
    // pay() runs at once; only closing waits, for 2 seconds at most. Without coins the wait is 0.
    run(action::sequence(action::wait(std::min(pay(), kLongestFlight)), action::call([this] { hide(); })));
}

float CoinsDialog::pay() { return _coins > 0 ? flyCoinsOnButton(root()->item(_row.amount), _coins) : 0; }

}
