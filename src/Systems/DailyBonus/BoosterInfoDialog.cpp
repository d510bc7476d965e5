/*
 * Shows one of four panels, chosen by booster and by whether it is running. A running booster gets
 * a countdown and a button that just closes the dialog; an idle one gets its offer and a button
 * that buys it.
 */
#include "src/Systems/DailyBonus/BoosterInfoDialog.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/Popups/PlainPrize.h"
#include "src/Systems/DailyBonus/BonusLayouts.h"
#include "src/UI/CountDown.h"

namespace ravo {

BoosterInfoDialog::BoosterInfoDialog(const Value& data)
    : CreatorNode(orientedLayout("free_bonus/ui/info_popup")),
      _booster(data.has("speedy") ? BonusBooster::Speedy : BonusBooster::SlotBlast) {}

void BoosterInfoDialog::loadControls() {
    // Read once: the panel doesn't change while the dialog is open, and the countdown's end hides
    // the dialog instead.
    const bool isRunning = dailyBonus().getTimeLeft(_booster) > 0;
    const std::string speedyPanel = isRunning ? "root.play_node" : "root.buy_node";
    const std::string slotBlastPanel = isRunning ? "root.act_node" : "root.unact_node";
    const std::string& panel = _booster == BonusBooster::Speedy ? speedyPanel : slotBlastPanel;
    at(panel).setVisible(true);

    if (isRunning) {
        configCountDownLabel(
            &at(panel + ".time"), [this] { return dailyBonus().getTimeLeft(_booster); }, [this] { hide(); });
        onTap(panel + ".go_btn", [this] { hide(); });
        return;
    }
    const Value& offer = dailyBonus().getOffer(_booster);
    // buy() does nothing without an item_id, so the button is hidden too.
    at(panel + ".go_btn").setVisible(offer.has("item_id"));
    setText(panel + ".go_btn.label",
            {"FREE_BONUS.days_for", {offer["time"], convertPriceNew(offer["price"].asNumber())}});
    plainPrize::drawAmounts(at(panel + ".brings"), offer, {.maxWidth = 480, .icon = 44, .align = Align::Center});
    onTap(panel + ".go_btn", [this] {
        // The purchase may finish after the player has closed the dialog, so the callback holds a
        // Handle and checks it first.
        dailyBonus().buy(_booster, [dialog = Handle<BoosterInfoDialog>(this)] {
            if (dialog) dialog->hide();
        });
    });
}

}
