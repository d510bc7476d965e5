/*
 * Plays slots with a client's requests and compares the coins in the replies with sums that the
 * tests keep themselves. A plain spin is paid in its own reply. Free games and a bonus leave the
 * balance as it was after the bet, until the player collects or spins on with a new bet. Most
 * tests go through Gambler: log in, enter a slot, order an outcome, spin, collect. Those about
 * restarts open one server after another on the same TempFolder, so that what was stored is all
 * that carries over.
 */
#include "engine/storage/Database.h"
#include "tests/engine/storage/TempFolder.h"
#include "tests/server/Play.h"
#include "tests/server/Table.h"

#include <gtest/gtest.h>

using namespace ravo;
using namespace ravo::server;

namespace {

constexpr int64_t kBet = 100, kFirstCoins = 20'000;

/// A player in a slot.
struct Gambler : Player {
    // The device name decides who plays: another name is another player on the same server, and
    // the same name on a later server over the same folder goes on with the old account.
    explicit Gambler(Play& play, std::string device = "device A")
        : Player(play, std::move(device)), server(play.server) {
        logIn();
    }
    Value enter(int theme) { return ask("enter_theme", Value::map({{"theme_id", theme}})); }
    /// What the spin brings is ordered first.
    Value spin(const std::string& order = "", Value bet = kBet) {
        EXPECT_TRUE(order.empty() || server.command("slot " + order)) << order;
        return ask("batch_spin", Value::map({{"bet", std::move(bet)}}))["list"][0];
    }
    // Type 1 closes a bonus; during free games its win moves into their sum. Type 0 pays that sum,
    // once no free game is left.
    Value collect(int type) { return ask("collect_coins", Value::map({{"type", type}})); }
    int64_t coins() { return account().balance(); }

    GameServer& server;
};

// The order of the members matters: play needs the server and player needs play, and they are
// destroyed in reverse.
struct SlotsTest : testing::Test {
    GameServer server;
    Play play{server};
    Gambler player{play};
};

}

TEST_F(SlotsTest, ASpinWithoutAGameIsPaidAtOnce) {
    // No slot has been entered yet, so the reply asks for that instead of playing.
    EXPECT_EQ(player.ask("batch_spin", Value::map({{"bet", kBet}}))["need_enter_theme"], 1);
    const Value slot = player.enter(102);
    EXPECT_EQ(slot["default_bet"], kBet);
    EXPECT_EQ(slot["theme_reels"]["main_reel"].size(), 5u);
    for (const char* order : {"win", "big", "lose", "jackpot mini"}) {
        const int64_t before = player.coins();
        const Value result = player.spin(order);
        EXPECT_EQ(result["coins"], before - kBet + result["total_win"].asInt()) << order;
        EXPECT_EQ(result["coins"], player.coins()) << order;
        EXPECT_EQ(result["total_win"].asInt() > 0, std::string_view(order) != "lose") << order;
        // Whatever total_win holds beyond base_win is the jackpot, and for the other orders both
        // sides are 0.
        EXPECT_EQ(result["total_win"].asInt() - result["base_win"].asInt(), result["jackpot_win"]["coins"].asInt());
    }
}

/// Each of them ends with the same coins, however the player goes on.
TEST_F(SlotsTest, WhatFreeGamesAndBonusWinWaitsAndIsPaidOnce) {
    player.enter(102);
    const Value begin = player.spin("free bonus win");
    const int64_t first = begin["total_win"].asInt(), bonus = begin["bonus_game"]["win"].asInt();
    // 20,000 - 100 = 19,900. The balance stays there through the bonus and all free games, up to
    // the last collect.
    const int64_t paid = kFirstCoins - kBet;
    ASSERT_GT(bonus, 0);
    EXPECT_EQ(begin["free_spins"], 10);
    EXPECT_EQ(begin["coins"], paid);

    // Entering again stands for a client that was closed in the middle: it must get the same picks
    // and the same first result, not a new draw.
    Value open = player.enter(102);
    EXPECT_EQ(open["bonus_game"]["picks"], begin["bonus_game"]["picks"]);
    EXPECT_EQ(open["bonus_game"]["base_win"], first);
    EXPECT_EQ(open["first_free_game"]["free_spins"], 10);
    EXPECT_EQ(open["first_free_game"]["item_list"], begin["item_list"]);
    EXPECT_FALSE(open.has("free_game"));

    // The second collect must neither pay nor add the bonus again, as the sum on the next entry
    // shows.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(player.collect(1)["coins"], paid);
    EXPECT_EQ(player.enter(102)["free_game"]["total_win"], first + bonus);
    EXPECT_EQ(player.collect(0)["coins"], paid) << "the free games are not over";

    int64_t won = first + bonus;
    // Ten games were won and the retrigger in the third adds five, so 15 are played. The bet of
    // 1e9 is far beyond the balance and does no harm, since a free game takes no bet.
    for (int i = 1; i <= 15; ++i) {
        const Value game = player.spin(i == 3 ? "retrigger" : i == 15 ? "bonus" : "lose", 1e9);
        won += game["total_win"].asInt() + game["bonus_game"]["win"].asInt();
        EXPECT_EQ(game["coins"], paid);
    }
    open = player.enter(102);
    EXPECT_EQ(open["free_game"]["free_spins"], 0);
    EXPECT_EQ(open["free_game"]["free_spin_total"], 15);
    // The last game opened a bonus that is not collected yet, so its base win and its own win
    // still stand outside the sum of the free games.
    EXPECT_EQ(open["free_game"]["total_win"].asInt() + open["bonus_game"]["base_win"].asInt() +
                  open["bonus_game"]["win"].asInt(),
              won);
    EXPECT_EQ(player.collect(1)["coins"], paid);
    // The first round pays the whole sum, the second must leave the balance unchanged.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(player.collect(0)["coins"], paid + won);
    EXPECT_FALSE(player.enter(102).has("free_game"));
}

TEST_F(SlotsTest, WhoSpinsOnWithoutCollectingIsPaidFirst) {
    player.enter(102);
    for (const char* order : {"bonus", "free"}) {
        const int64_t before = player.coins();
        const Value begin = player.spin(order);
        int64_t won = begin["total_win"].asInt() + begin["bonus_game"]["win"].asInt();
        // A bonus without free games has none to play, and the loop is skipped.
        for (int64_t left = begin["free_spins"].asInt(); left > 0; --left)
            won += player.spin("win")["total_win"].asInt();
        EXPECT_EQ(player.coins(), before - kBet);
        // The new bet settles what was left waiting: two bets of 100 are gone and the whole win
        // has come, though nothing was collected.
        EXPECT_EQ(player.spin("lose")["coins"], before - 2 * kBet + won) << order;
    }
    const Value bonus = player.spin("bonus")["bonus_game"];
    const auto giveUp = [&](const Value& id) {
        return player
            .ask("collect_bonus_game_coins",
                 Value::map({{"bonus_game_id", id}, {"bonus_game_coins", 1'000'000}}))["coins"]
            .asInt();
    };
    // The wrong id has to go first: its reply gives the balance that the right one is compared
    // with. The client claims 1,000,000 coins, but the gain must stay below that and cover at
    // least the win the server had drawn.
    const int64_t before = giveUp(bonus["bonus_id"].asInt() - 1), after = giveUp(bonus["bonus_id"]);
    EXPECT_GE(after, before + bonus["win"].asInt());
    EXPECT_LT(after, before + 1'000'000);
    EXPECT_EQ(giveUp(bonus["bonus_id"]), after);
}

TEST_F(SlotsTest, ABetThatIsNotAllowedPlaysNothing) {
    player.enter(102);
    // A refused bet is answered with this map alone, so there is no result that could be paid.
    for (const Value& bet : {Value(0), Value(-100), Value(99), Value(100.5), Value(1e300), Value("all"), Value()})
        EXPECT_EQ(player.spin("", bet), Value::map({{"Cheating", 1}})) << json::write(bet);
    ASSERT_TRUE(server.command("slot coins 99"));
    EXPECT_EQ(player.enter(102)["coins"], kBet - 1);
    // The bet of 100 is a valid one, but 99 coins do not cover it. Nothing is taken, and the spin
    // for 50 then leaves 49.
    EXPECT_EQ(player.spin(), Value::map({{"out_of_coins", 1}}));
    EXPECT_EQ(player.coins(), kBet - 1);
    EXPECT_EQ(player.spin("lose", 50)["coins"], kBet - 51);

    for (const char* order : {"slot", "slot dance", "slot jackpot", "slot seed", "slot coins -1", "slots free"})
        EXPECT_FALSE(server.command(order)) << order;

    EXPECT_EQ(player.enter(103)[0], "error") << "from level 3";
    EXPECT_EQ(player.enter(104)[0], "error") << "no machine";
}

TEST_F(SlotsTest, ALevelBringsCoinsBetsAndSlots) {
    player.enter(101);
    // The first rise leads to level 2, which opens no slot. The second reaches level 3 and opens
    // 103.
    EXPECT_FALSE(player.spin("levelup lose").has("unlock"));
    const int64_t before = player.coins();
    const Value result = player.spin("levelup lose");
    const Value level = result["levelup"][0];
    EXPECT_EQ(level["level"], 3);
    EXPECT_EQ(level["coins"], 2800);
    // 2,800 coins for the level less the bet of 100: the balance grows by 2,700.
    EXPECT_EQ(result["coins"], before - kBet + 2800);
    EXPECT_EQ(result["unlock"], Value::list({103}));
    EXPECT_EQ(player.enter(103)["bet_per_line"], level["bet_per_line"]);

    // A new player rises quickly, and not too quickly.
    Gambler other(play, "device B");
    other.enter(101);
    int spins = 0;
    while (!other.spin("lose").has("levelup")) ++spins;
    // The spin that brings the level is not counted, so it has to be one from the 11th to the
    // 41st.
    EXPECT_GE(spins, 10);
    EXPECT_LE(spins, 40);
}

TEST_F(SlotsTest, JackpotsGrowWithAllBetsAndAllHearWhoHasWon) {
    Gambler other(play, "device B");
    // The mini pool of slot 102 for one tier of bets. The bets of 500 below feed tier 3, while
    // tier 1 must stay under 30.
    const auto pool = [&](int tier) {
        return player.ask("jackpot_data", Value::map({{"theme_id", -1}}))["102"]["mini"][tier][1].asInt();
    };
    for (Gambler* each : {&player, &other}) {
        each->enter(102);
        for (int i = 0; i < 30; ++i) each->spin("lose", 500);
    }
    EXPECT_LT(pool(1), 30);
    const int64_t full = pool(3);
    // 60 * 500 / 1000 = 30.
    EXPECT_GE(full, 30) << "60 bets of 500, a thousandth of each";
    EXPECT_FALSE(player.ask("keepalive").has("refresh_jackpot"));

    const Value win = player.spin("jackpot mini", 500)["jackpot_win"];
    EXPECT_EQ(win["level"], "mini");
    // The jackpot pays five times the bet and the pool on top: with 30 in the pool, 2,500 + 30 =
    // 2,530. Afterwards that pool begins again.
    EXPECT_NEAR(win["coins"].asNumber(), static_cast<double>(5 * 500 + full), 10) << "the others go on";
    EXPECT_LT(pool(3), 30);
    for (Gambler* each : {&player, &other}) {
        // Three requests in a fixed order: the first tells the client to refresh, the second
        // brings the news, the third must not repeat it. The news is marked is_self for the winner
        // alone.
        EXPECT_TRUE(each->ask("keepalive").has("refresh_jackpot"));
        const Value news = each->ask("keepalive")["new_broadcast_jackpot"];
        EXPECT_EQ(news["credits"], win["coins"]);
        EXPECT_EQ(news.has("is_self"), each == &player);
        EXPECT_FALSE(each->ask("keepalive").has("new_broadcast_jackpot"));
    }
}

TEST(Slots, JackpotsGoOnGrowingWhileTheServerIsAway) {
    const TempFolder folder;
    // Every call is a whole life of a server, which is gone before the next one opens the folder.
    const auto grand = [&](double later) {
        GameServer server({.folder = folder.path()});
        Play play(server);
        server.advanceClock(later);
        return server.jackpots().report(1, server.now())["102"]["grand"][0][1].asInt();
    };
    // Leaves a first state in the folder, from which the later servers go on.
    grand(0);
    const int64_t shown = grand(600);
    EXPECT_GT(shown, 0);
    // This server's clock is again moved by 600 from the present, so it stands about where the
    // last one stood. The pool must not have shrunk.
    EXPECT_GE(grand(600), shown);
}

/// In an older file such a clock has left pools of less than nothing.
TEST(Slots, JackpotsKeepTheirStartWhenTheClockIsPutRight) {
    const TempFolder folder;
    {
        // Its clock is a day ahead when it stores the pools. The block ends its life, so the
        // servers below open a file written in their future.
        GameServer ahead({.folder = folder.path()});
        Play play(ahead);
        ahead.advanceClock(86400);
        ahead.jackpots().report(1, ahead.now());
    }
    for (const bool isOldFile : {false, true}) {
        // The second round puts negative pools into the file before the server opens it.
        if (isOldFile)
            Database(folder.path() + "/jackpots.db", "jackpots")
                .set("pools", R"({"102": {"mini": {"1": -137212, "2": -274424}}})");
        GameServer server({.folder = folder.path()});
        Play play(server);
        const Jackpots& jackpots = server.jackpots();
        for (const char* level : {"mini", "minor", "major", "grand"}) {
            // The least a jackpot may be worth: its factor from the tables times the bet.
            const int64_t start = server.tables().jackpots()[102][level].asInt() * kBet;
            ASSERT_GT(start, 0);
            EXPECT_GE(jackpots.worth(102, level, kBet, server.now()), start) << level;
            server.jackpots().report(1, server.now());
            EXPECT_GE(jackpots.worth(102, level, kBet, server.now()), start) << level << " after a report";
        }
    }
}

TEST_F(SlotsTest, ASlotBeginsWithTheLastBetOrOneForWhichHeHasTheCoins) {
    const Value bets = player.enter(102)["bet_per_line"];
    const Value highest = bets[bets.size() - 1];
    ASSERT_LT(bets[0].asInt(), kBet);
    ASSERT_LT(kBet, highest.asInt());
    player.spin("lose", highest);
    // A bet that is not allowed must not be remembered as the last one.
    player.spin("lose", 1e9);
    // Coins and the bet to begin with. The last bet returns if he can pay it; one coin less and it
    // is the usual 100; with too little for the second bet, or with nothing at all, it is the
    // lowest.
    const std::pair<int64_t, Value> beginnings[] = {
        {highest.asInt(), highest}, {highest.asInt() - 1, kBet}, {bets[1].asInt() - 1, bets[0]}, {0, bets[0]}};
    for (const auto& [coins, bet] : beginnings) {
        ASSERT_TRUE(server.command("coins " + std::to_string(coins)));
        EXPECT_EQ(player.enter(102)["default_bet"], bet) << coins;
    }
}

/// The client keeps a declined offer for a while, and says what it pays.
TEST_F(SlotsTest, ASmallerBigWinDoesNotLowerTheOfferOfTheLast) {
    for (const char* order : {"on ads", "level 20", "coins 100000000"}) ASSERT_TRUE(server.command(order)) << order;
    const Value bets = player.enter(102)["bet_per_line"];
    const int64_t first = player.spin("big", bets[bets.size() - 1])["big_win_adv"].asInt();
    ASSERT_GT(first, 0);
    // The lowest bet's big win would offer less, yet the first offer is repeated, since the client
    // may still show it.
    EXPECT_EQ(player.spin("big", bets[0])["big_win_adv"], first);
    // After this wait the old offer has run out and the small win sets its own.
    play.wait(130);
    EXPECT_LT(player.spin("big", bets[0])["big_win_adv"].asInt(), first);
}

/// Or nine small bets would make a high one free.
TEST_F(SlotsTest, TheVideoAfterALosingStreakGivesBackHalfOfItsLowestBets) {
    for (const char* order : {"on ads", "level 20", "coins 100000000"}) ASSERT_TRUE(server.command(order)) << order;
    const Value bets = player.enter(102)["bet_per_line"];
    const int64_t lowest = bets[0].asInt(), highest = bets[bets.size() - 1].asInt();
    ASSERT_LT(lowest, highest);
    // The second round shows that the count starts anew after an offer: nine losses without one,
    // then the tenth.
    for (int streak = 0; streak < 2; ++streak) {
        for (int loss = 1; loss < 10; ++loss) EXPECT_FALSE(player.spin("lose", lowest).has("restore_adv"));
        // Half of ten lowest bets: at a lowest bet of 50 that is 250, even though the tenth loss
        // was a high one.
        EXPECT_EQ(player.spin("lose", highest)["restore_adv"], 5 * lowest);
    }
}

/// A player who does anything at any time, on a server that is killed now and then.
TEST(Slots, NothingIsPaidTwiceAndNothingIsLost) {
    const TempFolder folder;
    Random random(11);
    // What the balance must be in the end, reckoned from the replies alone: the million booked
    // below and the first 20,000.
    int64_t coins = 1'000'000 + kFirstCoins, rounds = 0;
    // Free games still to play in each slot. The map outlives the servers, because a round left
    // open in one life goes on in the next.
    std::map<int, int64_t> free;
    Value credential;
    for (int life = 0; life < 8; ++life) {
        GameServer server({.folder = folder.path(), .seed = static_cast<uint64_t>(life)});
        Play play(server);
        Gambler player(play);
        // Booked in the first life only; the later ones find it in the folder.
        if (life == 0) player.account().book(Money::Coins, 1'000'000, "test", 0);
        int theme = 0;
        for (int i = 0; i < 120; ++i) {
            const auto action = random.whole(0, 19);
            if (theme == 0 || action == 0) {
                theme = static_cast<int>(random.whole(101, 102));
                player.enter(theme);
            } else if (action <= 2) {
                player.collect(static_cast<int>(random.whole(0, 3)));
            } else {
                const char* const orders[] = {"free", "bonus", "free bonus", "jackpot mini"};
                // Slot 101 is left to chance. In 102 about one spin in three gets an order, so
                // that open rounds are frequent.
                const bool ordered = theme == 102 && random.whole(0, 2) == 0;
                const Value result = player.spin(ordered ? orders[random.whole(0, 3)] : "");
                ASSERT_TRUE(result.has("item_list"));
                // The game just played is taken off before new ones are added. Only a spin without
                // a free game in hand costs a bet.
                if (free[theme] > 0)
                    --free[theme];
                else
                    coins -= kBet;
                free[theme] += result["free_spins"].asInt();
                // Wins are added as soon as they are drawn, while the server may hold them back.
                // The two sums therefore meet only after everything has been collected.
                coins += result["total_win"].asInt() + result["bonus_game"]["win"].asInt();
                for (const Value& level : result["levelup"].items()) coins += level["coins"].asInt();
                rounds += result.has("bonus_game") || result.has("free_spins");
            }
        }
    }
    // With too few open rounds the comparison at the end would prove little.
    EXPECT_GT(rounds, 50);

    GameServer server({.folder = folder.path()});
    Play play(server);
    Gambler player(play);
    for (const int theme : {101, 102}) {
        player.enter(theme);
        // The free games must be finished before type 0 pays, and the bonus must be closed first
        // to be part of their sum.
        for (; free[theme] > 0; --free[theme]) coins += player.spin("lose")["total_win"].asInt();
        player.collect(1);
        player.collect(0);
    }
    EXPECT_EQ(player.coins(), coins);
    // The ledger must explain every coin of the balance, bookings of earlier lives included.
    EXPECT_EQ(sumOf(player.account().ledger()), coins);
}

TEST_F(SlotsTest, TheOfferAfterFreeGamesRepeatsAllThatTheyHaveWon) {
    ASSERT_TRUE(server.command("activity on repeat_win_plus"));
    player.enter(102);
    player.spin("free bonus win");
    // Read after the bet was taken, so the difference at the end is the round's win alone.
    const int64_t before = player.coins();
    player.collect(1);
    for (int game = 0; game < 10; ++game) player.spin(game == 4 ? "big" : "lose");
    const Value end = player.collect(0);
    EXPECT_EQ(end["repeat_win_plus_deal_info"]["win"], player.coins() - before);
    EXPECT_GT(player.coins(), before + 10 * kBet);
}

/// Whoever counts wins counts what the client celebrates: a spin with its drums, and the sum of free games.
TEST_F(SlotsTest, WhatIsCelebratedCounts) {
    // One row names a number in the account and what three steps add to it: a spin with drums, ten
    // winning free games, and collecting their sum. independence_day_push, for example, counts 1,
    // then 10, then nothing.
    struct Count {
        std::string record, field;
        int drums, freeGames, theirSum;  // how much each adds; -1: more than nothing
    };
    const Count kCounts[] = {
        {"five_three_challenge", "counts.big_wins", 1, 0, 1},
        {"lucky_star", "task_info.0.0.1", 1, 0, 1},
        {"jackpot_again_wheel", "waiting", 1, 0, 1},
        {"repeat_win_deluxe", "waiting", 1, 0, 1},
        {"repeat_win", "win", -1, 0, 0},
        {"repeat_win_plus", "win", 0, 0, -1},
        {"independence_day_push", "win", 1, 10, 0},
        {"badge", "slots.102.current.2", 1, 10, 0},
        {"win_backs", "20104.coins", -1, -1, 0},
        {"raffle_winner_new", "tokens", 1, 10, 0},
    };
    // The switches come before the slot is entered. The seed makes chance repeat, on which the
    // wins of at least ten bets below depend.
    for (const char* order :
         {"on lucky_star", "on badge", "activity on five_three_challenge", "activity on jackpot_again_wheel",
          "activity on repeat_win_deluxe", "activity on repeat_win", "activity on repeat_win_plus",
          "activity on independence_day_push", "activity on boosted_wins", "activity on raffle_winner_new", "level 30",
          "coins 1000000", "slot seed 2",
          R"(set lucky_star {"start": 1799971200, "task_info": [[[1, 0, 9, {}, 0, {}]]]})"})
        ASSERT_TRUE(server.command(order)) << order;
    // Follows a path such as "slots.102.current.2": a part that begins with a digit is used as a
    // number, the others as names. If a list stands at the end, its length is the count.
    const auto read = [&](const Count& count) {
        const Value* value = &player.account()[count.record];
        for (const std::string& field : split(count.field, "."))
            value = std::isdigit(field[0]) ? &(*value)[std::stoi(field)] : &(*value)[field];
        return value->isList() ? static_cast<int64_t>(value->size()) : value->asInt();
    };
    const auto expectAdded = [&](const char* what, int Count::*added, const std::function<void()>& play) {
        std::vector<int64_t> before;
        for (const Count& count : kCounts) before.push_back(read(count));
        play();
        for (size_t i = 0; i < std::size(kCounts); ++i) {
            const int64_t gain = read(kCounts[i]) - before[i];
            // For -1 any gain will do: 3,500 becomes -1 and matches, 0 stays 0 and fails. Other
            // numbers must be met exactly.
            EXPECT_EQ(kCounts[i].*added < 0 ? -(gain > 0) : gain, kCounts[i].*added)
                << what << ": " << kCounts[i].record;
        }
    };

    const int64_t bet = player.enter(102)["default_bet"].asInt();
    ASSERT_GE(bet, 500) << "the badge's least";
    Value drums;
    // The reels themselves lose, so what is counted comes from the bonus, which has to reach ten
    // bets.
    expectAdded("drums", &Count::drums, [&] { drums = player.spin("bonus lose", bet)["bonus_game"]; });
    ASSERT_GE(drums["win"].asInt(), 10 * bet);
    player.collect(1);

    // Played outside the measured steps, as the spin that opens the free games belongs to none of
    // them.
    player.spin("free lose", bet);
    const int64_t coins = player.coins();
    expectAdded("free games", &Count::freeGames, [&] {
        for (int game = 0; game < 10; ++game) player.spin("win");
    });
    expectAdded("their sum", &Count::theirSum, [&] { player.collect(0); });
    ASSERT_GE(player.coins() - coins, 10 * bet);
}

TEST_F(SlotsTest, FreeGamesNeverEndWithoutAWin) {
    player.enter(102);
    for (int round = 0; round < 20; ++round) {
        player.spin("free lose");
        const int64_t before = player.coins();
        for (int game = 0; game < 9; ++game) player.spin("lose");
        // The last game is left to chance and may bring more. If it brings five, left goes from 1
        // to 6 and then to 5, and those are played too.
        for (int64_t left = 1; left > 0; --left) left += player.spin()["free_spins"].asInt();
        // The last game may have opened a bonus, which has to be closed before the sum is paid.
        player.collect(1);
        player.collect(0);
        EXPECT_GT(player.coins(), before);
        // Refilled every round, so that 20 rounds cannot fail for lack of coins.
        ASSERT_TRUE(server.command("coins 10000"));
    }
}
