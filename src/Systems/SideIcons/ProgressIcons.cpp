/*
 * Draws two sidebar icons that follow a player's progress: a bar that climbs towards a target, and
 * a token count whose gains fly in from the middle of the screen. Both compare the new figure with
 * the one last shown and animate only a rise; anything else is set at once. The bar reads its old
 * value from the progress bar itself, while the token icon remembers its count. The token icon
 * also locks its touch from the moment a gain is found until onHit, so each way through the
 * animation has to end there.
 */
#include "src/Systems/SideIcons/ProgressIcons.h"

#include "engine/scene/Action.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Music.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/UI/Adapt.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

// The tag lets a new call stop a running climb without touching the node's other actions.
constexpr int kClimbAction = 7105;
// In this theme the label keeps its text while the bar climbs and changes only at the end.
constexpr int kThemeWithoutClimbingLabel = 384;

MissionStore& sidebarMissionStore() { return activity<ActivityComponent_Theme>().missionStore(); }

/// In an upright slot the tokens land above the icon's middle. These slots are exceptions.
float tokenLift() {
    constexpr int kWithoutLift[] = {322, 330, 334, 371};
    // Without a theme the id becomes 0, which is not in the list, so a portrait slot still gets
    // the lift.
    const int themeId = activityCenter().getActivityThemeID("mission_store").value_or(0);
    return sidebar().getFooterPortrait() && std::ranges::count(kWithoutLift, themeId) == 0 ? 35 : 0;
}

Action fadeAfter(float seconds) { return action::sequence(action::wait(seconds), action::fadeOut(0.3f)); }

}

// ---- Mega 77 ----

ActivityThemeIconMegaSS::ActivityThemeIconMegaSS()
    : ActivityThemeEntryNode("mega77", sidebar().getCsbPath("mega77_theme_icon")) {
    at("pro_bg").setVisible(!sidebar().getIsGoldTheme());
    at("mega88_pro_bg").setVisible(sidebar().getIsGoldTheme());
    at("mega88_bg").setVisible(LobbyControl::getInstance().isLoungeAvailable());
    showProgress(false);
    addTouch();
    sparkleAfterPopup(*this, id());
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_THEME::MEGA77_CHANGE,
        [this](const Value& change) { showProgress(change["show_actions"].asBool()); }, this);
}

void ActivityThemeIconMegaSS::showProgress(bool show_actions) {
    const Value record = activity<ActivityComponent_Theme>().getMega77InfoData();
    const int64_t current = record["current"].asInt();
    // A target of at least 1 keeps the division below from dividing by zero.
    const int64_t target = std::max<int64_t>(record["target"].asInt(), 1);
    // Whole percent, rounded down and capped: 45 of 60 gives 4500 / 60 = 75, and 70 of 60 gives
    // 100.
    const auto percent = static_cast<float>(std::min<int64_t>(100 * current / target, 100));
    const auto show = [this, target](float filled, int64_t count) {
        at<ProgressBar>("pro_bar.bar").setPercentage(std::floor(filled));
        at<Label>("label_pro").setText(std::to_string(count) + "/" + std::to_string(target));
    };
    // A climb that is cut short leaves the bar part of the way up, and the next one starts from
    // there.
    const float old = at<ProgressBar>("pro_bar.bar").percentage();
    stopAction(kClimbAction);
    if (!show_actions || percent <= old) return show(percent, current);
    // With no theme id the comparison is true as well, so the label climbs.
    const bool labelClimbs = activityCenter().getActivityThemeID(id()) != kThemeWithoutClimbingLabel;
    const auto climb = [=, this](Node&, float part) {
        // The last step shows the exact count, because the way back from percent loses some: 1 of
        // 3 is 33 percent, and 33 * 3 / 100 would be cut to 0.
        if (part == 1) return show(percent, current);
        const float running = std::lerp(old, percent, part);
        // Half way from 50 to 75 percent of 60, the bar shows 62 and the label 37.
        if (labelClimbs) return show(running, static_cast<int64_t>(running * static_cast<float>(target) / 100));
        at<ProgressBar>("pro_bar.bar").setPercentage(std::floor(running));
    };
    run(action::tween(0.5f, climb), kClimbAction);
}

void ActivityThemeIconMegaSS::onTouchIcon() { ActivityComponent_Theme::showMega77Dialog(); }

// ---- The mission store ----

ActivityThemeIconMissionStore::ActivityThemeIconMissionStore()
    : ActivityThemeEntryNode("mission_store", sidebar().getCsbPath("mission_store_theme_icon")) {
    sidebar().addCommmonSidebarIconTouch(*this, *this, id(), [this] { onTouchIcon(); });
    sparkleAfterPopup(*this, id());
    updateOn(EVENTNAMES::ACTIVITY_THEME::STATUS_SYNC);
    updateOn(EVENTNAMES::ACTIVITY_THEME::COLLECT_MISSION_STORE_CHALLENGE);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_THEME::BAN_MISSION_TOUCH, [this] { ban_touch_in_anim = true; }, this);
    showTokens();
}

/// A keep-alive may tell of a spin's tokens while its reels still turn.
void ActivityThemeIconMissionStore::updateNode() {
    // The turn may come after the icon is gone, so the callback holds a handle and checks it.
    popups().takeTurn([self = Handle<ActivityThemeIconMissionStore>(this)](bool mayShow) {
        if (self && mayShow) self->showTokens();
    });
}

void ActivityThemeIconMissionStore::showTokens() {
    const int64_t now = sidebarMissionStore().getMissionStoreData()["current_token"].asInt();
    // The first call has nothing to compare with and yields 0, so building the icon starts no
    // flight. From 12 to 15 tokens gives 3; after a purchase the result is negative and only the
    // figures change.
    const int64_t won = now - token.value_or(now);
    token = now;
    at("redeem").setVisible(getRedeemAvailable());
    at<Label>("label_count").setText("X" + std::to_string(now));
    ban_touch_in_anim = false;
    if (won <= 0) return;
    // Touches are now blocked until onHit runs. A branch that skips the flight must still call it,
    // or the icon would stay dead to taps.
    _tokensFly = true;
    sidebar().scrollBNodeByName(id(), [self = Handle<ActivityThemeIconMissionStore>(this), won](bool shows) {
        if (!self) return;
        if (!shows || UserGuideControl::getInstance().isNewUserTask()) return self->onHit();
        self->playHitAnimation(won);
    });
}

bool ActivityThemeIconMissionStore::getRedeemAvailable() {
    const MissionStore& store = sidebarMissionStore();
    // Prizes are numbered from 1, so the last number equals the size of the list.
    for (int prize = 1; prize <= std::ssize(store.getMissionStoreData()["store_need_token"]); ++prize)
        if (store.canTake(prize)) return true;
    return false;
}

// The tokens pop up within 0.9 seconds, wait until second 2 and fly for 0.3. The layer calls onHit
// at 2.3, just as they land, and removes itself a second later. These times are set in separate
// actions and have to be changed together.
void ActivityThemeIconMissionStore::playHitAnimation(int64_t count) {
    using namespace action;
    Node* footer = sidebar().footer();
    const std::string layout = sidebar().getCsbPath("mission_store_theme_collect");
    Node* layer = footer ? libUI::createCreatorNode(*footer, layout, 1) : nullptr;
    if (!layer) return onHit();
    layer->setPosition(footer->localPoint(getSceneCenterPos()));

    const Size cover{4000, 4000};
    Node* dim = layer->addChild(drawNodeRoundRect({-cover.width / 2, -cover.height / 2, cover.width, cover.height}, 0,
                                                  1, {0, 0, 0, 0}, {0, 0, 0, 255}),
                                -1);
    dim->setName("dim");
    dim->setOpacity(0);
    dim->run(sequence(fadeTo(0.4f, 200), action::wait(1.5f), fadeOut(0.3f)));
    // A new spin must not turn under the dark cover, so its start drops the cover's own timing and
    // fades it out early.
    const auto showReels = [dim] {
        dim->stopActions();
        dim->run(sequence(fadeOut(0.3f), removeSelf()));
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::THEME::START_SPIN, showReels, dim);

    Node& root = nodeAt(*layer, "root");
    root.setScale(0);
    root.run(sequence(scaleTo(0.4f, 1.2f), scaleTo(0.3f, 0.9f), scaleTo(0.2f, 1)));
    auto& label = nodeAt<Label>(root, "label_token");
    label.setText("X" + std::to_string(count));
    label.run(fadeAfter(2));
    nodeAt(root, "spine_node").run(fadeAfter(sidebar().getFooterPortrait() ? 2 : 1.5f));

    // The target is taken late: the list may still be moving.
    Node& tokens = nodeAt(root, "move_node");
    // If the icon is gone by then, the tokens shrink and fade towards the origin of their parent
    // instead.
    const auto fly = [&tokens, icon = NodeHandle(this), lift = tokenLift()] {
        const Vec2 target = icon ? getNodePos(&tokens, icon->worldPoint()) + Vec2{0, lift} : Vec2{};
        tokens.run(sequence(spawn(moveTo(0.3f, target), scaleTo(0.3f, 0.5f)), fadeOut(0.3f)));
    };
    tokens.run(sequence(action::wait(2), call(fly)));
    const auto arrive = [self = Handle<ActivityThemeIconMissionStore>(this)] {
        if (self) self->onHit();
    };
    layer->run(sequence(action::wait(2.3f), call(arrive), action::wait(1), removeSelf()));
}

// Both the landing and the cases without a flight end here, which frees the touch again.
void ActivityThemeIconMissionStore::onHit() {
    playIconSparkle(*this);
    _tokensFly = false;
}

void ActivityThemeIconMissionStore::onTouchIcon() {
    if (ban_touch_in_anim || _tokensFly) return;
    playMusic("game2");
    MissionStore::showMissionStoreDialog();
}

}
