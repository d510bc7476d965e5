// A player who grows: play raises the level that his bets follow, or a purchase his VIP tier.

#include "tests/server/Customer.h"
#include "tests/server/Debts.h"

using namespace ravo;
using namespace ravo::server;

namespace {

// Walks the whole tree and counts the numbers equal to this one: in [5, [5, 7]] the number 5 is
// found 2 times. A list or map itself adds 0 and passes on what its items give.
int64_t timesIn(const Value& value, int64_t number) {
    int64_t times = value.isNumber() && value == number ? 1 : 0;
    for (const Value& each : value.items()) times += timesIn(each, number);
    return times;
}

// The activities of a debt are on before his first login. Until takeOn() is called he has made
// none of its requests, so Grower(debt).grow() tells how often a number stands in a login anyway.
struct Grower : Customer {
    explicit Grower(const Debt& debt) {
        for (const std::string& each : debt.activities) order("activity on " + each);
        player.logIn();
    }

    /// Returns the reply to his next login.
    Value grow() {
        // Both orders come between two logins: the earlier one was answered at his old level, and
        // the reply returned here is the first at level 60.
        order("set vip_level 4");
        order("level 60");
        return player.logIn();
    }

    /// So that he has made the first `collects` of its collects.
    void takeOn(const Debt& debt, size_t collects) {
        // The steps build on one another, so their order matters: the orders, a login, the
        // purchases, the requests that must come first, then the collects. `collects` may be at
        // most the size of debt.collected, as the index isn't checked.
        for (const std::string& each : debt.orders) order(each);
        player.logIn();
        for (const std::string& each : debt.bought) collect(payFor(each));
        for (const std::string& each : debt.askedFirst) ask(each);
        for (size_t i = 0; i < collects; ++i) ask(debt.collected[i]);
    }

    /// The coins of what he has drawn or bought, and not tapped yet.
    std::vector<int64_t> waiting() {
        // Each waiting result gives an entry of its own, so equal amounts stand in the list more
        // than once.
        std::vector<int64_t> coins;
        for (const Value& record : player.account().stored()["fields"].items())
            for (const Value& result : record["waiting"].items()) coins.push_back(result["prize"]["coins"].asInt());
        return coins;
    }
};

}

TEST(GrowthTest, WhatWaitsIsShownAsItIsPaid) {
    // Their pages show no coins, but the pockets that add up to them, and the times of a bet.
    constexpr std::string_view kShownInParts[] = {"pinball_madness", "jackpot_again_wheel"};
    int collects = 0;
    for (const Debt& debt : readDebts()) {
        if (std::ranges::count(kShownInParts, debt.name) > 0) continue;
        for (size_t i = 0; i < debt.collected.size(); ++i) {
            // A fresh player for each collect, with the i collects before it made, so that this
            // one is next in turn.
            Grower player(debt);
            player.takeOn(debt, i);
            // Read before he grows, so these are the amounts from before his new level and tier.
            const std::vector<int64_t> waiting = player.waiting();
            if (waiting.empty()) continue;
            const Value login = player.grow();
            // Read after the login, so that the difference is what the collect alone has paid.
            const int64_t before = player.player.account().balance();
            player.ask(debt.collected[i]);
            const int64_t coins = player.player.account().balance() - before;
            // A collect that pays nothing, or an amount that no single waiting prize has, can't be
            // looked up in the login and is left out.
            if (coins == 0 || std::ranges::count(waiting, coins) == 0) continue;
            ++collects;
            // The number may stand in the login for other reasons too. If it is there 2 times for
            // a player with nothing waiting, this one must see it at least 3 times.
            EXPECT_GT(timesIn(login, coins), timesIn(Grower(debt).grow(), coins))  // for whom nothing waits
                << debt.name << ": " << debt.collected[i] << " pays " << coins << ", which its record didn't tell";
        }
    }
    // So many cases are skipped above that the test could pass without comparing anything.
    EXPECT_GT(collects, 20);
}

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
    // Entry 0 is the day that had begun before he reached level 60, so it stays as it was; entry 1
    // is still ahead and becomes ten times as large, 1,000 coins turning into 10,000.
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
        // The second number of the progress is the goal, here 15 normal bets of slot 101 at his
        // level: a normal bet of 2,000 would make it 30,000.
        EXPECT_EQ(missions[1]["progress"][1], 15 * player.server.tables().bets(101, level).normal);
    }
}

TEST(GrowthTest, GiftsThatGrowByTheDayGrowEvenly) {
    Customer player;
    player.order("activity on halloween_miss_shadow");
    player.order("activity on christmas_countdown");
    const Value login = player.player.logIn();
    for (const Value& gifts :
         {login["halloween_sign"]["continuous_prize"], login["christmas_countdown_sign_info"]["prize_config"]}) {
        ASSERT_EQ(gifts.size(), 7);
        // The first two days set the line that the others must lie on: 100 and 150 coins give a
        // growth of 50, so the last day, number 6, must bring 400.
        const int64_t first = gifts[0]["coins"].asInt(), growth = gifts[1]["coins"].asInt() - first;
        EXPECT_GT(growth, 0);
        for (int64_t day = 0; day < 7; ++day)  // some bring no coins
            if (gifts[day].has("coins")) EXPECT_EQ(gifts[day]["coins"], first + day * growth) << day;
    }
}

TEST(GrowthTest, AFundFollowsHisBetsUntilHeBuysIt) {
    Customer player;
    player.order("activity on novice_fund");
    // Each call has him come back and log in again. The reward is copied out, because the reply
    // that holds it is gone when the lambda returns.
    const auto lastRewards = [&player] { return Value(player.comeBack()["novice_fund_status"]["novice_reward"][5]); };
    const Value first = lastRewards();
    player.order("level 40");
    const Value grown = lastRewards();
    EXPECT_EQ(grown[1], 4 * first[1].asInt());
    EXPECT_EQ(grown[2], 4 * first[2].asInt());
    player.buy(43021, 4.99);
    player.order("level 100");
    // He bought at level 40 and is now at level 100. Number 1 of the reward goes on growing with
    // his bets, while number 2 keeps the value it had when he bought.
    EXPECT_GT(lastRewards()[1].asInt(), grown[1].asInt());
    EXPECT_EQ(lastRewards()[2], grown[2]);
}
