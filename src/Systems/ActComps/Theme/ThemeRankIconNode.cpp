#include "src/Systems/ActComps/Theme/ThemeRankIconNode.h"

#include "src/Hosts/ActivityTheme/Icons/IconTools.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

ThemeRankIconNode::ThemeRankIconNode(const PlainIconSettings& settings) : PlainSidebarIcon(settings) {
    if (Node* layout = libUI::createCreatorNode(*this, "activity_theme/ui/icon_theme_rank")) layout->setNoStep(true);
    updateOn(EVENTNAMES::THEME_LIMIT_RANK::RANK_UPDATE);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME_LIMIT_RANK::GET_SCORE, [this] { playIconSparkle(*this); }, this);
    ThemeRankIconNode::updateNode();
}

void ThemeRankIconNode::updateNode() {
    PlainSidebarIcon::updateNode();
    const Value focus = activity<ActivityComponent_Theme>().getThemeLimitRankData()["about_ranking"]["focus"];
    const bool isPlaced = focus["index"].asInt(-1) >= 0;
    at("place").setVisible(isPlaced);
    if (isPlaced) at<Label>("place.label").setText(fmt::format("#{}", focus["info"]["placing"].asInt() + 1));
}

}
