/*
 * Checks what the length and timing of presses on the spin button do, how a series of automatic
 * spins ends, and how an upright board is fitted. The tests call the touch methods of the button
 * directly and let time pass in between; the notes of SlotRig then tell whether a spin, a fast
 * stop or the chooser came of it. A started spin stays open until replySpin() answers it.
 */
#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "src/Model/Themes.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {

namespace {

using testing::Contains;
using testing::Not;

struct SpinButtonTest : SlotRig {
    SpinButtonTest() {
        theme->spinLayer = theme->addChild(std::make_unique<NoReels>());
        open();
    }
    void press(double seconds) {
        // The order of a real touch: first the check whether it ends a series, then the press
        // itself.
        ctl->spinButton().touchSpinCheckDealAutoSpin();
        ctl->spinButton().touchSpinBtnBegan();
        play(seconds);
        ctl->spinButton().touchSpinBtnEnded();
        frames();
    }
};

}

TEST_F(SpinButtonTest, ATapSpinsAndALongPressChooses) {
    press(0.1);
    EXPECT_THAT(said, Contains("spinBoard"));
    replySpin(R"({"total_win": 0})");
    play(3);

    said.clear();
    // Half a second is enough for the charge to show but not for the chooser, so letting go still
    // spins.
    press(0.5);
    EXPECT_THAT(said, Contains("charge"));
    EXPECT_THAT(said, Not(Contains("chooser")));
    EXPECT_THAT(said, Contains("spinBoard"));
    replySpin(R"({"total_win": 0})");
    play(3);

    said.clear();
    ctl->spinButton().touchSpinBtnBegan();
    play(1.1);
    EXPECT_THAT(said, Contains("chooser"));
    ctl->spinButton().touchSpinBtnCanceled();  // the chooser has taken the press
    ctl->spinButton().touchSpinBtnEnded();
    play(1);
    EXPECT_THAT(said, Not(Contains("spinBoard")));
}

TEST_F(SpinButtonTest, ATapStopsTheReelsButNotTheSecondHalfOfADoubleTap) {
    theme->spinTimeConfig.spinMinCD = 1;
    // Keeps the reels turning, so there is something left to stop.
    theme->holds = {"stopBoard"};
    press(0.1);
    replySpin(R"({"total_win": 0})");
    // Begins 0.1 seconds into the spin, within the spinMinCD of 1, and so stops nothing. The press
    // after play(1) is past it.
    press(0.1);
    EXPECT_THAT(said, Not(Contains("fastStopBoard")));
    play(1);
    press(0.1);
    EXPECT_THAT(said, Contains("fastStopBoard"));
    theme->kept["stopBoard"]();
}

TEST_F(SpinButtonTest, ASeriesEndsWithItsLastSpinOrATouch) {
    ctl->spinButton().setAutoSpinCount(3);
    ctl->spinButton().enableAuto(true);
    for (int spins = 0; spins < 3; ++spins) {
        frames();
        // The series counts as over once its last spin has begun: true, true, false.
        EXPECT_EQ(ctl->spinButton().isAutoSpin(), spins < 2);
        replySpin(R"({"total_win": 0})");
        play(2);
    }
    EXPECT_EQ(ctl->spin().spinCounter(), 3);

    ctl->spinButton().setAutoSpinEndless();
    ctl->spinButton().enableAuto(true);
    frames();
    EXPECT_TRUE(ctl->spinButton().touchSpinCheckDealAutoSpin()) << "the touch is used up";
    ctl->spinButton().touchSpinBtnEnded();
    replySpin(R"({"total_win": 0})");
    play(3);
    // One more than the 3 before: the spin already under way ends, and no other follows.
    EXPECT_EQ(ctl->spin().spinCounter(), 4);
    EXPECT_FALSE(ctl->spinButton().isAutoSpinFast());
}

TEST_F(SpinButtonTest, APressThatIsTakenBackLeavesNothingBehind) {
    ctl->spinButton().touchSpinBtnBegan();
    play(0.1);
    ctl->spinButton().touchSpinBtnCanceled();
    // Longer than the 1.1 seconds in which a held press brings the chooser, so a timer left
    // running would be noted.
    play(2);
    EXPECT_THAT(said, testing::IsEmpty());
}

TEST_F(SpinButtonTest, AnUprightBoardShrinksToFitBetweenTheBars) {
    Themes::getInstance().THEME_LIST[102].questScale = 0.9f;
    theme->isPortrait = true;
    struct {
        Platform device;
        int length;
        float scale, y;
    } const cases[] = {{Platform::Android, 1280, 0.9f, -46.5f},  // towards the footer
                       {Platform::Android, 1600, 1, 0},
                       {Platform::Web, 1600, 0.9f, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.length);
        app.device().setPlatform(each.device);
        app.view().setPixels(each.length, 720);
        // A new board and a new controller for each case, so no scale is carried over from the one
        // before.
        Node* board = theme->addChild(Node::create());
        theme->down_node = board;
        ctl = std::make_unique<ThemeControl>(*theme, *scene());
        ctl->board().adjustHeaderV2();
        // Shrinking twice would give 0.9 * 0.9 = 0.81.
        ctl->board().adjustActivity();  // again: it stays
        EXPECT_NEAR(board->scale().x, each.scale, 0.001);
        EXPECT_NEAR(board->position().y, each.y, 0.1);
    }
}

}
