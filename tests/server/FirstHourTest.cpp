// The purse of a new player after his first hour, and after two weeks: it lasts, and it still counts.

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
    /// Of Around the World, and collects what they complete.
    void openBags() {
        player.ask("open_all_atw_bag");
        const Value shops = player.account()["atw"]["all_shop_goods"];
        for (size_t shop = 1; shop <= shops.size(); ++shop) {
            for (size_t goods = 1; goods <= shops[shop - 1].size(); ++goods)
                player.ask("collect_atw_product", Value::map({{"shop_idx", shop}, {"product_idx", goods}}));
            player.ask("collect_atw_shop", Value::map({{"shop_idx", shop}}));
        }
    }
    void takeFreePrizes() {
        for (const int type : {1, 2, 8}) {
            const Value reply = player.ask("collect_daily_bonus", Value::map({{"type", type}}));
            if (const Value& win = reply["soc_data"]["win_info"])
                player.ask("collect_soc", Value::map({{"id", win["id"]}, {"is_deluxe", 0}}));
        }
        for (const char* command : {"collect_daily_prize", "collect_lucky_star_sign"}) player.ask(command);
        for (int draw = 0; draw < 3; ++draw) {
            player.ask("christmas_lottery_spin", Value::map({{"num", 1}}));
            player.ask("christmas_lottery_collect");
        }
    }
    /// Of Razodod, for the tokens that they bring.
    void collectMissions() {
        for (int mission = 1; mission <= 7; ++mission)
            player.ask("bc_collect_mission", Value::map({{"index", mission}}));
    }
    /// In the events that have a shop for them. The others pay for what is left when they end.
    void spendTokens() {
        repeat("collect_halloween_store_free_token");
        repeat("collect_halloween_store_push_graph");
        for (const char* bestFirst : {"4", "2", "0"})
            repeat("collect_halloween_store", R"({"count": 1, "store_id": )" + std::string(bestFirst) + "}");
        repeat("end_halloween_store");
        const auto addLayer = [this](int layer) {
            return player.ask("cake_push_graph_next_step", Value::map({{"index", layer}, {"cake_type", 1}})).isMap();
        };
        for (int layer = 1; addLayer(layer); ++layer) {
        }
        repeat("collect_cake_push_graph_box", R"({"num": 1})");
        while (player.ask("christmas_lottery_spin", Value::map({{"num", 1}}))["err_code"] != 1 &&
               player.ask("christmas_lottery_collect").isMap())
            for (const char* jigsaw : {"gold", "silver"})
                player.ask("christmas_puzzle_collect", Value::map({{"puzzle_type", jigsaw}}));
        repeat("christmas_lottery_push_graph_collect");
        repeat("christmas_tree_spin", R"({"spin_type": "single", "multi": 1})");
        repeat("buy_christmas_gift", R"({"gift_type": 2})");
        for (const char* npc : {"0", "1", "2"})
            repeat("send_christmas_gift", R"({"gift_id": 2, "npc_id": )" + std::string(npc) + "}");
    }

    /// On a new day, with what earlier ones have left for him in the inbox.
    void comeBack(int days = 1) {
        server.advanceClock(days * 86400);
        player.connect();
        gifts = player.logIn()["gift_list"];
    }
    void collectGifts() {
        for (const Value& gift : gifts.items())
            player.ask("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
    }

    /// Until it is refused.
    void repeat(const char* command, const std::string& payload = "{}") {
        while (player.ask(command, json::parse(payload)).isMap()) {
        }
    }

    GameServer server;
    Play play{server};
    Player player{play};
    Value gifts;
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

namespace {

constexpr int kSpinsOfADay = 150;

/// In his usual bets: whatever the calendar has on his day, and his bags of Around the World. What he earns and does
/// not collect lies in his inbox when it is over, with his chests opened. No event comes again, so each pays for all of
/// his tokens.
double paidByTheEventsOf(int day, const char* level, uint64_t luck) {
    Newcomer player(luck, true);
    player.server.command(level);
    player.server.command("coins 1000000");
    player.server.advanceClock(day * 86400);
    player.server.command("set comeback {}");
    player.player.logIn();
    player.takeFreePrizes();
    for (int spins = 0; spins < kSpinsOfADay; spins += 10) {
        player.spin(10);
        player.collectMissions();
    }
    const double before = player.purse();
    player.spendTokens();
    player.server.command("off calendar");
    player.comeBack();
    player.collectGifts();
    player.spendTokens();
    player.openBags();
    return player.purse() - before;
}

/// One player may be lucky, three are not.
void expectNoDayToPayAsMuchAsItsSpinsCost(const char* level) {
    for (int day = 0; day < Calendar::kRotationDays; ++day) {
        double paid = kSpinsOfADay;
        for (uint64_t luck = 1; luck <= 3 && paid >= kSpinsOfADay; ++luck) paid = paidByTheEventsOf(day, level, luck);
        EXPECT_LT(paid, kSpinsOfADay) << "day " << day;
    }
}

}

TEST(FirstHour, NoDaysEventsPayAsMuchAsTheSpinsCost) { expectNoDayToPayAsMuchAsItsSpinsCost("level 6"); }
TEST(FirstHour, NorDoTheyAtLevel15) { expectNoDayToPayAsMuchAsItsSpinsCost("level 15"); }

/// He spins 200 times a day, takes what is free, opens his bags and plays his tokens.
TEST(FirstHour, TwoWeeksLaterCoinsStillCount) {
    constexpr int kDays = 14, kSpins = 200;
    Newcomer player(1, true);
    for (int day = 0; day < kDays; ++day) {
        player.comeBack();
        player.collectGifts();
        player.takeFreePrizes();
        player.spendTokens();
        player.player.ask("select_b_activity", Value::map({{"b_name", "bingo"}}));
        EXPECT_TRUE(player.spin(kSpins)) << "he was out of coins on day " << day;
        while (player.player.ask("challenge_play")["bingo"]) {
        }
        player.openBags();
    }
    EXPECT_GT(player.purse(), 500) << "in his usual bets";
    EXPECT_LT(player.purse(), 3000);
}
