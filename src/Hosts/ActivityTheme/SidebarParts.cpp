// Which nodes the sidebar of a slot consists of. The rules are asked only while the nodes are built.

#include "src/Absent/MansionTournamentController.h"
#include "src/Absent/VideRudiController.h"
#include "src/Common/Native.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/ActivityTheme/ActivityTheme_B_Side_Node.h"
#include "src/Hosts/ActivityTheme/Portrait/ActivityTheme_B_Move_Node.h"
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_C_Side_Node.h"
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_WT_Side_Node.h"

namespace ravo {

namespace {

bool isCEnable() { return !VideRudiController::getInstance().isInVideRudiTheme(); }
bool isWeekendTournamentEnable() { return isCEnable(); }

// Takes the layout only to fit the signature of Make.
Own<SidebarPart> makeDraggableSidebar(const SidebarLayout&) { return std::make_unique<ActivityTheme_B_Move_Node>(); }

// The orientation is a template argument because the table holds plain function pointers, which
// cannot carry a captured value.
template <class Strip, bool isPortrait>
Own<SidebarPart> makeStrip(const SidebarLayout&) {
    return std::make_unique<Strip>(isPortrait);
}

Own<SidebarPart> makeLandscapeList(const SidebarLayout& layout) {
    auto list = std::make_unique<ActivityTheme_B_Side_Node>(layout);
    if (isDynamicIsland()) list->setPosition({15, 0});
    return list;
}

// One possible part: the rule that admits it, and a maker for each orientation.
struct SidebarPartRow {
    using Make = Own<SidebarPart> (*)(const SidebarLayout&);
    bool (*enable)();
    Make landscape, portrait;
};

/// Each lies above those before it.
constexpr SidebarPartRow kSidebarParts[] = {
    {ActivityThemeController::isBEnable, makeLandscapeList, makeDraggableSidebar},
    {isCEnable, makeStrip<ActivityTheme_C_Side_Node, false>, makeStrip<ActivityTheme_C_Side_Node, true>},
    {isWeekendTournamentEnable, makeStrip<ActivityTheme_WT_Side_Node, false>,
     makeStrip<ActivityTheme_WT_Side_Node, true>},
};

}

bool ActivityThemeController::isBEnable() {
    return !MansionTournamentController::getInstance().isInMansionTournamentTheme() && canDisturbTheme() &&
           !VideRudiController::getInstance().isInVideRudiTheme();
}

// Walks the table in order, so the holder of the entries comes first whenever its rule admits it.
// A part that is not admitted leaves no gap, so an index into the result is not an index into the
// table.
std::vector<Handle<SidebarPart>> buildSidebarParts(SidebarFooter& footer, const SidebarLayout& layout) {
    std::vector<Handle<SidebarPart>> parts;
    for (const SidebarPartRow& row : kSidebarParts) {
        const auto make = footer.isPortrait ? row.portrait : row.landscape;
        // The parts of one build share a single z, so which of them lies on top depends on the
        // order in which they are added. The rule is asked before the maker runs, so no node is
        // created for a part that is left out.
        if (row.enable()) parts.emplace_back(footer.addChild(make(layout), footer.isPortrait ? -2 : -1));
    }
    return parts;
}

}
