// A player who grows: play raises the level that his bets follow, or a purchase his VIP tier.

#include "tests/server/Customer.h"

using namespace ravo;
using namespace ravo::server;

TEST(GrowthTest, ARazododSeasonPaysInHisBets) {
    Customer player;
    const auto firstReward = [&player] {
        return Value(player.comeBack()["razodod"]["rewards"][0][0]["details"]["coins"]).asInt();
    };
    const int64_t before = firstReward();
    player.order("level 60");
    EXPECT_GT(firstReward(), 7 * before);
}

TEST(GrowthTest, DaysOfTheLuckyStarThatHaveNotBegunFollowHisBets) {
    Customer player;
    const Value week = player.player.logIn()["lucky_star"];
    player.order("level 60");
    const Value grown = player.comeBack()["lucky_star"];
    EXPECT_EQ(grown["sign_prize"][0], week["sign_prize"][0]);
    EXPECT_EQ(grown["task_info"][0], week["task_info"][0]);
    EXPECT_EQ(grown["sign_prize"][1]["coins"].asInt(), 10 * week["sign_prize"][1]["coins"].asInt());

    // He is dealt what he was shown, also when he misses a day.
    const Value later = player.comeBack(2)["lucky_star"];
    EXPECT_EQ(later["sign_prize"], grown["sign_prize"]);
    EXPECT_EQ(later["task_info"], grown["task_info"]);
}

TEST(GrowthTest, AReturningPlayersMissionsCountInHisBets) {
    for (const int level : {1, 150}) {
        Customer player;
        player.order("level " + std::to_string(level));
        player.order("activity on welcome_home_v2");
        const Value missions = player.player.logIn()["welcome_home_new"]["mission_list"][0];
        EXPECT_EQ(missions[1]["progress"][1], 15 * player.server.tables().bets(101, level).normal);
    }
}

TEST(GrowthTest, GiftsThatGrowByTheDayGrowEvenly) {
    Customer player;
    player.order("activity on halloween_miss_shadow");
    const Value gifts = player.player.logIn()["halloween_sign"]["continuous_prize"];
    ASSERT_EQ(gifts.size(), 7);
    for (int64_t day = 0; day < 7; ++day) EXPECT_EQ(gifts[day]["coins"], (day + 1) * gifts[0]["coins"].asInt()) << day;
}
