/*
 * Plays the season kept under "atw" in the player's account, on a new server for each test.
 * order() puts the server into a state, ask() sends what a client would, and the tests compare the
 * replies or the account itself. Several of them try a request that must be refused and then check
 * that nothing was lost by it.
 */
#include "tests/server/Customer.h"

using namespace ravo;
using namespace ravo::server;

namespace {

struct AroundTheWorldTest : testing::Test, Customer {
    const Value& season() { return player.account()["atw"]; }
    // Puts all points on a single row, lv 1 and idx 1.
    static Value allocation(int64_t points) {
        const Value row = Value::map({{"lv", 1}, {"idx", 1}, {"exp", points}});
        return Value::map({{"wild_list", Value::list({row})}});
    }
};

}

TEST_F(AroundTheWorldTest, BagsThatAFullRoundCannotTakeAreKeptForTheNext) {
    for (const char* each : {"atw fill", "atw fill 1 1 100", "atw bags 0 0 3 0 2"}) order(each);
    player.logIn();
    const Value opened = ask("open_all_atw_bag")["atw"];
    // Of three bags of type 3 the round takes only one: 3 - 1 = 2 stay, beside the two of type 5.
    EXPECT_EQ(opened["bags_list"], Value::list({Value::map({{"bag_type", 3}, {"bag_count", 1}})}));
    EXPECT_EQ(opened["atw_bag_list"], Value::list({0, 0, 2, 0, 2}));
    EXPECT_EQ(ask("open_atw_bag {\"type\": 5}")[0], "error");
    order("atw wild 500");
    EXPECT_EQ(ask("consume_atw_wild_bag {\"wild_list\": []}")[0], "error");

    order("atw collected 10");
    ask("collect_atw_all_shop");
    EXPECT_EQ(ask("open_all_atw_bag")["atw"]["atw_bag_list"], Value::list({0, 0, 0, 0, 0}));
}

TEST_F(AroundTheWorldTest, PointsOfAWildBagThatAFullRoundCannotTakeAreKeptForTheNext) {
    for (const char* each : {"atw collected 10", "atw fill 1 1 100", "atw wild 500"}) order(each);
    player.logIn();
    const Value full = player.ask("consume_atw_wild_bag", allocation(100))["atw"]["wild_bags"];
    ASSERT_EQ(full.size(), 1u);
    // 500 - 100 = 400 stay. After the shop is collected, a request for only 100 is refused, while
    // 100 + 150 + 150 uses up all 400.
    EXPECT_EQ(full[0]["points"], 400);
    ask("collect_atw_all_shop");
    EXPECT_EQ(player.ask("consume_atw_wild_bag", allocation(100))[0], "error") << "points are left over";
    const Value rows = json::parse(
        R"({"wild_list": [{"lv": 1, "idx": 1, "exp": 100}, {"lv": 1, "idx": 2, "exp": 150}, {"lv": 1, "idx": 3, "exp": 150}]})");
    EXPECT_EQ(player.ask("consume_atw_wild_bag", rows)["atw"]["wild_bags"], Value::list());
}

TEST_F(AroundTheWorldTest, ABetThatEarnsBagsStillDoesAfterALevelUp) {
    const auto enter = [this] { return ask("enter_theme {\"theme_id\": 102}"); };
    order("coins 1000000");
    player.logIn();
    const int64_t leastBet = enter()["atw_bet_value"].asInt();
    order("level 30");
    const int64_t bet = server.tables().bets(102, 30).all.front();
    ASSERT_GE(bet, leastBet);
    const auto progress = [&] {
        return player.ask("batch_spin", Value::map({{"bet", bet}}))["list"][0]["atw"]["bag_progress"].asNumber();
    };
    // The player entered at level 20 and is now at 30, yet the bet earns its 0.1. Entering again
    // tells a value above the bet, and it still earns the same.
    EXPECT_NEAR(progress(), 0.1, 1e-9);
    EXPECT_GT(enter()["atw_bet_value"].asInt(), bet);
    EXPECT_NEAR(progress(), 0.1, 1e-9);
}

TEST_F(AroundTheWorldTest, PointsOfAWildBagThatHasEndedAreNotTakenFromTheNext) {
    player.logIn();
    order("atw wild 50");
    server.advanceClock(kDay / 2.0);
    order("atw wild 100");
    // Now the first bag is 86401 seconds old and has ended, the second is 43201 and still open.
    // The 50 points are refused and leave current at 0; the 100 come from the second bag.
    server.advanceClock(kDay / 2.0 + 1);
    EXPECT_EQ(player.ask("consume_atw_wild_bag", allocation(50))[0], "error");
    EXPECT_EQ(season()["all_shop_goods"][0][0]["current"], 0);
    EXPECT_EQ(player.ask("consume_atw_wild_bag", allocation(100))["atw"]["wild_bags"], Value::list());
    EXPECT_EQ(season()["all_shop_goods"][0][0]["current"], 100);
}
