/*
 * Checks ranking from bare arithmetic up to the rows that players see. One plain test feeds
 * made-up boards to rankZones and compares the two places it returns. The others share a
 * controller with reward bands for level 2: notices and rank data go into it, and each showAt call
 * puts its present state into a row. A row therefore has to be shown again after the controller
 * has changed.
 */
#include "engine/render/Texture.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Systems/BaseRank/BaseRankController.h"
#include "src/Systems/BaseRank/BaseRankLeaderboardItem.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

namespace {

struct BaseRankTest : GameFixture {
    BaseRankTest() { league.setRankData(json::parse(R"({"ranking_level": 2, "reward_list": [900, 50]})")); }
    BaseRankLeaderboardItem& addRow(LeaderboardItemConfig config = {}) {
        return *stage().addChild(std::make_unique<BaseRankLeaderboardItem>(std::move(config)));
    }
    // Takes the place counted from 1 and sends placing counted from 0, so rank 4 becomes placing
    // 3. nick_name is left empty so that the name has to come from facebook_name.
    void showAt(BaseRankLeaderboardItem& row, int rank, bool is_self = false, Node* cell = nullptr) {
        row.updateNode(Value::map({{"placing", rank - 1}, {"nick_name", ""}, {"facebook_name", "Ann"}}),
                       {.up = true,
                        .rewardLevel = league.getRankRewardLevel(2, rank),
                        .upIndex = 3,
                        .index = rank,
                        .is_self = is_self},
                       {&league, cell});
    }
    static Node& gift(Node& row, const std::string& path) { return *row.item("root.gift_node.gift_item.root." + path); }
    static void tapGift(Node& row) { dynamic_cast<Button&>(gift(row, "btn_prize")).tap(); }

    // Two bands at level 2: place 1 alone with two bag_rare, and places 2 to 10 with an empty
    // prize. The reuse test needs level 5 to have none.
    BaseRankController league{{.rank_reward = {{2, {{1, 1, Value::map({{"bag_rare", 2}})}, {2, 10, {}}}}}}};
};

}

TEST(BaseRankZonesTest, SharesCapsTiesAndEmptyScores) {
    struct Case {
        int rows, level;
        RankZones zones;
        int tiedFrom = 0, tiedTo = 0, withPoints = 1000;
    };
    // Ties move the borders. At level 2 ten rows give {2, 6}; when places 2 to 5 are equal the
    // first number moves to 5 to keep the group whole, and when 2 to 6 are equal it moves to 6 and
    // pushes the second to 7. Rows without points do not stretch the first number: with places 2
    // to 10 tied at 0 it is 1.
    const Case cases[] = {{3, 3, {0, 4}},
                          {4, 3, {1, 4}},
                          {1, 2, {0, 2}},
                          {10, 1, {1, 11}},
                          {10, 2, {2, 6}},
                          {10, 5, {3, 8}},
                          {200, 1, {16, 201}},
                          {200, 2, {33, 101}},
                          {200, 4, {50, 141}},
                          {200, 3, {53, 141}, 50, 53},
                          {10, 3, {3, 7}, 7, 8},
                          {10, 2, {5, 6}, 2, 5},
                          {10, 2, {6, 7}, 2, 6},
                          {10, 3, {10, 11}, 1, 10},
                          {10, 3, {1, 2}, 2, 10, 1},
                          {10, 3, {2, 3}, 3, 10, 2},
                          {10, 3, {0, 1}, 1, 10, 0}};
    for (const Case& each : cases) {
        Value board;
        for (int row = 1; row <= each.rows; ++row) {
            const bool isTied = row >= each.tiedFrom && row <= each.tiedTo;
            board.push(Value::map(
                {{"placing", (isTied ? each.tiedFrom : row) - 1}, {"score", row <= each.withPoints ? 5 : 0}}));
        }
        // each must stay a reference: the subtraction gives the case number because it points into
        // the array.
        EXPECT_EQ(rankZones(board, each.level), each.zones) << "case " << &each - cases;
    }
}

TEST_F(BaseRankTest, ANoticeBecomesTheStandingThatItsPopupReads) {
    int calls = 0;
    // Notices count place from 0. This one has no coins and the next has place 10, the eleventh,
    // beyond the last band; neither sets a standing, yet both must call back.
    league.checkRankPrize(json::parse(R"({"name": "x", "place": 0, "ranking_level": 2})"), [&] { ++calls; });
    league.checkRankPrize(json::parse(R"({"name": "x", "place": 10, "ranking_level": 2, "coins": 7})"),
                          [&] { ++calls; });
    EXPECT_FALSE(league.getSelfRankValue());
    league.checkRankPrize(json::parse(R"({"name": "x", "place": 0, "ranking_level": 2, "coins": 7})"),
                          [&] { ++calls; });
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(league.getSelfRankValue(), 1);
    EXPECT_EQ(league.getRankRewardPrize(2, 1), 7);
    EXPECT_EQ(league.getRankRewardPrize(2, 2), 50);
    league.setRankData(Value::map({{"reward_type", 2}}));
    EXPECT_EQ(league.getRankRewardLevel(2, 1), 2);
}

TEST_F(BaseRankTest, RequestsAreMoreThanFiveSecondsApart) {
    EXPECT_TRUE(league.checkSendGetRank());
    app.play(5);
    EXPECT_FALSE(league.checkSendGetRank());
    // 6.1 seconds after the first request but just 1.1 after the refused one: a refusal does not
    // restart the wait.
    app.play(1.1);
    EXPECT_TRUE(league.checkSendGetRank());
}

TEST_F(BaseRankTest, AReusedRowKeepsNothingOfThePlayerBefore) {
    auto& row = addRow(
        {.nodes = {{"name_label", {.posX = 12}}},
         .self = {.fnt_color = Color{255, 0, 0}, .bg_node = "commonpics/kong.png", .pos = Vec2{}, .gift_pos_y = 9},
         .other = {.fnt_color = Color{0, 0, 255}, .gift_pos_y = -3},
         .gift_self_pos_x = 300});
    // First as the player's own row, which gets a child under bg_node; the next showAt must take
    // that away again along with the colour and the prize look.
    showAt(row, 1, true);
    EXPECT_EQ(row.item<Label>("root.name_label")->text(), "Ann");
    EXPECT_EQ(row.item("root.name_label")->position().x, 12);
    EXPECT_EQ(row.item("root.bg_node")->children().size(), 1u);
    EXPECT_TRUE(gift(row, "prize_node.bg_big").visible());
    showAt(row, 4);
    EXPECT_EQ(row.item("root.name_label")->color().b, 255);
    EXPECT_TRUE(row.item("root.bg_node")->children().empty());
    EXPECT_EQ(row.item("root.gift_node")->position(), (Vec2{300, -3}));
    EXPECT_TRUE(gift(row, "prize_node.bg_small").visible());
    EXPECT_TRUE(row.item("root.up_sp")->visible());
    league.setRankData(Value::map({{"ranking_level", 5}}));  // no bands, and nowhere to rise to
    showAt(row, 4);
    EXPECT_FALSE(row.item("root.gift_node")->visible());
    EXPECT_FALSE(row.item("root.up_sp")->visible());
}

TEST_F(BaseRankTest, OtherRowsTakeTheCitysScoreGroundFromItsTenthSeason) {
    struct City : BuildYourDreamController {
        std::optional<int> getBydCurrentSeason() const override { return season; }
        std::optional<int> season;
    };
    City& city = app.replace<City>();
    ASSERT_TRUE(app.frames().loadSheet("store/textures/main.plist"));
    const std::string own = "store/textures/main/gift.png", usual = "store/textures/main/coins1.png",
                      seasonal = "store/textures/main/chips1.png";
    auto& row = addRow({.self = {.exp_bg_sp = own}, .other = {.exp_bg_sp = usual}, .exp_bg_sp_byd = seasonal});
    // One row goes through all the cases, so each call also has to undo the ground of the one
    // before. Season 9 keeps the usual ground, 10 brings the seasonal one, the player's own row
    // ignores it, and an unknown season counts as too early.
    const auto groundOf = [&](std::optional<int> season, bool is_self) {
        city.season = season;
        showAt(row, 4, is_self);
        return row.item<Sprite>("root.exp_bg_sp")->frame();
    };
    EXPECT_EQ(groundOf(9, false), Sprite::create("#" + usual)->frame());
    EXPECT_EQ(groundOf(10, false), Sprite::create("#" + seasonal)->frame());
    EXPECT_EQ(groundOf(10, true), Sprite::create("#" + own)->frame());
    EXPECT_EQ(groundOf({}, false), Sprite::create("#" + usual)->frame());
}

TEST_F(BaseRankTest, OneTooltipShowsAndLeavesNoTimerBehind) {
    Node* cell = box({});
    auto& pinned = addRow();
    auto& listed = addRow();
    showAt(pinned, 1, true);
    showAt(listed, 2, false, cell);
    tapGift(pinned);
    EXPECT_GT(gift(pinned, "prize_node").position().y, 0);
    // After two waits of 3 seconds the first tap is 6 seconds old and the second 3. A timer left
    // over from the pinned row could close the tooltip that the listed row has just opened.
    app.play(3);
    tapGift(listed);
    EXPECT_FALSE(gift(pinned, "prize_node").visible());
    app.play(3);
    EXPECT_TRUE(gift(listed, "prize_node").visible());
    EXPECT_EQ(cell->zOrder(), 100);
    // The row goes while its tooltip is open, so the cell it raised to 100 has to fall back to 0.
    listed.removeFromParent();
    pinned.updateSelfPosTop(true);
    tapGift(pinned);
    EXPECT_EQ(gift(pinned, "prize_node").position().y, 0);
    EXPECT_EQ(cell->zOrder(), 0);
}

TEST_F(BaseRankTest, TheServersLookAndTheChallengesGift) {
    auto* item = stage().addChild(std::make_unique<BSystemRankRewardItem>(RewardItemConfig{}, RankRowPlace{&league}));
    item->updateCommonTip(5, {4, 9, Value::map({{"cup", 1}})}, {});
    EXPECT_TRUE(item->item("root.prize_node.plus_sp")->visible());
    EXPECT_TRUE(item->item("root.prize_node.bg_small")->visible());
    EXPECT_FALSE(item->item("root.btn_prize")->visible());
    item->updateNode(2'000'000, {4, 9, {}}, 9, false);
    EXPECT_EQ(item->item<Label>("root.coins.coins_label")->text(), "2M");
    // interval counts from 0 and leaves out its end, so [3, 10] means places 4 to 10.
    item->updateCommon(5, json::parse(R"({"interval": [3, 10], "prize": {"lounge_point": 4}})"));
    EXPECT_EQ(item->item<Label>("root.prize_node.rank_label")->text(), "4 to 10");
    EXPECT_TRUE(item->item("root.prize_node.other_node.lounge_point")->shown());
}

}
