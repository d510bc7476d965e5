/*
 * Shows the slot factors and one cell for each of two boosters, and redraws them whenever the
 * bonus record changes. The cells are made once in loadControls(); refresh() then finds them by
 * name and switches each between its count-down and its button.
 */
#include "src/Systems/DailyBonus/PowerUpInfoDialog.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/SlotFactors.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Shows either the time left or the button, never both. The last callback calls this function
// again, so a cell whose time has run out goes back to its button without waiting for a reply.
void showPowerUpState(Node& cell, BonusBooster booster) {
    const bool isRunning = dailyBonus().getTimeLeft(booster) > 0;
    nodeAt(cell, "time_node").setVisible(isRunning);
    nodeAt(cell, "btn_get").setVisible(!isRunning);
    if (!isRunning) return;
    configCountDownLabel(
        &nodeAt(cell, "time_node.lbl_time"), [booster] { return dailyBonus().getTimeLeft(booster); },
        [&cell, booster] { showPowerUpState(cell, booster); });
}

// The name serves as node name, picture name and text key at once, and refresh() builds its paths
// from it, so a change here must be matched by the art and the texts.
const char* powerUpName(BonusBooster booster) { return booster == BonusBooster::Speedy ? "speedy" : "slot_blast"; }

Own<Node> makePowerUpCell(BonusBooster booster) {
    const std::string name = powerUpName(booster);
    auto cell = CreatorUITools::getInstance().createUi("free_bonus/ui/info_special_cell");
    cell->setName(name);
    nodeAt<Sprite>(*cell, "icon").setImage("#free_bonus/textures/multi_popup/sm_popup_" + name + ".png");
    nodeAt<Label>(*cell, "title").setText(LanguageText{"FREE_BONUS." + name}.text());
    Label& effect = nodeAt<Label>(*cell, "lbl_desc");
    effect.setText(LanguageText{"FREE_BONUS." + name + "_effect"}.text());
    libUI::adjustLabelByWidth(&effect, 195);
    effect.setVisible(true);
    Label& get = nodeAt<Label>(*cell, "btn_get.lbl_desc");
    get.setText(LanguageText{"COMMON_BUTTON.get_now"}.text());
    // Passes the label's present scale along, so that the fitting takes account of the scale set
    // in the layout.
    libUI::adjustLabelByWidth(&get, 170, get.scale().x);
    for (const char* button : {"btn_info", "btn_info_img", "btn_get"})
        addTouchEvent(&nodeAt(*cell, button), [booster] { dailyBonus().showBoosterInfo(booster); });
    return cell;
}

}

void PowerUpInfoDialog::loadControls() {
    constexpr float kCellStep = 110;
    Node& list = at("root.boosters");
    list.addChild(makePowerUpCell(BonusBooster::Speedy));
    // The second cell is offset by one step; the first keeps the position from its layout.
    list.addChild(makePowerUpCell(BonusBooster::SlotBlast))->setPosition({0, -kCellStep});
    dailyBonus().listenEvent(DailyBonusController::kChanged, this, [this](const Value&) { refresh(); });
    // Fills the cells at once, since the listener acts only at the next change. Both cells must
    // already be in the list, as refresh() looks them up by path.
    refresh();
}

void PowerUpInfoDialog::refresh() {
    listSlotFactors(at("root.factors"));
    for (const BonusBooster booster : {BonusBooster::Speedy, BonusBooster::SlotBlast})
        showPowerUpState(at(std::string("root.boosters.") + powerUpName(booster)), booster);
}

}
