/*
 * Builds the plate with two rows from the same prize record: a short one, cut to showCount, and a
 * full one in a bubble that the button opens.
 */
#include "src/Hosts/Store/BenefitsPreview.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

Node* showBenefitsPreviewNode(Node& parent, const BenefitsPreview& preview) {
    const RewardRow row{.order = {"coin"}, .scale = preview.scale, .can_show_info = false};
    // Checked before the plate is made, so an empty prize adds nothing to the parent.
    if (rewardItems(preview.benefitsData, row.order).empty()) return nullptr;
    Node* plate = libUI::createCreatorNode(parent, "store/ui/benefits_preview", 0, preview.position);
    if (!plate) return nullptr;
    plate->setName("benefits");
    plate->setScale(preview.scale);

    Node& first = nodeAt(*plate, "first");
    updateCommonReward(&first, preview.benefitsData, row);
    // The row is filled completely and the surplus hidden: with showCount 1 and four children,
    // indexes 1 to 3 disappear.
    for (size_t index = preview.showCount; index < first.children().size(); ++index)
        first.children()[index]->setVisible(false);

    Node& all = nodeAt(*plate, "bubble.all");
    const float width = updateCommonReward(&all, preview.benefitsData, row);
    // Moves the full row left by half its width to centre it. A width of 200 gives x = -100, and a
    // ground 120 wide is then stretched to 240, scale 2, which leaves 20 at each side.
    all.setPosition({-width / 2, all.position().y});
    Node& ground = nodeAt(*plate, "bubble.bg");
    ground.setScale({(width + 40) / ground.size().width, 1});
    ScaleBubble& bubble = ctorUIComponent<ScaleBubble>(&nodeAt(*plate, "bubble")).setOptions({.autoDelay = 3});
    addTouchEvent(plate->item("btn_more"), [&bubble] { bubble.updateShow({.opposite = true}); });
    return plate;
}

}
