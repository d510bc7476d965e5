// What goes on for ever, the second time: a new season, the next Christmas, a player who never closes the game.

#include "tests/server/Customer.h"

using namespace ravo;
using namespace ravo::server;

namespace {

struct SecondTimeTest : testing::Test, Customer {
    // The bet is the normal one of level 20, whatever level the player has. The outcome is ordered
    // anew before every spin, since an order is for the spin that follows it.
    void spin(int times) {
        player.ask("enter_theme", Value::map({{"theme_id", 101}}));
        const Value bet = Value::map({{"bet", server.tables().bets(101, 20).normal}});
        for (; times > 0; --times) {
            order("slot lose");
            EXPECT_TRUE(player.ask("batch_spin", bet)["list"][0].has("item_list"));
        }
    }
};

}

TEST_F(SecondTimeTest, TheFirstDayOfARazododSeasonIsANewDay) {
    // Finds the mission by its 50 exp and target 1, and wants its progress to be 1 already,
    // without any step of the player after the login.
    const auto loginMission = [](const Value& razodod) {
        return std::ranges::any_of(razodod["missions"].items(), [](const Value& mission) {
            return mission["exp"] == 50 && mission["target"] == 1 && mission["progress"] == 1;
        });
    };
    player.logIn();
    Value before = comeBack(1)["razodod"];
    EXPECT_TRUE(loginMission(before));
    while (comeBack(1)["razodod"]["season"] == before["season"]) order("set razodod.collected_today 3");
    // The loop's last comeBack has already reached the new season. This one asks again on the same
    // day, so the mission must still be there and count once.
    const Value first = comeBack()["razodod"];
    EXPECT_TRUE(loginMission(first)) << json::write(first["missions"]);
    EXPECT_EQ(first["challenge"]["count"], 0);
}

TEST_F(SecondTimeTest, EachChristmasHasItsSpinPrizes) {
    const auto stages = [](const Value& reply) { return reply["activity_21011_christmas_challenge"]["stages"]; };
    order("activity on christmas_countdown for 3600");
    const Value first = stages(player.logIn());
    spin(3);
    // The activity was on for 3600 only, so a day later it is over, and the 600 points must still
    // show.
    order("set christmas_challenge.points 600");
    ask(R"(collect_mission_pass_christmas_challenge {"type": 0})");
    EXPECT_EQ(stages(comeBack(1))[1]["progress"], 600) << "it can be collected after Christmas too";

    // At the next start the old record gives way to fresh stages, equal to the first ones. What
    // was reached and not collected is not lost: the prize of stage 1 arrives as the one gift.
    server.advanceClock(27 * kDay);
    order("activity on christmas_countdown for 3600");
    const Value login = comeBack();
    EXPECT_EQ(stages(login), first);
    ASSERT_EQ(login["gift_list"].size(), 1);
    EXPECT_EQ(login["gift_list"][0]["prize"], first[1]["prize"]);

    // Neither the 200 points nor the collected mark of such a record may show in the new stages.
    order(R"(set christmas_challenge {"points": 200, "free_collected": {"0": true}})");  // of an earlier version
    EXPECT_EQ(stages(comeBack()), first);
}

TEST_F(SecondTimeTest, AutomaticSpinsThatRunPastAPrizeCountForTheNext) {
    // Each record starts shortly before a prize, and 31 spins follow with no collecting in
    // between: 29 + 31 = 60, 129 + 31 = 160, 69 + 31 = 100. The spins beyond the first prize must
    // be enough for a second, but not for a third.
    const struct {
        const char *activity, *spins, *collect;
    } cases[] = {
        {"halloween_spin_challenge", R"({"normal": 29})", "collect_halloween_normal_task"},
        {"halloween_spin_challenge", R"({"unlocked": true, "challenge": 129})", "collect_halloween_challenge_task"},
        {"balloon_challenge", R"({"spins": 69})", "collect_activity20108"},
    };
    order("coins 1000000");
    for (const auto& [activity, spins, collect] : cases) {
        order(std::string("activity on ") + activity);
        player.logIn();
        order(std::string("set ") + activity + " " + spins);
        spin(31);
        EXPECT_TRUE(ask(collect).isMap()) << collect;
        EXPECT_TRUE(ask(collect).isMap()) << collect << ", the second time";
        EXPECT_FALSE(ask(collect).isMap()) << collect << ", the third time";
    }
}

TEST_F(SecondTimeTest, WhoNeverClosesTheGameWasNotAway) {
    order("on calendar");
    player.logIn();
    // A request a day, without a new login, is enough to count as present.
    for (int day = 0; day < 8; ++day) {
        server.advanceClock(kDay);
        ask("keepalive");
    }
    comeBack();
    EXPECT_FALSE(player.account()["comeback"].has("returned_at"));

    // Now eight days pass without a request. The keepalive that ends them must not hide the gap
    // from the login after it.
    server.advanceClock(8 * kDay);
    ask("keepalive");  // the device had slept
    comeBack();
    EXPECT_EQ(player.account()["comeback"]["days_away"], 8);
}

TEST_F(SecondTimeTest, ThePaidCheckInRemindsOfNoEighthPrize) {
    order("activity on pay_to_sign_in");
    player.logIn();
    buy(21088, 4.99);
    for (int day = 1; day <= 7; ++day) {
        const Value record = ask("collect_hour_promotion_prize")["hour_promotion_info"];
        EXPECT_EQ(record["prize_index"], day);
        // today_ts announces a next prize, so it is set after prizes 1 to 6 and is 0 after the
        // seventh.
        EXPECT_EQ(record["today_ts"] != 0, day < 7);
        comeBack(1);
    }
}

TEST_F(SecondTimeTest, ABlastPromisesNoStarsAfterItsLastStarPrize) {
    const struct {
        const char *activity, *collect, *key;
        int prizes;
    } blasts[] = {
        {"store_blast_deluxe", "collect_store_blast_star", "store_blast_deluxe", 1},
        {"purchase_blast_deluxe_byd", R"(collect_purchase_blast_star {"is_multi": 1})", "purchase_blast_deluxe_multi",
         3},
    };
    for (const auto& [activity, collect, key, prizes] : blasts) {
        order(std::string("activity on ") + activity);
        player.logIn();
        order(std::string("set ") + activity + ".star 10");
        // With three prizes, left runs 2, 1, 0: the first two replies still name a number of
        // stars, the last names none. With one prize the first reply is already the last.
        for (int left = prizes - 1; left >= 0; --left)
            EXPECT_EQ(ask(collect)[key]["star_list"][0].asInt() > 0, left > 0) << activity << ", " << left << " left";
    }
}
