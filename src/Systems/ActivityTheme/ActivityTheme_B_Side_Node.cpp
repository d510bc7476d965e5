/*
 * Shows either a scrolling list of entries or one larger item in a strip at the side of a theme.
 * Entries and items are stored separately by id, and updateActivityB picks which kind appears,
 * while changeShowType slides one out and the other in. Changes to the list go through
 * listChanged, which resizes the background and sends an event. The strip as a whole moves aside
 * on sidebar events. Requests to bring an entry into view are kept until their scroll ends, and
 * hide answers those still waiting.
 */
#include "src/Systems/ActivityTheme/ActivityTheme_B_Side_Node.h"

#include "engine/scene/Action.h"
#include "src/Include/Screen.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Systems/ActivityTheme/SidebarEvents.h"
#include "src/Systems/ActivityTheme/SidebarRows.h"
#include "src/UI/Adapt.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

namespace side_list {
// The height is also the upper limit for the background, whatever the number of rows.
constexpr float kWidth = 137, kTallest = 521;  // of the background
constexpr float kRowsTop = 647;
constexpr int kRowsWithMasks = 5;
constexpr float kClickTolerance = 20;
constexpr Vec2 kListAside{-1000, 0};
constexpr float kListSlide = 0.5f, kItemSlide = 0.3f, kStripSlide = 0.3f;  // seconds
// The answer comes just after the scroll has ended, 0.16 against 0.15 seconds, so that the caller
// finds the row at rest.
constexpr float kScrollSeconds = 0.15f, kAnswerAfter = 0.16f;
// The order is the priority: updateActivityB shows the first of these that is present, even when
// the list has rows.
constexpr std::string_view kItemsBeforeList[] = {"userguide", "userguide_quest", "mansion_quest"};

void push(std::string_view event, Value data = {}) { EventCenter::getInstance().pushEvent(event, std::move(data)); }
}

}

// The node stays invisible until show(). The list is built before the item layer, so the layer is
// added to the frame after it. A change of the window puts the strip in its new place at once and
// keeps it aside if it was aside.
ActivityTheme_B_Side_Node::ActivityTheme_B_Side_Node(const SidebarLayout& layout) : _layout(layout) {
    setName("activity_b_side");
    setVisible(false);
    _strip = libUI::createNode(*this, {stripHome()});
    _strip->setName("strip");
    _frame = libUI::createContainer(*_strip, layout.activityB.show_rect);
    _frame->setNoStep(true);
    buildList(*_frame);
    _itemLayer = libUI::createNode(*_frame, {layout.activityB.item_pos});
    listenEvent();
    onWindowChanged(*this, [this] { moveStrip(_away, true); });
}

void ActivityTheme_B_Side_Node::buildList(Node& parent) {
    using namespace side_list;
    const Vec2 home = _layout.activityB.bg;
    _list = libUI::createNode(parent, {_layout.activityB.list_pos});
    _list->setNoStep(true);
    // The background is optional: if it cannot be created, `_background` stays unset and
    // refreshBgSize skips it.
    if (auto background = Scale9Sprite::create(sidebar().getSkinImage("sidebar_bg_"), {0, 40, kWidth, 440})) {
        background->setName("background");
        _background = _list->addChild(std::move(background));
    }
    _rows = _list->addChild(std::make_unique<SidebarRows>(kWidth));
    // Placed from the lower edge: subtracting the height of the view keeps the upper edge of the
    // rows at kRowsTop.
    _rows->setPosition({-SidebarRows::kColumnX, kRowsTop - SidebarRows::kView.height});
    _masks = libUI::createNode(*_list, {home, 999});
    _masks->setName("masks");
    libUI::createSprite(*_masks, sidebar().getSkinImage("ingame_sidebar_mask1_"), {{0, 244}});
    libUI::createSprite(*_masks, sidebar().getSkinImage("ingame_sidebar_mask2_"), {{0, -236}});
    // Must come last, since it uses both the rows and the masks.
    refreshBgSize();
}

void ActivityTheme_B_Side_Node::listenEvent() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    followSidebarSlides(*this, [this](bool away, bool quiet) { moveStrip(away, quiet); });
    observeEvent(*this, events::B_SIDE_HIDE_QUIET, [this] { moveStrip(true, true); });
    observeEvent(*this, events::REFRESH_B_ORDER, [this] {
        _rows->reorder();
        listChanged();
    });
}

void ActivityTheme_B_Side_Node::show() {
    setVisible(true);
    updateActivityB();
}

void ActivityTheme_B_Side_Node::hide() {
    // Listening ends first and the strip counts as away from here on, so every scroll still
    // waiting is answered with false.
    EventCenter::getInstance().removeObject(this);
    _away = true;
    while (!_scrolls.empty()) answerScroll(_scrolls.begin()->first);
}

void ActivityTheme_B_Side_Node::onEnterTheme() { side_list::push(EVENTNAMES::ACTIVITY_THEME::B_SIDE_ON_ENTER_THEME); }

// ---- The strip that carries it all ----

Vec2 ActivityTheme_B_Side_Node::stripHome() const {
    const Vec2 position = _layout.activityB.position;
    // Only a shrink below 1 raises the strip: 0.9 adds a tenth of half the design height, and 1 or
    // more adds nothing.
    const float shrink = DESIGN_HEIGHT / 2 * std::max(0.0f, 1 - SHRINKSCALE_H());
    return {position.x * (HEADER_FOOTER_RATE_H() + 1) / 2, position.y + shrink};
}

void ActivityTheme_B_Side_Node::moveStrip(bool away, bool quiet) {
    _away = away;
    // A quiet move is a jump over the shorter distance. A move that is seen slides, and goes
    // further out. Both are measured from stripHome, so repeated calls do not add up.
    const float distance = quiet ? 500 : 1500;
    const Vec2 to = stripHome() - Vec2{away ? distance : 0, 0};
    _strip->stopActions();
    if (quiet)
        _strip->setPosition(to);
    else
        _strip->run(action::moveTo(side_list::kStripSlide, to));
}

// ---- List or item ----

void ActivityTheme_B_Side_Node::updateActivityB() {
    // The footer entries are added first, because the choice below depends on which items and rows
    // exist.
    sidebar().addActivityBNodeToThemeFooter();
    for (const std::string_view id : side_list::kItemsBeforeList)
        if (_items.contains(id)) return changeShowType(BShowType::item, id, false);
    if (_rows->count() > 0) return changeShowType(BShowType::list, {}, false);
    if (!_items.empty()) changeShowType(BShowType::item, _items.begin()->first, false);
}

void ActivityTheme_B_Side_Node::changeShowType(BShowType type, std::string_view id, bool /*quiet*/) {
    using namespace side_list;
    // Asking for the type that already shows changes nothing, even with another id.
    if (type == BShowType::icon || type == _showType) return;
    _showType = type;
    const Vec2 listHome = _layout.activityB.list_pos;
    // Stops slides that are still running, including a showItem that has not yet had its turn.
    _list->stopActions();
    _itemLayer->stopActions();
    if (type == BShowType::list) {
        _list->setPosition(listHome + kListAside);
        _list->run(action::moveTo(kListSlide, listHome));
        _itemLayer->run(action::moveTo(kItemSlide, hiddenItemPos()));
        return;
    }
    _list->run(action::moveTo(kListSlide, listHome + kListAside));
    _itemLayer->setPosition(hiddenItemPos());
    // The id is copied because the action may run after the caller's text is gone. showItem runs
    // before the slide, while the layer is still out of sight.
    _itemLayer->run(action::sequence(action::call([this, id = std::string(id)] { showItem(id); }),
                                     action::moveTo(kItemSlide, _layout.activityB.item_pos)));
}

// Lies 250 above the height of the frame, so the result changes with the size of the item shown.
Vec2 ActivityTheme_B_Side_Node::hiddenItemPos() const {
    return {_layout.activityB.item_pos.x, _strip->position().y + _frame->size().height + 250};
}

void ActivityTheme_B_Side_Node::showItem(const std::string& id) {
    const NodeHandle item = getItemById(id);
    if (!item || id == _shownItem) return;
    // The frame takes the new item's height before the hidden position is worked out again,
    // because that position depends on it.
    _frame->setSize({_frame->size().width, _items.at(id).height});
    _itemLayer->setPosition(hiddenItemPos());
    // The new id is stored while the old one is fetched, so onHide and onShow already find the new
    // item as the one shown. The old node is null when nothing was shown or it has been removed.
    Node* before = getItemById(std::exchange(_shownItem, id));
    libUI::setNodeVisible(before, false);
    if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(before)) entry->onHide();
    libUI::setNodeVisible(item.get(), true);
    if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(item.get())) entry->onShow();
    listChanged();
    side_list::push(EVENTNAMES::ACTIVITY_THEME::B_MOVE_ON_SHOW_ITEM, id);
}

void ActivityTheme_B_Side_Node::addToItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block) {
    // An earlier node under the same id is removed first, or it would stay in the layer with
    // nothing pointing to it. If that id is the one shown, the replacement is visible at once.
    libUI::removeNode(getItemById(id));
    item->setVisible(id == _shownItem);
    item->setScale(block.item_scale);
    item->setPosition(block.item_pos);
    _items[std::string(id)] = {_itemLayer->addChild(std::move(item)), block.item_height};
}

void ActivityTheme_B_Side_Node::removeFromItem(std::string_view id) {
    // Decided before the removal, and an empty id does not count as shown. Removing a hidden item
    // leaves the view as it is, while removing the shown one goes back to the list.
    const bool wasShown = !_shownItem.empty() && id == _shownItem;
    const auto item = _items.extract(std::string(id));
    if (item) libUI::removeNode(item.mapped().node.get());
    if (!wasShown) return;
    _shownItem.clear();
    changeShowType(BShowType::list, {}, false);
}

Node* ActivityTheme_B_Side_Node::getItemById(std::string_view id) const {
    const auto found = _items.find(id);
    return found == _items.end() ? nullptr : found->second.node.get();
}

// ---- Entries ----

void ActivityTheme_B_Side_Node::addToList(std::string_view id, Own<Node> entry) {
    // An entry that still lives is kept, and the new node is dropped.
    if (_rows->entry(id)) return;
    _rows->remove(id);  // the row of an entry that has removed itself
    entry->setScale(_layout.list_scale);
    // The current number of rows goes into the sort key together with the order, and is read after
    // any stale row has been removed.
    _rows->add(id, std::move(entry), sidebarSortKey(getBListOrder(id), _rows->count()));
    listChanged();
}

void ActivityTheme_B_Side_Node::removeFromList(std::string_view id) {
    if (!_rows->indexOf(id)) return;
    _rows->remove(id);
    listChanged();
}

void ActivityTheme_B_Side_Node::removeAllById(std::string_view id) {
    const std::string key(id);  // `id` may belong to what is removed
    removeFromItem(key);
    removeFromList(key);
}

Node* ActivityTheme_B_Side_Node::getBNodeByName(std::string_view id) const { return _rows->entry(id); }

void ActivityTheme_B_Side_Node::listChanged() {
    refreshBgSize();
    // The first call only sets the flag; the event is sent from the second change on.
    if (std::exchange(_hadRows, true)) side_list::push(EVENTNAMES::THEME::SIDEBAR_IS_EXISTS);
}

/// The background's upper edge stays, and it grows downward.
void ActivityTheme_B_Side_Node::refreshBgSize() {
    using namespace side_list;
    const int rows = _rows->count();
    _masks->setVisible(rows >= kRowsWithMasks);
    if (!_background) return;
    // One row gives 117 + 15 = 132 and four give 483. Five would need 600 and are held at 521,
    // which is also the count from which the masks show.
    const float height = std::min(static_cast<float>(rows) * 117 + 15, kTallest);
    _background->setVisible(rows > 0);
    _background->setSize({kWidth, height});
    // Moves the centre up by half of the missing height: at 132 that is (521 - 132) / 2 = 194.5.
    _background->setPosition(_layout.activityB.bg + Vec2{0, (kTallest - height) / 2});
}

bool ActivityTheme_B_Side_Node::interruptsClick(const Node& entry, std::string_view, const Touch& touch) const {
    const Vec2 moved = touch.at - touch.start;
    // A finger that moves more than 20 along either axis is taken as scrolling and not as a click.
    // This holds only for entries in the rows, not for items.
    return _rows->holds(entry) && std::max(std::abs(moved.x), std::abs(moved.y)) > side_list::kClickTolerance;
}

// ---- Bringing an entry into view ----

bool ActivityTheme_B_Side_Node::entryShows(std::string_view id) const {
    // Tells whether the list is on display and has the entry. It does not look at the scroll
    // position.
    return visible() && !_away && _showType != BShowType::item && _rows->entry(id);
}

bool ActivityTheme_B_Side_Node::isListCellAtIndex(std::string_view id) const {
    const auto index = _rows->indexOf(id);
    return index && _rows->isWhollyInView(*index);
}

void ActivityTheme_B_Side_Node::showListPosById(std::string_view id, EntryShown done) {
    const auto index = _rows->indexOf(id);
    // An unknown id or a row already in full view is answered at once, without scrolling.
    if (!index || _rows->isWhollyInView(*index)) return done(entryShows(id));
    const float rowsAbove = static_cast<float>(*index) - SidebarRows::kRowsInView / 2;
    _rows->scrollTo(rowsAbove * SidebarRows::kRowHeight, side_list::kScrollSeconds);
    // Each request gets its own number, so several can wait side by side, even for the same id.
    const int scroll = ++_lastScroll;
    _scrolls[scroll] = {std::string(id), std::move(done)};
    run(action::sequence(action::wait(side_list::kAnswerAfter), action::call([this, scroll] {
                             side_list::push(EVENTNAMES::ACTIVITY_THEME::B_SIDE_PAGE_TURNING);
                             answerScroll(scroll);
                         })));
}

void ActivityTheme_B_Side_Node::answerScroll(int scroll) {
    // The request is taken out before its callback runs, so it is answered once: after hide() has
    // answered it, the timer finds nothing left. It also lets the callback start a new scroll.
    const auto waiting = _scrolls.extract(scroll);
    if (!waiting) return;
    const auto& [id, done] = waiting.mapped();
    done(entryShows(id));
}

void ActivityTheme_B_Side_Node::scrollBNodeByName(std::string_view id, EntryShown done) {
    const std::string key(id);  // the callback may end what `id` belongs to
    // The answer is given before any scrolling, unlike in showListPosById, and the row is looked
    // up only afterwards because the callback may change the list.
    done(entryShows(key));
    const auto index = _rows ? _rows->indexOf(key) : std::nullopt;
    if (!index || _rows->isWhollyInView(*index)) return;
    // Aims at the middle of the row: index 3 gives 3.5 row heights, less half the view, which
    // centres that row.
    const float middle = (static_cast<float>(*index) + 0.5f) * SidebarRows::kRowHeight;
    _rows->scrollTo(middle - SidebarRows::kView.height / 2);
}

}
