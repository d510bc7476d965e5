/*
 * Runs the wheel's dialog from the tap on a spin button to the prize and the progress bar. A spin
 * goes out through adWheel() and comes back as an AD_SET event; showADSuccess() then keeps the
 * cell in _won and runs the light to it, showWin() opens the prize dialog, and onCellCollected()
 * takes _won back once the prize is collected. After a video the bar grows by one, which may lead
 * on to a stage's prize. The buttons stay hidden meanwhile, and updateRootNode() brings them back
 * at the end of each path.
 */
#include "src/Systems/AdMarquee/AdvertiseMarqueeDialog.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Systems/AdMarquee/AdMarqueeController.h"
#include "src/Systems/AdReward/AdPrize.h"
#include "src/Systems/AdReward/AdRewardController.h"
#include "src/UI/GuideOverlay.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// Idle light and spin run under this one tag, so requestSpin() can stop the light without touching
// the dialog's other actions.
constexpr int kLightAction = 1;
constexpr float kMaskFade = 10 / 30.f;
/// Clockwise round the spin button, from the upper left.
constexpr Vec2 kCellPlaces[WheelCells::kCount] = {{-270, 152}, {-90, 152}, {90, 152},   {270, 152},   {270, 0},
                                                  {270, -152}, {90, -152}, {-90, -152}, {-270, -152}, {-270, 0}};

void playWheelSound(std::string_view name) { playMusic(name, "advertise_marquee/sounds/"); }

Action wheelSound(const char* name) {
    return action::call([name] { playWheelSound(name); });
}

void recordWheelVideo(const char* message) {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::ad_marquee}, {"msg", message}}));
}

}

AdvertiseMarqueeDialog::AdvertiseMarqueeDialog(const Value& data)
    : CreatorNode("advertise_marquee/ui/advertise_marquee"), _needAddProgress(data.has("need_add_progress")) {}

// Cells count from 0 and their nodes from 1: cell 0 is wheel_node1.
Node& AdvertiseMarqueeDialog::cell(int index) const { return at(fmt::format("root.wheel.wheel_node{}", index + 1)); }

void AdvertiseMarqueeDialog::loadControls() {
    listenEvent();
    for (int index = 0; index < WheelCells::kCount; ++index) {
        cell(index).setPosition(kCellPlaces[index]);
        nodeAt(cell(index), "bg1").setVisible(index % 2 == 0);
        nodeAt(cell(index), "bg2").setVisible(index % 2 == 1);
    }
    onTap("root.spin_node.free_spin.btn_spin", [this] { requestSpin(true); });
    onTap("root.spin_node.ad_spin.btn_spin", [this] { requestSpin(false); });
    // With no spin left, the tap points to the countdown instead: it is lifted above the mask
    // until the next tap.
    onTap("root.spin_node.gray_spin.btn_spin", [this] {
        playWheelSound("click");
        liftAboveMask(at("root.time_node"), true);
    });
    onTap("root.progress_node.btn_ad", [this] { toggleProgressTip(); });
    // It closes with the day that it has drawn, also when the next day's record is here first.
    const auto leftTime = [day = adWheel().getLotteryMachineData()] { return adDayLeftTime(day); };
    libUI::configCountDownLabel(&at("root.time_node.label_time"), leftTime, [this] { hide(); });
    libUI::configCountDownLabel(
        &at("root.progress_node.time_node.label_time"), [] { return adRewards().getPushMapDataLeftTime(); },
        [this] { hide(); });

    _progress.emplace(at("root.progress_node"), isPortrait);
    // For a reminder the bar starts one video short, so that addProgress() has something to grow.
    _progress->updateProgressNode(adRewards().progress(), _needAddProgress);
    // Has to precede the idle light, which takes its cells from the _cells filled here.
    updateRootNode();
    setWheelRotateSlow(0);
}

void AdvertiseMarqueeDialog::listenEvent() {
    const auto on = [this](std::string_view event, EventCall call) {
        // Registered under this dialog, so that onClosing() can remove all the listeners with one
        // call.
        EventCenter::getInstance().registerObjectEvent(event, std::move(call), this);
    };
    on(EVENTNAMES::AD_SET::ADSUCCESSFUL, [this] { showADSuccess(); });
    on(EVENTNAMES::AD_SET::ON_FREE_RESULT, [this] { showADSuccess(); });
    on(EVENTNAMES::AD_SET::ADFAIL, [this] { showADFailBack(); });
    on(EVENTNAMES::AD_SET::TRA_AD_FAILED, [this] { updateRootNode(); });
    on(EVENTNAMES::AD_SET::ON_AD_PRIZE, [this] { onCellCollected(); });
    on(EVENTNAMES::AD_REWARD::ON_AD_PRIZE, [this] { _progress->updateProgressNode(adRewards().progress()); });
}

void AdvertiseMarqueeDialog::show(double delay) {
    CreatorNode::show(delay);
    libUI::nodePopupAction(&at("root.spin_node"), static_cast<float>(delay) + 0.86f);
    libUI::nodePopupAction(&at("root.spin_node.free_spin.spine_first"), static_cast<float>(delay) + 1.36f);
    steps(this)
        .wait(delay + 0.5)
        // The answer to a spin of the wheel before this one has come: its prize follows that spin, and the rest it.
        .onlyIf([this] { return !_won; })
        // A prize that was won when the wheel was closed in mid-spin.
        .until([](Once<> next) { adWheel().checkRewardShow(std::move(next), true); })
        .then([this] {
            // For a reminder the bar is shown above a mask that no tap closes; a second later
            // addProgress() grows it and closes the mask. Otherwise a stage that was reached
            // earlier is offered now.
            if (_needAddProgress)
                liftAboveMask(_progress->node(), false);
            else
                collectProgressReward();
        })
        .onlyIf([this] { return _needAddProgress; })
        .wait(1)
        .then([this] { addProgress(); });
}

void AdvertiseMarqueeDialog::onClosing() {
    // Done before the closing starts, so that a late reply does not set off a spin or a redraw in
    // a dialog on its way out.
    EventCenter::getInstance().removeObject(this);
    CreatorNode::onClosing();
}

// ---- Drawing ----

void AdvertiseMarqueeDialog::updateRootNode() {
    // Cells are re-read here and nowhere else in the dialog; the idle light and the next spin go
    // by this state until the next redraw.
    _cells = WheelCells(adWheel().getLotteryMachineData()["collected_list"]);
    light(std::nullopt);
    for (int index = 0; index < WheelCells::kCount; ++index) {
        drawAdPrize(nodeAt(cell(index), "icon"), adWheel().prizeOf(index));
        nodeAt(cell(index), "img_mask").setVisible(_cells.isCollected(index));
        nodeAt(cell(index), "img_right").setVisible(_cells.isCollected(index));
    }
    updateButtons();
}

void AdvertiseMarqueeDialog::updateButtons() {
    const int videos = adWheel().getLotteryMachineDataLeftNums();
    const bool isFree = adWheel().checkHadFree();
    // Free spins go first. With 1 free and 7 videos the free button shows, beside a label of 7/10;
    // with 0 free the video button shows, and with neither the gray one.
    const bool isVideo = videos > 0 && !isFree;
    Node& controls = at("root.spin_node");
    // Undoes what hideButtons() left behind: a fade that may still be running, zero opacity and a
    // hidden node.
    controls.stopActions();
    controls.setVisible(true);
    controls.setOpacity(255);
    controls.setScale(1);
    nodeAt(controls, "free_spin").setVisible(isFree);
    nodeAt(controls, "ad_spin").setVisible(isVideo);
    nodeAt(controls, "gray_spin").setVisible(!isFree && !isVideo);
    nodeAt<Button>(controls, "free_spin.btn_spin").setEnabled(isFree);
    nodeAt<Button>(controls, "ad_spin.btn_spin").setEnabled(isVideo);
    nodeAt(controls, "RVSprite").setVisible(isFree || isVideo);
    nodeAt(controls, "label_left").setVisible(isFree || isVideo);
    nodeAt<Label>(controls, "label_left").setText(fmt::format("{}/10", videos));
    // The offer is reported only if the video button is visible and a video can be shown. Each
    // redraw in that state reports it again.
    if (isVideo && adControl().canShowAds(ADType::REWARDVIDEO, ADSource::adMarquee))
        adControl().recordADBtnShow(Value::map({{"pid", PID::ad_marquee_ad_show}}));
}

// ---- The spin ----

void AdvertiseMarqueeDialog::requestSpin(bool isFree) {
    playWheelSound("click");
    // Remembered until the prize is collected, because only a video moves the progress bar.
    _isFree = isFree;
    hideButtons();
    stopAction(kLightAction);
    light(std::nullopt);
    if (!isFree) return adWheel().tryShowMarqueeAds();
    at("root.spin_node.free_spin.spine_first").setVisible(false);
    adWheel().sendAdLotteryMachineFreeResult();
}

// Both buttons are disabled at once, since the fade takes a quarter of a second in which a second
// tap could start another spin.
void AdvertiseMarqueeDialog::hideButtons() {
    at<Button>("root.spin_node.free_spin.btn_spin").setEnabled(false);
    at<Button>("root.spin_node.ad_spin.btn_spin").setEnabled(false);
    at("root.spin_node").stopActions();
    at("root.spin_node").run(action::sequence(action::fadeOut(0.25f), action::hide()));
}

// Reached in two ways: directly from the ad receiver, and through ADFAIL when the video ended
// without a won cell.
void AdvertiseMarqueeDialog::showADFailBack() {
    recordWheelVideo("show_ad_failback");
    updateRootNode();
}

// Closing the video does not settle the spin: the buttons stay hidden until an outcome redraws the
// wheel.
void AdvertiseMarqueeDialog::showADClose() {
    recordWheelVideo("show_ad_close");
    hideButtons();
}

void AdvertiseMarqueeDialog::light(std::optional<int> lit) {
    // An empty optional equals no index, so std::nullopt turns all the cells dark.
    for (int index = 0; index < WheelCells::kCount; ++index) nodeAt(cell(index), "bg3").setVisible(index == lit);
}

void AdvertiseMarqueeDialog::setWheelRotateSlow(size_t step) {
    // Asked for anew at each step, so cells collected since then drop out, and the light ends when
    // none is left. With 3 cells in play, step 4 lights the second of them.
    const std::vector<int> cells = _cells.inPlay();
    if (cells.empty()) return;
    light(cells[step % cells.size()]);
    run(action::sequence(action::wait(25 / 30.f), action::call([this, step] { setWheelRotateSlow(step + 1); })),
        kLightAction);
}

void AdvertiseMarqueeDialog::showADSuccess() {
    _won = adWheel().wonCell();
    // Without a valid cell in the record there is nothing to run to, so the buttons come back.
    if (!_won) return updateRootNode();
    hideButtons();
    const std::vector<WheelCells::Step> way = _cells.spinTo(*_won);
    const auto lightOn = [this](std::optional<int> lit) { return action::call([this, lit] { light(lit); }); };

    std::vector<Action> lights, sounds;
    // The won way's first cell blinks twice at 10/30 s each. With the pause of 8/30 s the run
    // starts at 28/30 s, while its sounds start at 25/30 s.
    for (int blink = 0; blink < 2; ++blink)
        lights.push_back(action::sequence(action::wait(2 / 30.f), wheelSound("wheel_move"), action::wait(3 / 30.f),
                                          lightOn(way.front().cell), action::wait(5 / 30.f), lightOn(std::nullopt)));
    lights.push_back(action::wait(8 / 30.f));
    sounds.push_back(action::wait(25 / 30.f));  // each is heard a tenth of a second before its light
    for (const WheelCells::Step& step : way) {
        lights.push_back(action::sequence(lightOn(step.cell), action::wait(step.seconds)));
        // Comparing addresses finds the last step itself, even if the light passes the same cell
        // several times.
        sounds.push_back(wheelSound(&step == &way.back() ? "wheel_move_end" : "wheel_move"));
        sounds.push_back(action::wait(step.seconds));
    }
    // Cell and prize are captured now, because the record may change while the light is still
    // running.
    lights.push_back(action::call([this, won = *_won, prize = adWheel().prizeOf(*_won)] { showWin(won, prize); }));
    run(action::spawn(action::sequence(std::move(lights)), action::sequence(std::move(sounds))), kLightAction);
}

void AdvertiseMarqueeDialog::showWin(int won, const Value& prize) {
    Node& glow = nodeAt(cell(won), "panel_light.spine_light");
    addSpineAnimation(&glow, "kit/spines/glow/spine", {.isRetain = true, .isLoop = true});
    for (const Own<Node>& item : nodeAt(cell(won), "icon").children()) {
        std::vector<Action> pulses;
        // Five pulses of a sixth of a second end at scale 1 after about 0.83 s, within the second
        // that passes before the prize dialog opens.
        for (const float scale : {1.1f, 0.95f, 1.1f, 0.95f, 1.f}) pulses.push_back(action::scaleTo(10 / 60.f, scale));
        item->stopActions();
        item->run(action::sequence(std::move(pulses)));
    }
    steps(this).wait(1).then([this, &glow, prize] {
        glow.removeAllChildren();
        // If the wheel is closing, the prize is not opened and stays due, so checkRewardShow() can
        // offer it later.
        if (!isHiding()) adWheel().showAdMarqueeRewardDialog(prize, {}, true);
    });
}

/// The record may no longer name the won cell: after a reconnect it tells what the server has booked meanwhile.
void AdvertiseMarqueeDialog::onCellCollected() {
    // Taken out of _won, so that a repeated event finds nothing and merely redraws. The same holds
    // for a prize left from an earlier wheel, which never set _won.
    const std::optional<int> won = std::exchange(_won, std::nullopt);
    const WheelCells now(adWheel().getLotteryMachineData()["collected_list"]);
    // The bar grows only for a video whose cell the record confirms as collected; in the other
    // cases a plain redraw shows the current state.
    if (_isFree || !won || !now.isCollected(*won)) return updateRootNode();
    changeIconToDark(*won);
}

// Darkens this one cell without a redraw, so the buttons stay hidden. The tick waits for the 8/30
// s fade, and at about 0.67 s the bar takes over.
void AdvertiseMarqueeDialog::changeIconToDark(int index) {
    Node& cover = nodeAt(cell(index), "img_mask");
    cover.setVisible(true);
    cover.setOpacity(0);
    cover.run(action::fadeIn(8 / 30.f));
    Node& tick = nodeAt(cell(index), "img_right");
    tick.setVisible(true);
    tick.setScale(0);
    tick.run(action::sequence(action::wait(8 / 30.f), action::scaleTo(0.2f, 1.1f), action::scaleTo(0.1f, 0.95f),
                              action::scaleTo(0.1f, 1), action::call([this] { addProgress(); })));
}

// ---- The progress bar ----

void AdvertiseMarqueeDialog::addProgress() {
    // When the bar has grown, the reminder is over and its mask can go. If a stage was reached,
    // collectProgressReward() does the redraw after its prize; otherwise it is done here.
    _progress->grow(adRewards().progress(), [this] {
        _needAddProgress = false;
        closeMask();
        if (!collectProgressReward()) updateRootNode();
    });
}

// Returns true if a stage's prize is on its way; the wheel is then redrawn when that dialog is
// done, and the caller must not do it earlier.
bool AdvertiseMarqueeDialog::collectProgressReward() {
    const std::optional<size_t> stage = adRewards().progress().firstReached();
    if (!stage) return false;
    _progress->showCollectRewardBoomSpine(*stage);
    steps(this)
        .wait(0.5)
        .onlyIf([this] { return !isHiding(); })
        .until([stage](Once<> next) {
            // The stage counts from 0 but the prize dialog from 1, so stage 2 is sent as 3. The
            // steps below wait until that dialog calls next.
            adWheel().showAdMarqueeRewardDialog(Value::map({{"reward_index", *stage + 1}, {"is_progress", true}}),
                                                std::move(next), true);
        })
        .then([this] {
            _progress->updateProgressNode(adRewards().progress());
            updateRootNode();
        });
    return true;
}

// ---- The mask ----

void AdvertiseMarqueeDialog::liftAboveMask(Node& panel, bool closesOnTap) {
    // One mask at a time: an older one is closed before the new one is made.
    closeMask();
    // The overlay belongs to mask_node; _mask merely refers to it, and closeMask() lets go of it.
    _mask = at("root.mask_node").addChild(std::make_unique<GuideOverlay>(170, kMaskFade));
    _mask->lift(&panel);
    if (closesOnTap) _mask->setOnTap([this] { closeMask(); });
}

void AdvertiseMarqueeDialog::closeMask() {
    if (!_mask) return;
    _progress->showTip(false);
    _mask->close(kMaskFade);
    // Cleared at once, while the overlay is still fading, so that a new mask can be lifted without
    // waiting.
    _mask = {};
}

void AdvertiseMarqueeDialog::toggleProgressTip() {
    // Until the reminder's bar has grown the tap is ignored, as it would close the mask too early.
    // After that a first tap opens the tip and a second one closes it.
    if (_needAddProgress) return;
    if (_mask) return closeMask();
    liftAboveMask(_progress->node(), true);
    _progress->showTip(true);
}

}
