/*
 * Shows a slot's announcements over the scene: free games, jackpots, bonus wins and rewards. The
 * functions at the end describe one as an Announcement, and announce() puts a SlotDialog for it
 * into the scene and opens it. From there countDown() or the player leads to press(), which closes
 * the dialog once, and close() runs the last events and removes it. A jackpot can also offer a
 * share, whose flight of coins holds up both the countdown and the closing.
 */
#include "src/Hosts/Theme/View/SlotDialog.h"

#include "engine/App.h"
#include "engine/base/Steps.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/HControllers/LabelNumRoll.h"
#include "src/Hosts/Theme/JackpotShares.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/CoinRain.h"
#include "src/UI/Adapt.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

namespace {

constexpr int kAboveHeader = 2, kCoins = 26;
constexpr float kRibbonWidth = 480, kTitleWidth = 820, kTextWidth = 640, kAmountWidth = 500;
constexpr float kDim = 170, kClose = 0.25f;
constexpr Size kDesign{880, 640};

// What one dialog says and does. An empty text, missing coins or a missing button hides its node
// in the layout. The events run in the order in which they are declared: on opening, on the press,
// halfway through the closing and after the removal.
struct Announcement {
    LanguageText title, big, small;
    std::optional<double> coins;
    double rolls = 1.6;            ///< seconds that the coins count
    const char* button = nullptr;  ///< none: a tap anywhere goes on
    int countdown = 5;             ///< seconds until it goes on by itself
    bool coversAll = false;        ///< for a moment, while the scene behind it changes
    bool canShare = false;         ///< for the reward of the day's first shared jackpot
    Once<> enter_event, click_event, changeLayer_event, end_event;
};

class SlotDialog : public Node {
public:
    SlotDialog(Announcement what, std::string_view layout);
    void open();

private:
    void place();
    void fill();
    void countDown(int left);
    void offerShare();
    void share();
    void flyShareJpRewardToHeader();
    void press();
    void close();
    Announcement _what;
    Handle<ColorLayer> _shade;
    // _pressed is set once and ends the countdown; _hidesHeader tells close() to give the header
    // back; _flies holds while a shared reward is on its way.
    bool _pressed = false, _hidesHeader = false, _flies = false;
};

SlotDialog::SlotDialog(Announcement what, std::string_view layout) : _what(std::move(what)) {
    setName("slot_dialog");
    _shade = addChild(std::make_unique<ColorLayer>(Color{10, 2, 30, 255}, app().view().size()));
    _shade->setOpacity(0);
    if (Node* made = libUI::createCreatorNode(*this, layout)) made->setNoStep(true);
    fill();
    place();
    if (_what.coins) CoinRain::in(item("root.rain"), kCoins);
    onWindowChanged(*this, [this] { place(); });
    // Touches end here, so the slot below gets none. They close the dialog only if it has no
    // button.
    addTouchListener(*this, {.began = [](const Touch&) { return true; },
                             .ended =
                                 [this](const Touch&) {
                                     if (!_what.button) press();
                                 }});
    // A key acts like the button, whichever it is, and is used up.
    addKeyListener(*this, [this](Key) { return press(), true; });
}

/// Below the header: coins fly into it, and a new level hangs from its edge.
void SlotDialog::place() {
    const Size window = app().view().size();
    _shade->setSize(window);
    Node* root = item("root");
    if (!root) return;
    // The room ends at the height of the header's hook. If that is 640 in a window 1280 wide, root
    // stands at 640, 320.
    const Size room{window.width, HeaderFooterControl::getInstance().hook().at.y};
    root->setPosition(room.center());
    root->setScale(scaleToFit(kDesign, room));
}

void SlotDialog::fill() {
    const auto text = [this](std::string_view path, float width, LanguageText& words) {
        Node* label = item(path);
        // Read before the words are moved away below. The move also means that fill() can run only
        // once for a dialog.
        const bool says = !words.text().empty();
        libUI::setNodeVisible(label, says);
        if (says) ctorUIComponent<LanguageLabel>(label).setOriginMaxWidth(width).setStringConfig(std::move(words));
    };
    // A layout with a board has its title on a ribbon, which is narrower.
    text("root.label_title", item("root.board") ? kRibbonWidth : kTitleWidth, _what.title);
    text("root.label_big", kTextWidth, _what.big);
    text("root.label_small", kTextWidth, _what.small);
    libUI::setNodeVisible(item("root.amount"), _what.coins.has_value());
    libUI::setNodeVisible(item("root.btn"), _what.button != nullptr);
    if (Node* light = item("root.light")) light->run(action::forever(action::rotateBy(16, 360)));
    addTouchEvent(item("root.btn"), [this] { press(); });
    offerShare();
}

// ---- A jackpot that the player shares ----

void SlotDialog::offerShare() {
    constexpr float kBeside = 185;
    ThemeControl* slot = _what.canShare ? themeCtl() : nullptr;
    Node* button = item("root.btn_share");
    // Without a slot or a share button the record stays an empty Value, which is no map, and the
    // dialog keeps its single button.
    const Value share = slot && button ? JackpotShares::current().record() : Value();
    if (!share.isMap() || share["collected"].asInt() > 1) return;
    button->setVisible(true);
    ctorUIComponent<CommonButton>(button).languageLabel(
        {.languageConfig = {"SLOT.share_for", {COIN_PARSER(share["coins"].asNumber())}}});
    addTouchEvent(button, [this] { this->share(); });
    // Makes room for two buttons side by side; share() moves this one back to the middle.
    item("root.btn")->setPosition({kBeside, button->position().y});
    JackpotShares::listenShareJpEvent(*this, [this] { flyShareJpRewardToHeader(); });
    // The header stays disabled while the share is on offer. _hidesHeader remembers it, so that
    // close() enables only what was disabled here.
    slot->bars().setHeaderEnable(false);
    _hidesHeader = true;
}

/// The reward of a share whose dialog closed too soon is still there.
void SlotDialog::share() {
    if (_pressed) return;
    item("root.btn_share")->setVisible(false);
    item("root.btn")->setPosition({0, item("root.btn")->position().y});
    JackpotShares& shares = JackpotShares::current();
    // Either the reward flies at once, or a collect is sent and the listener from offerShare()
    // starts the flight when its event comes.
    shares.checkDailyShareJpCollected() ? flyShareJpRewardToHeader() : shares.sendCollect(1);
}

void SlotDialog::flyShareJpRewardToHeader() {
    constexpr double kHeaderComes = 0.5, kFlight = 1.8;
    constexpr float kThinShade = 70;  // the header lies below it
    ThemeControl* slot = themeCtl();
    // The exchange stands last, so _flies is set only when a flight really begins. A second event
    // during the flight ends here.
    if (_pressed || !slot || std::exchange(_flies, true)) return;
    _shade->run(action::fadeTo(0.3f, kThinShade));
    slot->bars().setHeaderEnable(true);
    // The flight takes 0.5 + 1.8 = 2.3 s, with press() blocked until _flies is cleared. The slot
    // is held by a Handle and tested in each step, since it may be gone by then.
    steps(this, "shared jackpot")
        .wait(kHeaderComes)
        .then([this, slot = Handle(slot)] {
            const Node* button = item("root.btn_share");
            if (slot)
                JackpotShares::current().collectDailyShareJpReward(button->worldPoint(button->size().center()),
                                                                   slot->curScene());
        })
        .wait(kFlight)
        .then([this, slot = Handle(slot)] {
            _shade->run(action::fadeTo(0.3f, kDim));
            if (slot) slot->bars().setHeaderEnable(false);
            _flies = false;
        });
}

void SlotDialog::open() {
    _shade->run(action::fadeTo(0.3f, kDim));
    // The pop has to end at the scale that place() worked out for this window, not at 1.
    popWin_4(item("root"), {.duration = 0.36f, .scale = item("root") ? item("root")->scale().x : 1});
    libUI::runBreathAction(item("root.btn"), 0.04f);
    _what.enter_event();
    if (auto* label = item<Label>("root.amount.label"); label && _what.coins) {
        auto& roll = ctorUIComponent<LabelNumRoll>(label);
        roll.nrInit(0, 30, parseValueWithoutKB);
        // The label is fitted again with each value, since the number grows wider while it counts.
        roll.nrStartRoll({}, *_what.coins, _what.rolls, {}, {.nrValueFunc = [label = Handle(label)](double) {
                             shrinkLabel(label.get(), kAmountWidth, 1);
                         }});
        playMusic("coin_rain");
    }
    countDown(_what.countdown);
}

/// The button says how long it will wait.
void SlotDialog::countDown(int left) {
    if (_pressed) return;
    if (left <= 0 && !_flies) return press();
    if (_what.button)
        ctorUIComponent<CommonButton>(item("root.btn"))
            .languageLabel(
                {.languageConfig = {.string_key = _what.button, .string_format = fmt::format("%s ({})", left)}});
    steps(this, "slot's dialog").wait(1).then([this, left] { countDown(_flies ? left : left - 1); });
}

void SlotDialog::press() {
    // The order matters: during a flight the exchange is not reached, so _pressed stays false and
    // a later press still works.
    if (_flies || std::exchange(_pressed, true)) return;
    playMusic("click_btn");
    // The coins may still be counting when the player goes on, so the roll is ended before the
    // dialog leaves.
    if (_what.coins) ctorUIComponent<LabelNumRoll>(item("root.amount.label")).nrOverRoll();
    _what.click_event();
    close();
}

void SlotDialog::close() {
    if (ThemeControl* slot = _hidesHeader ? themeCtl() : nullptr) slot->bars().setHeaderEnable(true);
    popExitWin(item("root"));
    // With coversAll the shade becomes opaque first, and changeLayer_event runs behind it, so the
    // change of scene is not seen. Otherwise the shade fades out right away, and the event comes
    // at the same moment, 0.25 s in. The end follows 0.25 s later.
    steps(this, "slot's dialog")
        .then([this] { _shade->run(action::fadeTo(kClose, _what.coversAll ? 255 : 0)); })
        .wait(kClose)
        .then([this] {
            _what.changeLayer_event();
            _shade->run(action::fadeTo(kClose, 0));
        })
        .wait(kClose)
        .then([this] {
            // Moved into a local first, because removeFromParent() can destroy the dialog and
            // _what with it. The event runs last, when the dialog no longer stands in the scene
            // and the next one may open.
            const Once<> end = std::move(_what.end_event);
            removeFromParent();
            end();
        });
}

void announce(Announcement what, std::string_view layout) {
    if (!scene()) {  // nobody is there to see it: the game goes on
        // The events still run, in their usual order and at once, because whoever waits for
        // end_event would otherwise be stuck.
        for (const Once<>* each : {&what.enter_event, &what.click_event, &what.changeLayer_event, &what.end_event})
            (*each)();
        return;
    }
    scene()->addChild(std::make_unique<SlotDialog>(std::move(what), layout), kAboveHeader)->open();
}

}

// Waits for the start button, or goes on after the default 5 seconds.
void startFreeGames(Theme::FreeSpinDialog dialog, std::string_view layout) {
    announce({.title = {"SLOT.congratulations"},
              .big = {"SLOT.x_free_games", {dialog.count}},
              .button = "SLOT.start",
              .enter_event = std::move(dialog.enter_event),
              .click_event = std::move(dialog.click_event),
              .end_event = std::move(dialog.end_event)},
             layout);
}

// Has no button, so a tap anywhere closes it, and it stays for 2 seconds at most: the free games
// are already running.
void moreFreeGames(Theme::FreeSpinDialog dialog, std::string_view layout) {
    announce({.title = {"SLOT.congratulations"},
              .big = {"SLOT.more_free_games", {dialog.count}},
              .countdown = 2,
              .enter_event = std::move(dialog.enter_event),
              .click_event = std::move(dialog.click_event),
              .end_event = std::move(dialog.end_event)},
             layout);
}

// The one announcement that covers the whole scene, since changeLayer_event is handed over to run
// behind the shade.
void collectFreeGames(Theme::CollectDialog dialog, std::string_view layout) {
    announce({.title = {"SLOT.congratulations"},
              .small = {"SLOT.won_in_free_games", {dialog.sum_count}},
              .coins = dialog.coins,
              .button = "SLOT.collect",
              .countdown = 10,
              .coversAll = true,
              .enter_event = std::move(dialog.enter_event),
              .click_event = std::move(dialog.click_event),
              .changeLayer_event = std::move(dialog.changeLayer_event),
              .end_event = std::move(dialog.end_event)},
             layout);
}

// The level is translated by itself and then set into the title: "grand" is looked up as
// SLOT.grand. The coins count for 4.5 s, well within the countdown of 10. This is the only
// announcement that may offer a share.
void showJackpotWin(std::string_view level, double coins, Once<> onEnd, std::string_view layout) {
    announce({.title = {"SLOT.x_jackpot", {LanguageText{"SLOT." + std::string(level)}.text()}},
              .coins = coins,
              .rolls = 4.5,
              .button = "SLOT.collect",
              .countdown = 10,
              .canShare = true,
              .end_event = std::move(onEnd)},
             layout);
}

// Takes no layout from the caller, unlike the others, and uses the common dialog.
void showBetReward(double coins, Once<> onEnd) {
    announce({.title = {"SLOT.congratulations"},
              .small = {"SLOT.higher_bets"},
              .coins = coins,
              .button = "SLOT.collect",
              .countdown = 10,
              .end_event = std::move(onEnd)},
             "slot/ui/dialog");
}

// Only a title and the coins, which count for the default 1.6 s; the two texts are left empty and
// so stay hidden.
void showBonusWin(double coins, Once<> onEnd, std::string_view layout) {
    announce({.title = {"SLOT.bonus_win"},
              .coins = coins,
              .button = "SLOT.collect",
              .countdown = 10,
              .end_event = std::move(onEnd)},
             layout);
}

}
