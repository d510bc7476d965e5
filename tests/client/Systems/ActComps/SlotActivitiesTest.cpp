/*
 * Tests the activities tied to slots, first their rules alone and then in a running game with a
 * server beside it. The rule tests hand made-up server blocks straight to the board, quest, raffle
 * and grid classes and read the merged result. The others derive from LiveGame: logIn takes orders
 * that set up activities and account, tap and step drive the screen, and play lets time pass so
 * that replies, timers and popups can follow. Checks then look at three places: what is shown,
 * what the client has sent, and what the account holds. An order such as "slot lose" comes before
 * the tap on the spin button, because it fixes the result which that spin will bring.
 */
#include "rig/PopupSteps.h"
#include "server/Account.h"
#include "server/GameServer.h"
#include "src/Common/ThemePause.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActComps/RepeatWin/ActivityComponent_RepeatWin.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

#include <set>

namespace ravo {
namespace {

// Builds a board in the shape placeOnBoard expects, with the scores under leader_board and the
// player's own entry under focus. The index of -1 stands for a player without a place. The scores
// are pushed as given, so the caller passes them from high to low.
Value rankBoard(const std::vector<int>& scores, int ownIndex = -1) {
    Value about = Value::map({{"focus", Value::map({{"index", ownIndex}, {"info", Value::map()}})}});
    for (const int score : scores) about.edit("leader_board").push(Value::map({{"score", score}}));
    return about;
}

// The player's score is put into a board that does not hold him yet, then raised, then tried
// against a board of a hundred entries.
TEST(SlotActivitiesRules, ThePlayerIsPlacedOnTheBoard) {
    Value about = rankBoard({1000, 900, 900, 800});
    ASSERT_TRUE(ThemeLimitRank::placeOnBoard(about, 850));
    std::vector<int64_t> placings;
    for (const Value& entry : about["leader_board"].items()) placings.push_back(entry["placing"].asInt());
    // Placings count from 0 and equal scores share one, after which the count skips. The board is
    // now 1000, 900, 900, 850, 800: the two 900s both get 1, and 850 gets 3 because three entries
    // stand above it.
    EXPECT_THAT(placings, testing::ElementsAre(0, 1, 1, 3, 4));
    EXPECT_EQ(about["focus"]["index"], 3);
    // With 950 he moves from index 3 to 1. The size stays at 5, so his old entry has to be taken
    // out before the new one goes in.
    ASSERT_TRUE(ThemeLimitRank::placeOnBoard(about, 950));
    EXPECT_EQ(about["focus"]["index"], 1);
    EXPECT_EQ(about["leader_board"].size(), 5u);

    // Among a hundred entries of 900, a score of 800 finds no place and the index must stay -1. A
    // score of 900 does get in, and as nobody stands above it, it shares placing 0.
    Value full = rankBoard(std::vector<int>(100, 900));
    EXPECT_FALSE(ThemeLimitRank::placeOnBoard(full, 800));
    EXPECT_EQ(full["focus"]["index"], -1);
    ASSERT_TRUE(ThemeLimitRank::placeOnBoard(full, 900));
    EXPECT_EQ(full["focus"]["info"]["placing"], 0);
}

// Each pair of twins shares one class and differs in the Twin it is built with, which also names
// the block that the data is read from. The same two updates are given to both, so a different
// outcome can only come from that Twin.
TEST(SlotActivitiesRules, TheTwinsDifferInTheirMerges) {
    for (const auto& [twin, waiting] : {std::pair(&UltimateQuest::kFirst, 2), {&UltimateQuest::kSecond, 1}}) {
        UltimateQuest quest(*twin);
        // The second update sets the first flag back from 2 to 1. The first twin still answers 2,
        // as if the flags were [2, 1, 0] with the second prize waiting. The second twin takes the
        // new flags [1, 1, 0] and answers 1.
        for (const char* flags : {"[2, 1, 0]", "[1, 1, 0]"})
            quest.setUltimateQuestData(
                Value::map({{twin->block, Value::map({{"prize_collected", json::parse(flags)}})}}));
        EXPECT_EQ(quest.getUltimateQuestRewardIndex(), waiting);
    }
    for (const Raffle::Twin* twin : {&Raffle::kFirst, &Raffle::kSecond}) {
        Raffle raffle(*twin);
        // Only the first block carries a total. It is 10 + 2 = 12, and the second block, which has
        // nothing but a delta, makes it 12 + 3 = 15. A delta must therefore be added to the total
        // held and not replace it.
        for (const char* block : {R"({"all_jp_raffle": 10, "delta_tickets": 2})", R"({"delta_tickets": 3})"})
            raffle.setRaffleWinnerNewData(Value::map({{twin->block, json::parse(block)}}));
        EXPECT_EQ(raffle.getRaffleWinnerNewData()["all_jp_raffle"], 15);
        // Both twins reach 15, but only the first leaves delta_tickets in its data, so code
        // reading that key must know which twin it has.
        EXPECT_EQ(raffle.getRaffleWinnerNewData().has("delta_tickets"), twin == &Raffle::kFirst);
    }
}

// A row is ready for its chest when each of its missions has reached its target and has been
// collected too.
TEST(SlotActivitiesRules, AChestNeedsItsMissionsDoneAndCollected) {
    FiveThreeGrid grid;
    EXPECT_TRUE(grid.isFiveThreeCollectReward()) << "an empty grid counts as done";
    // Only the middle row has reached its targets, and its second cell is not collected yet, so
    // update reports no chest.
    EXPECT_FALSE(grid.update(json::parse(R"({"min_bet": 5000,
        "five_times_three_list": [[0, 0, 0, 0, 0], [1, 1, 1, 1, 1], [0, 0, 0, 0, 0]],
        "five_times_three_target": [[1, 1, 1, 1, 1], [1, 1, 1, 1, 1], [1, 1, 1, 1, 1]],
        "unlock": [[1, 1, 1, 1, 1], [1, 1, 1, 1, 1], [1, 1, 1, 1, 1]],
        "five_times_three_collected": [[0, 0, 0, 0, 0], [1, 0, 1, 1, 1], [0, 0, 0, 0, 0]]})")));
    EXPECT_FALSE(grid.isFiveThreeCollectReward());
    // This update carries nothing but the collected table. The targets and counts of the first one
    // have to survive it, or the middle row could not become complete here. The chest is then
    // listed as 2, since rows count from 1.
    EXPECT_TRUE(grid.update(
        json::parse(R"({"five_times_three_collected": [[0, 0, 0, 0, 0], [1, 1, 1, 1, 1], [0, 0, 0, 0, 0]]})")));
    EXPECT_THAT(grid.getPrizeList(true), testing::ElementsAre(2));

    // The grid's min_bet is 5000. A bet of 1000 lies below it and calls for the tip, while a bet
    // of exactly 5000 is enough to hide it.
    grid.setSummerFTCurBet(1000);
    EXPECT_TRUE(grid.getSFTShouldshowTip5());
    grid.setSummerFTCurBet(5000);
    EXPECT_TRUE(grid.getSFTshouldHideTip5());
}

struct SlotActivitiesTest : LiveGame {
    static ActivityComponent_Theme& slots() { return activity<ActivityComponent_Theme>(); }
    // Hands over a new score as the reply to a spin would, then lets half a second pass so that a
    // request it causes has gone out before the caller counts.
    void score(int points) {
        slots().setThemeACData(
            Value::map({{"theme_rank_challenge", Value::map({{"current_day_info", Value::map({{"score", points}})}})}}),
            FROM::BATCH_SPIN);
        play(0.5);
    }
};

// A score of 499 asks for nothing and 520 asks at once. The score of 600 comes about 60.5 seconds
// after that and is held back, and 700 comes about 123 seconds after it, when two minutes are
// over. The counts are running totals, so the last row expects 2 and not 1.
TEST_F(SlotActivitiesTest, TheBoardIsAskedForOnceInTwoMinutes) {
    logIn({"activity on theme_limit_rank"});
    for (const auto& [wait, points, requests] : {std::tuple(0, 499, 0u), {0, 520, 1u}, {60, 600, 1u}, {62, 700, 2u}}) {
        play(wait);
        score(points);
        EXPECT_EQ(sent("get_theme_limit_rank_info").size(), requests) << points;
    }
}

// The events all belong to slot 102. Played from slot 101, their popups must name the slot to go
// to; in slot 102 itself that line would send the player to where he already is.
TEST_F(SlotActivitiesTest, AnEventOfOneSlotNamesItElsewhere) {
    const std::vector<std::string> events{"thanksgiving_theme_1", "game_master_day",   "mission_store",   "mega77",
                                          "ultimate_quest",       "raffle_winner_new", "theme_limit_rank"};
    std::vector<std::string> orders{"level 20"};
    for (const std::string& event : events) orders.push_back("activity on " + event + " tid=102");
    for (const int slot : {101, 102}) {
        // Each round logs in again with the same orders, because the round before has left the
        // player inside a slot and theme_102 can only be tapped from the lobby.
        logIn(orders);
        tap("theme_" + std::to_string(slot));
        step("wait node btn_spin");
        play(3);
        for (const std::string& event : events) {
            step("popup " + event + "_popup");
            EXPECT_EQ(showsText("Spin in Night Circus"), slot != 102) << event;
            step("close popups");
        }
    }
}

// A prize left uncollected is offered again after the first spin in the slot, but not after each
// further one.
TEST_F(SlotActivitiesTest, AQuestsPrizeShowsAfterOneSpinOnly) {
    logIn({"level 10", "activity on ultimate_quest tid=101", "set ultimate_quest.points 30"});
    play(2);
    // The dialog is hidden and its prize not collected, so the quest still has something to show
    // once he is in the slot.
    frontDialog()->hide();
    play(1);
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    for (const bool isFirst : {true, false}) {
        order("slot lose");
        tap("btn_spin");
        play(6);
        EXPECT_EQ(popups().getDialog("ultimate_quest_reward_popup") != nullptr, isFirst);
        if (isFirst) frontDialog()->hide();
        play(1);
    }
}

// Points won in free games are announced once for the whole series, not game by game.
TEST_F(SlotActivitiesTest, FreeGamesBringTheirPointsTogether) {
    logIn({"level 12", "activity on theme_limit_rank tid=102"});
    int told = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME_LIMIT_RANK::GET_SCORE, "test", [&] { ++told; });
    tap("theme_102");
    step("wait node btn_spin");
    play(4);
    order("slot free");
    tap("btn_spin");
    // The first tap on the dialog's button starts the free games, the second closes their summary.
    // The wait between them is long because ten games have to be played out.
    for (const char* line :
         {"wait node slot_dialog.root.btn", "wait 2", "tap slot_dialog.root.btn", "wait 3",
          "wait text \"IN 10 FREE GAMES\" within 400", "wait 2", "tap slot_dialog.root.btn", "wait 3"})
        step(line);
    EXPECT_EQ(told, 1);
    // The spin that brought the free games gives 100 points and each of the ten games another 100,
    // so the score is 1100.
    EXPECT_EQ(slots().getThemeLimitRankData()["current_day_info"]["score"], 100 + 10 * 100);
    EXPECT_TRUE(account()["rank_result"].has("prize")) << "they count for his place in the end";
}

// The wheel is won in the middle of the free games but may only open after their summary and the
// big win show, in that order.
TEST_F(SlotActivitiesTest, TheWheelOpensWhenTheFreeGamesHaveBeenCounted) {
    logIn({"level 12", "activity on jackpot_again_wheel"});
    tap("theme_102");
    step("wait node btn_spin");
    play(4);
    order("slot free lose");
    // The ten results are queued before the first spin, as the games run on by themselves once
    // started. The fifth one, with game == 4, is the big win; the others lose.
    for (int game = 0; game < 10; ++game) order(game == 4 ? "slot big" : "slot lose");
    tap("btn_spin");
    for (const char* line : {"wait node slot_dialog.root.btn", "wait 2", "tap slot_dialog.root.btn", "wait 3",
                             "wait text \"IN 10 FREE GAMES\" within 400"})
        step(line);
    EXPECT_FALSE(account()["jackpot_again_wheel"].has("waiting")) << "it waits for their sum";
    step("wait 2");
    tap("slot_dialog.root.btn");
    step("wait node big_win");
    // While the big win is on screen no dialog may cover it. The wheel's text is awaited next, and
    // by then the big win must be gone.
    EXPECT_FALSE(frontDialog());
    step("wait text \"Your turn at the wheel!\"");
    EXPECT_FALSE(shown("big_win"));
}

/// A spin and its drums may be a big win only together, which has no show.
TEST_F(SlotActivitiesTest, ABigWinWithoutAShowBringsTheSameWhenTheSpinHasEnded) {
    logIn({"activity on repeat_win_deluxe", "activity on boosted_wins"});
    const Value result = json::parse(R"({
        "repeat_win_deluxe": {"flag": 1, "pick_game": [0, 0, 0], "win_type": 1},
        "boosted_wins_pop": {"pop": 1, "first_boosted_win": 2000}})");
    auto& repeat = activity<ActivityComponent_RepeatWin>();
    // Both components receive the same result, one for the pick game and one for the boosted wins.
    // Nothing may open at this point, since the spin has not ended.
    repeat.setData(result, FROM::BATCH_SPIN);
    activity<ActivityComponent_Win>().setData(result, FROM::BATCH_SPIN);
    play(1);
    EXPECT_FALSE(frontDialog());
    // The end of the spin is reported twice on purpose. The pick game and the boosted wins message
    // must each come up once, one after the other, and the second call must not leave another
    // dialog behind.
    for (int spin = 0; spin < 2; ++spin) repeat.actionOnFinishSpin(result);
    for (const char* line : {"wait node choice1", "back", "wait text \"boosted by 2,000\"", "back"}) step(line);
    play(1);
    EXPECT_FALSE(frontDialog());
}

// When a ranking is switched off and on again, the player starts it with a score of 0 and no
// place. A place kept from the last ranking would show him on a board he has not entered.
TEST_F(SlotActivitiesTest, TheNextRankingBeginsWithoutAPlace) {
    logIn({"activity on theme_limit_rank", "set theme_limit_rank.score 600"});
    // The default of -1 makes a missing focus read the same as an explicit -1, so the last check
    // holds whether the old board is cleared or reset.
    const auto place = [] { return slots().getThemeLimitRankData()["about_ranking"]["focus"]["index"].asInt(-1); };
    // With 600 points the request gives him a real place. Without it the final check for -1 would
    // pass even if nothing were ever cleared.
    slots().ranking().sendGetThemeLimitRankInfo();
    play(1);
    EXPECT_GE(place(), 0);
    for (const char* turn : {"activity off theme_limit_rank", "activity on theme_limit_rank"}) {
        order(turn);
        step("server clock 0");
        play(1);
    }
    EXPECT_EQ(slots().getThemeLimitRankData()["current_day_info"]["score"], 0);
    EXPECT_EQ(place(), -1);
}

// The deal is first set to end in 5 seconds and then in 12. After 8 seconds the first end has
// passed and he must still be master; after 14 the time is over and the end has been announced a
// single time. A timer left from the first end would break either check.
TEST_F(SlotActivitiesTest, AnExtendedGameMasterDealEndsOnce) {
    logIn({"activity on game_master_deal tid=101"});
    auto& master = activity<ActivityComponent_GameMaster>();
    int ends = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_THEME::C_GAME_MASTER_END, "test", [&] { ++ends; });
    for (const int seconds : {5, 12})
        master.setGameMasterDealData(Value::map(
            {{"game_master_times", Value::list({Value::map({{"tid", 101}, {"end_ts", serverSeconds() + seconds}})})}}));
    play(8);
    EXPECT_TRUE(master.isMasterTheme(101));
    // A slot for which no time was bought answers -1.
    EXPECT_EQ(master.getGameMasterTime(102), -1);
    play(6);
    EXPECT_FALSE(master.isMasterTheme(101));
    EXPECT_EQ(ends, 1);
}

// The offer needs two things that can arrive in either order, the server's reply and the end of
// the big win. Whichever comes first must show nothing, and the second must bring the offer up.
TEST_F(SlotActivitiesTest, ThePlusOfferWaitsForBothTheReplyAndTheEndOfTheBigWin) {
    logIn({"activity on repeat_win_plus"});
    auto& repeat = activity<ActivityComponent_RepeatWin>();
    const Value reply = json::parse(R"({"repeat_win_plus_deal_info": {"item_list": [{"item_id": 1, "price": 1.99}]}})");
    const std::function<void()> steps[] = {[&] { repeat.onCollectCoins(reply); }, [&] { repeat.onStopBigWin(); }};
    // The value of first picks the step that leads and 1 - first the one that follows: 0 runs the
    // reply and then the end of the show, 1 the reverse.
    for (const int first : {0, 1}) {
        repeat.setData(Value::map(), FROM::BATCH_SPIN);
        steps[first]();
        play(1);
        EXPECT_FALSE(shown("line1")) << first;
        steps[1 - first]();
        play(1);
        EXPECT_TRUE(shown("line1")) << first;
        step("back");
        play(1);
    }
}

TEST_F(SlotActivitiesTest, TheSummerGridIsPaidThoughOnlyTheOtherCanPlay) {
    logIn({"activity on five_three_challenge"});
    // Skipping cells 1 to 5 fills the first row, which is what the gold chest number 1 stands for.
    // The record is that of five_three_challenge, although the summer variant does the collecting.
    order(R"(set five_three_challenge.skipped {"1": true, "2": true, "3": true, "4": true, "5": true})");
    activity<ActivityComponent_FiveThree>().summer().sendFiveThreeCollectPrize("gold", 1);
    play(2);
    tap("btn_ok");
    play(2);
    EXPECT_TRUE(activity<ActivityComponent_FiveThree>().summer().grid().isChestCollected(true, 1));
    step("expect ledger");
}

// Cells count from 1 up to and including kCells. Both variants are asked, though only the summer
// one is switched on, so the texts may not depend on the activity running.
TEST_F(SlotActivitiesTest, EveryFiveThreeMissionSaysWhatToDo) {
    logIn({"activity on summer_five_three"});
    auto& grids = activity<ActivityComponent_FiveThree>();
    for (const FiveThreeChallenge* variant : {&grids.challenge(), &grids.summer()})
        for (int cell = 1; cell <= FiveThreeGrid::kCells; ++cell) {
            EXPECT_NE(variant->getMissionTitle(cell), "") << cell;
            EXPECT_NE(variant->getMissionDescription(cell), "") << cell;
        }
}

// Goals are fixed by the level at which the player began and stay when he rises. The rows build on
// each other: an empty record sends no order, so the second player is the first one, grown from
// level 2 to 1200, and keeps 5,000 coins and a bet of 100. A record of "{}" lets him begin anew,
// and at level 1200 that means 20M and 400,000.
TEST_F(SlotActivitiesTest, FiveThreeGoalsFollowTheBetWithWhichHeBegan) {
    const struct {
        std::string level, record, coins, leastBet;
    } players[] = {{"level 2", "{}", "5,000", "100"},
                   {"level 1200", "", "5,000", "100"},
                   {"level 1200", "{}", "20M", "400,000"},
                   {"level 1200", R"({"counts": {"wins": 7}})", "250K", "400"}};  // begun in an earlier version
    logIn({"activity on summer_five_three"});
    for (const auto& [level, record, coins, leastBet] : players) {
        if (!record.empty()) order("set five_three_challenge " + record);
        logIn({level});
        const FiveThreeChallenge& grid = activity<ActivityComponent_FiveThree>().summer();
        EXPECT_EQ(grid.getMissionTitle(10), "In any slot\nwin " + coins + " coins");
        EXPECT_EQ(grid.getMissionTitle(15), "Bet 100 times\n(minimum bet: " + leastBet + ")");
    }
}

TEST_F(SlotActivitiesTest, EveryFiveThreeMissionLeadsToWhereItIsDone) {
    // Missions named here are done by playing a slot. Any other mission needs an entry in popupOf,
    // as popupOf.at throws for a name it does not hold.
    const std::set<std::string_view> forSlots = {"level_ups", "wins", "free_game_wins", "big_wins", "high_bets"};
    const std::map<std::string_view, const char*> popupOf = {
        {"blue_cards", "bonus"},   {"bags", "around_the_world_level_dialog"},
        {"shares", "daily_share"}, {"razodod_missions", "dashboard"},
        {"flames", "dashboard"},   {"lucky_loot", "b_zone"}};
    logIn({"on daily", "on atw", "on daily_share", "on razodod", "on challenge", "level 30",
           "activity on five_three_challenge", "activity on summer_five_three"});
    auto& grids = activity<ActivityComponent_FiveThree>();
    const LobbyControl& levels = LobbyControl::getInstance();
    // The level from which each feature is open. A mission may not unlock below it, or it would
    // lead the player to a feature still closed to him.
    const std::map<std::string_view, int64_t> leastLevelOf = {
        {"bags", levels.getAtwLevel()},
        {"razodod_missions", levels.getBCNeedLevel()},
        {"flames", levels.getBCNeedLevel()},
        {"lucky_loot", gameServer().tables().table("feature_levels")["challenge"].asInt()}};
    // Walks one variant's cells and takes only the missions of the wanted kind, so that those done
    // in popups and those done in slots are checked apart.
    const auto goToAll = [&](const FiveThreeChallenge& variant, bool inSlots) {
        for (int cell = 1; cell <= FiveThreeGrid::kCells; ++cell) {
            const std::string_view mission = variant.getFiveThreeChallengeConfig(cell)["mission"].text();
            if (forSlots.contains(mission) != inSlots) continue;
            SCOPED_TRACE(variant.name() + " " + std::string(mission));
            if (leastLevelOf.contains(mission)) EXPECT_GE(variant.getUnlockLevel(cell), leastLevelOf.at(mission));
            step("close popups");
            variant.goToMission(cell);
            play(1);
            if (inSlots)
                EXPECT_FALSE(frontDialog());
            else
                EXPECT_TRUE(popups().getDialog(popupOf.at(mission)));
        }
    };
    goToAll(grids.challenge(), false);
    goToAll(grids.challenge(), true);
    goToAll(grids.summer(), false);
    goToAll(grids.summer(), true);
    // Inside the loop a slot mission is only known to open no dialog. Waiting for the scene shows
    // that it does lead into a slot.
    step("wait scene PlayScene");
}

// The count starts at 76 and one spin brings it back to 0, whether the first event runs or not.
// The shared popup is expected only when the first one is on.
TEST_F(SlotActivitiesTest, TheSecondMega77IsPaidWhileTheFirstIsOffAndShownBesideIt) {
    for (const std::string first : {"off", "on"}) {
        logIn({"activity " + first + " mega77", "activity on mega77_extend tid=101", "set mega77_extend.current 76"});
        tap("theme_101");
        step("wait node btn_spin");
        play(4);
        order("slot lose");
        tap("btn_spin");
        play(8);
        EXPECT_EQ(slots().getMega77InfoData({}, true)["current"], 0);
        EXPECT_EQ(popups().getDialog("mega77_theme") != nullptr, first == "on");
        EXPECT_FALSE(showsText("Night Circus")) << "the first one's slot";
        step("close popups");
        step("expect ledger");
    }
}

// The boosted part of the wins is gathered while the activity runs and reaches the inbox only when
// it ends.
TEST_F(SlotActivitiesTest, BoostedWinsAreToldOnceAndGoToTheInbox) {
    logIn({"on store", "on inbox", "level 12", "activity on boosted_wins"});
    tap("theme_101");
    step("wait node btn_spin");
    play(4);
    EXPECT_TRUE(shown("boosted_wins"));
    order("slot big");
    tap("btn_spin");
    step("wait text \"Your wins were boosted\"");
    EXPECT_TRUE(showsText("They go to your inbox"));
    play(1);
    step("back");
    play(10);
    // The flag goes up and down again exactly once for the one big win. A repeated or reversed
    // pair would fail here, as the elements are compared in order.
    EXPECT_THAT(sent("set_boosted_win_flag"),
                testing::ElementsAre(Value::map({{"flag", 1}}), Value::map({{"flag", 0}})));

    // The sum is read while the activity still runs and is compared with the gift afterwards. It
    // must be above 0, or an empty gift would match too.
    const Value boost = activity<ActivityComponent_Win>().getBoostedWinsData();
    EXPECT_GT(boost["win"].asInt(), 0);
    EXPECT_TRUE(GiftControl::getInstance().inboxLines().empty());
    order("activity off boosted_wins");
    step("server clock 0");
    play(2);
    const std::vector<PlainLine> gifts = GiftControl::getInstance().inboxLines();
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0].prize["coins"], boost["win"]);
    EXPECT_EQ(gifts[0].text.text(), "Boosted Wins");
}

TEST_F(SlotActivitiesTest, APurchaseOpensJackpotAgainAndRocketUpWhoseCoinsArePaidOnceAfterTheEvent) {
    logIn({"on store", "on inbox", "level 12", "activity on rocket_up", "activity on jackpot_again"});
    tap("theme_101");
    step("wait node btn_spin");
    play(4);
    const auto& wins = activity<ActivityComponent_Win>();
    const auto loseASpin = [this] {
        order("slot lose");
        tap("btn_spin");
        play(6);
    };
    // A lost spin before the purchase must change nothing: both events stay closed and no coins
    // are gathered.
    loseASpin();
    EXPECT_FALSE(wins.isJackpotAgainEnabled());
    EXPECT_FALSE(wins.isRocketUpEnabled());
    EXPECT_EQ(wins.getRocketUp()["coins"], 0);

    int64_t before = account().balance();
    for (const char* line :
         {"buy 99990004", "wait 1", "tap btn_pay", "wait node btn_collect", "wait 1", "tap btn_collect", "wait 6"})
        step(line);
    EXPECT_TRUE(wins.isJackpotAgainEnabled());
    // The limit is twice the coins the purchase brought. The balance before is taken right ahead
    // of it, so no spin falls in between.
    EXPECT_EQ(wins.getRocketUp()["limit"], 2 * (account().balance() - before));
    loseASpin();
    const int64_t rebate = wins.getRocketUp()["coins"].asInt();
    EXPECT_GT(rebate, 0);

    logIn({"activity off rocket_up"});
    // The balance is taken anew because the purchase and the lost spin have changed it. The gift
    // is then collected twice, and the difference must be one rebate, not two.
    before = account().balance();
    for (int tries = 0; tries < 2; ++tries) {
        GiftControl::collectGift("win_back_20018");
        play(2);
    }
    EXPECT_EQ(account().balance() - before, rebate);
    step("back");
    play(4);
    step("expect ledger");
}

// The same deal is met first without and then with time bought. Its button leads to the store or
// into the slot accordingly, and on entering slot 101 the popup shows either the price or the time
// left.
TEST_F(SlotActivitiesTest, ASlotOffersGameMasterTimeOrTellsHowMuchIsLeft) {
    for (const bool isMaster : {false, true}) {
        logIn({"on store", "level 12", "activity on game_master_deal tid=101"});
        step("close popups");
        if (isMaster) {
            step("buy 17");
            for (const char* button : {"btn_pay", "btn_collect"}) {
                play(2);
                tap(button);
            }
            play(3);
            step("close popups");
        }
        step("card game_master_deal");
        tap("card_game_master_deal.btn");
        play(2);
        EXPECT_EQ(showsText("While your time runs"), isMaster);
        tap("btn_play");
        play(2);
        if (isMaster) {  // the deal has just told him
            for (const char* line : {"wait node btn_spin", "wait 4", "close popups 0", "tap btn_lobby"}) step(line);
            step("wait scene LobbyScene");
        } else {
            step("expect popup store");
        }
        step("close popups");
        tap("theme_101");
        step("wait node btn_spin");
        play(4);
        step("expect popup game_master_info_popup");
        EXPECT_EQ(showsText("While your time runs"), isMaster);
        EXPECT_EQ(shown("time_left") != nullptr, isMaster);
        EXPECT_EQ(showsText("$1.99"), !isMaster);
    }
}

// The purchase is made once from the lobby and once from slot 102. Either way the play button must
// end in slot 101, the one the time is for.
TEST_F(SlotActivitiesTest, GameMasterTimeBoughtElsewhereLeadsToItsSlot) {
    for (const bool isInSlot : {false, true}) {
        logIn({"on store", "level 12", "activity on game_master_deal tid=101"});
        step("close popups");
        if (isInSlot)
            for (const char* line : {"tap theme_102", "wait node btn_spin", "wait 3"}) step(line);
        for (const char* line : {"buy 99990004", "wait 2", "tap btn_pay", "wait 2", "tap btn_collect", "wait 6",
                                 "expect popup game_master_info_popup", "expect node time_left", "tap btn_play",
                                 "wait 4", "wait scene PlayScene", "wait node btn_spin", "wait 4", "close popups 0"})
            step(line);
        EXPECT_EQ(playedTheme()->getThemeId(), 101);
    }
}

// The clock is moved on by the deal's full 3600 seconds after the offer was tapped and before it
// is paid. The time bought must still start and show its label.
TEST_F(SlotActivitiesTest, GameMasterTimeRunsAtOnceThoughTheDealHasEnded) {
    logIn({"on store", "level 12", "activity on game_master_deal for 3600 tid=101"});
    for (const char* line :
         {"close popups", "tap theme_101", "wait node btn_spin", "wait 4", "tap btn_buy", "wait 1", "server clock 3600",
          "tap btn_pay", "wait 2", "tap btn_collect", "wait 4", "expect node game_master.label_time", "expect ledger"})
        step(line);
}

// The player sits in slot 101. Time for that slot brings no message, while time for slot 102 does,
// because he would not notice it from here.
TEST_F(SlotActivitiesTest, TimeInAnotherSlotIsAnnounced) {
    logIn({"level 12", "activity on game_master_deal tid=102"});
    tap("theme_101");
    step("wait node btn_spin");
    play(4);
    for (const auto& [tid, isTold] : {std::pair(101, false), {102, true}}) {
        activity<ActivityComponent_GameMaster>().setGameMasterDealData(Value::map(
            {{"game_master_times", Value::list({Value::map({{"tid", tid}, {"end_ts", serverSeconds() + 60}})})}}));
        play(1);
        EXPECT_EQ(showsText("You are the Game Master in"), isTold) << tid;
    }
}

}
}
