/*
 * Holds a portrait sidebar's entries in three places, the ball, the list panel and the large
 * items, and keeps what is shown in step with them. Events and the public methods both end in a
 * state change or a new placement. An entry that is added fills an empty sidebar; one that is
 * removed while on show first makes the sidebar change to something else, and its node is deleted
 * after that change. Callers who ask for an entry to be brought into view are answered through
 * waiting lists, which are also emptied when the sidebar is hidden.
 */
#include "src/Hosts/ActivityTheme/Portrait/ActivityTheme_B_Move_Node.h"

#include "engine/scene/Action.h"
#include "src/Absent/MansionQuestController.h"
#include "src/Absent/MansionTournamentController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Absent/WTShortGameController.h"
#include "src/Common/Native.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarPanel.h"
#include "src/Hosts/ActivityTheme/SidebarEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

ActivityTheme_B_Move_Node::ActivityTheme_B_Move_Node() {
    setName("activity_b_move");
    ui_list = addChild(std::make_unique<SidebarPanel>());
    ui_icon = addChild(std::make_unique<SidebarBall>());
    ui_item = libUI::createNode(*this);
    listenEvent();
    listenTouch();
    // A ball with nothing behind it would not answer to a tap. Entries also remove themselves.
    setUpdate([this](double) { setVisible(showState != State::icon || ui_icon->isClaimed() || ui_list->count() > 0); });
}

void ActivityTheme_B_Move_Node::listenEvent() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    observeEvent(*this, events::MOVE_ENABLE, [this](const Value& enable) { updateMoveEnable(enable.asBool()); });
    observeEvent(*this, events::TOUCH_ENABLE, [this](const Value& enable) { updateTouchEnable(enable.asBool()); });
    // The presence of the key decides, not its value: dragging is off after an event that carries
    // it and on again after one that does not.
    observeEvent(*this, EVENTNAMES::THEME::SPIN_OR_FEATURE,
                 [this](const Value& data) { updateMoveEnable(!data.has("spin_or_feature")); });
    followSidebarSlides(*this, [this](bool away, bool /*quiet*/) { away ? sendAway() : bringBack(); });
    observeEvent(*this, events::B_SIDE_HIDE_QUIET, [this] { sendAway(); });
    observeEvent(*this, EVENTNAMES::THEME::INIT_THEME_OVER, [this] { initPos(); });
    observeEvent(*this, events::UPDATE_MOVE_BORDER, [this] {
        // Ends a running out-and-in motion before the rectangles change, because that motion was
        // aimed at the old ones.
        endOutAndIn();
        readBorders(getBMoveWorldBorder());
        updateMoveRect();
        run(action::call([this] { initPos(); }));  // when the slot has found its place, in the same frame
    });
    observeEvent(*this, events::REFRESH_B_ORDER, [this] { ui_list->refreshListOrder(); });
    observeEvent(*this, events::B_ENTER_FEATURE_THEME, [this](const Value& data) {
        // Must be cleared before the new placement, since placeAt parks a hidden sidebar beyond
        // the edge.
        _isHiding = false;
        updateThemeSpecailPos(data);
    });
    observeEvent(*this, events::B_OUT_FEATURE_THEME, [this] {
        _isHiding = false;
        recoverThemeSpecailPos();
    });
    observeEvent(*this, events::WT_SIDE_SHOW, [this] {
        // Set before moveToSide, which then keeps clear of the tournament's column if the sidebar
        // stands at its height.
        _has_wt_side = true;
        moveToSide();
    });
    observeEvent(*this, events::WT_SIDE_HIDE, [this] { _has_wt_side = false; });
}

void ActivityTheme_B_Move_Node::show() {
    // Comes first because the range allowed for the origin is worked out from these world
    // rectangles.
    readBorders(needAdaptChrome() ? getBMoveWorldBorder2() : getBMoveWorldBorder());
    _has_wt_side = WTShortGameController::getInstance().canPlay();
    updateActivityB();
    if (UserGuideControl::getInstance().isQuestTheme())
        changeState(State::item, "userguide_quest");
    else
        changeState(State::icon);
    initPos();  // the slot may be up already
    // Checked last, so that a mansion theme's item replaces the ball or the guide's item chosen
    // above.
    const auto& mansion = MansionQuestController::getInstance();
    if (mansion.isInMansionTheme()) changeState(State::item, mansion.getActivityBTag().asText());
}

// Unregisters from events first, then saves a resting place that is still to be recorded.
// _isHiding is set before the waiting callers are answered, so entryShows tells those of a glide
// that their entry is not on show.
void ActivityTheme_B_Move_Node::hide() {
    EventCenter::getInstance().removeObject(this);
    checkRecordPos();
    _isHiding = true;
    endChange();
    answer(_afterGlide);
}

void ActivityTheme_B_Move_Node::onEnterTheme() {
    ui_icon->onEnterTheme();
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::B_MOVE_ON_ENTER_THEME);
}

void ActivityTheme_B_Move_Node::updateActivityB() { sidebar().addActivityBNodeToThemeFooter(); }

// The flag goes up before any motion or callback, so whatever asks entryShows from here on gets
// false.
void ActivityTheme_B_Move_Node::sendAway() {
    _isHiding = true;
    endOutAndIn();
    moveOutSide();
    endChange();
}

void ActivityTheme_B_Move_Node::bringBack() {
    _isHiding = false;
    _touchAllowed = true;
    endOutAndIn();
    // With nothing on show there is nothing to slide in, so the sidebar stays parked until an
    // entry fills it.
    if (showState != State::empty && showState != State::none) moveInSide();
}

// ---- Entries. What is on show when it is removed is forgotten at once, and ends when the sidebar has changed. ----

void ActivityTheme_B_Move_Node::addToList(std::string_view id, Own<Node> entry) {
    ui_list->add(id, std::move(entry), _isLeft);
    if (showState == State::empty) followEntries(State::list);
}

void ActivityTheme_B_Move_Node::removeFromList(std::string_view id) {
    const std::vector<NodeHandle> nodes = ui_list->drop(id);
    if (nodes.empty()) return;
    // Holds the dropped nodes by handle, as the panel no longer lists them under the id. They are
    // deleted here, either at once or after the change.
    const auto end = [this, nodes] {
        for (const NodeHandle& node : nodes) libUI::removeNode(node.get());
        ui_list->refreshList();
    };
    // The nodes can go at once if the list is not on show or still counts more than one entry.
    // Otherwise the sidebar changes first, so that the player does not see the list emptied.
    if (showState != State::list || ui_list->count() > 1) return end();
    followEntries(stateWithoutShown());
    afterChange(end);
}

Node* ActivityTheme_B_Move_Node::getBNodeByName(std::string_view id) const { return ui_list->entry(id); }

void ActivityTheme_B_Move_Node::addToItem(std::string_view id, Own<Node> item, const SidebarItemBlock&) {
    // The copy keeps the id usable even if it belonged to the node that the next line removes.
    const std::string key(id);
    libUI::removeNode(getItemById(key));
    item->setVisible(showState == State::item && key == item_id);
    const auto rect = getBItemRect(key);
    const auto diff = getBItemDiff(key);
    // Puts the middle of the item's rectangle at diff.x and its lower edge one ball radius below
    // diff.y, which is the area extent() reports. With a centre of 10, a lower edge of -50 and a
    // diff of (0, 0), the item goes to x -10 and y 50 minus the radius.
    if (rect && diff) item->setPosition(*diff - Vec2{rect->center().x, rect->y + SidebarBall::kRadius});
    item_data[key] = ui_item->addChild(std::move(item));
    if (showState == State::empty) followEntries(State::item, key);
}

void ActivityTheme_B_Move_Node::removeFromItem(std::string_view id) {
    // Taken out of the map first, so getItemById no longer finds it and stateWithoutShown cannot
    // count it, while the node itself stays until end runs.
    const auto item = item_data.extract(std::string(id));
    if (!item) return;
    const auto end = [node = item.mapped()] { libUI::removeNode(node.get()); };
    if (showState != State::item || item.key() != item_id) return end();
    followEntries(stateWithoutShown());
    afterChange(end);
}

Node* ActivityTheme_B_Move_Node::getItemById(std::string_view id) const {
    const auto found = item_data.find(id);
    return found == item_data.end() ? nullptr : found->second.get();
}

void ActivityTheme_B_Move_Node::addToIcon(std::string_view id) {
    // A refused claim changes nothing, neither the ball nor the state.
    if (!ui_icon->claim(id)) return;
    ui_icon->updateIconNode();
    if (showState == State::empty) followEntries(State::icon);
}

void ActivityTheme_B_Move_Node::removeFromIcon(std::string_view id) {
    if (!ui_icon->dropClaim(id)) return;
    // While the ball is hidden or still claimed by another id, its picture is updated at once.
    // When the last claim goes with the ball on show, the old picture stays until the sidebar has
    // changed.
    if (showState != State::icon || ui_icon->isClaimed()) return ui_icon->updateIconNode();
    followEntries(stateWithoutShown());
    if (showState == State::list) closeListIfUnused();
    afterChange([this] { ui_icon->updateIconNode(); });
}

/// What is on show goes last, so that the sidebar does not change to something that is about to go.
void ActivityTheme_B_Move_Node::removeAllById(std::string_view id) {
    const std::string key(id);  // `id` may belong to what is removed
    // Remembered because the removals below may change showState. The two calls repeated at the
    // end remove what was on show; for anything already gone they find nothing and return.
    const State shown = showState;
    if (shown != State::item) removeFromItem(key);
    if (shown != State::icon) removeFromIcon(key);
    removeFromList(key);
    removeFromIcon(key);
    removeFromItem(key);
}

// ---- Bringing an entry into view ----

bool ActivityTheme_B_Move_Node::entryShows(std::string_view id) const {
    return !_isHiding && showState == State::list && ui_list->entry(id);
}

void ActivityTheme_B_Move_Node::answer(Waiting& waiting) {
    // The list is emptied before the calls run, so a callback that queues another does not disturb
    // this loop.
    for (const auto& call : std::exchange(waiting, {})) guard("sidebar", [&] { call(); });
}

void ActivityTheme_B_Move_Node::showListPosById(std::string_view id, EntryShown done) {
    if (showState == State::icon) return done(!_isHiding && ui_list->entry(id));  // the ball stands for it
    // Answers at once when the list is not on show or the panel has no glide to make.
    if (showState != State::list || !ui_list->glideTo(id)) return done(entryShows(id));
    // entryShows is asked again after the glide, because the entry may have been removed or the
    // sidebar sent away meanwhile. Callers that pile up are answered together.
    _afterGlide.push_back([this, id = std::string(id), done = std::move(done)] { done(entryShows(id)); });
    run(action::sequence(action::wait(SidebarPanel::kScrollSeconds), action::call([this] { answer(_afterGlide); })),
        kGlideEnd);
}

void ActivityTheme_B_Move_Node::scrollBNodeByName(std::string_view id, EntryShown done) {
    const bool inMansion = MansionQuestController::getInstance().isInMansionTheme() ||
                           MansionTournamentController::getInstance().isInMansionTournamentTheme();
    // In a mansion theme the large item keeps its place, so the caller is told that the entry does
    // not show.
    const bool itemStays = inMansion && showState == State::item;
    // Read before changeState. A list that the player had opened is left open, while one opened by
    // this call, or by itself earlier, may close again.
    const bool wasOpened = showState == State::list && !_openedByItself;
    if (!itemStays && ui_list->count() > 0) changeState(State::list);
    if (showState == State::list && !wasOpened) closeListIfUnused();
    // Waits for the change to end, since the panel can jump to the entry only once it is the
    // list's turn; with no change running this happens at once.
    afterChange([this, id = std::string(id), done = std::move(done)] {
        ui_list->jumpTo(id);
        done(entryShows(id));
    });
}

// Interrupts the click of a large item or list entry unless the last touch of the sidebar was a
// click on that same id. A node that belongs to neither is left alone.
bool ActivityTheme_B_Move_Node::interruptsClick(const Node& entry, std::string_view id, const Touch&) const {
    if (entry.parent() == ui_item.get()) return !checkItemTouch(id);
    return ui_list->holds(entry) && !checkListTouch(id);
}

}
