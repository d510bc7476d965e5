/*
 * Plays the candle challenges, the birthday cake and the birthday treasure in the client against
 * the test server. A test usually logs in with a prepared record from runOf(), changes the record
 * or taps through popups, and then looks at the component, the open dialogs or the server's
 * account. Spooky and New Year challenge share the record spooky_challenge, so orders for one also
 * serve the other. Waits between the steps matter, as dialogs open one after another.
 */
#include "server/Account.h"
#include "src/Absent/LevelUpPartyController.h"
#include "src/Systems/ActComps/Birthday/ActivityComponent_Birthday.h"
#include "src/Systems/ActComps/Spooky/ActivityComponent_Spooky.h"
#include "src/Systems/ActComps/Spooky/CandlePopups.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

namespace ravo {

struct CandlesTest : CommandWalk {
    static ActivityComponent_Spooky& spooky() { return activity<ActivityComponent_Spooky>(); }
    static ActivityComponent_Birthday& birthday() { return activity<ActivityComponent_Birthday>(); }
    /// A new run of the activity, and the player's record in it.
    static std::vector<std::string> runOf(const std::string& name, const std::string& record = "{}") {
        return {"activity on " + name, "set activity_runs {}", "set " + name + " " + record};
    }
    // Waits first, since the dialog may only open once the one before it is gone. A failed ASSERT
    // leaves just this helper, and the test goes on.
    void close(const std::string& key) {
        play(1.5);
        ASSERT_TRUE(popups().getDialog(key)) << key;
        popups().getDialog(key)->hide();
    }
};

TEST_F(CandlesTest, BothChallengesCommandsStandABadLine) {
    const auto party = runOf("birthday_challenge", R"({"points": 5, "paid": true})");
    const auto collectHigh = [] {
        birthday().challenge.sendCollectAllPrizeBirthdayChallenge(json::parse(R"({"index": 5, "type": "high"})"));
    };
    // A row has the command, the orders that prepare its record, the call that sends it and the
    // fields it carries. collect_candle_challenge stands here twice because the spooky challenge
    // sends collect_all and the birthday challenge index and type.
    walkCommands({
        {"collect_candle_challenge",
         runOf("spooky_challenge", R"({"points": 5, "paid": true})"),
         [] { spooky().sendCollectAllPrizeCandleChallenge(); },
         {"collect_all"},
         true},
        {"collect_candle_challenge", party, collectHigh, {"index", "type"}, true},
        {"collect_candle_challenge_daily_prize",
         party,
         BirthdayChallenge::sendCollectBirthdayChallengeDailyPrize,
         {},
         true},
        {"candle_challenge_guide",
         party,
         [] { birthday().challenge.nextBirthdayChallengeGuide(); },
         {"guide_index"},
         false},
    });
}

TEST_F(CandlesTest, TheCakesAndTheEggsCommandsStandABadLine) {
    // One record serves the cake and pinata rows: it has tokens, a point, the paid track and
    // pinata tokens. The treasure at the end is an activity of its own and gets its own run.
    const auto cake = runOf("birthday_cake", R"({"tokens": 120, "points": 1, "paid": true, "pinata_tokens": 3})");
    walkCommands({
        {"cake_push_graph_next_step",
         cake,
         [] { birthday().cake.sendBirthdayCakePushNext(json::parse(R"({"index": 2, "cake_type": 3})")); },
         {"index", "cake_type"},
         true,
         [] { EXPECT_EQ(birthday().cake.getBirthdayCakeCurrentStep(), 2); }},
        {"collect_cake_push_graph",
         cake,
         [] { birthday().cake.sendBirthdayCakePushGraph(json::parse(R"({"index": 1, "type": 1})")); },
         {"index", "type"},
         true},
        {"collect_cake_push_graph_box",
         cake,
         [] { birthday().cake.sendBirthdayCakePushGraphBox(json::parse(R"({"num": 2})")); },
         {"num"},
         true},
        {"get_cake_push_graph_ranking", cake, BirthdayCake::sendBirthdayCakePushGraphRank, {}, true},
        {"collect_birth_pianata_eggs", cake, [] { PinataWeek::sendCollectBirthPinataEggs(1); }, {"egg_idx"}},
        {"collect_birth_pianata", cake, PinataWeek::sendCollectBirthPinata},
        {"collect_birthday_eggs_daily_prize",
         runOf("birthday_treasure"),
         [] { BirthdayTreasure::sendCollectBirthdayEggsDailyPrize(); },
         {"egg_idx"}},
    });
}

TEST_F(CandlesTest, TheNewYearsPrizeIsPaidAndItsMilestoneShownAgainAfterARestart) {
    // The New Year challenge is the one switched on, but its points are in the record of the
    // spooky challenge.
    logIn({"activity on new_year_challenge", "set spooky_challenge.points 15"});
    play(2);
    step("expect popup new_year_challenge_game_popup");
    tap("btn_milestones");
    play(1);
    tap("line1.btn");
    play(2);
    tap("btn_collect");
    play(2);
    play(4);
    step("expect ledger");
    step("expect popup spooky_challenge_collect_pass_popup");
    // He logs in again with the prize popup still open. It has to come back, and closing it this
    // time clears the mark that brought it.
    logIn();
    close("spooky_challenge_collect_pass_popup");
    EXPECT_FALSE(candles::isSpookyChallengeCollectPassDisconnected());
}

TEST_F(CandlesTest, EachRunAnnouncesAMilestoneOnce) {
    // Sets the points on the server and lets the client hear of them, as a gain during play would.
    const auto hearOf = [this](const std::string& points) {
        order("set spooky_challenge.points " + points);
        step("server clock 0");
        play(1);
    };
    const auto isNews = [] { return spooky().isShowSpookyChallengeGameByIndex(); };
    logIn(runOf("spooky_challenge", R"({"points": 12, "free_collected": {"0": true, "1": true, "2": true}})"));
    EXPECT_FALSE(isNews()) << "that of 8 candles was collected before the login";
    // From 12 to 15 a further milestone is reached, which is news until noteStepShown().
    hearOf("15");
    EXPECT_TRUE(isNews());
    spooky().noteStepShown();
    EXPECT_FALSE(isNews());
    // A fall from 15 to 1 counts as the start of another run. The milestone at 8 is then news
    // again, although it was old at the login.
    hearOf("1");  // the next run
    EXPECT_FALSE(spooky().isSpookyChallengeTipShow()) << "fewer candles are no gain";
    hearOf("8");
    EXPECT_TRUE(isNews());
}

TEST_F(CandlesTest, GainsAddUpInASlotAndAreAnnouncedInTheLobby) {
    logIn(runOf("spooky_challenge", R"({"points": 2, "free_collected": {"0": true}})"));
    EXPECT_FALSE(spooky().isSpookyChallengeTipShow()) << "the first record is no gain";
    tap("theme_101");
    step("wait node btn_spin");
    // From 2 to 3 and from 3 to 4 are gains of one each. They add up to 2 without a popup in the
    // slot, and the lobby tells the sum and clears it.
    for (const char* candles : {"3", "4"}) {
        order(std::string("set spooky_challenge.points ") + candles);
        step("server clock 0");
        play(2);
    }
    EXPECT_EQ(spooky().isSpookyChallengeTipShow(), 2);
    EXPECT_TRUE(popups().isFree());
    step("back");
    step(R"(wait text "CANDLES +2" within 20)");
    EXPECT_FALSE(spooky().isSpookyChallengeTipShow());
}

TEST_F(CandlesTest, TheShownProgressStopsAtATargetThatIsNotCollected) {
    logIn();
    spooky().setSpookyChallengeData(
        json::parse(R"({"current_candle": 15, "target_list": [10, 20], "collected": [1, 0]})"));
    // The target at 10 is collected and the one at 20 is not, so with 15 candles the progress
    // stays at 15 for whichever step is asked.
    for (const int step : {5, 12, 15, 25}) EXPECT_EQ(spooky().getSpookyChallengeTargetByStep(step), 15);
    // Only the collected list is handed in, the candles and targets stay from before. With nothing
    // collected, step 5 now stops at the first target, 10.
    spooky().setSpookyChallengeData(json::parse(R"({"collected": [0, 0]})"));
    EXPECT_EQ(spooky().getSpookyChallengeTargetByStep(5), 10);
}

TEST_F(CandlesTest, HighPrizesCountOnceTheyAreBought) {
    logIn();
    CandleTrack track;
    // Step 11 is available but has no prize configured, so it adds no coins. Step 9 gives 1 from
    // the free track, and once the track is unlocked 10 more from the high one, 11 together.
    track.merge(json::parse(R"({"free_prize_config": {"9": {"coins": 1}, "50": {"coins": 2}},
        "high_prize_config": {"9": {"coins": 10}}, "available_free_prize": [9, 11], "available_high_prize": [9]})"));
    EXPECT_EQ(track.lastStep(), 50);
    EXPECT_EQ(track.collectablePrizes(false).prize["coins"], 1);
    track.merge(json::parse(R"({"unlock": 1})"));
    EXPECT_EQ(track.collectablePrizes(false).prize["coins"], 11);
    EXPECT_EQ(track.collectablePrizes(true).count, 1);
}

TEST_F(CandlesTest, TheLevelUpChainShowsTheTravelChallengeOnlyOnce) {
    // Stands in for the party controller and says that the challenge is still running, whatever
    // the account's state.
    struct RunningParty : LevelUpPartyController {
        bool isChallengeEnd() const override { return false; }
    };
    logIn({"activity on atw_level_up_challenge", "activity on spooky_challenge", "activity on new_year_challenge"});
    play(2);
    app().replace<RunningParty>();
    // The first chain has three dialogs and the second two, without the travel challenge. The
    // callback must wait for the last one: done still equals chains after the spooky dialog and is
    // one more after the New Year's.
    for (int chains = 0, done = 0; chains < 2; ++chains) {
        candles::showLevelUpPartyRelativeActivity([&] { ++done; });
        if (chains == 0) close("atw_level_up_challenge_popup");
        close("spooky_challenge_level_up_party_popup");
        EXPECT_EQ(done, chains);
        close("new_year_challenge_level_up_party_popup");
        EXPECT_EQ(done, chains + 1);
    }
}

TEST_F(CandlesTest, TheBirthdayChallengeEndsWithoutAWord) {
    logIn(runOf("birthday_challenge", R"({"points": 5})"));
    play(2);
    step("close popups");
    order("activity off birthday_challenge");
    order("clock 1");
    // The popups of the login were closed before the activity ended, so one that came now would
    // belong to the end. With 0 the step accepts none.
    step("close popups 0");
}

TEST_F(CandlesTest, WhoBuysTheUpgradeBesideAPrizeGetsTheGoldenOneThere) {
    for (const std::string name : {"birthday_challenge", "birthday_cake"}) {
        SCOPED_TRACE(name);
        auto orders = runOf(name, R"({"points": 2, "guide": 3})");
        // The store has to be on for the purchase below, and its order is put before those of the
        // run.
        orders.insert(orders.begin(), "on store");
        logIn(orders);
        play(2);
        step("close popups");
        step("popup " + name + R"(_collect_lock_popup {"index": 2, "type": "free"})");
        EXPECT_FALSE(shown("line1.btn"));
        for (const char* line :
             {"tap btn_buy", "wait 1", "tap btn_pay", "wait 3", "tap btn_collect", "wait 8", "tap line1.btn", "wait 3"})
            step(line);
        // Exactly one golden prize: the one beside the popup he bought from, not others that the
        // upgrade may open.
        EXPECT_EQ(account()[name]["paid_collected"].size(), 1u);
    }
}

TEST_F(CandlesTest, ABirthdayCandleDoesNotInterruptTheSlot) {
    // The record stands at four spins, so the single spin below is the fifth and brings the
    // candle.
    logIn(runOf("birthday_challenge", R"({"spins": 4})"));
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    tap("btn_spin");
    step(R"(wait text "CANDLES +1" within 30)");
    EXPECT_TRUE(popups().isFree());
}

TEST_F(CandlesTest, TheCakeTellsWhenItsTokensReachTheNextLayer) {
    logIn(runOf("birthday_cake", R"({"tokens": 30})"));
    // Hands in a token count as the server would and names the tip that follows. The dialog is
    // hidden again, so that the next call doesn't find the old one.
    const auto tipAt = [this](int tokens, bool quiet = false) {
        birthday().cake.setBirthdayCakeData(Value::map({{"token", tokens}}), quiet);
        play(1.5);
        Dialog* tip = popups().getDialog("birthday_cake_tip_popup");
        const std::string_view told = !tip ? "none" : showsText("add a layer") ? "layer" : "tokens";
        if (tip) tip->hide();
        play(1);
        return told;
    };
    // From 30 to 50 the next layer comes within reach. At 60 it already was, so the tip speaks of
    // tokens. A fall to 10 tells nothing, nor does a quiet update.
    EXPECT_EQ(tipAt(50), "layer");
    EXPECT_EQ(tipAt(60), "tokens");
    EXPECT_EQ(tipAt(10), "none");
    EXPECT_EQ(tipAt(70, true), "none");
    EXPECT_EQ(PinataWeek::record()["day"], 1) << "the login hands the record in twice";

    BirthdayCake::sendBirthdayCakePushGraphRank();
    // The ranking can be asked for again after about half a minute: not yet at 28 seconds, but at
    // 31.
    play(28);
    EXPECT_FALSE(birthday().cake.canSendBirthdayCakeRank());
    play(3);
    EXPECT_TRUE(birthday().cake.canSendBirthdayCakeRank());
}

TEST_F(CandlesTest, GiftBoxesTakeNoTokensFromALayer) {
    const auto offersBox = [this](const char* record) {
        logIn(runOf("birthday_cake", record));
        step("popup birthday_cake_popup");
        return showsText("Gift box");
    };
    EXPECT_FALSE(offersBox(R"({"tokens": 199, "points": 2})"));
    ASSERT_TRUE(offersBox(R"({"tokens": 1550, "points": 8})"));
    tap("line1.btn");
    play(2);
    tap("btn");
    play(4);
    // The box took 50 of the 1550 tokens.
    EXPECT_EQ(birthday().cake.tokens(), 1500);
    step("expect ledger");
}

TEST_F(CandlesTest, TheFifthEggIsFoundInTheChallengeZoneAndAMissedOneIsBought) {
    logIn({"on challenge", "challenge guide 6", "level 30", "chips 50", "activity on birthday_treasure"});
    // Four days are 345600 seconds, so this stops 100 seconds before the fifth day. The 200
    // further down carry him about 100 seconds into it while the zone is open.
    step("server clock 345500");
    logIn();
    play(3);
    popups().clear();
    step("popup b_zone");
    play(2);
    EXPECT_FALSE(shown("birthday_egg"));
    step("server clock 200");
    play(11);
    EXPECT_FALSE(birthday().isBirthdayTreasureGiftAvailable(4));
    ASSERT_TRUE(shown("birthday_egg")) << "it comes while he is there";
    tap("birthday_egg");
    play(2);
    tap("btn_collect");
    play(2);
    play(4);
    EXPECT_FALSE(shown("birthday_egg"));

    step("popup birthday_treasure_popup");
    tap("choice2");
    play(2);
    tap("btn");
    step("expect ledger");
    // Two eggs count: the one found in the zone and the missed one he has bought, which leaves 40
    // of his 50 chips.
    EXPECT_EQ(birthday().treasure.getBirthdayTreasureProgress(), 2);
    EXPECT_EQ(account().balance(server::Money::Chips), 40);
}

}
