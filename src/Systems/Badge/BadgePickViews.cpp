/*
 * Animates the pick game on nodes looked up by path in the dialog's layout. A box plays numbered
 * clips, shows its prize and can swap it for the multiplied one, while the booster view trades a
 * progress bar for a multiplier reel and back. Steps are chained as timed action sequences, and
 * callbacks inside them tell the caller when to go on. A motion run under the shared tag cuts the
 * node's last one short, so that one's closing steps are lost.
 */
#include "src/Systems/Badge/BadgePickViews.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/Systems/Badge/BadgePrizeGrid.h"
#include "src/UI/BaseReel.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kBoxPrizeScale = 0.6f;
constexpr int kPickMotionTag = 1;  // a node's new motion replaces its last one

std::string multiplierText(int multi) { return "x" + std::to_string(multi); }

// Goes through world space, because the two nodes may have different parents. The result suits
// moveTo or place on the mover, and both nodes need a parent.
Vec2 placeInParentOf(const Node& mover, const Node& target) {
    return mover.parent()->localPoint(target.parent()->worldPoint(target.position()));
}

// The prize is filled first, as its item count picks the grid. The grid is spread by 1 / 0.6, so
// cells come out at their normal size once the holder rests at 0.6.
void fillBoxPrize(Node& holder, const Value& prize) {
    BadgePrizeGrid::arrange(holder, BadgePrizeGrid::inBox(BadgePrizeGrid::fill(holder, prize), kBoxPrizeScale));
}

/// The top multiplier has a style of its own.
Own<Node> makeReelItem(int multi, bool isTop) {
    auto holder = Node::create();
    if (Node* item = libUI::createCreatorNode(*holder, "badge/ui/pick_reel_item")) {
        nodeAt<Label>(*item, isTop ? "label_mul_booster" : "label_mul").setText(multiplierText(multi));
        nodeAt<Node>(*item, isTop ? "label_mul" : "label_mul_booster").setVisible(false);
    }
    return holder;
}

}

// ---- Motions ----

void BadgePickMotion::playEffect(Node& node) {
    // The cast to a reference throws std::bad_cast when the node is not a Skeleton.
    auto& skeleton = dynamic_cast<Skeleton&>(node);
    skeleton.setVisible(true);
    skeleton.setOnComplete([&skeleton](const std::string&) { skeleton.setVisible(false); });
    skeleton.play("animation");
}

// Opacity goes back to 255 after hiding, so that a later plain show does not bring up an invisible
// node.
void BadgePickMotion::fadeAway(Node& node) {
    node.run(action::sequence(action::fadeOut(0.5f), action::hide(), action::call([&node] { node.setOpacity(255); })),
             kPickMotionTag);
}

void BadgePickMotion::fadeUp(Node& node, float seconds) {
    node.setOpacity(0);
    node.setVisible(true);
    node.run(action::fadeIn(seconds), kPickMotionTag);
}

void BadgePickMotion::popBubble(Node& bubble) {
    using namespace action;
    bubble.setScale(0);
    bubble.setVisible(true);
    bubble.run(
        sequence(scaleTo(0.2f, 1.1f), scaleTo(0.1f, 1), action::wait(5), scaleTo(0.1f, 1.1f), scaleTo(0.2f, 0), hide()),
        kPickMotionTag);
}

// ---- A box ----

BadgePickBox::BadgePickBox(Node& box)
    : _box(&box), _prize(&nodeAt<Node>(box, "other_prize")), _multiplier(&nodeAt<Node>(box, "mulit_node")) {
    play(Clip::Waiting);
}

// The clip's number is part of the animation's name: Waiting plays "animation1" and PassedOver
// "animation5". Reordering the enum would therefore change what is played.
void BadgePickBox::play(Clip clip) {
    nodeAt<Skeleton>(*_box, "spine_box")
        .play("animation" + std::to_string(static_cast<int>(clip)), clip == Clip::Waiting);
}

void BadgePickBox::setEnabled(bool enabled) { nodeAt<Button>(*_box, "btn_pick").setEnabled(enabled); }

void BadgePickBox::setGreyed(bool greyed) {
    _box->setColor(greyed ? Color{123, 123, 123, 255} : Color{255, 255, 255, 255});
}

// Filling comes before the scale is set to zero, because the fill reads the holder's current
// scale. The prize then grows to 0.72, dips to 0.57 and rests at 0.6.
void BadgePickBox::showPrize(const Value& prize) {
    using namespace action;
    fillBoxPrize(*_prize, prize);
    _prize->setScale(0);
    _prize->run(sequence(scaleTo(0.2f, 1.2f * kBoxPrizeScale), scaleTo(0.2f, 0.95f * kBoxPrizeScale),
                         scaleTo(0.2f, kBoxPrizeScale)),
                kPickMotionTag);
}

void BadgePickBox::clearPrize() { _prize->removeAllChildren(); }

// The particle swings out 300 to the left of its start and comes in from 300 to the right of the
// target. It is put back after 1.2 seconds; a flight begun earlier would take a point on the way
// as its start.
void BadgePickBox::flyPrizeTo(const Node& target, std::function<void()> landed) {
    using namespace action;
    clearPrize();
    Node& flyer = nodeAt<Node>(*_box, "particle");
    const Vec2 from = flyer.position();
    const Vec2 to = placeInParentOf(flyer, target);
    const Vec2 swing{300, 0};
    flyer.run(sequence(show(), bezierTo(0.6f, from - swing, to + swing, to), call(std::move(landed)),
                       action::wait(0.6f), hide(), place(from)));
}

void BadgePickBox::showMultiplier(int multi) {
    nodeAt<Label>(*_multiplier, "label_mul").setText(multiplierText(multi));
    _multiplier->setVisible(true);
}

void BadgePickBox::multiplyPrize(const Value& multiplied) {
    using namespace action;
    // Holds the node pointers and not the box object, so it depends on the nodes alone. The badge
    // has shrunk to zero by now and needs its scale back for the next multiplier.
    const auto turn = [badge = _multiplier, prize = _prize, multiplied] {
        badge->setScale(1);
        fillBoxPrize(*prize, multiplied);
        prize->run(sequence(scaleTo(5 / 30.f, 1.8f * kBoxPrizeScale), scaleTo(5 / 30.f, kBoxPrizeScale)),
                   kPickMotionTag);
    };
    // The badge's resting position is read while the sequence is being built, before the move
    // starts, so place() returns it to where it stood.
    _multiplier->run(sequence(spawn(scaleTo(20 / 60.f, 2), moveTo(20 / 60.f, {-4.5f, -24.5f})), scaleTo(10 / 60.f, 0),
                              hide(), place(_multiplier->position()), call(turn)));
}

void BadgePickBox::fadeMultiplier() { BadgePickMotion::fadeAway(*_multiplier); }

// ---- Progress and reel ----

BadgeBoosterView::BadgeBoosterView(Node& root, int target, std::function<void()> onReelStop)
    : _progress(nodeAt<Node>(root, "booster_node")),
      _reelArea(nodeAt<Node>(root, "bottom_node.mul_node")),
      _backdrop(nodeAt<Node>(root, "booster_bg.bg_booster_mul")) {
    // The target must be at least 1, or the reel has no items and a start index of -1. A target of
    // 10 gives the multipliers 1 to 10 and starts at index 7, which is x8; a target of 3 starts at
    // its last item, x3.
    std::vector<BaseReel::Item> items;
    for (int multi = 1; multi <= target; ++multi) items.push_back({multi, makeReelItem(multi, multi == target)});
    const BaseReel::Options options{.cellHeight = 84,
                                    .itemCount = std::min(target, 3),
                                    .startIndex = std::min(target, 8) - 1,
                                    .speedUpTime = 1,
                                    .rotateTime = 1,
                                    .maxSpeed = 1260,
                                    .speedDownTime = 2.5f,
                                    .downBounce = 56,
                                    .downBounceTime = 0.3f};
    auto* window = nodeAt<Node>(_reelArea, "window").addChild(std::make_unique<ClipNode>());
    window->setStencil(Sprite::create("badge/images/badge_pick_img11.png"), 0.8f);
    // The scene tree owns the reel, and _reel merely points to it.
    _reel = window->addChild(std::make_unique<BaseReel>(std::move(items), options, std::move(onReelStop)));
}

void BadgeBoosterView::showCount(int progress, int target) {
    ctorUIComponent<LanguageLabel>(&nodeAt<Label>(_progress, "label_progress"))
        .setStringConfig({"ZORLEX_VAULT.x_picks1", {progress, target}});
}

void BadgeBoosterView::showProgress(int progress, int target) {
    nodeAt<ProgressBar>(_progress, "progress.bar").setPercentage(100.f * progress / target);
    showCount(progress, target);
}

void BadgeBoosterView::fillProgress(int progress, int target) {
    const int reached = std::max(1, progress);
    if (reached > target) return;
    nodeAt<ProgressBar>(_progress, "progress.bar")
        .run(action::sequence(action::progressFromTo(0.5f, 100.f * (reached - 1) / target, 100.f * reached / target),
                              action::call([this, reached, target] { showCount(reached, target); })));
}

void BadgeBoosterView::spinReel(int multi) {
    using namespace action;
    BadgePickMotion::fadeAway(_progress);
    _reelArea.setScale(0);
    // A fade that was cut short by this motion would have left the area partly transparent.
    _reelArea.setOpacity(255);
    const auto start = [this, multi] {
        playMusic("badge/sounds/pick_mul_spine", "");
        _reel->setFinishKey(multi);
        _reel->startSpin();
    };
    // The first wait matches the half second in which the progress bar fades out, so the reel
    // appears in its place.
    _reelArea.run(sequence(action::wait(0.5f), show(), call([this] { BadgePickMotion::fadeUp(_backdrop, 0.2f); }),
                           scaleTo(0.2f, 1.5f), scaleTo(0.1f, 0.95f), scaleTo(0.1f, 1), call(start)),
                  kPickMotionTag);
}

void BadgeBoosterView::handOut(const std::vector<BadgePickBox>& boxes, std::function<void()> landed,
                               std::function<void()> done) {
    using namespace action;
    // The boxes are copied because the sequence runs after handOut has returned; the copies point
    // to the same nodes. Targets are worked out at launch, when the area has settled at scale 1,
    // since a point converted during the swelling would be off.
    const auto launch = [this, boxes] {
        for (size_t i = 0; i < boxes.size(); ++i) {
            Node& flyer = nodeAt<Node>(_reelArea, "flyer" + std::to_string(i + 1));
            flyer.run(sequence(show(), moveTo(0.5f, placeInParentOf(flyer, boxes[i].multiplier())), action::wait(0.5f),
                               hide(), place(flyer.position())));
        }
    };
    // The flyers leave after 2.2 seconds and take half a second, so `landed` runs at 2.7, as they
    // arrive. `done` follows at 3.2, when they are hidden and put back.
    _reelArea.run(sequence(action::wait(0.5f), scaleTo(0.3f, 1.3f), scaleTo(0.3f, 0.95f), scaleTo(0.3f, 1.3f),
                           scaleTo(0.3f, 1), action::wait(0.5f), call(launch), action::wait(0.5f),
                           call(std::move(landed)), action::wait(0.5f), call(std::move(done))),
                  kPickMotionTag);
}

void BadgeBoosterView::backToProgress() {
    BadgePickMotion::fadeAway(_reelArea);
    BadgePickMotion::fadeAway(_backdrop);
    BadgePickMotion::fadeUp(_progress, 0.5f);
}

}
