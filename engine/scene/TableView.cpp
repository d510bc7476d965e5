/*
 * Shows a long list with cell nodes only for the rows in view. reloadData() asks the source for
 * count and sizes and adds them up into `ends`; showCells() searches `ends` for the visible rows,
 * takes cells back from rows that left the view, and fills what is new or stale. Scrolling needs
 * only the second step, resizing both. While the source's callbacks run, `busy` puts off any call
 * that would change the shared rows.
 */
#include "engine/base/Guard.h"
#include "engine/scene/Action.h"
#include "engine/scene/Lists.h"

namespace ravo {

struct TableView::Cells {
    struct Row {
        int index;
        NodeHandle cell;
        bool stale = true;  // to be filled
    };
    Source source;
    std::vector<Size> sizes;
    std::vector<float> ends;  // of each row, counted along the list from the start of the first
    std::vector<Row> shown;
    std::vector<NodeHandle> spare;  // hidden; they stay in the tree, so that one of them may be calling right now
    bool busy = false;              // filling cells: what a fill asks of the list waits for the next frame
    bool resizing = false;          // the rows may be others by now: none is filled before they are counted
};

TableView::TableView(Size size, Direction direction, Source source)
    : ScrollView(size, direction), _cells(std::make_unique<Cells>()) {
    _cells->source = std::move(source);
    reloadData();
}
TableView::~TableView() = default;

void TableView::setSize(Size size) {
    if (!_cells) return ScrollView::setSize(size);
    _cells->resizing = true;
    ScrollView::setSize(size);
    _cells->resizing = false;
    reloadData();
}

void TableView::reloadData() {
    Cells& cells = *_cells;
    // Run from within a fill, this would clear the sizes that showCells() is still looping over.
    if (cells.busy) return run(action::sequence(action::wait(0), action::call([this] { reloadData(); })));

    const bool across = direction() == Direction::Horizontal;
    const int count = cells.source.count ? std::max(0, cells.source.count()) : 0;
    // Negative, infinite and NaN lengths count as 0, so `ends` never falls and the binary search
    // in showCells() holds.
    const auto length = [](float given) { return given > 0 && std::isfinite(given) ? given : 0; };
    cells.sizes.clear();
    cells.ends.clear();
    float end = 0;
    for (int i = 0; i < count; ++i) {
        const Size size = cells.source.cellSize(i);
        cells.sizes.push_back({length(size.width), length(size.height)});
        cells.ends.push_back(end += across ? cells.sizes[i].width : cells.sizes[i].height);
    }
    // Cells stay with their rows but are placed and filled again, since sizes and content may both
    // have changed.
    for (auto& row : cells.shown) row.stale = true;
    // Rows of a vertical list are placed from the top of the inner node, so its height must be set
    // before showCells().
    setInnerSize(across ? Size{end, size().height} : Size{size().width, end});
    showCells();
}

void TableView::scrolled() {
    if (_cells && !_cells->resizing) showCells();
    ScrollView::scrolled();
}

void TableView::showCells() {
    Cells& cells = *_cells;
    if (cells.busy) return run(action::sequence(action::wait(0), action::call([this] { showCells(); })));

    // The rows that meet the view, as places in `ends`.
    const bool across = direction() == Direction::Horizontal;
    // The inner node's origin is at its bottom, so a vertical list turns its offset round: inner
    // height 1000, view 300 and offset -700 give 0, the top of the list; offset 0 gives 700.
    const float from = across ? -offset().x : inner().size().height + offset().y - size().height;
    const float to = from + (across ? size().width : size().height);
    const auto& ends = cells.ends;
    // With ends 50, 100, 150 and a view from 50 to 120, the first end beyond 50 is that of row 1;
    // rows 1 and 2 start before 120, so `last` becomes 3.
    const int first = static_cast<int>(std::upper_bound(ends.begin(), ends.end(), from) - ends.begin());
    int last = first;
    while (last < static_cast<int>(ends.size()) && (last == 0 ? 0 : ends[last - 1]) < to) ++last;
    const auto shows = [&](int index) {
        return index >= first && index < last && (across ? cells.sizes[index].width : cells.sizes[index].height) > 0;
    };

    cells.busy = true;
    // Cells are given back before new ones are sought, so a row that scrolls in can take the cell
    // of one that just left.
    std::erase_if(cells.shown, [&](const Cells::Row& row) {
        if (row.cell && shows(row.index)) return false;
        if (row.cell) {
            row.cell->setVisible(false);
            cells.spare.push_back(row.cell);
        }
        return true;
    });
    for (int i = first; i < last; ++i) {
        if (!shows(i)) continue;
        auto row =
            std::find_if(cells.shown.begin(), cells.shown.end(), [&](const auto& each) { return each.index == i; });
        if (row == cells.shown.end()) {
            std::erase_if(cells.spare, [](const NodeHandle& each) { return !each; });
            NodeHandle cell;
            if (!cells.spare.empty()) {
                cell = cells.spare.back();
                cells.spare.pop_back();
            } else {
                Own<Node> made = cells.source.newCell ? cells.source.newCell() : nullptr;
                cell = inner().addChild(made ? std::move(made) : Node::create());
            }
            row = cells.shown.insert(row, {i, cell});
        }
        if (!row->stale) continue;
        row->stale = false;
        const NodeHandle cell = row->cell;
        const Rect box = cellBox(i);
        cell->setVisible(true);
        cell->setPosition({box.x, box.y});
        if (cells.source.fill) guard("list cell", [&] { cells.source.fill(*cell, i); });
    }
    cells.busy = false;
}

// Null for a row out of view, as it has no cell.
Node* TableView::cellAtIndex(int index) const {
    for (const auto& row : _cells->shown)
        if (row.index == index) return row.cell.get();
    return nullptr;
}

Rect TableView::cellBox(int index) const {
    if (index < 0 || index >= static_cast<int>(_cells->ends.size())) return {};
    const Size size = _cells->sizes[index];
    const float end = _cells->ends[index];
    if (direction() == Direction::Horizontal) return {end - size.width, 0, size.width, size.height};
    return {0, inner().size().height - end, size.width, size.height};
}

void TableView::scrollToIndex(int index, float seconds) {
    const Rect box = cellBox(index);
    if (box == Rect{}) return;
    const bool across = direction() == Direction::Horizontal;
    // A row from 200 to 250 in an inner height of 1000 has its top at 800; a view of 300 gets
    // offset -500, which showCells() reads as `from` 200.
    setOffset(across ? Vec2{-box.x, 0} : Vec2{0, size().height - box.top()}, seconds);
}

}
