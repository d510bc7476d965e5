/*
 * Opens a dialog with a made-up league of 60 rows and drives it through two journey steps. The
 * data goes into a BaseRankController first; the table's rows and the pinned row then read
 * everything back from it through showRow. Ranks count from 1 in the rows, while table cells and
 * the controller's own index count from 0, so the code converts between them where they meet.
 */
#include "src/Systems/BaseRank/SampleBoard.h"

#include "engine/scene/Lists.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/BaseRank/BaseRankController.h"
#include "src/Systems/BaseRank/BaseRankLeaderboardItem.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr int kSampleRows = 60, kSampleLeague = 3, kSampleOwnRow = 5;
constexpr Size kSampleCell{880, 88};

// The bands cover ranks 1 to 50, which leaves the last ten rows without one. The fifth band has an
// empty prize, so coins without extras can be seen as well. A rank of 7 falls in the fourth band.
RankConfig sampleConfig() {
    const LeaderboardItemConfig row{
        .self = {.fnt_color = Color{255, 226, 90}, .bg_node = "base_rank/textures/board/row_self.png", .pos = Vec2{}},
        .other = {.fnt_color = Color{255, 255, 255}}};
    const std::vector<RewardBand> bands{
        {1, 1, Value::map({{"stamp_zorlex", 1}, {"depot_epic", 2}, {"vip_point", 500}, {"chips", 100}})},
        {2, 2, Value::map({{"pack_ordinary", 2}, {"bag_rare", 1}, {"chips", 50}})},
        {3, 3, Value::map({{"booster_bundle", 3600}})},
        {4, 10, Value::map({{"chips", 10}})},
        {11, 50, {}}};
    return {.rank_reward = {{kSampleLeague, bands}}, .leaderboard_item = row, .leaderboard_self = row};
}

// Placings run from 0 without ties and scores fall in steps of 135, from 8100 to 135. In league 3
// this makes rows 1 to 18 rise and rows 43 to 60 fall.
Value sampleRecord() {
    constexpr const char* kNames[] = {"Amelia", "Bruno", "Chiyo", "Dmitri", "Elena", "Farid", "Greta"};
    Value board;
    for (int place = 0; place < kSampleRows; ++place)
        board.push(Value::map({{"placing", place},
                               {"score", (kSampleRows - place) * 135},
                               {"nick_name", kNames[static_cast<size_t>(place) % std::size(kNames)]},
                               {"user_icon_id", place + 1}}));
    // The player's own entry is row 5 of the same board, so its index from 0 is 4. The five
    // amounts match the five bands in number.
    return Value::map({{"leader_board", board},
                       {"focus", Value::map({{"info", board[kSampleOwnRow - 1]}, {"index", kSampleOwnRow - 1}})},
                       {"ranking_level", kSampleLeague},
                       {"reward_list", Value::list({25'000'000, 12'000'000, 6'000'000, 1'500'000, 250'000})}});
}

class SampleBoard : public CreatorNode {
public:
    SampleBoard() : CreatorNode("base_rank/ui/sample_board"), _league(sampleConfig()) {
        // The league must be filled before loadControls, as the rows ask it for their data and
        // zones.
        _league.setRankData(sampleRecord());
    }

    void loadControls() override {
        // The rows need their table, so the count follows once it stands.
        const TableView::Source source{.count = [this] { return _table ? _league.getRankLeaderboardCount() : 0; },
                                       .cellSize = [](int) { return kSampleCell; },
                                       .fill = [this](Node& cell, int index) { fillCell(cell, index + 1); }};
        // The view is five cells high, 440, so most rows have to be scrolled to. While the table
        // is being constructed _table is still empty and the count is 0, which keeps fillCell from
        // handing out an empty table.
        _table = at("root.list")
                     .addChild(std::make_unique<TableView>(Size{kSampleCell.width, kSampleCell.height * 5},
                                                           Direction::Vertical, source));
        // Asks for the count again now that _table is set, which brings in the rows.
        _table->reloadData();

        auto* pinned = at("root.pinned")
                           .addChild(std::make_unique<BaseRankLeaderboardItem>(_league.getRankLeaderboardSelfConfig()));
        pinned->setName("own_row");
        // Only the controller is passed: with no cell or table, the tooltip's direction follows
        // from the row being the player's own.
        showRow(*pinned, _league.getSelfRankLeaderboardDataIndex() + 1, {&_league});
        pinned->updateSelfPosTop(false);
    }

    void scrollTo(int rank) { _table->scrollToIndex(rank - 1); }

private:
    void fillCell(Node& cell, int index) {
        // A cell that already has its row is filled anew instead of getting a second one.
        if (cell.children().empty())
            cell.addChild(std::make_unique<BaseRankLeaderboardItem>(_league.getRankLeaderboardItemConfig()))
                ->setPosition(kSampleCell.center());
        // The cast holds because fillCell puts nothing but this row into a cell.
        auto& row = static_cast<BaseRankLeaderboardItem&>(*cell.children().front());
        // The name follows the rank at each filling, so a reused cell can be found under the row
        // it shows now.
        row.setName("row" + std::to_string(index));
        showRow(row, index, {&_league, &cell, _table});
    }

    void showRow(BaseRankLeaderboardItem& row, int index, const RankRowPlace& place) {
        // The same index is held against both edges: row 18 still rises, row 19 stays, and row 43
        // is the first to fall.
        const RankZones zones = *_league.getRankUpDownIndex();
        row.updateNode(_league.getRankLeaderboardData(index),
                       {.up = index <= zones.upIndex,
                        .down = index >= zones.downIndex,
                        .rewardLevel = _league.getRankRewardLevel(kSampleLeague, index),
                        .upIndex = zones.upIndex,
                        .index = index,
                        .is_self = index == kSampleOwnRow},
                       place);
    }

    BaseRankController _league;
    Handle<TableView> _table;
};

}

void addSampleBoardSteps() {
    // Both steps share this handle, so scrolling finds the board that the opening step stored. A
    // step returns an empty text on success and a message on failure.
    const auto board = std::make_shared<Handle<SampleBoard>>();
    addJourneyStep("board open", [board](const StepWords&) -> std::string {
        *board = openDialog(makeCreatorNode<SampleBoard>());
        return *board ? "" : "the board did not open";
    });
    addJourneyStep("board scroll", [board](const StepWords& words) -> std::string {
        if (!*board) return "no board is open";
        (*board)->scrollTo(static_cast<int>(Value(words.back()).asInt()));
        return "";
    });
}

}
