/*
 * Plays the gift box game on screen: the board of boxes, the prize table, the chances and the
 * final pick. updateGameState() draws everything from _game, then either shows the result of a box
 * already picked or enters checkResult(). While chances are left, checkResult() and onTouchGo()
 * alternate, each round halving the boxes; after the last one the tip appears and the board opens
 * for one tap. showResult() then leads through openBox() to the win panel, whose button ends in
 * sendCollect(). The blocker mask keeps the board from being touched outside the pick.
 */
#include "src/Systems/Razodod/Games/BC_Minigame_GiftBox_Dialog.h"

#include "engine/base/Clock.h"
#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr int kGiftPrizeRows = 5;
constexpr float kBoxHalfColumn = 69.5f, kBoxRowHeight = 88;
constexpr float kResultTextScales[kGiftPrizeRows] = {1.2f, 1.3f, 1.5f, 1.7f, 1.9f};
constexpr const char* kGiftTitleTag = "bc_gift_box_bonus_title";

}

// The base is complete before _game is built, so store() can already be copied into it.
BC_Minigame_GiftBox_Dialog::BC_Minigame_GiftBox_Dialog(const Value& record)
    : BC_Minigame_Dialog(BCGameType::GiftBox, record), _game(record, store(), app().random()) {}

// Numbers run through the rows from the top, and the configured counts must add up to
// Game::kBoxes, as updateBoxNode() looks up each number. Rows with an odd count start half a
// column further left: a row of 6 spans 139 to 834 and a row of 7 spans 69.5 to 903.5, both
// centred on 486.5.
void BC_Minigame_GiftBox_Dialog::loadGame() {
    updateEffectTitle();
    int number = 0;
    float y = 0;
    for (const int count : razodod().getGiftBoxBonusConfig().boxCount) {
        y -= kBoxRowHeight;
        for (int column = 1; column <= count; ++column)
            addBox(++number, {kBoxHalfColumn * static_cast<float>(2 * column - count % 2), y});
    }
    bcView::onTap(at<Button>("root.pop_node.go_btn"), [this] { onTouchGo(); });
}

void BC_Minigame_GiftBox_Dialog::addBox(int number, Vec2 position) {
    Node* added = libUI::createCreatorNode(at("root.box_node"), "bc_minigame/bc_chest_bonus/ui/box", 0, position);
    // box() finds the node again by this name.
    added->setName(fmt::format("box{}", number));
    nodeAt<Button>(*added, "btn").setOnTap([this, number] { onTouchBox(number); });
}

Node& BC_Minigame_GiftBox_Dialog::box(int number) const { return at(fmt::format("root.box_node.box{}", number)); }

Node* BC_Minigame_GiftBox_Dialog::prizeRow(int row) const { return item(fmt::format("root.prize_node.node_{}", row)); }

/// The title follows its language package when that arrives during the game.
void BC_Minigame_GiftBox_Dialog::updateEffectTitle() {
    constexpr std::string_view event = EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH;
    const auto arrived = [this, event](const Value& download) {
        // Other downloads raise the same event, so the listener stays until the right one has been
        // handled.
        if (refreshLanguageSpine(download)) EventCenter::getInstance().removeEvent(event, kGiftTitleTag);
    };
    EventCenter::getInstance().registerEvent(event, kGiftTitleTag, arrived, this);
}

// Returns true once the title's own package has arrived and the title was rebuilt. The old title
// is removed only after the checks, so it stays on screen when the download is another one or has
// no folder.
bool BC_Minigame_GiftBox_Dialog::refreshLanguageSpine(const Value& download) {
    const auto& languages = LanguageController::getInstance();
    const std::string key = fmt::format("{}_{}", package(), languages._getLanguageResKey(languages.getLanguageKey()));
    if (download["down_type_enum"] != DOWNLOAD_TYPE::MISSIONS || download["down_key"] != key) return false;
    const std::string folder = downloads().getResRootPath({DOWNLOAD_TYPE::MISSIONS, key});
    if (folder.empty()) return false;

    Node& title = at("root.title_node.title_spine");
    title.removeAllChildren();
    if (Node* spine = addAnimationSimple(&title, folder + "spines/gift_box_bonus_title/spine", {.isLoop = true}))
        spine->setName("spine");
    return true;
}

// ---- Board and prize table ----

void BC_Minigame_GiftBox_Dialog::updateGameState() {
    updatePrizeNode();
    updatePrizeBg();
    updateBoxNode();
    // A resumed game may already have its pick; the opening is then played again for that box.
    if (_game.pickedBox())
        showResult();
    else
        checkResult();
}

// Runs for the first drawing and again after each chance, so everything that depends on being in
// play is set both ways.
void BC_Minigame_GiftBox_Dialog::updateBoxNode() {
    for (int number = 1; number <= Game::kBoxes; ++number) {
        const bool isInPlay = std::ranges::count(_game.boxesInPlay(), number) > 0;
        Node& each = box(number);
        // Cancels a blink still waiting from the previous drawing, which would otherwise start on
        // a box that has just gone.
        each.stopActions();
        each.setZOrder(isInPlay ? 1 : 0);
        nodeAt<Button>(each, "btn").setEnabled(isInPlay);
        setArt(nodeAt(each, "art"), isInPlay ? "box_use" : "box_add");

        Node& blink = nodeAt(each, "blink");
        blink.setVisible(isInPlay);
        if (!isInPlay) continue;
        const auto startBlink = [this, &blink] { loopSpine(blink, "gift_box_bonus_blink"); };
        // The random wait keeps the boxes from blinking in step.
        each.run(action::sequence(action::wait(static_cast<float>(app().random().real())), action::call(startBlink)));
    }
}

void BC_Minigame_GiftBox_Dialog::updatePrizeNode() {
    for (const BCPrize& prize : _game.prizes()) {
        // With five prizes, type 4 goes to row 1 and type 0 to row 5, the same number that level()
        // gives.
        const int row = static_cast<int>(_game.prizes().size()) - prize.type;
        if (!prizeRow(row)) continue;
        Label& label = nodeAt<Label>(*prizeRow(row), "label_1");
        label.setText(FONTS::format(prize.coins, true));
        shrinkLabel(&label, razodod().getGiftBoxBonusConfig().prizeLabelWidth[row - 1], 1);
    }
}

/// Each chance that is used knocks out the lowest row.
void BC_Minigame_GiftBox_Dialog::updatePrizeBg() {
    for (int row = 1; row <= kGiftPrizeRows; ++row)
        for (const char* cover : {"bg_1_abandon", "title_abandon"})
            nodeAt(*prizeRow(row), cover).setVisible(kGiftPrizeRows - row < _game.chancesUsed());
}

// ---- The chances ----

void BC_Minigame_GiftBox_Dialog::checkResult() {
    const bool hasChance = _game.chancesLeft() > 0;
    updateMaskNode(hasChance ? Mask::Dimmed : Mask::Clear);
    if (hasChance)
        updatePopNode();
    else
        updateTipNode();
}

void BC_Minigame_GiftBox_Dialog::updatePopNode() {
    at<Label>("root.pop_node.label_node1.chance_num").setText(std::to_string(_game.chancesLeft()));
    if (LanguageController::getInstance().getLanguageKey() == LANGUAGE::ENGLISH)
        at<Label>("root.pop_node.label_node1.label_2").setText(_game.chancesLeft() > 1 ? "CHANCES TO" : "CHANCE TO");
    // Half of the boxes in play is what the next chance removes: 16 of 32 at first, then 8 of 16.
    at<Label>("root.pop_node.label_node2.level_num").setText(std::to_string(_game.boxesInPlay().size() / 2));
    // Must follow the texts, as their widths decide the layout of each line.
    for (const char* line : {"root.pop_node.label_node1", "root.pop_node.label_node2"})
        libUI::adaptChildrenHorizontally(&at(line), {.maxWidth = 620, .gap = 14});
    openPanel(at("root.pop_node"));
}

void BC_Minigame_GiftBox_Dialog::onTouchGo() {
    updateMaskNode(Mask::Clear);
    closePanel(at("root.pop_node"));
    // The state moves on at once, while the board shows the old one for another second until
    // removeBoxes redraws it. The next stage follows a second after that.
    _game.useChance();
    const auto removeBoxes = [this] {
        playSound("gift_box_bonus_abandon");
        updateBoxNode();
        updatePrizeBg();
    };
    run(action::sequence(action::wait(1), action::call(removeBoxes), action::wait(1),
                         action::call([this] { checkResult(); })));
}

// ---- The pick ----

void BC_Minigame_GiftBox_Dialog::updateTipNode() {
    // The words settle from 2.5 times their size in half a second and stay for 3 more; only then
    // is the blocker hidden and the first tap possible.
    Node& tip = at("root.tip_node");
    tip.setVisible(true);
    const auto openBoard = [this, &tip] {
        updateMaskNode(Mask::Hidden);
        tip.run(action::sequence(action::fadeOut(0.2f), action::hide()));
    };
    Node& words = at("root.tip_node.node_pick");
    words.setScale(2.5f);
    words.run(action::sequence(action::scaleTo(10 / 60.f, 0.95f), action::scaleTo(5 / 60.f, 1.05f),
                               action::scaleTo(5 / 60.f, 0.97f), action::scaleTo(5 / 60.f, 1.02f),
                               action::scaleTo(5 / 60.f, 1), action::wait(3), action::call(openBoard)));
}

void BC_Minigame_GiftBox_Dialog::onTouchBox(int number) {
    // Only the first tap counts, as the pick is final.
    if (_game.pickedBox()) return;
    _game.pick(number);
    showResult();
}

// Serves both a fresh pick and a resumed one. The box opens after 1 second, the prize row lights
// up at 2, and the win panel comes at 3.
void BC_Minigame_GiftBox_Dialog::showResult() {
    updateMaskNode(Mask::Clear);
    Node& picked = box(_game.pickedBox());
    // On a resumed game updateBoxNode() has just queued a blink for this box, and it must not
    // start over the opening.
    picked.stopActions();
    // Above the boxes in play, which have 1, so that the box covers its neighbours as it grows.
    picked.setZOrder(2);
    nodeAt<Button>(picked, "btn").setEnabled(false);

    const auto lightRow = [this] {
        playSound("gift_box_bonus_prize");
        nodeAt(*prizeRow(_game.won().level()), "bg_spine_1").setVisible(true);
    };
    picked.run(action::sequence(action::wait(0.5f), action::scaleTo(0.3f, 1.2f), action::scaleTo(0.2f, 1),
                                action::call([this, &picked] { openBox(picked); }), action::wait(1),
                                action::call(lightRow), action::wait(1), action::call([this] { updateWinNode(); })));
}

void BC_Minigame_GiftBox_Dialog::openBox(Node& picked) {
    const BCPrize& won = _game.won();
    playSound("gift_box_bonus_open");
    nodeAt(picked, "blink").setVisible(false);
    nodeAt(picked, "art").setVisible(false);
    // The burst empties the holder, so it has to come before the loop that shares it.
    playBurst(nodeAt(picked, "under"));
    loopSpine(nodeAt(picked, "under"), "gift_box_bonus_icon");
    // The art is numbered by type and the text by level: the highest prize takes reward4 with
    // animation1, the lowest reward0 with animation5.
    setArt(nodeAt(picked, "reward"), fmt::format("reward{}", won.type));
    nodeAt(picked, "reward").setVisible(true);

    Node& over = nodeAt(picked, "over");
    loopSpine(over, "gift_box_bonus_text", fmt::format("animation{}", won.level()));
    // Asks for the language whose package is available, which may differ from the player's own,
    // since the scale has to suit the text actually shown.
    const std::string language =
        LanguageController::getInstance().getResAvailableLanguageKey(package(), DOWNLOAD_TYPE::MISSIONS);
    if (language == LANGUAGE::ENGLISH || language == LANGUAGE::GERMAN)
        over.setScale(kResultTextScales[won.level() - 1]);
}

void BC_Minigame_GiftBox_Dialog::updateWinNode() {
    // Ends the sound that lightRow started a second earlier.
    razodod().stopMiniGameMusic("gift_box_bonus_prize");
    updateMaskNode(Mask::Dimmed);
    Label& coins = at<Label>("root.win_node.coin_label");
    coins.setText(FONTS::format(_game.won().coins, true));
    libUI::adaptForTwoElement(&at("root.win_node.coin_sp"), &coins, {.maxWidth = 658, .gap = 5});
    openPanel(at("root.win_node"));
}

// The coins are read after the clean-up, so cleanLocalData() must leave won() as it is.
double BC_Minigame_GiftBox_Dialog::sendCollect() {
    razodod().sendCollectGiftBoxBonus();
    _game.cleanLocalData();
    return _game.won().coins;
}

}
