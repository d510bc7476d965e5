/*
 * Draws the current task with its rewards and buttons, and leads a new player to them.
 * updateTaskNode() redraws the panel from the week it is given and offers one button, to go or to
 * collect. The guide borrows the panel's buttons: showGuide2() moves them under the guide's node
 * and hideGuide2() returns them, so it has to be called before a tap on a button leads on.
 */
#include "src/Systems/LuckyStar/LuckyStarTaskPanel.h"

#include "engine/storage/Settings.h"
#include "src/Common/Music.h"
#include "src/Systems/LuckyStar/LuckyStarLook.h"
#include "src/Systems/LuckyStar/LuckyStarTasks.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kTaskButtonsOrder = 5;

void offerTaskButton(Button& button, bool offered) {
    button.setVisible(offered);
    button.setEnabled(offered);
}

/// The button takes one tap, until the panel is drawn again.
void wireTaskButton(Node& button, std::function<void()> tap, Function<void()> dayEnded = {}) {
    ctorUIComponent<CommonButton>(&button);
    addTouchEvent(&button, [&button, tap = std::move(tap)] {
        // Switched off before tap(), which may close the dialog that holds the button.
        ctorUIComponent<CommonButton>(&button).setTouchEnableWithoutGray(false);
        tap();
    });
    // The day of the opening: the server's record of the next one may come before the next tick.
    const auto left = [day = luckyStar().getLuckyStarData().today()] {
        // Once the day differs the answer is 0, which ends the count; the new day's time would
        // send it up again.
        return day == luckyStar().getLuckyStarData().today() ? luckyStar().getLuckyStarTodayLeftTime() : 0;
    };
    libUI::configCountDownLabelInTime(&nodeAt(button, "label_time"), left, std::move(dayEnded));
}

}

// ---- The panel ----

LuckyStarTaskPanel::LuckyStarTaskPanel(Node& panel, bool isPortrait, Calls calls)
    : _panel(panel),
      _buttons(nodeAt(panel, "btn_node")),
      _boostHolder(nodeAt(panel, "gifts_2.gifts_node")),
      _hand(*lucky_star::addHand(_buttons, nodeAt(_buttons, "btn_collect").position())),
      _isPortrait(isPortrait),
      _firstLineY(nodeAt(panel, "mission_node.label1").position().y),
      _secondLineY(nodeAt(panel, "mission_node.label2").position().y) {
    // Only this button's countdown gets dayEnded, so the two do not both report the end of the
    // day.
    wireTaskButton(nodeAt(_buttons, "btn_go"), std::move(calls.go), std::move(calls.dayEnded));
    wireTaskButton(nodeAt(_buttons, "btn_collect"), [this, collect = std::move(calls.collect)] {
        playMusic("click_btn");
        collect();
        _hand.setVisible(false);
    });
}

void LuckyStarTaskPanel::updateTaskNode(const LuckyStarRecord& week) {
    _panel.setVisible(!week.isDayDone());
    // currentTask() would ask for task 4 here, beyond the day's three.
    if (week.isDayDone()) return;
    const LuckyStarTaskEntry task = week.currentTask();
    ctorUIComponent<LanguageLabel>(&nodeAt(_panel, "label_task"))
        .setStringConfig({"LUCKY_STAR.task_progress", {week.currentTaskNumber(), LuckyStarRecord::kTasks}});
    showDescription(task);
    nodeAt<ProgressBar>(_panel, "progress_node.img_bar").setPercentage(task.percent());
    nodeAt<Label>(_panel, "progress_node.label_bar")
        .setText(getTaskProgressText(getLuckyStarMissionType(task.type), task.progress, task.target));
    showRewards(week, task);
    nodeAt(_panel, "tip_node").setVisible(!week.isLastDay());
    // One of the two is offered at a time. The guide reads the visibility of btn_collect as the
    // sign that the task is reached.
    offerTaskButton(nodeAt<Button>(_buttons, "btn_go"), !task.isReached());
    offerTaskButton(nodeAt<Button>(_buttons, "btn_collect"), task.isReached());
    _hand.setVisible(task.isReached());
}

void LuckyStarTaskPanel::showDescription(const LuckyStarTaskEntry& task) {
    const LuckyStarMission kind = getLuckyStarMissionType(task.type);
    const std::vector<LanguageText> texts = getTaskDescriptionList(kind, task.target, _isPortrait ? 1 : 2);
    Label* const lines[] = {&nodeAt<Label>(_panel, "mission_node.label1"),
                            &nodeAt<Label>(_panel, "mission_node.label2")};
    for (size_t i = 0; i < std::size(lines); ++i) {
        lines[i]->setVisible(i < texts.size());
        if (i < texts.size()) ctorUIComponent<LanguageLabel>(lines[i]).setStringConfig(texts[i]);
    }
    // A single line stands halfway: heights 40 and 0 give 20. Both heights were read in the
    // constructor, since the label's own y moves here.
    const float firstY = texts.size() == 1 ? (_firstLineY + _secondLineY) / 2 : _firstLineY;
    lines[0]->setPosition({lines[0]->position().x, firstY});
    highLightCurrenLetter(lines, kind, task.target);
}

void LuckyStarTaskPanel::showRewards(const LuckyStarRecord& week, const LuckyStarTaskEntry& task) {
    constexpr Vec2 kMiddle{0, -12};
    const float scale = _isPortrait ? 1 : 0.85f;
    lucky_star::showReward(nodeAt(_panel, "gifts_1.gifts_node"), task.instantReward, scale, kMiddle);
    // This also brings back a holder that a flight left hidden and shrunk.
    lucky_star::showReward(_boostHolder, task.boostReward, scale, kMiddle);
    nodeAt(_panel, "gifts_2.instantly_node").setVisible(week.isLastDay());
    nodeAt(_panel, "gifts_2.day2_node").setVisible(!week.isLastDay());
    // On day 7 the number is 8, but the node around this title has just been hidden.
    ctorUIComponent<LanguageLabel>(&nodeAt(_panel, "gifts_2.day2_node.label_title"))
        .setStringConfig({"LUCKY_STAR.bubble_title", {week.today() + 1}});
}

// ---- The guide ----

LuckyStarGuide::LuckyStarGuide(Node& root, LuckyStarTaskPanel& panel)
    : _guide(nodeAt(root, "guide_node")), _dimmer(nodeAt(root, "img_mask")), _panel(panel) {
    addTouchEvent(&nodeAt(_guide, "btn_mask"), [this] { showGuide2(); });
}

void LuckyStarGuide::guideAfterFirstSign() {
    const bool isReached = nodeAt(_panel.buttons(), "btn_collect").visible();
    if (isReached) return;  // there is nothing to start: the guide comes with another gift
    constexpr std::string_view kSeenKey = "lucky_star_sign_guide";
    const bool isSeen = app().settings().integer(kSeenKey) != 0;
    // Stored only past the return above, so a guide that was put off can still come later.
    app().settings().setInteger(kSeenKey, 1);
    if (!isSeen && _panel.node().visible()) showGuide1();
}

void LuckyStarGuide::showGuide1() {
    constexpr float kDimOpacity = 162, kReadingSeconds = 6.5f;
    nodeAt(_panel.node(), "tip_node").setVisible(false);
    lucky_star::fadeMaskIn(_dimmer, kDimOpacity);
    lucky_star::popBubble(nodeAt(_guide, "guide_1"));
    nodeAt(_guide, "btn_mask").setVisible(true);
    // The delay hangs on the guide's node, because popBubble() and foldBubble() stop the actions
    // of the bubbles.
    lucky_star::after(_guide, kReadingSeconds, [this] { showGuide2(); });
}

void LuckyStarGuide::showGuide2() {
    // Reached both by a tap on the mask and by the timer; whichever comes second is dropped.
    if (std::exchange(hadShowGuide2, true)) return;
    nodeAt<Button>(_guide, "btn_mask").setEnabled(false);
    lucky_star::fadeMaskOut(_dimmer);
    lucky_star::foldBubble(nodeAt(_guide, "guide_1"));
    lucky_star::popBubble(nodeAt(_guide, "guide_2"));
    libUI::changeOnlyParent(&_panel.buttons(), &_guide, kTaskButtonsOrder);
    // The panel's own hand hangs under the buttons and has come along, so it gives way to the
    // guide's.
    _panel.hand().setVisible(false);
    // The position is read after the move, so it is in the guide's coordinates, where the hand is
    // placed too.
    _hand = lucky_star::addHand(_guide, _panel.buttons().position());
}

void LuckyStarGuide::hideGuide2() {
    // No hand means the second step was not reached, so the buttons were not moved.
    if (!_hand) return;
    _hand->removeFromParent();
    lucky_star::foldBubble(nodeAt(_guide, "guide_2"));
    nodeAt(_guide, "btn_mask").setVisible(false);
    libUI::changeOnlyParent(&_panel.buttons(), &_panel.node(), kTaskButtonsOrder);
}

}
