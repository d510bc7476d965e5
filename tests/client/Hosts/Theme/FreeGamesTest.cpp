/*
 * Follows free games from the spin that brings them to the payment of their sum, then checks what
 * happens at the end of ordinary spins. begin() plays the paid spin and its start dialog,
 * freeSpin() answers a game that started by itself, and collect() goes through the last dialog;
 * tests use them in that order. The dialogs' callbacks are fired by hand, so a test can look at
 * the state between any two of them. TestBoard gives the slot cells whose symbols can be read
 * back.
 */
#include "src/Common/ThemePause.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/UI/PopupController.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

/// Three reels of three, with a cell above and below the window.
struct TestBoard : ReelBoard {
    // The braces make three empty reels, since a 3 does not convert to a list of cells. The cells
    // belong to the board as its children; these are only pointers to them.
    std::vector<std::vector<ReelCell*>> reels{3};
    TestBoard() {
        for (auto& reel : reels)
            for (int row = 0; row < 5; ++row) reel.push_back(addChild(std::make_unique<ReelCell>()));
    }
    int columns() const override { return 3; }
    int rows(int) const override { return 3; }
    // Columns count from 1 but rows from 0: row 0 is the cell above the window, 1 to 3 are the
    // window and 4 is the cell below.
    ReelCell* getRetCell(int column, int row) const override { return reels[column - 1][row]; }
    std::vector<ReelCell*> cells(int column) const override { return reels[column - 1]; }

    std::vector<Symbols> shown() const {
        std::vector<Symbols> board;
        for (const auto& reel : reels) {
            board.emplace_back();
            for (const ReelCell* cell : reel) board.back().push_back(cell->symbol);
        }
        return board;
    }
};

struct FreeGames : SlotRig {
    Handle<TestBoard> board;
    FreeGames() {
        // The board must be the theme's spinLayer before open().
        board = theme->addChild(std::make_unique<TestBoard>());
        theme->spinLayer = board;
        open();
    }

    /// The spin of 100 coins that brings them, with its dialog.
    void begin(const char* result) {
        spin(result);
        // A failed ASSERT leaves only this helper, and the test that called it runs on.
        ASSERT_TRUE(theme->start.end_event) << "no dialog";
        theme->start.enter_event();
        theme->start.click_event();
        theme->start.end_event();
        frames();
    }
    /// One of them: it starts by itself.
    void freeSpin(const char* result = R"({"total_win": 0})") {
        // The first second lets the game start, because a reply needs a spin that waits for it.
        // The two after it let the reels stop and the result be counted.
        play(1);
        replySpin(result);
        play(2);
    }
    void collect() {
        ASSERT_TRUE(theme->collect.end_event) << "no dialog";
        theme->collect.enter_event();
        theme->collect.click_event();
        theme->collect.changeLayer_event();
        theme->collect.end_event();
        play(1);
    }
    int64_t sent(std::string_view cmd) const {
        // The first element of a message is the name of its command.
        return std::ranges::count(server.got, cmd, [](const Value& message) { return message[0].text(); });
    }
};

TEST_F(FreeGames, WinOfAllIsPaidOnceAtTheEnd) {
    // The second click on the collect dialog is reported as a fault, which would fail the test if
    // it were not expected.
    faults.expect("was called twice");
    begin(R"({"total_win": 500, "base_win": 500, "free_spins": 2})");
    EXPECT_EQ(theme->start.count, 2);
    EXPECT_EQ(user.coins, 9900) << "the win of the spin that brought them waits";
    // The 200 is remembered but does not count yet: the games keep 100, and 200 applies once they
    // are collected.
    ctl->bets().setCurBet(200);
    EXPECT_EQ(ctl->bets().getCurBet(), 100) << "they play at the bet that brought them";

    freeSpin(R"({"total_win": 300, "base_win": 300})");
    EXPECT_EQ(user.coins, 9900) << "free, and nothing is paid yet";
    freeSpin();
    // 500 from the spin that brought them and 300 from the first game. Nothing was paid on the
    // way, so 9900 + 800 = 10700 at the end.
    EXPECT_EQ(theme->collect.coins, 800);
    EXPECT_EQ(theme->collect.sum_count, 2);
    EXPECT_TRUE(ctl->inSpinOrFeature());

    theme->collect.click_event();
    collect();
    EXPECT_EQ(sent(COLLECT_COINS), 1) << "however often he clicks";
    EXPECT_EQ(user.coins, 10700);
    EXPECT_FALSE(ctl->inSpinOrFeature());
    EXPECT_EQ(ctl->bets().getCurBet(), 200);

    spin(R"({"total_win": 50, "base_win": 50})");
    // 10700 - 200 + 50: the old 800 must not be paid again.
    EXPECT_EQ(user.coins, 10550) << "a new bet, a new sum";
}

TEST_F(FreeGames, MoreOfThemLeadBackToTheFirstBoard) {
    theme->board = {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}};
    // The first reel has two symbols below the window, but the board has one cell there, so only
    // the 21 can show.
    theme->boardRet = json::parse(R"({"item_list_up": [[11], [12], [13]], "item_list_down": [[21, 0], [22], [23]],
                                      "win_pos_list": [[1, 1]], "win_lines": [{"line": 1, "count": 3, "symbol": 1}]})");
    begin(R"({"total_win": 0, "free_spins": 1})");
    // The free games get a board of zeros, so the first board seen at the end must have been
    // restored and not just left standing.
    theme->board = {{0, 0, 0}, {0, 0, 0}, {0, 0, 0}};
    freeSpin(R"({"total_win": 0, "free_spins": 1})");
    EXPECT_EQ(theme->more.count, 1);
    theme->more.enter_event();
    theme->more.click_event();
    theme->more.end_event();
    EXPECT_EQ(ctl->freeGames().freeTimesLeft(), 1);

    freeSpin();
    // One game at first and one more won in it: the dialog counts both.
    EXPECT_EQ(theme->collect.sum_count, 2);
    said.clear();
    collect();
    EXPECT_EQ(board->shown(), (std::vector<Symbols>{{11, 1, 2, 3, 21}, {12, 4, 5, 6, 22}, {13, 7, 8, 9, 23}}));
    EXPECT_THAT(said, testing::Contains("drawLines"));
    EXPECT_EQ(ctl->round().stage(), Stage::BaseGame);
}

TEST_F(FreeGames, TheyTurnOnStripsOfTheirOwn) {
    ctl->board().strips().setThemeReels(json::parse(R"({"main_reel": [[1], [1], [1]], "free_reel": [[3], [3], [3]]})"));
    begin(R"({"total_win": 0, "free_spins": 2})");
    freeSpin();
    // All strips hold a single symbol, so the 3 proves the free strip and the 1 after collect()
    // the main one.
    EXPECT_EQ(ctl->board().strips().getCurrentReel(1), Symbols{3});
    freeSpin();
    collect();
    EXPECT_EQ(ctl->board().strips().getCurrentReel(1), Symbols{1});
}

TEST_F(FreeGames, TheyEndWhateverTheServerSays) {
    begin(R"({"total_win": 0, "free_spins": 1000000000})");
    // A limit of the client's own: a huge number from the server must not keep the player in free
    // games for good.
    EXPECT_LE(ctl->freeGames().freeTimesLeft(), 500);
}

TEST_F(FreeGames, NoneAtAllAreCollectedAtOnce) {
    // 0 is not the same as no free_spins: both dialogs still come, with no game between them, and
    // 9900 + 40 is paid.
    begin(R"({"total_win": 40, "base_win": 40, "free_spins": 0})");
    play(2);
    collect();
    EXPECT_EQ(user.coins, 9940);
}

TEST_F(FreeGames, SlotMayStartThemByAKeyOfItsOwn) {
    ctl->freeGames().setCustomHandleName("lantern_games");
    spin(R"({"total_win": 300, "base_win": 300, "lantern_games": 1})");
    EXPECT_EQ(user.coins, 9900) << "the win waits for them";
    // With its own key the slot does the steps itself: it adds one game, takes the key out of the
    // result and starts the spin.
    ctl->freeGames().updateFreeSpinCount(false, 1);
    ctl->result().rets.erase("lantern_games");
    EXPECT_EQ(ctl->freeGames().win(), 300);
    ctl->spin().toSpin();
    frames();
    replySpin(R"({"total_win": 20, "base_win": 20})");
    play(3);
    collect();
    // 10000 - 100 + 300 + 20: one bet is paid, and both wins come together.
    EXPECT_EQ(user.coins, 10220);
}

TEST_F(FreeGames, EachOfThemIsSeenBeforeTheNext) {
    ctl->freeGames().startFreeSpins(2, {ctl.get(), [this] { ctl->spin().toSpin(); }});
    theme->start.enter_event();
    theme->start.click_event();
    theme->start.end_event();
    frames();
    replySpin(R"({"total_win": 20, "base_win": 20})");
    // Half a second after the reply the reels must still stand, so that the result can be seen.
    // One second later the next game turns.
    play(0.5);
    EXPECT_EQ(ctl->freeGames().freeTimesLeft(), 1);
    EXPECT_FALSE(ctl->reels().isSpinning());
    play(1);
    EXPECT_TRUE(ctl->reels().isSpinning());
}

TEST_F(FreeGames, BoardBehindABonusGameComesBackWithItsWays) {
    ctl->board().bonusRet = json::parse(R"({"win_pos_list": [[1, 1]], "win_ways": [{"win_pos": [[1, 1], [2, 3]]},
                                                                           {"win_pos": [[1, 1], [3, 2]]}]})");
    // Four columns for a board of three: the last is ignored. The cells outside the window get 0,
    // as nothing is known of them.
    ctl->board().resetBoardCellsSpriteOverBonus({{1, 2, 3}, {4, 5, 6}, {7, 8, 9}, {1, 1, 1}});
    EXPECT_EQ(board->shown(), (std::vector<Symbols>{{0, 1, 2, 3, 0}, {0, 4, 5, 6, 0}, {0, 7, 8, 9, 0}}));
    // The old list is replaced by the cells of all ways, each once: [1,1] is in both ways but
    // appears a single time.
    EXPECT_EQ(json::write(ctl->board().bonusRet["win_pos_list"]), "[[1,1],[2,3],[3,2]]");
    EXPECT_THAT(said, testing::Contains("drawWays"));
}

TEST_F(FreeGames, DialogsWaitWhileTheSlotStandsStill) {
    begin(R"({"total_win": 0, "free_spins": 1})");
    play(1);
    replySpin(R"({"total_win": 0})");
    // The pause falls between the reply and the dialog. Five seconds would be enough for the
    // dialog if the pause did not hold it.
    play(0.2);
    pauseTheme();
    play(5);
    EXPECT_FALSE(theme->collect.end_event);
    resumeTheme();
    play(2);
    collect();
}

// --- The end of a spin -----------------------------------------------------------------------------------------------

TEST_F(FreeGames, OffersComeWhenTheNextBetCantBePaid) {
    struct Offers : DialogControl {
        int count = 0;
        void outofcoins(bool isPortrait, const LowestFreeData& bet) override {
            ++count;
            EXPECT_FALSE(isPortrait || bet.isMinBet || bet.isHigh);
            EXPECT_EQ(bet.minBet, 100);
        }
    };
    const int& offers = app.replace<Offers>().count;
    ctl->bets().setCurBet(200);
    // The spin leaves 200, which is just the next bet, so no offer comes. The auto spin then uses
    // it up, and at 0 the offer comes once and auto spin stops.
    user.coins = 400;
    spin(R"({"total_win": 0, "coins": 200})");
    EXPECT_EQ(offers, 0) << "enough for one more";
    ctl->spinButton().enableAuto(true);
    frames();
    replySpin(R"({"total_win": 0, "coins": 0})");
    play(3);
    EXPECT_EQ(offers, 1);
    EXPECT_FALSE(ctl->spinButton().isAutoSpin());

    // The wallet is still empty, yet no second offer may come.
    app.replace<GoldSpins>();
    spin();
    EXPECT_EQ(offers, 1) << "tokens pay here";
}

TEST_F(FreeGames, PopupsOfASpinOpenAtItsEnd) {
    bool opened = false;
    // The popup only notes that it was asked for and returns no dialog, so nothing stays open.
    popups().mergePopupConfig({{"gift", {[&](const Value&) { return opened = true, Own<Dialog>(); }}}});
    // Keeping stopBoard back holds the spin open for as long as the test likes. The popup is added
    // meanwhile and must wait for it.
    theme->holds = {"stopBoard"};
    spin();
    popups().addDialogToPopupTail("gift");
    frames();
    play(3);
    EXPECT_FALSE(opened);
    theme->kept["stopBoard"]();
    play(3);
    EXPECT_TRUE(opened);
}

}
}
