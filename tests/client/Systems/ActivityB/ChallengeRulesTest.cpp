/*
 * Tests the hub's rules with replies written by hand, on a client whose server runs no challenge.
 * Replies go into the hub or one of its parts, and the checks read the state that results. Where
 * the hub passes things on to a game's controller, a NotingGame is registered in its place and
 * lists the calls in the order they come. The list is shared by the whole fixture and emptied
 * before each test.
 */
#include "src/Absent/MiniGameCenterController.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengeSeasons.h"
#include "src/Systems/ActivityB/CookingRebates.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

/// Notes what the hub asks of it.
struct NotingGame : BActivityCtl {
    explicit NotingGame(std::vector<std::string>& notes) : notes(notes) {}
    void reset() override { notes.push_back("reset"); }
    void recvMessage(std::string_view cmd, const Value& message) override {
        // A message without a token adds nothing to the name, so "keepalive" alone means that no
        // token came with it.
        notes.push_back(std::string(cmd) + message["token"].asText());
    }
    void onActivityStart() override { notes.push_back("start"); }
    void onActivityEnd() override {}
    void showActivityDialog(const Value&, SharedCallback) override { notes.push_back("show"); }
    void hideActivityDialog(const Value&, SharedCallback) override {}
    void updateToken(const Value&, SharedCallback) override {}
    void adjustScreen(int) override {}
    void actionOnEnterTheme(int) override {}
    void updateBet(double bet) override { notes.push_back("bet" + Value(bet).asText()); }
    std::vector<std::string>& notes;
};

/// The hub of a game whose server has no challenge: the test writes the replies.
struct ChallengeRulesTest : LiveGame {
    ChallengeRulesTest() { logIn(); }
    // The record's end_time is in whole seconds while the server clock gives milliseconds, hence
    // the division. A secondsLeft of zero or less makes a record that has already ended.
    static Value withGame(std::string_view key, double secondsLeft = 100, const char* fields = "{}") {
        return Value::map(
            {{key, json::parse(fields).set("end_time", std::floor(getServerTime() / 1000) + secondsLeft)}});
    }
    // Must come before the game's package is reported as downloaded, because the controller is
    // made at that point.
    void script(std::string_view tag) {
        challengeHub().games().add(challengeConfig().find(tag)->ctl,
                                   [this] { return std::make_unique<NotingGame>(notes); });
    }
    // Static, so the controllers can keep a reference to it however long the hub holds them.
    static inline std::vector<std::string> notes;
    void SetUp() override { notes.clear(); }
};

TEST_F(ChallengeRulesTest, AGameUsesThePackagesOfItsLatestSeason) {
    ActivityBConfig& config = challengeConfig();
    // dig also has a forced season: its 248 counts as 245. That is why season 245 already gives
    // dig_s245 below.
    config.bSeason = {{"dig", {230, 240, 248}}, {"blast", {239, 248}}, {"late", {300}}};
    config.bSeasonForceMap = {{"dig", {{248, 245}}}};
    config.bSeasonConnectKey = {{"dig", "dig"}, {"dig_sale", "dig"}, {"blast", "blast"}, {"blast_pop", "blast"}};
    // Keys stay as they are for season 0, before the game's first season (229 is below 230) and
    // when no game is connected to them (lobby). At season 250 blast uses 248, while blast_pop
    // stays on 239.
    const std::tuple<int, const char*, const char*> kCases[] = {
        {0, "dig", "dig"},        {229, "dig", "dig"},          {239, "dig_sale", "dig_sale_s230"},
        {245, "dig", "dig_s245"}, {250, "blast", "blast_s248"}, {250, "blast_pop", "blast_pop_s239"},
        {250, "lobby", "lobby"},
    };
    for (const auto& [season, key, converted] : kCases)
        EXPECT_EQ(ChallengeSeasons(config, season).convertKey(key), converted);

    // At 246 dig is on 245, which leaves 230 and 240 as its old seasons, each with both connected
    // keys. blast is still on its first season, 239, so it has nothing old, and late has not
    // begun. 245 is newer than 239, so dig leads.
    const ChallengeSeasons seasons(config, 246);
    EXPECT_THAT(seasons.getBActivityOldSeasonKeyNameList(),
                ElementsAre("dig_s230", "dig_sale_s230", "dig_s240", "dig_sale_s240"));
    EXPECT_THAT(seasons.gamesNewestFirst(), ElementsAre("dig", "blast"));
}

TEST_F(ChallengeRulesTest, OnlyALiveRecordOpensAGameAndNoneClosesIt) {
    ActivityBController& hub = challengeHub();
    // A record with no time left opens nothing, yet its round is taken over: 4 finished rounds
    // make the fifth the current one.
    hub.setPreData(withGame("cooking", 0, R"({"round": 4})"), "keepalive");
    EXPECT_EQ(hub.getOpenBTag(), "");
    EXPECT_EQ(hub.getRound(), 5);

    hub.setPreData(withGame("cooking", 100, R"({"token": 7, "boosters": [5, 3], "wild_token": 9})"), "keepalive");
    EXPECT_TRUE(hub.isAvailable(ACTIVITY_B::COOKING));
    EXPECT_EQ(hub.getToken(ACTIVITY_B::COOKING), 7);
    EXPECT_EQ(hub.getBoosterDataByTag(ACTIVITY_B::COOKING, "wild_token"), 9);
    EXPECT_EQ(hub.getBoosterDataByTag(ACTIVITY_B::MOW, "wild_token"), -1);

    // The record of another game that has already ended must not push out the one that is open.
    hub.setPreData(withGame("mow", -5), "keepalive");
    EXPECT_EQ(hub.getOpenBTag(), ACTIVITY_B::COOKING);
    hub.reset();
    EXPECT_EQ(hub.getOpenBLeftTime(), -1);
}

TEST_F(ChallengeRulesTest, AControllerHearsTheKeptRepliesInAFixedOrderAndStartsAgainAfterASwitch) {
    ActivityBController& hub = challengeHub();
    script(ACTIVITY_B::COOKING);
    // No controller exists yet, so these replies are kept. They arrive as keepalive, batch_spin
    // and login, but are handed over as login, batch_spin and keepalive.
    hub.setPreData(withGame("cooking"), "keepalive");
    hub.onBatchSpin(withGame("cooking"));
    hub.setPreData(withGame("cooking"), "login");
    // Changes the token after the replies came in. All three must be handed over with this 4.
    hub.rebates().onCollectCookingRebates(Value::map({{"token", 4}}));
    hub.updateBet(100, 1);
    // With no controller there is no dialog to show, and the callback must not run either.
    hub.showActivityDialog(ACTIVITY_B::COOKING, {}, [] { ADD_FAILURE(); });

    // The package of a game that is not open starts nothing, and the second report for cooking
    // must not start it again.
    hub.games().onResourceDownloaded(ACTIVITY_B::MOW);
    hub.games().onResourceDownloaded(ACTIVITY_B::COOKING);
    hub.games().onResourceDownloaded(ACTIVITY_B::COOKING);
    // The hub already knows the bet of 100 from before the start, so only the change to 200
    // reaches the controller.
    hub.updateBet(100, 1);
    hub.updateBet(200, 1);
    // Empties the notes as it reads them, so the second half is checked on its own.
    EXPECT_THAT(std::exchange(notes, {}), ElementsAre("login4", "batch_spin4", "keepalive4", "start", "bet200"));

    // Opening mow takes cooking off the stage, so the dialog call finds nobody. When cooking opens
    // again it needs a new start, and gets only the reply that came since, not the old login and
    // batch_spin.
    hub.setPreData(withGame("mow"), "keepalive");
    hub.showActivityDialog(ACTIVITY_B::COOKING);
    hub.setPreData(withGame("cooking"), "keepalive");
    hub.games().onResourceDownloaded(ACTIVITY_B::COOKING);
    EXPECT_THAT(notes, ElementsAre("keepalive", "start"));
}

struct PresentMiniGames : MiniGameCenterController {
    bool hasDownloadedGame() const override { return true; }
};

TEST_F(ChallengeRulesTest, ALoginLeadsIntoTheMiniGameThatWaits) {
    app().replace<PresentMiniGames>();
    std::vector<int> entered;
    // Notes the theme and reports success, so the rule is tested without going into a slot.
    LobbyThemeControl::getInstance().setThemeDoor([&entered](int theme, std::string_view) {
        entered.push_back(theme);
        return true;
    });
    // Each flag is sent as 0 and then as 1. Three entries in all show that 0 leads nowhere; the
    // last two flags share theme 2001.
    for (const char* flag : {"has_lucky_88", "has_smoking_hot", "has_premium_smoking_hot"}) {
        challengeHub().onLogin(Value::map({{flag, 0}}));
        challengeHub().onLogin(Value::map({{flag, 1}}));
    }
    EXPECT_THAT(entered, ElementsAre(2003, 2001, 2001));
}

TEST_F(ChallengeRulesTest, TheDashIsDueOnlyWhileItsPrizeWaits) {
    // A prize is due when it is uncollected, has a waiting entry and the count has reached the
    // target: 10 of 10 is, 9 of 10 is not. With nothing waiting, a reached target means it was
    // collected, and a record without a target is neither.
    const std::tuple<const char*, bool, bool> kCases[] = {
        {R"({"collected": 0, "disconnection": [2], "count": 10, "target": 10})", false, true},
        {R"({"collected": 0, "disconnection": [2], "count": 9, "target": 10})", false, false},
        {R"({"disconnection": [], "count": 12, "target": 10})", true, false},
        {R"({"disconnection": [], "count": 12})", false, false},
    };
    for (const auto& [record, collected, due] : kCases) {
        ChallengeDash dash;
        dash.setRecord(json::parse(record));
        EXPECT_EQ(dash.hadCollectedChallengePrize(), collected) << record;
        EXPECT_EQ(dash.showChallengeCollectNode(), due) << record;
    }
}

TEST_F(ChallengeRulesTest, TheStoreListsDiscountsFirstAndAPurchaseMovesNothing) {
    challengeHub().setCurrentSeason(270);
    User::getInstance().level = LobbyControl::getInstance().getLoungeLevel();
    LuckyLootStore& store = challengeHub().store();
    const auto ids = [&] {
        std::vector<int> shown;
        for (const LootItem& item : store.getRealBStoreItemData()) shown.push_back(item.id);
        return shown;
    };
    Value reply = json::parse(R"({"b_store_manager": {
        "store_info": {"1": ["coins", 5], "8": ["chips", 1], "9": ["chips", 2], "16": ["x", 1], "29": ["x", 1],
                       "40": ["chips"]},
        "b_store_buy_times": {"1": 0, "8": 5, "9": 2, "16": 1, "29": 1, "40": 1}, "b_store_buy_times_limit": {"9": 3},
        "discount_store_data": {"9": [2, 0, 10]}}})");
    store.setBStoreData(reply, true);
    // Item 9 has a discount and leads. 16, 29 and 40 are in the reply but must not be listed.
    EXPECT_THAT(ids(), ElementsAre(9, 8, 1));
    EXPECT_FALSE(store.isAtLeastOneCanBuy());

    // With its count lowered from 2 to 1, item 9 loses the lead. Passing false keeps the order the
    // player sees, so nothing moves under his finger after a purchase; passing true sorts anew.
    reply.edit("b_store_manager").edit("b_store_buy_times").set("9", 1);
    store.setBStoreData(reply, false);
    EXPECT_THAT(ids(), ElementsAre(9, 8, 1));
    store.setBStoreData(reply, true);
    EXPECT_THAT(ids(), ElementsAre(8, 9, 1));
}

TEST(ChallengeLeagueTest, MarkersFollowTiesAndScores) {
    const auto board = [](int rows, int tiedAtTop, int withScore) {
        Value list = Value::list();
        for (int row = 0; row < rows; ++row) {
            // Placing counts from 0. Rows without a score all share the placing after the last
            // scorer: board(10, 0, 2) gives 0, 1, 2, 2, 2 and so on.
            const int placing = row < tiedAtTop ? 0 : std::min(row, withScore);
            list.push(Value::map({{"placing", placing}, {"score", row < withScore ? 1000 - placing : 0}}));
        }
        return list;
    };
    // The first marker is the first row that no longer moves up. Seven tied at the top push it
    // from 4 to 8, and with only two scorers it stands at 3. Level 1 has no demotion and level 5
    // no promotion.
    EXPECT_EQ(rankMarkers(board(10, 0, 10), 3), (RankMarkers{4, 8}));
    EXPECT_EQ(rankMarkers(board(10, 7, 10), 3), (RankMarkers{8, 8}));
    EXPECT_EQ(rankMarkers(board(10, 0, 10), 2), (RankMarkers{3, 6}));
    EXPECT_EQ(rankMarkers(board(20, 0, 20), 1), (RankMarkers{3, {}}));
    EXPECT_EQ(rankMarkers(board(20, 0, 20), 5), (RankMarkers{{}, 15}));
    EXPECT_EQ(rankMarkers(board(200, 0, 200), 4), (RankMarkers{51, 141}));
    EXPECT_EQ(rankMarkers(board(10, 0, 2), 3), (RankMarkers{3, {}}));
    EXPECT_EQ(rankMarkers(board(10, 0, 0), 3), RankMarkers{});
    EXPECT_EQ(rankMarkers({}, 3), RankMarkers{});
}

TEST_F(ChallengeRulesTest, TheTableSlidesFromTheLastPlaceUnlessThePlayerRoseFar) {
    ChallengeLeague& league = challengeHub().league();
    Value table = Value::map();
    for (int row = 0; row < 30; ++row) table.edit("leader_board").push(Value::map());
    // The slide is made from the place seen at the previous visit, so the order of the visits
    // matters. After 7, a visit at 4 gives {30 - 7, 7}; the first visit has nothing before it and
    // gives {30, 0}. An unchanged place gives no slide, nor does the rise from 12 to 3.
    const std::pair<int, RankSlide> kVisits[] = {{7, {30, 0}}, {4, {23, 7}}, {4, {}}, {12, {26, 4}}, {3, {}}};
    for (const auto& [place, slide] : kVisits) {
        table.edit("focus").edit("info").set("placing", place - 1);
        league.onGetBRanking(table);
        EXPECT_EQ(league.getCurrentRankingOffset(), slide) << place;
    }
}

}
}
