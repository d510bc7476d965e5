/*
 * Lays out the open sidebar as a column of entries that can grow, collapse and scroll. Rows are
 * kept sorted, and refreshList places them downwards from y = 0 of a container that hangs from the
 * list's upper edge. The entries sit inside a clip, while their tips sit in a second container
 * outside it so that they are not cut off. Changes of rows, height or scroll end in setOffset,
 * which limits the scroll, moves both containers together and tells entries and tips whether they
 * are in view. _height is what is drawn now, _targetHeight where it is heading.
 */
#include "src/Systems/ActivityTheme/Portrait/SidebarPanel.h"

#include "engine/scene/Action.h"
#include "src/Systems/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

namespace panel {
constexpr float kRow = 115, kHalfRow = kRow / 2, kTopGap = 5;
constexpr float kCollapsed = 54, kTallest = 451;
constexpr float kStripWidth = 106;  // where the entries take touches
constexpr float kClipWidth = 1200;  // the entries' own bubbles reach far to both sides
constexpr float kGroundWidth = 137;
constexpr float kGrowthPerFrame = 20;
constexpr float kFramesBeforeExpanding = 10, kFramesAfterCollapsing = 5;
constexpr float kTipMargin = 15;
constexpr int kScrollAction = 2, kHeightAction = 3;
}

}

SidebarPanel::SidebarPanel() {
    using namespace panel;
    setName("list");
    setVisible(false);
    const auto skinned = [this](std::string_view stem, Vec2 position) {
        return libUI::createSprite(*this, sidebar().getSkinImage(stem), {position});
    };
    if (auto ground = Scale9Sprite::create(sidebar().getSkinImage("sidebar_bg_"), {0, 40, kGroundWidth, 440}))
        _background = addChild(std::move(ground));
    // The clip starts half its width to the left, so the entries' container is later set 600 to
    // the right to bring them back to the panel's middle.
    _clip = libUI::createContainer(*this, {-kClipWidth / 2, 0, kClipWidth, kCollapsed});
    _clip->setNoStep(true);
    _entries = libUI::createNode(*_clip);
    _entries->setNoStep(true);
    _topMask = skinned("ingame_sidebar_mask1_", {});
    _bottomMask = skinned("ingame_sidebar_mask2_", {0, 13});
    _buttonNormal = skinned("sidebar_hide_normal_", {0, kBottom / 2});
    _buttonPressed = skinned("sidebar_hide_pressed_", {0, kBottom / 2});
    if (_buttonNormal) _buttonNormal->setName("hide_sp_normal");
    _tips = libUI::createNode(*this);
    pressCollapseButton(false);
    // Gives clip, background and masks their first sizes; it must come after they have been
    // created.
    playActionShowList(false, true);
}

// ---- Entries ----

void SidebarPanel::add(std::string_view id, Own<Node> entry, bool isLeft) {
    // The scale is noted before anything is pressed, so that releaseEntry can restore it.
    Row row{.id = std::string(id), .ownScale = entry->scale()};
    // An entry with an id already listed replaces the old one. This precedes count() below, which
    // would otherwise include the row being replaced.
    for (const NodeHandle& earlier : drop(row.id)) libUI::removeNode(earlier.get());
    row.sortKey = sidebarSortKey(getBListOrder(row.id), count());
    sidebar().addCommmonSidebarIconBg(*entry);
    if (const auto make = ActivityThemeConfig::getInstance().getBListTipClass(row.id)) {
        row.tip = _tips->addChild(make(row.id, ActivityThemeBaseListTip::kListTag));
        row.tip->setScale(0.8f);
        row.tip->onChangeSide(isLeft);
    }
    row.node = _entries->addChild(std::move(entry));
    _rows.push_back(std::move(row));
    refreshList();
}

// Only forgets the row. The entry and its tip stay in the scene and are handed to the caller, who
// decides what becomes of them; the remaining rows do not move up until refreshList.
std::vector<NodeHandle> SidebarPanel::drop(std::string_view id) {
    const auto row = std::ranges::find(_rows, id, &Row::id);
    if (row == _rows.end()) return {};
    std::vector<NodeHandle> nodes{row->node, row->tip.get()};
    _rows.erase(row);
    return nodes;
}

void SidebarPanel::refreshList() {
    // An entry may have removed itself.
    for (const Row& row : _rows)
        if (!row.node) libUI::removeNode(row.tip.get());
    // Rows whose entry is gone can be erased only after the loop above has removed their tips,
    // because the row holds the handle to the tip.
    std::erase_if(_rows, [](const Row& row) { return !row.node; });
    std::ranges::stable_sort(_rows, {}, &Row::sortKey);
    // The first centre lies at -62.5, the next at -177.5, and so on by one row height.
    Vec2 position{0, -panel::kTopGap - panel::kHalfRow};
    for (const Row& row : _rows) {
        row.node->setPosition(position);
        if (row.tip) row.tip->setPosition(position);
        position.y -= panel::kRow;
    }
    // Fewer rows may leave the old scroll too large, so it is limited again for the new content.
    setOffset(_offset);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::SIDEBAR_IS_EXISTS);
}

void SidebarPanel::refreshListOrder() {
    for (Row& row : _rows) row.sortKey = reorderedSortKey(getBListOrder(row.id), row.sortKey);
    refreshList();
}

const SidebarPanel::Row* SidebarPanel::find(std::string_view id) const {
    const auto row = std::ranges::find(_rows, id, &Row::id);
    // A row whose entry has been destroyed counts as not found, though it stays in _rows until the
    // next refreshList.
    return row != _rows.end() && row->node ? &*row : nullptr;
}

int SidebarPanel::count() const {
    return static_cast<int>(std::ranges::count_if(_rows, [](const Row& row) { return row.node.alive(); }));
}

Node* SidebarPanel::entry(std::string_view id) const {
    const Row* row = find(id);
    return row ? row->node.get() : nullptr;
}

bool SidebarPanel::holds(const Node& entry) const { return entry.parent() == _entries.get(); }

// ---- Height ----

float SidebarPanel::contentHeight() const { return panel::kTopGap + panel::kRow * static_cast<float>(_rows.size()); }

float SidebarPanel::expandedHeight() const { return scrolls() ? panel::kTallest : contentHeight(); }

// Returns the seconds until the list has settled, 0 when quiet. From 54 to 350 the way is 296,
// which at 20 a frame rounds up to 15 frames; with the 10 frames of waiting that gives 25/60 s.
// Collapsing the same way gives 20/60 s.
float SidebarPanel::playActionShowList(bool show, bool quiet) {
    using namespace panel;
    // A growth still running would otherwise go on setting the height after a quiet change.
    stopAction(kHeightAction);
    _targetHeight = show ? expandedHeight() : kCollapsed;
    if (quiet) {
        setHeight(_targetHeight);
        return 0;
    }
    const float way = show ? _targetHeight - _height : _height - _targetHeight;
    const float frames = std::max(0.0f, std::ceil(way / kGrowthPerFrame));
    const auto grow = [this, from = _height](Node&, float part) { setHeight(std::lerp(from, _targetHeight, part)); };
    run(action::sequence(action::wait(show ? kFramesBeforeExpanding / 60 : -1), action::tween(frames / 60, grow)),
        kHeightAction);
    return (frames + (show ? kFramesBeforeExpanding : kFramesAfterCollapsing)) / 60;
}

void SidebarPanel::setHeight(float height) {
    _height = height;
    const float top = height + 4;
    _clip->setSize({panel::kClipWidth, height});
    if (_background) {
        _background->setSize({panel::kGroundWidth, top - kBottom});
        _background->setPosition({0, (top + kBottom) / 2});
    }
    if (_topMask) _topMask->setPosition({0, top - 17});
    // Entries hang from the upper edge, so they have to be moved whenever it does.
    setOffset(_offset);
}

// ---- Scrolling ----

void SidebarPanel::setOffset(float offset) {
    // With content of 465 and a target of 451 the scroll may reach 14. The inner maximum keeps the
    // upper limit at 0 for content shorter than the list, as std::clamp needs ordered limits.
    _offset = std::clamp(offset, 0.0f, std::max(0.0f, contentHeight() - _targetHeight));
    _entries->setPosition({panel::kClipWidth / 2, _height + _offset});
    _tips->setPosition({0, _height + _offset});
    libUI::setNodeVisible(_topMask.get(), scrolls());
    libUI::setNodeVisible(_bottomMask.get(), scrolls());
    updateListTip();
}

void SidebarPanel::resetScroll() {
    // A glide still running would set its own offset again on its next frame.
    stopAction(panel::kScrollAction);
    setOffset(0);
}

void SidebarPanel::jumpTo(std::string_view id) {
    const Node* node = entry(id);
    if (!node) return;
    // The centre of the entry above the lower edge, reckoned with the target height, so it also
    // holds while the list is still growing.
    const float y = _targetHeight + _offset + node->position().y;
    if (y + panel::kHalfRow < _targetHeight && y - panel::kHalfRow > 0) return;
    stopAction(panel::kScrollAction);
    // An entry not wholly in view is brought half a row above the lower edge: at y = -20 it lacks
    // 77.5.
    scrollBy(panel::kHalfRow - y);
}

// Returns whether a glide has begun, so false also means that the entry is in view already or the
// list does not scroll.
bool SidebarPanel::glideTo(std::string_view id) {
    using namespace panel;
    if (!scrolls()) return false;
    stopAction(kScrollAction);
    const Node* node = entry(id);
    // An unknown id counts as position 0, above the first entry, which makes the list glide back
    // to its top.
    const float y = _targetHeight + _offset + (node ? node->position().y : 0);
    // At a target of 451 the centre must lie between 57.5 and 388.5. An entry at 20 needs 37.5
    // more, one at 200 needs nothing.
    const float way = std::max(kHalfRow, std::min(y, _targetHeight - kTopGap - kHalfRow)) - y;
    if (way == 0) return false;
    const auto glide = [this, from = _offset, way](Node&, float part) { setOffset(from + way * part); };
    run(action::tween(kScrollSeconds, glide), kScrollAction);
    return true;
}

void SidebarPanel::updateListTip() {
    // Works on a copy of the rows, so that a callback which changes the list does not break the
    // loop.
    for (const Row& row : std::vector(_rows)) {
        if (!row.node) continue;
        const float y = _offset + row.node->position().y;
        // Here y is measured from the upper edge, negative downwards. At a height of 451 a centre
        // at -62.5 shows; one at -10 does not, but is not quiet either; one at 5 or at -470 is
        // hidden quietly.
        const bool show = y > -_height && y < -panel::kTipMargin;
        const bool quiet = y > 0 || y < -_height - panel::kTipMargin;
        if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(row.node.get()))
            entry->onActivityThemeBListScroll(show, quiet);
        if (row.tip) row.tip->onActivityThemeBListScroll(show, quiet);
    }
}

// ---- Touches ----

bool SidebarPanel::isInEntryStrip(Vec2 point) const {
    return std::abs(point.x) < panel::kStripWidth / 2 && point.y > 0 && point.y < _height;
}

std::optional<std::string> SidebarPanel::entryAt(Vec2 point) const {
    if (!isInEntryStrip(point)) return {};
    for (const Row& row : _rows)
        if (row.node && std::abs(point.y - _height - _offset - row.node->position().y) < panel::kHalfRow) return row.id;
    return {};
}

bool SidebarPanel::isOnCollapseButton(Vec2 point) const {
    return _buttonPressed && _buttonPressed->boundingBox().contains(point);
}

void SidebarPanel::pressCollapseButton(bool pressed) {
    libUI::setNodeVisible(_buttonNormal.get(), !pressed);
    libUI::setNodeVisible(_buttonPressed.get(), pressed);
}

void SidebarPanel::pressEntry(std::string_view id) {
    _pressedId = id;
    // Starts from the entry's own scale and not the present one, so pressing twice does not shrink
    // it further.
    if (const Row* row = find(id)) row->node->setScale(row->ownScale * 0.9f);
}

void SidebarPanel::releaseEntry() {
    if (const Row* row = find(std::exchange(_pressedId, {}))) row->node->setScale(row->ownScale);
}

}
