/*
 * Shows the grid of one variant and turns taps on it into requests. The variant's challenge holds
 * the progress and the stored marks; the dialog itself keeps only the chosen cell and whether it
 * has opened. loadControls binds the taps and events once and ends by choosing a mission, which
 * draws everything for the first time. After that refresh redraws the whole board from the grid
 * whenever a status or prize event, a timer call or a new choice comes in, so a tap never changes
 * the drawn progress by itself.
 */
#include "src/Systems/ActComps/FiveThree/FiveThreeDialog.h"

#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"
#include "src/UI/CountDown.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

namespace {

// Tag of the waiting action that blocks a second request. Skipping and chest collecting share it,
// so one also holds back the other.
constexpr int kGridTapPause = 0x5353;
constexpr uint8_t kFadedOpacity = 110;

std::string cellPath(int cell) { return fmt::format("root.board.cell{}", cell); }
std::string chestPath(bool isGold, int chest) {
    return fmt::format("root.board.{}{}", isGold ? "gold" : "silver", chest);
}
int chestCount(bool isGold) { return isGold ? FiveThreeGrid::kRows : FiveThreeGrid::kColumns; }

// Progress is cut to the target, so 7 of 5 draws as 5/5 and a full bar. A target of 0 gives an
// empty bar instead of a division by zero.
void drawMissionBar(Node& bar, const FiveThreeGrid& grid, int cell) {
    const int64_t target = grid.getTarget(cell);
    const int64_t progress = std::min(grid.getProgress(cell), target);
    nodeAt<ProgressBar>(bar, "bar").setPercentage(target > 0 ? 100.f * progress / target : 0);
    nodeAt<Label>(bar, "label").setText(FONTS::formatByCount4(progress, 5) + "/" + FONTS::formatByCount4(target, 5));
}

void drawPrizeChest(Node& node, bool isReady, bool isTaken) {
    nodeAt(node, "glow").setVisible(isReady);
    nodeAt(node, "check").setVisible(isTaken);
    nodeAt(node, "chest").setOpacity(isTaken ? kFadedOpacity : 255);
}

}

// The base is built before _challenge, so activityName can already be used here to pick the
// variant.
FiveThreeDialog::FiveThreeDialog(const Value& data)
    : ActivityBaseDialog("five_three/ui/five_three", data),
      _challenge(activity<ActivityComponent_FiveThree>().variant(activityName)) {}

void FiveThreeDialog::loadControls() {
    addArt();
    // Runs backwards so that the last assignment to _chosen is the lowest uncollected cell: with 1
    // and 2 collected it ends at 3. With all fifteen collected, the default of 1 stays.
    for (int cell = FiveThreeGrid::kCells; cell >= 1; --cell) {
        addPlainPicture(at(cellPath(cell) + ".picture"), _challenge.getFiveThreeChallengeConfig(cell)["icon"].text(),
                        80);
        onTap(cellPath(cell) + ".btn", [this, cell] { choose(cell); });
        if (!_challenge.grid().getIsFiveThreeFiveTimesThreeCollectedByIndex(cell)) _chosen = cell;
    }
    for (const bool isGold : {true, false})
        for (int chest = 1; chest <= chestCount(isGold); ++chest)
            onTap(chestPath(isGold, chest) + ".btn", [=, this] { openChest(isGold, chest); });
    onTap("root.board.final.btn", [this] { openFinalPrize(); });
    onTap("root.btn_info", [] { FiveThreeChallenge::showFiveThreeChallengeInfo(); });
    onTap("root.mission.btn_skip", [this] { skip(); });
    // The challenge is captured on its own and the cell is copied before close(), so nothing after
    // close() reads the dialog.
    onTap("root.mission.btn_go", [this, &challenge = _challenge] {
        const int cell = _chosen;
        close();
        challenge.goToMission(cell);
    });

    // The difference of two unlock counts: 7 now against 5 before announces 2. Without new
    // missions the text stays as the layout has it.
    if (const int added = _challenge.getSummerFiveThreeNewUnlockNum(); added > 0 && _challenge.variant().isSummer)
        setText("root.board.news", {"FIVE_THREE.new_missions", {added}});
    // Both events are registered under this dialog, the key by which cancelEvent removes them
    // again.
    for (const std::string_view event : {_challenge.variant().statusEvent, _challenge.variant().prizeEvent})
        EventCenter::getInstance().registerObjectEvent(
            event, [this] { refresh(); }, this);
    // Ends the tap pause early, so the next skip or chest need not wait out the rest of the
    // second.
    activityCenter().listenEvent(_challenge.name() + "_skip", this, [this] { stopAction(kGridTapPause); });
    // Must follow the loop that picks _chosen. In the summer variant this also counts the
    // preselected mission as opened, if it is open, so its dot is gone from the start.
    choose(_chosen);
}

// Replaces the layout's ground with the variant's own picture, placed at -1 to lie behind the
// other children. Portrait resources have a separate picture, ending in "_v", and another title
// size.
void FiveThreeDialog::addArt() {
    at("root.ground").setVisible(false);
    const std::string hall = fmt::format("five_three/nopack/{}{}.png", _challenge.name(), hasPortraitRes ? "_v" : "");
    root()->addChild(Sprite::create(hall), -1);
    const std::string title = ActivityCenterControl::getEntry(_challenge.name())->title();
    at("root.title").addChild(poster::makeTitle(title, hasPortraitRes ? Size{520, 110} : Size{250, 120}));
}

// The listeners come from two registries, and both capture this, so both have to be cleared.
void FiveThreeDialog::cancelEvent() {
    EventCenter::getInstance().removeObject(this);
    activityCenter().cancelEvent(this);
}

// Redraws the board as well, so a change that came without an event still shows at the next call.
// A missing time counts as 0.
void FiveThreeDialog::showTime(std::optional<int64_t> left) {
    const CountDown format{.dayHourKey = "COMMON.time_d_h"};
    at<Label>("root.timer.label").setText(format.text(static_cast<double>(left.value_or(0))));
    refresh();
}

// The flag has to be set before refresh, or drawCell would go on holding back the new ticks. The
// introduction comes last, over a grid that is up to date.
void FiveThreeDialog::showAfterFunc() {
    _hasOpened = true;
    refresh();
    _challenge.showPuzzleIntroductionDialog();
}

// ---- Drawing ----

void FiveThreeDialog::refresh() {
    const FiveThreeGrid& grid = _challenge.grid();
    for (int cell = 1; cell <= FiveThreeGrid::kCells; ++cell) drawCell(cell);
    for (const bool isGold : {true, false})
        for (int chest = 1; chest <= chestCount(isGold); ++chest) drawChest(isGold, chest);
    drawPrizeChest(at("root.board.final"), grid.isFinalPrizeDue(), grid.isFinalPrizeCollected());
    drawMission();
}

void FiveThreeDialog::drawCell(int cell) {
    const FiveThreeGrid& grid = _challenge.grid();
    Node& node = at(cellPath(cell));
    // A collected mission is ticked only once its mark is stored. Until then its picture and
    // progress stay visible, so the player can see the change happen.
    bool isTicked = grid.getIsFiveThreeFiveTimesThreeCollectedByIndex(cell) &&
                    _challenge.getFiveThreeChallengeMissionMarkByIndex(cell);
    // Waits until the dialog has opened, unless isInEAO() holds, so that the animation isn't spent
    // on a hidden grid. Storing the mark first makes it run once; later refreshes find the mark
    // and just show the tick.
    if (grid.getIsFiveThreeFiveTimesThreeCollectedByIndex(cell) && !isTicked && (_hasOpened || isInEAO())) {
        _challenge.setFiveThreeChallengeMissionMarkByIndex(cell);
        libUI::runScaleAppearAction(&nodeAt(node, "check"));
        isTicked = true;
    }
    const bool isOpen = _challenge.isMissionOpen(cell);
    nodeAt(node, "chosen").setVisible(cell == _chosen);
    nodeAt(node, "check").setVisible(isTicked);
    // A collected mission gets no lock even when it is not open, since it needs nothing more from
    // the player.
    nodeAt(node, "lock").setVisible(!isOpen && !grid.getIsFiveThreeFiveTimesThreeCollectedByIndex(cell));
    nodeAt(node, "dot")
        .setVisible(_challenge.variant().isSummer && isOpen && !_challenge.getSummerFiveThreeMissionClickByIndex(cell));
    nodeAt(node, "picture").setVisible(!isTicked);
    nodeAt(node, "progress").setVisible(!isTicked);
    drawMissionBar(nodeAt(node, "progress"), grid, cell);
}

void FiveThreeDialog::drawChest(bool isGold, int chest) {
    const FiveThreeGrid& grid = _challenge.grid();
    Node& node = at(chestPath(isGold, chest));
    const bool isTaken = grid.isChestCollected(isGold, chest);
    // The mark keeps the animation from starting again at each refresh. Unlike a mission's tick,
    // it does not wait for _hasOpened.
    if (isTaken && !_challenge.getFiveThreeChallengeMarkByGoldIndex(isGold, chest)) {
        _challenge.setFiveThreeChallengeMarkByGoldIndex(isGold, chest);
        libUI::runScaleAppearAction(&nodeAt(node, "check"));
    }
    drawPrizeChest(node, grid.isChestReady(isGold, chest), isTaken);
}

// The order decides which reason shows. A cell that is both locked in the grid and below its level
// reads as locked; the level is named only once the grid has unlocked the cell.
LanguageText FiveThreeDialog::missionState(int cell) const {
    if (_challenge.grid().getIsFiveThreeFiveTimesThreeCollectedByIndex(cell)) return {"FIVE_THREE.done"};
    if (!_challenge.grid().isUnlocked(cell)) return {"FIVE_THREE.locked"};
    if (!_challenge.isMissionOpen(cell)) return {"FIVE_THREE_CHALLENGE.btn_unlock", {_challenge.getUnlockLevel(cell)}};
    return {};
}

void FiveThreeDialog::drawMission() {
    const FiveThreeGrid& grid = _challenge.grid();
    const bool isOpen = _challenge.isMissionOpen(_chosen);
    at<Label>("root.mission.text").setText(_challenge.getMissionTitle(_chosen));
    at<Label>("root.mission.description").setText(_challenge.getMissionDescription(_chosen));
    drawMissionBar(at("root.mission.progress"), grid, _chosen);
    at("root.mission.btn_go").setVisible(isOpen);
    at("root.mission.btn_skip").setVisible(isOpen);
    at<Label>("root.mission.btn_skip.label")
        .setText(LanguageText{"FIVE_THREE.skip", {grid.getFiveThreeSkipPrice(_chosen)}}.text());
    at<Label>("root.mission.state").setText(missionState(_chosen).text());
}

// ---- Taps ----

void FiveThreeDialog::choose(int cell) {
    _chosen = cell;
    // Marked before refresh below, so the dot disappears with this same tap. A mission that isn't
    // open keeps its mark unset and can still get a dot later.
    if (_challenge.variant().isSummer && _challenge.isMissionOpen(cell))
        _challenge.setSummerFiveThreeMissionClickByIndex(cell);
    // The holder is emptied first, or each choice would stack another picture on the last.
    Node& icon = at("root.mission.icon");
    icon.removeAllChildren();
    addPlainPicture(icon, _challenge.getFiveThreeChallengeConfig(cell)["icon"].text(), 96);
    refresh();
}

// Starts a pause of one second and returns true, or returns false while one runs. Callers send
// only on true. The pause runs out by itself, so a request without an answer doesn't block the
// board for good.
bool FiveThreeDialog::beginTapPause() {
    if (hasAction(kGridTapPause)) return false;
    run(action::wait(1), kGridTapPause);
    return true;
}

void FiveThreeDialog::skip() {
    const int64_t price = _challenge.grid().getFiveThreeSkipPrice(_chosen);
    // Checked before the pause starts, so a visit to the shop doesn't use it up. Chips equal to
    // the price are enough.
    if (User::getInstance().getChips() < price)
        return StoreControl::getInstance().showBuyChipPop(Value::map({{"from", activityID}, {"need_chips", price}}));
    if (beginTapPause())
        PurchaseControl::getInstance().sendConsumeChips(Value::map({{"type", "five_three_skip"}, {"index", _chosen}}));
}

// A taken chest ignores the tap, an unfinished one shows what it holds, and only a ready one sends
// a request.
void FiveThreeDialog::openChest(bool isGold, int chest) {
    const FiveThreeGrid& grid = _challenge.grid();
    if (grid.isChestCollected(isGold, chest)) return;
    if (!grid.isChestReady(isGold, chest))
        return FiveThreeChallenge::showChestInfoDialog(
            Value::map({{"isGold", isGold}, {"index", chest}, {"prize", grid.getChestPrize(isGold, chest)}}));
    if (beginTapPause()) _challenge.sendFiveThreeCollectPrize(isGold ? "gold" : "silver", chest);
}

void FiveThreeDialog::openFinalPrize() {
    if (_challenge.grid().isFinalPrizeCollected()) return;
    // Carries no index, by which the info popup tells the final prize from a chest. The variant's
    // name is for the collecting popup, which serves both grids.
    const Value shown =
        Value::map({{"variant", _challenge.name()}, {"prize", _challenge.grid().getFiveThreeFinalPrize()}});
    // Nothing is sent from here, so no tap pause is needed; the popup's button does the
    // collecting.
    if (_challenge.grid().isFinalPrizeDue()) return FiveThreeChallenge::showFiveThreeFinalPrizeDialog(shown);
    FiveThreeChallenge::showChestInfoDialog(shown);
}

}
