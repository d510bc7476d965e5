/*
 * Shows the player's level and experience and animates a gain on two tracks at once. update() puts
 * settled values on screen, while playCollectExpSpine() rolls the number as actions on the label
 * and fills the bar as actions on the progress node, so either track can be stopped alone. Free
 * functions work out ticks and fills beforehand, and the methods turn them into action sequences.
 * _expValue and _levelLimit hold the last settled state, which a roll replaces only in its last
 * step.
 */
#include "src/Systems/Razodod/Main/BCLevelBar.h"

#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/UIComponent/Scale9ProgressBar.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

namespace {

// kRollTicks is both the number of parts a gain is cut into and the ticks per second: a gain of
// 300 rolls in 30 steps of 10 and takes one second.
constexpr int kTopLevel = RazododState::getMaxLevel(), kRollTicks = 30;
constexpr float kLevelBarWidth = 772, kExpTextWidth = 400;

std::string barSpinePath(const std::string& name) {
    return razodod().getSpinePath(razodod().getBCAbtestColor() ? "blue_" + name : name);
}

}

// The step is at least 1, so a gain of 10 takes 10 ticks. Rounding down can pass the goal: a gain
// of 100 has a step of 3 and 34 values, the last being start + 102. No gain gives no values.
std::vector<double> expRollValues(double start, double change) {
    const double step = std::max(1.0, std::floor(change / kRollTicks));
    std::vector<double> values;
    for (double gained = 0; gained < change;) {
        gained += step;
        values.push_back(start + gained);
    }
    return values;
}

// Each level reached gets a fill, and the rest within the end level another. Below the top level,
// going from level 2 at 0.5 to level 4 at 0.25 totals 1.75, so the fills take about 0.14, 0.29 and
// 0.07 seconds, half a second together.
std::vector<BCBarFill> levelBarFills(RazododState::LevelPercent start, RazododState::LevelPercent end) {
    const bool stepsOntoTop = start.level == kTopLevel - 1 && end.level == kTopLevel;
    const double total = (stepsOntoTop ? 0 : end.level - start.level) + end.fraction - start.fraction;
    if (total <= 0) return {};

    std::vector<BCBarFill> fills;
    const auto fill = [&](double from, double to, int levelReached) {
        fills.push_back({static_cast<float>(0.5 / total * (to - from)), static_cast<float>(from * 100),
                         static_cast<float>(to * 100), levelReached});
    };
    double from = start.fraction;
    // The exchange lets the first fill begin at the start fraction and later ones at 0, and leaves
    // 0 for the partial fill below.
    for (int level = start.level + 1; level <= end.level; ++level) fill(std::exchange(from, 0), 1, level);
    if (end.level < kTopLevel) fill(from, end.fraction, 0);
    return fills;
}

BCLevelBar::BCLevelBar(Node& header, bool isPortrait)
    : _fire(nodeAt(header, "fire_node")),
      _progress(nodeAt(header, "progress_node")),
      _barTop(nodeAt(_progress, "bar_top")),
      _expLabel(nodeAt<Label>(_progress, "exp_node.exp_label")),
      _bar(ctorUIComponent<Scale9ProgressBar>(&nodeAt(_progress, "level_progress"))),
      _isPortrait(isPortrait) {
    _bar.setTopSpine(&_barTop);
    if (!razodod().getBCAbtestColor()) return;
    // The size is kept across the change of picture, so the blue bar fills the same room.
    const Size size = _bar.node().size();
    razodod().updateResByConfig(&_bar.node(), "main", "bc_img5_2");
    _bar.node().setSize(size);
}

void BCLevelBar::adapt(float extraWidth) {
    const float width = kLevelBarWidth + extraWidth;
    Node& frame = nodeAt(_progress, "progress_bg");
    frame.setSize({width + 8, frame.size().height});
    _bar.node().setSize({width, _bar.node().size().height});
    _bar.resetProgressWidth(width);
    nodeAt(_progress, "spine_pro").setScale({width / kLevelBarWidth, 1});
    bcView::shift(_fire, {-extraWidth / 2, 0});
}

// Both tracks are stopped first, or their remaining steps would overwrite the values set here. A
// stopped fill can no longer remove its glowing tip, so that is done here too.
void BCLevelBar::update() {
    const auto [level, exp] = razodod().getPlayerLevel();
    _expLabel.stopActions();
    _progress.stopActions();
    removeLevelProgressUpSpine();
    updateLevelNode(level);
    settleExp(exp);
    _bar.setPercentage(static_cast<float>(razodod().getLevelPercent(exp).fraction * 100));
}

void BCLevelBar::updateLevelNode(int level) { nodeAt<Label>(_fire, "level_label").setText(std::to_string(level)); }

void BCLevelBar::showExp(double exp, int level, double limit) {
    _expLabel.setText(level == kTopLevel ? int2String(exp) : int2String(exp) + "/" + int2String(limit));
    libUI::adaptForTwoElement(&nodeAt(_progress, "exp_node.bc_img12"), &_expLabel,
                              {.maxWidth = kExpTextWidth, .gap = 5});
}

void BCLevelBar::settleExp(double exp) {
    const int level = razodod().getLevelPercent(exp).level;
    _expValue = exp;
    _levelLimit = razodod().getCurrentLevelLimitExp(level);
    showExp(exp, level, _levelLimit);
}

Vec2 BCLevelBar::getExpPos() const { return getWorldPos(&_fire); }

void BCLevelBar::playExpSpine() { addSpineAnimation(&_fire, razodod().getSpinePath("exp_fly_end")); }

void BCLevelBar::playCollectExpSpine(double start, double change) {
    const auto from = razodod().getLevelPercent(start);
    const auto to = razodod().getLevelPercent(start + change);
    rollExp(start, change);
    fillBar(levelBarFills(from, to));
}

void BCLevelBar::rollExp(double start, double change) {
    const int endLevel = razodod().getLevelPercent(start + change).level;
    int level = razodod().getLevelPercent(start).level;
    double limit = _levelLimit;
    std::vector<Action> steps;
    for (const double value : expRollValues(start, change)) {
        if (value >= _levelLimit && level < endLevel) limit = razodod().getCurrentLevelLimitExp(++level);
        steps.push_back(action::wait(1.f / kRollTicks));
        steps.push_back(action::call([=, this] { showExp(value, level, limit); }));
    }
    // Settling on the exact sum corrects a last tick that went past it.
    steps.push_back(action::call([=, this] { settleExp(start + change); }));
    _expLabel.stopActions();
    _expLabel.run(action::sequence(std::move(steps)));
}

void BCLevelBar::fillBar(const std::vector<BCBarFill>& fills) {
    std::vector<Action> steps;
    for (const BCBarFill& fill : fills) {
        // The fill is captured by value, because the list is gone by the time the actions run.
        const auto grow = [this, fill](Node&, float t) { _bar.setPercentage(std::lerp(fill.from, fill.to, t)); };
        const auto levelUp = [this, fill] {
            playLevelBurst();
            updateLevelNode(fill.levelReached);
        };
        steps.push_back(action::tween(fill.seconds, grow));
        if (fill.levelReached) steps.push_back(action::call(levelUp));
    }
    steps.push_back(action::call([this] { removeLevelProgressUpSpine(); }));
    // The tip is added only if none is there, so one left by an interrupted fill is reused and
    // removed at the end of the new sequence.
    if (!fills.empty()) addLevelProgressUpSpine();
    _progress.stopActions();
    _progress.run(action::sequence(std::move(steps)));
}

void BCLevelBar::playLevelBurst() {
    addSpineAnimation(&nodeAt(_progress, "spine_pro"), barSpinePath("exp_full"),
                      {.animateName = _isPortrait ? "animation2" : "animation"});
}

void BCLevelBar::addLevelProgressUpSpine() {
    if (_barTop.children().empty()) addAnimationSimple(&_barTop, barSpinePath("progress_top"), {.isLoop = true});
}

void BCLevelBar::removeLevelProgressUpSpine() { _barTop.removeAllChildren(); }

}
