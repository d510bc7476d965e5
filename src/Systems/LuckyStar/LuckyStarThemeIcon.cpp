/*
 * Draws the current task's progress on a sidebar icon and unfolds a bubble beside it that names
 * the task or tells that it is reached. Controller events drive it: entering a slot asks for the
 * tip, a finished spin hands over the new record, and other record changes redraw the icon. A tip
 * waits for its turn in the sidebar's tip list, plays a timed animation and gives the turn back.
 * The left and right bubbles are filled and animated alike, and visibility alone decides which one
 * is seen.
 */
#include "src/Systems/LuckyStar/LuckyStarThemeIcon.h"

#include "src/Common/Music.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Systems/LuckyStar/LuckyStarLook.h"
#include "src/Systems/LuckyStar/LuckyStarTasks.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/LittleGame.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {
constexpr const char* kLuckyStarTipSides[] = {"root.left_node", "root.right_node"};
}

LuckyStarThemeIcon::LuckyStarThemeIcon() : ActivityThemeEntryNode("lucky_star", "lucky_star/ui/theme_icon") {
    namespace events = EVENTNAMES::LUCKY_STAR;
    // Zero width keeps both bubbles folded until openTip() widens them.
    for (const char* side : kLuckyStarTipSides) at(side).setScale({0, 1});
    loadLanguageSpineToNode(&at("root.spine_icon"), "lucky_star", "spines/theme_logo", {{"animation", true}});
    sidebar().addCommmonSidebarIconTouch(*this, at("root.btn_open"), id(), [this] {
        playMusic("click_btn");
        onTouchIcon();
    });
    updateNode();

    EventCenter& center = EventCenter::getInstance();
    center.registerObjectEvent(
        events::SHOW_THEME_TIP, [this] { showTip(false); }, this);
    center.registerObjectEvent(
        events::ADD_PROGRESS, [this](const Value& record) { addProgress(LuckyStarRecord(record)); }, this);
    updateOn(events::UPDATE_THEME_ICON);
    // The side may change while a tip is open. Both bubbles run the same animation, so swapping
    // their visibility is enough.
    followSidebarSide(*this, [this](bool isLeft) {
        _isLeft = isLeft;
        refreshTip();
    });
}

void LuckyStarThemeIcon::onTouchIcon() { luckyStar().showLuckyStarDialog(); }

void LuckyStarThemeIcon::updateNode() {
    constexpr float kProgressWidth = 100;
    // The copy is taken before the bubbles are filled, because fillTip() reads the task number
    // from _week.
    _week = luckyStar().getLuckyStarData();
    const LuckyStarTaskEntry task = _week.currentTask();
    for (const char* side : kLuckyStarTipSides) fillTip(at(side), task);

    at<ProgressBar>("root.progress_node.progress").setPercentage(task.percent());
    Label& progress = at<Label>("root.progress_node.label_progress");
    progress.setText(getTaskProgressText(getLuckyStarMissionType(task.type), task.progress, task.target));
    shrinkLabel(&progress, kProgressWidth, 1);
    // One of the two labels shows at a time: the amounts while the task is open, the collect text
    // once it is reached.
    progress.setVisible(!task.isReached());
    at("root.progress_node.label_collect").setVisible(task.isReached());
    at("root.progress_node").setVisible(!_week.isDayDone());
}

void LuckyStarThemeIcon::fillTip(Node& side, const LuckyStarTaskEntry& task) {
    constexpr float kDescriptionWidth = 390;
    const auto description = getTaskDescriptionList(getLuckyStarMissionType(task.type), task.target, 1);
    // Protects front() below. The bubble then keeps its former texts and visibility.
    if (description.empty()) return;
    const auto label = [&side](std::string_view path) -> LanguageLabel& {
        return ctorUIComponent<LanguageLabel>(&nodeAt(side, path));
    };
    nodeAt(side, "tip_1").setVisible(task.isReached());
    nodeAt(side, "tip_2").setVisible(!task.isReached());
    label("tip_1.label_1").setStringConfig({"LUCKY_STAR.theme_tip1", {_week.currentTaskNumber()}});
    label("tip_2.label_1").setStringConfig({"LUCKY_STAR.task", {_week.currentTaskNumber()}});
    label("tip_2.label_2").setOriginMaxWidth(kDescriptionWidth).setStringConfig(description.front());
}

void LuckyStarThemeIcon::showTip(bool evenWhenDayIsDone) {
    // addProgress() passes true, so a reached task is announced even if the day is done by then.
    // The tip on entering a slot is dropped in that case.
    if (!evenWhenDayIsDone && _week.isDayDone()) return;
    // An open tip is redrawn and its animation starts afresh within the same turn, and _endTurn
    // stays as it is.
    if (_isTipOpen) return openTip();
    // A waiting tip is not queued twice. It loses nothing by that, since openTip() fetches the
    // current record when its turn comes.
    if (sidebar().tips().isWaiting(id())) return;
    const auto open = [this](Once<> done) {
        _endTurn = SharedCallback(std::move(done));
        openTip();
    };
    // It comes at each visit: upright, a list that opened for it would cover a reel each time.
    sidebar().showThemeTipList(
        {.key = id(), .pop_func = open, .check_func = [this] { return isInView(); }, .node = this, .scrolls = false});
}

/// The list is open, and not scrolled away from it.
bool LuckyStarThemeIcon::isInView() const {
    const Node& button = at("root.btn_open.btn_icon");
    return shown() && hits(button, button.worldPoint(button.size().center()));
}

void LuckyStarThemeIcon::openTip() {
    updateNode();
    _isTipOpen = true;
    refreshTip();
    const auto widen = [](float seconds, float width) { return action::scaleTo(seconds, Vec2{width, 1}); };
    for (const char* path : kLuckyStarTipSides) {
        Node& side = at(path);
        side.stopActions();
        side.setScale({0, 1});
        // Unfolding overshoots to 1.1, dips to 0.95 and settles at 1. With the waits and the
        // folding, the tip takes 4.1 seconds from start to closeTip().
        side.run(action::sequence(action::wait(0.5f), widen(0.2f, 1.1f), widen(0.1f, 0.95f), widen(0.1f, 1),
                                  action::wait(3), widen(0.2f, 0), action::call([this] { closeTip(); })));
    }
}

void LuckyStarThemeIcon::closeTip() {
    _isTipOpen = false;
    refreshTip();
    // Both bubbles end with closeTip(), and emptying _endTurn lets only the first call give the
    // turn back. It is emptied before the callback runs, so a new turn begun inside the callback
    // is not overwritten.
    std::exchange(_endTurn, {})();
}

/// The bubble opens away from the screen's edge.
void LuckyStarThemeIcon::refreshTip() {
    at("root.right_node").setVisible(_isTipOpen && _isLeft);
    at("root.left_node").setVisible(_isTipOpen && !_isLeft);
}

void LuckyStarThemeIcon::addProgress(const LuckyStarRecord& week) {
    constexpr float kSeconds = 0.2f;
    // Not as last drawn: a keep-alive may have drawn the progress while the reels turned.
    const LuckyStarRecord& last = luckyStar().beforeSpin();
    const LuckyStarTaskEntry before = last.currentTask();
    const LuckyStarTaskEntry after = week.currentTask();
    // Progress can be compared only within one task. If the day, the task number or the target
    // differs, nothing is animated here. Within a task, going from 3 to 5 of 10 moves the bar,
    // while 5 to 5 leaves it alone.
    const bool isSameTask = week.today() == last.today() && week.currentTaskNumber() == last.currentTaskNumber() &&
                            after.target == before.target;
    if (!isSameTask || after.progress <= before.progress) return;
    at<ProgressBar>("root.progress_node.progress").progressTo(kSeconds, after.percent());
    // The redraw waits until the bar has arrived, as updateNode() sets the percentage at once and
    // would cut the movement short. For a reached task the redraw comes from openTip().
    lucky_star::after(*this, kSeconds, [this, isReached = after.isReached()] {
        if (isReached)
            showTip(true);
        else
            updateNode();
    });
}

}
