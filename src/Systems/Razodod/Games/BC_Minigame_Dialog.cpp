/*
 * Runs the frame around a mini-game: it builds the layout, opens the dialog in landscape, blocks
 * touches, pops panels, and takes the collect. The differences between the games come from the
 * Kind table and from three virtual methods. loadControls() wires the shared nodes and calls
 * loadGame(); show() later calls updateGameState() to draw the game. The win button leads to
 * sendCollect(), the coin flight and hide(), and onClosing() then restores the screen and
 * announces the end.
 */
#include "src/Systems/Razodod/Games/BC_Minigame_Dialog.h"

#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/Reports.h"
#include "src/Event/EventNames.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"
#include "src/Systems/Razodod/Games/BCCoinPlate.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Adapt.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/LittleGame.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr float kDimmedOpacity = 204;
constexpr float kPopInSeconds = 0.586f;

std::string miniGameLayout(BCGameType type) {
    return fmt::format("bc_minigame/{}/ui/{}", razodod().getBonusConfig(type).package,
                       BC_Minigame_Dialog::kindOf(type).layout);
}

// Reaches direct children only; a button nested deeper in the panel keeps its state.
void setPanelTouchable(Node& panel, bool touchable) {
    for (const auto& child : panel.children())
        if (dynamic_cast<Button*>(child.get())) bcView::setTouchable(*child, touchable);
}

}

// The enum value is the index into the table, so the rows must stay in the order of BCGameType,
// and a new type needs its row at the same place. The table is static, which lets each dialog keep
// a reference to its row.
const BC_Minigame_Dialog::Kind& BC_Minigame_Dialog::kindOf(BCGameType type) {
    static constexpr Kind kKinds[] = {
        {.layout = "pick_bonus_pop",
         .storeName = "pick_bonus",
         .reportName = "bc_minigame_pick_bonus",
         .prizeSound = "pick_bonus_prize"},
        {.layout = "gift_box_bonus_pop",
         .storeName = "gift_box_bonus",
         .reportName = "bc_minigame_gift_box",
         .prizeSound = "gift_box_bonus_prize",
         .showsAtOnceWhenTurned = false},
        {.layout = "reach_the_top_bonus_pop",
         .storeName = "reach_the_top",
         .reportName = "bc_minigame_reachthetop",
         .turnedBackdrop = 255},
    };
    return kKinds[static_cast<size_t>(type)];
}

// _store is built from cur_season and _kind, so both must stay declared before it. The season is
// kept as it was on opening, for haveCrossSeason() to compare with later.
BC_Minigame_Dialog::BC_Minigame_Dialog(BCGameType type, const Value& record)
    : CreatorNode(miniGameLayout(type)),
      _type(type),
      _kind(kindOf(type)),
      cur_season(razodod().getCurrentSeason()),
      _store(cur_season, _kind.storeName, User::getInstance().getUserId(), record["id"].asInt()) {
    showDelay = 0.5;
}

void BC_Minigame_Dialog::loadControls() {
    addTouchListener(at("root.mask_node"), {.began = [](const Touch&) { return true; }});
    bcView::onTap(at<Button>("root.win_node.collect_btn"), [this] { onTouchWinCollect(); });
    // Called from here and not from the constructor, because the override needs the derived
    // dialog's members, which do not exist yet while the base is being built.
    loadGame();
}

// ---- Opening and closing ----

void BC_Minigame_Dialog::place() {
    setPosition(app().view().size().center());
    node().setScale(SHRINKSCALE_H());
    adaptBackground(&at("root.bg_node.bg"));
    adaptBackground(&at("root.mask_node"));
}

void BC_Minigame_Dialog::show(double delay) {
    if (isPortrait) {
        ScreenControl::getInstance().setScreenOrientation(false);
        // Turning the screen changes the size of the view, so the centre, the scale and the
        // backgrounds are worked out again.
        place();
    }
    showActions();
    updateGameState();

    const auto appear = [this] {
        setVisible(true);
        if (isPortrait)
            showMask(false, 0.2, _kind.turnedBackdrop);
        else
            showMask(false, 0.2);
    };
    // Of the three kinds only the gift box waits out the delay after a turn; without a turn all of
    // them wait.
    if (isPortrait && _kind.showsAtOnceWhenTurned)
        appear();
    else
        run(action::sequence(action::wait(static_cast<float>(delay)), action::call(appear)));
}

/// The event finds the game ended, and the screen turned back: a popup that opens on it takes the upright layout.
void BC_Minigame_Dialog::onClosing() {
    razodod().cancelEvent(this);
    runCallback();
    if (isPortrait) ScreenControl::getInstance().resumeScreenOrientation();
    EventCenter::getInstance().pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU::FINISH_MINI_GAME);
    // The ladder names no prize sound, so there is nothing to stop for it.
    if (!_kind.prizeSound.empty()) razodod().stopMusic(_kind.prizeSound);
}

bool BC_Minigame_Dialog::showsPrize() const { return at("root.win_node").visible(); }

/// It takes the win, or closes the rules; a game that is being played goes on.
void BC_Minigame_Dialog::onBackKey() {
    // The win button comes first, and a path that the layout lacks is passed over. When neither
    // button is shown and enabled, the key does nothing.
    for (const char* path : {"win_node.collect_btn", "rule_node.btn_close"})
        if (auto* button = root()->item<Button>(path); button && button->shown() && button->enabled())
            return button->tap();
}

void BC_Minigame_Dialog::onTouchWinCollect() {
    Node& button = at("root.win_node.collect_btn");
    // Has to come before the collect, so that a second tap during the coin flight cannot send it
    // again.
    bcView::setTouchable(button, false);
    const double coins = sendCollect();
    // With no coins there is no flight, and the dialog hides after one second; a flight of 2
    // seconds makes it 3.
    const float flight = coins > 0 ? node().addChild(std::make_unique<BCCoinPlate>())->collect(button, coins) : 0;
    // The season changed while the game was open, so the coins shown are reported with the game's
    // name.
    if (haveCrossSeason())
        libDebug::reportClientError(REPORT_CLIENT_ERROR::DATA_ERROR,
                                    Value::map({{"from", "bc"}, {"msg", _kind.reportName}, {"miss_coin", coins}}));
    run(action::sequence(action::wait(flight + 1), action::call([this] { hide(); })));
}

bool BC_Minigame_Dialog::haveCrossSeason() const { return razodod().getCurrentSeason() != cur_season; }

// ---- Blocker and panels ----

void BC_Minigame_Dialog::updateMaskNode(Mask mask) {
    Node& blocker = at("root.mask_node");
    blocker.setVisible(mask != Mask::Hidden);
    blocker.setOpacity(mask == Mask::Dimmed ? kDimmedOpacity : 0);
}

void BC_Minigame_Dialog::openPanel(Node& panel) {
    // Starts from a closed panel, so a timer left from an earlier opening cannot turn the buttons
    // on too soon.
    closePanel(panel);
    panel.setVisible(true);
    popWin_4(&panel, {.duration = 0.36f});
    panel.run(
        action::sequence(action::wait(kPopInSeconds), action::call([&panel] { setPanelTouchable(panel, true); })));
}

void BC_Minigame_Dialog::closePanel(Node& panel) {
    setPanelTouchable(panel, false);
    // Cancels the timer of openPanel() too, which would otherwise make the buttons touchable after
    // the panel has closed.
    panel.stopActions();
    panel.setVisible(false);
}

// ---- The package's art and sounds ----

std::string_view BC_Minigame_Dialog::package() const { return razodod().getBonusConfig(_type).package; }

void BC_Minigame_Dialog::playSound(std::string_view name) const { razodod().playMiniGameMusic(name, package()); }

void BC_Minigame_Dialog::setArt(Node& sprite, std::string_view name) const {
    razodod().updateMiniGameResByConfig(&sprite, package(), name);
}

// The skeleton is stored in the holder under its own name, so a second call finds it and only
// changes the animation. Returns null when it cannot be loaded, which callers have to allow for.
Skeleton* BC_Minigame_Dialog::playSpine(Node& holder, std::string_view name, const std::string& animation) const {
    if (auto* skeleton = holder.item<Skeleton>(name)) {
        spChangeAnimation(skeleton, animation);
        return skeleton;
    }
    Skeleton* skeleton = loadLanguageSpineToNode(&holder, fmt::format("bc_minigame/{}", package()),
                                                 fmt::format("spines/{}", name), {{animation}});
    if (skeleton) skeleton->setName(name);
    return skeleton;
}

Skeleton* BC_Minigame_Dialog::loopSpine(Node& holder, std::string_view name, const std::string& animation) const {
    Skeleton* skeleton = playSpine(holder, name, animation);
    // playSpine() starts the animation for a single run; this starts it again as a loop.
    if (skeleton) skeleton->play(animation, true);
    return skeleton;
}

// Emptying the holder also removes skeletons that playSpine() put there, so a loop meant to stay
// must be added after the burst.
void BC_Minigame_Dialog::playBurst(Node& holder) {
    holder.removeAllChildren();
    addSpineAnimation(&holder, razodod().getSpinePath("pick_bonus_click_1"));
}

}
