/*
 * Adds a sidebar icon for the slot's ranking and shows the player's place on it. The icon is
 * offered only while the ranking can play and the current room belongs to its slot. It reads the
 * component's ranking record again on each update event, and a separate score event only plays the
 * sparkle.
 */
#include "src/Systems/ActComps/Theme/ThemeRankIconNode.h"

#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

namespace {

/// The ranking's entry shows only in the rooms of the slot that the ranking runs for.
bool isThemeRankDue() {
    // A missing id is tested first and gives false. The room's id is brought to its normal form
    // before the comparison.
    const Value themeId = activity<ActivityComponent_Theme>().getThemeLimitRankData()["theme_id"];
    return themeId && themeId.asInt() == getNormalThemeId(sidebar().getThemeId()) &&
           activities::canPlay("theme_limit_rank");
}

}

ThemeRankIconNode::ThemeRankIconNode(const PlainIconSettings& settings) : PlainSidebarIcon(settings) {
    if (Node* layout = libUI::createCreatorNode(*this, "activity_theme/ui/icon_theme_rank")) layout->setNoStep(true);
    updateOn(EVENTNAMES::THEME_LIMIT_RANK::RANK_UPDATE);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME_LIMIT_RANK::GET_SCORE, [this] { playIconSparkle(*this); }, this);
    // Fills the place from the record already held, without waiting for the first RANK_UPDATE.
    ThemeRankIconNode::updateNode();
}

void ThemeRankIconNode::updateNode() {
    PlainSidebarIcon::updateNode();
    const Value focus = activity<ActivityComponent_Theme>().getThemeLimitRankData()["about_ranking"]["focus"];
    // A missing index falls back to -1 and hides the place. Index 0 is a valid one, and a placing
    // of 0 is shown as #1.
    const bool isPlaced = focus["index"].asInt(-1) >= 0;
    at("place").setVisible(isPlaced);
    if (isPlaced) at<Label>("place.label").setText(fmt::format("#{}", focus["info"]["placing"].asInt() + 1));
}

void addThemeRankIcon() {
    sideIcons().add(
        {.activity = "theme_limit_rank",
         .picture = "trophy",
         .shows = isThemeRankDue,
         .make = [](const PlainIconSettings& plain) { return std::make_unique<ThemeRankIconNode>(plain); }});
}

}
