/*
 * Draws the ladder and moves the token over it, taking the state from BCLadderGame. show() clears
 * the board and sets it at once, while upTheHill() queues one hop for each step and lights the
 * steps from a callback after each hop. Both rely on ladderPoint() and on the same raised label
 * position, so a change to one way of drawing has to be matched in the other. The nodes are held
 * by reference, so the layout must outlive the view.
 */
#include "src/Systems/Razodod/Games/BCLadderView.h"

#include "engine/scene/Action.h"
#include "src/Include/Screen.h"
#include "src/Systems/Razodod/Games/BCGameRules.h"
#include "src/Systems/Razodod/RazododResources.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr std::string_view kLadderPackage = "bc_top_bonus";
constexpr int kTopStep = BCLadderGame::kSteps;
constexpr Vec2 kLabelRise{0, 50};
constexpr float kStepFade = 0.1f;

// The steps lie on a straight line, each 85 to the right and 29 up: the start, step 0, is at
// (-537, -166) and step 12 at (483, 182).
Vec2 ladderPoint(int step) { return Vec2{-537, -166} + Vec2{85, 29} * static_cast<float>(step); }

void playLadderSound(std::string_view name) { RazododResources::playMiniGameMusic(name, kLadderPackage); }

// Three parts run side by side for 0.8 seconds: the drift to the right, a short rise followed by
// the drop, and the sound, which starts during the drop.
Action fallOffTheCliff() {
    return action::spawn(
        action::moveBy(0.8f, {272, 0}),
        action::sequence(action::moveBy(0.25f, {0, 50}).eased(ease::out(2)),
                         action::moveBy(0.55f, {0, -FRAME_HEIGHT()}).eased(ease::in(5))),
        action::sequence(action::wait(0.5f), action::call([] { playLadderSound("reach_the_top_die"); })));
}

}

// The rest position is read from step 1 and used for all the labels, so the layout must place them
// alike. part() reads _ladder, which therefore has to be declared before _labelRest.
BCLadderView::BCLadderView(Node& ladder)
    : _ladder(ladder), _token(nodeAt(ladder, "player")), _labelRest(part(1, "multiple_num").position()) {
    const Vec2 frame = nodeAt(_token, "head_board").position();
    libUI::updateCommonHeadSelf(libUI::createNode(_token, {frame + Vec2{0, 9}}), 70);
}

Node& BCLadderView::part(int step, std::string_view name) const {
    return nodeAt(_ladder, fmt::format("item{}.{}", step, name));
}

void BCLadderView::show(const BCLadderGame& game) {
    for (int step = 1; step <= kTopStep; ++step) clearStep(step, game.multiplierOf(step));
    // Must follow the loop above, as clearStep() would hide these marks again.
    for (const int step : game.landedSteps()) updateTimesSpine(step);
    _token.stopActions();
    _token.setVisible(!game.hasFallen());  // a tall window would still show it down there
    _token.setPosition(game.hasFallen() ? Vec2{ladderPoint(kTopStep + 1).x, -FRAME_HEIGHT()}
                                        : ladderPoint(game.position()));
}

void BCLadderView::clearStep(int step, double multiplier) {
    for (const char* name : {"number_bg", "light_number", "multiple_bg_spine"}) {
        part(step, name).stopActions();
        part(step, name).setVisible(false);
    }
    auto& label = nodeAt<Label>(_ladder, fmt::format("item{}.multiple_num", step));
    // A stopped animation leaves the label wherever it was, so scale and position are set back by
    // hand.
    label.stopActions();
    label.setScale(1);
    label.setPosition(_labelRest);
    label.setText(fmt::format("x{}", multiplier));
}

// From 0 to 3 the token makes three hops and step 3 stays lit. From 10 to 14 it hops to 11 and 12
// and then falls; no step equals the target, so neither stays lit. The callbacks hold this, so the
// view must live until the climb ends.
void BCLadderView::upTheHill(int from, int to, std::function<void()> done) {
    std::vector<Action> way;
    for (int step = from + 1; step <= std::min(to, kTopStep); ++step) {
        way.push_back(action::jumpTo(0.5f, ladderPoint(step), 50, 1));
        way.push_back(action::call([this, step, from, to] {
            playItemAction(step, step == from + 1, step == to);
            playLadderSound("reach_the_top_jump");
        }));
    }
    if (to > kTopStep) way.push_back(action::sequence(fallOffTheCliff(), action::hide()));
    way.push_back(action::call(std::move(done)));
    _token.stopActions();
    _token.setPosition(ladderPoint(from));
    _token.run(action::sequence(std::move(way)));
}

/// A step flashes as the token passes, and stays lit under its last hop.
void BCLadderView::playItemAction(int step, bool isFirst, bool isLast) {
    const float delay = step > 1 ? kStepFade : 0;
    if (step > 1) {
        part(step - 1, "number_bg").run(action::sequence(action::fadeOut(kStepFade), action::hide()));
        // Only the step that the climb leaves from can have a raised label; those passed on the
        // way were never raised.
        if (isFirst) part(step - 1, "multiple_num").run(action::moveTo(kStepFade, _labelRest));
    }
    for (const char* name : {"number_bg", "light_number"}) {
        Node& light = part(step, name);
        light.setVisible(true);
        light.setOpacity(0);
        // A passing flash lasts 0.3 seconds at most, so it is over before the next hop lands, half
        // a second later.
        if (isLast)
            light.run(action::fadeIn(kStepFade));
        else
            light.run(action::sequence(action::wait(delay), action::fadeIn(kStepFade), action::fadeOut(kStepFade),
                                       action::hide()));
    }
    if (!isLast) return;
    Node& label = part(step, "multiple_num");
    label.run(action::sequence(action::wait(delay), action::moveTo(kStepFade, _labelRest + kLabelRise),
                               action::call([&label] { breathingShake(&label); })));
}

void BCLadderView::updateTimesSpine(int step) {
    Node& number = part(step, "light_number");
    number.setVisible(true);
    // A fade may have left the opacity at 0.
    number.setOpacity(255);
    part(step, "multiple_num").setPosition(_labelRest + kLabelRise);

    Node& holder = part(step, "multiple_bg_spine");
    holder.setVisible(true);
    holder.removeAllChildren();
    addAnimationSimple(&holder, RazododResources::getMiniGameSpinePath(kLadderPackage, "reach_the_top_times_2"),
                       {.animateName = step == kTopStep ? "animation1" : "animation2", .isLoop = true});
}

}
