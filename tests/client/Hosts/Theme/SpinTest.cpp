// A spin from the bet to the last reel; what the server answers, and what of it counts.

#include "engine/platform/Device.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/UI/PopupController.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// Opens the slot before each test and reads the log after it. The three messages are what a
// callback leaves there when it was dropped, taken twice or taken too late, so each test here also
// checks, without saying so, that turns were passed on properly.
struct SpinTest : SlotRig {
    SpinTest() { open(); }
    ~SpinTest() override {
        // This runs before SlotRig is torn down, so it sees what the test itself has logged and
        // not what the rig lets go of afterwards. A test that leaves a spin open has to finish or
        // reset it first.
        for (const char* fault : {"was never called", "was called twice", "after its turn"})
            EXPECT_FALSE(log.has(fault)) << fault;
    }

    // Leaves the spin without an answer: the frames carry the request to the server, and the test
    // then replies itself. Until then the bet is gone and the slot waits.
    void startSpin() {
        ctl->spin().toSpin();
        frames();
    }
    // Free games count as running even with none left, until leave() is called. That is why a
    // count of 0 is enough to switch them on here.
    void runFreeGames(bool on) { on ? ctl->freeGames().updateFreeSpinCount(false, 0) : ctl->freeGames().leave(); }
    // The frames in between let the client live through the loss before the host can be reached
    // again. The connection itself returns only in comeBack().
    void cut() {
        host.setReachable(false);
        frames();
        host.setReachable(true);
    }
    // The order matters: time for the client to connect again, its own reconnect message, then the
    // server's answer to it. Requests still open go out again during this exchange, and the
    // server's list shows such a repeat with a plus, as in "batch_spin+".
    void comeBack() {
        play(3);
        potp().send(RECONNECT, Value::map());
        frames();
        server.send(RECONNECT, Value::map());
        frames();
    }
    // All four have to agree, since a slot that is stuck in just one of them would take no further
    // spin. Automatic spinning counts too, so after enableAuto(true) this also proves that it was
    // switched off again.
    bool isFree() const {
        return !ctl->spin().inSpinProcessing() && !user.is_Spining && !ctl->isSpinOrFeatureState() &&
               !ctl->spinButton().isAutoSpin();
    }
};

// The bet is 100. With 100 coins the spin goes through and leaves 0; with 99 none is started.
TEST_F(SpinTest, TheLastCoinsPayASpinAndOneCoinLessBuysNone) {
    user.setCoins(100);
    startSpin();
    EXPECT_EQ(user.coins, 0);
    // The payload is compared as a whole, so a field more or less fails as well. The balance in it
    // is the one after the bet: 100 - 100 = 0.
    EXPECT_EQ(server.got.back()[1], json::parse(R"({"bet": 100, "lines": 20, "free_spins": 0, "spin_count": 1,
                                                    "autoSpin": 0, "turbo": 0, "client_coins": 0})"));
    user.setCoins(99);  // a gift, while the reels turn
    replySpin(R"({"total_win": 0, "coins": 99})");
    play(3);
    server.takeCommands();

    // Switching automatic spinning on starts a spin by itself. With 99 coins it has to end without
    // a request and without touching the balance, and the button stays held for the offer.
    ctl->spinButton().enableAuto(true);
    frames();
    EXPECT_EQ(user.coins, 99);
    EXPECT_THAT(server.takeCommands(), Not(Contains("batch_spin")));
    EXPECT_TRUE(isFree());
    EXPECT_TRUE(ctl->spinButton().isHeldForOffer());
    EXPECT_EQ(libMM::getIntegerForKey("out_of_coins_count"), 1);  // the end of the first spin only says so
}

// The count goes down as the spin starts: of 3 games 2 are left, and both the request and the
// display say so. The balance stays at 10000, as no bet is taken.
TEST_F(SpinTest, AFreeGameCostsNothingAndSaysHowManyAreLeft) {
    ctl->freeGames().updateFreeSpinCount(false, 3);
    startSpin();
    EXPECT_EQ(user.coins, 10000);
    EXPECT_EQ(server.got.back()[1]["free_spins"], 2);
    EXPECT_THAT(said, Contains("free 2/3"));
}

// A hook that returns true from actionOnSpin() stops the spin before the bet is taken and before
// anything is sent. Automatic spinning has to end with it, or the slot would not be free.
TEST_F(SpinTest, AFeatureThatRefusesASpinLeavesTheSlotFree) {
    struct Feature : SlotHooks, Single<Feature> {
        bool refuses = true;
        bool actionOnSpin(int) override { return refuses; }
    };
    systems().listenToSlots<Feature>();
    ctl->spinButton().enableAuto(true);
    frames();
    EXPECT_TRUE(isFree());
    EXPECT_EQ(user.coins, 10000);
    EXPECT_THAT(server.takeCommands(), IsEmpty());

    // The same slot spins as usual once the hook lets it. This shows that the refusal left no
    // state behind: 10000 - 100 = 9900.
    Feature::getInstance().refuses = false;
    spin();
    EXPECT_EQ(user.coins, 9900);
    EXPECT_TRUE(isFree());
}

// Whatever form the refusal has, even one that is no object at all, the outcome is the same: the
// bet comes back, the player is sent to the lobby once, and the reels are not told to stop on a
// board.
TEST_F(SpinTest, ASpinThatTheServerDidNotTakeGivesTheBetBackAndEndsInTheLobby) {
    struct Header : TestHeader {
        int left = 0;
        void toLobbyScene() override { ++left; }
    };
    auto* way = scene()->layer().addChild(std::make_unique<Header>());
    ctl->bars().setHeader(way);
    // The second one names a balance of 5, yet the player ends with 10000: the bet of 100 is given
    // back to his own 9900, and the coins in the refusal are not taken over.
    const char* refusals[] = {R"({"need_enter_theme": 1})",
                              R"({"list": [{"out_of_coins": 1, "coins": 5, "merge_coins": 5}]})",
                              R"({"list": [{"Cheating": 1, "item_list": [[1]]}]})",
                              R"({"list": []})",
                              R"({"list": ["soon"]})",
                              "{}",
                              "7"};
    for (const char* refusal : refusals) {
        SCOPED_TRACE(refusal);
        // Set back for each refusal, so that a 1 below means one way out for this one and not a
        // sum.
        way->left = 0;
        startSpin();
        EXPECT_EQ(user.coins, 9900);
        reply(BATCH_SPIN, json::parse(refusal));
        play(1);
        EXPECT_EQ(user.coins, 10000);
        EXPECT_EQ(way->left, 1);
        EXPECT_TRUE(isFree());
        EXPECT_FALSE(theme->waits);
        EXPECT_THAT(said.take(), Not(Contains("stopBoard")));
        ctl->spin().reset();  // as the next visit finds it
    }
}

// A reply counts only for the spin that waits for it, known by the time stamp of its request.
// Records counts how many results are passed on.
TEST_F(SpinTest, AReplyIsTheResultOfItsOwnSpinOnce) {
    struct Records : RecordControl {
        int spins = 0;
        void onBatchSpin(const Value&) override { ++spins; }
    };
    const int& told = app.replace<Records>().spins;
    const Value result = json::parse(R"({"list": [{"total_win": 0, "coins": 1}]})");
    spin();
    // Read before the next spin starts, as that one puts its own stamp in the same place.
    const int64_t first = stamps[std::string(BATCH_SPIN)];
    // The stamp of the finished spin is used both before and after the next one starts, and then a
    // reply is sent with no stamp given. None of them may count: one result has been told, and the
    // new spin still waits.
    server.send(BATCH_SPIN, result, first);
    startSpin();
    server.send(BATCH_SPIN, result, first);
    server.send(BATCH_SPIN, result);
    frames();
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(theme->waits);

    // The line breaks: the request goes out again, and both of them are answered.
    cut();
    comeBack();
    EXPECT_THAT(server.takeCommands(), Contains("batch_spin+"));
    // Two answers to one spin: the first settles it with 2 coins, and the second finds nothing
    // waiting. So the count goes from 1 to 2 and not to 3, and the server's balance does not
    // become 3.
    replySpin(R"({"total_win": 0, "coins": 2})");
    replySpin(R"({"total_win": 0, "coins": 3})");
    play(3);
    EXPECT_EQ(told, 2);
    EXPECT_EQ(user.serverCoins, 2);
    EXPECT_TRUE(isFree());
}

// Two spins are open on the line at once: one given up by reset(), and one started while the line
// was down. Only the second may take a reply.
TEST_F(SpinTest, ASpinThatWaitedForTheLineTakesItsReply) {
    startSpin();
    const int64_t givenUp = stamps[std::string(BATCH_SPIN)];
    ctl->spin().reset();
    cut();
    startSpin();
    // Empties the list, so that the check below sees just what goes out after the line is back.
    server.takeCommands();
    comeBack();
    // The spin that was given up is repeated, hence the plus, while the later one goes out for the
    // first time. The stamp saved in givenUp tells their replies apart, so the first reply leaves
    // the slot waiting.
    EXPECT_THAT(server.takeCommands(), ElementsAre("reconnect", "batch_spin+", "batch_spin"));
    server.send(BATCH_SPIN, json::parse(R"({"list": [{"total_win": 0, "coins": 1}]})"), givenUp);
    frames();
    EXPECT_TRUE(theme->waits);
    replySpin(R"({"total_win": 0, "coins": 2})");
    play(3);
    EXPECT_EQ(user.serverCoins, 2);
    EXPECT_TRUE(isFree());
}

// Only a difference of more than 100,000 coins counts, in either direction, and six such spins in
// a row make a report.
TEST_F(SpinTest, ABalanceThatDriftsForSixSpinsIsReportedOnceAVisit) {
    const auto reports = [&] {
        return std::ranges::count_if(log.lines(log::Level::Debug),
                                     [](const std::string& line) { return line.find("\"CoinError\"") != line.npos; });
    };
    const auto spinWithDrift = [&](double coins, int times) {
        for (int i = 0; i < times; ++i) {
            // Set again before each spin, since a spin changes the balance that the difference is
            // measured from.
            user.serverCoins = user.coins - coins;
            spin();
        }
    };
    // Five spins over the limit are one too few, and a spin with exactly 100,000 starts the count
    // again. Five with the opposite sign then bring it to 5, still without a report.
    spinWithDrift(100'001, 5);
    spinWithDrift(100'000, 1);
    spinWithDrift(-100'001, 5);
    EXPECT_EQ(reports(), 0);
    // The sixth in a row, five below and one above, brings the report. Had the opposite sign not
    // counted, this would be the first and nothing would be told.
    spinWithDrift(100'001, 1);
    EXPECT_EQ(reports(), 1);
    // Seven more would be enough for another report, but the visit has had its one.
    spinWithDrift(100'001, 7);
    EXPECT_EQ(reports(), 1);
}

TEST_F(SpinTest, TheStepsWaitForTheVipDialogs) {
    struct Vip : VipDetailControl {
        Once<> done;
        // Moved into the member because the parameter ends with the call. The test can then keep
        // the dialog open for as long as it likes.
        void playVipLevelUp(const Value&, Once<> whenOver, bool, bool) override { done = std::move(whenOver); }
    };
    Vip& vip = app.replace<Vip>();
    spin(R"({"total_win": 0, "vip_level_up": [{"vip_level": 2}]})");
    // The rest needs this turn, so the test ends here if the dialogs were not asked for.
    ASSERT_TRUE(vip.done);
    EXPECT_TRUE(ctl->isSpinOrFeatureState());
    vip.done();
    play(3);
    EXPECT_FALSE(ctl->isSpinOrFeatureState());
}

// Five spins bring a single event, so the spins after the one that counts add none.
TEST_F(SpinTest, TheThirdSpinOfAVisitCounts) {
    struct Tracking : Adjust {
        std::vector<Value> events;
        void trackCallback(std::string_view, const Value& params) override { events.push_back(params); }
    };
    const auto& tracked = app.replace<Tracking>().events;
    app.device().setPlatform(Platform::Android);
    for (int i = 0; i < 5; ++i) spin();
    EXPECT_THAT(tracked, ElementsAre(Value::map({{"event_name", "Slot_Night_Circus"}})));
}

TEST_F(SpinTest, WhileTheGameIsAwayNoReplyIsLate) {
    // Going away switches the waiting off, and coming back switches it on again only if a reply is
    // still due. The result is the state after the return.
    const auto awayAndBack = [&] {
        ctl->spin().onEnterBackground();
        EXPECT_FALSE(theme->waits);
        ctl->spin().onEnterForeground();
        return theme->waits;
    };
    // Three moments one after another: no spin yet, a spin without its reply, and a spin whose
    // reply has come. Only the middle one goes on waiting.
    EXPECT_FALSE(awayAndBack());
    startSpin();
    EXPECT_TRUE(awayAndBack());
    replySpin(R"({"total_win": 0})");
    EXPECT_FALSE(awayAndBack());
    play(3);
}

// The reply is there from the start, so the open popup is all that holds the reels: for five
// seconds nothing is told to stop, and once it is hidden the spin runs to its end.
TEST_F(SpinTest, TheReelsStopOnceThePopupsAreDone) {
    popups().mergePopupConfig({{"news", {popup<CreatorNode>, {}}}});
    popups().addDialogToPopupFront("news");
    frames();
    startSpin();
    replySpin(R"({"total_win": 0})");
    play(5);
    EXPECT_THAT(said, Not(Contains("stopControl")));
    popups().getDialog("news")->hide();
    play(5);
    EXPECT_THAT(said, Contains("stopBoard"));
    EXPECT_TRUE(isFree());
}

// Each case is a reply, a key, and what the result holds under that key once the reels are told to
// stop. An empty value means that the step is not added.
TEST_F(SpinTest, TheStopAddsTheStepsThatFollowFromTheResult) {
    const struct {
        const char *result, *key;
        Value expected;
    } cases[] = {
        {R"({"total_win": 1500})", "special_effect", {}},  // of 100: fifteen times the bet
        {R"({"total_win": 1501})", "special_effect", true},
        {R"({"total_win": 0})", "setWinCoins", {}},
        {R"({"total_win": 0, "6ofakind": 1, "5ofakind": 1})", "n_of_a_kind", 5},
        {R"({"total_win": 0, "6ofakind": 1, "win_type": 1})", "n_of_a_kind", {}},
        {R"({"total_win": 300, "base_win": 100, "jackpot_win": {}})", "base_win", 100},
        {R"({"total_win": 300, "free_spins": 5})", "base_win", 300},
        {R"({"total_win": 300, "jackpot_win": {}})", "base_win", 0},
        {R"({"total_win": 10, "win_ways": [{"win_pos": [[1, 1], [2, 3]]}, {"win_pos": [[1, 1], [2, 1]]}]})",
         "win_pos_list", json::parse("[[1, 1], [2, 1], [2, 3]]")},
    };
    // Holding the turn of the stop keeps the later steps from running, so the record is read just
    // as the stop has left it.
    theme->holds = {"stopBoard"};
    for (const auto& [result, key, expected] : cases) {
        SCOPED_TRACE(result);
        startSpin();
        replySpin(result);
        play(0.1);
        EXPECT_EQ(ctl->result().rets[key], expected) << json::write(ctl->result().rets[key]);
        // The kept turn is given up instead of called, and the reset then ends the spin. Each case
        // so begins with a free slot.
        theme->kept["stopBoard"].drop();
        ctl->spin().reset();
    }
}

// One spin with two respins. The turn goes to the slot after each stop, and nothing goes on until
// held() gives it back.
TEST_F(SpinTest, ARespinGivesItsStepTheTurnBack) {
    Once<> held;
    int respins = 2;
    theme->respinStep = [&](Value& result, Once<>& next) {
        // The step comes again while the record has this entry. The first call leaves respins at 1
        // and keeps it; the second reaches 0 and erases it, so there is no third.
        if (--respins == 0) result.erase("theme_respin");
        ctl->reels().respin(std::move(next), 1, [&](Once<> go) { held = std::move(go); });
        return true;
    };
    startSpin();
    replySpin(R"({"total_win": 0, "theme_respin": {}})");
    // Half a second is less than the one second given to the respin, so only the stop of the spin
    // itself has been told.
    play(0.5);
    EXPECT_EQ(std::ranges::count(said, "stopBoard"), 1);
    EXPECT_TRUE(ctl->reels().isRespin() && ctl->reels().isSpinning());
    ctl->reels().fastStopRespin();  // before its time
    play(0.1);
    EXPECT_EQ(std::ranges::count(said, "stopBoard"), 2);
    EXPECT_EQ(std::ranges::count(said, "stop button"), 1);  // that of the spin itself
    EXPECT_TRUE(ctl->reels().isSpinning());
    // Stopping the reels did not end the respin: it counts as spinning until this call, which also
    // starts the second one.
    held();
    play(0.8);  // the next one has a second of its own
    EXPECT_EQ(std::ranges::count(said, "stopBoard"), 2);
    // 0.8 and 0.4 make 1.2 seconds, past the second that this respin has.
    play(0.4);
    EXPECT_EQ(std::ranges::count(said, "stopBoard"), 3);
    EXPECT_THAT(said, Not(Contains("footer finish")));
    held();
    play(2);
    EXPECT_EQ(std::ranges::count(said, "footer finish"), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(SpinTest, AutoSpinStopsTheReelsByItselfWhereItMay) {
    // Four inputs, then the two answers expected. The reels are stopped only where the slot can do
    // it and the player wants it; the test group changes just the second answer; and in free games
    // both are no, whatever the rest says.
    const struct {
        bool canFastStop, wantsFast, inFreeGame, forEveryone;
        bool stops, rolls;
    } cases[] = {{true, true, false, false, true, false},
                 {true, false, false, false, false, false},
                 {false, true, false, true, false, true},
                 {true, true, true, true, false, false}};
    struct TestGroup : ThemePubControl {
        bool faster = false;
        bool isBTestAutoSpinFaster() const override { return faster; }
    };
    bool& forEveryone = app.replace<TestGroup>().faster;
    ctl->spinButton().enableAuto(true);
    for (const auto& each : cases) {
        theme->canFastStop = each.canFastStop;
        ctl->spinButton().setAutoSpinClickFastStop(each.wantsFast);
        runFreeGames(each.inFreeGame);
        forEveryone = each.forEveryone;
        EXPECT_EQ(ctl->spinButton().needAutoSpinFaster(true), each.stops);
        EXPECT_EQ(ctl->spinButton().needAutoSpinFaster(), each.rolls);
    }
}

// The type of the collect decides: type 0 during free games takes over the balance but keeps the
// saved bonus and tells nobody, while type 1 after them removes the bonus and sends the event.
TEST_F(SpinTest, WhatACollectSettlesIsForgotten) {
    int told = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::COLLECT_COINS, "test", [&] { ++told; });
    slotRecords().saveBonus(102, Value::map({{"bonus_id", 7}}));
    runFreeGames(true);
    ctl->commands().collectCoins(0);
    // The request has to be on its way before the reply, which answers by its stamp.
    frames();
    reply(COLLECT_COINS, json::parse(R"({"type": 0, "coins": 500, "rate_us": 1})"));
    EXPECT_EQ(user.serverCoins, 500);
    EXPECT_EQ(ctl->rating().getPopRateUsType(), 0);
    EXPECT_TRUE(slotRecords().getBonus(102));
    EXPECT_EQ(told, 0);  // the free games still run

    runFreeGames(false);
    ctl->commands().collectCoins(1);
    frames();
    reply(COLLECT_COINS, json::parse(R"({"type": 1})"));
    EXPECT_FALSE(slotRecords().getBonus(102));
    EXPECT_EQ(told, 1);
}

TEST_F(SpinTest, TheSlotStandsStillForAVideosGameAndGoesOnWithoutIt) {
    LobbyThemeControl::getInstance().setThemeInfo(json::parse(R"([{"theme_id": 102, "features": ["ad_send"]}])"));
    std::vector<Value> played;
    bool hasGame = true;
    // The comma notes the game first and then answers whether the slot has one to play.
    theme->videoGame = [&](const Value& game) { return played.push_back(game), hasGame; };
    // Grants a video's game and tells whether the server was asked for anything. Since it also
    // empties the list of commands, each call looks only at its own request.
    const auto grant = [&](bool duringFreeGame = false) {
        runFreeGames(duringFreeGame);
        ctl->videoGame().setThemeADFeatureTag(1);
        frames();
        return !server.takeCommands().empty();
    };
    // During free games nothing is asked for at all; outside them the request goes out and the
    // scene is paused until the answer.
    EXPECT_FALSE(grant(true));
    EXPECT_TRUE(grant());
    EXPECT_TRUE(ctl->curScene()->isPaused());
    cut();  // it is asked for again
    comeBack();
    EXPECT_THAT(server.takeCommands(), ElementsAre("reconnect", "collect_ad_theme_game+"));
    reply(COLLECT_AD_THEME_GAME, Value::map({{"bonus_game", 1}}));
    EXPECT_THAT(played, ElementsAre(Value::map({{"bonus_game", 1}})));
    EXPECT_FALSE(ctl->curScene()->isPaused());
    EXPECT_TRUE(ctl->result().isProcessing());
    // The game of this test has no end of its own, so its flag is taken back by hand before the
    // next grant.
    ctl->result().setProcessing(false);

    EXPECT_TRUE(grant());
    play(11);  // no answer comes; when it does, free games have begun
    EXPECT_FALSE(ctl->curScene()->isPaused());
    ctl->round().setTotalWin(300);
    runFreeGames(true);
    reply(COLLECT_AD_THEME_GAME, Value::map({{"bonus_game", 2}}));
    // The late game is not played over the free games, and the win of 300 they have gathered is
    // not wiped out.
    EXPECT_EQ(played.size(), 1);
    EXPECT_EQ(ctl->round().totalWin(), 300);
    runFreeGames(false);

    hasGame = false;
    EXPECT_TRUE(grant());
    reply(COLLECT_AD_THEME_GAME, Value::map());
    // A slot without such a game must not stay paused or busy, as nothing else would release it.
    EXPECT_FALSE(ctl->curScene()->isPaused() || ctl->result().isProcessing());
}

}
}
