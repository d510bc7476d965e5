/*
 * Lays out the sidebar's entries in a column, unfolds and folds the panel around them, scrolls
 * them and tells which part a point hits. The rows in list_data hold handles to entries and tips
 * that live under two separate parents, and refreshList brings order and positions in line after a
 * change. Heights and scrolling meet in setOffset, which places both parents and then informs the
 * tips. view_height is the height at this moment and view_dst_height the one being headed for;
 * during an unfolding they differ.
 */
#include "src/Hosts/ActivityTheme/Portrait/SidebarPanel.h"

#include "engine/scene/Action.h"
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

namespace panel {
// Content is 5 plus 115 a row: 350 for three rows, 465 for four, which is more than the tallest
// panel of 451.
constexpr float kRow = 115, kHalfRow = kRow / 2, kTopGap = 5;
constexpr float kCollapsed = 54, kTallest = 451;
constexpr float list_touch_width = 106;  // where the entries take touches
constexpr float kClipWidth = 1200;       // the entries' own bubbles reach far to both sides
constexpr float kGroundWidth = 137;
constexpr float kGrowthPerFrame = 20;
constexpr float kFramesBeforeExpanding = 10, kFramesAfterCollapsing = 5;
constexpr float kTipMargin = 15;
constexpr int actionTag_list_move = 2, actionTag_list_show = 3;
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
    _clip = libUI::createContainer(*this, {-kClipWidth / 2, 0, kClipWidth, kCollapsed});
    _clip->setNoStep(true);
    list_node = libUI::createNode(*_clip);
    list_node->setNoStep(true);
    bg_top_mask = skinned("ingame_sidebar_mask1_", {});
    bg_bottom_mask = skinned("ingame_sidebar_mask2_", {0, 13});
    hide_sp_normal = skinned("sidebar_hide_normal_", {0, view_y / 2});
    hide_sp_pressed = skinned("sidebar_hide_pressed_", {0, view_y / 2});
    if (hide_sp_normal) hide_sp_normal->setName("hide_sp_normal");
    // Lies outside the clip, so the tips are not cut off at the panel's edge.
    tip_node = libUI::createNode(*this);
    updateListBtn(false);
    // Gives all parts their collapsed size before the first showing.
    playActionShowList(false, true);
}

// ---- Entries ----

void SidebarPanel::add(std::string_view id, Own<Node> entry, bool isLeft) {
    // The entry's own scale is kept, as click feedback shrinks it and has to find the way back.
    Row row{.id = std::string(id), .ori_scale = entry->scale()};
    // An id already in the list is replaced: its old entry and tip leave the scene before the new
    // ones come.
    for (const NodeHandle& earlier : drop(row.id)) libUI::removeNode(earlier.get());
    row.order = sidebarSortKey(getBListOrder(row.id), count());
    sidebar().addCommmonSidebarIconBg(*entry);
    if (const auto make = ActivityThemeConfig::getInstance().getBListTipClass(row.id)) {
        row.tip = tip_node->addChild(make(row.id, ActivityThemeBaseListTip::kListTag));
        row.tip->setScale(0.8f);
        row.tip->onChangeSide(isLeft);
    }
    row.node = list_node->addChild(std::move(entry));
    list_data.push_back(std::move(row));
    refreshList();
}

// Takes the row out of the list but leaves its nodes in the scene. Removing them and calling
// refreshList is up to the caller.
std::vector<NodeHandle> SidebarPanel::drop(std::string_view id) {
    const auto row = std::ranges::find(list_data, id, &Row::id);
    if (row == list_data.end()) return {};
    std::vector<NodeHandle> nodes{row->node, row->tip.get()};
    list_data.erase(row);
    return nodes;
}

void SidebarPanel::refreshList() {
    // An entry may have removed itself.
    for (const Row& row : list_data)
        if (!row.node) libUI::removeNode(row.tip.get());
    std::erase_if(list_data, [](const Row& row) { return !row.node; });
    std::ranges::stable_sort(list_data, {}, &Row::order);
    // Rows hang down from the list's top: centres at -62.5, -177.5 and so on.
    Vec2 position{0, -panel::kTopGap - panel::kHalfRow};
    for (const Row& row : list_data) {
        row.node->setPosition(position);
        if (row.tip) row.tip->setPosition(position);
        position.y -= panel::kRow;
    }
    // Fewer rows may leave the old offset too large, so it is clamped again.
    setOffset(list_offset);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::SIDEBAR_IS_EXISTS);
}

void SidebarPanel::refreshListOrder() {
    for (Row& row : list_data) row.order = reorderedSortKey(getBListOrder(row.id), row.order);
    refreshList();
}

const SidebarPanel::Row* SidebarPanel::find(std::string_view id) const {
    const auto row = std::ranges::find(list_data, id, &Row::id);
    // A row whose entry has gone counts as absent. The pointer holds only until list_data changes.
    return row != list_data.end() && row->node ? &*row : nullptr;
}

// Counts living entries, while contentHeight counts rows, including those whose entry has gone,
// until refreshList drops them.
int SidebarPanel::count() const {
    return static_cast<int>(std::ranges::count_if(list_data, [](const Row& row) { return row.node.alive(); }));
}

Node* SidebarPanel::entry(std::string_view id) const {
    const Row* row = find(id);
    return row ? row->node.get() : nullptr;
}

bool SidebarPanel::holds(const Node& entry) const { return entry.parent() == list_node.get(); }

// ---- Height ----

float SidebarPanel::contentHeight() const {
    return panel::kTopGap + panel::kRow * static_cast<float>(list_data.size());
}

float SidebarPanel::expandedHeight() const { return scrolls() ? panel::kTallest : contentHeight(); }

// Starts the panel growing or shrinking and returns the seconds it takes, for the caller to time
// its fades by; quiet sets the height at once and returns 0.
float SidebarPanel::playActionShowList(bool show, bool quiet) {
    using namespace panel;
    stopAction(actionTag_list_show);
    view_dst_height = show ? expandedHeight() : kCollapsed;
    if (quiet) {
        updateListViewHeight(view_dst_height);
        return 0;
    }
    const float way = show ? view_dst_height - view_height : view_height - view_dst_height;
    // From 54 to 350 is 296, so 15 frames at 20 each. With the 10 frames of delay, opening takes
    // about 0.42 s; closing, with 5 more at its end, about 0.33 s.
    const float frames = std::max(0.0f, std::ceil(way / kGrowthPerFrame));
    const auto grow = [this, from = view_height](Node&, float part) {
        updateListViewHeight(std::lerp(from, view_dst_height, part));
    };
    run(action::sequence(action::wait(show ? kFramesBeforeExpanding / 60 : -1), action::tween(frames / 60, grow)),
        actionTag_list_show);
    return (frames + (show ? kFramesBeforeExpanding : kFramesAfterCollapsing)) / 60;
}

void SidebarPanel::updateListViewHeight(float height) {
    view_height = height;
    const float top = height + 4;
    _clip->setSize({panel::kClipWidth, height});
    if (_background) {
        _background->setSize({panel::kGroundWidth, top - view_y});
        // The ground reaches from view_y up to 4 above the view, and its position is the middle of
        // that.
        _background->setPosition({0, (top + view_y) / 2});
    }
    if (bg_top_mask) bg_top_mask->setPosition({0, top - 17});
    // Entries and tips hang from the top edge, so they have to follow each change of height.
    setOffset(list_offset);
}

// ---- Scrolling ----

void SidebarPanel::setOffset(float offset) {
    // The limit comes from the height being headed for, so the offset is not squeezed while the
    // panel is still growing. With content of 465 in a view of 451 it stays between 0 and 14.
    list_offset = std::clamp(offset, 0.0f, std::max(0.0f, contentHeight() - view_dst_height));
    // The x of half the clip's width undoes the clip's own shift to the left, which puts the
    // entries back on the panel's middle.
    list_node->setPosition({panel::kClipWidth / 2, view_height + list_offset});
    tip_node->setPosition({0, view_height + list_offset});
    libUI::setNodeVisible(bg_top_mask.get(), scrolls());
    libUI::setNodeVisible(bg_bottom_mask.get(), scrolls());
    updateListTip();
}

void SidebarPanel::resetScroll() {
    // A glide still running would set its own offset again on the next frame.
    stopAction(panel::actionTag_list_move);
    setOffset(0);
}

void SidebarPanel::jumpTo(std::string_view id) {
    const Node* node = entry(id);
    if (!node) return;
    // The height of the entry's centre above the panel's bottom once the panel has its full
    // height.
    const float y = view_dst_height + list_offset + node->position().y;
    if (y + panel::kHalfRow < view_dst_height && y - panel::kHalfRow > 0) return;
    stopAction(panel::actionTag_list_move);
    // For a centre at y = -20 this asks for 77.5, the distance to 57.5, where the entry would
    // stand whole at the bottom.
    updateListScroll(panel::kHalfRow - y);
}

// Returns true only if a glide has started, so the caller can tell whether there is one to wait
// for.
bool SidebarPanel::glideTo(std::string_view id) {
    using namespace panel;
    if (!scrolls()) return false;
    stopAction(actionTag_list_move);
    const Node* node = entry(id);
    const float y = view_dst_height + list_offset + (node ? node->position().y : 0);
    // The shortest way that shows the entry whole. In a view of 451 the centre must lie between
    // 57.5 and 388.5, so y = 20 moves by 37.5 and y = 200 not at all. An id without an entry
    // stands for the list's top and takes the list back to offset 0.
    const float way = std::max(kHalfRow, std::min(y, view_dst_height - kTopGap - kHalfRow)) - y;
    if (way == 0) return false;
    const auto glide = [this, from = list_offset, way](Node&, float part) { setOffset(from + way * part); };
    run(action::tween(kScrollSeconds, glide), actionTag_list_move);
    return true;
}

void SidebarPanel::updateListTip() {
    // Goes through a copy, because an entry or tip that is called here may change list_data.
    for (const Row& row : std::vector(list_data)) {
        if (!row.node) continue;
        const float y = list_offset + row.node->position().y;
        // y is 0 at the view's top edge and -view_height at its bottom. A centre between 0 and
        // -15, or up to 15 below the bottom, gets neither flag; beyond those margins quiet is set.
        const bool show = y > -view_height && y < -panel::kTipMargin;
        const bool quiet = y > 0 || y < -view_height - panel::kTipMargin;
        if (auto* entry = dynamic_cast<ActivityThemeEntryNode*>(row.node.get()))
            entry->onActivityThemeBListScroll(show, quiet);
        if (row.tip) row.tip->onActivityThemeBListScroll(show, quiet);
    }
}

// ---- Touches ----

bool SidebarPanel::isInEntryStrip(Vec2 point) const {
    return std::abs(point.x) < panel::list_touch_width / 2 && point.y > 0 && point.y < view_height;
}

std::optional<std::string> SidebarPanel::entryAt(Vec2 point) const {
    if (!isInEntryStrip(point)) return {};
    // Each entry answers for a band of 115 around its centre, so neighbouring bands meet without a
    // gap.
    for (const Row& row : list_data)
        if (row.node && std::abs(point.y - view_height - list_offset - row.node->position().y) < panel::kHalfRow)
            return row.id;
    return {};
}

bool SidebarPanel::isOnCollapseButton(Vec2 point) const {
    // The pressed picture's box serves for the hit test even while that picture is hidden. Without
    // the picture nothing hits.
    return hide_sp_pressed && hide_sp_pressed->boundingBox().contains(point);
}

void SidebarPanel::updateListBtn(bool pressed) {
    libUI::setNodeVisible(hide_sp_normal.get(), !pressed);
    libUI::setNodeVisible(hide_sp_pressed.get(), pressed);
}

void SidebarPanel::changeIconClickFeedback(std::string_view id) {
    // The last entry gets its scale back before the new one shrinks. Both start from ori_scale, so
    // pressing the same entry again does not make it smaller and smaller.
    if (const Row* row = find(std::exchange(lastFeedbackIcon, id))) row->node->setScale(row->ori_scale);
    if (const Row* row = find(id)) row->node->setScale(row->ori_scale * 0.9f);
}

}
