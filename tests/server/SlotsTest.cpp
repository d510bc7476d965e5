#include "tests/server/Play.h"

#include <gtest/gtest.h>

using namespace ravo;
using namespace ravo::server;

namespace {

constexpr int64_t kBet = 100;

struct SlotsTest : testing::Test {
    GameServer server;
    Play play{server};
    Player player{play};

    SlotsTest() { player.logIn(); }
    Value enter(int theme) { return player.ask("enter_theme", Value::map({{"theme_id", theme}})); }
    /// What the next spin brings is ordered first.
    Value spin(const std::string& order = "", Value bet = kBet) {
        EXPECT_TRUE(order.empty() || server.command("slot " + order)) << order;
        return player.ask("batch_spin", Value::map({{"bet", std::move(bet)}}))["list"][0];
    }
    Value collect(int type) { return player.ask("collect_coins", Value::map({{"type", type}})); }
    int64_t coins() { return player.account().balance(); }
};

}

TEST_F(SlotsTest, ASpinIsPaidAtOnce) {
    EXPECT_EQ(player.ask("batch_spin", Value::map({{"bet", kBet}}))["need_enter_theme"], 1);
    const Value slot = enter(102);
    EXPECT_EQ(slot["default_bet"], kBet);
    EXPECT_EQ(slot["theme_reels"]["main_reel"].size(), 5u);
    for (const char* order : {"win", "big", "lose", "jackpot mini"}) {
        const int64_t before = coins();
        const Value result = spin(order);
        EXPECT_EQ(result["coins"], before - kBet + result["total_win"].asInt()) << order;
        EXPECT_EQ(result["coins"], coins());
        EXPECT_EQ(result["total_win"].asInt() > 0, std::string_view(order) != "lose");
        EXPECT_EQ(result["total_win"].asInt() - result["base_win"].asInt(), result["jackpot_win"]["coins"].asInt());
    }
}
