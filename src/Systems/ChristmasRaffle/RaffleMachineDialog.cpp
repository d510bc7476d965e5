/*
 * Shows the reel and drives it for the draw, which calls back through the RaffleScreen methods. A
 * tap leads to startDraw(), and each stopped reel leads, after a short rest, to showHeldDraws(),
 * which plays the next held draw or, once none is left, opens the prize. A skipped ten draw goes
 * from the reply straight to the prize. isIdle() guards this loop and most buttons, so _isShowing
 * must be cleared before the loop can go on. The labels and marks are read afresh from the
 * controller's record at each refresh().
 */
#include "src/Systems/ChristmasRaffle/RaffleMachineDialog.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Music.h"
#include "src/Hosts/ActivityCenter/ActivityServices.h"
#include "src/Systems/ChristmasRaffle/RaffleReel.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr Size kRaffleWindow{880, 200}, kUprightWindow{530, 200};
// Counted from the request to the moment the reel starts to brake.
constexpr double kLeastSpinSeconds = 0.4;
constexpr float kRestSeconds = 0.6f;
constexpr std::string_view kRaffleMusic = "raffle_bgm";

}

RaffleMachineDialog::RaffleMachineDialog()
    : ActivityBaseDialog("activities/christmas_raffle/ui/raffle_machine",
                         Value::map({{"activity_name", c60036Controller::kName}})) {
    showDelay = 0;
}

// The draw belongs to the controller and outlives this dialog, so it must not keep a pointer to
// it.
RaffleMachineDialog::~RaffleMachineDialog() { christmasRaffle().draw.clearRaffleManchineDialog(*this); }

void RaffleMachineDialog::loadControls() {
    if (!root()) return;
    ClipNode& window = *at("root.reel").addChild(std::make_unique<ClipNode>());
    const Size size = isPortrait ? kUprightWindow : kRaffleWindow;
    window.setSize(size);
    window.setAnchor({0.5f, 0.5f});
    _reel = window.addChild(std::make_unique<RaffleReel>());
    _reel->setName("raffle_reel");
    _reel->setPosition(size.center());
    // Comes after the reel is built, because the draw may call spinBoard() on any screen it knows.
    christmasRaffle().draw.setRaffleManchineDialog(*this);

    onTap("root.btn_draw1", [this] { startDraw(1); });
    onTap("root.btn_draw10", [this] { startDraw(RaffleDraw::kTenDraw); });
    // Needs no isIdle(): a running draw was given its setting at the start, so a change counts
    // from the next one.
    onTap("root.btn_skip", [this] {
        christmasRaffle().setSkipSpinSelect(!christmasRaffle().canSkipSpin());
        refresh();
    });
    onTap("root.btn_graph", [this] {
        if (isIdle()) christmasRaffle().sendChristmasLotteryPushGraphCollect();
    });
    for (const auto& [button, screen] : {std::pair{"root.btn_tokens", +RAFFLE_SCREEN::OFFER},
                                         {"root.btn_rules", RAFFLE_SCREEN::RULES},
                                         {"root.btn_jigsaw", RAFFLE_SCREEN::JIGSAW}})
        onTap(button, [this, screen] {
            if (isIdle()) christmasRaffle().showScreen(screen);
        });
    listen();
    refresh();
}

void RaffleMachineDialog::listen() {
    using namespace EVENTNAMES::CHRISTMAS_RAFFLE;
    EventCenter& events = EventCenter::getInstance();
    for (const std::string_view event : {COLLECT_TOKEN, RECV_LOTTERY_COLLECT, RECV_PUZZLE_COLLECT, RECV_GRAPH_COLLECT})
        events.registerObjectEvent(
            event, [this] { refresh(); }, this);
    // On an error the draw only clears its own flags; the reel would run on without this.
    events.registerObjectEvent(
        ERROR, [this] { _reel->halt(); }, this);
    const auto onDrawn = [this] {
        refresh();
        // With skip, the draw hands no result to the reel, so this is what leads to the prize. The
        // draw can still be busy here, which is why showPrize() does not ask isIdle().
        if (christmasRaffle().draw.isSkip()) showPrize();
    };
    events.registerObjectEvent(RECV_SPIN, onDrawn, this);
}

void RaffleMachineDialog::showCurrentFunc() {
    ActivityMusic::getInstance().startMusicBGM(*this, c60036Controller::kName, kRaffleMusic);
    _playsMusic = true;
}

void RaffleMachineDialog::onHide() {
    if (_playsMusic) ActivityMusic::getInstance().stopMusic(kRaffleMusic);
    EventCenter::getInstance().removeObject(this);
    // Detaching also ends the draw. A stop that is still waiting in the timer then finds no screen
    // and does nothing.
    christmasRaffle().draw.clearRaffleManchineDialog(*this);
    // Drops a pending brake along with its onStopped call. The reel is null if loadControls()
    // found no root.
    if (_reel) _reel->stopActions();
}

void RaffleMachineDialog::refresh() {
    const c60036Controller& raffle = christmasRaffle();
    const Value status = raffle.record();
    // The target is at least 1 because the bar divides by it. The label shows the true count and
    // the bar stops at full: 50 of 40 reads "50 / 40" at 100 percent.
    const int64_t done = status["push_graph"].asInt(),
                  target = std::max<int64_t>(status["push_graph_target"].asInt(), 1);
    at<Label>("root.tokens.label").setText(std::to_string(raffle.getTokenNum()));
    at<Label>("root.graph.label").setText(fmt::format("{} / {}", done, target));
    at<ProgressBar>("root.graph.bar").setPercentage(static_cast<float>(std::min(done, target) * 100 / target));
    at("root.btn_graph").setVisible(raffle.canCollectPushGraph());
    at("root.skip_mark").setVisible(raffle.canSkipSpin());
    at("root.jigsaw_mark").setVisible(raffle.isJigsawComplete("gold") || raffle.isJigsawComplete("silver"));
}

void RaffleMachineDialog::showTime(std::optional<int64_t> left) {
    const CountDown format{.dayHourKey = "COMMON.time_d_h"};
    at<Label>("root.timer.label").setText(format.text(static_cast<double>(left.value_or(0))));
    refresh();
}

// ---- From a tap to the prize ----

bool RaffleMachineDialog::isIdle() const {
    return !_isShowing && !christmasRaffle().draw.isBusy() && !christmasRaffle().isCollecting();
}

void RaffleMachineDialog::startDraw(int count) {
    c60036Controller& raffle = christmasRaffle();
    if (!isIdle()) return;
    // Held draws come before the token check, since showing them costs nothing. Otherwise, with 4
    // tokens, a single draw starts and a ten draw opens the offer.
    if (raffle.getDisconnectSpin())
        showHeldDraws();
    else if (raffle.getTokenNum() < count)
        raffle.showScreen(RAFFLE_SCREEN::OFFER);
    else
        raffle.draw.toSpin(count, raffle.canSkipSpin());
}

void RaffleMachineDialog::showHeldDraws() {
    c60036Controller& raffle = christmasRaffle();
    const Value held = raffle.getDisconnectSpin();
    // Also called after the rest between two draws, when the dialog may already be closing.
    if (!held || !isIdle() || isHiding()) return;
    if (raffle.getDisconnectSpinIdx() < held.size())
        raffle.draw.toSpin(1, false);
    else
        showPrize();
}

void RaffleMachineDialog::showPrize() {
    const c60036Controller& raffle = christmasRaffle();
    // Set before showScreen(), which runs the callback at once if the raffle can't play. Set
    // afterwards, it would stay true and block every later draw.
    _isShowing = true;
    raffle.showScreen(raffle.getDisconnectSpin().size() > 1 ? RAFFLE_SCREEN::PRIZES : RAFFLE_SCREEN::PRIZE,
                      Value::map({{"prize", raffle.getSpinReward()}, {"delay", 0}}),
                      {this, [this] { _isShowing = false; }});
}

// ---- The draw's screen ----

void RaffleMachineDialog::cleanStatus() { at("root.shine").setVisible(false); }
void RaffleMachineDialog::spinBoard(int) { _reel->spin(); }

void RaffleMachineDialog::stopControl(RaffleResult result, std::function<void()> stopNow) {
    setText("root.hint", {"CHRISTMAS_RAFFLE.draw_x_of_y", {result.idx, christmasRaffle().getDisconnectSpin().size()}});
    stopNow();
}

void RaffleMachineDialog::stopBoard(RaffleResult, std::function<void()> onStopped, double interval) {
    // A reply after 0.1 s leaves 0.3 s of free running; one after 0.4 s or more brakes at once.
    const auto rest = static_cast<float>(std::max(kLeastSpinSeconds - interval, 0.0));
    _reel->run(action::sequence(action::wait(rest), action::call([=, this] { _reel->stopOnResult(onStopped); })));
}

void RaffleMachineDialog::onAllReelStop() {
    playMusic("reel_stop");
    at("root.shine").setVisible(true);
    // The draw stops being busy as soon as this returns, so the flag keeps taps out during the
    // rest. It must fall before showHeldDraws(), which does nothing unless the dialog is idle.
    _isShowing = true;
    run(action::sequence(action::wait(kRestSeconds), action::call([this] {
                             _isShowing = false;
                             showHeldDraws();
                         })));
}

}
