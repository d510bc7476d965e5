/*
 * Fills the leaderboard page: a podium for the first three ranks, a scrolling list, and the
 * player's own row pinned over it. The rank data is read from the controller on each update, while
 * the layout rules hold the row count and work out the sizes and positions. The page is filled
 * when it is first shown; after that, updateLeaderBoardNode has to be called to bring in new data.
 */
#include "src/Systems/Razodod/Main/BCLeaderboardTab.h"

#include "src/Systems/Razodod/Main/BC_Leaderboard_Item_Node.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/CommonHead.h"

#include <cstdlib>

namespace ravo {

// The page owns the player's row and the tab only refers to it, so the page must outlive the tab's
// use of it.
BCLeaderboardTab::BCLeaderboardTab(Node& page, bool isPortrait)
    : _page(page),
      _rules{.isPortrait = isPortrait},
      _ownRow(*nodeAt(page, "node_right.own_node")
                   .addChild(std::make_unique<BC_Leaderboard_Item_Node>(BCRowType::MySelf, isPortrait))) {
    addTouchEvent(&nodeAt(page, "node_left.btn_prize"), [] { razodod().showRankRewardDialog(); });
    addTouchEvent(&nodeAt(page, "node_left.btn_hall"), [] { razodod().showHallOfFameDialog(); });
}

/// The list keeps to the right edge, and the podium to the middle of the room that is left: it stays where it is.
void BCLeaderboardTab::adapt(float extra) {
    if (_rules.isPortrait) return;
    bcView::shift(nodeAt(_page, "node_right"), {extra / 2, 0});
    bcView::shift(nodeAt(_page, "node_no"), {extra / 2, 0});
}

void BCLeaderboardTab::updateLeaderBoardShow(bool show) {
    _page.setVisible(show);
    // The flag is set only by a call that shows the page, so hiding it beforehand doesn't use up
    // the first fill.
    if (!show || std::exchange(_wasShown, true)) return;
    updateLeaderBoardNode();
    // There is no table if the list was empty.
    if (_table) _table->scrollToIndex(0);
}

void BCLeaderboardTab::updateLeaderBoardNode() {
    // Set first, because the table and the layout rules below both depend on the row count.
    _rules.rows = static_cast<int>(razodod().getRankList().size());
    updateTopThree();
    nodeAt(_page, "node_no").setVisible(_rules.rows == 0);
    nodeAt(_page, "node_right").setVisible(_rules.rows > 0);
    // With no rows the right side, own row included, is hidden, and only the podium and the empty
    // notice were updated.
    if (_rules.rows == 0) return;

    if (const BCRankRow* own = razodod().getRankSelf()) _ownRow.updateMySelfNode(*own);
    showLeaderBoardTableView();
    // Comes after the table is made, since the pinned place depends on its scroll offset.
    updatePinnedRow();

    const bool isAtTop = razodod().getPlayerLevel().level >= razodod().getMaxLevel();
    Node& title = nodeAt(_page, "node_right.title");
    bcView::setText(
        title, {isAtTop ? "RAZODOD_UZEDEREZU.highter_rank_greater_prizes" : "RAZODOD_UZEDEREZU.reach_level_x_get_on"});
    title.setPosition({0, _rules.titleY()});
}

void BCLeaderboardTab::updateTopThree() {
    for (int rank = 1; rank <= 3; ++rank) {
        Node& head = nodeAt(_page, "node_left.node_" + std::to_string(rank));
        const BCRankRow* row = razodod().getRankData(rank);
        // A rank nobody holds hides its head instead of showing an old one.
        head.setVisible(row != nullptr);
        if (!row) continue;
        ctorUIComponent<CommonHead>(&head).updateHead(
            {.user_icon_id = std::atoll(row->user_icon_id.c_str()), .head_size = _rules.isPortrait ? 66.f : 55.f});
    }
}

void BCLeaderboardTab::showLeaderBoardTableView() {
    // The table is built once. Later calls only reload it, and it then asks for the current row
    // count.
    if (_table) return _table->reloadData();
    const Size row{_rules.viewSize().width, _rules.rowHeight()};
    const auto newCell = [row, isPortrait = _rules.isPortrait] {
        Own<Node> cell = Node::create();
        cell->addChild(std::make_unique<BC_Leaderboard_Item_Node>(BCRowType::Item, isPortrait))
            ->setPosition(row.center());
        return cell;
    };
    const auto fill = [](Node& cell, int index) {
        // Table indexes start at 0 and ranks at 1, so the first cell shows rank 1.
        cell.item<BC_Leaderboard_Item_Node>("leaderboard_item")->displayLeaderBoardItem(index + 1);
    };
    TableView::Source source{[this] { return _rules.rows; }, [row](int) { return row; }, newCell, fill};
    auto table = std::make_unique<TableView>(_rules.viewSize(), Direction::Vertical, std::move(source));
    table->setName("leaderboardTableView");
    // With the anchor in the corner, moving back by half the view size centres the table on its
    // parent's origin.
    table->setAnchor({});
    table->setPosition(Vec2{} - _rules.viewSize().center());
    table->setBounces(false);
    table->setOnScroll([this] { updatePinnedRow(); });
    _table = nodeAt(_page, "node_right.tableview").addChild(std::move(table));
}

void BCLeaderboardTab::updatePinnedRow() {
    const BCRankRow* own = razodod().getRankSelf();
    // No value means the row needs no pinning, or that the player has no rank; the holder is then
    // hidden. It runs on every scroll, so it only moves and toggles the holder and leaves the
    // row's content alone.
    const std::optional<float> y = own ? _rules.pinnedY(own->placing, _table->offset().y) : std::nullopt;
    Node& holder = *_ownRow.parent();
    holder.setVisible(y.has_value());
    if (y) holder.setPosition({0, *y});
}

}
