// The portrait sidebar tells clicks from drags and scrolls. It hears each touch before its entries' buttons do, so
// they can ask whether a release was a click on them.

#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Hosts/ActivityTheme/Portrait/ActivityTheme_B_Move_Node.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarPanel.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Moving 20 on either axis turns a press into a drag or scroll. A scroll becomes a drag only after
// 50 sideways, so a slanting finger does not tear the list from its edge.
constexpr float kDragThreshold = 20, kScrollToDragThreshold = 50;
constexpr float kRoomForLockTip = 150;

}

void ActivityTheme_B_Move_Node::listenTouch() {
    // This listener does not swallow, so the entries' buttons still get the touch after it. A
    // cancelled touch sends the sidebar back to its side without a click.
    addTouchListener(*libUI::createNode(*this, {.z = 10000}),
                     {.began = [this](const Touch& touch) { return touchBegan(touch); },
                      .moved = [this](const Touch& touch) { touchMoved(touch); },
                      .ended = [this](const Touch& touch) { touchEnded(touch); },
                      .cancelled =
                          [this](const Touch&) {
                              dropTouch();
                              moveToSide();
                          },
                      .swallow = false});
    // Asked after the entries: a touch on the sidebar never reaches the slot below.
    addTouchListener(*this, {.began = [this](const Touch& touch) { return getTouchArea(touch.at) != Area::none; }});
}

ActivityTheme_B_Move_Node::Area ActivityTheme_B_Move_Node::getTouchArea(Vec2 world) const {
    const Vec2 point = localPoint(world);
    // The ball is a circle around the node's origin: a point at (50, 50) is about 70.7 away and
    // misses the radius of 67.
    if (showState == State::icon) return point.length() <= SidebarBall::kRadius ? Area::icon_btn : Area::none;
    const auto box = extent();
    if (!box || point.x < box->left || point.x > box->right || point.y < box->bottom) return Area::none;
    if (showState == State::item) return getItemById(item_id) && point.y < box->top ? Area::item_btn : Area::none;
    if (point.y > ui_list->height()) return Area::none;
    // Entries lie within the strip, so they are asked first; the other way round, a scrolling list
    // would report list_scroll on top of them.
    if (ui_list->entryAt(point)) return Area::list_icon;
    if (ui_list->isInEntryStrip(point) && ui_list->scrolls()) return Area::list_scroll;
    // The rest of the panel is ground to drag it by.
    return ui_list->isOnCollapseButton(point) ? Area::list_btn : Area::list_move;
}

bool ActivityTheme_B_Move_Node::touchBegan(const Touch& touch) {
    // Also clears the clicked ids, which the last release left standing for the buttons to read.
    dropTouch();
    if (!_touchEnable || !_touchAllowed || _isHiding) return false;
    touchArea = getTouchArea(touch.at);
    // Touching the sidebar counts as use, so a list that opened by itself no longer closes by
    // itself.
    if (touchArea != Area::none) _openedByItself = false;
    ui_list->updateListBtn(touchArea == Area::list_btn);
    // entryAt has a value here, because getTouchArea got list_icon from the same point.
    if (touchArea == Area::list_icon) ui_list->changeIconClickFeedback(*ui_list->entryAt(localPoint(touch.at)));
    return touchArea != Area::none;
}

// Distances are taken from the start of the touch, so a slow finger passes the threshold too. Once
// a press has become a drag or scroll it does not turn back, and bringing the finger home makes no
// click.
void ActivityTheme_B_Move_Node::touchMoved(const Touch& touch) {
    const Vec2 way = touch.at - touch.start;
    const bool sideways = std::abs(way.x) > kDragThreshold;
    const bool far = sideways || std::abs(way.y) > kDragThreshold;
    switch (touchArea) {
        case Area::none:
            return;
        case Area::icon_move:
        case Area::list_move:
        case Area::item_move:
            return drag(touch);
        case Area::icon_btn:
            if (far) touchArea = Area::icon_move;
            return;
        case Area::item_btn:
            if (far) touchArea = Area::item_move;
            return;
        case Area::list_icon:
            // In a list that scrolls, (5, 25) starts a scroll and (25, 5) a drag; in one that does
            // not, both start a drag.
            if (far) touchArea = !sideways && ui_list->scrolls() ? Area::list_scroll : Area::list_move;
            return;
        case Area::list_btn:
            if (far) touchArea = Area::list_move;
            return ui_list->updateListBtn(!far);
        case Area::list_scroll:
            if (std::abs(way.x) > kScrollToDragThreshold) {
                touchArea = Area::list_move;
                return;
            }
            // Both points are converted first, so the step is in the sidebar's own units.
            ui_list->updateListScroll(localPoint(touch.at).y - localPoint(touch.previous).y);
            // The flag lets the event out once per touch; dropTouch lowers it again.
            if (!std::exchange(_isTouchScrollStart, true))
                EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::B_MOVE_START_SCROLL_LIST);
    }
}

void ActivityTheme_B_Move_Node::drag(const Touch& touch) {
    // With moving locked the touch still counts as a drag, which is how touchEnded knows to call
    // countLockedDrag.
    if (!_moveEnable) return;
    // position() is in the parent's coordinates, so the finger's step is measured there as well.
    setPosition(checkMovePosition(position() + parent()->localPoint(touch.at) - parent()->localPoint(touch.previous)));
    if (!std::exchange(_isTouchMoveStart, true)) onTouchMoveStart();
}

void ActivityTheme_B_Move_Node::onTouchMoveStart() {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    _needRecordPos = true;
    // The player has chosen a new place, so the height kept for the ball's return no longer
    // applies.
    _iconBackPos.reset();
    auto& center = EventCenter::getInstance();
    if (touchArea == Area::icon_move)
        center.pushEvent(events::B_MOVE_START_MOVE_ICON,
                         ui_icon->iconId().empty() ? Value() : Value(ui_icon->iconId()));
    else if (touchArea == Area::item_move)
        center.pushEvent(events::B_MOVE_START_MOVE_ITEM, item_id);
    else
        center.pushEvent(events::B_MOVE_START_MOVE_LIST);
}

void ActivityTheme_B_Move_Node::touchEnded(const Touch& touch) {
    const Area area = touchArea;
    // Has to precede click: it clears touchIconId and touchItemId, which click sets and which then
    // stay until the next touch.
    dropTouch();
    if (area == Area::none) return;
    // Pressing the list's free ground is list_move from the start, so even a motionless press
    // there ends here and not in click.
    if (area == Area::icon_move || area == Area::list_move || area == Area::item_move) {
        moveToSide();
        if (area == Area::icon_move && !_moveEnable) countLockedDrag();
    } else if (area == getTouchArea(touch.at)) {
        click(area, touch.at);
    }
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::USER_TOUCH_END);
}

void ActivityTheme_B_Move_Node::click(Area area, Vec2 world) {
    if (area == Area::icon_btn) return onTouchIconBtn();
    if (area == Area::list_btn) return changeState(State::icon);
    // Only notes which item was clicked; nothing is opened from here.
    if (area == Area::item_btn) touchItemId = item_id;
    if (area == Area::list_icon) onTouchListIcon(*ui_list->entryAt(localPoint(world)));
}

// Notes and reports the click, without opening the entry.
void ActivityTheme_B_Move_Node::onTouchListIcon(std::string_view id) {
    touchIconId = id;
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map({{"pid", PID::theme_b_activity_v}, {"btn", touchIconId}, {"tid", sidebar().getThemeId()}}));
}

void ActivityTheme_B_Move_Node::onTouchIconBtn() {
    const std::string id = ui_icon->iconId();
    ui_icon->retractTip();
    // The default picture opens the list from one entry on. A ball with a face needs two, since a
    // single entry is reached directly: by its item if there is one, otherwise by passing the
    // click to the entry.
    if (ui_list->count() > (id.empty() ? 0 : 1))
        changeState(State::list);
    else if (getItemById(id))
        changeState(State::item, id);
    else if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(ui_list->entry(id)))
        entry->onTouchIcon();
}

void ActivityTheme_B_Move_Node::countLockedDrag() {
    // The tip comes on every second locked drag: the 2nd, the 4th and so on. A change of the lock
    // starts the count anew.
    if (++_touchMoveUnable % 2 != 0) return;
    const bool nearTop = move_center_node_rect.top - position().y < kRoomForLockTip;
    // The tip opens away from the edges: to the right when the sidebar is on the left, and
    // downwards within 150 of the top.
    ui_icon->updateIconLockTipShow(true, {_isLeft ? -1.0f : 1.0f, nearTop ? -1.0f : 1.0f});
}

/// The rest of a touch in progress does nothing.
void ActivityTheme_B_Move_Node::dropTouch() {
    touchArea = Area::none;
    _isTouchMoveStart = false;
    _isTouchScrollStart = false;
    touchIconId.clear();
    touchItemId.clear();
    ui_list->changeIconClickFeedback();
    ui_list->updateListBtn(false);
}

void ActivityTheme_B_Move_Node::enableTouch(bool enable) {
    // Kept apart from _touchAllowed, so that a motion's end does not lift a ban set through
    // updateTouchEnable. A touch needs both flags.
    _touchEnable = enable;
    if (!enable) dropTouch();
}

/// Ends a drag. Taps and scrolls go on, and a sidebar that rests at its edge goes on taking them: with automatic spins
/// this is called every second.
void ActivityTheme_B_Move_Node::updateMoveEnable(bool enable) {
    if (touchArea == Area::icon_move || touchArea == Area::list_move || touchArea == Area::item_move) dropTouch();
    // Repeated calls with the same value leave the count of locked drags and the tip as they are.
    if (std::exchange(_moveEnable, enable) != enable) {
        _touchMoveUnable = 0;
        ui_icon->updateIconLockTipShow(false);
    }
    if (position() != edgePoint(position().y)) moveToSide();
}

void ActivityTheme_B_Move_Node::updateTouchEnable(bool enable) {
    _touchAllowed = enable;
    if (!enable) dropTouch();
    updateMoveEnable(enable);
}

}
