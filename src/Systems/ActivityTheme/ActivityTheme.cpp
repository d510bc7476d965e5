/*
 * Connects the activity theme to the sidebar, the side icons and the slot events when the game
 * loads. loadActivityTheme registers the controller, hands over the two helpers as callbacks and
 * then runs three further loaders. The helpers read the state on each call, so the entries depend
 * on what can be played at that time.
 */
#include "src/Systems/ActivityTheme/ActivityTheme.h"

#include "src/Common/Rooms.h"
#include "src/Common/Views.h"
#include "src/Systems/Absent/AmazingStampController.h"
#include "src/Systems/Absent/BuildYourDreamController.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActivityCenter/ActivitySideIcons.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActivityTheme/Portrait/BallFaces.h"
#include "src/Systems/ActivityTheme/SidebarSteps.h"
#include "src/Systems/ActivityTheme/Strips/SideIconList.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"

namespace ravo {

namespace {

/// One entry stands for the three collections, as soon as one of them can be played.
void addNodeToThemeFooterList() {
    constexpr std::string_view kId = "a_set_node", kPackage = "activity_theme", kClass = "ActivityThemeIconASetNode";
    // The provider may run repeatedly: an entry that is already there is not added twice, and
    // without the view's package nothing is made.
    if (sidebar().getThemeBNodeByName(kId) || !Views::getInstance().has(kPackage, kClass)) return;
    if (AmazingStampController::getInstance().canPlay() || BuildYourDreamController::getInstance().canPlay() ||
        AroundTheWorldController::getInstance().canPlay())
        sidebar().addToBList(kId, Views::getInstance().make(kPackage, kClass));
}

/// The ranking's entry shows only in the rooms of the slot that the ranking runs for.
bool isThemeRankDue() {
    const Value themeId = activity<ActivityComponent_Theme>().getThemeLimitRankData()["theme_id"];
    // A missing id hides the entry. The sidebar's id is normalised first, so that the different
    // rooms of one slot compare equal.
    return themeId && themeId.asInt() == getNormalThemeId(sidebar().getThemeId()) &&
           activities::canPlay("theme_limit_rank");
}

}

void loadActivityTheme() {
    systems().listenToSlots<ActivityThemeController>();
    sidebar().addProvider(addNodeToThemeFooterList);
    sideIcons().add({.activity = "theme_limit_rank", .picture = "trophy", .shows = isThemeRankDue});
    loadSideIconList();
    addBallFaces();
    addSidebarSteps();
}

}
