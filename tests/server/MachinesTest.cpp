// The odds of the machines, and that they pay what their tables say.

#include "engine/base/Clock.h"
#include "server/Tables.h"
#include "server/slots/Machine.h"

#include <gtest/gtest.h>

using namespace ravo;
using namespace ravo::server;

namespace {

/// Whole rounds: what a paid spin brings with all its free games and its bonus.
struct Odds {
    static constexpr int kRounds = 500'000;
    double won = 0;
    int hits = 0, keptBets = 0, freeGames = 0, bonuses = 0, respins = 0, wheels = 0, jackpots = 0;

    // The seed is fixed, so every run plays the same rounds and the limits in the tests can't fail
    // by chance.
    Odds(const Machine& machine, const Value& jackpotTable) {
        Random random(2026);
        for (int i = 0; i < kRounds; ++i) {
            const Outcome spin = machine.spin(random);
            add(spin);
            hits += spin.baseWin() > 0;
            keptBets += spin.baseWin() >= Machine::kBet;
            // The counters tell how many paid spins brought the feature, not how many free games
            // were won. What free games bring goes only into `won`.
            freeGames += spin.freeGames > 0;
            bonuses += !spin.picks.empty();
            respins += !spin.respins.empty();
            wheels += !spin.slices.empty();
            jackpots += !spin.jackpot.empty();
            // The table gives a jackpot in bets, so it is multiplied into the coins that the other
            // wins are counted in.
            if (!spin.jackpot.empty()) won += jackpotTable[spin.jackpot].asNumber() * Machine::kBet;
            for (int left = spin.freeGames; left > 0; --left) {
                const Outcome game = machine.spin(random, true);
                add(game);
                // Free games can prolong themselves: if the last one wins 10 more, `left` goes
                // from 1 to 11, and the loop's own step leaves 10.
                left += game.freeGames;
            }
        }
    }
    void add(const Outcome& spin) { won += spin.baseWin() + spin.bonusWin() + spin.pearlWin() + spin.wheelWin(); }
    // The share of the stakes that comes back: 0.95 means 95 coins for every 100 bet.
    double returned() const { return won / Machine::kBet / kRounds; }
    /// A feature comes as often as it should, give or take a fifth; 0: never.
    static testing::AssertionResult isOneIn(int spins, int count) {
        // For 1 in 60, any count from 6,945 to 10,416 in the 500,000 rounds fits. A count of 0
        // makes the floating-point quotient infinite, so a feature that should come but never does
        // is a failure.
        const bool fits = spins ? std::abs(static_cast<double>(kRounds) / count / spins - 1) < 0.2 : count == 0;
        return (fits ? testing::AssertionSuccess() : testing::AssertionFailure())
               << "1 in " << (count ? kRounds / count : 0) << ", not in " << spins;
    }
};

}

TEST(Machines, GiveBackWhatTheyShould) {
    const Tables tables("");
    struct {
        int theme, freeGames, bonuses, respins, wheels, jackpots;
    } const wanted[] = {{101, 0, 0, 0, 0, 0}, {102, 60, 50, 0, 0, 175}, {103, 0, 0, 60, 90, 0}};
    // A machine added without a row of its own in the table above fails here.
    ASSERT_EQ(std::size(wanted), machines().size());
    for (const auto& want : wanted) {
        SCOPED_TRACE(want.theme);
        const Odds odds(*machineOf(want.theme), tables.jackpots()[want.theme]);
        // The limits are for whole rounds with all features, while the hits below count only paid
        // spins with a base win: between 125,000 and 175,000 of them.
        EXPECT_GT(odds.returned(), 0.92);
        EXPECT_LT(odds.returned(), 0.97);
        EXPECT_GT(odds.hits, 0.25 * Odds::kRounds);
        EXPECT_LT(odds.hits, 0.35 * Odds::kRounds);
        EXPECT_TRUE(Odds::isOneIn(want.freeGames, odds.freeGames));
        EXPECT_TRUE(Odds::isOneIn(want.bonuses, odds.bonuses));
        EXPECT_TRUE(Odds::isOneIn(want.respins, odds.respins));
        EXPECT_TRUE(Odds::isOneIn(want.wheels, odds.wheels));
        EXPECT_TRUE(Odds::isOneIn(want.jackpots, odds.jackpots));
        // Without a remainder here, a win reckoned for kBet scales to the base bet in whole coins.
        EXPECT_EQ(tables.baseBet(want.theme) % Machine::kBet, 0);
        if (want.theme == 101) {
            EXPECT_GT(odds.keptBets, 0.25 * Odds::kRounds) << "everybody's first slot is kind to a small purse";
        }
    }
}

TEST(Bets, ANewLevelTakesOnlyTheLowestAway) {
    const Tables tables("");
    for (int level = 1; level < 1100; ++level) {
        const std::vector<int64_t> before = tables.bets(101, level).all, now = tables.bets(101, level + 1).all;
        // From 50, 100, 200 a player may go on to 100, 200, 400, since 50 lies below the new
        // lowest. A step to 100, 400 would fail, because 200 has vanished from the middle.
        for (const int64_t bet : before)
            EXPECT_TRUE(bet < now.front() || std::ranges::count(now, bet) == 1) << bet << " at level " << level + 1;
        EXPECT_EQ(std::ranges::count(now, tables.bets(101, level + 1).normal), 1);
    }
}

TEST(Machines, PayFromTheLeftAndWildsStandForTheOthers) {
    // A strip of one symbol fills its column with it.
    const Machine lines{
        .rows = 1, .lines = {"1111"}, .wild = 3, .pays = {{}, {0, 0, 10, 50}, {0, 0, 20, 100}, {0, 5, 30, 500}, {}}};
    // With no lines given, every path through the columns counts. Two rows full of the same symbol
    // on three reels make 2 * 2 * 2 = 8 ways, so three of symbol 1 pay 8 * 10 coins.
    const Machine ways{.rows = 2, .wild = 3, .pays = {{}, {0, 0, 10, 50}, {0, 0, 20, 100}, {}, {}}};
    struct {
        const Machine& machine;
        std::initializer_list<std::string_view> reels;
        // `count` is the length of the first win. Wilds take the better reading: three wilds and a
        // 1 pay 50 as four 1s, not 30 as three wilds, but before a 4, which pays nothing, they get
        // their own 30.
        int coins, count;
    } const cases[] = {
        {lines, {"1", "1", "1", "2"}, 10, 3},      {lines, {"2", "1", "1", "1"}, 0, 0},
        {lines, {"3", "1", "3", "1"}, 50, 4},      {lines, {"3", "3", "3", "1"}, 50, 4},
        {lines, {"3", "3", "3", "4"}, 30, 3},      {lines, {"3", "3", "4", "3"}, 5, 2},
        {lines, {"3", "3", "3", "3"}, 500, 4},     {ways, {"1", "1", "1", "2"}, 8 * 10, 3},
        {ways, {"2", "3", "2", "3"}, 16 * 100, 4}, {ways, {"1", "12", "3", "4"}, 4 * 10, 3},
        {ways, {"1", "2", "1", "1"}, 0, 0},
    };
    Random random;
    for (const auto& wanted : cases) {
        // A copy, as the cases share two machines and each needs its own reels. Where the reels
        // stop makes no difference: a strip of one symbol always looks the same, and "12" shows
        // both its symbols in two rows.
        Machine machine = wanted.machine;
        machine.reels = strips(wanted.reels);
        const Outcome spin = machine.spin(random);
        EXPECT_EQ(spin.baseWin(), wanted.coins) << &wanted - cases;
        EXPECT_EQ(spin.wins.empty() ? 0 : spin.wins[0].count, wanted.count) << &wanted - cases;
    }
}

TEST(Machines, PearlsStayUntilNothingNewComes) {
    Random random(5);
    const Machine& machine = *machineOf(103);
    for (int seen = 0; seen < 300;) {
        const Outcome spin = machine.spin(random);
        if (spin.respins.empty()) continue;
        ++seen;
        // `idle` counts the respins in a row without a new pearl. Starting from 6 pearls, the
        // counts 6, 7, 7, 7, 7 make it 1, 0, 1, 2, 3, and no respin may follow the 3.
        size_t before = spin.pearls.size(), idle = 0;
        for (const Respin& respin : spin.respins) {
            ASSERT_LT(idle, 3u);
            ASSERT_GE(respin.pearls.size(), before);
            idle = respin.pearls.size() > before ? 0 : idle + 1;
            before = respin.pearls.size();
            // The board and the list of pearls must tell the same: each pearl's cell shows the
            // pearl symbol.
            for (const Pearl& pearl : respin.pearls)
                ASSERT_EQ(respin.board.columns[pearl.cell.column][pearl.cell.row], machine.pearlTrigger.symbol);
        }
        // A series ends after three idle respins, or with 20 pearls, however few were idle by
        // then.
        EXPECT_TRUE(idle == 3 || before == 20) << idle << " " << before;
    }
}
