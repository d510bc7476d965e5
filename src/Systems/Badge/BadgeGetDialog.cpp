/*
 * Presents each badge that was just earned on one reused card, then offers a collect button, and
 * after it a second card with the picks left. show() starts the chain, and presentNext() calls
 * itself through timed actions until _presented reaches the end of the list. claim() then swaps
 * the cards. From the second card the player either closes the popup or goes on to the pick game.
 */
#include "src/Systems/Badge/BadgeGetDialog.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/Spine.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeLook.h"

#include <fmt/ranges.h>

namespace ravo {

using badgeLook::ticks;

Badge_Get_Dialog::Badge_Get_Dialog(const Value& data)
    : CreatorNode("badge/ui/badge_get"), _tid(static_cast<int>(data["tid"].asInt())), _taskIdList(data["taskIdList"]) {
    setMark("holdsPopups", true);
}

void Badge_Get_Dialog::loadControls() {
    configGetNode();
    configPrizeNode();
    addSpineAnimation(&at("root.spine_ribbon"), badges().getSpinePath("ribbon"));
}

void Badge_Get_Dialog::configGetNode() {
    auto& collect = at<Button>("root.get_node.btn_collect");
    // Hidden and fully transparent at first, because presentNext() shows the button and fades it
    // in after the last badge.
    collect.setVisible(false);
    collect.setOpacity(0);
    onTap("root.get_node.btn_collect", [this] { claim(); });
}

void Badge_Get_Dialog::configPrizeNode() {
    at<Label>("root.prize_node.panel.right_node.label_count").setText(std::to_string(badges().picks().getPickLeft()));
    onTap("root.prize_node.btn_close", [this] { hide(); });
    onTap("root.prize_node.btn_play", [this] {
        // The pick popup is put in the queue before this one hides, so it is already waiting when
        // this one closes.
        badges().showBadgePickDialog();
        hide();
    });
}

void Badge_Get_Dialog::show(double delay) {
    CreatorNode::show(delay);
    // The sound and the first badge wait 0.36 s beyond the delay: with a delay of 0.5 they start
    // after 0.86 s.
    run(action::sequence(action::wait(static_cast<float>(delay) + 0.36f), action::call([this] {
                             playMusic("badge/sounds/badge_get", "");
                             presentNext();
                         })));
}

void Badge_Get_Dialog::onBackKey() {
    // The picks card is tested first, as it comes last. While badges are still being presented
    // neither test holds and the key does nothing.
    if (at("root.prize_node").visible()) return hide();
    if (showsPrize()) claim();
}

bool Badge_Get_Dialog::showsPrize() const { return at("root.get_node.btn_collect").shown(); }

void Badge_Get_Dialog::presentNext() {
    Node& card = at("root.get_node");
    // With two tasks the first two calls show badges and the third gets here. An empty list comes
    // here at once, which is why the card is made visible again.
    if (_presented >= _taskIdList.size()) {
        card.setVisible(true);
        at("root.get_node.btn_collect").run(action::sequence(action::show(), action::fadeIn(0.2f)));
        return;
    }
    refreshGetNode(static_cast<int>(_taskIdList[_presented++].asInt()));
    // showNodeSpine() starts the animation while this sequence is being built and returns its
    // length, which becomes the wait before the next badge.
    run(action::sequence(action::wait(showNodeSpine(card)), action::call([this] { presentNext(); })));
}

void Badge_Get_Dialog::refreshGetNode(int task) {
    auto& name = at<Label>("root.get_node.panel.right_node.label_name");
    name.setText(fmt::format("{}", fmt::join(badges().getTaskName(_tid, task), " ")));
    shrinkLabel(&name, isPortrait ? 500 : 400, 1);
    if (const auto picks = badges().tasks().getTaskPickCount(_tid, task))
        setText("root.get_node.panel.right_node.label_pick", badgeLook::pickCount(*picks), 250)
            .setOriginFntColor({248, 217, 51, 255});

    const int tier = BadgeConfig::getTaskType(task);
    badgeLook::showTier(at("root.get_node.left_node.frame_node"), tier);
    Node& icon = at("root.get_node.left_node.frame_node.icon");
    const BadgeTask* entry = badges().catalogue().find(_tid, task);
    if (!entry || !badgeLook::showTaskIcon(icon, _tid, task)) return;
    // The frames of tiers 2 and 3 need the icon moved and shrunk. A tier 3 icon without a position
    // of its own lands at (0, -10) + (2, -11) = (2, -21), at 0.84 of its scale.
    const Vec2 shift = tier == 2 ? Vec2{0, 7} : tier == 3 ? Vec2{2, -11} : Vec2{};
    icon.setPosition(entry->getTaskIconPos(false).value_or(Vec2{0, -10}) + shift);
    icon.setScale(entry->icon_scale * (tier > 1 ? 0.84f : 1));
}

void Badge_Get_Dialog::claim() {
    auto& button = at<Button>("root.get_node.btn_collect");
    // A second tap or the back key must not start the swap again, so the disabled button serves as
    // the guard.
    if (!button.enabled()) return;
    button.setEnabled(false);
    playMusic("badge/sounds/badge_get_btn", "");
    at("root.get_node")
        .run(action::sequence(action::scaleTo(ticks(15), 1.3f), action::scaleTo(ticks(10), 0.0f), action::hide(),
                              action::call([this] { showNodeSpine(at("root.prize_node")); })));
}

float Badge_Get_Dialog::showNodeSpine(Node& card) {
    using namespace action;
    Node& left = nodeAt(card, "left_node");
    Node& panel = nodeAt(card, "panel");
    Node& right = nodeAt(panel, "right_node");
    card.setVisible(true);
    // The same card is animated for badge after badge, so leftover actions are stopped and the
    // start values are set anew before each run.
    for (Node* part : {&left, &panel, &right}) part->stopActions();
    left.setScale(0);

    if (isPortrait) {
        const auto rise = [x = left.position().x](float y) { return moveTo(ticks(10), {x, y}); };
        left.setPosition({left.position().x, 0});
        left.run(sequence(scaleTo(ticks(10), 1.4f), scaleTo(ticks(10), 1.0f), wait(ticks(15)), rise(200), rise(155),
                          rise(162)));
        right.setScale({0.5f, 0});
        right.run(sequence(wait(ticks(35)), scaleTo(ticks(15), Vec2{1, 1.1f}), scaleTo(ticks(10), Vec2{1, 0.95f}),
                           scaleTo(ticks(10), 1.0f)));
        // The right part ends last, at 35 + 15 + 10 + 10 = 70 ticks. The other 20 leave a third of
        // a second to read, 1.5 s in all.
        return ticks(90);
    }
    const auto slide = [](const Node& part, float time, float x) {
        return moveTo(ticks(time), {x, part.position().y});
    };
    left.setPosition({0, left.position().y});
    left.run(sequence(scaleTo(ticks(15), 1.2f), scaleTo(ticks(10), 0.95f), scaleTo(ticks(10), 1.0f), wait(ticks(5)),
                      slide(left, 15, -236)));
    panel.setPosition({0, panel.position().y});
    panel.run(sequence(wait(ticks(40)), slide(panel, 5, -75.61f),
                       spawn(slide(panel, 10, -227), scaleTo(ticks(10), Vec2{1.0455f, 1})),
                       scaleTo(ticks(1), Vec2{1.05f, 1}), scaleTo(ticks(9), 1.0f)));
    right.setPosition({-302, right.position().y});
    right.run(sequence(wait(ticks(40)), slide(right, 15, 298)));
    // The panel ends last, at 40 + 5 + 10 + 1 + 9 = 65 ticks, which leaves 10 for reading, 1.25 s
    // in all.
    return ticks(75);
}

}
