// A win rolls up on the meter, and the player gets each coin of it once.

#include "src/Hosts/Theme/BonusNewControl.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

using testing::ElementsAre;

struct WinsTest : SlotRig {
    WinsTest() { open(); }
    // Gives the rolls since the last look, each as the start and the amount added, and empties the
    // notes.
    std::vector<std::string> rolls() {
        std::vector<std::string> some;
        for (const std::string& each : said.take())
            if (each.starts_with("roll")) some.push_back(each);
        return some;
    }
};

// The meter goes on where it stands: 500 from the reels, then 300 from the feature, in all 800
// paid. With true instead of an amount, the feature gets what the base leaves of the total, 300 -
// 0.
TEST_F(WinsTest, WhatTheReelsAndAFeatureBringIsPaidOnce) {
    spin(R"({"total_win": 800, "base_win": 500, "setFeatureWinCoins": 300})");
    EXPECT_THAT(rolls(), ElementsAre("roll 0+500", "roll 500+300"));
    EXPECT_EQ(user.coins, 10000 - 100 + 800);

    spin(R"({"total_win": 300, "base_win": 0, "setFeatureWinCoins": true})");  // its amount is the rest
    EXPECT_THAT(rolls(), ElementsAre("roll 0+300"));
    EXPECT_EQ(user.coins, 10000 - 200 + 1100);
}

TEST_F(WinsTest, NothingIsPaidWhileMoreCanFollow) {
    // Keeps the roll open until the test ends it, so the balance is looked at after a roll that
    // has really finished.
    footer->holds = true;
    spin(R"({"total_win": 500, "base_win": 500, "free_spins": 2})");
    footer->rolled();
    play(1);
    EXPECT_EQ(user.coins, 9900);
    EXPECT_EQ(ctl->round().totalWin(), 500);
    // The win moves into that of the free games and is not paid yet. Only the bet has left the
    // balance.
    EXPECT_EQ(ctl->freeGames().win(), 500);
}

TEST_F(WinsTest, AWinThatWaitedForAGameIsPaidThoughThatBringsNothing) {
    theme->holds = {"enterPickGame"};
    spin(R"({"total_win": 500, "base_win": 500, "free_random_pick": {}})");
    // The roll is over, but the pick game could still add to the win, so the 500 wait until it
    // gives its turn back.
    EXPECT_EQ(user.coins, 9900);
    theme->kept["enterPickGame"]();
    play(1);
    EXPECT_EQ(user.coins, 9900 + 500);
}

TEST_F(WinsTest, FreeGamesDoNotPayAgainWhatThePlayerHasAlready) {
    theme->holds = {"enterSpinWheel"};
    spin(R"({"total_win": 500, "base_win": 500, "spin_wheel": {}})");
    EXPECT_EQ(user.coins, 10000 - 100 + 500);
    // The 500 were paid before the wheel. If the free games took them over as their own start,
    // they would be paid a second time.
    ctl->result().rets.set("free_spins", 2);  // the wheel has brought them
    theme->kept["enterSpinWheel"]();
    play(1);
    EXPECT_EQ(ctl->freeGames().win(), 0);
}

TEST_F(WinsTest, ABonusGamesWinIsPaidWithThatOfTheReels) {
    struct Drums : ThemeBonusGame {
        using ThemeBonusGame::ThemeBonusGame;
        void enterBonusGame(bool) override {}
        // The amount has to be in the result before end(), which hands the turn back to the steps
        // that read it.
        void win() {
            host.themeCtl().result().rets.set("setFeatureWinCoins", host.data["core_data"]["win"]);
            end();
        }
    };
    BonusDialogList::getInstance().add<Drums>(102, "Drums");
    spin(R"({"total_win": 500, "base_win": 500, "bonus_game": {"win": 300}})");
    EXPECT_THAT(rolls(), ElementsAre("roll 0+500"));
    // Though the 500 have rolled, the balance has lost only the bet: both wins are paid together,
    // 500 + 300, after the game.
    EXPECT_EQ(user.coins, 9900);
    EXPECT_EQ(ctl->round().stage(), Stage::BonusGame);

    // The slot holds a host node, and the game hangs below that, so the search goes two levels
    // down.
    Drums* drums = nullptr;
    for (const auto& host : theme->children())
        for (const auto& game : host->children()) drums = dynamic_cast<Drums*>(game.get());
    ASSERT_TRUE(drums);
    drums->win();
    play(1);
    EXPECT_THAT(rolls(), ElementsAre("roll 500+300"));
    EXPECT_EQ(user.coins, 10000 - 100 + 800);
    EXPECT_EQ(ctl->round().stage(), Stage::BaseGame);
}

// The meter still shows the win, but the balance stays at 10000: neither the bet nor the 500
// touches the coins.
TEST_F(WinsTest, GoldSpinsPayNoCoins) {
    app.replace<GoldSpins>();
    spin(R"({"total_win": 500, "base_win": 500})");
    EXPECT_THAT(rolls(), ElementsAre("roll 0+500"));
    EXPECT_EQ(user.coins, 10000);
}

}
}
