/*
 * Builds the rows that show what the daily slot's wins are multiplied by. listSlotFactors reads
 * four multipliers from the daily bonus controller, empties the list and adds a row for each,
 * which fillFactorRow then gives its icon, name and value. It can be called again on the same
 * list, since it starts by clearing it.
 */
#include "src/Systems/DailyBonus/SlotFactors.h"

#include "engine/scene/Label.h"
#include "src/Common/Nodes.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Hosts/Vip/VipTables.h"
#include "src/Systems/DailyBonus/BonusLayouts.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/Controllers.h"

#include <algorithm>

namespace ravo {

namespace {

struct ListedFactor {
    std::string nameKey;
    int icon;  // 0: the player's VIP card
    double value;
};

void fillFactorRow(Node& row, const ListedFactor& factor, int vipLevel) {
    constexpr float kNameWidth = 165, kValueWidth = 68;
    const bool isVip = factor.icon == 0;
    nodeAt(row, "icon").setVisible(!isVip);
    nodeAt(row, "icon_vip").setVisible(isVip);
    if (isVip)
        nodeAt<Sprite>(row, "icon_vip.icon").setImage("commonpics/card" + std::to_string(vipLevel) + "_vip_1.png");
    else
        nodeAt<Sprite>(row, "icon")
            .setImage("free_bonus/nopack/bonus_items/icon/bonus_item_icon_" + std::to_string(factor.icon) + ".png");
    if (isVip)
        addActivityMark(&row, {.place = "daily_bonus",
                               .parts = {"vip"},
                               .says = ActivityMark::Says::Title,
                               .position = {150, 54},
                               .scale = 0.55f});
    Label& name = nodeAt<Label>(row, "desc_label");
    name.setText(LanguageText{factor.nameKey}.text());
    // The text is set first, since it is the new name that has to fit into 165.
    shrinkLabel(&name, kNameWidth, 1);
    Label& value = nodeAt<Label>(row, "ratios_label");
    value.setText(factorText(factor.value));
    shrinkLabel(&value, kValueWidth, 1);
    // A row shakes only when its factor is above 1, so X1 stays still. A row without an Animation
    // controller is passed over.
    if (Animation* shake = getController<Animation>(&row); shake && factor.value > 1) shake->play();
}

}

std::string factorText(double factor) { return "X" + Value(factor).asText(); }

void listSlotFactors(Node& list) {
    constexpr int kTopVipLevel = 7;
    constexpr float kRowStep = 62;
    const DailyBonusController& bonus = dailyBonus();
    // The clamp keeps the tier lookup and the card picture within levels 1 to 7: a boost level of
    // 0 shows card1_vip_1.png, one of 9 shows card7_vip_1.png.
    const int vipLevel = std::clamp(VipDetailControl::getInstance().getStatusBoostLevel(), 1, kTopVipLevel);
    const ListedFactor factors[] = {{"FREE_BONUS.level", 1, bonus.getSocLevelMultiplier()},
                                    {std::string(vipTier(vipLevel)->nameKey), 0, bonus.getSocVipMul()},
                                    {"FREE_BONUS.spin_multiplier", 2, bonus.getSocDailyBonusMultiplier()},
                                    {"FREE_BONUS.slot_blast", 3, bonus.getSocSlotBlastMul()}};
    list.removeAllChildren();
    float y = 0;
    for (const ListedFactor& factor : factors) {
        Node* row = list.addChild(Node::create());
        buildLocalized("free_bonus/ui/bonus_item", *row);
        row->setPosition({0, y});
        fillFactorRow(nodeAt(*row, "root"), factor, vipLevel);
        // Rows go downward in the order of the array, at y 0, -62, -124 and -186.
        y -= kRowStep;
    }
}

}
