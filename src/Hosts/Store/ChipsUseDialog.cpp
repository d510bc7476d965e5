/*
 * Shows the price in chips beside the player's balance and passes his choice to one of two
 * functions.
 */
#include "src/Hosts/Store/ChipsUseDialog.h"

#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Model/User.h"

namespace ravo {

ChipsUseDialog::ChipsUseDialog(const PopupData& data)
    : CreatorNode("store/ui/chips_use"), _count(data["chips_count"].asNumber()), _calls(data.take<ChipsUseCalls>()) {}

void ChipsUseDialog::loadControls() {
    at<Label>("root.price.label").setText(COIN_PARSER(_count));
    setText("root.balance", {"STORE.chips_owned", {COIN_PARSER(User::getInstance().getChips())}}, 480);
    onTap("root.btn_use", [this] { answer(_calls.playFunc); });
}

void ChipsUseDialog::answer(const std::function<void()>& call) {
    // The first answer counts: once the dialog is hiding, a further tap or close is ignored, so
    // playFunc and closeFunc never both run. A function that was not given just closes the dialog.
    if (isHiding()) return;
    hide();
    if (call) call();
}

}
