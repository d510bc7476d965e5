/*
 * Checks the rules of the gift box, pick and ladder games on their own, then plays each of them
 * through the dashboard. The rule objects write their progress to a store as they go, so building
 * a second object from the same record and store is how a test resumes a game. The tests in the
 * dashboard cover what surrounds the rules: late answers, the end of a season, a missing prize and
 * the turned screen.
 */
#include "engine/base/Clock.h"
#include "engine/render/View.h"
#include "src/Common/libMM.h"
#include "src/Model/User.h"
#include "src/Systems/Razodod/Games/BCGameRules.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

// The coins rise with the type: type 0 pays 1000 and type 4 pays 5000.
Value gameTiers() {
    Value tiers = Value::list();
    for (int type = 0; type < 5; ++type) tiers.push(Value::map({{"type", type}, {"coins", 1000 * (type + 1)}}));
    return tiers;
}

struct RazododGamesTest : LiveGame {
    RazododGamesTest() { logIn({"on razodod store", "level 20", "chips 50"}); }

    // The 3 is part of the stored keys, and the 7 is the player whom the record must belong to.
    static BCGameStore storeOf(std::string_view game, int id = 1) { return {3, game, 7, id}; }
    BCGiftBoxGame gift(int chances) {
        const Value record = Value::map({{"removal_chances", chances}, {"boxes", gameTiers()}, {"result", 3}});
        return {record, storeOf("gift_box_bonus"), random};
    }
    static BCPickGame pick(int id = 1) {
        return {Value::map({{"board", gameTiers()}, {"result", Value::list({4, 0, 2})}}), storeOf("pick_bonus", id)};
    }
    static BCLadderGame ladder(Value rolls) {
        const Value steps = Value::list({1, 1, 2, 1, 1, 1, 3, 1, 5, 1, 1, 9});
        return {Value::map({{"base_coins", 500}, {"multipliers", steps}, {"result", rolls}}), storeOf("reach_the_top")};
    }
    static std::vector<int> boxesOf(const BCGiftBoxGame& game) {
        return {game.boxesInPlay().begin(), game.boxesInPlay().end()};
    }

    // Guide step 2 keeps the tutorial away; the game then comes up with the dashboard.
    void openGame(const std::string& record) {
        step("razodod guide 2");
        order("razodod game " + record);
        order("clock 1");
        play(2);
        step("popup dashboard");
        play(1);
    }
    // The tip is shown while another roll is possible. Each roll gets 8.5 seconds to play out
    // before the loop looks again.
    void rollToTheEnd() {
        while (shown("dice_node.tip_node")) {
            tap("dice_btn");
            play(8.5);
        }
        play(1);
    }

    Random random;
};

TEST_F(RazododGamesTest, ChancesHalveTheBoxesAndTheSameOnesResume) {
    BCGiftBoxGame game = gift(6);
    // Six chances are cut to five, since five halvings take 32 boxes down to one.
    EXPECT_EQ(game.chancesLeft(), 5);
    for (const size_t left : {16u, 8u, 4u, 2u, 1u}) {
        game.useChance();
        EXPECT_EQ(game.boxesInPlay().size(), left);
        // The boxes are removed at random, so a new object can only show the same ones if it reads
        // them from the store.
        EXPECT_EQ(boxesOf(gift(6)), boxesOf(game));
    }
    game.pick(game.boxesInPlay()[0]);
    EXPECT_EQ(gift(6).pickedBox(), game.pickedBox());
    EXPECT_EQ(libMM::getIntegerForKey("razodod_uzederezu_3_gift_box_bonus_select"), game.pickedBox());
}

TEST_F(RazododGamesTest, StoredBoxesThatDoNotFitStartAFreshGame) {
    // Each value contradicts the record: four chances used out of three, a box beyond the 32, or
    // another player than 7. One such field is enough to drop the whole stored game.
    const std::pair<const char*, int> spoilers[] = {{"index", 4}, {"select", 33}, {"state_5", 0}, {"player", 8}};
    for (const auto& [field, value] : spoilers) {
        gift(3).useChance();
        storeOf("gift_box_bonus").set(field, value);
        const BCGiftBoxGame again = gift(3);
        EXPECT_EQ(again.chancesUsed(), 0) << field;
        EXPECT_EQ(again.pickedBox(), 0) << field;
    }
}

TEST_F(RazododGamesTest, PicksResumeOnlyInTheirOwnGameOrWithoutAnOwner) {
    BCPickGame game = pick();
    game.pick(12);
    game.choose(BCPickGame::Choice::Left);
    // A cell that is already open is refused, so the pick at 40 is the second one.
    EXPECT_FALSE(game.pick(12));
    game.pick(40);

    // Zero means that the record names no owner, and such a record is still resumed.
    storeOf("pick_bonus").set("player", 0);
    storeOf("pick_bonus").set("game", 0);
    const BCPickGame resumed = pick();
    ASSERT_EQ(resumed.picks().size(), 2u);
    // The first result is 4, the tier of 5000 coins, whichever cell was picked.
    EXPECT_EQ(resumed.prizeAt(12)->coins, 5000);
    EXPECT_EQ(resumed.choice(), BCPickGame::Choice::Open);
    // Game 2 finds nothing, although the record had no owner before game 1 resumed it.
    EXPECT_TRUE(pick(2).picks().empty());

    pick().pick(3);
    storeOf("pick_bonus").set("index_1", 0);
    EXPECT_TRUE(pick().picks().empty());
}

TEST_F(RazododGamesTest, TheLadderPaysItsLandingsOrAfterAFallTheStartPrize) {
    // Landings pay 500 times the multiplier of their step. 3, 4, 2 lands on steps 3, 7 and 9, so
    // (2 + 3 + 5) * 500 = 5000; 6, 6 lands on 6 and 12, so (1 + 9) * 500 = 5000. One more roll
    // passes step 12 and leaves 500.
    const std::pair<Value, double> cases[] = {
        {Value::list({3, 4, 2}), 5000}, {Value::list({6, 6}), 5000}, {Value::list({6, 6, 1}), 500}, {Value::list(), 0}};
    for (const auto& [rolls, prize] : cases) {
        BCLadderGame game = ladder(rolls);
        while (game.rollsLeft() > 0) game.roll();
        EXPECT_EQ(game.prize(), prize);
        // The same rolls resume a finished game, while other rolls do not fit the stored one and
        // start at the bottom.
        EXPECT_EQ(ladder(rolls).rollsLeft(), 0);
        EXPECT_EQ(ladder(Value::list({1})).position(), 0);
    }
    // No die shows 0, so a record with such a roll is not playable.
    EXPECT_FALSE(BCLadderGame::isPlayable(Value::map({{"result", Value::list({3, 0})}})));
}

TEST_F(RazododGamesTest, ARestartThatIsAnsweredLateIsPaidOnceAndItsGameCounts) {
    // Three sixes run past the twelfth step, so the first round ends in a fall and the restart is
    // worth buying.
    openGame(R"({"type": 2, "base_coins": 1000, "result": [6, 6, 6], "restart_chips": 20})");
    rollToTheEnd();
    tap("chip_node.btn_chip");
    play(1);
    order("late 20 consume_chips");
    tap("btn_use");
    // The answer is still three seconds away. Until it comes, neither the prize nor a second
    // restart may be taken, so one message is sent and 50 - 20 = 30 chips remain.
    play(17);
    tap("btn_prize");
    tap("chip_node.btn_chip");
    EXPECT_FALSE(shown("win_node"));
    step("wait node dice_node.tip_node");
    EXPECT_EQ(sent("consume_chips").size(), 1u);
    EXPECT_EQ(User::getInstance().getChips(), 30);

    rollToTheEnd();
    if (shown("btn_prize")) tap("btn_prize");
    play(1.5);
    tap("win_node.collect_btn");
    step("expect ledger");
}

TEST_F(RazododGamesTest, AGameThatIsPlayedWhileTheSeasonEndsPaysWhatItShows) {
    // The result 1 stands for the second tier, so the cell that is tapped must pay 70,000.
    openGame(R"({"type": 0, "result": [1], "board": [{"type": 0, "coins": 1000}, {"type": 1, "coins": 70000}]})");
    const double before = User::getInstance().getCoins();
    tap("cell12.btn");
    // The season ends after the cell is opened but before its prize is collected; the game still
    // has to pay in full.
    order("razodod ends 0");
    step("server clock 1");
    step("wait node win_node");
    play(1);
    tap("win_node.collect_btn");
    step("wait gone win_node");
    EXPECT_EQ(User::getInstance().getCoins(), before + 70'000);
    step("expect ledger");
}

TEST_F(RazododGamesTest, AGiftWithoutItsPrizePaysNothingAndTurnsTheScreenBack) {
    step("turn");
    // The record has a result but no boxes to take a prize from, so the game ends with 0 coins.
    openGame(R"({"type": 1, "result": 9})");
    EXPECT_FALSE(app().view().portrait());
    step("razodod box");  // the tip still blocks the board
    play(4);
    EXPECT_FALSE(shown("win_node"));
    step("razodod box");
    play(4);
    EXPECT_EQ(textOf("win_node.coin_label"), "0");
    // The second tap comes before any answer and must not send the collect again.
    tap("win_node.collect_btn");
    tap("win_node.collect_btn");
    play(1.2);
    EXPECT_TRUE(app().view().portrait());
    EXPECT_EQ(sent("bc_collect_game").size(), 1u);
    step("expect ledger");
}

}
}
