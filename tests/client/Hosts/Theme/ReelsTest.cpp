// The reels stand on what the server said, however they were stopped and however long the frames are.

#include "src/Hosts/Theme/View/SpinLayer.h"
#include "tests/engine/scene/SceneFixture.h"

namespace ravo {
namespace {

constexpr int kColumns = 5, kRows = 3;

// Five reels on a bare layer with contents the test knows beforehand. serve() fills `result` and
// `board` together, the reels draw from `result` through the update call, and shown() is then
// compared with `board`.
class Reels : public SceneFixture {
protected:
    Reels() {
        const auto faces = std::make_shared<SymbolFaces>("none", 12, kCell);
        const auto make = [=](int, int) {
            auto cell = std::make_unique<SlotCell>(faces);
            cell->show(1);
            return cell;
        };
        // `col` counts from 1. A result is used up from the back, so its first symbol is handed
        // out last. Before the result, and once it is used up, the cell shows 1, which serve()
        // never deals: a reel that asks once too often ends with a 1 on it.
        const auto update = [this](SlotCell& cell, int col, bool isResult) {
            std::vector<int>& left = result[col - 1];
            if (!isResult || left.empty()) return cell.show(1);
            cell.show(left.back());
            left.pop_back();
        };
        reels = layer().addChild(std::make_unique<SpinLayer>(
            kColumns, kRows, kCell,
            ReelCalls{make, update, [this](int col) { events += "landed " + std::to_string(col) + ", "; },
                      [this](int col) { events += "expecting " + std::to_string(col) + ", "; }}));
    }
    /// A result as the controller keeps it: what is above the window, the board, what rolls by before it.
    std::vector<ReelStop> serve(int runOut) {
        std::vector<ReelStop> stops;
        board.clear();
        for (int col = 0; col < kColumns; ++col) {
            // With a run-out of 9 a column gets 13 symbols: the first 5 are the board with a cell
            // above and one below the window, the other 8 roll by. `runOut` must be at least 1, as
            // the board copies kRows + 2 symbols.
            std::vector<int> symbols(static_cast<size_t>(kRows + 1 + runOut));
            // Symbols run from 2 to 12. From the seed 1 the first is 7: 31 + 7 = 38, and 2 + 38 %
            // 11 = 7.
            for (int& symbol : symbols) symbol = 2 + (seed = (seed * 31 + 7) % 1009) % 11;
            board.emplace_back(symbols.begin(), symbols.begin() + kRows + 2);
            stops.push_back({static_cast<int>(symbols.size())});
            result.at(static_cast<size_t>(col)) = std::move(symbols);
        }
        return stops;
    }
    std::vector<std::vector<int>> shown() const {
        std::vector<std::vector<int>> all;
        for (const auto& reel : reels->spins) {
            all.emplace_back();
            for (const auto& cell : reel->cells) all.back().push_back(cell->symbol);
        }
        return all;
    }
    void expectAtRest() const {
        for (int col = 1; col <= kColumns; ++col)
            EXPECT_EQ(reels->reel(col)->position(), (Vec2{kCell.width * static_cast<float>(col - 1), 0}));
    }

    static constexpr Size kCell{100, 80};
    Handle<SpinLayer> reels;
    // The braces give a count here, since an int does not turn into a vector by itself: `result`
    // starts as five empty columns, which the update call can index before any serve().
    std::vector<std::vector<int>> result{kColumns}, board;
    std::string events;
    // Runs on from one serve() to the next, so that reels left on the previous result do not pass
    // for the new one.
    int seed = 1;
};

TEST_F(Reels, StandOnTheResultWhateverTheFramesAndHowTheyWereStopped) {
    struct Spin {
        const char* what;
        ReelPace pace;
        int runOut;
        double stopAfter, hurryAfter;  // seconds; -1: never
    };
    const Spin spins[] = {
        {"a normal stop", kNormalPace, 9, 0.9, -1},
        {"turbo", kTurboPace, 4, 0.3, -1},
        {"the result is there at once", kNormalPace, 9, 0, -1},
        {"hurried before the result is there", kNormalPace, 9, 0.5, 0.2},
        {"hurried in the frame of the stop", kNormalPace, 9, 0.5, 0.5},
        {"hurried while the first reels stand", kNormalPace, 9, 0.5, 1.4},
        {"hurried before the reels have their speed", kTurboPace, 4, 0.02, 0.04},
        {"nothing rolls by", kNormalPace, 1, 0.6, -1},
    };
    for (const double frame : {1.0 / 240, 1.0 / 60, 0.037, 0.1})
        for (const Spin& spin : spins) {
            SCOPED_TRACE(std::string(spin.what) + ", frames of " + std::to_string(frame));
            int stood = 0;
            bool stopped = false, hurried = false;
            events.clear();
            reels->start(spin.pace);
            // The limit of 5 seconds turns a stop that does not come into a failure instead of an
            // endless loop.
            for (double time = 0; time < 5 && !stood; time += frame) {
                // Hurrying comes before the stop, so where both are at 0.5 the reels are hurried
                // with no result yet. With frames of 0.1 the times 0.02 and 0.04 meet in one pass
                // as well.
                if (!hurried && spin.hurryAfter >= 0 && time >= spin.hurryAfter) hurried = true, reels->fastStop();
                if (!stopped && time >= spin.stopAfter)
                    stopped = true, reels->stop(serve(spin.runOut), 0.1, Once<>([&] { ++stood; }));
                app.frame(frame);
            }
            EXPECT_EQ(stood, 1);
            EXPECT_EQ(shown(), board);
            EXPECT_EQ(events, "landed 1, landed 2, landed 3, landed 4, landed 5, ");
            expectAtRest();
        }
}

TEST_F(Reels, TakeAsLongOnShortFramesAsOnLongOnes) {
    std::vector<double> lengths;
    for (const double frame : {1.0 / 240, 0.05}) {
        bool stood = false;
        double time = 0;
        reels->start(kNormalPace);
        reels->stop(serve(9), 1, Once<>([&] { stood = true; }));
        for (; !stood; time += frame) app.frame(frame);
        lengths.push_back(time);
    }
    // The end is seen at the close of a frame, so rounding can cost up to 0.05 on the long ones;
    // the tolerance leaves little more.
    EXPECT_NEAR(lengths[0], lengths[1], 0.06);
    EXPECT_NEAR(lengths[0], 3.1, 0.3);
}

TEST_F(Reels, AReelThatMayCompleteSomethingRollsLongerAndAHurriedOneDoesNot) {
    const auto play = [&](bool hurry) {
        double time = 0;
        bool stood = false;
        events.clear();
        auto stops = serve(9);
        stops[3].expecting = true;
        reels->start(kNormalPace);
        reels->stop(stops, 0.5, Once<>([&] { stood = true; }));
        if (hurry) reels->fastStop();
        for (; !stood; time += 1.0 / 60) app.frame();
        EXPECT_EQ(shown(), board);
        return time;
    };
    const double longer = play(false);
    EXPECT_EQ(events, "landed 1, landed 2, landed 3, expecting 4, landed 4, landed 5, ");
    // The second play() clears the events, so those of the first are checked above and those of
    // the second below.
    EXPECT_GT(longer, play(true) + 2);
    EXPECT_EQ(events, "landed 1, landed 2, landed 3, landed 4, landed 5, ");
}

TEST_F(Reels, WhatIsHeldStaysThroughARespin) {
    const auto spin = [&] {
        bool stood = false;
        reels->start(kNormalPace);
        reels->stop(serve(9), 0, Once<>([&] { stood = true; }));
        while (!stood) app.frame();
    };
    spin();
    const auto before = shown();
    reels->hold(2);
    reels->getRetCell(3, 1)->setCaption("500");
    EXPECT_EQ(reels->hold(3, 1), reels->hold(3, 1));
    // Row 4 is the cell below the three rows; it cannot be held.
    EXPECT_EQ(reels->hold(3, 4), nullptr);
    spin();
    EXPECT_EQ(shown()[1], before[1]);
    EXPECT_EQ(shown()[0], board[0]);
    ASSERT_TRUE(reels->heldCell(3, 1));
    // Index 0 is the cell above the window, so row 1 is index 1.
    EXPECT_EQ(reels->heldCell(3, 1)->symbol, before[2][1]);
    EXPECT_EQ(reels->heldCell(3, 1)->caption(), "500");

    // All held: nothing turns, and the stop is over all the same.
    for (int col = 1; col <= kColumns; ++col) reels->hold(col);
    spin();
    reels->release();
    EXPECT_FALSE(reels->heldCell(3, 1));
    spin();
    EXPECT_EQ(shown(), board);
}

}
}
