/*
 * Shows a board of face-down cells and turns the ones the player taps. A tap goes to the game
 * object, which decides the prize; showResult then plays the reveal of the latest pick and ends in
 * either the offer or the win panel. Leaving a prize clears its effects and frees the board for
 * another tap, while taking it, or running out of picks, leads to the win. The tap lock keeps
 * these steps apart, and the recorded choice also decides where the dialog resumes when it opens
 * on a game already begun.
 */
#include "src/Systems/Razodod/Games/BC_Minigame_PickBonus_Dialog.h"

#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr float kPickColumnWidth = 96, kPickRowHeight = 93;
constexpr int kPickEffectOrder = 6;  // above every face-up cell

}

BC_Minigame_PickBonus_Dialog::BC_Minigame_PickBonus_Dialog(const Value& record)
    : BC_Minigame_Dialog(BCGameType::Pick, record), _game(record, store()) {}

// Cells are numbered from 1, row by row, and that number is the index the game uses. With 5
// columns, row 1 and column 2 give 1 * 5 + 2 + 1 = 8, placed at (192, -93). The configured grid
// must hold at least kCells cells, since updateGameState looks each of them up by name.
void BC_Minigame_PickBonus_Dialog::loadGame() {
    const auto& config = razodod().getPickBonusConfig();
    for (int row = 0; row < config.itemHeight; ++row)
        for (int column = 0; column < config.itemWidth; ++column)
            addCell(row * config.itemWidth + column + 1,
                    {kPickColumnWidth * static_cast<float>(column), -kPickRowHeight * static_cast<float>(row)});
    bcView::onTap(at<Button>("root.tip_node.take_it_btn"), [this] { onTakeIt(); });
    bcView::onTap(at<Button>("root.tip_node.leave_it_btn"), [this] { onLeaveIt(); });
}

// The effect node is a sibling of the cell, not its child, so its order counts against the whole
// board and a burst is not covered by a face-up neighbour.
void BC_Minigame_PickBonus_Dialog::addCell(int index, Vec2 position) {
    Node& board = at("root.item_node");
    Node* added = libUI::createCreatorNode(board, "bc_minigame/bc_pick_bonus/ui/cell", 0, position);
    added->setName(fmt::format("cell{}", index));
    bcView::onTap(nodeAt<Button>(*added, "btn"), [this, index] { onTouchItem(index); });
    libUI::createNode(board, {position, kPickEffectOrder})->setName(fmt::format("effect{}", index));
}

Node& BC_Minigame_PickBonus_Dialog::cell(int index) const { return at(fmt::format("root.item_node.cell{}", index)); }

Node& BC_Minigame_PickBonus_Dialog::cellEffect(int index) const {
    return at(fmt::format("root.item_node.effect{}", index));
}

Node& BC_Minigame_PickBonus_Dialog::prizeLight(int level) const {
    return at(fmt::format("root.prize_node.prize_bg_{}.spine_node", level));
}

// ---- Board and prize table ----

void BC_Minigame_PickBonus_Dialog::updateGameState() {
    // With no picks the hint plays. Otherwise the latest pick is revealed again, unless the player
    // left it and still has picks: then the board simply waits for a tap.
    updatePrizeNode();
    for (int index = 1; index <= Game::kCells; ++index) updateItemItem(index);
    updateLeftTimes();
    updateMaskNode(Mask::Hidden);
    if (_game.picks().empty())
        showPickNodeAction();
    else if (_game.picksLeft() == 0 || _game.choice() != Game::Choice::Left)
        showResult();
}

/// All amounts take the one scale at which each of them fits its row.
void BC_Minigame_PickBonus_Dialog::updatePrizeNode() {
    // Higher prize types get lower row numbers: of 5 prizes, type 4 goes to row 1 and type 0 to
    // row 5. The scale starts at 1, so labels only shrink; one that is 200 wide with room for 150
    // brings them all to 0.75.
    std::vector<Label*> labels;
    float scale = 1;
    for (const BCPrize& prize : _game.prizes()) {
        const int row = static_cast<int>(_game.prizes().size()) - prize.type;
        auto* label = item<Label>(fmt::format("root.prize_node.prize_bg_{}.prize_label", row));
        if (!label) continue;
        label->setText(FONTS::format(prize.coins, true));
        scale = std::min(scale, razodod().getPickBonusConfig().prizeLabelWidth[row - 1] / label->size().width);
        labels.push_back(label);
    }
    for (Label* label : labels) label->setScale(scale);
}

// No prize means the cell is still face down: its button stays enabled and it lies at order 0. A
// turned cell can't be tapped again and rises with its prize, type 3 to order 4.
void BC_Minigame_PickBonus_Dialog::updateItemItem(int index) {
    const std::optional<BCPrize> prize = _game.prizeAt(index);
    nodeAt<Button>(cell(index), "btn").setEnabled(!prize);
    updateItemNew(nodeAt(cell(index), "picture"), prize);
    cell(index).setZOrder(prize ? prize->type + 1 : 0);
}

void BC_Minigame_PickBonus_Dialog::updateItemNew(Node& picture, std::optional<BCPrize> prize) {
    // Icon 0 is the face-down side, which is why prize types are moved up by one.
    setArt(picture, fmt::format("icon{}", prize ? prize->type + 1 : 0));
    if (!prize) return;
    const auto& languages = LanguageController::getInstance();
    const std::string suffix = languages.getActivityLanguageResSuffix(
        languages.getResAvailableLanguageKey(package(), DOWNLOAD_TYPE::MISSIONS));
    // Without a suffix for the language, the icon set above stays.
    if (suffix.empty()) return;
    razodod().updateMiniGameResByConfig(&picture, std::string(package()) + suffix,
                                        fmt::format("pick_Bonus_icon{}", prize->level()));
}

void BC_Minigame_PickBonus_Dialog::updateLeftTimes() {
    for (const char* counter : {"root.bg_node.left_bg.left_label", "root.tip_node.left_label"})
        at<Label>(counter).setText(std::to_string(_game.picksLeft()));
}

/// Two layers of the same light, for a brighter one.
void BC_Minigame_PickBonus_Dialog::updateEffectPrize(int level) {
    prizeLight(level).setVisible(true);
    for (const auto& layer : prizeLight(level).children())
        loopSpine(*layer, "pick_bonus_prize", fmt::format("animation{}", level));
}

void BC_Minigame_PickBonus_Dialog::showPickNodeAction() {
    std::vector<Action> steps;
    // Seven steps of 5/60 s make a wobble of about 0.58 s that ends at full size; the hint is gone
    // after about 2 s in all.
    for (const float scale : {0.95f, 1.07f, 0.92f, 1.05f, 0.97f, 1.02f, 1.f})
        steps.push_back(action::scaleTo(5 / 60.f, scale));
    Node& hint = at("root.pick_node");
    hint.setVisible(true);
    hint.run(action::sequence(action::sequence(std::move(steps)), action::wait(1.2f), action::fadeOut(0.2f),
                              action::hide()));
}

// ---- A pick ----

void BC_Minigame_PickBonus_Dialog::onTouchItem(int index) {
    // The lock is tested first, so a tap during a reveal never reaches the game and uses up no
    // pick.
    if (!touch_item_lock && _game.pick(index)) showResult();
}

/// Reveals the latest pick.
void BC_Minigame_PickBonus_Dialog::showResult() {
    // Serves a fresh pick and a restored one alike, so it reads only what the game has recorded.
    touch_item_lock = true;
    updateMaskNode(Mask::Clear);
    updateLeftTimes();
    const int index = _game.picks().back().cell;
    const int level = _game.picks().back().prize.level();
    playSound("pick_bonus_click");
    playBurst(cellEffect(index));
    updateItemItem(index);

    Node& picture = nodeAt(cell(index), "picture");
    const auto lightRow = [this, level] {
        playSound("pick_bonus_prize");
        updateEffectPrize(level);
    };
    const auto reveal = [this, index, level, &picture] {
        picture.setVisible(false);
        playSpine(cellEffect(index), "pick_bonus_click_2", fmt::format("animation1_{}", level));
    };
    const auto end = [this, &picture] {
        picture.setVisible(true);
        razodod().stopMiniGameMusic("pick_bonus_prize");
        updateMaskNode(Mask::Dimmed);
        if (_game.picksLeft() == 0 || _game.choice() == Game::Choice::Taken)
            updateWinNode();
        else
            updateTipNode();
    };
    // The prize row lights up at 0.1 s, the picture gives way to the effect at 0.3 s, and the
    // panel follows at 1.7 s.
    cell(index).run(action::sequence(action::wait(0.1f), action::call(lightRow), action::wait(0.2f),
                                     action::call(reveal), action::wait(1.4f), action::call(end)));
}

// ---- The offer and the win ----

void BC_Minigame_PickBonus_Dialog::updateTipNode() {
    loopSpine(at("root.tip_node.title_spine"), "pick_bonus_take");
    updateItemNew(at("root.tip_node.icon_spine.picture"), _game.picks().back().prize);
    // Open is not Left, so updateGameState would reveal this pick and make the offer again.
    _game.choose(Game::Choice::Open);
    openPanel(at("root.tip_node"));
}

void BC_Minigame_PickBonus_Dialog::onTakeIt() {
    // The tap lock stays set here, because no cell may be turned after a prize is taken.
    _game.choose(Game::Choice::Taken);
    closePanel(at("root.tip_node"));
    updateWinNode();
}

void BC_Minigame_PickBonus_Dialog::onLeaveIt() {
    _game.choose(Game::Choice::Left);
    // Clears the effect, the lit row and the mask that the reveal left behind; the cell itself
    // stays face up and disabled.
    const Game::Pick& latest = _game.picks().back();
    cellEffect(latest.cell).removeAllChildren();
    razodod().stopMusic("pick_bonus_prize");
    prizeLight(latest.prize.level()).setVisible(false);
    updateMaskNode(Mask::Hidden);
    closePanel(at("root.tip_node"));
    touch_item_lock = false;
}

void BC_Minigame_PickBonus_Dialog::updateWinNode() {
    loopSpine(at("root.win_node.bg_node.bg_spine"), "pick_bonus_gold");
    loopSpine(at("root.win_node.bg_node.frame_spine"), "pick_bonus_frame");
    loopSpine(at("root.win_node.title_node.title_spine"), "pick_bonus_reward");
    Label& coins = at<Label>("root.win_node.node_coin.coin_label");
    // Only the latest pick pays; prizes that were left are not added.
    coins.setText(FONTS::format(_game.picks().back().prize.coins, true));
    libUI::adjustLabelByWidth(&coins, 690);
    libUI::adaptForTwoElement(&at("root.win_node.node_coin.coin_sp"), &coins, {.gap = 2, .ownScales = true});
    openPanel(at("root.win_node"));
}

double BC_Minigame_PickBonus_Dialog::sendCollect() {
    // The controller is told the number of picks, while the caller gets the amount won.
    razodod().sendCollectPickBonus(static_cast<int>(_game.picks().size()));
    _game.cleanLocalData();
    return _game.picks().back().prize.coins;
}

}
