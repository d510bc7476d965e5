// The bonus game of Night Circus: the server decides what is found, the player where; nothing is lost or paid twice.

#include "src/Common/Tables.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "tests/client/Hosts/Theme/MachineRig.h"

namespace ravo {
namespace {

using testing::Contains;
using testing::Not;

// The picks are handed out in the order of striking, whichever drum is hit: 100 + 250 + 50 make
// the win of 400, and the 0 ends the game.
constexpr const char* kSpin = R"({"item_list": [[1, 12, 3], [4, 12, 6], [2, 12, 1], [1, 2, 3], [1, 2, 3]],
    "item_list_up": [[2], [3], [4], [1], [1]], "total_win": 0,
    "bonus_game": {"bonus_id": 3, "picks": [100, 250, 50, 0], "win": 400}})";

struct NightCircusTest : MachineRig {
    NightCircusTest() : MachineRig(102) {}

    Node* drum(int number) const { return deepFind(*machine, "drum" + std::to_string(number)); }
    void strike(int number) {
        const Node* node = drum(number);
        ASSERT_TRUE(node) << "no drum " << number;
        tap(*node);
    }
    Value stored() const { return slotRecords().getBonus(102); }
    // Needs an open bonus game: without drum 1 there is no parent to ask.
    std::string sum() const { return drum(1)->parent()->item<Label>("sum.label")->text(); }
};

}

TEST_F(NightCircusTest, WhereverHeLooksHeFindsWhatTheServerSaid) {
    ctl->spin().toSpin();
    frames();
    replySpin(kSpin);
    play(8);
    strike(7);
    strike(7);  // an open one is no pick
    strike(2);
    play(2);
    // Drum 7 gave 100 and drum 2 gave 250. The second strike on 7 used up no pick.
    EXPECT_EQ(sum(), "350");
    EXPECT_EQ(json::write(stored()["opened"]), "[7,2]");
    EXPECT_FALSE(stored().has("end_game"));

    strike(10);
    // Drops the commands sent so far, so the count below covers only the end of the game.
    server.takeCommands();
    strike(1);  // the clown
    // The game is over, so this strike opens nothing and the record stays at four drums.
    strike(4);
    EXPECT_TRUE(stored().has("end_game"));
    EXPECT_EQ(stored()["opened"].size(), 4);
    play(30);  // the result goes on by itself
    EXPECT_EQ(std::ranges::count(server.takeCommands(), "collect_coins"), 1);
    EXPECT_FALSE(drum(1));
    EXPECT_EQ(user.coins, 10000 - 100 + 400);
    EXPECT_FALSE(ctl->spin().inSpinProcessing());
}

TEST_F(NightCircusTest, InAutoSpinTheDrumsOpenByThemselves) {
    ctl->spinButton().enableAuto(true);
    frames();
    replySpin(kSpin);
    // Six seconds without a strike leave all drums closed. In the next thirty they open, the win
    // is collected and auto spin goes on.
    play(6);
    EXPECT_TRUE(stored()["opened"].empty()) << "the player may choose first";
    play(30);
    EXPECT_THAT(server.takeCommands(), Contains("collect_coins"));
    EXPECT_EQ(ctl->round().totalWin(), 0) << "the next spin has begun";
}

TEST_F(NightCircusTest, WhoComesBackFindsTheSameDrumsOpen) {
    const Value game = json::parse(R"({"bonus_id": 3, "picks": [100, 250, 50, 0], "win": 400, "bet": 100})");
    const auto resume = [&](const char* record) {
        slotRecords().saveBonus(102, json::parse(record));
        ctl->resume().open_old_bonus_game(game, Once<>([] {}));
        play(3);
    };
    // Of the five entries 4 and 9 remain: the second 4 is a repeat, and 99 and -1 are no drums.
    // They take the first two picks, 100 + 250.
    resume(R"({"bonus_id": 3, "opened": [4, 4, 99, -1, 9]})");  // what makes no sense is left out
    EXPECT_EQ(sum(), "350");
    // Drum 9 is open already, so drum 1 gets the third pick, 50, and drum 2 then the 0 that ends
    // the game.
    strike(9);
    strike(1);
    play(2);
    EXPECT_EQ(sum(), "400");
    strike(2);
    play(30);
    EXPECT_EQ(user.coins, 10400);

    // The bonus_id differs from that of the game, so neither its drums nor its end_game count and
    // the sum starts at 0.
    resume(R"({"bonus_id": 2, "opened": [1, 2], "end_game": true})");  // of another game
    EXPECT_EQ(sum(), "0");
}

TEST_F(NightCircusTest, AGameThatWasOverIsOnlyPaid) {
    slotRecords().saveBonus(102, json::parse(R"({"bonus_id": 3, "opened": [1], "end_game": true})"));
    ctl->result().rets = json::parse(R"({"bonus_id": 3, "picks": [0], "win": 400})");
    bool goesOn = false;
    ctl->resume().open_old_bonus_game(ctl->result().rets, Once<>([&] {
                                          goesOn = true;
                                          // This empties the same result that was passed in, and
                                          // the 400 must be paid all the same.
                                          ctl->result().rets = {};
                                      }));
    frames();
    EXPECT_TRUE(goesOn);
    EXPECT_FALSE(drum(1));
    EXPECT_EQ(user.coins, 10400);
    EXPECT_THAT(server.takeCommands(), Contains("collect_coins"));
}

}
