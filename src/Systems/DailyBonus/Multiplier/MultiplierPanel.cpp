/*
 * Builds the free-bonus page and keeps its multiplier display in step with the server's record.
 * buildFreeBonusPage chooses the layout and the matching component by the player's test group.
 * Once attached, a component wires its controls, then draws from a freshly read SpinMultiplier, at
 * once and again at every change of the bonus record. The base class draws what both variants
 * share, while the bar swaps between whole forms and the view rebuilds a scrolling list of cells.
 */
#include "src/Systems/DailyBonus/Multiplier/MultiplierPanel.h"

#include "engine/render/View.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/Nodes.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Model/User.h"
#include "src/Systems/DailyBonus/BonusLayouts.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/SlotFactors.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"

namespace ravo {

namespace {

constexpr const char* kPlainForm = "multiplier_node";
constexpr const char* kFourthForm = "multiplier_node_4";
constexpr const char* kBoostedForm = "multiplier_node_boost";

bool isRowLocked(const SpinMultiplier::Row& row) { return User::getInstance().getLevel() < row.level; }

}

// The component is added after the layout is built, because its attached() looks up nodes by path
// in that layout.
Node& buildFreeBonusPage(Node& holder) {
    const bool isNewer = User::getInstance().isSMABtest();
    buildLocalized(orientedLayout(isNewer ? "free_bonus/ui/free_bonus_new" : "free_bonus/ui/free_bonus"), holder);
    Node& root = nodeAt(holder, "root");
    if (isNewer)
        root.addComponent<MultiplierView>();
    else
        root.addComponent<MultiplierBar>();
    return root;
}

// ---- Both variants ----

void MultiplierPanel::attached() {
    // The bubble's mask button only hides the bubble. The next showBubble() makes the same node
    // visible again.
    addTouchEvent(&nodeAt(node(), "ndMulBobble.btnMask"), [this] { nodeAt(node(), "ndMulBobble").setVisible(false); });
    // Controls come before the first show(), which relies on them: the view fills the _list made
    // there, and the bar picks its layouts by _isUpright.
    loadControls();
    dailyBonus().listenEvent(DailyBonusController::kChanged, &node(),
                             [this](const Value&) { show(SpinMultiplier::current()); });
    show(SpinMultiplier::current());
}

// The exchange stores the new value and hands back the old one, so only a rise plays "blink".
// Starting from 1, a first value of 2 blinks, a repeated 2 does not, a drop to 1.5 is silent, and
// a return to 2 blinks again.
void MultiplierPanel::showValue(Node& ratio, double value) {
    nodeAt<Label>(ratio, "lbl_multi").setText(factorText(value));
    if (std::exchange(_shownValue, value) < value) getController<Animation>(&ratio)->play("blink");
}

void MultiplierPanel::showProgress(Node& bar, const SpinMultiplier& multiplier) const {
    nodeAt<ProgressBar>(bar, "bar").setPercentage(multiplier.percent());
    const SpinMultiplier::Row* next = multiplier.next();
    // A full bar whose next row is above the player's level shows the level needed instead of the
    // count. With 50 of 50 spins, level 15 and a next row at level 20, the label takes
    // "unlocks_at" with 20; at 49 of 50 it still counts spins.
    const bool waitsForLevel = next && isRowLocked(*next) && multiplier.spins == multiplier.now().spins;
    const LanguageText text = waitsForLevel
                                  ? LanguageText{"FREE_BONUS.unlocks_at", {next->level}}
                                  : LanguageText{"FREE_BONUS.spins_of", {multiplier.spins, multiplier.now().spins}};
    nodeAt<Label>(bar, "label").setText(text.text());
}

void MultiplierPanel::countDown(Node& label) const {
    // The lambda keeps its own copy of the record, so a new end time reaches the label only when
    // countDown() is called for it again.
    configCountDownLabel(&label, [multiplier = SpinMultiplier::current()] { return multiplier.timeLeft(); });
}

void MultiplierPanel::showBubble() const {
    // The first row has nothing below it, so the bubble speaks of a reset there, and of going down
    // a level from the second row on. The row is read at the tap, not when the page was drawn.
    const bool canDrop = SpinMultiplier::current().row > 0;
    Node& bubble = nodeAt(node(), "ndMulBobble");
    bubble.setVisible(true);
    nodeAt(bubble, "ndTipReset").setVisible(!canDrop);
    nodeAt(bubble, "ndTipWillDownLevel").setVisible(canDrop);
    countDown(nodeAt(bubble, "ndTipWillDownLevel.lblDownCount"));
}

void MultiplierPanel::showRules() { popups().popupDialogDirectly("multiplier_rules"); }

// ---- The older variant ----

void MultiplierBar::loadControls() {
    // Read once, so that the forms' layouts and the drawer's entrance go by the same orientation
    // for the component's whole life.
    _isUpright = app().view().portrait();
    addTouchEvent(&nodeAt(node(), "mul_node.root.btn_node.arrow_btn"), [this] { toggleDrawer(); });
    Node& drawer = nodeAt(node(), "mul_node.root.drawer_node.drawer");
    // A closing drawer must stay visible until its animation ends. The flag is read at that
    // moment, so an entrance that ends leaves the drawer visible.
    getController<Animation>(&drawer)->onEvent("onEnd", [this, &drawer] { drawer.setVisible(_isDrawerOpen); });
}

void MultiplierBar::show(const SpinMultiplier& multiplier) {
    showValue(nodeAt(node(), "mul_node.root.ratio_node"), dailyBonus().getSocDailyBonusMultiplier());
    listSlotFactors(nodeAt(node(), "mul_node.root.drawer_node.drawer.factors"));
    // All forms built so far are hidden first, so that just the one chosen below is seen. Without
    // rows the method stops after this and no form is left showing.
    for (const char* name : {kPlainForm, kFourthForm, kBoostedForm})
        if (Node* built = node().item(name)) built->setVisible(false);
    if (multiplier.rows.empty()) return;

    const bool isFourth = multiplier.now().stage >= SpinMultiplier::kExtraStage;
    const char* unboosted = isFourth ? kFourthForm : kPlainForm;
    // A playable boost activity takes precedence over the stage. At stage 4 the form is
    // multiplier_node_4 without the boost and multiplier_node_boost with it, where the img_logo2
    // tag, if the form has one, still marks the stage.
    Node& shown = form(activities::canPlay("spin_multiplier_boost") ? kBoostedForm : unboosted);
    shown.setVisible(true);
    if (Node* fourthStageTag = shown.item("img_logo2")) fourthStageTag->setVisible(isFourth);
    showProgress(nodeAt(shown, "progress"), multiplier);
    const SpinMultiplier::Row* next = multiplier.next();
    // On the last row there is no next value, so the label repeats the one in force and the tip
    // changes to its "top" text.
    nodeAt<Label>(shown, "lbl_next").setText(factorText(next ? next->value : multiplier.now().value));
    const LanguageText fullBar{next ? "FREE_BONUS.tip_2" : "FREE_BONUS.tip_2_top"};
    nodeAt<Label>(shown, "tips.label2").setText(fullBar.text());
    countDown(nodeAt(shown, "time_nd.time_label"));
    addTouchEvent(&nodeAt(shown, "progress_btn"), [this] { showBubble(); });
    addTouchEvent(&nodeAt(shown, "btn_info"), showRules);
}

// The form's name doubles as its node name, which is how later calls, and the hiding loop in
// show(), find it again. A new form takes the position of the plain one, so switching forms does
// not move the bar.
Node& MultiplierBar::form(const std::string& name) {
    if (Node* built = node().item(name)) return *built;
    const std::string layout = "free_bonus/ui/" + name + (_isUpright ? "_v" : "");
    Node& made = *node().addChild(CreatorUITools::getInstance().createUi(layout), -1);
    made.setName(name);
    made.setPosition(nodeAt(node(), kPlainForm).position());
    // The paths of an upright table begin with the form's name.
    LanguageController::getInstance().updateLanguageByLayout(_isUpright ? node() : made, layout);
    return made;
}

void MultiplierBar::toggleDrawer() {
    _isDrawerOpen = !_isDrawerOpen;
    nodeAt(node(), "mul_node.root.btn_node").setRotation(_isDrawerOpen ? 180 : 0);
    Node& drawer = nodeAt(node(), "mul_node.root.drawer_node.drawer");
    // Shown before either animation starts, since a closed drawer is hidden. Hiding it again is
    // left to the "onEnd" handler set in loadControls().
    drawer.setVisible(true);
    const char* entrance = _isUpright ? "ease_in_v" : "ease_in";
    getController<Animation>(&drawer)->play(_isDrawerOpen ? entrance : "ease_out");
}

// ---- The newer variant ----

void MultiplierView::loadControls() {
    Node& place = nodeAt(node(), "multi_view.list");
    // The placeholder node owns the scroll view and gives it its size; _list is only a pointer to
    // it.
    _list = place.addChild(std::make_unique<ScrollView>(place.size(), Direction::Horizontal));
    _list->setAnchor({0, 0});
    for (const char* button : {"multi_view.title_node.btn_info", "multi_view.title_node.btn_info_img"})
        addTouchEvent(&nodeAt(node(), button), showRules);
    addTouchEvent(&nodeAt(node(), "multi_view.btn_left"), [this] { scrollToCurrent(0.3f); });
    addTouchEvent(&nodeAt(node(), "multi_node.btn_play"), [] { popups().popupDialogDirectly("bonus_power_ups"); });
}

void MultiplierView::show(const SpinMultiplier& multiplier) {
    showValue(nodeAt(node(), "multi_node.ratio_node"), dailyBonus().getSocDailyBonusMultiplier());
    // With no rows the section is hidden, yet the calls below still work: now() falls back to a
    // default row of one spin, so the percentage is 0 / 1 rather than a division by zero.
    nodeAt(node(), "multi_view").setVisible(!multiplier.rows.empty());
    showProgress(nodeAt(node(), "multi_view.progress"), multiplier);
    countDown(nodeAt(node(), "multi_view.time.label"));
    // A keep-alive must not take the list from under the player's finger.
    const std::pair listed{multiplier.row, multiplier.rows.size()};
    // A reply that only adds spins leaves the pair equal and moves just the bar. The first table
    // differs from the initial {0, 0} by its row count, even when the player is on row 0.
    if (std::exchange(_listed, listed) != listed) listCells(multiplier);
}

// Lays the cells side by side, with _listEnd as the running x position. Three rows of stages 1, 1
// and 2 put value cells at 0 and 176, a stage cell at 352 and the wider top cell at 584, so the
// list ends at 834.
void MultiplierView::listCells(const SpinMultiplier& multiplier) {
    constexpr float kExtendedWidth = 250;
    _list->inner().removeAllChildren();
    _listEnd = 0;
    for (size_t index = 0; index < multiplier.rows.size(); ++index) {
        const SpinMultiplier::Row& row = multiplier.rows[index];
        if (index > 0 && row.stage > multiplier.rows[index - 1].stage) addStageCell(row);
        // Noted after a possible stage cell, so that scrolling stops at the value and not at the
        // heading before it. In the example above, row 2 gives 584.
        if (index == multiplier.row) _currentCell = _listEnd;
        addValueCell(multiplier, index);
    }
    if (multiplier.isExtendable) addCell("multi_view_cell_top_extend", kExtendedWidth);
    _list->setInnerSize({_listEnd, _list->size().height});
    scrollToCurrent(0);
}

// Places the cell at the present end of the list and then moves the end on by `width`, so the
// order of calls is the order on screen.
Node& MultiplierView::addCell(const std::string& layout, float width) {
    Node& cell = *_list->inner().addChild(Node::create());
    cell.setName(layout);
    cell.setPosition({_listEnd, _list->size().height / 2});
    buildLocalized("free_bonus/ui/" + layout, cell);
    addTouchEvent(&nodeAt(cell, "btn_left"), [this] { showBubble(); });
    _listEnd += width;
    return cell;
}

// The stage's first row stands for the whole stage: its level decides between the locked and the
// unlocked text.
void MultiplierView::addStageCell(const SpinMultiplier::Row& first) {
    constexpr float kWidth = 232;
    Node& cell = addCell("multi_view_cell_stage", kWidth);
    nodeAt<Label>(cell, "lbl_stage").setText(std::to_string(first.stage));
    const char* condition = isRowLocked(first) ? "FREE_BONUS.unlocks_at" : "FREE_BONUS.unlocked";
    nodeAt<Label>(cell, "lbl_level").setText(LanguageText{condition, {first.level}}.text());
    nodeAt(cell, "spine").setVisible(isRowLocked(first));
}

void MultiplierView::addValueCell(const SpinMultiplier& multiplier, size_t index) {
    constexpr float kWidth = 176, kTopWidth = 250, kTextWidth = 92, kTopTextWidth = 160;
    const SpinMultiplier::Row& row = multiplier.rows[index];
    const bool isTop = index + 1 == multiplier.rows.size();
    Node& cell = isTop ? addCell("multi_view_cell_top", kTopWidth) : addCell("multi_view_cell", kWidth);
    Label& value = nodeAt<Label>(cell, "lbl_multi");
    value.setText(factorText(row.value));
    shrinkLabel(&value, isTop ? kTopTextWidth : kTextWidth, 1);
    // Stars up to the row in force play "animation2", and only that row goes without a mask. With
    // row 2 in force, cells 0 to 2 play it, and cell 2 alone is unmasked.
    nodeAt<Skeleton>(cell, "spine_star").play(index <= multiplier.row ? "animation2" : "animation1", true);
    nodeAt(cell, "spine_lock").setVisible(isRowLocked(row));
    nodeAt(cell, "sp_extend").setVisible(row.stage >= SpinMultiplier::kExtraStage);
    nodeAt(cell, "mask").setVisible(index != multiplier.row);
}

// The content moves left by the cell's position, hence the minus sign. A rebuilt list jumps there
// with 0 seconds, while the button glides.
void MultiplierView::scrollToCurrent(float seconds) { _list->setOffset({-_currentCell, 0}, seconds); }

}
