/*
 * Plays a player's entry into a slot: a made-up entry reply goes to the theme controller, test
 * time runs on, and the tests compare coins, bet, stage, locked buttons and the calls logged in
 * said. Most tests use enter(), which finishes loading and clears said before the reply is
 * delivered, so that said holds what the entry itself caused. Unfinished games, bonuses and
 * rewards come in as JSON laid over the fields that entry() gives to all replies. The two tests
 * about loading call the steps by hand, because their order is what they check.
 */
#include "engine/storage/Settings.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActivityConfigs/ActivityConfigs.h"
#include "src/UI/PopupController.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {

namespace {

using testing::Contains;
using testing::Not;

struct EntryTest : SlotRig {
    /// With what every entry has.
    Value entry(const char* more = "{}") {
        // The tests lean on these numbers: 5000 coins to start from, 200 as the server's bet, and
        // 500 as the top of the list.
        Value reply =
            json::parse(R"({"coins": 5000, "default_bet": 200, "bet_per_line": [100, 200, 500], "max_lines": 20,
            "theme_reels": {"main_reel": [[1, 2], [1, 2], [1, 2]], "free_reel": [[3, 4], [3, 4], [3, 4]]}})");
        // Only whole top-level fields are set: a free_game in more goes in as it stands, and
        // nothing inside it is merged.
        for (const auto& [key, field] : json::parse(more).fields()) reply.set(key, field);
        return reply;
    }
    // The seconds decide how far the slot gets after the reply. The default 3 is long enough for a
    // resumed free game to start its spin, so a test that wants the state before that passes less.
    void enter(const char* more = "{}", double seconds = 3) {
        ctl->entry().onLoading({});
        ctl->entry().setLoadingFinish();
        frames();
        said.clear();
        ctl->entry().onEnter(entry(more));
        play(seconds);
    }
};

}

TEST_F(EntryTest, ThePlayerComesInWhenAllThreeAreReady) {
    // A name in holds leaves that step unfinished; its callback waits in theme->kept until the
    // test calls it.
    theme->holds = {"preLoadResAsync"};
    ctl->entry().onLoading({});
    // The reply comes first, then the pictures, then the end of the view's progress. After each of
    // the first two the player must still be outside, so neither may open the slot alone.
    ctl->entry().onEnter(entry());
    play(5);
    EXPECT_THAT(said, Not(Contains("onEnter"))) << "the pictures are missing";
    theme->kept["preLoadResAsync"]();
    play(1);
    EXPECT_THAT(said, Not(Contains("onEnter"))) << "the view still shows its progress";
    ctl->entry().setLoadingFinish();
    play(3);
    EXPECT_THAT(said, Contains("onEnter").Times(1));
    EXPECT_TRUE(ctl->isFinishTryingEnter());
    EXPECT_EQ(user.coins, 5000);
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
    EXPECT_FALSE(ctl->isSpinOrFeatureState());
    EXPECT_TRUE(footer->othersEnabled);
}

TEST_F(EntryTest, AViewThatNeverEndsLetsHimInAfterTenSeconds) {
    ctl->entry().onLoading({});
    frames();
    ctl->entry().onEnter(entry());
    // setLoadingFinish() is never called here. The wait must still hold at 9.9 seconds and be over
    // one second later.
    play(9.9);
    EXPECT_THAT(said, Not(Contains("onEnter")));
    play(1);
    EXPECT_THAT(said, Contains("onEnter"));
}

TEST_F(EntryTest, TheSavedBetWinsAlsoWhenItIsNotOnTheList) {
    // 400 lies between 200 and 500 on the list. It ends as 500 and not as the server's 200, so a
    // saved bet off the list is moved to an entry of it rather than dropped.
    app.settings().setReal("default_bet", 400);
    enter();
    EXPECT_EQ(ctl->bets().getCurBet(), 500);
}

TEST_F(EntryTest, ABetThatHeCannotPayGivesWayToTheServers) {
    // One coin more than the 5000 he has, so the saved bet is dropped and default_bet counts.
    app.settings().setReal("default_bet", 5001);
    enter();
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
}

TEST_F(EntryTest, FreeGamesGoOnWhereTheyWere) {
    // 0.6 seconds show the restored state before the first spin. Two seconds later one of the
    // three games has started and 2 are left.
    enter(R"({"free_game": {"free_spins": 3, "free_spin_total": 10, "total_win": 700, "bet": 500,
              "item_list": [[5, 6, 7], [5, 6, 7], [5, 6, 7]]}})",
          0.6);
    EXPECT_EQ(ctl->freeGames().left(), 3);
    EXPECT_EQ(ctl->freeGames().win(), 700);
    EXPECT_EQ(ctl->bets().getCurBet(), 500) << "they play at the bet that brought them";
    EXPECT_EQ(ctl->board().baseBoard()[0], (Symbols{5, 6, 7}));
    EXPECT_EQ(user.coins, 5000) << "the win is paid when they are over";
    EXPECT_THAT(said, Not(Contains("spinBoard")));
    play(2);
    EXPECT_THAT(said, Contains("spinBoard"));
    EXPECT_EQ(ctl->freeGames().left(), 2);
    EXPECT_EQ(user.coins, 5000) << "a free game costs nothing";
}

TEST_F(EntryTest, ABonusIsPlayedInsideTheFreeGamesItCameFrom) {
    // The 50 that the reels won before the bonus joins the 700 of the free games: 750 in both
    // sums, and nothing is paid yet.
    enter(R"({"free_game": {"free_spins": 3, "free_spin_total": 10, "total_win": 700, "bet": 500},
              "bonus_game": {"bonus_id": 4, "bet": 500, "base_win": 50}})");
    EXPECT_EQ(ctl->round().totalWin(), 750);
    EXPECT_EQ(ctl->freeGames().win(), 750);
    EXPECT_THAT(said, Contains("spinBoard")) << "a slot without that bonus goes on";
}

TEST_F(EntryTest, FinishedFreeGamesOnlyWaitForTheirWin) {
    // With 0 left there is no spin to play, yet the win still goes through the collect dialog.
    enter(R"({"free_game": {"free_spins": 0, "free_spin_total": 10, "total_win": 700, "bet": 500}})");
    ASSERT_THAT(said, Contains("collect dialog"));
    EXPECT_EQ(theme->collect.coins, 700);
    // The dialog's callbacks are fired by hand in the order of its life. The 700 is checked after
    // the last one and three more seconds: 5000 + 700 = 5700.
    for (Once<>* each : {&theme->collect.enter_event, &theme->collect.click_event, &theme->collect.changeLayer_event,
                         &theme->collect.end_event})
        (*each)();
    play(3);
    EXPECT_EQ(user.coins, 5700);
    EXPECT_FALSE(ctl->freeGames().isInFG());
    EXPECT_FALSE(ctl->isSpinOrFeatureState());
    EXPECT_TRUE(footer->othersEnabled);
}

TEST_F(EntryTest, AWinThatIsOnlyToBeCollectedComesAtOnce) {
    // -1 differs from 0: no dialog is needed, the 300 is paid during the entry, and the bet stays
    // at the server's 200 instead of the 500 of those games.
    enter(R"({"free_game": {"free_spins": -1, "total_win": 300, "bet": 500}})");
    EXPECT_EQ(user.coins, 5300);
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
    EXPECT_THAT(server.takeCommands(), Contains("collect_coins"));
}

TEST_F(EntryTest, FreeGamesWithoutANumberAreOver) {
    // A missing free_spins acts like 0, not like -1: the dialog opens.
    enter(R"({"free_game": {"total_win": 700, "bet": 500}})");
    EXPECT_THAT(said, Contains("collect dialog"));
}

TEST_F(EntryTest, WhatASlotCannotGoOnWithHoldsNobodyUp) {
    // Three leftovers with nothing to pay: a bonus without base_win, first free games with none
    // left, and a -1 without total_win beside a pick game. Each must end in the base game at the
    // server's bet with the buttons free.
    for (const char* game :
         {R"({"bonus_game": {"bonus_id": 4, "bet": 500}})", R"({"first_free_game": {"free_spins": 0, "bet": 500}})",
          R"({"free_game": {"free_spins": -1, "bet": 500}, "free_pick_game": {"picks": 2}})"}) {
        SCOPED_TRACE(game);
        // A test that enters more than once calls visit() before each further enter().
        visit();
        enter(game);
        EXPECT_EQ(ctl->bets().getCurBet(), 200);
        EXPECT_TRUE(footer->othersEnabled);
        EXPECT_FALSE(ctl->isSpinOrFeatureState());
        EXPECT_EQ(ctl->round().stage(), Stage::BaseGame);
    }
}

TEST_F(EntryTest, WhatTheReelsWonBeforeABonusIsPaidThoughNobodyPlaysIt) {
    // base_win belongs to the spin and not to the bonus, so it is paid even if the bonus is
    // skipped: 5000 + 300.
    enter(R"({"bonus_game": {"bonus_id": 4, "bet": 500, "base_win": 300}})");
    EXPECT_EQ(user.coins, 5300);
}

TEST_F(EntryTest, ABonusIsPaidWhenItsCompensationHasBeenSeen) {
    theme->compensates = true;
    // The compensation is kept open, so the test can see that the 300 is not paid and spinning
    // stays disabled until it closes.
    theme->holds = {"compensation"};
    enter(R"({"bet_reward": {"total_win": 40}, "bonus_game": {"bonus_id": 4, "bet": 500, "base_win": 300}})");
    EXPECT_EQ(user.coins, 5000);
    EXPECT_TRUE(footer->spinDisabled);
    theme->lobbyLocked = true;  // by the bonus game
    // Closing it pays the 300 and must also undo the lobby lock set just above, or the player
    // could not leave the slot.
    theme->kept["compensation"]();
    EXPECT_EQ(user.coins, 5300);
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
    EXPECT_FALSE(theme->lobbyLocked || footer->spinDisabled || ctl->isSpinOrFeatureState());

    // Now free games are waiting too. The 300 goes into their sum, 700 + 300 = 1000, the wallet
    // stays at 5000, and their bet of 500 is kept.
    visit();
    theme->holds.clear();
    enter(R"({"bet_reward": {"total_win": 40}, "bonus_game": {"bonus_id": 4, "bet": 500, "base_win": 300},
              "free_game": {"free_spins": 3, "total_win": 700, "bet": 500}})");
    EXPECT_EQ(user.coins, 5000) << "paid with the free games";
    EXPECT_EQ(ctl->freeGames().win(), 1000);
    EXPECT_EQ(ctl->bets().getCurBet(), 500);
}

TEST_F(EntryTest, WhatIsUnfinishedKeepsGreetingsAway) {
    // 102 is the id of the slot that was entered. After an entry with nothing unfinished the same
    // tag is true, as the last test shows.
    const auto greeted = [] { return LobbyThemeControl::getInstance().getFirstEnterThemeTag(102); };
    enter(R"({"free_game": {"free_spins": 3, "total_win": 700, "bet": 500}})");
    EXPECT_FALSE(greeted());
}

TEST_F(EntryTest, OneActivityADayGreetsThePlayer) {
    loadActivityConfigs();
    std::vector<std::string> popped;
    // The rule notes the key of each popup asked for and then reports it as absent, so none opens
    // and popped keeps the order of requests.
    popups().addPopupRule([&](std::string_view key) { return popped.emplace_back(key), Popup{.isAbsent = true}; });
    struct Store : ActivityComponent_Theme {
        bool storeIsLocked = true;
        bool getMissionStoreABTest() const override { return storeIsLocked; }
    };
    // Both activities belong to slot 102 and run for another ten minutes, so neither is left out
    // for having ended.
    for (const char* name : {"mission_store", "mega77"})
        activityCenter().addActivityData(activityCenter().getActivityID(name),
                                         Value::map({{"tid", 102}, {"end_time", serverSeconds() + 600}}));
    // A reference into the replaced component, so that the lock can be changed between two
    // entries.
    bool& storeIsLocked = app.replace<Store>().storeIsLocked;
    const auto comeAgain = [&] {
        visit();
        enter();
    };
    // Three entries in a row: with the store locked the dialogs of a new day come and no activity
    // pops up; unlocked, the store pops up in their place; the third time it does not come again,
    // and popped stays at one.
    comeAgain();
    EXPECT_THAT(popped, testing::IsEmpty());
    EXPECT_THAT(said, Contains("dialogs of a new day"));
    storeIsLocked = false;
    comeAgain();
    EXPECT_THAT(popped, testing::ElementsAre("mission_store_popup"));
    EXPECT_THAT(said, Not(Contains("dialogs of a new day")));
    comeAgain();
    EXPECT_EQ(popped.size(), 1u);
    EXPECT_THAT(said, Contains("dialogs"));
}

TEST_F(EntryTest, AnEntryIsAnnouncedOnce) {
    int entries = 0;
    // Registered before enter(), since the event is sent during the entry.
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::ON_ENTER_THEME, "test",
                                             [&](const Value&) { ++entries; });
    enter();
    EXPECT_TRUE(LobbyThemeControl::getInstance().getFirstEnterThemeTag(102));
    EXPECT_EQ(entries, 1);
}

}
