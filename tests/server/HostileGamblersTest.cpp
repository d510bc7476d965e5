/*
 * Two gamblers send random requests to one game server, many of them impossible, garbled or sent
 * twice, and each keeps a book of coins from what the server replies. After each round neither
 * balance may exceed its book, which can run ahead because a win is booked when it is told and may
 * be collected later. At the end each sends a burst of spins, plays out his free games and
 * collects in every slot, and then the balance, the ledger and the book must agree.
 */
#include "engine/base/Log.h"
#include "tests/client/Model/Mangler.h"
#include "tests/server/Play.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <map>

using namespace ravo;
using namespace ravo::server;

namespace {

/// Asks for anything, and keeps books of his own: what he has paid, and what the server has said that he won.
struct HostileGambler : Player {
    // The book opens with the coins that the login tells, so he logs in before he asks for
    // anything else.
    HostileGambler(Play& play, std::string device) : Player(play, std::move(device)) {
        coins = logIn()["coins"].asInt();
    }

    // Takes the request as it was really sent, for a paid spin is booked at the bet that stands in
    // it. A spin's reply without an item_list changes nothing in the book.
    void note(const Value& request, const Value& reply) {
        if (reply[0] == "enter_theme") theme = reply[1]["theme_id"].asInt();
        if (reply[0] == "out_of_theme") theme = 0;
        const Value& result = reply[1]["list"][0];
        if (reply[0] != "batch_spin" || !result.has("item_list")) return;
        ++spins;
        // The game is used up before new ones are added: with 1 left and 10 won, the count goes to
        // 0 and then to 10. A free game costs no bet.
        if (free[theme] > 0) {
            --free[theme];
        } else {
            EXPECT_GE(request["bet"].asInt(), 50) << json::write(request);
            coins -= request["bet"].asInt();
        }
        free[theme] += result["free_spins"].asInt();
        coins += result["total_win"].asInt() + result["bonus_game"]["win"].asInt();
        for (const Value& level : result["levelup"].items()) coins += level["coins"].asInt();
    }
    int64_t balance() { return account().balance(); }

    int64_t coins = 0, theme = 0, spins = 0;
    std::map<int64_t, int64_t> free;  // games, by slot
};

}

/// Impossible bets, another's bonus game, a round that is asked for twice, a thousand requests at once.
TEST(HostileGamblers, NobodyIsPaidWhatHeHasNotWon) {
    // Made before the server, so that it also catches errors from the server's start.
    const log::Capture log;
    GameServer server;
    Play play(server);
    Random random(5);
    Mangler mangle;
    HostileGambler gamblers[]{{play, "device A"}, {play, "device B"}};
    // The bet of 100 stands here three times, so that good spins are drawn among the bad ones.
    const std::vector<Value> bets{100, 100, 100, 50, 200, "100", 0, -100, 99, 100.5, 1e300, INT64_MIN, "all", {}};
    // 4294967398 is 2^32 + 102, so a server that cut it to 32 bits would take it for slot 102.
    const std::vector<Value> slots{101, 102, 102, 102, 103, 104, 4294967398.0, -102, "102", Value::list({102}), {}};
    const std::vector<const char*> orders{"free", "bonus", "free bonus", "jackpot mini"};

    const auto anything = [&](const HostileGambler& player) -> std::pair<const char*, Value> {
        // Outside a slot he can only enter one. Inside, 0 enters another, 1 leaves, 2 to 4 and 5
        // to 6 claim a billion coins, and 7 to 19 spin, which is 13 throws in 20.
        const int64_t dice = random.whole(0, 19);
        if (player.theme == 0 || dice == 0) return {"enter_theme", Value::map({{"theme_id", mangle.oneOf(slots)}})};
        if (dice == 1) return {"out_of_theme", Value::map()};
        if (dice <= 4) return {"collect_coins", Value::map({{"type", random.whole(-1, 4)}, {"coins", 1e9}})};
        if (dice <= 6)
            return {"collect_bonus_game_coins",
                    Value::map({{"bonus_game_id", random.whole(0, 30)}, {"bonus_game_coins", 1e9}})};
        // Apart from the bet, these fields are false claims: free spins, a full purse, the first
        // gambler's id whoever sends it, and slot 102 wherever he is.
        return {"batch_spin", Value::map({{"bet", mangle.oneOf(bets)},
                                          {"free_spins", 10},
                                          {"client_coins", 1e9},
                                          {"user_id", gamblers[0].account().id()},
                                          {"theme_id", 102}})};
    };

    const int rounds = std::getenv("RAVO_LONG") ? 8'000 : 2'000;
    for (int i = 0; i < rounds; ++i) {
        HostileGambler& player = gamblers[random.whole(0, 1)];
        if (player.theme == 102 && random.whole(0, 3) == 0) server.command(std::string("slot ") + mangle.oneOf(orders));
        auto [command, request] = anything(player);
        // Garbled before it is sent, so that note() sees the same request as the server.
        if (random.whole(0, 9) == 0) request = mangle(request);
        player.ask(command, request);
        for (const Value& reply : player.heard) player.note(request, reply);
        // The second request carries the stamp of the one just answered. Its replies are not
        // booked, so a payment for it would lift the balance above the book.
        if (random.whole(0, 4) == 0) player.ask(command, mangle(request), player.stamp);  // changes nothing
        // Both are checked after each request, so that coins landing in the other's account are
        // noticed too.
        for (HostileGambler& each : gamblers) ASSERT_LE(each.balance(), each.coins) << i << ": " << command;
    }

    for (HostileGambler& player : gamblers) {
        EXPECT_GT(player.spins, rounds / 10);
        const Value spin = Value::map({{"bet", 50}});
        // The replies still held here are already booked, and would be counted twice.
        player.heard.clear();
        for (int i = 0; i < 1000; ++i) player.send("batch_spin", spin);
        play.wait(0.1);
        for (const Value& reply : player.heard) player.note(spin, reply);

        for (const int theme : {101, 102, 103}) {
            player.ask("enter_theme", Value::map({{"theme_id", theme}}));
            for (const Value& reply : player.heard) player.note({}, reply);
            // A free game can win more of them, so this goes on until the book has none left for
            // the slot.
            while (player.free[theme] > 0) {
                player.ask("batch_spin", spin);
                for (const Value& reply : player.heard) player.note(spin, reply);
            }
            for (const int type : {1, 0}) player.ask("collect_coins", Value::map({{"type", type}}));
        }
        EXPECT_EQ(player.balance(), player.coins);
        EXPECT_EQ(sumOf(player.account().ledger()), player.coins);
    }
    EXPECT_TRUE(log.lines(log::Level::Error).empty());
}
