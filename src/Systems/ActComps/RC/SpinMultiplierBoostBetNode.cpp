/*
 * Shows beside the bet whether it is high enough for the boost, with a button that opens the
 * boost's popup. The constructor builds the layout without a text, so updateBet has to follow.
 */
#include "src/Systems/ActComps/RC/SpinMultiplierBoostBetNode.h"

#include "engine/scene/Button.h"
#include "src/Common/Fonts.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Systems/ActComps/RC/ActivityComponent_RC.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "src/UI/libUI.h"

namespace ravo {

SpinMultiplierBoostBetNode::SpinMultiplierBoostBetNode() {
    setName("boost_bet");
    if (Node* layout = libUI::createCreatorNode(*this, "poster/ui/boost_bet")) layout->setNoStep(true);
    addTouchEvent(item("root.btn"), [] { activityPopups().showActivityDialog("spin_multiplier_boost", 0, {}, true); });
}

void SpinMultiplierBoostBetNode::updateBet(double bet) {
    // Read anew on each call, because setData can replace the least bet while the node shows.
    const double leastBet = activity<ActivityComponent_RC>().getSpinMultiplierBoostData()["min_bet"].asNumber();
    // A bet equal to the least one already counts as boosted.
    const char* text = bet >= leastBet ? "LINKED_ACTIVITY.boost_on" : "LINKED_ACTIVITY.boost_from";
    ctorUIComponent<LanguageLabel>(&nodeAt(*this, "root.label"))
        .setStringConfig({text, {FONTS::formatByCount4(leastBet, 5, true)}});
}

}
