// What every slot machine does with a result, on the smallest of them; and that the client's boards are the server's.

#include "server/slots/Machine.h"
#include "src/UI/Theme/SlotMachine.h"
#include "src/UI/Theme/Slots.h"
#include "tests/client/Theme/SlotRig.h"

namespace ravo {

namespace {

// A slot theme on a bare scene, without the game around it. The scene's layer owns both the
// machine and the header, and the handles only refer to them. The tests start a spin through the
// controller, let a frame pass so that the request goes out, answer it by hand and then let time
// run.
struct Machine : SlotRig {
    Handle<SlotMachine> machine;
    // Notes the way back to the lobby and the lock of its button instead of acting on them, so a
    // test can read both.
    struct LeavingHeader : TestHeader {
        bool left = false, locked = false;
        void toLobbyScene() override { left = true; }
        void lockLobbyBtn(bool lock) override { locked = lock; }
    };
    Handle<LeavingHeader> bar;

    Machine() {
        auto made = makeTheme(101);
        machine = static_cast<SlotMachine*>(scene()->layer().addChild(std::move(made)));
        // The ids are set before the controller is made and the resources are loaded, since both
        // work with the machine as it then stands.
        machine->themeid = machine->themeResourceId = 101;
        bar = scene()->layer().addChild(std::make_unique<LeavingHeader>());
        ctl = std::make_unique<ThemeControl>(*machine, *scene());
        ctl->setFooter(footer.get());
        ctl->setHeader(bar.get());
        bool loaded = false;
        // Loading ends in a callback that writes to a local variable, so it must have run before
        // the constructor returns. The frames below give it that time, and only then does the
        // machine enter.
        machine->preLoadResAsync(Once<>([&] { loaded = true; }));
        frames();
        EXPECT_TRUE(loaded);
        machine->onEnter();
        open();
    }
    std::vector<Symbols> board() { return machine->getItemListForFreeSpin(); }
};

// Each inner list of item_list is one reel from top to bottom, so position [2, 2] is the middle of
// the second reel, a 7. The lists up and down hold the symbols beyond the board on either side.
constexpr const char* kWin = R"({"item_list": [[1, 7, 3], [4, 7, 6], [2, 8, 1]], "item_list_up": [[2], [3], [4]],
    "item_list_down": [[1, 2, 3, 4, 5, 6, 7, 1, 2], [1, 2, 3, 4, 5, 6, 7, 1, 2], [1, 2, 3, 4, 5, 6, 7, 1, 2]],
    "total_win": 400, "base_win": 400, "win_pos_list": [[1, 2], [2, 2], [3, 2]],
    "win_lines": [{"line": 1, "count": 3, "symbol": 7, "reverse": 0, "win_pos": [[1, 2], [2, 2], [3, 2]]}]})";

TEST_F(Machine, ASpinEndsOnTheServersBoardAndShowsWhatHasWon) {
    // Runs the same spin at normal and at turbo speed, as both must stop on the same board.
    for (const bool turbo : {false, true}) {
        machine->isTurbo = turbo;
        ctl->toSpin();
        EXPECT_TRUE(bar->locked);
        frames();
        replySpin(kWin);
        play(6);
        EXPECT_EQ(board(), (std::vector<Symbols>{{1, 7, 3}, {4, 7, 6}, {2, 8, 1}}));
        // Reels count from 1 and row 0 is the one above the board, so this is the 4 from
        // item_list_up.
        EXPECT_EQ(machine->spinLayer->getRetCell(3, 0)->symbol, 4);
        EXPECT_FALSE(ctl->spin_processing);
        EXPECT_FALSE(bar->locked);
    }
    // Each of the two spins costs 100 and wins 400, so the player ends with 10,600.
    EXPECT_EQ(user.coins, 10000 + 2 * (400 - 100));
}

TEST_F(Machine, WhoGetsNoReplyIsToldAndComesBackToTheLobby) {
    ctl->toSpin();
    // The limit lies between 20 and 26 seconds. The reply after 20 must stop the wait: ten seconds
    // later, at 30, the player is still there. The second spin gets no reply and leads to the
    // lobby.
    play(20);
    EXPECT_FALSE(bar->left);
    replySpin(kWin);
    play(10);
    EXPECT_FALSE(bar->left);
    ctl->toSpin();
    play(26);
    EXPECT_TRUE(bar->left);
}

TEST(MachineData, BoardsAndLinesAreTheServers) {
    App app{{.draws = false}};
    log::Capture log;
    for (const server::Machine& theirs : server::machines()) {
        const std::string folder = fmt::format("theme_loading/theme{}/", theirs.theme);
        SCOPED_TRACE(folder);
        const MachineData ours = MachineData::load(folder);
        EXPECT_EQ(ours.columns, std::ssize(theirs.reels));
        EXPECT_EQ(ours.rows, theirs.rows);
        // The server's pay table has one entry more than there are symbols.
        EXPECT_EQ(ours.symbols + 1, std::ssize(theirs.pays));
        ASSERT_EQ(ours.lines.size(), theirs.lines.size());
        for (size_t i = 0; i < ours.lines.size(); ++i)
            for (size_t col = 0; col < ours.lines[i].size(); ++col)
                EXPECT_EQ(ours.lines[i][col], theirs.lines[i][col] - '0') << "line " << i + 1;
        const std::pair<const char*, server::Machine::Trigger> triggers[] = {{"free", theirs.freeTrigger},
                                                                             {"bonus", theirs.bonusTrigger},
                                                                             {"pearls", theirs.pearlTrigger},
                                                                             {"wheel", theirs.wheelTrigger}};
        for (const auto& [name, trigger] : triggers) {
            const auto feature = ours.features.find(name);
            // Symbol 0 means that the server's machine has no such trigger, and then the client's
            // data must not name the feature either. It asserts because the lines below read
            // through the iterator, which would be the end of the map after a mismatch.
            ASSERT_EQ(feature != ours.features.end(), trigger.symbol != 0) << name;
            if (!trigger.symbol) continue;
            EXPECT_EQ(feature->second.symbol, trigger.symbol) << name;
            EXPECT_EQ(feature->second.count, trigger.count) << name;
        }
    }
    EXPECT_TRUE(log.lines().empty());
}

TEST(MachineData, ABrokenFileIsToldAndReadsAsABoardThatStands) {
    App app{{.draws = false}};
    log::Capture log;
    const MachineData machine = MachineData::load("no/such/folder/");
    EXPECT_FALSE(log.lines().empty());
    // One product checks all four values: a zero in any of them would make it 0.
    EXPECT_GT(machine.columns * machine.rows * machine.symbols * machine.cell.width, 0);
}

}
}
