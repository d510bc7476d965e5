/*
 * Shows one of two tabs in a shared frame. The profile is part of the layout, filled once on
 * loading and then shown or hidden, while the badge page is made anew each time its tab opens.
 * Both ways to the badges, the tap and the opening options, go through chooseBadges, which checks
 * the lock first.
 */
#include "src/Hosts/ZorlexVault/VaultDialog.h"

#include "engine/scene/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ZorlexVault/VaultBadges.h"
#include "src/Model/User.h"
#include "src/UI/libUI.h"

namespace ravo {

VaultDialog::VaultDialog(const Value& options) : CreatorNode("lobby/ui/vault"), _options(options) {
    zorderCount = DIALOG_ORDER::FRAME;
}

void VaultDialog::loadControls() {
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME::CLICK_SAME_THEME, [this] { hide(); }, this);
    onTap("root.tab_profile", [this] { showTab(false); });
    onTap("root.tab_badge", [this] { chooseBadges(); });
    showProfile();
    showTab(false);
    // Comes after showTab(false), so the profile is what shows if the badges are locked or still
    // being fetched.
    if (_options["show_tab"] == "badge" || _options.has("show_badge_lock")) chooseBadges();
}

void VaultDialog::showProfile() {
    const User& user = User::getInstance();
    libUI::updateCommonHeadSelf(&at("root.profile.head"), 220, true);
    at<Label>("root.profile.name").setText(user.name);
    setText("root.profile.level.label", {"BADGE.level", {user.level}});
    at("root.profile.badge_lock").setVisible(!VaultBadges::current().isAvailable());
    setText("root.profile.badge_lock.label", {"BADGE.unlock_level", {VaultBadges::current().getUnlockLevel()}});
}

void VaultDialog::chooseBadges() {
    if (!VaultBadges::current().isAvailable()) return libUI::runShakeAction(&at("root.profile.badge_lock"));
    // The fetch may end after the dialog has closed; the handle is then empty and nothing happens.
    VaultBadges::current().fetch([vault = Handle<VaultDialog>(this)] {
        if (vault) vault->showTab(true);
    });
}

void VaultDialog::showTab(bool isBadge) {
    at("root.tab_profile.on").setVisible(!isBadge);
    at("root.tab_badge.on").setVisible(isBadge);
    at("root.profile").setVisible(!isBadge);
    Node& page = at("root.page");
    // Clearing first keeps a second tap on the badge tab from stacking two pages, and takes the
    // page away when the profile returns.
    page.removeAllChildren();
    if (isBadge) page.addChild(VaultBadges::current().makePage(isPortrait));
}

}
