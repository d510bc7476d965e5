// What a result brings is shown step by step, and the spin ends, whatever the slot does with its turn.

#include "server/Tables.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// A spin is over when neither the spin, nor its result, nor a feature is still at work. Unlike
// SpinTest this fixture does not search the log for misused turns, since one of its tests misuses
// them on purpose.
struct StepsTest : SlotRig {
    StepsTest() { open(); }
    bool isOver() const {
        return !ctl->spin().inSpinProcessing() && !ctl->result().isProcessing() && !ctl->isSpinOrFeatureState();
    }
    // Counts the spins since the last look: take() empties the notes, and with them those of other
    // kinds.
    int spinsStarted() { return static_cast<int>(std::ranges::count(said.take(), "spinBoard")); }
};

// The record names the wheel first and the theme's information last, but the steps run in an order
// of their own: information, jackpot, the win on the meter, wheel, pick game.
TEST_F(StepsTest, EachStepWaitsForTheOneBeforeWhateverTheOrderInTheRecord) {
    theme->holds = {"onThemeInfo", "onJackpotWin", "enterSpinWheel"};
    spin(R"({"spin_wheel": {"stop": 1}, "free_random_pick": {}, "jackpot_win": {"level": "mini"}, "theme_info": {},
             "total_win": 500, "base_win": 500})");
    EXPECT_THAT(said.take(), ElementsAre("spinBoard", "stopControl", "stopBoard", "onThemeInfo"));
    const auto goOn = [&](const char* hook) {
        // The turn is taken out of its place before it is called, so that the place is empty
        // should the call lead to the same hook again.
        std::exchange(theme->kept[hook], {})();
        play(1);
        return said.take();
    };
    EXPECT_THAT(goOn("onThemeInfo"), ElementsAre("onJackpotWin"));
    // The meter rolls only after the jackpot has given its turn back, and without a hold of its
    // own it passes straight on to the wheel.
    EXPECT_THAT(goOn("onJackpotWin"), ElementsAre("roll 0+500", "enterSpinWheel"));
    EXPECT_FALSE(isOver());
    EXPECT_THAT(goOn("enterSpinWheel"), ElementsAre("enterPickGame", "footer finish"));
    EXPECT_TRUE(isOver());
    EXPECT_EQ(ctl->round().stage(), Stage::BaseGame);
}

// Two misuses: a turn kept from a spin that was reset, and a turn called twice.
TEST_F(StepsTest, ATurnCountsOnceAndOnlyInItsOwnSpin) {
    faults.expect("theme_data");
    theme->holds = {"onThemeInfo"};
    const char* result = R"({"total_win": 0, "theme_info": {}})";
    spin(result);
    const Once<> old = std::exchange(theme->kept["onThemeInfo"], {});
    ctl->spin().reset();  // the connection was gone for too long
    spin(result);
    // This turn belongs to the first spin. It leaves the second one where it is and only puts a
    // line in the log.
    old();
    play(1);
    EXPECT_FALSE(isOver());
    EXPECT_TRUE(log.has("after its turn"));

    const Once<> turn = std::exchange(theme->kept["onThemeInfo"], {});
    turn();
    // The second call has to do nothing, or the spin would finish twice. The count below covers
    // both spins, of which the first never got to its end.
    turn();
    play(1);
    EXPECT_TRUE(isOver());
    EXPECT_EQ(std::ranges::count(said, "footer finish"), 1);
}

// One error comes from a listener to the end of the spin, the other from a step in the middle.
// Both are caught, the steps after them still run, and the win is paid: 10000 - 100 + 100.
TEST_F(StepsTest, WhatFailsIsLeftOut) {
    faults.expect("no such badge");
    faults.expect("no such reel");
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::FINISH_SPIN, "test",
                                             [] { throw std::runtime_error("no such badge"); });
    theme->respinStep = [](Value&, Once<>&) -> bool { throw std::runtime_error("no such reel"); };
    spin(R"({"total_win": 100, "base_win": 100, "theme_respin": {}})");
    EXPECT_TRUE(log.has("no such reel"));
    EXPECT_TRUE(isOver());
    EXPECT_EQ(user.coins, 10000);
}

TEST_F(StepsTest, TheSlotCanHoldTheStepsUntilItsOwnShowIsOver) {
    ctl->spin().toSpin();
    frames();
    // The locks run side by side, and the longer one decides. At 1.8 seconds the steps are still
    // held, though the later lock of 1 second is over; at 2.1 they run, so the two are not added
    // up to 3.
    ctl->result().addTimeLockWithDelay(2);
    ctl->result().addTimeLockWithDelay(1);
    replySpin(R"({"total_win": 0, "theme_info": {}})");
    play(1.8);
    EXPECT_THAT(said, Not(Contains("onThemeInfo")));
    play(0.3);
    EXPECT_THAT(said, Contains("onThemeInfo"));
}

TEST_F(StepsTest, TheNextAutomaticSpinFollowsAfterAPauseUnlessAnotherHasBegun) {
    ctl->spinButton().enableAuto(true);
    frames();
    // Forgets the spin that enableAuto() started itself, so that only those that follow are
    // counted.
    said.clear();
    replySpin(R"({"total_win": 0})");
    play(0.4);
    // The pause lies between 0.4 and 0.6 seconds after the reply.
    EXPECT_EQ(spinsStarted(), 0);
    play(0.2);
    EXPECT_EQ(spinsStarted(), 1);

    replySpin(R"({"total_win": 0})");
    play(0.2);
    // A spin by hand within the pause. When the first pause runs out, 0.6 seconds after its reply,
    // it must not start another; the pause of the new spin is only 0.4 seconds old by then.
    ctl->spin().toSpin();
    EXPECT_EQ(spinsStarted(), 1);
    replySpin(R"({"total_win": 0})");
    play(0.4);  // the pause of the first of them is over
    EXPECT_EQ(spinsStarted(), 0);
    ctl->spinButton().enableAuto(false);
    // Lets the pause that is still open run out with automatic spinning off.
    play(1);
}

// ---- Levels ----

TEST_F(StepsTest, ALevelBringsItsBetsAndItsCoinsOnce) {
    // This bet is missing from the list that level 7 brings, so it has to change. It becomes 250,
    // and not the default_bet of 100.
    ctl->bets().setCurBet(200);
    int shown = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::USER::LEVEL, "test", [&] { ++shown; });
    const double next = user.getDiamondLevel(7);
    spin(fmt::format(R"({{"total_win": 0, "experience": "{}", "levelup": [{{"level": 6, "coins": 300}},
                          {{"level": 7, "coins": 400, "default_bet": 100, "bet_per_line": [100, 250, 900]}}]}})",
                     next)
             .c_str());
    EXPECT_EQ(user.level, 7);
    EXPECT_EQ(shown, 2);
    // Both levels pay, 300 + 400, and at once. Five seconds later the sum is still the same, so
    // the show on the header only catches up and does not pay again.
    EXPECT_EQ(user.coins, 10000 - 200 + 700);
    play(5);
    EXPECT_EQ(user.coins, 10000 - 200 + 700);
    EXPECT_EQ(header->coins, user.coins);
    EXPECT_EQ(ctl->bets().getCurBet(), 250);
    EXPECT_THAT(ctl->bets().getBetList(), ElementsAre(100, 250, 900));
}

TEST_F(StepsTest, TheDialogsOfALevelFollowItsShow) {
    struct Feature : SlotHooks, Single<Feature> {
        std::vector<std::pair<Value, int>> told;
        void actionAfterLevelUpShow(const Value& dialogs, int level) override { told.emplace_back(dialogs, level); }
    };
    systems().listenToSlots<Feature>();
    // Raises the player by one spin and returns what the hook was told last. The extra fields
    // begin with a comma because they are put in right after the list of levels.
    const auto rise = [&](int level, const char* more) {
        spin(fmt::format(R"({{"total_win": 0, "experience": {}, "levelup": [{{"level": {}}}] {}}})",
                         user.getDiamondLevel(level), level, more)
                 .c_str());
        return Feature::getInstance().told.back();
    };
    EXPECT_EQ(rise(6, R"(, "levelup_dialog": {"club": 1}, "bet_reward": {"total_win": 40})"),
              std::pair(Value::map({{"club", 1}}), 6));
    EXPECT_THAT(said.take(), Contains("compensation"));
    // Without dialogs the hook is still told, with an empty value. A bet_reward of 0 shows no
    // compensation, while the 40 before did.
    EXPECT_EQ(rise(7, R"(, "bet_reward": {"total_win": 0})"), std::pair(Value(), 7));
    EXPECT_THAT(said.take(), Not(Contains("compensation")));
    EXPECT_EQ(Feature::getInstance().told.size(), 2);
}

// The client's limit has to equal the server's own figure at each of these levels and bets, up to
// a bet of a billion.
TEST_F(StepsTest, ASpinBringsAtMostWhatTheServerReckons) {
    const server::Tables tables("");
    for (const int level : {1, 5, 60, 900}) {
        user.level = level;
        for (const int bet : {1, 100, 1'000'000'000})
            EXPECT_EQ(ctl->levelUp().spinExpLimit(bet), tables.spinExperience(level, bet));
    }
}

TEST_F(StepsTest, SlotsThatOpenAreToldTogetherAfterTheLevelUpShow) {
    std::vector<std::string> told;
    HeaderFooterControl::getInstance().addHeaderTip("new_theme", [&](const Value& show) -> Own<Node> {
        // Only notes what would be shown. Without a node there is no tip on the screen.
        told.push_back(json::write(show));
        return nullptr;
    });
    spin(R"({"total_win": 0, "unlock": [102, 103]})");
    EXPECT_TRUE(isOver());
    // The tip follows the event after 0.8 to 1.2 seconds. In the second round nothing is added, so
    // the count is still 1 and the list of opened slots is told once.
    for (int i = 0; i < 2; ++i) {
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED);
        play(0.8);
        EXPECT_EQ(told.size(), i);
        play(0.4);
        EXPECT_THAT(told, ElementsAre(R"({"theme_list_tip":[102,103]})"));
    }
}

}
}
