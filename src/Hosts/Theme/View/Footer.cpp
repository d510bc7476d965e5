/*
 * Drives the bar below the reels: spin button, bets, turbo and win meter. Hooks about the state of
 * play write into `_now` and call show(), which works out the buttons afresh; spinLook() holds the
 * rules for the spin button. Presses go the other way, to the spin button and the bets of the
 * ThemeControl. Because `_now` outlives the layout, build() can throw all nodes away when the
 * window turns and fill the new ones from it. Auto spin is chosen in an AutoSpinChooser and
 * reaches the control through chooseAuto().
 */
#include "src/Hosts/Theme/View/Footer.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/AutoSpinChooser.h"
#include "src/Hosts/Theme/View/WinMeter.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"
#include "src/UI/Adapt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr Size kLandscape{1280, 100}, kUpright{720, HeaderFooterControl::getThemeFooterVHeight()};
constexpr float kBetWidth = 158, kSpinWidth = 190;
constexpr float kMiddle = 56, kAboveHint = 62;  // the height of the spin button's word
// Tag of the filling action, so that hideSpinChargeSpine() can stop just that one.
constexpr int kCharge = 0xC4A6;
constexpr Color kMaxBet{255, 214, 84, 255};

}

Footer::Footer(ThemeControl& ctl) : _ctl(&ctl) {
    setName("footer");
    // The order counts: the meter needs the nodes of the layout, and place() sizes them.
    build();
    meter().showText({"SLOT.good_luck"});
    place();
    onWindowChanged(*this, [this] { place(); });
    // Wherever he taps while a win counts: he wants to go on. The touch itself goes its way.
    addTouchListener(*this, {.began = [this](const Touch&) { return meter().hurry(), false; }});
}

void Footer::build() {
    // Noted so that place() can tell when the layout no longer fits the way the window is held.
    _upright = app().view().portrait();
    // Everything goes, an open chooser included; handlers and captions are therefore set again
    // below.
    removeAllChildren();
    if (Node* layout = libUI::createCreatorNode(*this, _upright ? "slot/ui/footer_v" : "slot/ui/footer"))
        layout->setNoStep(true);

    const auto caption = [this](std::string_view path, const char* key, float width) {
        ctorUIComponent<LanguageLabel>(item(path)).setOriginMaxWidth(width).setStringConfig({key});
    };
    caption("root.bet.label_title", "SLOT.total_bet", kBetWidth);
    caption("root.btn_max.label", "SLOT.max_bet", 100);
    caption("root.btn_turbo.label", "SLOT.turbo", 72);
    addTouchEvent(item("root.bet.btn_minus"), [this] { _ctl->bets().changeToDownBet(); });
    addTouchEvent(item("root.bet.btn_plus"), [this] { _ctl->bets().changeToUpBet(); });
    addTouchEvent(item("root.btn_max"), [this] {
        const bool payout = User::getInstance().canShowPayOutBtn(_ctl->getThemeId());
        payout ? _ctl->bets().setPayoutBet() : _ctl->bets().setMaxBet();
    });
    addTouchEvent(item("root.btn_turbo"), [this] {
        set_is_open_turbo(getTurboStatus() ? 0 : 1);
        takeTurbo();
    });
    if (Node* glow = item("root.spin.glow"))
        glow->run(action::forever(action::sequence(action::fadeTo(1.1f, 130), action::fadeTo(1.1f, 0))));
    if (auto* charge = item<ProgressBar>("root.spin.charge")) charge->setKind(ProgressBar::Kind::Radial);
    if (auto* spin = item<Button>("root.spin.btn_spin"))
        spin->setHandler([this](Button::Event event, const Touch&) {
            if (event == Button::Event::Began) pressBegins();
            if (event == Button::Event::Ended) pressEnds(true);
            if (event == Button::Event::Cancelled) pressEnds(false);
        });
    showMeterTitle();
    // The meter hangs on the footer itself, not on a node of the layout, so it is told to draw
    // into the new nodes.
    meter().redraw();
    takeTurbo();
}

void Footer::takeTurbo() {
    _now.turbo = get_is_open_turbo();
    if (Theme* theme = _ctl->getCurTheme()) theme->isTurbo = _now.turbo;
    show();
}

void Footer::place() {
    const Size window = app().view().size();
    // Comes first, because the root and the bar sized below may belong to a new layout.
    if (_upright != app().view().portrait()) build();
    const float scale = _upright ? 1 : HEADER_FOOTER_SCALE_H();
    setScale(scale);
    setPosition({window.width / 2, 0});
    if (Node* root = item("root"))
        root->setSize(_upright ? kUpright : Size{kLandscape.width * HEADER_FOOTER_RATE_H(), kLandscape.height});
    // The bar lives in scaled units: a window of 1280 at scale 0.8 needs 1600, and gets 4 to
    // spare.
    if (Node* bar = item("bar")) bar->setSize({window.width / scale + 4, bar->size().height});
}

// ---- What the buttons show -----------------------------------------------------------------------------------------

struct Footer::SpinLook {
    const char* body;
    LanguageText text;
    const char* hint;
    bool enabled, invites = false;
};

// The first case that fits wins, so their order is a ranking: free games beat auto spin, and auto
// spin beats stopping. In auto spin with 25 left, reels that can be stopped still show 25 and the
// hint to tap, not the stop word.
Footer::SpinLook Footer::spinLook() const {
    const auto number = [](int count) { return LanguageText{.string_base = std::to_string(count)}; };
    const bool stoppable = _now.reels == Reels::Stoppable;
    // Can be pressed while the reels are stoppable, and throughout if auto spin is on as well. A
    // count that isn't known shows as 0.
    if (_now.freeGames)
        return {"free", number(_ctl ? _ctl->freeGames().freeTimesLeft().value_or(0) : 0), "SLOT.free_games",
                stoppable || _now.autoSpin};
    if (_now.autoSpin)
        return {"auto", _now.autoLeft ? number(*_now.autoLeft) : LanguageText{"SLOT.auto"}, "SLOT.tap_to_stop", true};
    if (stoppable) return {"stop", {"SLOT.stop"}, "", true};
    const bool turning = _now.respins || _now.reels == Reels::Turning || _now.reels == Reels::Stopping;
    if (turning) return {"off", {"SLOT.stop"}, "", false};
    // After the reels have stopped (Result) this is false, so the button stays off with the spin
    // word until onFinishSpin() sets Still.
    const bool free = _now.reels == Reels::Still && !_now.spinLocked && !_now.inFreeDialog;
    return {free ? "go" : "off", {"SLOT.spin"}, free ? "SLOT.hold_for_auto" : "", free, free};
}

void Footer::showSpin(const SpinLook& look) {
    auto* spin = item<Button>("root.spin.btn_spin");
    if (!spin) return;
    libUI::setNodeVisible(item("root.spin.glow"), look.invites);
    spin->setImages(app().frames().image(std::string("#slot/textures/bar/spin_") + look.body + ".png"), {}, {});
    spin->setEnabled(look.enabled);
    spin->setBright(true);  // its colour says it
    Node* caption = spin->item("label");
    // With a hint below it the word moves up from 56 to 62.
    if (caption) caption->setPosition({caption->position().x, *look.hint ? kAboveHint : kMiddle});
    ctorUIComponent<LanguageLabel>(caption).setOriginMaxWidth(kSpinWidth).setStringConfig(look.text);
    ctorUIComponent<LanguageLabel>(spin->item("label_hint")).setOriginMaxWidth(kSpinWidth).setStringConfig({look.hint});
}

void Footer::show() {
    showSpin(spinLook());
    // `othersLocked` counts here but not for the spin button, and `spinLocked` the other way
    // round, so a slot can hold either alone.
    const bool rests =
        _now.reels == Reels::Still && !_now.freeGames && !_now.autoSpin && !_now.othersLocked && !_now.inFreeDialog;
    const auto enable = [this](std::string_view path, bool enabled) {
        if (auto* button = item<Button>(path)) button->setEnabled(enabled);
    };
    enable("root.bet.btn_minus", rests && _now.canChangeBet);
    enable("root.bet.btn_plus", rests && _now.canChangeBet);
    enable("root.btn_max", rests && _now.canRaiseToMax);
    if (auto* turbo = item<Button>("root.btn_turbo"))
        turbo->setImages(
            app().frames().image(_now.turbo ? "#slot/textures/bar/turbo_on.png" : "#slot/textures/bar/turbo_off.png"),
            {}, {});
    if (auto* bet = item<Label>("root.bet.label")) {
        bet->setText(COIN_PARSER(_now.bet));
        bet->setColor(_now.isMaxBet ? kMaxBet : Color{});
        shrinkLabel(bet, kBetWidth, 1);
    }
}

void Footer::setReels(Reels reels) {
    _now.reels = reels;
    show();
}

void Footer::onSpinStart() {
    // A chooser left open would offer what canToAutoSpin() refuses once the reels turn.
    displayAutoplayInterface(false);
    if (!_now.freeGames) meter().showText({"SLOT.good_luck"});  // free games go on counting
    setReels(Reels::Turning);
}

void Footer::onRespinStart() {
    _now.respins = true;
    setReels(Reels::Turning);
}

void Footer::onRespinOver() {
    _now.respins = false;
    // `reels` stays as it was, so after a Result the spin button opens only with onFinishSpin().
    setSpinButtonState(false);
}

/// Whatever happened in this spin, nothing of it holds a button any longer.
void Footer::onFinishSpin() {
    // Free games and auto spin stay on: they span many spins and have hooks of their own to end
    // them.
    _now.spinLocked = _now.othersLocked = _now.inFreeDialog = _now.respins = false;
    setReels(Reels::Still);
}

void Footer::setSpinButtonState(bool disabled) {
    _now.spinLocked = disabled;
    show();
}

void Footer::enableOtherBtns(bool enable) {
    _now.othersLocked = !enable;
    show();
}

void Footer::setFreeGames(bool on) {
    _now.freeGames = on;
    showMeterTitle();
    show();
}

void Footer::onEnterFreeSpinDialog() {
    displayAutoplayInterface(false);
    _now.inFreeDialog = true;
    show();
}

// ---- Bets ----------------------------------------------------------------------------------------------------------

void Footer::setBetInfo(double bet, double, bool) {
    _now.bet = bet;
    show();
}

void Footer::setMaxBetState(bool isMax) {
    _now.isMaxBet = isMax;
    show();
}

// `busy` locks are not noted: free games and auto spin hold these buttons by themselves, for as long as they last.

void Footer::setMaxBetBtnEnable(bool enable, bool busy) {
    // A call with `enable` false and `busy` true during auto spin leaves `canRaiseToMax` at true,
    // so the button comes back by itself once auto spin is over and the reels are still.
    if (!busy) _now.canRaiseToMax = enable;
    show();
}

void Footer::setSubAndAddBetBtnEnable(bool enable, bool busy) {
    if (!busy) _now.canChangeBet = enable;
    show();
}

// ---- The win meter -------------------------------------------------------------------------------------------------

WinMeter& Footer::meter() { return ctorUIComponent<WinMeter>(this); }
void Footer::showMeterTitle() { meter().setTitle({_now.freeGames ? "SLOT.total_win" : "SLOT.win"}); }
void Footer::setWinCoinsEffect(const Win& win, Once<> onEnd) { meter().roll(win, std::move(onEnd)); }
void Footer::setWinCoins(double coins) { meter().show(coins); }
void Footer::setLabelDescription(std::string_view) { meter().showText({"SLOT.good_luck"}); }
void Footer::onExit() { meter().finish(); }

// ---- The spin button under the finger, and auto spin ---------------------------------------------------------------

void Footer::pressBegins() {
    playMusic("click_btn");
    // True means that auto spin has used up this press: no new one begins, and pressEnds() cancels
    // instead of spinning.
    _pressTaken = _ctl->spinButton().touchSpinCheckDealAutoSpin();
    if (!_pressTaken) _ctl->spinButton().touchSpinBtnBegan();
}

void Footer::pressEnds(bool released) {
    hideSpinChargeSpine();
    // Only the release of a press that is still free counts as a tap; a cancelled touch, or a
    // press that has opened the chooser, ends as cancelled.
    if (released && !_pressTaken)
        _ctl->spinButton().touchSpinBtnEnded();
    else
        _ctl->spinButton().touchSpinBtnCanceled();
}

void Footer::playSpinChargeSpine() {
    constexpr float kHeld = 0.85f;
    auto* charge = item<ProgressBar>("root.spin.charge");
    if (!charge) return;
    charge->setVisible(true);
    charge->run(action::progressFromTo(kHeld, 0, 100), kCharge);
}

void Footer::hideSpinChargeSpine() {
    Node* charge = item("root.spin.charge");
    libUI::setNodeVisible(charge, false);
    if (charge) charge->stopAction(kCharge);
}

void Footer::showSpinNodeClickSpine(bool show) {
    Node* ring = item("root.spin.ring");
    if (!ring) return;
    if (show)
        libUI::runBreathAction(ring, 0.06f);
    else {
        ring->stopActions();
        // Stopped in the middle of a breath, the ring would keep that size.
        ring->setScale(1);
    }
}

void Footer::enableAuto(bool on) {
    _now.autoSpin = on;
    show();
}

void Footer::setAutoplayRemaining(std::optional<int> count) {
    _now.autoLeft = count;
    show();
}

void Footer::setAutoplayCount(int count) { chooseAuto(count); }

// Asked before the chooser opens and again when a count is chosen, since a spin or a dialog may
// have begun in between. `othersLocked` doesn't matter here.
bool Footer::canToAutoSpin() const {
    return _now.reels == Reels::Still && !_now.freeGames && !_now.autoSpin && !_now.spinLocked && !_now.inFreeDialog;
}

void Footer::displayAutoplayInterface(bool show) {
    if (!show) {
        if (_chooser) _chooser->close();
        return;
    }
    if (_chooser || !canToAutoSpin()) return;
    // The finger may still be down: its release must not start a spin as well.
    _pressTaken = true;
    _ctl->spinButton().touchSpinBtnCanceled();
    hideSpinChargeSpine();
    // As a child of the footer it shares the origin at the window's middle, from which
    // placeAbove() counts.
    _chooser = addChild(std::make_unique<AutoSpinChooser>([this](std::optional<int> count) { chooseAuto(count); }));
    // The upper middle of the spin node, taken through world coordinates because the nodes between
    // may be moved or scaled.
    if (const Node* spin = item("root.spin"))
        _chooser->placeAbove(localPoint(spin->worldPoint({spin->size().width / 2, spin->size().height})));
}

void Footer::chooseAuto(std::optional<int> count) {
    if (!canToAutoSpin()) return;
    // Noted before auto spin is switched on, so that the button shows the right number from the
    // start.
    _now.autoLeft = count;
    if (count)
        _ctl->spinButton().setAutoSpinCount(count);
    else
        _ctl->spinButton().setAutoSpinEndless();
    // Comes last, when the count is known. `_now.autoSpin` isn't set here but in
    // Footer::enableAuto().
    _ctl->spinButton().enableAuto(true);
}

}
