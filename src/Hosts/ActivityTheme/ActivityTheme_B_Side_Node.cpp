/*
 * Runs the landscape sidebar: a strip that holds a scrolling list of rows and a place for one
 * larger item, and slides one in as the other leaves. show() has the providers fill both and then
 * picks which to present; later changes to the rows resize the background, and losing the shown
 * item brings the list back. When the sidebar is sent away the strip moves as a whole, apart from
 * the slides within it. A request that has to scroll waits in _scrolls until its answer, which
 * hide() gives at the latest.
 */
#include "src/Hosts/ActivityTheme/ActivityTheme_B_Side_Node.h"

#include "engine/scene/Action.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Hosts/ActivityTheme/SidebarEvents.h"
#include "src/Hosts/ActivityTheme/SidebarRows.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

namespace side_list {
constexpr float kWidth = 137, kTallest = 521;  // of the background
constexpr float kRowsTop = 647;
constexpr int kRowsWithMasks = 5;
constexpr float kClickTolerance = 20;
constexpr Vec2 kListAside{-1000, 0};
constexpr float kListSlide = 0.5f, kItemSlide = 0.3f, kStripSlide = 0.3f;  // seconds
// The answer waits slightly longer than the scroll takes, so the row should have stopped when the
// caller hears of it.
constexpr float kScrollSeconds = 0.15f, kAnswerAfter = 0.16f;
// In order of priority: the first of these that has an item is shown, even when the list has rows.
constexpr std::string_view kItemsBeforeList[] = {"userguide", "userguide_quest", "mansion_quest"};

void push(std::string_view event, Value data = {}) { EventCenter::getInstance().pushEvent(event, std::move(data)); }
}

}

ActivityTheme_B_Side_Node::ActivityTheme_B_Side_Node(const SidebarLayout& layout) : footerConfig(layout) {
    setName("activity_b_side");
    setVisible(false);
    activityBParent = libUI::createNode(*this, {activityBPos()});
    activityBParent->setName("strip");
    activityBShow = libUI::createContainer(*activityBParent, layout.activityB.show_rect);
    activityBShow->setNoStep(true);
    buildList(*activityBShow);
    activityBItem = libUI::createNode(*activityBShow, {layout.activityB.item_pos});
    listenEvent();
    onWindowChanged(*this, [this] { moveStrip(_away, true); });
}

void ActivityTheme_B_Side_Node::buildList(Node& parent) {
    using namespace side_list;
    const Vec2 home = footerConfig.activityB.bg;
    activityBList = libUI::createNode(parent, {footerConfig.activityB.list_pos});
    activityBList->setNoStep(true);
    if (auto background = Scale9Sprite::create(sidebar().getSkinImage("sidebar_bg_"), {0, 40, kWidth, 440})) {
        background->setName("background");
        activityBListBg = activityBList->addChild(std::move(background));
    }
    activityBListTableView = activityBList->addChild(std::make_unique<SidebarRows>(kWidth));
    activityBListTableView->setPosition({-SidebarRows::kColumnX, kRowsTop - SidebarRows::kView.height});
    _masks = libUI::createNode(*activityBList, {home, 999});
    _masks->setName("masks");
    libUI::createSprite(*_masks, sidebar().getSkinImage("ingame_sidebar_mask1_"), {{0, 244}});
    libUI::createSprite(*_masks, sidebar().getSkinImage("ingame_sidebar_mask2_"), {{0, -236}});
    refreshBgSize();
}

void ActivityTheme_B_Side_Node::listenEvent() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    followSidebarSlides(*this, [this](bool away, bool quiet) { moveStrip(away, quiet); });
    observeEvent(*this, events::B_SIDE_HIDE_QUIET, [this] { moveStrip(true, true); });
    observeEvent(*this, events::REFRESH_B_ORDER, [this] {
        activityBListTableView->reorder();
        refreshActivityBList();
    });
}

void ActivityTheme_B_Side_Node::show() {
    setVisible(true);
    updateActivityB();
}

void ActivityTheme_B_Side_Node::hide() {
    EventCenter::getInstance().removeObject(this);
    // Set first, so that the waiting scrolls are answered with false. Their timed answers would
    // end with this node and leave the callers waiting. The loop takes the first one each time,
    // because a callback may change the map.
    _away = true;
    while (!_scrolls.empty()) answerScroll(_scrolls.begin()->first);
}

void ActivityTheme_B_Side_Node::onEnterTheme() { side_list::push(EVENTNAMES::ACTIVITY_THEME::B_SIDE_ON_ENTER_THEME); }

// ---- The strip that carries it all ----

Vec2 ActivityTheme_B_Side_Node::activityBPos() const {
    // Half of the rate's change reaches x: a HEADER_FOOTER_RATE_H of 1.2 gives a factor of 1.1. A
    // SHRINKSCALE_H of 0.9 lifts the strip by a twentieth of DESIGN_HEIGHT, and one of 1 or more
    // by nothing.
    const Vec2 position = footerConfig.activityB.position;
    const float shrink = DESIGN_HEIGHT / 2 * std::max(0.0f, 1 - SHRINKSCALE_H());
    return {position.x * (HEADER_FOOTER_RATE_H() + 1) / 2, position.y + shrink};
}

void ActivityTheme_B_Side_Node::moveStrip(bool away, bool quiet) {
    _away = away;
    const float distance = quiet ? 500 : 1500;
    // Measured from home and not from the present place, so repeated calls end at the same point.
    // The old motion is stopped next, or it would go on pulling the strip.
    const Vec2 to = activityBPos() - Vec2{away ? distance : 0, 0};
    activityBParent->stopActions();
    if (quiet)
        activityBParent->setPosition(to);
    else
        activityBParent->run(action::moveTo(side_list::kStripSlide, to));
}

// ---- List or item ----

void ActivityTheme_B_Side_Node::updateActivityB() {
    // Providers first, as the choice depends on what they leave. With neither rows nor items
    // nothing is switched.
    sidebar().addActivityBNodeToThemeFooter();
    for (const std::string_view id : side_list::kItemsBeforeList)
        if (activityBItemData.contains(id)) return changeShowType(BShowType::item, id, false);
    if (activityBListTableView->count() > 0) return changeShowType(BShowType::list, {}, false);
    if (!activityBItemData.empty()) changeShowType(BShowType::item, activityBItemData.begin()->first, false);
}

void ActivityTheme_B_Side_Node::changeShowType(BShowType type, std::string_view id, bool /*quiet*/) {
    using namespace side_list;
    // A request for the type already shown is dropped whole, so this does not exchange one item
    // for another.
    if (type == BShowType::icon || type == themeActivityBShowType) return;
    themeActivityBShowType = type;
    const Vec2 listHome = footerConfig.activityB.list_pos;
    activityBList->stopActions();
    activityBItem->stopActions();
    if (type == BShowType::list) {
        activityBList->setPosition(listHome + kListAside);
        activityBList->run(action::moveTo(kListSlide, listHome));
        activityBItem->run(action::moveTo(kItemSlide, hiddenItemPos()));
        return;
    }
    activityBList->run(action::moveTo(kListSlide, listHome + kListAside));
    activityBItem->setPosition(hiddenItemPos());
    // The swap is the first step of the sequence, so the slide that follows starts from the place
    // which showActivityBItem sets.
    activityBItem->run(action::sequence(action::call([this, id = std::string(id)] { showActivityBItem(id); }),
                                        action::moveTo(kItemSlide, footerConfig.activityB.item_pos)));
}

Vec2 ActivityTheme_B_Side_Node::hiddenItemPos() const {
    return {footerConfig.activityB.item_pos.x, activityBParent->position().y + activityBShow->size().height + 250};
}

void ActivityTheme_B_Side_Node::showActivityBItem(const std::string& id) {
    const NodeHandle item = getItemById(id);
    if (!item || id == themeActivityBShowId) return;
    activityBShow->setSize({activityBShow->size().width, activityBItemData.at(id).height});
    // Set again, because the hidden place depends on the height just changed: a strip at y 100
    // with a height of 300 hides its item at 650.
    activityBItem->setPosition(hiddenItemPos());
    // The shown id changes before onHide and onShow, so a query from either sees the new one. The
    // new item is held by a Handle, since onHide may remove it.
    Node* before = getItemById(std::exchange(themeActivityBShowId, id));
    libUI::setNodeVisible(before, false);
    if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(before)) entry->onHide();
    libUI::setNodeVisible(item.get(), true);
    if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(item.get())) entry->onShow();
    refreshActivityBList();
    side_list::push(EVENTNAMES::ACTIVITY_THEME::B_MOVE_ON_SHOW_ITEM, id);
}

void ActivityTheme_B_Side_Node::addToItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block) {
    // An item added again replaces the old one. If its id is the one shown, it is visible at once,
    // without another onShow.
    libUI::removeNode(getItemById(id));
    item->setVisible(id == themeActivityBShowId);
    item->setScale(block.item_scale);
    item->setPosition(block.item_pos);
    activityBItemData[std::string(id)] = {activityBItem->addChild(std::move(item)), block.item_height};
}

void ActivityTheme_B_Side_Node::removeFromItem(std::string_view id) {
    // Worked out before the removal, since the id may belong to the node. The record leaves the
    // map before the node goes, so code run by the removal no longer finds the item.
    const bool wasShown = !themeActivityBShowId.empty() && id == themeActivityBShowId;
    const auto item = activityBItemData.extract(std::string(id));
    if (item) libUI::removeNode(item.mapped().node.get());
    if (!wasShown) return;
    themeActivityBShowId.clear();
    changeShowType(BShowType::list, {}, false);
}

Node* ActivityTheme_B_Side_Node::getItemById(std::string_view id) const {
    const auto found = activityBItemData.find(id);
    return found == activityBItemData.end() ? nullptr : found->second.node.get();
}

// ---- Entries ----

void ActivityTheme_B_Side_Node::addToList(std::string_view id, Own<Node> entry) {
    if (activityBListTableView->entry(id)) return;
    activityBListTableView->remove(id);  // the row of an entry that has removed itself
    entry->setScale(footerConfig.list_scale);
    // With order 3 and four rows present the key is 304; the next row of order 3 gets 305 and
    // stands below it. Orders stay apart while the list has fewer than 100 rows.
    activityBListTableView->add(id, std::move(entry),
                                sidebarSortKey(getBListOrder(id), activityBListTableView->count()));
    refreshActivityBList();
}

void ActivityTheme_B_Side_Node::removeFromList(std::string_view id) {
    // Asks for the row and not for the entry: a row remains when its entry has removed itself, and
    // must still be cleared.
    if (!activityBListTableView->getShowIndexById(id)) return;
    activityBListTableView->remove(id);
    refreshActivityBList();
}

void ActivityTheme_B_Side_Node::removeAllById(std::string_view id) {
    const std::string key(id);  // `id` may belong to what is removed
    removeFromItem(key);
    removeFromList(key);
}

Node* ActivityTheme_B_Side_Node::getBNodeByName(std::string_view id) const { return activityBListTableView->entry(id); }

void ActivityTheme_B_Side_Node::refreshActivityBList() {
    refreshBgSize();
    // The mark is set whatever the number of rows; the event goes out only if the mark was set
    // before.
    if (std::exchange(_hadRows, true)) side_list::push(EVENTNAMES::THEME::SIDEBAR_IS_EXISTS);
}

/// The background's upper edge stays, and it grows downward.
void ActivityTheme_B_Side_Node::refreshBgSize() {
    using namespace side_list;
    const int rows = activityBListTableView->count();
    _masks->setVisible(rows >= kRowsWithMasks);
    if (!activityBListBg) return;
    // Two rows give 2 * 117 + 15 = 249, and the middle moves up by (521 - 249) / 2 = 136 to keep
    // the upper edge. Five rows would need 600 and are held at 521; from there on the masks show.
    const float height = std::min(static_cast<float>(rows) * 117 + 15, kTallest);
    activityBListBg->setVisible(rows > 0);
    activityBListBg->setSize({kWidth, height});
    activityBListBg->setPosition(footerConfig.activityB.bg + Vec2{0, (kTallest - height) / 2});
}

bool ActivityTheme_B_Side_Node::interruptsClick(const Node& entry, std::string_view, const Touch& touch) const {
    // Applies to rows of the list alone, so a click on an item goes through. A move of 25 across
    // and 5 up interrupts; one of exactly 20 does not.
    const Vec2 moved = touch.at - touch.start;
    return activityBListTableView->holds(entry) &&
           std::max(std::abs(moved.x), std::abs(moved.y)) > side_list::kClickTolerance;
}

// ---- Bringing an entry into view ----

bool ActivityTheme_B_Side_Node::entryShows(std::string_view id) const {
    // Tells whether the list is out and has a live entry under this id; how far it is scrolled
    // plays no part.
    return visible() && !_away && themeActivityBShowType != BShowType::item && activityBListTableView->entry(id);
}

bool ActivityTheme_B_Side_Node::isListCellAtIndex(std::string_view id) const {
    const auto index = activityBListTableView->getShowIndexById(id);
    return index && activityBListTableView->isShowIndexVisible(*index);
}

void ActivityTheme_B_Side_Node::showListPosById(std::string_view id, EntryShown done) {
    const auto index = activityBListTableView->getShowIndexById(id);
    if (!index || activityBListTableView->isShowIndexVisible(*index)) return done(entryShows(id));
    // Leaves about half a view of rows above the wanted one: index 6 with a show count of 4
    // scrolls to 4 cell heights.
    const float rowsAbove = static_cast<float>(*index) - SidebarRows::activityBListShowCount / 2;
    activityBListTableView->scrollTo(rowsAbove * SidebarRows::activityBListCellHeight, side_list::kScrollSeconds);
    const int scroll = ++_lastScroll;
    _scrolls[scroll] = {std::string(id), std::move(done)};
    run(action::sequence(action::wait(side_list::kAnswerAfter), action::call([this, scroll] {
                             side_list::push(EVENTNAMES::ACTIVITY_THEME::B_SIDE_PAGE_TURNING);
                             answerScroll(scroll);
                         })));
}

void ActivityTheme_B_Side_Node::answerScroll(int scroll) {
    // Taken out before the callback runs, so a request is answered once even if the callback hides
    // the sidebar or scrolls again.
    const auto waiting = _scrolls.extract(scroll);
    if (!waiting) return;
    const auto& [id, done] = waiting.mapped();
    done(entryShows(id));
}

void ActivityTheme_B_Side_Node::scrollBNodeByName(std::string_view id, EntryShown done) {
    const std::string key(id);  // the callback may end what `id` belongs to
    done(entryShows(key));
    // Looked up after the answer, because the callback may have changed the list.
    const auto index = activityBListTableView ? activityBListTableView->getShowIndexById(key) : std::nullopt;
    if (!index || activityBListTableView->isShowIndexVisible(*index)) return;
    // Index 6 has its middle at 6.5 cell heights; taking off half the view centres the row.
    const float middle = (static_cast<float>(*index) + 0.5f) * SidebarRows::activityBListCellHeight;
    activityBListTableView->scrollTo(middle - SidebarRows::kView.height / 2);
}

}
