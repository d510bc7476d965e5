/*
 * Stateless helpers that hang skeletons on nodes and run short actions on them. The bubble and
 * mask calls first stop the node's running actions, so the latest call wins; a delay from after()
 * on that same node would be dropped with them.
 */
#include "src/Systems/LuckyStar/LuckyStarLook.h"

#include "src/Common/Music.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/UI/LittleGame.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo::lucky_star {

void playSound(std::string_view name) { playMusic(name, "lucky_star/sounds/"); }

Skeleton* addLoop(Node* holder, std::string_view skeleton, std::string animation) {
    return addSpineAnimation(holder, fmt::format("lucky_star/spines/{}/spine", skeleton),
                             {.animateName = std::move(animation), .isRetain = true, .isLoop = true});
}

void addTitle(Node& holder) { loadLanguageSpineToNode(&holder, "lucky_star", "spines/main_bt", {{"animation", true}}); }

Node* addHand(Node& parent, Vec2 target) {
    Node* hand = libUI::createNode(parent, {.position = target + Vec2{95, -12}, .z = 6});
    hand->setName("hand");
    addLoop(hand, "guide_hand");
    return hand;
}

std::string boxAnimation(int day, int pose) { return fmt::format("animation{}_{}", day, pose); }

void showReward(Node& holder, const Value& reward, float scale, Vec2 middle) {
    holder.removeAllChildren();
    holder.setVisible(true);
    holder.setScale(scale);
    const float width = updateCommonReward(&holder, reward, {.order = {"coin"}, .scale = scale});
    // The row starts at the holder's origin, so the holder goes half the scaled width left of the
    // middle: a width of 200 at scale 0.85 moves it by 85.
    holder.setPosition({middle.x - width / 2 * scale, middle.y});
}

void popBubble(Node& bubble) {
    bubble.stopActions();
    bubble.setVisible(true);
    bubble.setScale(0);
    bubble.run(action::sequence(action::scaleTo(0.2f, 1.1f), action::scaleTo(0.1f, 0.9f), action::scaleTo(0.1f, 1)));
}

void foldBubble(Node& bubble) {
    bubble.stopActions();
    // The bubble stays visible while it shrinks; popBubble() sets visibility and scale anew.
    bubble.run(action::sequence(action::scaleTo(0.2f, 0), action::hide()));
}

void fadeMaskIn(Node& mask, float opacity) {
    mask.stopActions();
    mask.setVisible(true);
    mask.setOpacity(0);
    mask.run(action::fadeTo(kFade, opacity));
}

void fadeMaskOut(Node& mask) {
    mask.stopActions();
    // Fades from whatever opacity a broken-off fade-in had reached, and hides the mask only when
    // done.
    mask.run(action::sequence(action::fadeOut(kFade), action::hide()));
}

void after(Node& node, float seconds, Function<void()> call) {
    node.run(action::sequence(action::wait(seconds), action::call(std::move(call))));
}

}
