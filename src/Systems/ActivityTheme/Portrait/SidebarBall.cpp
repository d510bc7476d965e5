/*
 * Draws the closed sidebar as a ball. Ids claim it with a sort key, and updateIconNode builds the
 * face and bubble of the smallest key, after clearing the face before. Count and ring form a small
 * animation of their own: updateIconProgress sets a target, stepRing moves towards it on a
 * repeating action, and finishRing sets the exact end values. The lock tip is independent of both
 * and folds by itself after its hold time.
 */
#include "src/Systems/ActivityTheme/Portrait/SidebarBall.h"

#include "src/Systems/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActivityTheme/ActivityThemeWidgets.h"
#include "src/Systems/ActivityTheme/BubbleMotion.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kRingAction = 6;
// A step of 0.05 fills the ring in 20 steps. Repeated sums can end a hair below a mark, so the
// rounding term lets them count as having reached it.
constexpr double kRingStep = 3.0 / 60, kRingRounding = 1e-9;
constexpr float kLockTipHold = 4;  // seconds

}

IconProgressUpdate IconProgressUpdate::from(const Value& payload) {
    // For isMax and quiet the mere presence of the key counts, whatever its value.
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
    _face = &nodeAt(*this, "icon_node");
    _defaultPicture = &nodeAt(*this, "default_sp");
    _lockTip = &nodeAt(*this, "lock_tip_node");
    _lockTip->setScale(0);
    if (auto ring = libUI::createProgressTimer(sidebar().getImagePath("nopack/theme_img_03")))
        _ring = nodeAt(*this, "progress_node").addChild(std::move(ring));
    if (_ring) _ring->setPercentage(0);
    _badge = addChild(std::make_unique<ActivityThemeCommonCountNode>());
}

// ---- The face ----

bool SidebarBall::claim(std::string_view id) {
    // The number of claims so far goes into the key with the configured order. A repeated claim
    // leaves the first key as it was.
    return _claims.emplace(id, sidebarSortKey(getBIconOrder(id), static_cast<int>(_claims.size()))).second;
}

void SidebarBall::updateIconNode() {
    const auto first = std::ranges::min_element(_claims, {}, [](const auto& claim) { return claim.second; });
    const std::string id = first == _claims.end() ? std::string() : first->first;
    // An unchanged id keeps its face, so calling this again neither rebuilds the bubble nor resets
    // the ring.
    if (id == _iconId) return;
    // This must run while _iconId still names the old face, since the release function is looked
    // up by it.
    clearFace();
    _iconId = id;
    _defaultPicture->setVisible(id.empty());
    if (id.empty()) return;
    const auto& config = ActivityThemeConfig::getInstance();
    if (const auto create = config.getBallFace(id).create_func) create(*this, *_face);
    if (const auto make = config.getBIconTipClass(id)) {
        _tip = _face->addChild(make(id, ActivityThemeBaseListTip::kIconTag));
        _tip->setName("bubble");
    }
    // A bubble built after the theme was entered has missed that call and gets it now; an earlier
    // one gets it from onEnterTheme.
    if (_tip && _entered) _tip->onEnterTheme();
}

void SidebarBall::clearFace() {
    if (_iconId.empty()) return;
    if (const auto release = ActivityThemeConfig::getInstance().getBallFace(_iconId).release_func) release();
    _face->removeAllChildren();
    // Sets count and ring back to 0 without animation, and also stops a run that still belongs to
    // the old face.
    updateIconProgress({.quiet = true});
}

void SidebarBall::onEnterTheme() {
    _entered = true;
    if (_tip) _tip->onEnterTheme();
}

void SidebarBall::retractTip() {
    if (_tip) _tip->updateTipShow(false, false);
}

// ---- Count and ring ----

void SidebarBall::updateIconProgress(IconProgressUpdate update) {
    // Zero or less means the whole difference in one go: from 2 to 5 the step becomes 3.
    if (update.diffCount <= 0) update.diffCount = update.count - _count;
    update.progress = update.progress > 0 ? std::min(update.progress, 1.0) : 0;
    _target = std::move(update);
    // The first update has no earlier ring to rise from, so it is shown at once like a quiet one,
    // and its endFunc is dropped.
    if (_target.quiet || !_progress) {
        _target.endFunc = nullptr;
        return finishRing();
    }
    run(action::forever(action::sequence(action::wait(1.0f / 60), action::call([this] { stepRing(); }))), kRingAction);
}

/// The ring fills once for each step of the count, then rises to its target.
void SidebarBall::stepRing() {
    // From count 2 and ring 0.5 to count 3 and ring 0.2, the tenth step reaches 1, shows 3 and
    // empties the ring; the fourth step after that reaches 0.2 and finishes. If the count is right
    // already and the target lies below the ring, the first step ends it.
    const double next = progress() + kRingStep;
    const auto reaches = [next](double mark) { return next + kRingRounding >= mark; };
    if (_count == _target.count && (_target.isMax || reaches(_target.progress))) return finishRing();
    if (!reaches(1)) return showProgress(next);
    showCount(std::min(_count + _target.diffCount, _target.count));
    showProgress(0);
    if (_count == _target.count && (_target.isMax || _target.progress <= 0)) finishRing();
}

void SidebarBall::finishRing() {
    stopAction(kRingAction);
    // The target is moved out and endFunc runs last, so that endFunc can start a new update
    // without this one overwriting it.
    const IconProgressUpdate target = std::exchange(_target, {});
    showCount(target.count);
    showProgress(target.isMax ? 1 : target.progress);
    if (target.endFunc) target.endFunc();
}

void SidebarBall::showCount(int64_t count) {
    _count = count;
    _badge->updateCount(count);
}

void SidebarBall::showProgress(double progress) {
    _progress = progress;
    if (_ring) _ring->setPercentage(static_cast<float>(progress * 100));
}

// ---- The lock tip ----

void SidebarBall::showLockTip(Vec2 direction) {
    // While the tip shows, a further call neither restarts the hold time nor changes the
    // direction.
    if (std::exchange(_lockTipShows, true)) return;
    // The holder mirrors the bubble and its place; the content is turned back.
    nodeAt(*_lockTip, "mirror").setScale(direction);
    nodeAt(*_lockTip, "mirror.content_sp").setScale(direction);
    _lockTip->stopActions();
    _lockTip->run(action::sequence(bubblePop(), action::wait(kLockTipHold), action::call([this] { hideLockTip(); })));
}

void SidebarBall::hideLockTip() {
    // Both the end of the hold time and an outside call lead here; the flag lets the tip fold only
    // once.
    if (!std::exchange(_lockTipShows, false)) return;
    _lockTip->stopActions();
    _lockTip->run(bubbleFold());
}

}
