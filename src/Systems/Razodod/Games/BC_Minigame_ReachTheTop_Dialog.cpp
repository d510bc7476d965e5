/*
 * Runs a dice game on a ladder: each tap rolls, the dice animation plays out, the ladder view
 * climbs to the new position, and checkResult decides what comes next. That is another roll, the
 * win panel or, after a fall, an offer to start over for chips. The game object holds the
 * position, the rolls left and the prize, and the dialog shows them. Both the first display and a
 * restart go through updateGameState, which brings every panel and the dice back in line with the
 * game. The dice button is enabled only by checkResult, so no roll can overlap another.
 */
#include "src/Systems/Razodod/Games/BC_Minigame_ReachTheTop_Dialog.h"

#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "src/Common/Fonts.h"
#include "src/Hosts/Store/ChipsUseDialog.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libSpine.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

// Shared by the roll sequence and the pause after the climb, so that onStartAgain can stop
// whichever is pending.
constexpr int kRollAction = 1;
// The panels that need the mask behind them; showPanel checks this list to decide whether it
// stays.
constexpr std::string_view kLadderPanels[] = {"rule_node", "win_node", "chip_node"};
constexpr std::string_view kLatinTipFont = "commonfonts/Glober-Heavy.ttf";

struct LadderTip {
    std::string_view text;
    float fontSize;
    float lineHeight = 20;
};

// The two bubble texts with the font and sizes that fit them, and the scale of the rolls counter
// beside its caption in that language.
struct LadderLanguage {
    std::string_view language, font;
    LadderTip cliff, tap;
    float countScale;
};

// A language without an entry gets the first one, English. The table is static, so the returned
// reference stays valid.
const LadderLanguage& ladderLanguage() {
    static constexpr LadderLanguage kLanguages[] = {
        {LANGUAGE::ENGLISH,
         kLatinTipFont,
         {"FALLING OFF THE CLIFF\n   WILL ONLY GET THE\n     START PRIZE!", 17.5f},
         {"TAP TO ROLL", 20},
         0.65f},
        {LANGUAGE::GERMAN,
         kLatinTipFont,
         {"  WER VON DER KLIPPE\n FÄLLT, BEKOMMT NUR\n DEN STARTPREIS!", 18.2f},
         {"ZUM WÜRFELN\n   TIPPEN", 18},
         0.54f},
        {LANGUAGE::CHINESE,
         "commonfonts_chinese/founder_thick_round_gbk.ttf",
         {"掉下懸崖只能獲\n    得基礎獎勵!", 20, 30},
         {"點擊投擲", 20},
         0.6f},
        {LANGUAGE::JAPANESE,
         "commonfonts_japanese/MPLUSRounded1c-Bold.ttf",
         {"    崖から\n落ちると、スタート賞\n    しかもらえない！", 18},
         {"  タップして\nサイコロを振る！", 16},
         0.62f},
    };
    const std::string_view language = LanguageController::getInstance().getLanguageKey();
    const auto* found = std::ranges::find(kLanguages, language, &LadderLanguage::language);
    return found == std::end(kLanguages) ? kLanguages[0] : *found;
}

/// The label rides on its bubble. The blanks in its text centre the lines.
void putTipOnBubble(Label& label, const LadderTip& tip, Skeleton* bubble) {
    const std::string_view font = ladderLanguage().font;
    // The language's font may not be among the files on the device; the Latin one then takes its
    // place.
    label.setFont(app().files().exists(font) ? font : kLatinTipFont);
    label.setFontSize(tip.fontSize);
    label.setLineHeight(tip.lineHeight);
    label.setAlign(Align::Left);
    label.setText(tip.text);
    label.setZOrder(1);
    // If the bubble has no such slot, the label stays where the layout put it.
    if (Node* slot = libSpine::getNodeForSlot(bubble, "label1")) label.changeParent(*slot);
}

}

BC_Minigame_ReachTheTop_Dialog::BC_Minigame_ReachTheTop_Dialog(const Value& record)
    : BC_Minigame_Dialog(BCGameType::ReachTheTop, record), _game(record, store()) {}

void BC_Minigame_ReachTheTop_Dialog::loadGame() {
    razodod().listenEvent("start_again_show", this, [this](const Value& record) { onStartAgain(record); });
    // The ladder view has to exist before updateGameState, which calls it without a check.
    _ladder.emplace(at("root.item_node"));
    configTipLanguage();
    loopSpine(at("root.win_node.spine_frame"), "reach_the_top_frame");

    bcView::onTap(at<Button>("root.bg_node.info_btn"), [this] { showPanel("rule_node", true); });
    for (const char* button : {"root.rule_node.btn_close", "root.rule_node.swallow_btn"})
        onTap(button, [this] { showPanel("rule_node", false); });
    // Set directly rather than through bcView::onTap, because onTouchDice plays its own sound in
    // place of the click.
    at<Button>("root.dice_node.dice_btn").setOnTap([this] { onTouchDice(); });
    onTap("root.chip_node.btn_prize", [this] { onTakeStartPrize(); });
    onTap("root.chip_node.btn_chip", [this] { onTouchChip(); });
}

void BC_Minigame_ReachTheTop_Dialog::configTipLanguage() {
    putTipOnBubble(at<Label>("root.top_node.tip_1"), ladderLanguage().cliff,
                   loopSpine(at("root.top_node"), "reach_the_top_tip"));
    putTipOnBubble(at<Label>("root.dice_node.tip_node.tip_2"), ladderLanguage().tap,
                   loopSpine(at("root.dice_node.tip_node"), "reach_the_top_tip2"));
}

// Panels are closed and the dice locked before checkResult, which then opens the one panel or
// enables the dice as the state demands. A game that had already ended therefore goes straight to
// its result.
void BC_Minigame_ReachTheTop_Dialog::updateGameState() {
    Label& startPrize = at<Label>("root.bg_node.node_coins.start_prize_label");
    startPrize.setText(FONTS::format(_game.startPrize(), true));
    libUI::adaptForTwoElement(&startPrize, &at("root.bg_node.node_coins.coins"), {.maxWidth = 290, .gap = 7});
    _ladder->show(_game);
    for (const std::string_view panel : kLadderPanels) showPanel(panel, false);
    updateDiceNode();
    // Face 0 means nothing has been rolled yet, and the dice then shows a six.
    const int face = _game.lastRoll();
    showDice(fmt::format("animation{}_2", face ? face : 6), !face);
    setDiceReady(false);
    checkResult();
}

void BC_Minigame_ReachTheTop_Dialog::showPanel(std::string_view name, bool show) {
    if (show)
        openPanel(nodeAt(*root(), name));
    else
        closePanel(nodeAt(*root(), name));
    // The mask follows all three panels, not just the one changed here, so closing one doesn't
    // lift it while another still shows.
    const auto isOpen = [this](std::string_view panel) { return nodeAt(*root(), panel).visible(); };
    updateMaskNode(std::ranges::any_of(kLadderPanels, isOpen) ? Mask::Dimmed : Mask::Hidden);
}

// ---- The dice ----

void BC_Minigame_ReachTheTop_Dialog::updateDiceNode() {
    Node& caption = at("root.dice_node.dice_label");
    Label& count = at<Label>("root.dice_node.dice_time");
    count.setText(std::to_string(_game.rollsLeft()));
    // Both scales are set anew before the pair is fitted, so each call starts from the same sizes
    // and not from what the last fitting left.
    count.setScale(ladderLanguage().countScale);
    caption.setScale(1);
    libUI::adaptForTwoElement(&caption, &count, {.maxWidth = 140, .gap = 6, .ownScales = true});
}

void BC_Minigame_ReachTheTop_Dialog::setDiceReady(bool ready) {
    at<Button>("root.dice_node.dice_btn").setEnabled(ready);
    at("root.dice_node.tip_node").setVisible(ready);
}

void BC_Minigame_ReachTheTop_Dialog::showDice(const std::string& animation, bool loop) {
    Node& holder = at("root.dice_node.dice_spine");
    if (loop)
        loopSpine(holder, "reach_the_top_dice", animation);
    else
        playSpine(holder, "reach_the_top_dice", animation);
}

void BC_Minigame_ReachTheTop_Dialog::onTouchDice() {
    playSound("reach_the_top_click_dice");
    // Locked before the roll, so a second tap can't use up another roll while this one plays.
    setDiceReady(false);
    // Must be read before roll(), which moves the position; the climb needs both ends.
    const int from = _game.position();
    _game.roll();
    showDice("animation7", false);

    // The roll is already decided; the animations only lead up to it. The dice tumbles for 43/30
    // s, settles on its face, rests from 65/30 s, and the climb starts at 73/30 s, about 2.4 s
    // after the tap.
    const auto settle = [this] { showDice(fmt::format("animation{}_1", _game.lastRoll()), false); };
    const auto rest = [this] { showDice(fmt::format("animation{}_2", _game.lastRoll()), true); };
    const auto climb = [this, from] { _ladder->upTheHill(from, _game.position(), [this] { onClimbed(); }); };
    run(action::sequence(action::wait(43 / 30.f), action::call(settle), action::wait(22 / 30.f), action::call(rest),
                         action::wait(8 / 30.f), action::call(climb)),
        kRollAction);
}

void BC_Minigame_ReachTheTop_Dialog::onClimbed() {
    if (!_game.hasFallen()) {
        playSound("reach_the_top_stop");
        _ladder->updateTimesSpine(_game.position());
    }
    // The counter changes only now, after the climb, though the roll was used up at the tap.
    updateDiceNode();
    run(action::sequence(action::wait(1.5f), action::call([this] { checkResult(); })), kRollAction);
}

// ---- The result ----

void BC_Minigame_ReachTheTop_Dialog::checkResult() {
    // A restart is offered only while it has a price above 0. Without one a fall ends the game
    // just as running out of rolls does, and in the remaining case the player may roll again.
    if (_game.hasFallen() && razodod().getFreshEmerald() > 0)
        updateChipNode();
    else if (_game.hasFallen() || _game.rollsLeft() == 0)
        updateWinNode();
    else
        setDiceReady(true);
}

void BC_Minigame_ReachTheTop_Dialog::updateWinNode() {
    // The same panel serves both endings. A fall hides the start prize and multiplier, whose
    // labels are still filled in below, and leaves the prize itself on show.
    const bool success = !_game.hasFallen();
    Node& panel = at("root.win_node");
    for (const char* name :
         {"bg_congrat", "title_succ_sp", "result_title_spine", "start_label", "multi_label", "result_bg_spine"})
        nodeAt(panel, name).setVisible(success);
    for (const char* name : {"bg_pity", "title_fail_sp"}) nodeAt(panel, name).setVisible(!success);
    if (success) {
        playSound("reach_the_top_cheer");
        loopSpine(nodeAt(panel, "result_bg_spine"), "reach_the_top_bg");
    }

    Label& start = nodeAt<Label>(panel, "start_label");
    start.setText(FONTS::format(_game.startPrize(), true));
    shrinkLabel(&start, 260, 1);
    nodeAt<Label>(panel, "multi_label").setText(fmt::format("{}", _game.multiplier()));
    Label& prize = nodeAt<Label>(panel, "win_label");
    prize.setText(FONTS::format(_game.prize(), true));
    libUI::adaptForTwoElement(&nodeAt(panel, "coin_sp"), &prize, {.maxWidth = 670, .gap = 5});

    Node& button = nodeAt(panel, "collect_btn");
    // The button appears last: it stays at scale 0 for 0.36 s, then bounces through 1.2 and 0.95
    // to full size, in about 0.94 s altogether.
    button.setScale(0);
    button.run(action::sequence(action::wait(0.36f), action::scaleTo(0.25f, 1.2f), action::scaleTo(1 / 6.f, 0.95f),
                                action::scaleTo(1 / 6.f, 1)));
    showPanel("win_node", true);
}

double BC_Minigame_ReachTheTop_Dialog::sendCollect() {
    razodod().sendCollectReachTheTopBonus();
    _game.cleanLocalData();
    return _game.prize();
}

// ---- After a fall ----

void BC_Minigame_ReachTheTop_Dialog::updateChipNode() {
    Node& price = at("root.chip_node.btn_chip.node_chip");
    nodeAt<Label>(price, "label_chip").setText(FONTS::format(razodod().getFreshEmerald(), true));
    libUI::adaptChildrenHorizontally(&price, {.maxWidth = 130, .gap = 4});
    showPanel("chip_node", true);
}

void BC_Minigame_ReachTheTop_Dialog::onTakeStartPrize() {
    if (disableBtn) return;
    showPanel("chip_node", false);
    // With the price at 0, checkResult no longer offers a restart and opens the win panel.
    razodod().setFreshEmerald(0);
    checkResult();
}

void BC_Minigame_ReachTheTop_Dialog::onTouchChip() {
    if (disableBtn) return;
    const double price = razodod().getFreshEmerald();
    // Too few chips lead to the store before anything is locked, so both buttons still work when
    // the player comes back. A balance equal to the price is enough.
    if (price > User::getInstance().getChips())
        return StoreControl::getInstance().showBuyChipPop(Value::map({{"from", "bc"}, {"need_chips", price}}));

    disableBtn = true;
    // The popup and the server may answer after this dialog is gone, so the callbacks go through a
    // handle that is tested before use.
    const Handle<BC_Minigame_ReachTheTop_Dialog> self(this);
    const auto freeButtons = [self] {
        if (self) self->disableBtn = false;
    };
    // A spend that has no answer yet is sent again after a reconnect: only a refusal lets him choose anew.
    const auto pay = [freeButtons] {
        razodod().sendRestartReachTheTop([freeButtons](const Answer& answer) {
            if (answer.outcome == Answer::Outcome::Refused) freeButtons();
        });
    };
    const PopupData question(Value::map({{"chips_count", price}}));
    popups().popupDialogDirectly("chips_use", question.with(ChipsUseCalls{.playFunc = pay, .closeFunc = freeButtons}));
}

void BC_Minigame_ReachTheTop_Dialog::onStartAgain(const Value& record) {
    // A check still pending from the old game would otherwise judge the new one, and could open a
    // panel or enable the dice at the wrong moment.
    stopAction(kRollAction);
    disableBtn = false;
    _game.restart(record);
    updateGameState();
}

}
