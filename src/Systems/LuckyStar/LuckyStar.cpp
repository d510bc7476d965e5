/*
 * Hooks the lucky star into the game: its views, its popups and its side icon are registered
 * first, and its controller is loaded at the end, when they can all be found by name.
 */
#include "src/Systems/LuckyStar/LuckyStar.h"

#include "src/Common/Views.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Systems/LuckyStar/LuckyStarDialog.h"
#include "src/Systems/LuckyStar/LuckyStarPopups.h"
#include "src/Systems/LuckyStar/LuckyStarThemeIcon.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadLuckyStar() {
    // Static, so the table outlives this call, whether or not the registry copies it.
    static constexpr ViewClass kViews[] = {{"lucky_star", "LuckyStarDialog", view<LuckyStarDialog>},
                                           {"lucky_star", "LuckyStarThemeIcon", view<LuckyStarThemeIcon>}};
    Views::getInstance().add(kViews);
    // The four popups share one package, so a single download serves them all.
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "lucky_star"};
    popups().mergePopupConfig({{"lucky_star_rule", {popup<LuckyStarRuleDialog>, package}},
                               {"lucky_star_sign_box", {popup<LuckyStarSignBoxDialog>, package}},
                               {"lucky_star_sign_reward", {popup<LuckyStarSignRewardDialog>, package}},
                               {"lucky_star_reward", {popup<LuckyStarRewardDialog>, package}}});
    // The icon is made through the views, so the two names in the callback have to match a row of
    // the table above. Whether it shows is asked of the controller each time, not fixed here.
    sideIcons().add({.activity = "lucky_star",
                     .shows = [] { return luckyStar().canPlayLuckyStar(); },
                     .needsBuild = true,
                     .make =
                         [](const PlainIconSettings&) {
                             return activityViews::createActivityView("lucky_star", "LuckyStarThemeIcon", {});
                         }});
    luckyStar().load();
}

}
