// Which nodes the sidebar of a slot consists of. The rules are asked only while the nodes are built.

#include "src/Common/Native.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/Absent/MansionTournamentController.h"
#include "src/Systems/Absent/VideRudiController.h"
#include "src/Systems/ActivityTheme/ActivityTheme_B_Side_Node.h"

namespace ravo {

namespace {

bool isBEnable() {
    return !MansionTournamentController::getInstance().isInMansionTournamentTheme() && canDisturbTheme() &&
           !VideRudiController::getInstance().isInVideRudiTheme();
}

Own<SidebarPart> makeLandscapeList(const SidebarLayout& layout) {
    auto list = std::make_unique<ActivityTheme_B_Side_Node>(layout);
    if (isDynamicIsland()) list->setPosition({15, 0});
    return list;
}

struct SidebarPartRow {
    using Make = Own<SidebarPart> (*)(const SidebarLayout&);
    bool (*enable)();
    Make landscape, portrait;  // nullptr: there is none in that orientation
};

/// Each lies above those before it.
constexpr SidebarPartRow kSidebarParts[] = {
    {isBEnable, makeLandscapeList, nullptr},
};

}

std::vector<Handle<SidebarPart>> buildSidebarParts(SidebarFooter& footer, const SidebarLayout& layout) {
    std::vector<Handle<SidebarPart>> parts;
    for (const SidebarPartRow& row : kSidebarParts) {
        const auto make = footer.isPortrait ? row.portrait : row.landscape;
        if (make && row.enable()) parts.emplace_back(footer.addChild(make(layout), footer.isPortrait ? -2 : -1));
    }
    return parts;
}

}
