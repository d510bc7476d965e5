/*
 * Shows the missions as a scrolling list of reusable cells and refreshes them as cheaply as it
 * can. A position is a place in the list and an index names a mission; the controller converts
 * between them, and the public methods take indexes. _rules holds the layout figures, which the
 * table reads through callbacks, so they must be up to date before it is made or reloaded. The
 * list is created on the first show, and methods that can run earlier check for it. The collect
 * lock is lifted once a refresh is done.
 */
#include "src/Systems/Razodod/Main/BCMissionTab.h"

#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Gives null for a cell that is off screen as well as for one that was made without a card.
BCMissionCard* cardOfCell(const Node* cell) { return cell ? cell->item<BCMissionCard>("mission_item") : nullptr; }

}

BCMissionTab::BCMissionTab(BCMissionHost& dialog, Node& page, bool isPortrait)
    : _dialog(dialog),
      _page(page),
      _forward(nodeAt<Button>(page, "roll_forward_tip.btn_forward")),
      _backward(nodeAt<Button>(page, "roll_backward_tip.btn_backward")),
      _rules{.isPortrait = isPortrait, .count = razodod().getMissionListLength()} {
    // Forward leads to the first position and backward to the last one, with the count read once
    // above.
    configJumpButton(_forward, 0, "The scroll forward button is clicked");
    configJumpButton(_backward, _rules.count - 1, "The scroll backward button is clicked");
}

// The button is turned by 90 degrees when upright, so Chinese gets a separate picture for its text
// there.
void BCMissionTab::configJumpButton(Button& button, int position, const char* message) {
    const bool isChinese = LanguageController::getInstance().getLanguageKey() == LANGUAGE::CHINESE;
    nodeAt(button, "img_text").setVisible(!(_rules.isPortrait && isChinese));
    nodeAt(button, "img_text_v").setVisible(_rules.isPortrait && isChinese);
    button.setRotation(_rules.isPortrait ? 90 : 0);
    bcView::onTap(button, [this, position, message] {
        jumpTo(razodod().getIndexByIdx(position), true);
        send_codeInfo(Splunk_Type::RECORD,
                      Value::map({{"pid", PID::razodod_uzederezu_more_mission_click}, {"msg", message}}));
    });
}

void BCMissionTab::adapt(float extra) {
    // The extra length goes in first, since the button places and the view size below are worked
    // out from it. Without a list that is enough: createTableView() uses the same rules later.
    _rules.extra = extra;
    placeJumpButtons();
    if (_rules.isPortrait) bcView::shift(nodeAt(_page, "node_reset"), {0, -extra / 2});
    if (!_table || _table->size() == _rules.viewSize()) return;
    _table->setSize(_rules.viewSize());
    _table->setPosition(Vec2{} - _rules.viewSize().center());
    updateMissionBubbleShow();
}

void BCMissionTab::placeJumpButtons() {
    // The button's width lies along the scroll axis in both orientations, because it is turned
    // when upright. A view length of 1000 and a button 100 wide at scale 1 give a reach of 450.
    const float reach = _rules.viewLength() / 2 - _forward.size().width * _forward.scale().x / 2;
    const float side = _rules.viewSize().width / 2 - 40;
    _forward.setPosition(_rules.isPortrait ? Vec2{side, reach - 1} : Vec2{-reach, 40});
    _backward.setPosition(_rules.isPortrait ? Vec2{side, -reach} : Vec2{reach - 3, 40});
}

// Visibility is set before updateResetNode(), which starts the clock only on a visible page and
// otherwise leaves it stopped.
void BCMissionTab::updateMissionShow(bool show, bool fadesIn) {
    if (show && fadesIn) bcView::opacityShowAction(_page);
    _page.setVisible(show);
    updateResetNode();
    if (show && !_table) updateMissionNode();
}

void BCMissionTab::updateResetNode() {
    Node& caption = nodeAt(_page, "node_reset.refresh_label");
    Node& clock = nodeAt(_page, "node_reset.reset_label");
    clock.stopActions();
    if (!_page.visible()) return;
    libUI::configCountDownLabel(&clock, [] { return razodod().getMissionResetTime(); });
    libUI::adaptForTwoElement(&caption, &clock, {.gap = 5});
    if (LanguageController::getInstance().getLanguageKey() == LANGUAGE::ENGLISH) bcView::shift(caption, {0, -1.2f});
}

// A hide index of 0 stands for no hidden slot.
std::optional<int> BCMissionTab::hiddenPosition() {
    if (razodod().getMissionHideIndex() == 0) return {};
    return razodod().getIdxOfHide();
}

void BCMissionTab::updateMissionNode() {
    // Must come before the reload, as the cell sizes depend on which position is hidden.
    _rules.hiddenPosition = hiddenPosition();
    // A slot that has gone has no card left to use up its mark.
    if (razodod().getCollectIndex() == razodod().getMissionHideIndex()) razodod().setCollectIndex(-1);
    if (_table)
        _table->reloadData();
    else
        createTableView();
    updateMissionBubbleShow();
    updateResetNode();
    setTouchCollectMissionLock(false);
}

// One card is refreshed only if it is on screen and the hidden slot is still the one the list was
// laid out with. Otherwise sizes and places may have changed and the whole list is reloaded.
void BCMissionTab::updateCollectedMission() {
    const int index = razodod().getCollectIndex();
    BCMissionCard* card = getMissionItem(index);
    if (!card || _rules.hiddenPosition != hiddenPosition()) return updateMissionNode();
    card->updateNode(index);
    setTouchCollectMissionLock(false);
}

void BCMissionTab::createTableView() {
    // The callbacks read _rules at the time of the call, so a reload picks up changes without a
    // new source.
    TableView::Source source{.count = [this] { return _rules.count; },
                             .cellSize = [this](int position) { return _rules.cellSize(position); },
                             .newCell = [this] { return createCell(); },
                             .fill = [this](Node& cell, int position) { fillCell(cell, position); }};
    const Direction direction = _rules.isPortrait ? Direction::Vertical : Direction::Horizontal;
    auto table = std::make_unique<TableView>(_rules.viewSize(), direction, std::move(source));
    table->setName("missionTableView");
    table->setAnchor({});
    table->setPosition(Vec2{} - _rules.viewSize().center());
    table->setOnScroll([this] { updateMissionBubbleShow(); });
    _table = nodeAt(_page, "tableview").addChild(std::move(table));
}

Own<Node> BCMissionTab::createCell() {
    Own<Node> cell = Node::create();
    if (Own<BCMissionCard> card = makeBCMissionCard(_dialog, _rules.isPortrait)) {
        card->setName("mission_item");
        cell->addChild(std::move(card));
    }
    return cell;
}

// Cells are reused, so name, order and card are set anew for each position. Later positions are
// drawn over earlier ones.
void BCMissionTab::fillCell(Node& cell, int position) {
    const int index = razodod().getIndexByIdx(position);
    cell.setName("mission" + std::to_string(index));
    cell.setZOrder(position);
    BCMissionCard* card = cardOfCell(&cell);
    if (!card) return;
    card->setPosition(_rules.cardPosition());
    card->updateNode(index);
}

// Needs an existing list; callers make sure of that.
void BCMissionTab::updateMissionBubbleShow() {
    const float offset = _rules.isPortrait ? _table->offset().y : _table->offset().x;
    _forward.setVisible(_rules.showsForward(offset));
    _backward.setVisible(_rules.showsBackward(offset));
}

void BCMissionTab::jumpTo(int index, bool animated) {
    if (!_table) return;
    const float offset = _rules.offsetOf(razodod().getIdxByIndex(index));
    _table->setOffset(_rules.isPortrait ? Vec2{0, offset} : Vec2{offset, 0}, animated ? 0.2f : 0);
}

BCMissionCard* BCMissionTab::getMissionItem(int index) const {
    BCMissionCard* card = _table ? cardOfCell(_table->cellAtIndex(razodod().getIdxByIndex(index))) : nullptr;
    // The card must also report the wanted index, so a cell that still shows another mission isn't
    // mistaken for it.
    return card && card->getNodeIndex() == index ? card : nullptr;
}

// Only the scroll axis is tested, with both ends included; a point beside the list still counts.
bool BCMissionTab::missionHitTest(Vec2 point) const {
    if (!_table) return false;
    const Vec2 local = _table->localPoint(point);
    const float along = _rules.isPortrait ? local.y : local.x;
    return along >= 0 && along <= _rules.viewLength();
}

// The event carries the opposite of the lock: locked means that touch is off.
void BCMissionTab::setTouchCollectMissionLock(bool locked) {
    _isLocked = locked;
    EventCenter::getInstance().pushEvent(EVENTNAMES::MISSIONPASS::MP_SETDASHBOARD_TOUCH_ENABLE,
                                         Value::map({{"is_touch", !locked}}));
}

}
