/*
 * Checks how a bonus game is started, resumed and ended around a slot, and what is released when
 * it is over. The theme and the host's follow-up write short words into the rig's notes, so a test
 * can compare the exact order of steps. The game itself is created inside the host; it leaves a
 * handle to itself in a static member, through which the tests reach it. end() finishes that game
 * and returns what was said on the way out.
 */
#include "src/Hosts/Theme/BonusNewControl.h"

#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Keeps the record of its bonus game on the device, as slots do.
struct BonusTheme : TestTheme {
    using TestTheme::TestTheme;
    void lockLobbyBtn() override { said("lock"); }
    void unlockLobbyBtn() override { said("unlock"); }
    void showActivitysNode() override { said("activities"); }
    // Only the id is kept, which is enough to tell later whether a record belongs to the game the
    // server sends.
    void saveBonusCheckData(const Value& game) override { save(Value::map({{"bonus_id", game["bonus_id"]}})); }
    // An empty record stands for no game in progress.
    void cleanBonusSaveData() override { save({}); }
    void overBonusByEndGame(const Value& game) override { said("won " + game["win"].asText()); }
    struct Sounds : ThemeSounds {
        explicit Sounds(Notes& notes) : said(notes) {}
        Notes& said;
        void dealMusic_ExitBonusGame() override { said("base music"); }
    } heard{said};
    ThemeSounds& sounds() override { return heard; }
    // Records are always filed under 102, also when a test gives the slot another id.
    void save(const Value& record) const { slotRecords().saveBonus(102, record); }
};

struct PickGame : ThemeBonusGame {
    using ThemeBonusGame::end;
    using ThemeBonusGame::host;
    // The newest game replaces the handle's target. The handle turns empty when the game is gone,
    // which is how the tests see that it ended.
    explicit PickGame(BonusNewControl& host) : ThemeBonusGame(host) { running = this; }
    void enterBonusGame(bool tryResume) override { began = tryResume ? "resumed" : "new"; }
    void resumeBonusGame() override { began = "chosen"; }
    // Tells which of the three ways the host took to start the game.
    std::string began;
    static inline Handle<PickGame> running;
};

struct BonusNewControlTest : SlotRig {
    Handle<BonusTheme> slot;
    Handle<PickGame>& game = PickGame::running;

    BonusNewControlTest() {
        LoginControl::getInstance();
        login.signIn();  // the rig's
        slot = scene()->layer().addChild(std::make_unique<BonusTheme>(said));
        // This control replaces the rig's own so that it drives the slot made here; the footer
        // must be handed to it again.
        ctl = std::make_unique<ThemeControl>(*slot, *scene());
        ctl->bars().setFooter(footer.get());
        BonusDialogList::getInstance().add<PickGame>(102, "PickGame");
        EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::IS_OUT_BONUS, "test", [this] { said("out"); });
        // Drops what the sign-in sent, so that later checks find only the commands of the bonus
        // game.
        server.takeCommands();
        // The handle is static and would carry over from the test before.
        game = nullptr;
    }
    BonusNewControl& host() {
        return BonusNewControl::create(*ctl, Once<>([this] { said("next"); }));
    }
    /// What it says while the game ends.
    std::vector<std::string> end() {
        // Clearing first keeps the words of the start out of the result.
        said.clear();
        game->end();
        frames();
        EXPECT_FALSE(game);
        return said.take();
    }
};

TEST_F(BonusNewControlTest, HoldsThePlayerUntilTheGameIsOver) {
    host().enterBonusGame(json::parse(R"({"bonus_id": 3, "picks": [5, 0]})"));
    EXPECT_THAT(said.take(), ElementsAre("lock"));
    EXPECT_TRUE(footer->spinDisabled);
    EXPECT_EQ(game->began, "new");
    // The game gets the whole message under core_data, with the id also lifted to the top level.
    EXPECT_EQ(game->host.data, json::parse(R"({"bonus_id": 3, "core_data": {"bonus_id": 3, "picks": [5, 0]}})"));
    EXPECT_THAT(end(), ElementsAre("unlock", "out", "next", "activities"));
}

// When something else still holds the player, the end of the bonus game neither unlocks the lobby
// nor announces that it is out. Each cause is taken back before the next, so that each is shown to
// be enough alone.
TEST_F(BonusNewControlTest, AnotherFeatureKeepsHoldingHim) {
    const auto expectHeld = [this](const char* by) {
        host().enterBonusGame(Value::map());
        EXPECT_THAT(end(), ElementsAre("next", "activities")) << by;
    };
    ctl->freeGames().updateFreeSpinCount(false, 0);
    expectHeld("free games");
    ctl->freeGames().leave();
    slot->remainPointBet = true;
    expectHeld("the feature's bet");
    slot->remainPointBet = false;
    slot->showFreeSpinBoard = true;
    expectHeld("the free games' board");
    slot->showFreeSpinBoard = false;
    // The field's presence is what counts here, even with a value of 0.
    ctl->result().rets = Value::map({{"free_spins", 0}});
    expectHeld("free games that are still to begin");
}

TEST_F(BonusNewControlTest, ASlotWithoutAGameGoesOn) {
    faults.expect("it has no bonus game");
    slot->themeid = 103;
    host().enterBonusGame(Value::map());
    EXPECT_THAT(said.take(), ElementsAre("lock", "unlock", "out", "next", "activities"));
    // 602 finds the game added for 102, which is 500 lower. 814 stands in the same relation to 314
    // and still must not use its game.
    slot->themeid = 602;
    host().enterBonusGame(Value::map());
    EXPECT_TRUE(game) << "the high-limit room";
    end();
    BonusDialogList::getInstance().add<PickGame>(314, "CardGame");
    slot->themeid = 814;
    host().enterBonusGame(Value::map());
    EXPECT_FALSE(game) << "this one plays another";
}

TEST_F(BonusNewControlTest, ResumesWhatTheDeviceHasStored) {
    const Value sent = json::parse(R"({"bonus_id": 3, "win": 70})");
    slot->save(json::parse(R"({"bonus_id": 3, "opened": [1, 4]})"));
    // A stored record with the same id is laid over the data, while core_data stays as the server
    // sent it. A record with another id is ignored as a whole.
    host().tryResumeBonusGame(sent);
    EXPECT_EQ(game->began, "resumed");
    EXPECT_EQ(game->host.data["opened"], json::parse("[1, 4]"));
    EXPECT_EQ(game->host.data["core_data"], sent);
    EXPECT_THAT(end(), ElementsAre("base music", "unlock", "out", "next", "activities"));

    slot->save(json::parse(R"({"bonus_id": 2, "opened": [1, 4]})"));  // of another game
    host().tryResumeBonusGame(sent);
    EXPECT_FALSE(game->host.data.has("opened"));
    end();

    slot->save({});
    host().tryResumeBonusGame(json::parse(R"({"picks": []})"));
    EXPECT_EQ(game->host.data, json::parse(R"({"core_data": {"picks": []}})"));
}

TEST_F(BonusNewControlTest, OfAGameThatWasOverTheCoinsAreLeft) {
    open();
    ctl->bets().setPointBet(500);
    // A record marked as ended means there is nothing left to play: no game is created, the bet
    // lock is removed, which brings the bet back from 500 to 100, and the win is then collected.
    slot->save(json::parse(R"({"bonus_id": 3, "end_game": true})"));
    said.clear();
    host().tryResumeBonusGame(json::parse(R"({"bonus_id": 3, "win": 70})"));
    frames();
    EXPECT_FALSE(game);
    EXPECT_THAT(said.take(), ElementsAre("unlock", "bet 100", "out", "next", "activities", "won 70"));
    EXPECT_THAT(server.takeCommands(), ElementsAre("collect_coins"));
}

TEST_F(BonusNewControlTest, CoinsMayBeCollectedWithoutPlaying) {
    const double before = user.coins;
    host().tryResumeBonusGame(json::parse(R"({"bonus_id": 3})"));
    // Choice 1 goes on with the game. Choice 0 further down pays the 700 coins instead and tells
    // the server.
    game->host.onResumeDialogClick(1);
    EXPECT_EQ(game->began, "chosen");
    game->host.resumeBonusGameId = 3;
    game->host.resumeBonusGameCoins = 700;
    game->host.onResumeDialogClick(0);
    frames();
    EXPECT_EQ(user.coins, before + 700);
    EXPECT_THAT(server.takeCommands(), ElementsAre("collect_bonus_game_coins"));
    // The line breaks before the answer: it is sent once more.
    potp().reSendUnfinishedMsg();
    frames();
    // The unanswered command is kept and goes out again; the rig lists the repetition with a plus
    // sign.
    EXPECT_THAT(server.takeCommands(), ElementsAre("collect_bonus_game_coins+"));
}

}
}
