/*
 * Shows the dashboard's button in a slot and keeps its count and place current. The constructor
 * builds the layout, makes this node the anchor for DashboardNewController's tips, and subscribes
 * to mission and window changes. Those changes come back through refresh() and place().
 */
#include "src/Hosts/Dashboard/DashboardThemeEntry.h"

#include "engine/render/View.h"
#include "engine/scene/Label.h"
#include "src/Common/Touch.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

DashboardThemeEntry::DashboardThemeEntry(int themeId) {
    setName("daily_mission_node");
    // The layout has to exist before nodeAt() can find its parts, here and in refresh().
    CreatorUITools::getInstance().createUi("dashboard_v2/ui/theme_entry", *this);
    addClickEvent(&nodeAt<Node>(*this, "root.flame"), [] {
        DashboardNewController::getInstance().showRazododUzederezu(Value::map({{"from", "theme"}}));
    });
    DashboardNewController::getInstance().setThemeEntry(*this, themeId);
    dashboardMissions().onChanged(*this, [this] { refresh(); });
    onWindowChanged(*this, [this] { place(); });
    // Both run once by hand, so that the button is right before the first change is reported.
    place();
    refresh();
}

/// At the left end of the win meter; upright at its right end, where the bubbles open to the left. It scales with the
/// footer.
void DashboardThemeEntry::place() {
    const bool upright = app().view().portrait();
    const float scale = upright ? 1 : HEADER_FOOTER_SCALE_H();
    const Vec2 fromMiddle = upright ? Vec2{296, 174} : Vec2{-156, 52};
    setScale(scale);
    // The offset grows with the scale: at width 1280 and scale 1 the button stands at (484, 52),
    // upright at width 720 at (656, 174).
    setPosition(Vec2{app().view().size().width / 2, 0} + fromMiddle * scale);
}

void DashboardThemeEntry::refresh() {
    const int count = dashboardMissions().getRedCount();
    nodeAt<Node>(*this, "root").setVisible(dashboardMissions().canPlay());
    nodeAt<Node>(*this, "root.count").setVisible(count > 0);
    nodeAt<Label>(*this, "root.count.label").setText(std::to_string(count));
}

}
