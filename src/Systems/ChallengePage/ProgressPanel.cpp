/*
 * Redraws the plain game's progress whenever a "redraw" message comes, and animates what has
 * changed since the last progress it celebrated. That remembered progress is the only state kept
 * between redraws; the numbers are read afresh from the running game each time.
 */
#include "src/Systems/ChallengePage/ProgressPanel.h"

#include "engine/scene/Button.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/Systems/ChallengePage/ChallengePage.h"
#include "src/Systems/ChallengePage/DialogComponents.h"
#include "src/UI/CountDown.h"

#include <algorithm>

namespace ravo {

void ChallengeProgressPanel::loadControls() {
    setSwallowTouches(false);
    auto& entrance = addComponent<ComponentNodeEnterAnim>();
    entrance.appendEnterAnimNodeToList({&at("steps")}, 0.6f);
    entrance.appendEnterAnimNodeToList({&at("tokens"), &at("btn_step")}, 0.1f);
    onTap("btn_step", [this] { sendOneToOneMsg<ChallengePage>("play"); });
}

void ChallengeProgressPanel::onMessage(ViewMessage& message) {
    ComponentComNode::onMessage(message);
    if (message.getID() == "redraw") redraw(message.getParams()["playing"].asBool());
}

void ChallengeProgressPanel::redraw(bool playing) {
    const PlainChallenge* game = PlainChallenge::running();
    const ChallengeProgress progress = game ? game->progress() : ChallengeProgress{};
    // Round and level count from 0 in the progress and from 1 on screen: round 0, level 2 shows as
    // 1 and 3.
    setText("round", {"CHALLENGE_PAGE.round_level", {progress.round + 1, progress.level + 1}});
    at<Label>("tokens.label").setText(std::to_string(progress.token));
    at<Label>("steps.label").setText(std::to_string(progress.step) + " / " + std::to_string(progress.stepsPerLevel));
    // 100.f comes first so that the division is done in floats: 3 of 8 steps give 37.5.
    at<ProgressBar>("steps.bar").setPercentage(100.f * progress.step / progress.stepsPerLevel);
    at<Button>("btn_step").setEnabled(progress.token > 0 && !playing);
    at("hint").setVisible(progress.token == 0);
    showDoubleTokens();

    // Returning here leaves _celebrated untouched, so whatever changed during play is celebrated
    // by the first redraw after it.
    if (playing) return;  // a level's prize still covers the page
    // The first redraw has nothing to compare with and only stores the progress, so opening the
    // page celebrates nothing.
    if (_celebrated) celebrate(*_celebrated, progress);
    _celebrated = progress;
}

void ChallengeProgressPanel::showDoubleTokens() {
    // A function and not a number, because the countdown label is handed it too. A missing booster
    // or a negative time counts as 0, which hides the label.
    const auto left = [] {
        return std::max(0.0,
                        challengeHub().getBoosterDataByTag(challengeHub().getOpenBTag(), "double_token").value_or(0));
    };
    Node& label = at("double_time");
    label.setVisible(left() > 0);
    if (left() > 0)
        libUI::configLanguageCountDownLabel(&label, "CHALLENGE_PAGE.double_time", left,
                                            [&label] { label.setVisible(false); });
}

void ChallengeProgressPanel::celebrate(const ChallengeProgress& before, const ChallengeProgress& now) {
    if (now.token > before.token) at("tokens").run(anim::createAnimJump(1.f));
    // Level and round are checked before the step, since a new level also changes the step count;
    // only one of the two animations may run. A spent token gets no animation.
    const bool isNewLevel = now.level != before.level || now.round != before.round;
    if (isNewLevel) {
        run(action::sequence(anim::onNode(&at("steps"), anim::createAnimPop(1.f)),
                             anim::onNode(&at("round"), anim::createAnimBreakingDown(at("round").scale().x))));
    } else if (now.step != before.step) {
        at("steps").run(anim::createAnimPop(1.f));
    }
}

}
