/*
 * Runs the game in which the player opens one of three boxes per pick. A tap sends the command,
 * the reply's event starts reveal(), and its timetable shows the prizes and ends in decide() and
 * offerNextPick(). Those either close the popup, free the boxes for another pick, or let the
 * booster reel spin first. Prizes and counts are read from badges().picks() when needed, while
 * _isBoosterPick holds the mode on screen and changes only at loading and in decide(). _isEnding
 * bars new picks once closing has begun.
 */
#include "src/Systems/Badge/BadgePickDialog.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Common/Music.h"
#include "src/Event/EventNames.h"
#include "src/Include/Screen.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgePrizeGrid.h"
#include "src/UI/Adapt.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

namespace {

using BoxClip = BadgePickBox::Clip;
constexpr size_t kPickCount = 3;
// Marks the timetable of reveal(), so that onClose() can stop just that action.
constexpr int kRevealTag = 55555;

const BadgePicks& pickStatus() { return badges().picks(); }
void playPickSound(const std::string& name) { playMusic("badge/sounds/" + name, ""); }

}

Badge_Pick_Dialog::Badge_Pick_Dialog() : CreatorNode("badge/ui/badge_pick") {}

void Badge_Pick_Dialog::loadControls() {
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME, [this] { onPickReply(); }, this);
    for (size_t i = 0; i < kPickCount; ++i) {
        const std::string box = "root.pick_node.box" + std::to_string(i + 1);
        _boxes.emplace_back(at(box));
        onTap(box + ".btn_pick", [this, i] { pick(i); });
    }
    onTap("root.top_node.btn_close", [this] { onClose(); });
    onTap("root.top_node.btn_info", [] { badges().showBadgePickInfoDialog(); });
    onTap("root.btn_prize", [this] { togglePrizeBubble(); });

    _booster.emplace(at("root"), pickStatus().getPickProgressLen(), [this] { onReelStop(); });
    _booster->showProgress(pickStatus().getPickProgress(), pickStatus().getPickProgressLen());
    refreshTotals();
    // The mode has to be set before the buttons and the booster are handled. In a booster round
    // the boxes stay locked until the reel has stopped and the multipliers are handed out.
    _isBoosterPick = pickStatus().isBoosterPick();
    at("root.normal_bg").setVisible(!_isBoosterPick);
    at("root.booster_bg").setVisible(_isBoosterPick);
    enableButtons(!_isBoosterPick);
    if (_isBoosterPick) startBooster();
}

// ---- Opening and closing ----

void Badge_Pick_Dialog::place() {
    CreatorNode::place();
    node().setScale(SHRINKSCALE_H());
    for (const char* hall : {"root.normal_bg.hall", "root.booster_bg.hall"}) adaptBackground(&at(hall));
}

void Badge_Pick_Dialog::show(double delay) {
    playBgMusic({.node = this, .music = tune()});
    // A popup opened without picks left goes straight on to the collected prize.
    const auto endWithoutPicks = [this] {
        if (pickStatus().getPickLeft() == 0) onClose();
    };
    if (!isPortrait) {
        CreatorNode::show(delay);
        run(action::sequence(action::wait(static_cast<float>(delay) + 0.36f), action::call(endWithoutPicks)));
        return;
    }
    // On a portrait screen the orientation is switched first and the layout placed again after it,
    // since its scale depends on the screen. onClosing() switches back.
    ScreenControl::getInstance().setScreenOrientation(false);
    place();
    showActions();
    setVisible(true);
    endWithoutPicks();
}

void Badge_Pick_Dialog::onClose() {
    // The close button, the last pick and an opening without picks can all lead here; only the
    // first call goes on.
    if (std::exchange(_isEnding, true)) return;
    // Stops a reveal that is under way, so its later steps cannot free the boxes or start the next
    // round behind the win popup.
    stopAction(kRevealTag);
    enableButtons(false);
    // Hiding waits until the win popup has closed, or happens at once when there is no prize.
    badges().showBadgePickWinDialog({this, [this] { hide(); }});
}

void Badge_Pick_Dialog::onClosing() {
    // Set here too, for a closing that did not pass through onClose(): a late reply then starts no
    // reveal.
    _isEnding = true;
    recoverLastMusic(this);
    if (isPortrait)
        ScreenControl::getInstance().resumeScreenOrientation();
    else
        CreatorNode::onClosing();
}

void Badge_Pick_Dialog::leaveScene() { isPortrait ? removeFromParent() : CreatorNode::leaveScene(); }

// ---- One pick ----

void Badge_Pick_Dialog::pick(size_t box) {
    playPickSound("pick");
    // Remembered before sending, because the reply does not tell reveal() which box was tapped.
    _pickIndex = box;
    _awaitsReply = true;
    enableButtons(false);
    // After a lost connection the pick is sent again, so only a refusal ends the wait.
    badges().sendPickBadgeBonusGame({this, [this](const Answer& answer) {
                                         if (answer.outcome != Answer::Outcome::Refused) return;
                                         _awaitsReply = false;
                                         enableButtons(true);
                                     }});
}

void Badge_Pick_Dialog::onPickReply() {
    // Only a reply to a pick made here starts the reveal, and only once, as the flag is cleared in
    // the same step. The totals are renewed in any case.
    if (std::exchange(_awaitsReply, false) && !_isEnding) reveal();
    refreshTotals();
}

void Badge_Pick_Dialog::reveal() {
    playPickSound("pick_open_box");
    _boxes[_pickIndex].play(BoxClip::Opening);
    playOthers(BoxClip::PassedOver);
    for (size_t i = 0; i < _boxes.size(); ++i) _boxes[i].setGreyed(i != _pickIndex);
    BadgePickMotion::playEffect(at("root.bottom_node.spine_change"));
    const int progress = pickStatus().getPickProgress();
    const int target = pickStatus().getPickProgressLen();
    if (!_isBoosterPick) _booster->fillProgress(progress, target);

    std::vector<Action> timetable;
    // Each wait counts from the step before it, not from the start, so a changed time shifts
    // everything that follows.
    const auto after = [&timetable](float seconds, Function<void()> step) {
        timetable.push_back(action::wait(seconds));
        timetable.push_back(action::call(std::move(step)));
    };
    constexpr float kPrizeShows = 22 / 30.f + 0.5f;
    after(10 / 30.f, [this] { _boxes[_pickIndex].showPrize(pickStatus().getPickInfo(false, 1)); });
    if (_isBoosterPick) after(kPrizeShows, [this] { multiplyChosenPrize(); });
    // A normal prize flies about 1.23 s after it appears. A booster prize is multiplied at that
    // moment and flies about 1.43 s later, which makes some 3 s from the start of the timetable.
    after(_isBoosterPick ? 26 / 60.f + 1 : kPrizeShows, [this] { flyChosenPrize(); });
    after(0.5f, [this] { playOthers(BoxClip::OpeningUnlit); });
    after(14 / 30.f, [this] { showOtherPrizes(); });
    after(18 / 30.f, [this] { playOthers(BoxClip::Open); });
    after(1, [this] { decide(); });
    after(5 / 30.f, [this] {
        for (BadgePickBox& box : _boxes) {
            box.clearPrize();
            box.setGreyed(false);
        }
    });
    after(6 / 30.f, [this] {
        for (BadgePickBox& box : _boxes) box.play(BoxClip::Waiting);
    });
    // When the bar has just been filled, the next round waits another 14/30 s; otherwise it is
    // offered at once. Both numbers were read when the reveal began.
    after(progress == target ? 14 / 30.f : 0, [this] { offerNextPick(); });
    run(action::sequence(std::move(timetable)), kRevealTag);
}

void Badge_Pick_Dialog::playOthers(BoxClip clip) {
    for (size_t i = 0; i < _boxes.size(); ++i)
        if (i != _pickIndex) _boxes[i].play(clip);
}

void Badge_Pick_Dialog::multiplyChosenPrize() {
    // reveal() showed this prize with false, even in a booster round; asking again with true gives
    // the multiplied one.
    _boxes[_pickIndex].multiplyPrize(pickStatus().getPickInfo(true, 1));
    for (size_t i = 0; i < _boxes.size(); ++i)
        if (i != _pickIndex) _boxes[i].fadeMultiplier();
}

void Badge_Pick_Dialog::flyChosenPrize() {
    playPickSound("pick_fly_prize");
    _boxes[_pickIndex].play(BoxClip::Open);
    _boxes[_pickIndex].flyPrizeTo(at("root.btn_prize"),
                                  [this] { BadgePickMotion::playEffect(at("root.bottom_node.spine_get")); });
}

void Badge_Pick_Dialog::showOtherPrizes() {
    // Slot 1 belongs to the chosen box, and the others take 2 and 3 from left to right. If the
    // middle box was chosen, the first box shows slot 2 and the third shows slot 3.
    int slot = 2;
    for (size_t i = 0; i < _boxes.size(); ++i)
        if (i != _pickIndex) _boxes[i].showPrize(pickStatus().getPickInfo(_isBoosterPick, slot++));
}

void Badge_Pick_Dialog::decide() {
    if (pickStatus().getPickLeft() == 0) {
        // enableButtons() leaves the close button alone, so it is disabled here, where the popup
        // ends by itself.
        at<Button>("root.top_node.btn_close").setEnabled(false);
        return onClose();
    }
    for (BadgePickBox& box : _boxes) box.play(BoxClip::Closing);
    // The exchange stores the new mode and returns the old one. The background and music change
    // only when the two differ, so two booster rounds in a row keep theirs.
    const bool wasBooster = std::exchange(_isBoosterPick, pickStatus().isBoosterPick());
    if (wasBooster != _isBoosterPick) refreshBg();
    if (_isBoosterPick) BadgePickMotion::playEffect(at("root.booster_node.spine_progress"));
}

void Badge_Pick_Dialog::offerNextPick() {
    if (_isBoosterPick) return startBooster();
    enableButtons(true);
    // The hint about the prize button pops up once per popup, at the first normal pick offered
    // after a reveal.
    if (!std::exchange(_hadShowPrizeInfo, true)) BadgePickMotion::popBubble(at("root.bottom_node.sign_node"));
}

// ---- The booster ----

void Badge_Pick_Dialog::startBooster() { _booster->spinReel(pickStatus().getPickMulti()); }

void Badge_Pick_Dialog::onReelStop() {
    playPickSound("pick_reel_stop");
    const auto landed = [this] {
        for (BadgePickBox& box : _boxes) box.showMultiplier(pickStatus().getPickMulti());
    };
    // The boxes open for tapping only after all multipliers are handed out.
    _booster->handOut(_boxes, landed, [this] {
        at("root.booster_title")
            .run(action::sequence(action::show(), action::scaleTo(0.2f, 1.3f), action::scaleTo(0.15f, 0.95f),
                                  action::scaleTo(0.15f, 1)));
        enableButtons(true);
    });
}

void Badge_Pick_Dialog::refreshBg() {
    playPickSound("pick_change_bg");
    // The mode is already the new one here, so this branch is the return from a booster round: the
    // bar gets its current progress before it comes back into view.
    if (!_isBoosterPick) {
        _booster->showProgress(pickStatus().getPickProgress(), pickStatus().getPickProgressLen());
        _booster->backToProgress();
    }
    BadgePickMotion::fadeUp(at(_isBoosterPick ? "root.booster_bg" : "root.normal_bg"), 0.5f);
    BadgePickMotion::fadeAway(at(_isBoosterPick ? "root.normal_bg" : "root.booster_bg"));
    at("root.booster_title").setVisible(false);
    playMusic(tune(), "");
}

const char* Badge_Pick_Dialog::tune() const {
    return _isBoosterPick ? "badge/sounds/theme_main_booster_bg" : "badge/sounds/theme_main_normal_bg";
}

// ---- Controls and totals ----

void Badge_Pick_Dialog::enableButtons(bool enabled) {
    // Once the popup is ending nothing is enabled again, even if a late refusal or the booster's
    // callback asks for it.
    enabled = enabled && !_isEnding;
    for (BadgePickBox& box : _boxes) box.setEnabled(enabled && pickStatus().getPickLeft() > 0);
    at<Button>("root.top_node.btn_info").setEnabled(enabled);
    auto& prize = at<Button>("root.btn_prize");
    prize.setEnabled(enabled && pickStatus().hasPickPrize());
    // The button keeps its bright look while disabled, since the prizes fly to it during a reveal.
    prize.setBright(true);
    if (!enabled) at("root.bottom_node.info_node").setVisible(false);
}

void Badge_Pick_Dialog::refreshTotals() {
    at<Label>("root.bottom_node.label_left").setText(std::to_string(pickStatus().getPickLeft()));
    Node& holder = at("root.bottom_node.info_node.other_prize");
    const int count = BadgePrizeGrid::fill(holder, pickStatus().getPickPrize());
    // The arrangement depends on the number of prizes and the holder's scale. Both backgrounds get
    // the same size below, as either may be shown when the bubble opens.
    BadgePrizeGrid::arrange(holder, BadgePrizeGrid::inBubble(count, holder.scale().x));
    for (const char* path : {"root.bottom_node.info_node.normal_bg", "root.bottom_node.info_node.booster_bg"})
        at(path).setSize(BadgePrizeGrid::bubbleSize(count));
}

void Badge_Pick_Dialog::togglePrizeBubble() {
    Node& bubble = at("root.bottom_node.info_node");
    // A second tap closes the bubble. Opening it hides the hint and picks the background of the
    // current mode.
    if (bubble.visible()) return bubble.setVisible(false);
    at("root.bottom_node.sign_node").setVisible(false);
    at("root.bottom_node.info_node.normal_bg").setVisible(!_isBoosterPick);
    at("root.bottom_node.info_node.booster_bg").setVisible(_isBoosterPick);
    BadgePickMotion::popBubble(bubble);
}

}
