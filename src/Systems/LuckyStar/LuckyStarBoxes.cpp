/*
 * Draws the lucky star's boxes, one for each day, and the bubble that lists what a box holds. Both
 * work on nodes of a finished layout, which they find by name. The week's record is passed in at
 * each update, and between updates the animations get just the new boost count. Days and boxes
 * count from 1, and the box after today is the one that today's tasks boost.
 */
#include "src/Systems/LuckyStar/LuckyStarBoxes.h"

#include "src/Systems/LuckyStar/LuckyStarLook.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

namespace {

constexpr float kBoostBarSeconds = 0.2f;
constexpr int kIdlePose = 3, kGlowingPose = 4;

// Starting with 100.f keeps the division in floats: half of the tasks gives 50, where whole
// numbers would give 0.
float boostPercent(int count) { return 100.f * static_cast<float>(count) / LuckyStarRecord::kTasks; }

// The light takes the skeleton's position and scale so that the two line up, and z -1 puts it
// behind the box.
Node& addBoxLight(Node& box) {
    const Node& skeleton = nodeAt(box, "spine_box");
    Node* light = libUI::createNode(box, {.position = skeleton.position(), .z = -1, .scale = skeleton.scale().x});
    light->setName("light");
    lucky_star::addLoop(light, "main_box", "animation0");
    return *light;
}

}

// ---- A box ----

LuckyStarBox::LuckyStarBox(Node& box, int day, const std::function<void()>& onTap)
    : _box(box), _light(addBoxLight(box)), _day(day) {
    ctorUIComponent<CommonButton>(&nodeAt(box, "btn_info"));
    // Both buttons do the same, so a tap on the box works as well as one on its info sign.
    for (const char* button : {"btn_click", "btn_info"}) addTouchEvent(&nodeAt(box, button), onTap);
    ctorUIComponent<LanguageLabel>(&nodeAt(box, "label_day")).setStringConfig({"LUCKY_STAR.day", {day}});
}

// Sets everything from the record, whatever animation ran before. With today 3, box 4 gets the
// light, the background and the boost bar, and the other boxes lose theirs.
void LuckyStarBox::updateBoxNode(const LuckyStarRecord& week) {
    const int today = week.today();
    const bool isTomorrow = _day == today + 1;
    _light.setVisible(isTomorrow);
    nodeAt(_box, "today_bg").setVisible(isTomorrow);
    nodeAt(_box, "boost_node").setVisible(isTomorrow);
    rest();
    showBoostCount(week.boostCount(_day));
    nodeAt<ProgressBar>(_box, "boost_node.img_bar").setPercentage(boostPercent(week.boostCount(_day)));
    // Without an answer from the record, neither mark is touched. With today 3, an uncollected box
    // 2 counts as missed, but box 3 gets no mark, since its day isn't over. Boxes still to come
    // show neither.
    if (const std::optional<bool> isCollected = week.isCollected(_day)) {
        nodeAt(_box, "img_right").setVisible(*isCollected && _day <= today);
        nodeAt(_box, "img_missed").setVisible(!*isCollected && _day < today);
    }
    // Only boxes still to come can be tapped: with today 3, from box 4 on.
    for (const char* button : {"btn_click", "btn_info"}) nodeAt(_box, button).setVisible(_day > today);
}

void LuckyStarBox::glow() {
    // Loops until rest() or an update puts the idle pose back.
    nodeAt<Skeleton>(_box, "spine_box").play(lucky_star::boxAnimation(_day, kGlowingPose), true);
}

void LuckyStarBox::rest() { nodeAt<Skeleton>(_box, "spine_box").play(lucky_star::boxAnimation(_day, kIdlePose)); }

// Marks the box as collected without a record, and ends the glow.
void LuckyStarBox::showSigned() {
    rest();
    nodeAt(_box, "img_right").setVisible(true);
    nodeAt(_box, "img_missed").setVisible(false);
}

void LuckyStarBox::boosterNodeAddProgress(int boostCount) {
    nodeAt<ProgressBar>(_box, "boost_node.img_bar").progressTo(kBoostBarSeconds, boostPercent(boostCount));
    // The number changes only when the bar has arrived. The delayed call uses this object, which
    // must therefore live that long.
    lucky_star::after(_box, kBoostBarSeconds, [this, boostCount] { showBoostCount(boostCount); });
}

void LuckyStarBox::showBoostCount(int count) {
    ctorUIComponent<LanguageLabel>(&nodeAt(_box, "boost_node.label_boost"))
        .setStringConfig({"LUCKY_STAR.boost_progress", {count, LuckyStarRecord::kTasks}});
}

// ---- The bubble ----

LuckyStarBubble::LuckyStarBubble(Node& bubble, bool isPortrait, bool isInHall)
    : _bubble(bubble), _isPortrait(isPortrait), _isInHall(isInHall) {
    bubble.setVisible(false);
    // The task texts are the same for each box, so they are set once. Row 0 has no task and is
    // left out.
    for (int row = 1; row <= LuckyStarRecord::kTasks; ++row)
        ctorUIComponent<LanguageLabel>(&nodeAt(bubble, fmt::format("task_node.label_{}", row)))
            .setStringConfig({"LUCKY_STAR.task", {row}});
    libUI::configLanguageCountDownLabel(&nodeAt(bubble, "label_ava"), "LUCKY_STAR.available",
                                        [] { return luckyStar().getLuckyStarTodayLeftTime(); });
}

Node& LuckyStarBubble::rowMark(int row, std::string_view mark) const {
    return nodeAt(_bubble, fmt::format("progress_node.progress{}.{}", row, mark));
}

// Fills the one bubble for whichever box was tapped, so each part that differs between boxes has
// to be set again here.
void LuckyStarBubble::updateTomorrowGiftsNode(const LuckyStarRecord& week, int box, float x) {
    constexpr float kRewardScale = 0.7f, kUpperRowY = 165, kLowerRowY = -100;
    constexpr int kFirstOfLowerRow = 4;
    // In portrait the boxes stand in two rows: for boxes 1 to 3 the bubble goes to 165, from box 4
    // on to -100. In landscape its height stays.
    const float uprightY = box >= kFirstOfLowerRow ? kLowerRowY : kUpperRowY;
    _bubble.setPosition({x, _isPortrait ? uprightY : _bubble.position().y});
    ctorUIComponent<LanguageLabel>(&nodeAt(_bubble, "label_title"))
        .setStringConfig({"LUCKY_STAR.bubble2_title", {box}});

    const int boosts = week.boostCount(box);
    for (int row = 0; row <= LuckyStarRecord::kTasks; ++row) {
        // Row 0 is the prize for signing in alone. The other rows are boosts earned by the tasks
        // of the day before, hence box - 1: box 4 is boosted by the tasks of day 3.
        const Value reward = row == 0 ? week.freeSignPrize(box) : week.task(box - 1, row).boostReward;
        Node& holder = nodeAt(_bubble, fmt::format("task_node.reward{}", row));
        const float middle = nodeAt(_bubble, fmt::format("task_node.label_{}", row)).position().x;
        lucky_star::showReward(holder, reward, kRewardScale, {middle, holder.position().y});
        // With 2 boosts, rows 0 to 2 are ticked and the later ones locked. Row 0 is open even
        // without a boost.
        rowMark(row, "img_right").setVisible(row <= boosts);
        rowMark(row, "img_lock").setVisible(row > boosts);
        // tomorrowGiftAddProgress() fades a lock out, and without this it would stay invisible for
        // the next box.
        rowMark(row, "img_lock").setOpacity(255);
    }
    nodeAt<ProgressBar>(_bubble, "progress_node.img_bar").setPercentage(boostPercent(boosts));
    nodeAt(_bubble, "label_ava").setVisible(box == week.today() + 1);
    shiftContents(box);
}

/// Keeps the contents on the screen while the tail stays at the box.
void LuckyStarBubble::shiftContents(int box) {
    // The table is read at box - 1, so box has to be from 1 to 7. Box 3 gives -30, box 4 gives
    // 105. In the hall the last day's shift replaces the table's.
    constexpr float kUprightShifts[] = {0, 0, -30, 105, 0, 0, -105}, kHallShift = -110;
    float shift = _isPortrait ? kUprightShifts[box - 1] : 0;
    if (_isInHall && box == LuckyStarRecord::kDays) shift = kHallShift;
    // Sets x outright instead of adding to it, so repeated calls don't drift.
    for (const auto& child : _bubble.children()) child->setPosition({shift, child->position().y});
    Node& tail = nodeAt(_bubble, "bg_node.img_bg1");
    // The tail sits inside the background, which has just moved, so the opposite shift cancels
    // that: for box 4 in portrait, 105 and -105.
    tail.setPosition({-shift, tail.position().y});
}

// A tap on the open box folds the bubble, and a tap on another pops it up there. Taps on 3, 3 and
// 5 open, fold and open; 0 stands for no open box.
void LuckyStarBubble::showTomorrowGiftNode(int box) {
    const bool opens = lastClickBtnIndex != box;
    lastClickBtnIndex = opens ? box : 0;
    lucky_star::playSound(opens ? "popup_01" : "popup_02");
    if (opens)
        lucky_star::popBubble(_bubble);
    else
        lucky_star::foldBubble(_bubble);
}

// Takes as long as the box's own bar, so the two move alike when started together. Then only the
// row just reached swaps its lock for a tick, so this has to be called for each new boost.
void LuckyStarBubble::tomorrowGiftAddProgress(int boostCount) {
    auto& bar = nodeAt<ProgressBar>(_bubble, "progress_node.img_bar");
    bar.progressTo(kBoostBarSeconds, boostPercent(boostCount));
    lucky_star::after(bar, kBoostBarSeconds, [this, boostCount] {
        lucky_star::fadeMaskIn(rowMark(boostCount, "img_right"), 255);
        rowMark(boostCount, "img_lock").run(action::fadeOut(lucky_star::kFade));
    });
}

}
