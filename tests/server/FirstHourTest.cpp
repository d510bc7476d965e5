// The purse of a new player after his first hour: it lasts, and it still counts.

#include "tests/server/Play.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace ravo;
using namespace ravo::server;

namespace {

struct Newcomer {
    explicit Newcomer(uint64_t luck, bool featuresOn = false) : server({.seed = luck, .featuresOn = featuresOn}) {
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

/// Whatever the calendar has on his day. What he earns and does not collect lies in his inbox when it is over.
TEST(FirstHour, NoDaysEventsPayAsMuchAsTheSpinsCost) {
    constexpr int kDays = 28, kSpins = 150, kDay = 86400;
    for (int day = 0; day < kDays; ++day) {
        Newcomer player(day + 1, true);
        player.server.command("level 6");
        player.server.command("coins 1000000");
        player.server.advanceClock(day * kDay);
        player.player.logIn();
        player.spin(kSpins);
        player.server.advanceClock(4 * kDay);
        player.player.connect();
        const Value gifts = player.player.logIn()["gift_list"];
        const double before = player.purse();
        for (const Value& gift : gifts.items())
            player.player.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
        EXPECT_LT(player.purse() - before, kSpins) << "usual bets, day " << day;
    }
}
