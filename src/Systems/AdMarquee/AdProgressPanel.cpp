/*
 * Draws the progress bar, its count and its stages from the AdProgress it is given; it keeps no
 * progress of its own. updateProgressNode() sets the whole panel at once, if asked as it stood
 * before the last video, and grow() then animates that missing video. The layout must hold a
 * reward_N and a stage_N node for each stage, counted from 1.
 */
#include "src/Systems/AdMarquee/AdProgressPanel.h"

#include "engine/scene/Action.h"
#include "src/Systems/AdReward/AdPrize.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

void AdProgressPanel::updateProgressNode(const AdProgress& progress, bool withoutLastVideo) {
    // The flag counts as 1: with 5 videos the bar is drawn at 4, ready for grow(). A count of 0
    // stays 0.
    const int64_t count = std::max<int64_t>(0, progress.count - withoutLastVideo);
    fill(progress.percentAt(static_cast<double>(count)));
    showCount(count, progress.goal());
    for (size_t index = 0; index < progress.stages.size(); ++index) drawStage(progress, index);
}

void AdProgressPanel::fill(float percent) {
    constexpr float kFullHeight = 330, kHeadHidesAt = 310;
    const float height = kFullHeight * percent / 100;
    nodeAt<ProgressBar>(_node, "progress_mask.bar").setPercentage(percent);
    Node& head = nodeAt(_node, "progress_other.progress_head");
    head.setPosition({0, height});
    // Near the top the head would stick out of the bar. At 50 percent it stands at 165 and shows;
    // from about 94 percent it is hidden.
    head.setVisible(height < kHeadHidesAt);
}

void AdProgressPanel::showCount(int64_t count, int64_t goal) {
    nodeAt<Label>(_node, "label_progress").setText(fmt::format("{}/{}", count, goal));
}

void AdProgressPanel::drawStage(const AdProgress& progress, size_t index) {
    const AdProgress::Stage& stage = progress.stages[index];
    const bool isCollected = stage.state == AdProgress::State::Collected;
    // Maps the stage's share of the goal to the layout's heights: 0 percent gives -110, 50 gives
    // 47.5 and 100 gives 205. Reward and marker share it and keep their own x.
    const float y = 315 * progress.percentAt(static_cast<double>(stage.target)) / 100 - 110;

    Node& reward = nodeAt(_node, fmt::format("reward_{}", index + 1));
    reward.setPosition({reward.position().x, y});
    Node& prize = nodeAt(reward, "reward_node");
    // The last stage's prize is larger. The addresses can be compared because stage refers into
    // the same vector. On a wide panel 0.6 becomes 0.78.
    const float scale = &stage == &progress.stages.back() ? 0.6f : 0.54f;
    drawAdPrize(prize, stage.prize, _isWide ? 1.3f * scale : scale);
    prize.setColor(isCollected ? Color{135, 135, 135, 255} : Color{255, 255, 255, 255});
    nodeAt(reward, "ad_lmg02").setVisible(isCollected);

    Node& marker = nodeAt(_node, fmt::format("stage_{}", index + 1));
    marker.setPosition({marker.position().x, y});
    nodeAt(marker, "uncompleted_node").setVisible(!isCollected);
    nodeAt(marker, "completed_node").setVisible(isCollected);
    for (const char* label : {"uncompleted_node.label_num", "completed_node.label_num"})
        nodeAt<Label>(marker, label).setText(std::to_string(stage.target));
}

void AdProgressPanel::grow(const AdProgress& progress, Function<void()> done) {
    // Without a video there is nothing to animate, but done must still run, since the caller
    // continues from it.
    if (progress.count < 1) return done();
    // The progress is captured by value, as the tween outlives this call. For 5 videos it fills
    // from 4 to 5 in a second; the number changes at the end.
    const auto step = [this, progress](Node&, float part) {
        fill(progress.percentAt(static_cast<double>(progress.count - 1) + part));
    };
    _node.run(action::sequence(action::tween(1, step),
                               action::call([this, progress] { showCount(progress.count, progress.goal()); }),
                               action::call(std::move(done))));
}

void AdProgressPanel::showCollectRewardBoomSpine(size_t stage) {
    Node& holder = nodeAt(_node, fmt::format("stage_{}.spine_boom", stage + 1));
    holder.removeAllChildren();
    addSpineAnimation(&holder, "advertise_marquee/spines/boom/spine", {.animateName = "animation1"});
}

void AdProgressPanel::showTip(bool show) {
    Node& tip = nodeAt(_node, "spine_tip");
    // A quick second tap would otherwise leave growing and shrinking running against each other.
    tip.stopActions();
    if (show)
        tip.run(action::sequence(action::show(), action::scaleTo(0.2f, 1)));
    else
        tip.run(action::sequence(action::scaleTo(0.2f, 0), action::hide()));
}

}
