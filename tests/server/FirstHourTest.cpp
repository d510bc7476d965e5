// The purse of a new player after his first hour: it lasts, and it still counts.

#include "tests/server/Play.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace ravo;
using namespace ravo::server;

namespace {

struct Newcomer {
    explicit Newcomer(uint64_t luck) : server({.seed = luck}) {
        server.command("on daily multiplier daily_prize lucky_star");
        player.logIn();
    }
    int level() { return server.tables().levelAt(player.account()["experience"].asNumber()); }
    int64_t usualBet() { return server.tables().bets(101, level()).normal; }
    double purse() { return static_cast<double>(player.account().balance()) / static_cast<double>(usualBet()); }

    /// False once he cannot pay for the next one.
    bool spin(int count) {
        player.ask("enter_theme", Value::map({{"theme_id", 101}}));
        for (; count > 0 && purse() >= 1; --count) player.ask("batch_spin", Value::map({{"bet", usualBet()}}));
        return count == 0;
    }
    void takeFreePrizes() {
        for (const int type : {1, 2, 8}) {
            const Value reply = player.ask("collect_daily_bonus", Value::map({{"type", type}}));
            if (const Value& win = reply["soc_data"]["win_info"])
                player.ask("collect_soc", Value::map({{"id", win["id"]}, {"is_deluxe", 0}}));
        }
        for (const char* command : {"collect_daily_prize", "collect_lucky_star_sign"}) player.ask(command);
    }

    GameServer server;
    Play play{server};
    Player player{play};
};

}

TEST(FirstHour, EndsWithAPurseThatLastsAndStillCounts) {
    constexpr int kPlayers = 9, kSpins = 500;
    std::vector<double> purses;
    for (int luck = 1; luck <= kPlayers; ++luck) {
        Newcomer newcomer(luck);
        EXPECT_TRUE(newcomer.spin(200)) << "he was out of coins in his first minutes, luck " << luck;
        newcomer.takeFreePrizes();
        newcomer.spin(kSpins - 200);
        purses.push_back(newcomer.purse());
    }
    std::ranges::sort(purses);
    EXPECT_GT(purses.front(), 20) << "in his usual bets";
    EXPECT_GT(purses[kPlayers / 2], 60);
    EXPECT_LT(purses[kPlayers / 2], 400);
}
