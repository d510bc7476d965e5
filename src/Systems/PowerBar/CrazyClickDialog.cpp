/*
 * Runs a timed tapping game from its rules to the payment, and then offers a deluxe round for
 * sale. _game keeps the numbers, while _arena, _track and _offer show them. Each stage starts the
 * next: rules, count-in, taps, time-up sign, result and collecting. A paid normal game then turns
 * deluxe and shows the offer, and a purchase leads back to the count-in with new terms. _played is
 * the game's clock and is empty until the count-in is over.
 */
#include "src/Systems/PowerBar/CrazyClickDialog.h"

#include "engine/base/Clock.h"
#include "engine/base/SharedCallback.h"
#include "src/Common/Music.h"
#include "src/Common/PlayerAttention.h"
#include "src/Common/Reports.h"
#include "src/Common/Widgets/TaskWait.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Include/Screen.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/Systems/PowerBar/PowerBarEffects.h"
#include "src/UI/Adapt.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr float kLastDecaySeconds = 1.5f;  // the last tick comes after the clock has stopped, and the bar sinks on

PowerBarState& powerBarState() { return challengeHub().powerBar(); }

// Coins and chips fall back on the game's default terms. The critical strikes come from the
// current status and not from the prize, so they are the same for whichever prize is passed in.
PowerBarGame::Terms powerBarTerms(const Value& prize) {
    const PowerBarGame::Terms usual;
    return {amount(prize["coins"], usual.max_coins), amount(prize["chips"], usual.max_chips),
            smallNumber(powerBarState().getPowerBarData()["critical_strike_count"])};
}

}

Crazy_Click_Dialog::Crazy_Click_Dialog() : CreatorNode("crazy_click/ui/main") { hasPortraitRes = true; }

void Crazy_Click_Dialog::loadControls() {
    const Value& status = powerBarState().getPowerBarData();
    // The highest collected index decides, not the number of entries: 1, 1, 0 gives stage 2, and
    // 1, 0, 1 gives stage 3.
    for (int index = 0; index < PowerBarGame::kDeluxeMilestones; ++index)
        if (status["collected_list"][index].asInt() == 1) _normal_reach_stage = index + 1;
    if (status["premium"].asBool()) _game.turnDeluxe();
    _game.resume(amount(status["progress"]), _normal_reach_stage);

    // The order matters: loadData resets the arena's totals, so the arena must exist by then, and
    // the track needs the reward list that loadData fills.
    _arena.emplace(*root());
    loadData();
    _track.emplace(at("root.progress_node"), _reward_list, _game);
    _offer.emplace(*this, [this] { buySuccessful(); });
    _arena->changeImgStatus(_game.isNormal());
    _arena->showClock(_game.secondsLeft());
    _arena->showRules([this] { gameReady(); });
    _game.onHit = [this](bool critical) {
        _arena->showAttack(critical);
        _arena->rollTotals(_game.coins(), _game.chips());
    };

    ctorUIComponent<CommonButton>(&at("root.collect_node.btn_collect"));
    onTap("root.collect_node.btn_collect", [this] { collect(); });
}

// Runs at the opening and again after a purchase, when the prize info holds the terms of the
// bought game.
void Crazy_Click_Dialog::loadData() {
    _reward_list = powerBarState().getPowerBarData()["progress_list"];
    _game.start(powerBarTerms(powerBarState().getPowerBarPrizeInfo()), app().random());
    _arena->resetTotals();
}

// ---- Opening and closing ----

void Crazy_Click_Dialog::place() {
    CreatorNode::place();
    node().setScale(needAdaptChrome() ? getChromeScale() : SHRINKSCALE_H());
    if (needAdaptChrome()) return;  // a band in the middle of the desktop's window
    for (const char* picture : {"root.bg_img_node.bg_normal", "root.bg_img_node.bg_deluxe"})
        adaptBackground(item(picture));
}

void Crazy_Click_Dialog::show(double delay) {
    showActions();
    // Only a dialog opened in landscape turns the screen, and onClosing turns it back under the
    // same condition. place() comes afterwards, so that it scales for the turned screen.
    if (!isPortrait) ScreenControl::getInstance().setScreenOrientation(true);
    place();
    run(crazyClick::after(static_cast<float>(delay), [this] {
        playTrack();
        setVisible(true);
        if (isPortrait) popWin_4(root(), {.duration = 0.36f});
        showMask(ScreenControl::getInstance().isPortrait, 0.2);
    }));
}

void Crazy_Click_Dialog::onClosing() {
    // Drops the timed steps still pending, so that none of them runs into the closing.
    stopActions();
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", "power_bar"}, {"totalCount", _game.totalClickCount()}}));
    if (!isPortrait) ScreenControl::getInstance().setScreenOrientation(false);
    recoverLastMusic(this);
    CreatorNode::onClosing();
}

void Crazy_Click_Dialog::playTrack() {
    const char* track = _game.isNormal() ? "crazy_click/sounds/bg_normal" : "crazy_click/sounds/bg_deluxe";
    playBgMusic({.node = this, .music = track, .delay = 0.5});
}

// ---- The game ----

void Crazy_Click_Dialog::gameReady() {
    // Stays set through the game and its result, until showBuyNode clears it for the offer.
    setMark("holdsQueue", true);
    // An empty _played keeps playOn from moving the clock during the count-in, yet the marks are
    // kept up to date.
    _played.reset();
    // Sets the holdsPopups mark at once instead of at the first update.
    playOn(0);
    setUpdate([this](double seconds) { playOn(seconds); });
    _arena->countIn([this] { gameStart(); });
}

void Crazy_Click_Dialog::gameStart() {
    _arena->startTaps([this] {
        if (_game.tap()) playMusic("click_btn");
    });
    // From here on playOn advances the game.
    _played = 0;
}

/// The clock stands still while something lies over the game, or its window is away.
void Crazy_Click_Dialog::playOn(double seconds) {
    // The time-up sign comes half a second after the taps have ended.
    constexpr double kTimeUp = PowerBarGame::kSeconds + 0.5;
    const double before = _played.value_or(0), now = before + seconds;
    const bool isInFront = frontDialog() == this;
    // A prize would take the taps that are meant for the game. One that is won in a dialog above can't wait for it.
    setMark("holdsPopups", isInFront && before < kTimeUp);
    if (!isInFront || app().inBackground() || !_played) return;

    _played = now;
    // True in just one step for each moment, however uneven the steps are: for a moment of 10, the
    // step from 9.98 to 10.02 passes it and the next one, from 10.02, doesn't. One long step can
    // pass both moments, and they are then handled in order.
    const auto isPassing = [=](double moment) { return before < moment && now >= moment; };
    _game.advance(seconds);
    _arena->showClock(_game.secondsLeft());
    _track->follow(_game);
    if (isPassing(PowerBarGame::kSeconds)) _arena->endTaps();
    if (isPassing(kTimeUp)) showTimeUpNode();
    if (now >= PowerBarGame::kSeconds + kLastDecaySeconds) setUpdate({});
}

void Crazy_Click_Dialog::showTimeUpNode() {
    crazyClick::playSound("time_up");
    at("root.time_up_node").setVisible(true);
    crazyClick::dim(at("root.time_up_node.mask"));
    Node& words = at("root.time_up_node.spine_time_up");
    // The deluxe game shows the same node again, so the children, visibility and scale left by the
    // first game are set back.
    words.removeAllChildren();
    words.setVisible(true);
    words.setScale(1);
    const auto goOn = [this, &words] { crazyClick::shrinkAway(words, [this] { showCollectNode(); }); };
    // The waits add up: the words appear after 0.1 s and begin to shrink after 1.9 s, and the
    // result follows once they are gone.
    words.run(action::sequence(crazyClick::after(0.1f, [&words] { crazyClick::playLanguagePair(words, "time_up"); }),
                               crazyClick::after(1.8f, goOn)));
}

// ---- The result ----

void Crazy_Click_Dialog::showCollectNode() {
    constexpr float kResultWidth = 350;
    crazyClick::playSound("get_prize");
    crazyClick::showTotal(at<Label>("root.collect_node.coin_node.label_coins"), _game.coins(), kResultWidth);
    crazyClick::showTotal(at<Label>("root.collect_node.coin_node.label_chips"), _game.chips(), kResultWidth);
    showResultPrizes();
    // collect() disables the button, so a second game has to enable it again.
    at<Button>("root.collect_node.btn_collect").setEnabled(true);
    crazyClick::popIn(at("root.collect_node"));
}

/// Those of the milestones that have not been paid before.
void Crazy_Click_Dialog::showResultPrizes() {
    // With 3 milestones reached and 1 paid before, 2 prizes are shown, from indices 1 and 2 of the
    // list.
    const int count = _game.reached() - _normal_reach_stage;
    const float distance = count == 2 ? 200 : 140;
    const float scale = count >= 3 ? 1.2f : 1.5f;
    Node& holder = at("root.collect_node.reward_node");
    holder.removeAllChildren();
    for (int place = 0; place < count; ++place) {
        Node* prize = holder.addChild(Node::create());
        const float width = updateCommonReward(prize, _reward_list[_normal_reach_stage + place], {.order = {"coin"}});
        prize->setScale(scale);
        // Spreads the prizes evenly around 0 and then moves each left by half its scaled width.
        // With 2 prizes the centres are -100 and 100; a width of 80 at scale 1.5 takes off 60,
        // which gives -160 and 40.
        prize->setPosition({(place - (count - 1) / 2.f) * distance - width * scale / 2, 0});
    }
    at("root.collect_node.coin_node").setPosition({0, count > 0 ? -77.f : 20.f});
    at("root.collect_node.minigame_img05").setVisible(count > 0);
    at("root.collect_node.minigame_prize_img_03").setVisible(count > 0);
}

void Crazy_Click_Dialog::collect() {
    Button& button = at<Button>("root.collect_node.btn_collect");
    button.setEnabled(false);
    // Raised before the result is put together, so that the server gets the new stage and a deluxe
    // game afterwards shows only prizes beyond it.
    _normal_reach_stage = _game.reached();
    const PowerBarResult result{_game.isNormal(),    _game.coins(),      _game.chips(),
                                _normal_reach_stage, _game.fillToSend(), &button};
    const auto wait =
        TaskWait::createTask(2, [this] { onCollected(); });  // the coins have landed, the server has answered
    const auto answered = [this, wait](bool paid) {
        // Stored before done(), because that call may be the one that completes the wait and runs
        // onCollected, which reads it.
        _isPaid = paid;
        wait->done();
    };
    const float flight = powerBarState().sendCollectPowerBarPrize(result, {this, answered});
    auto& skip = at<Button>("root.btn_skip");
    // A tap on skip and the end of the flight share this callback. The landing must count once
    // only, or it would stand in for the server's answer in the wait for two.
    const SharedCallback landed([this, wait, &skip] {
        skip.setVisible(false);
        at("root.blocker").setVisible(true);  // until the answer, or its time-out
        wait->done();
    });
    skip.setVisible(true);
    skip.setOnTap(landed);
    run(crazyClick::after(flight, landed));
}

void Crazy_Click_Dialog::onCollected() {
    at("root.blocker").setVisible(false);
    // The offer would sell a deluxe game that goes on from this one, not the one that he has bought already.
    if (!_isPaid || !_game.isNormal() || powerBarState().isBoughtGameNext()) return hide();
    // Reached only after a paid normal game with no bought one waiting; in all other cases the
    // dialog has closed.
    _arena->resetTotals();
    hideCollectNode();
}

// ---- The deluxe game ----

void Crazy_Click_Dialog::hideCollectNode() {
    crazyClick::undim(at("root.time_up_node.mask"));
    crazyClick::shrinkAway(at("root.collect_node"), [this] { changeMainToDeluxe(); });
}

void Crazy_Click_Dialog::changeMainToDeluxe() {
    using crazyClick::after;
    crazyClick::addSpine(at("root.spine_change_status"), "change");
    crazyClick::playSound("mini_switch");
    const auto changeArt = [this] {
        // Comes first, since playTrack chooses the music by the kind of game.
        _game.turnDeluxe();
        _arena->changeImgStatus(false);
        // Shows the full time, although the new game is started only by loadData after the
        // purchase.
        _arena->showClock(PowerBarGame::kSeconds);
        _track->fadeInDeluxeIcon();
        recoverLastMusic(this);
        playTrack();
    };
    const auto changeBar = [this] {
        _track->changeProgress(_game.fill());
        at("root.spine_change_status").setVisible(false);
    };
    const auto showLogo = [this] { _offer->showLogoNode([this] { showBuyNode(); }); };
    // The waits add up: the art changes after about 1.47 s, the bar after 2.3 s and the logo comes
    // after 4.3 s.
    run(action::sequence(after(44.f / 30, changeArt), after(25.f / 30, changeBar), after(2, showLogo)));
}

void Crazy_Click_Dialog::showBuyNode() {
    setMark("holdsQueue", false);
    // The bar is lifted out for the time of the offer; buySuccessful puts it back under
    // root.coin_node.
    _track->node().changeParent(at("root.temp_node"));
    // There may be no earlier prize, and the offer then gets nothing to compare with.
    const Value& before = powerBarState().getLastPowerBarPrizeInfo();
    _offer->showBuyNode(powerBarTerms(powerBarState().getPowerBarPrizeInfo()),
                        before ? std::optional(powerBarTerms(before)) : std::nullopt);
}

/// What else the purchase has won is seen first.
void Crazy_Click_Dialog::buySuccessful() {
    constexpr double kRest = 0.7;
    loadData();
    setUpdate([this, rested = 0.0](double seconds) mutable {
        // The rest has to be unbroken: a dialog in front or a tap under way sets it back to 0, so
        // 0.6 s of quiet before an interruption count for nothing.
        rested = frontDialog() == this && !playerAttention().isTapUnderWay() ? rested + seconds : 0;
        if (rested < kRest) return;
        setUpdate({});
        _track->node().changeParent(at("root.coin_node"));
        _arena->dimForCountIn();
        gameReady();
    });
}

}
