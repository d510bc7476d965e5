/*
 * Offers a mission's immediate completion for chips. updateNode stores the mission and price; a
 * press compares that price with the player's chips, then opens either the purchase page or a
 * confirmation whose callback sends the completion.
 */
#include "src/Systems/Razodod/Cards/BC_Mission_Chip_Node.h"

#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/Cards/CardControls.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

BC_Mission_Chip_Node::BC_Mission_Chip_Node(BCMissionHost& dialog, bool isPortrait) : _dialog(&dialog) {
    setName("chip_node");
    missionParts::addLayout(*this, "chip_node", isPortrait);
    cardControls::onTap(nodeAt<Button>(*this, "chip_btn"), dialog, [this] { dealMissionChipNode(); });
}

void BC_Mission_Chip_Node::updateNode(int index, double chips_count) {
    _index = index;
    _price = chips_count;
    auto& price = nodeAt<Label>(*this, "chip_btn.price.label_chip");
    // Only the label is rounded up: 1234.2 reads 1235, while _price stays 1234.2 for the check and
    // the dialogs.
    price.setText(Value(std::ceil(chips_count)).asText());
    libUI::adaptForTwoElement(item("chip_btn.price.img_chip"), &price, {.maxWidth = 108, .gap = 5});
}

void BC_Mission_Chip_Node::dealMissionChipNode() {
    if (_index == kBCPremiumIndex)
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::c_31006}, {"from", "btn_chip"}}));
    // A balance equal to the price is enough.
    if (_price > User::getInstance().getChips())
        return StoreControl::getInstance().showBuyChipPop(Value::map({{"from", "bc"}, {"need_chips", _price}}));

    // Index and handle are copied, because the card may show another mission, or the dialog be
    // gone, when the callback runs. A running guide returns its lifted card before the request
    // goes out, except for the premium mission.
    const auto spend = [dialog = _dialog, index = _index] {
        if (!dialog) return;
        if (BCGuide* guide = dialog->getGuide(); guide && index != kBCPremiumIndex) guide->resumeChipCard();
        razodod().sendCompleteWithChips(index);
    };
    DashboardNewController::getInstance().showChipsSureDialog(_price, spend);
}

}
