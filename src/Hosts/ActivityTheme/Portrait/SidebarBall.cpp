/*
 * Builds the closed ball and keeps three things on it up to date: its face, its count with the
 * ring, and its lock tip. Ids claim the ball, and updateIconNode turns the winning claim into a
 * face with a tip, after clearFace has taken down the old one. Progress enters through
 * updateIconProgress, which keeps the goal in _target; stepRing then works towards it tick by tick
 * until finishRing sets the exact end values. Taking down a face also resets count and ring, so
 * progress belongs to the face on show.
 */
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"

#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeWidgets.h"
#include "src/Hosts/ActivityTheme/BubbleMotion.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int actionTag_progress = 6;
// At 0.05 a tick and 60 ticks a second, a whole ring takes 20 ticks, a third of a second. The
// rounding lets a sum of such steps that ends a hair below a mark still reach it.
constexpr double kRingStep = 3.0 / 60, kRingRounding = 1e-9;
constexpr float kLockTipHold = 4;  // seconds

}

// isMax and quiet count by being present in the payload; their values are not read. A payload
// carries no endFunc.
IconProgressUpdate IconProgressUpdate::from(const Value& payload) {
    return {.count = payload["count"].asInt(),
            .diffCount = payload.has("diffCount") ? payload["diffCount"].asInt() : 1,
            .progress = payload["progress"].asNumber(),
            .isMax = payload.has("isMax"),
            .quiet = payload.has("quiet")};
}

SidebarBall::SidebarBall() {
    setName("ball");
    setVisible(false);
    libUI::createSprite(*this, sidebar().getSkinImage("ingame_iconbg_"), {.z = -1});
    if (Node* built = libUI::createCsbNode(*this, sidebar().getCsbPath("b_move_node"))) built->setNoStep(true);
    icon_node = &nodeAt(*this, "icon_node");
    default_sp = &nodeAt(*this, "default_sp");
    lock_tip_node = &nodeAt(*this, "lock_tip_node");
    // The tip starts folded to nothing, matching _lockTipShows.
    lock_tip_node->setScale(0);
    if (auto ring = libUI::createProgressTimer(sidebar().getImagePath("nopack/theme_img_03")))
        progress_bar = nodeAt(*this, "progress_node").addChild(std::move(ring));
    if (progress_bar) progress_bar->setPercentage(0);
    count_node = addChild(std::make_unique<ActivityThemeCommonCountNode>());
}

// ---- The face ----

bool SidebarBall::claim(std::string_view id) {
    // A repeated claim keeps the sort key it first got.
    return icon_data.emplace(id, sidebarSortKey(getBIconOrder(id), static_cast<int>(icon_data.size()))).second;
}

void SidebarBall::updateIconNode() {
    const auto first = std::ranges::min_element(icon_data, {}, [](const auto& claim) { return claim.second; });
    const std::string id = first == icon_data.end() ? std::string() : first->first;
    // An unchanged winner keeps its face, count and ring.
    if (id == icon_id) return;
    // Must run while icon_id still names the old face, whose release function it looks up.
    clearFace();
    icon_id = id;
    default_sp->setVisible(id.empty());
    if (id.empty()) return;
    const auto& config = ActivityThemeConfig::getInstance();
    if (const auto create = config.getBallFace(id).create_func) create(*this, *icon_node);
    if (const auto make = config.getBIconTipClass(id)) {
        tip_node = icon_node->addChild(make(id, ActivityThemeBaseListTip::kIconTag));
        tip_node->setName("bubble");
    }
    // A tip made after the theme was entered has missed onEnterTheme, so it is told now.
    checkIconTipFirstShow();
}

void SidebarBall::clearFace() {
    if (icon_id.empty()) return;
    if (const auto release = ActivityThemeConfig::getInstance().getBallFace(icon_id).release_func) release();
    icon_node->removeAllChildren();
    // Quiet, with every other field at its default: count and ring drop to 0 and a running fill
    // stops without its endFunc.
    updateIconProgress({.quiet = true});
}

void SidebarBall::onEnterTheme() {
    _enterThemeState = true;
    checkIconTipFirstShow();
}

void SidebarBall::checkIconTipFirstShow() {
    // The tip and the entry into the theme may come in either order; whichever is second makes the
    // call.
    if (tip_node && _enterThemeState) tip_node->onEnterTheme();
}

void SidebarBall::retractTip() {
    if (tip_node) tip_node->updateTipShow(false, false);
}

// ---- Count and ring ----

void SidebarBall::updateIconProgress(IconProgressUpdate update) {
    // Turns "all at once" into a step: from 3 to 7 the first full ring adds 4.
    if (update.diffCount <= 0) update.diffCount = update.count - count_value;
    // Written as a comparison with 0 so that a NaN becomes 0 as well.
    update.progress = update.progress > 0 ? std::min(update.progress, 1.0) : 0;
    _target = std::move(update);
    // The very first update has no earlier value to rise from, so it is set directly like a quiet
    // one.
    if (_target.quiet || !progress_value) {
        _target.endFunc = nullptr;
        return finishRing();
    }
    run(action::forever(action::sequence(action::wait(1.0f / 60), action::call([this] { stepRing(); }))),
        actionTag_progress);
}

/// The ring fills once for each step of the count, then rises to its target.
void SidebarBall::stepRing() {
    // From count 2 and ring 0.9 to count 4 and 0.5, in steps of one: two ticks fill the ring and
    // make it 3, twenty more make it 4, and ten more reach 0.5.
    const double next = progress() + kRingStep;
    const auto reaches = [next](double mark) { return next + kRingRounding >= mark; };
    if (count_value == _target.count && (_target.isMax || reaches(_target.progress))) return finishRing();
    if (!reaches(1)) return updateIconProgressValue(next);
    // The cap keeps a large step from passing the target, and takes a falling count to its target
    // at the first full ring.
    updateIconCountValue(std::min(count_value + _target.diffCount, _target.count));
    updateIconProgressValue(0);
    if (count_value == _target.count && (_target.isMax || _target.progress <= 0)) finishRing();
}

void SidebarBall::finishRing() {
    stopAction(actionTag_progress);
    // _target is emptied before endFunc runs, so that function can start another update without it
    // being wiped here.
    const IconProgressUpdate target = std::exchange(_target, {});
    updateIconCountValue(target.count);
    updateIconProgressValue(target.isMax ? 1 : target.progress);
    if (target.endFunc) target.endFunc();
}

void SidebarBall::updateIconCountValue(int64_t count) {
    count_value = count;
    count_node->updateCount(count);
}

void SidebarBall::updateIconProgressValue(double progress) {
    progress_value = progress;
    if (progress_bar) progress_bar->setPercentage(static_cast<float>(progress * 100));
}

// ---- The lock tip ----

void SidebarBall::updateIconLockTipShow(bool show, Vec2 direction) {
    // Asking for a tip that is already open neither restarts its hold nor turns it.
    if (std::exchange(_lockTipShows, show) == show) return;
    lock_tip_node->stopActions();
    if (!show) return lock_tip_node->run(bubbleFold());
    // The holder mirrors the bubble and its place; the content is turned back.
    nodeAt(*lock_tip_node, "mirror").setScale(direction);
    // Mirroring twice gives -1 * -1 = 1, so the content stays readable.
    nodeAt(*lock_tip_node, "mirror.content_sp").setScale(direction);
    lock_tip_node->run(action::sequence(bubblePop(), action::wait(kLockTipHold),
                                        action::call([this] { updateIconLockTipShow(false); })));
}

}
