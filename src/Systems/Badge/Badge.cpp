/*
 * Connects the badges to the rest of the game at start: the vault page, the popups, the lobby
 * sidebar, an unlock event and a card's tap rule. loadBadge registers these hooks; the functions
 * above it run later, when the lobby or a tap calls them, and take the current state from badges()
 * each time.
 */
#include "src/Systems/Badge/Badge.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ZorlexVault/VaultBadges.h"
#include "src/Model/User.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeGetDialog.h"
#include "src/Systems/Badge/BadgeHelpDialog.h"
#include "src/Systems/Badge/BadgePickDialog.h"
#include "src/Systems/Badge/BadgePickWinDialog.h"
#include "src/Systems/Badge/BadgeTab.h"
#include "src/Systems/Badge/BadgeThemeDialog.h"
#include "src/Systems/Badge/BadgeThemeIcon.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

void addBadgeIconToSidebar() {
    constexpr int kLeastLevel = 4;
    if (!badges().isBadgeThemeAvailable(badges().getCurrentThemeId())) return;
    // Passes itself as the callback, so that the checks are made again after the download, when
    // the theme or the level may differ.
    if (!badges().hasDownloaded()) return badges().downloadAhead(addBadgeIconToSidebar);
    // This function can run more than once, so an icon that is already there ends it.
    if (User::getInstance().level < kLeastLevel || sidebar().getThemeBNodeByName(BadgeConfig::activityBTag)) return;
    sidebar().addToBList(BadgeConfig::activityBTag,
                         std::make_unique<Badge_Theme_Icon_Node>(sidebar().getFooterPortrait()));
}

void onBadgeCardTap() {
    badges().openFromLobby([] { badges().showBadgeDialogInfeasible(); });
}

/// A prize that was left uncollected brings the pick game back.
void resumeBadgePicks(const Value& /*data*/, Once<> next) {
    // One of two paths uses next: it is called now, or handed to the popup to go on afterwards. A
    // path that dropped it would keep whatever waits for it from going on.
    if (!badges().picks().hasPickPrize()) return next();
    popups().popupDialogDirectly("badge_pick", {}, std::move(next));
}

// Passes the vault's questions on to the badge controller, and holds no state of its own.
struct BadgePage : VaultBadges {
    bool isAvailable() const override { return badges().isAvailable(); }
    int getUnlockLevel() const override { return badges().getUnlockLevel(); }
    void fetch(std::function<void()> onDone) const override { badges().downloadResource(std::move(onDone)); }
    Own<Node> makePage(bool isPortrait) const override { return std::make_unique<Badge_Dialog>(isPortrait); }
};

}

void loadBadge() {
    app().single<BadgePage>().signIn();
    badges().load();
    const PopupPackage package{DOWNLOAD_TYPE::LOBBY, "badge"};
    popups().mergePopupConfig({
        {"badge_get", {popup<Badge_Get_Dialog>, package}},
        {"badge_theme_main", {popup<Badge_Theme_Main_Dialog>, package}},
        {"badge_info", {popup<Badge_Info_Dialog>, package}},
        {"badge_pick", {popup<Badge_Pick_Dialog>, package}},
        {"badge_pick_info", {popup<Badge_PickInfo_Dialog>, package}},
        {"badge_pick_win", {popup<Badge_PickWin_Dialog>, package}},
    });
    LobbyThemeControl::getInstance().addEnterHandler("badge_pick", resumeBadgePicks);
    sidebar().addProvider(addBadgeIconToSidebar);
    EventCenter::getInstance().registerEvent(EVENTNAMES::LOBBY::UNLOCK_PRE_SALE_THEME, "Badge",
                                             [] { badges().dealAllBriefStatusOrder(); });
    ActivityRegistry::getInstance().addRules("Theme", "badge_open_forever", {.touchFunc = onBadgeCardTap});
}

}
