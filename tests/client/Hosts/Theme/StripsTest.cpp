/*
 * Checks where each symbol on a reel comes from. While spinning, a reel walks round the strip in
 * use, or round the slot's own symbols where it has none; when it stops, the result runs out from
 * below the window to above it; and on entry a given board is shown first. The test theme lets
 * each test set the start and the free strips, so that the expected symbols can be worked out by
 * hand. Reels are counted from 1, places on a strip from 0.
 */
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

using Kind = ReelStrips::Kind;

struct StripTheme : TestTheme {
    using TestTheme::TestTheme;
    std::vector<Symbols> freeReel;
    std::vector<Symbols> getFreeReel() override { return freeReel; }
    int begin = 1;
    int getReelRandomIndex(int, const Symbols&, bool) override { return begin; }
    // The symbol tells its reel: 101 and 102 belong to reel 1, 301 and 302 to reel 3. In the tests
    // they show that no strip was used.
    Symbols getFrames(int column) override { return {column * 100 + 1, column * 100 + 2}; }
};

struct Strips : testing::Test {
    App app{{.draws = false}};
    Notes said;
    StripTheme theme{said};
    ReelStrips strips{theme};

    Symbols next(int column, int count) {
        Symbols symbols;
        while (count--) symbols.push_back(strips.getNextSprite(column));
        return symbols;
    }
    /// All that is left of a result, from the symbol below the window upwards.
    Symbols runOut(int column) {
        // Runs until the reel has nothing more to give, so it relies on results that end.
        Symbols symbols;
        while (const auto symbol = strips.takeResult(column)) symbols.push_back(*symbol);
        return symbols;
    }
};

TEST_F(Strips, ReelsWalkDownTheirStripAndGoRound) {
    strips.setThemeReels(json::parse(R"({"main_reel": [[10, 11, 12, 13], [20]], "free_reel": [[30, 31]]})"));
    // Place 3 is the last of four, so the walk goes 13 and then round to 10. The strip of one
    // symbol repeats it, and the slot's own symbols begin at the first, whatever the start.
    theme.begin = 3;
    strips.use(Kind::Main);
    EXPECT_EQ(next(1, 3), (Symbols{13, 10, 11}));
    EXPECT_EQ(next(2, 2), (Symbols{20, 20}));
    EXPECT_EQ(next(3, 3), (Symbols{301, 302, 301})) << "a reel without a strip takes the slot's own symbols";
    // A target beyond the strip goes round in both directions: of four places, 7 is place 3, 4 is
    // place 0, and -5 is place 3 again.
    for (const auto& [target, following] : {std::pair{0, 10}, {7, 13}, {4, 10}, {-5, 13}}) {
        strips.setCurrentReelIndex(1, target);
        EXPECT_EQ(strips.getNextSprite(1), following) << target;
    }

    // 9 on a strip of two is place 1, so 31 comes first.
    theme.begin = 9;  // of a longer strip
    strips.use(Kind::Free);
    EXPECT_EQ(next(1, 2), (Symbols{31, 30}));
    theme.freeReel = {{40, 41, 42}};
    strips.use(Kind::Free);
    EXPECT_EQ(strips.getCurrentReel(1), (Symbols{40, 41, 42})) << "the slot's own strips come first";
    strips.use(Kind::Bonus);
    EXPECT_EQ(next(1, 2), (Symbols{101, 102})) << "there are none";
    strips.setThemeReels(Value::map());
    strips.use(Kind::Free);
    EXPECT_EQ(strips.getCurrentReel(1), (Symbols{40, 41, 42})) << "all are the slot's own";
}

TEST_F(Strips, ResultRunsOutFromBelowTheWindowToAboveIt) {
    const Value result = json::parse(R"({"item_list": [[1, 2, 3], [4, 5, 6]], "item_list_up": [[7], [8]],
                                         "item_list_down": [[11, 12, 13], [14, 15, 16]]})");
    strips.setResult(result, false);
    // From the bottom up: the list below the window is 13, 12, 11, then the window 3, 2, 1, then 7
    // above it.
    EXPECT_EQ(runOut(1), (Symbols{13, 12, 11, 3, 2, 1, 7}));
    strips.setResult(Value::map({{"total_win", 0}}), false);
    EXPECT_EQ(runOut(2), (Symbols{16, 15, 14, 6, 5, 4, 8})) << "a reply without a board leaves the one before";
    // In turbo only 11, the symbol next to the window, is left of the three below.
    strips.setResult(result, true);
    EXPECT_EQ(runOut(1), (Symbols{11, 3, 2, 1, 7})) << "turbo";

    strips.setResult(json::parse(R"({"item_list": [[2], [2], [2], [2], [2], [2]]})"), false);
    // This board has nothing above or below its window, so symbol 1 fills in: nine times below the
    // 2 and once above. Reels beyond the board, and reel 0, are empty.
    EXPECT_EQ(runOut(6), (Symbols{1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 1})) << "as many reels as the board has";
    EXPECT_EQ(runOut(7), Symbols{});
    EXPECT_EQ(runOut(0), Symbols{});
}

TEST_F(Strips, ResultWithoutEndIsCutShort) {
    Value result = json::parse(R"({"item_list": [[1]], "item_list_down": [[2]]})");
    // Both lists grow by 10,000 symbols, so neither the window nor what lies below it may set the
    // length.
    for (const char* list : {"item_list", "item_list_down"})
        for (int i = 0; i < 10'000; ++i) result.edit(list).edit(0).push(3);
    strips.setResult(result, false);
    EXPECT_LT(runOut(1).size(), 50u);
}

TEST_F(Strips, EntryBoardShowsOnce) {
    strips.setEnterBoard({{5, 6}, {7, 8}});
    // Reel 2 gives its 7 for place 1 a single time; asked again, it goes on with the slot's own
    // 201.
    EXPECT_EQ(strips.getNextSprite(2, 1), 7);
    EXPECT_EQ(strips.getNextSprite(2, 1), 201);
    EXPECT_EQ(strips.getNextSprite(1), 101) << "not for a cell without a place";
    // Reel 1 has not shown its 5 yet. After this the entry board is forgotten, and the same
    // question brings 101.
    strips.cleanTheReelKeyCache();
    EXPECT_EQ(strips.getNextSprite(1, 1), 101);
}

}
}
