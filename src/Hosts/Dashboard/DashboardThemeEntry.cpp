#include "src/Hosts/Dashboard/DashboardThemeEntry.h"

#include "engine/render/View.h"
#include "engine/scene/Label.h"
#include "src/Common/Touch.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/UI/Adapt.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

DashboardThemeEntry::DashboardThemeEntry(int themeId) {
    setName("daily_mission_node");
    CreatorUITools::getInstance().createUi("dashboard_v2/ui/theme_entry", *this);
    addClickEvent(&nodeAt<Node>(*this, "root.flame"), [] {
        DashboardNewController::getInstance().showRazododUzederezu(Value::map({{"from", "theme"}}));
    });
    DashboardNewController::getInstance().setThemeEntry(*this, themeId);
    dashboardMissions().onChanged(*this, [this] { refresh(); });
    onWindowChanged(*this, [this] { place(); });
    place();
    refresh();
}

/// At the left end of the win meter; upright at its right end, where the bubbles open to the left.
void DashboardThemeEntry::place() {
    const float middle = app().view().size().width / 2;
    setPosition(app().view().portrait() ? Vec2{middle + 296, 174} : Vec2{middle - 156, 52});
}

void DashboardThemeEntry::refresh() {
    const int count = dashboardMissions().getRedCount();
    nodeAt<Node>(*this, "root").setVisible(dashboardMissions().canPlay());
    nodeAt<Node>(*this, "root.count").setVisible(count > 0);
    nodeAt<Label>(*this, "root.count.label").setText(std::to_string(count));
}

}
