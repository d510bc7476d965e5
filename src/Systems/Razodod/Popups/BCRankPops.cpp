/*
 * Fills the two rank popups with scrolling lists built by one shared helper. Each popup describes
 * its list in a RankList: the size, the count, how a row is made and how it is filled. The helper
 * turns that into a table source, whose cells are created empty and get their content by row
 * number. Prize bands have a fixed count, while the hall of fame takes its count from the
 * controller when its controls load.
 */
#include "src/Systems/Razodod/Popups/BCRankPops.h"

#include "engine/scene/Lists.h"
#include "src/Common/Nodes.h"
#include "src/Include/Screen.h"
#include "src/Systems/Razodod/Main/BC_Leaderboard_Item_Node.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

namespace ravo {

namespace {

constexpr int kPrizeBands = 5;

struct RankList {
    Size view;
    float rowHeight;
    int count;
    std::function<Own<Node>()> makeRow;
    std::function<void(Node& row, int number)> showRow;  ///< from 1
};

// The lambdas capture the RankList by value, because the table goes on calling them after the
// caller's temporary is gone.
void addRankList(Node& holder, const RankList& list) {
    const Size cellSize{list.view.width, list.rowHeight};
    const auto newCell = [=] {
        Own<Node> cell = Node::create();
        cell->addChild(list.makeRow())->setPosition(cellSize.center());
        return cell;
    };
    // The row must stay the cell's first child, as it is looked up by that place. Table index 0
    // becomes number 1.
    const auto fill = [=](Node& cell, int index) { list.showRow(*cell.children().front(), index + 1); };
    TableView::Source source{[=] { return list.count; }, [=](int) { return cellSize; }, newCell, fill};
    Node* table = holder.addChild(std::make_unique<TableView>(list.view, Direction::Vertical, std::move(source)));
    table->setAnchor({});
    // Shifts the table back by half its view, so that it is centred on the holder: a view of 650 x
    // 420 goes to (-325, -210).
    table->setPosition(Vec2{} - list.view.center());
}

Own<Node> makeHallRow() {
    auto row = std::make_unique<BCLayoutNode>("halloffame_item", false);
    row->setName("hall_item");
    return row;
}

// A number without data shows the default entry, season 1 and rank 1000. Frame visibility and text
// colour are set with and without a medal, so a refilled row keeps nothing of its former entry.
// Rank 2 shows the frame and takes the second ink.
void showHallRow(Node& row, int number) {
    static constexpr Color kMedalInk[] = {{221, 113, 47, 255}, {44, 83, 249, 255}, {192, 73, 34, 255}};
    const BCHallOfFameEntry* found = razodod().getRankHallOfFameData(number);
    const BCHallOfFameEntry entry = found ? *found : BCHallOfFameEntry{};
    const bool hasMedal = entry.rank >= 1 && entry.rank <= 3;
    const std::string rank = std::to_string(entry.rank);

    nodeAt(row, "frame").setVisible(hasMedal);
    if (hasMedal) razodod().updateResByConfig(&nodeAt(row, "frame"), "halloffame_bg", "rank" + rank);
    showBCRank(row, entry.rank, "#" + rank);
    shrinkLabel(&nodeAt(row, "rank_normal.rank_label"), 42, 0.85f);
    bcView::setText(nodeAt(row, "season_label"), {"RAZODOD_UZEDEREZU.season_x", {entry.season}})
        .setTextColor(hasMedal ? kMedalInk[entry.rank - 1] : Color{});
}

}

BC_Rank_Reward_Pop::BC_Rank_Reward_Pop(const Value&) : CreatorNode(razodod().getCreatorUIPath("rank_reward_pop")) {}

void BC_Rank_Reward_Pop::loadControls() {
    const auto makeRow = [upright = isPortrait] {
        return std::make_unique<BC_Leaderboard_Item_Node>(BCRowType::PrizeBand, upright);
    };
    // The cast relies on `makeRow` above creating exactly this type; change the two together.
    const auto showRow = [](Node& row, int band) { static_cast<BC_Leaderboard_Item_Node&>(row).displayRankItem(band); };
    const Size view = isPortrait ? Size{650, 420} : Size{930, 430};
    addRankList(at("root.tableview"), {view, isPortrait ? 86.f : 90.f, kPrizeBands, makeRow, showRow});
}

BC_Rank_HallOfFame_Pop::BC_Rank_HallOfFame_Pop(const Value&)
    : CreatorNode(razodod().getCreatorUIPath("halloffame_pop")) {}

void BC_Rank_HallOfFame_Pop::loadControls() {
    const int count = static_cast<int>(razodod().getRankHallOfFameList().size());
    at("root.label_no").setVisible(count == 0);
    if (count > 0) addRankList(at("root.tableview"), {{932, 350}, 94, count, makeHallRow, showHallRow});
}

void BC_Rank_HallOfFame_Pop::place() {
    CreatorNode::place();
    // Applied after the base class has placed the popup, so this portrait scale is the one that
    // stays.
    if (isPortrait) node().setScale(SHRINKSCALE_H() * 0.7f);
}

}
