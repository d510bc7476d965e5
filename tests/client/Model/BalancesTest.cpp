/*
 * Checks how the player's coins, chips, experience, level and VIP points change, and that the
 * header follows them. Most tests log in with a small reply, attach a test header and then compare
 * three things: the model's value, the header's value and the noted events. Without a login text
 * the player starts with 1000 coins at level 5. The level tables are tested directly, apart from
 * any player.
 */
#include "src/Model/HeldCoins.h"
#include "src/Model/Levels.h"
#include "tests/client/Model/PlayerFixture.h"

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BalancesTest : public PlayerFixture {};

TEST_F(BalancesTest, RefusesWhatTheBalanceDoesNotCover) {
    login(R"({"user_id": 7, "coins": 500})");
    noteEvents({EVENTNAMES::USER::REFRESH_COINS});
    // The balance is 500, so 501 can't be paid, and a change that is not finite is refused as
    // well.
    EXPECT_FALSE(user.addCoins(-501));
    EXPECT_FALSE(user.addCoins(NAN));
    EXPECT_FALSE(user.addCoins(INFINITY));
    // A negative balance and a check with 499 against 500 must both pass without an event.
    user.setCoins(-1);
    user.checkCoins(499);
    EXPECT_THAT(events, IsEmpty());
    // Spending exactly everything is allowed. Setting 0 again still sends an event, and the check
    // with 9 is above the balance and is taken, so the events read 0, 0, 9.
    EXPECT_TRUE(user.addCoins(-500));
    user.setCoins(0);
    user.checkCoins(9);
    EXPECT_THAT(events, ElementsAre("USER.REFRESH_COINS 0", "USER.REFRESH_COINS 0", "USER.REFRESH_COINS 9"));
}

TEST_F(BalancesTest, ABalanceOfNonsenseGivesWayToTheTrueOne) {
    login();
    // Adding the difference to the old balance would fail here: near 1e17 doubles lie 16 apart, so
    // 1e17 + (20001 - 1e17) gives 20000. The new balance has to replace the old one exactly.
    for (const double nonsense : {1e300, 1e17, 0.3}) {
        user.setCoins(nonsense);
        user.setCoins(20'001);
        EXPECT_EQ(user.coins, 20'001) << "after " << nonsense;
    }
}

TEST_F(BalancesTest, ModelAndHeaderAgreeAfterAnyOrderOfChanges) {
    login();
    user.setHeader(&header);
    // A fixed seed repeats the same 20000 changes in each run, so a failing step number can be
    // found again.
    Random random(11);
    for (int i = 0; i < 20'000; ++i) {
        const double before = user.coins;
        // The range leans towards losses, by 50 on average, so the balance keeps coming close to
        // zero and refusals are tested too.
        const double delta = static_cast<double>(random.whole(-2000, 1900));
        switch (random.whole(0, 3)) {
            case 0:
                // The result must be true exactly when the balance covers the change: with 300
                // coins, -300 passes and -301 does not.
                EXPECT_EQ(user.addCoins(delta), before + delta >= 0);
                break;
            case 1:
                user.setCoins(delta);
                break;
            case 2:
                user.checkCoins(delta);
                break;
            case 3:  // the caller flies the coins there himself
                // The second argument leaves the header to the caller. It is told only if the
                // change was accepted, and gets the balance from before it.
                if (user.addCoins(delta, 1)) header.flyCoins({}, before, delta, nullptr, {});
                break;
        }
        ASSERT_EQ(user.coins, header.coins) << "step " << i;
        ASSERT_GE(user.coins, 0);
    }
}

TEST_F(BalancesTest, TellsTheHeaderBeforeTheBalanceChanges) {
    struct Watching : TestHeader {
        // No balance is negative, so -1 would show that the header was never told.
        double seen = -1;
        void addCoins(double old, double delta) override {
            // The model is read before the header's own sum changes, which catches the moment of
            // the call: the model still has 1000 while the header goes on to 1010.
            seen = User::getInstance().coins, TestHeader::addCoins(old, delta);
        }
    } watching;
    login();
    user.setHeader(&watching);
    user.addCoins(10);
    EXPECT_EQ(watching.seen, 1000);
    EXPECT_EQ(watching.coins, 1010);
}

TEST_F(BalancesTest, HeldCoinsAreAddedOnceWhateverBecomesOfThem) {
    struct Case {
        const char* name;
        std::function<void(HeldCoins& won)> act;
        double coins;
    };
    // Each case starts with 1000 coins and 50 held. A server balance of 1050 already includes
    // them, so the sum must not become 1100. After a change of account they are dropped, which
    // leaves 20 and not 70.
    const Case cases[] = {{"released twice", [](HeldCoins& won) { won.release(), won.release(); }, 1050},
                          {"flown", [](HeldCoins& won) { won.flyFrom(nullptr); }, 1050},
                          {"forgotten", [](HeldCoins& won) { won = {}; }, 1050},
                          {"in the server's balance", [this](HeldCoins&) { user.takeCoins(1050); }, 1050},
                          {"of another account", [this](HeldCoins&) { login(R"({"user_id": 8, "coins": 20})"); }, 20}};
    for (const Case& each : cases) {
        login();
        user.setHeader(&header);
        {
            HeldCoins won(50);
            // The copy shares the same hold, so two objects must still add 50 only once. In the
            // case "forgotten" it outlives the emptied `won`, and the balances are therefore
            // compared after the block.
            const HeldCoins copy = won;
            EXPECT_EQ(user.coins, 1000) << each.name;
            each.act(won);
        }
        EXPECT_EQ(user.coins, each.coins) << each.name;
        EXPECT_EQ(header.coins, each.coins) << each.name;
    }
}

TEST_F(BalancesTest, AHeaderThatIsGoneCountsAsNone) {
    login();
    {
        TestHeader shortLived;
        // The header is destroyed at the end of this block without being detached, and the model
        // has to notice that by itself.
        user.setHeader(&shortLived);
    }
    EXPECT_TRUE(user.addCoins(5));
    // Even this much experience raises no level while there is no header to show it.
    EXPECT_EQ(user.addExp(1e9), 0);
    EXPECT_EQ(user.level, 5);
}

TEST_F(BalancesTest, ChipListenersHearOnlyOfChanges) {
    login();
    noteEvents({EVENTNAMES::USER::REFRESH_CHIPS});
    int heard = 0;
    user.listenChipChange("shop", [&] { ++heard; });
    {
        const Tracked closed;
        // The listener is tied to `closed`, which is gone after the block, so calling it would
        // fail the test.
        user.listenChipChange(
            "dialog", [] { FAIL(); }, &closed);
    }
    user.setHeader(&header);
    // This map has no chips and changes nothing. The next one gives an event for 3 but no listener
    // call; only the change to 4 reaches the listener.
    user.setChips(json::parse(R"({"coins": 1})"));
    user.setChips(json::parse(R"({"chips": 3})"), true);
    EXPECT_EQ(heard, 0);
    user.setChips(json::parse(R"({"chips": 4})"));
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(header.chipUpdates, 1);
    EXPECT_THAT(events, ElementsAre("USER.REFRESH_CHIPS 3", "USER.REFRESH_CHIPS 4"));
}

TEST_F(BalancesTest, ExperienceRaisesEveryLevelThatIsDueOnceAHeaderShows) {
    login();
    noteEvents({EVENTNAMES::USER::LEVEL});
    noteCalls();
    // The gain is the distance to the threshold of level 8. Without a header the experience is
    // kept, but the level stays at 5.
    EXPECT_EQ(user.addExp(user.getDiamondLevel(8) - user.exp), 0);
    EXPECT_EQ(user.level, 5);

    user.setHeader(&header);
    EXPECT_EQ(user.addExp(0), 0);
    // One more point with a header settles what was due: levels 6, 7 and 8 come in one call, which
    // returns the last of them.
    EXPECT_EQ(user.addExp(1, true, true), 8);
    EXPECT_EQ(user.level, 8);
    EXPECT_EQ(events.size(), 3u) << "one event a level";
    EXPECT_EQ(header.exp.levelsGained, 3);
    EXPECT_EQ(header.exp.level, 8);
    EXPECT_TRUE(header.exp.animation && header.exp.isPortrait);
    EXPECT_GE(header.exp.percent, 0);
    EXPECT_LT(header.exp.percent, 100);
    EXPECT_THAT(callsOf("Adjust"), IsEmpty()) << "levels 6 to 8 have no token";

    // Levels 9 and 10 are due now, and only level 10 is tracked, with two tokens.
    user.addExp(user.getDiamondLevel(10) - user.exp);
    EXPECT_THAT(callsOf("Adjust"),
                ElementsAre(R"(Adjust.trackEvent["and_level_10"])", R"(Adjust.trackEvent["and_ext_level_10"])"));
    EXPECT_THAT(callsOf("Firebase"), ElementsAre(R"(FirebaseAnalytics.logEvent["Level10",null,true])"));
}

TEST_F(BalancesTest, TheFirstLevelsAreSetInSilence) {
    noteEvents({EVENTNAMES::USER::LEVEL});
    int heard = 0;
    user.listenLevelChange("badge", [&] { ++heard; });
    // Level 2 does not call the listener and level 3 does. Setting 3 again is no change, and after
    // the cancelling level 4 is not heard either.
    user.setLevel(2);
    EXPECT_EQ(heard, 0);
    user.setLevel(3);
    user.setLevel(3);
    EXPECT_EQ(heard, 1);
    user.cancelLevelChangeEvent();
    user.setLevel(4);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(events.size(), 2u);
}

TEST_F(BalancesTest, LevelsRiseWithoutAStepWhereTablesEndAndFormulasGoOn) {
    Levels& levels = Levels::getInstance();
    // Fetching the level tables must not log a complaint.
    EXPECT_THAT(log.lines(), IsEmpty());
    EXPECT_EQ(levels.threshold(0), 0);
    EXPECT_EQ(levels.threshold(1), 0);
    for (const bool newPlayer : {false, true}) {
        double gain = 0;
        for (int level = 2; level <= 2500; ++level) {
            const double next = levels.threshold(level, newPlayer) - levels.threshold(level - 1, newPlayer);
            ASSERT_GT(next, 0) << "level " << level;
            // Only the ordinary thresholds must grow by ever larger steps. New players need less
            // up to level 27 and the same from level 28, so their step to 28 is longer than usual
            // and a later one may be shorter.
            if (!newPlayer) {
                ASSERT_GE(next, gain) << "level " << level;
            }
            gain = next;
            ASSERT_GE(levels.coins(level), levels.coins(level - 1)) << "level " << level;
        }
    }
    EXPECT_LT(levels.threshold(27, true), levels.threshold(27));
    EXPECT_EQ(levels.threshold(28, true), levels.threshold(28));
    EXPECT_EQ(levels.threshold(1718), 188'724'443'942);
    EXPECT_EQ(levels.threshold(2000), 71'259'727'416'400);
    EXPECT_EQ(levels.threshold(3000), 525'036'913'739'400);
    EXPECT_EQ(levels.coins(1350), 20'000'000);
    EXPECT_EQ(levels.coins(10005), 17'320'000'000);
}

TEST_F(BalancesTest, VipRowsAddUp) {
    login(R"({"user_id": 7, "vip_level": 2, "vip_points": 100})");
    noteEvents({EVENTNAMES::USER::REFRESH_VIP});
    // Rows of a list are added up: 100 + 20 + 5 = 125. The last row's difference of 5 is what
    // remains, and the whole list sends one event.
    user.refreshVip(json::parse(R"([{"vip_points_delta": 20}, {"vip_level": 3, "vip_points_delta": 5}])"), true);
    EXPECT_EQ(user.vip_points, 125);
    EXPECT_EQ(user.vip_points_delta, 5);
    EXPECT_THAT(events, ElementsAre("USER.REFRESH_VIP 3"));

    // A level's points show with the spin's end, after those of a purchase that was made meanwhile.
    user.refreshVip(json::parse(R"({"vip_level": 4, "vip_points": 150, "vip_points_delta": 20})"));
    // The late reply has fewer points, 130 against 150, and must not take the player back. The
    // reset to 0 below is accepted.
    user.refreshVip(json::parse(R"({"vip_level": 3, "vip_points": 130, "vip_points_delta": 5})"));
    EXPECT_EQ(user.vip_points, 150);
    EXPECT_EQ(user.vip_level, 4);
    user.refreshVip(json::parse(R"({"vip_level": 1, "vip_points": 0})"));  // a new year
    EXPECT_EQ(user.vip_points, 0);
}

TEST_F(BalancesTest, AHeaderIsFilledOnceThePlayerIsKnown) {
    user.setHeader(&header);
    // Nobody has logged in yet, so setHeader() has nothing to give and the header keeps its first
    // value.
    EXPECT_EQ(header.coins, -1);
    login(R"({"user_id": 7, "coins": 1000, "level": 5, "vip_level": 2})");
    EXPECT_EQ(header.coins, 1000);
    EXPECT_EQ(header.level, 5);
    EXPECT_EQ(header.vipLevel, 2);
}

}
}
