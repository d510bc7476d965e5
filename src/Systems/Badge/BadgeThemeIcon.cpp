/*
 * Shows the current slot's badge progress on an icon, or a lock while the bet is too low for the
 * task. Events from the badge controller either play the lock and unlock animations directly or go
 * through refreshUnlockNode, which compares the wanted state with what is drawn. The visibility of
 * mask_node is the record of that drawn state, so both animations must keep it right. Neither does
 * anything until _entered is set. In landscape the icon also takes part in the shared order of
 * tips.
 */
#include "src/Systems/Badge/BadgeThemeIcon.h"

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeLook.h"

namespace ravo {

using badgeLook::ticks;

namespace {

// The pulse peaks at 1.67 * 0.45, about 0.75.
constexpr float kIconArtScale = 0.45f, kIconArtPulse = 1.67f * kIconArtScale;

Action lockWobble() {
    constexpr struct {
        float scale, degrees, time;
    } kSteps[] = {{1.26f, -20, 10}, {1.47f, 5.45f, 8}, {1.5f, 8.64f, 1}, {1.44f, 15, 2},
                  {1.26f, -5, 6},   {1.06f, 0, 7},     {1, 0, 2}};
    // Each step scales and turns at the same time. The steps take 36 ticks and end upright at
    // scale 1, so after the 3-second rest the next round starts without a jump.
    std::vector<Action> steps;
    for (const auto& [scale, degrees, time] : kSteps)
        steps.push_back(action::spawn(action::scaleTo(ticks(time), scale), action::rotateTo(ticks(time), degrees)));
    steps.push_back(action::wait(3));
    return action::forever(action::sequence(std::move(steps)));
}

void restart(Node& node, Action motion) {
    // Ends whatever the node was doing, including the endless wobble, so that opposite animations
    // never pull at it together.
    node.stopActions();
    node.run(std::move(motion));
}

}

Badge_Theme_Icon_Node::Badge_Theme_Icon_Node(bool is_portrait)
    : ActivityThemeEntryNode(BadgeConfig::activityBTag, "badge/ui/theme_icon"), _portrait(is_portrait) {
    updateOn(EVENTNAMES::BADGE::GET_BADGE);
    updateOn(EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS);
    badges().listenEvent(BADGE_ICON::ENTERED, this, [this] { refreshUnlockNode(true); });
    badges().listenEvent(BADGE_ICON::BET, this, [this] { checkEnterThemeShowTip(); });
    badges().listenEvent(BADGE_ICON::LOCKED, this, [this] { showLockSpine(); });
    badges().listenEvent(BADGE_ICON::UNLOCKED, this, [this] { showUnlockSpine(); });
    sidebar().addCommmonSidebarIconTouch(*this, *this, id(), [this] { onTouchIcon(); });

    if (sidebar().getIsGoldTheme()) at("root.progress_node.progress").setColor({255, 220, 120, 255});
    libUI::updateThemeIconByType(
        {.node = &at("root.icon"), .themeId = badges().getCurrentThemeId(), .box = {140, 170}});
    at("root.icon").setScale(kIconArtScale);
    // Needed before the refresh: with _entered still false, a locked slot would be drawn without
    // its lock.
    _entered = sidebar().hasEntered();
    refreshUnlockNode();
}

void Badge_Theme_Icon_Node::onTouchIcon() {
    playMusic("click_btn");
    badges().showBadgeThemeMainDialog("theme");
}

void Badge_Theme_Icon_Node::drawProgress() {
    const int frame = badges().briefs().getThemeLogoFrameType(badges().getCurrentThemeId());
    badgeLook::showOnlyChild(at("root.frame_node"), frame);
    badgeLook::showProgress(at("root.progress_node.progress"), at("root.progress_node.progress.label_progress"),
                            badges().getCurThemeTotalCount());
}

void Badge_Theme_Icon_Node::refreshUnlockNode(bool is_enter_theme) {
    if (is_enter_theme) _entered = true;
    // While either bet is unknown the icon counts as unlocked.
    const bool locked = badges().isThemeLockBet().value_or(false);
    // An animation is played only when the drawn state differs from the wanted one. If the lock is
    // already there on entering, just the tip's turn is taken.
    const bool veiled = at("root.mask_node").visible();
    if (locked && !veiled)
        showLockSpine(is_enter_theme);
    else if (!locked && veiled)
        showUnlockSpine(is_enter_theme);
    else if (locked && is_enter_theme)
        takeTipTurn();
    drawProgress();
}

void Badge_Theme_Icon_Node::showLockSpine(bool is_enter_theme) {
    using namespace action;
    if (!_entered) return;
    if (is_enter_theme) takeTipTurn();
    restart(at("root.icon"), sequence(scaleTo(ticks(10), kIconArtPulse), scaleTo(ticks(6), kIconArtScale)));

    Node& veil = at("root.mask_node");
    // Visible at once though still transparent, so a refresh during the fade sees the icon as
    // locked and does not start over.
    veil.setVisible(true);
    veil.setOpacity(0);
    restart(veil, sequence(wait(ticks(10)), fadeIn(ticks(8))));

    Node& lock = at("root.img_lock");
    lock.setVisible(true);
    at("root.progress_node").setVisible(false);
    // Grows to 1.3, settles at 1 and then wobbles until showUnlockSpine replaces the motion.
    restart(lock, sequence(wait(ticks(10)), scaleTo(ticks(8), 1.3f), scaleTo(ticks(7), 1.0f), lockWobble()));
}

void Badge_Theme_Icon_Node::showUnlockSpine(bool is_enter_theme) {
    using namespace action;
    if (!_entered) return;
    // The flag is checked only on entering a slot, and is set before the turn is taken.
    if (is_enter_theme && badges().isEnterThemeTipFlag()) {
        badges().setEnterThemeTipFlag();
        takeTipTurn();
    }
    restart(at("root.icon"),
            sequence(wait(ticks(9)), scaleTo(ticks(6), kIconArtPulse), scaleTo(ticks(10), kIconArtScale)));
    // The final hide clears the visibility that refreshUnlockNode reads; fading alone would leave
    // the icon recorded as locked.
    restart(at("root.mask_node"), sequence(wait(ticks(7)), fadeOut(ticks(8)), hide()));
    // Shrinks to 0, the size from which showLockSpine later grows it. The progress returns after
    // 15 ticks, once the lock is gone.
    restart(at("root.img_lock"), sequence(scaleTo(ticks(7), 1.3f), scaleTo(ticks(8), 0.0f),
                                          call([this] { at("root.progress_node").setVisible(true); })));
}

/// The icon has no bubble of its own; it only takes its place in the day's order of tips.
void Badge_Theme_Icon_Node::takeTipTurn() {
    if (_portrait) return;
    const ThemeTipRecords::TipShow tip = sidebar().tipRecords().getTipShow(id());
    if (!tip.show) return;
    // The tip is captured by value, as the local one is gone when the call runs 0.1 s later.
    run(action::sequence(action::wait(0.1f), action::call([tip] { sidebar().tipRecords().refreshKey(tip.order); })));
}

void Badge_Theme_Icon_Node::checkEnterThemeShowTip() {
    if (_portrait) return;
    std::vector<std::string> waiting = sidebar().tipRecords().getEnterThemeShowTipList();
    // The id is removed first and added back at the end only while locked, so repeated bet events
    // never list it twice and raising the bet takes it off.
    std::erase(waiting, id());
    if (badges().isThemeLockBet().value_or(false)) waiting.push_back(id());
    sidebar().tipRecords().setEnterThemeShowTipList(std::move(waiting));
}

}
