/*
 * Keeps a scrollable column of entries sorted, places them in one content node and scrolls by
 * moving that node. Adding, removing and reordering end in reload, which sorts and places the
 * rows; drags, wheel turns and timed scrolls go through scrollTo. Both ways lead to setScrolled,
 * which holds the distance in range, moves the content and tells entries that they came into view
 * or left it. Telling can call back into this class, so rows may change under any loop that does
 * it.
 */
#include "src/Hosts/ActivityTheme/SidebarRows.h"

#include "engine/scene/Action.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kRowsTravel = 1;  // action tag
constexpr float kPressedEntry = 0.9f;
constexpr float kRowsWheelStep = 40;

// The cast yields null for an entry that is gone or of another type, and such an entry is passed
// over.
void tellEntry(const NodeHandle& node, bool inView) {
    auto* entry = dynamic_cast<ActivityThemeEntryNode*>(node.get());
    if (!entry) return;
    inView ? entry->onThemeListShow() : entry->onThemeListHide();
}

void recordEntryTouch(const std::string& id) {
    const int themeId = sidebar().getThemeId();
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::theme_side_bar_h},
                                                   {"msg", "theme_side_bar_horizon"},
                                                   {"btn", id},
                                                   {"tid", themeId ? Value(themeId) : Value("")}}));
}

}

SidebarRows::SidebarRows(float columnWidth) : _columnWidth(columnWidth) {
    setName("rows");
    setAnchor({});
    setSize(kView);
    setMark("isScrollView", true);  // the entries' buttons let a drag through
    _content = addChild(Node::create());
    _content->setPosition({kColumnX, kView.height});
    listen();
}

void SidebarRows::listen() {
    const auto inColumn = [this](const Touch& touch) {
        const Vec2 at = localPoint(touch.at);
        return std::abs(at.x - kColumnX) < _columnWidth / 2 && at.y > 0 && at.y < kView.height;
    };
    const auto follow = [this](const Touch& touch) {
        // A finger that moves up by 10 in this node's space adds 10 to the distance, so the rows
        // stay under it.
        scrollTo(_scrolled + localPoint(touch.at).y - localPoint(touch.previous).y);
    };
    addTouchListener(*this, {.began = inColumn, .moved = follow, .swallow = false});

    const auto turnWheel = [this](Vec2 at, Vec2 turn) {
        if (!Rect{0, 0, kView.width / 2, kView.height}.contains(localPoint(at))) return false;
        scrollTo(_scrolled - turn.y * kRowsWheelStep);
        return true;
    };
    addMouseListener(*this, {.scrolled = turnWheel});
}

// ---- Rows ----

void SidebarRows::add(std::string_view id, Own<Node> entry, int sortKey) {
    sidebar().addCommmonSidebarIconBg(*entry);
    addIconClickFeedback(*entry, id);
    entry->setName(id);
    // The row takes its pointer here, because entry is empty once it has been moved into the
    // content node.
    activityBOrderList.push_back({std::string(id), sortKey, entry.get()});
    _content->addChild(std::move(entry));
    reload();
}

void SidebarRows::remove(std::string_view id) {
    const auto index = getShowIndexById(id);
    if (!index) return;
    // Copied out first, since erasing the row destroys the handle in it.
    const NodeHandle entry = activityBOrderList[*index].entry;
    activityBOrderList.erase(activityBOrderList.begin() + *index);
    libUI::removeNode(entry.get());
    reload();
}

void SidebarRows::reorder() {
    for (Row& row : activityBOrderList) row.sortKey = reorderedSortKey(getBListOrder(row.id), row.sortKey);
    reload();
}

void SidebarRows::addIconClickFeedback(Node& entry, std::string_view id) {
    Button* button = libUI::createButton(entry, {}, "commonpics/kong.png", {.z = 1, .scale = 11});
    if (!button) return;
    button->setName("sendBtn");
    button->setSwallow(false);
    // The scale is read once, when the button is made: an entry at 0.8 shrinks to 0.72 while
    // pressed and returns to 0.8, whatever else has scaled it since. Only a press that ends on the
    // button's Ended event is recorded.
    button->setHandler([&entry, scale = entry.scale().x, id = std::string(id)](Button::Event event, const Touch&) {
        if (event == Button::Event::Moved) return;
        entry.setScale(event == Button::Event::Began ? scale * kPressedEntry : scale);
        if (event == Button::Event::Ended) recordEntryTouch(id);
    });
}

// Rows with equal keys keep their order, as the sort is stable. Entries that were in view are told
// that they left it, and setScrolled then tells those that are in view at their new places.
void SidebarRows::reload() {
    std::ranges::stable_sort(activityBOrderList, {}, &Row::sortKey);
    std::vector<NodeHandle> wereInView;
    for (int index = 0; index < count(); ++index) {
        Row& row = activityBOrderList[index];
        // Entries stand at the middle of their rows: -57.5 for the first, -172.5 for the second.
        if (row.entry) row.entry->setPosition({0, -(static_cast<float>(index) + 0.5f) * activityBListCellHeight});
        if (std::exchange(row.inView, false)) wereInView.push_back(row.entry);
    }
    // Told only after the loop, from copied handles, because an entry may change the list and so
    // invalidate the row references above.
    for (const NodeHandle& entry : wereInView) tellEntry(entry, false);
    setScrolled(_scrolled);
}

// An entry may add and remove rows when it is told, so the search starts over after each.
void SidebarRows::tellEntries() {
    for (int index = 0; index < count(); ++index) {
        Row& row = activityBOrderList[index];
        if (row.inView == reachesIntoView(index)) continue;
        // Changed before the entry is told, so that a nested call does not tell it the same again.
        row.inView = !row.inView;
        tellEntry(NodeHandle(row.entry), row.inView);
        // The loop's increment brings this back to 0. The row reference must not be used after the
        // telling.
        index = -1;
    }
}

std::optional<int> SidebarRows::getShowIndexById(std::string_view id) const {
    const auto found = std::ranges::find(activityBOrderList, id, &Row::id);
    if (found == activityBOrderList.end()) return {};
    return static_cast<int>(found - activityBOrderList.begin());
}

Node* SidebarRows::entry(std::string_view id) const {
    const auto index = getShowIndexById(id);
    return index ? activityBOrderList[*index].entry.get() : nullptr;
}

// Looks at the direct parent only, so a node deeper inside an entry does not count.
bool SidebarRows::holds(const Node& entry) const { return entry.parent() == _content.get(); }

// ---- Scrolling ----

bool SidebarRows::isShowIndexVisible(int index) const {
    const float top = static_cast<float>(index) * activityBListCellHeight - _scrolled;
    return top > 0 && top + activityBListCellHeight < kView.height;
}

// Any overlap is enough here, unlike in isShowIndexVisible. In a long list at distance 0, rows 0
// to 4 reach into the view of 503.7, while only rows 1 to 3 count as visible there.
bool SidebarRows::reachesIntoView(int index) const {
    const float top = static_cast<float>(index) * activityBListCellHeight - _scrolled;
    return top + activityBListCellHeight > 0 && top < kView.height;
}

// Ten rows are 1150 high and scroll up to 646.3; four fit, so their limit is 0. The inner max
// keeps the upper bound from going below the lower, which std::clamp does not allow.
float SidebarRows::clamped(float distance) const {
    return std::clamp(distance, 0.0f,
                      std::max(0.0f, static_cast<float>(count()) * activityBListCellHeight - kView.height));
}

void SidebarRows::scrollTo(float distance, float seconds) {
    // A new scroll ends the running one, which would otherwise go on setting the distance.
    stopAction(kRowsTravel);
    if (seconds <= 0) return setScrolled(distance);
    const auto step = [this, from = _scrolled, to = clamped(distance)](Node&, float covered) {
        // Each step is clamped again, as the list may have become shorter since the motion began.
        setScrolled(std::lerp(from, to, covered));
    };
    run(action::tween(seconds, step), kRowsTravel);
}

void SidebarRows::setScrolled(float distance) {
    _scrolled = clamped(distance);
    _content->setPosition({kColumnX, kView.height + _scrolled});
    // Comes last, so that entries are told when the content already stands at its new place.
    tellEntries();
}

}
