/*
 * Drives the sidebar of a running slot the way a player does, and checks where its ball comes to
 * rest, which entries receive taps, and how bubbles, strips and the tournament display react to
 * events. A fixture logs in, enters a theme and waits for the spin button; scripted steps, raw
 * touches and pushed events then change the sidebar, and played time lets movements finish before
 * the result is read. Icons made by the fixture write their id into one shared log when tapped,
 * and callbacks add their answers to it, so one comparison checks both what happened and in which
 * order. Several checks come before any time is played, because they test what has to be done, or
 * still undone, at that very moment.
 */
#include "engine/base/SharedCallback.h"
#include "src/Absent/MansionQuestController.h"
#include "src/Absent/WTShortGameController.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_C_Move_Node.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Systems/ActivityB/BallFaces.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/LiveGame.h"

#include <random>

namespace ravo {

namespace {

namespace theme_events = EVENTNAMES::ACTIVITY_THEME;
using TapLog = std::vector<std::string>;

struct SidebarInSlot : LiveGame {
    explicit SidebarInSlot(int themeId) {
        logIn({"level 20"});
        ThemeScene::enter(themeId);
        step("wait node btn_spin");
        play(3);
    }
    // The tap handler keeps its own copy of the id but only a pointer to the fixture, so the
    // fixture has to outlive the icon.
    Own<Node> icon(const std::string& id) {
        return std::make_unique<PlainSidebarIcon>(
            PlainIconSettings{.id = id, .onTap = [this, id] { log.push_back(id); }});
    }
    // Runs one frame after handing the icon over. The handle tests false when the sidebar takes no
    // entry, as while its package is gone, and also once the node is destroyed, which is how tests
    // see that an entry has really left.
    NodeHandle add(const std::string& id) {
        const NodeHandle added = sidebar().addToBList(id, icon(id));
        app().frame();
        return added;
    }
    // The enable callback reads disabled at the moment it is asked, so a test takes an icon out by
    // setting disabled to its name and then pushing C_SIDE_UPDATE.
    void addSideIcon(const std::string& name, bool keep_side) {
        ActivityThemeConfig::getInstance().addSideIcon({.name = name,
                                                        .enable = [this, name] { return name != disabled; },
                                                        .iconClass = [this, name] { return icon(name); },
                                                        .keep_side = keep_side});
    }
    // Handlers run before this returns. Checks that directly follow ALL_HIDE_ACTION, with no time
    // played, rely on that.
    void push(std::string_view event, Value data = {}) { EventCenter::getInstance().pushEvent(event, data); }
    // Plays on after the step so that the movement it starts can end. Use step alone where the
    // state in between matters.
    void act(const std::string& line) {
        step(line);
        play(1);
    }
    // Empties the log as it returns it, so each comparison covers only what was added since the
    // one before.
    TapLog taken() { return std::exchange(log, {}); }

    TapLog log;
    std::string disabled;
};

struct SidebarPortraitTest : SidebarInSlot {
    SidebarPortraitTest() : SidebarInSlot(103) {}
    void addRows(int count) {
        for (int row = 1; row <= count; ++row) add("row" + std::to_string(row));
    }
    // Dereferences the position without a check, so the sidebar must have its ball node; see the
    // hasBNode assertion in the late package test.
    Vec2 where() { return *sidebar().getBIconPos(); }
    // The resting places are x = 67 and x = 653, which puts the halfway line at 360. A ball let go
    // in between fails both this and atRight.
    bool atLeft() { return std::abs(where().x - 67) < 7; }
    bool atRight() { return std::abs(where().x - 653) < 7; }
    // Far beyond either edge, so a ball that is merely resting or being dragged never counts as
    // parked.
    bool parked() { return where().x < -500 || where().x > 1200; }
    SidebarBall& ball() { return *sidebar().footer()->item<SidebarBall>("activity_b_move.ball"); }
    // Logs every answer it gets, so a callback that fires twice shows up as an extra entry.
    EntryShown answer() {
        return [this](bool shows) { log.push_back(shows ? "shows" : "hidden"); };
    }
};

// Has no login of its own, since its test needs other account conditions than the level 20 of
// SidebarInSlot.
struct UprightSlotTest : LiveGame {};

struct SidebarStripsTest : SidebarInSlot {
    SidebarStripsTest() : SidebarInSlot(102) {}
};

}

TEST_F(SidebarPortraitTest, SnapsToTheNearerEdgeAndReturnsThereFromTheList) {
    addRows(5);
    // From 653 a move of -200 gives 453, which is 200 from the right edge and 386 from the left,
    // so the ball goes back. The next swipe gives 153, only 86 from the left edge, so it changes
    // sides.
    act("swipe ball -200 0");
    EXPECT_TRUE(atRight());
    act("swipe ball -500 900");
    EXPECT_TRUE(atLeft());
    const Vec2 place = where();
    act("tap ball");
    EXPECT_LT(where().y, place.y - 300);  // room for the panel
    act("tap hide_sp_normal");
    EXPECT_EQ(where(), place);

    // The resting place has to survive leaving the theme, not just closing the list.
    ThemeScene::leave();
    step("wait scene LobbyScene");
    ThemeScene::enter(103);
    act("wait node btn_spin");
    play(3);
    EXPECT_NEAR((where() - place).length(), 0, 0.1);
}

TEST_F(SidebarPortraitTest, CatchesUpWhenItsPackageComesAfterTheSlotHasOpened) {
    add("row1");
    act("swipe ball -500 0");
    const Vec2 place = where();
    step("sidebar uninstall");
    logIn({"packages gone"});
    ThemeScene::enter(103);
    step("wait node btn_spin");
    play(3);
    // Without the package the sidebar has nowhere to put an entry, and the call must fail quietly
    // with an empty handle.
    EXPECT_FALSE(add("row1"));

    const auto entered = [this] { log.push_back("entered"); };
    EventCenter::getInstance().registerEvent(theme_events::B_MOVE_ON_ENTER_THEME, "test", entered);
    order("packages well");
    sidebar().configFooterNode(*sidebar().footer());
    // The node may not be there straight after the footer is configured. It comes while time is
    // played, and must then take up the place remembered from before the login.
    ASSERT_FALSE(sidebar().hasBNode());
    play(2);
    ASSERT_TRUE(sidebar().hasBNode());
    EXPECT_NEAR((where() - place).length(), 0, 0.1);
    // Exactly one entry: a late arrival may announce itself only once.
    EXPECT_EQ(taken(), TapLog{"entered"});
}

TEST_F(SidebarPortraitTest, TellsClicksFromScrollsAndDrags) {
    addRows(5);
    act("tap ball");
    const Vec2 place = where();
    // 19 along each axis still counts as a tap, so row1 appears in the log. The 250 upwards on
    // row3 is a scroll, which neither taps the row nor moves the ball.
    act("swipe row1 19 -19");
    act("swipe row3 0 250");
    EXPECT_EQ(where(), place);
    act("tap row5");
    // A sideways swipe that starts on a row drags the whole sidebar and must not tap that row.
    act("swipe row4 -500 0");
    EXPECT_TRUE(atLeft());
    EXPECT_EQ(taken(), (TapLog{"row1", "row5"}));
}

TEST_F(SidebarPortraitTest, TheBallShowsWhileItHasAnEntryAndASingleOneCanBeReached) {
    EXPECT_FALSE(shown("ball"));
    add("bingo");
    act("tap ball");
    act("tap bingo");
    act("tap hide_sp_normal");
    // With its only entry also as its face, the ball passes the tap straight to that entry. The
    // show type therefore stays icon and no list opens, yet bingo is logged a second time.
    sidebar().addToBIcon("bingo");
    act("tap ball");
    EXPECT_EQ(sidebar().getBShowType(), BShowType::icon);
    EXPECT_EQ(taken(), (TapLog{"bingo", "bingo"}));
    // The entry is held in two places, as face and as row, and the ball goes only after both are
    // removed.
    sidebar().removeFromBIcon("bingo");
    sidebar().removeFromBList("bingo");
    play(1);
    EXPECT_FALSE(shown("ball"));
}

TEST_F(SidebarPortraitTest, IsLockedWhileTheReelsSpin) {
    addRows(2);
    push(EVENTNAMES::THEME::SPIN_OR_FEATURE, Value::map({{"spin_or_feature", true}}));
    play(1);
    // The values are the tip's expected scale after each attempt: the first blocked drag leaves it
    // at 0, the second brings it to 1.
    for (const float tipScale : {0.0f, 1.0f}) {
        act("swipe ball -500 0");
        EXPECT_TRUE(atRight());
        EXPECT_FLOAT_EQ(ball().item("lock_tip_node")->scale().x, tipScale);
    }
    // The lock covers dragging only; the list can still be opened during a spin.
    act("tap ball");
    EXPECT_EQ(sidebar().getBShowType(), BShowType::list);
}

TEST_F(SidebarPortraitTest, TakesTapsAndScrollsWhileAutomaticSpinsBeginAndEnd) {
    addRows(6);
    act("tap ball");
    const auto spin = [this](bool spins) {
        push(EVENTNAMES::THEME::SPIN_OR_FEATURE, Value::map({{"spin_or_feature", spins}}));
    };
    const Node& row = *sidebar().getThemeBNodeByName("row2");
    // The spin state flips between finger down and finger up. With true a spin ends during the
    // tap, with false one begins, and the tap has to count either way.
    for (const bool spins : {true, false, true}) {
        spin(spins);
        play(0.1);
        app().input().touchBegan(row.worldPoint());
        spin(!spins);
        app().input().touchEnded(row.worldPoint());
        EXPECT_EQ(taken(), TapLog{"row2"}) << spins;
    }
    app().input().touchBegan(row.worldPoint());
    // Unlike a change of spin, switching touches off in the middle of a tap does cancel it.
    push(theme_events::TOUCH_ENABLE, false);
    app().input().touchEnded(row.worldPoint());
    EXPECT_EQ(taken(), TapLog{}) << "it takes no touches";
    push(theme_events::TOUCH_ENABLE, true);
    // Copied before the scroll, because row is a live node whose point moves with the list.
    const Vec2 start = row.worldPoint();
    app().input().touchBegan(start);
    for (const float way : {30.0f, 60.0f, 90.0f}) {
        app().input().touchMoved(start + Vec2{0, way});
        // A spin begins after the first step and ends after the second, so the scroll has to live
        // through both changes.
        spin(way < 60);
    }
    app().input().touchEnded(start + Vec2{0, 90});
    // The finger travels 90 and the row 60, one step of 30 less.
    EXPECT_NEAR(row.worldPoint().y, start.y + 60, 1);
}

TEST_F(SidebarPortraitTest, IsAsItWasAfterALandscapePage) {
    addRows(2);
    const Vec2 place = where();
    auto& slot = dynamic_cast<ThemeControl&>(*sidebar().getThemeController());
    // The second pass leaves the spin state on, which the swipe after the loop depends on to find
    // the ball locked.
    for (const bool spins : {false, true}) {
        slot.round().changeSpinOrFeatureState(spins);
        ScreenControl::getInstance().setScreenOrientation(false);
        play(1);
        ScreenControl::getInstance().resumeScreenOrientation();
        play(1);
        EXPECT_EQ(where(), place);
        addRows(2);  // the sidebar is another one
    }
    act("swipe ball -500 0");
    EXPECT_EQ(where(), place) << "the reels spin";
}

TEST_F(SidebarPortraitTest, KeepsOutOfTheTournamentsColumn) {
    add("row1");
    act("swipe ball 0 900");
    // Takes the right side for the tournament: the ball is sent left, and a swipe of 700 to the
    // right cannot bring it back until WT_SIDE_HIDE.
    push(theme_events::WT_SIDE_SHOW);
    play(1);
    EXPECT_TRUE(atLeft());
    act("swipe ball 700 0");
    EXPECT_TRUE(atLeft());
    push(theme_events::WT_SIDE_HIDE);
    act("swipe ball 700 0");
    EXPECT_TRUE(atRight());
}

TEST_F(SidebarPortraitTest, AScrollAlwaysAnswersOnce) {
    addRows(6);
    sidebar().scrollBNodeByName("row6", answer());
    // The list has yet to open and scroll, so no answer may come within the call itself.
    EXPECT_EQ(taken(), TapLog{});
    play(1);
    EXPECT_NEAR(shown("row6")->worldPoint().y - where().y, 57.5, 0.1);
    sidebar().showBPosByID("row1", answer());
    play(1);
    act("tap row1");
    EXPECT_EQ(taken(), (TapLog{"shows", "shows", "row1"}));

    act("tap hide_sp_normal");
    sidebar().scrollBNodeByName("row2", answer());
    // Cuts off the scroll just requested, which must answer "hidden" rather than stay silent. The
    // request made after it finds the sidebar hidden and answers at once; no time is played for
    // either.
    push(theme_events::ALL_HIDE_ACTION);
    sidebar().scrollBNodeByNameWithCB("row2", answer());
    EXPECT_EQ(taken(), (TapLog{"hidden", "hidden"}));
}

TEST_F(SidebarPortraitTest, ParksOnlyWhenNoEntryIsLeft) {
    add("first");
    const NodeHandle second = add("second");
    act("tap ball");
    sidebar().removeFromBList("second");
    // A removed entry stays alive while it leaves, so the handle is still valid here and empty
    // only after time has been played.
    EXPECT_TRUE(second);
    play(1);
    EXPECT_FALSE(second);
    act("tap ball");
    act("tap first");
    EXPECT_EQ(taken(), TapLog{"first"});
    sidebar().removeFromBList("first");
    // Neither event may bring back a ball that has no entries; only adding one does.
    push(theme_events::ALL_SHOW_ACTION);
    push(theme_events::UPDATE_MOVE_BORDER);
    play(1);
    EXPECT_TRUE(parked());
    add("third");
    play(1);
    EXPECT_TRUE(atRight());
    act("tap third");
    EXPECT_EQ(taken(), TapLog{"third"});
}

/// For a bubble, whose entry may go first, or because the ball has lost its face.
TEST_F(SidebarPortraitTest, AListThatOpensByItselfClosesUnlessThePlayerUsesIt) {
    addRows(3);
    const auto forABubble = [this] { sidebar().scrollBNodeByName("row1", answer()); };
    const auto withoutAFace = [] {
        sidebar().addToBIcon("row1");
        sidebar().removeFromBIcon("row1");
    };
    // The two lambdas have different types, so both are wrapped in std::function to share one
    // list.
    for (const std::function<void()>& open : {std::function<void()>(forABubble), std::function<void()>(withoutAFace)}) {
        for (const bool isUsed : {false, true}) {
            open();
            play(1);
            EXPECT_EQ(sidebar().getBShowType(), BShowType::list);
            if (isUsed) act("tap row2");
            play(10);
            EXPECT_EQ(sidebar().getBShowType(), isUsed ? BShowType::list : BShowType::icon);
            // A used list stays open, so it is closed by hand to let the next pass start from the
            // ball.
            if (isUsed) act("tap hide_sp_normal");
        }
    }
    forABubble();
    sidebar().tips().takeTurn("mission", *scene());  // a bubble elsewhere doesn't keep it open
    play(10);
    EXPECT_EQ(sidebar().getBShowType(), BShowType::icon);
}

/// The challenge's stands at the ball, the mission's at the dashboard's button.
TEST_F(UprightSlotTest, ShowsOneBubbleAtATime) {
    logIn({"on challenge razodod", "challenge game bingo", "level 30"});
    ThemeScene::enter(103);
    step("wait text \"earn tokens\"");
    const auto* bubble = dynamic_cast<ActivityThemeBaseListTip*>(shown("icon_node.bubble"));
    ASSERT_TRUE(bubble);
    step("wait node bc_tip_mission");
    EXPECT_FALSE(bubble->isShowing());
    // Being pushed aside by the mission's bubble must not make this one ask for another turn.
    EXPECT_FALSE(bubble->isNeedCheckTip()) << "it has shown before";
}

TEST_F(SidebarPortraitTest, ABubbleOfTheListWaitsForTheOneOnShow) {
    const auto bubbleScale = [this] {
        const Node* bubble = shown("left_tip");
        return (bubble ? bubble : shown("right_tip"))->scale().x;
    };
    // Keeps the other bubble's done callback, and with it the turn, until endTurn is called below.
    SharedCallback endTurn;
    const auto other = [&](Once<> done) { endTurn = SharedCallback(std::move(done)); };
    sidebar().showThemeTipList({.key = "other", .pop_func = other, .node = scene(), .scrolls = false});
    act("sidebar bubble");
    act("sidebar add rub_the_new_lamp star {}");
    act("tap ball");
    // The bubble's node already exists while it waits; only its scale of 0 keeps it out of sight.
    EXPECT_EQ(bubbleScale(), 0);
    endTurn();
    play(1);
    EXPECT_EQ(bubbleScale(), 1);
    // The turn lasts as long as the bubble is on show, so the queue is idle only after the further
    // 8 have been played.
    EXPECT_FALSE(sidebar().tips().isIdle());
    play(8);
    EXPECT_TRUE(sidebar().tips().isIdle());
}

TEST_F(SidebarPortraitTest, AnItemLeavesAlsoWhenItsChangeIsCutShort) {
    addRows(2);
    const NodeHandle item = sidebar().addToBItem("userguide", icon("userguide"), {});
    sidebar().changeBShowType(BShowType::item, "userguide");
    play(1);
    EXPECT_TRUE(item->shown());
    sidebar().removeFromBItem("userguide");
    // Stops part of the way through the change back from the item, so that hiding interrupts it.
    // The item has to be gone right after that event, without waiting for an animation.
    play(0.1);
    push(theme_events::ALL_HIDE_ACTION);
    EXPECT_FALSE(item);
    push(theme_events::ALL_SHOW_ACTION);
    play(1);
    // A drag that works again shows that the interrupted change left nothing locked.
    act("swipe row1 -500 0");
    EXPECT_TRUE(atLeft());
}

TEST_F(SidebarPortraitTest, TheRingFillsOnceForEachStepOfTheCount) {
    ball().updateIconProgress({.count = 2});
    ball().updateIconProgress({.count = 5, .progress = 0.4, .endFunc = [this] { log.push_back("end"); }});
    // From 2 to 5 the ring fills three times, and the count goes up by one with each: 3 after
    // 0.35, 4 after 0.7 and 5 after 1.05. The time played after the loop is for the last, partial
    // fill to 0.4.
    for (const int count : {3, 4, 5}) {
        play(0.35);
        EXPECT_EQ(ball().count(), count);
    }
    play(1);
    EXPECT_DOUBLE_EQ(ball().progress(), 0.4);
    EXPECT_EQ(taken(), TapLog{"end"});
}

TEST_F(SidebarPortraitTest, TheBallFollowsOnlyTheFaceThatItShows) {
    struct Quest : MansionQuestController {
        bool canPlay() const override { return true; }
        double getThemeMissionTotalProgress() const override { return 0.5; }
    };
    app().replace<Quest>();
    sidebar().addToBIcon("mansion_quest");
    EXPECT_DOUBLE_EQ(ball().progress(), 0.5);
    sidebar().addToBIcon("sailer_dream");
    // An update for mansion_quest arrives while another face is on show; applying it would put 0.5
    // on the wrong ball.
    push(EVENTNAMES::MANSION_QUEST::UPDATE_THEME_MISSION);
    play(1);
    EXPECT_EQ(ball().iconId(), "sailer_dream");
    EXPECT_DOUBLE_EQ(ball().progress(), 0);

    // Between 238 and 239 the source of the art changes. The first takes its folder from the last
    // argument, the second joins the name and the suffix into "blast_s239".
    EXPECT_EQ(ballFaceArt("blast", 238, "_s238", "copy").front().sheet, "copy/packs/theme_small_tip.plist");
    EXPECT_EQ(ballFaceArt("blast", 239, "_s239", "copy").front().sheet, "blast_s239/plist/theme_small_tip.plist");
}

TEST_F(SidebarPortraitTest, ComesToRestAtAnEdgeWhateverHappens) {
    // The fixed seed gives the same numbers on every run, so a round reported by a failing
    // assertion can be played again.
    std::mt19937 random(7);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    int asked = 0, answered = 0;
    for (int round = 0; round < 40; ++round) {
        for (int move = 0; move < 12; ++move) {
            const std::string id = "row" + std::to_string(below(5));
            switch (below(10)) {
                case 0:
                case 1:
                    add(id);
                    break;
                case 2:
                    sidebar().removeFromB(id);
                    break;
                case 3:
                    sidebar().addToBIcon(id);
                    break;
                case 4:
                    // Showing is drawn about twice as often as hiding, since only 0 out of 0, 1
                    // and 2 hides.
                    push(below(3) ? theme_events::ALL_SHOW_ACTION : theme_events::ALL_HIDE_ACTION);
                    break;
                case 5:
                    push(theme_events::MOVE_ENABLE, below(2) == 0);
                    break;
                case 6:
                    ++asked;
                    // Counts by reference, so both counters have to outlive the pending scrolls.
                    // Comparing them every round finds a lost answer as well as a doubled one.
                    sidebar().scrollBNodeByName(id, [&answered](bool) { ++answered; });
                    sidebar().showThemeTipList({.key = id, .pop_func = [](Once<> done) { done(); }});
                    break;
                case 7:
                    sidebar().changeBShowType(static_cast<BShowType>(below(3)), "userguide", below(2));
                    break;
                default: {
                    // The braces make the two draws happen from left to right, which keeps x and y
                    // in a fixed order. The target lies up to 450 sideways and 200 up or down from
                    // the ball.
                    const Vec2 from = where(), to = from + Vec2{below(900) - 450.0f, below(400) - 200.0f};
                    app().input().touchBegan(from);
                    app().input().touchMoved((from + to) * 0.5f);
                    app().input().touchMoved(to);
                    // In about one drag out of four, moving is enabled while the finger is still
                    // down.
                    if (below(4) == 0) push(theme_events::MOVE_ENABLE, true);
                    app().input().touchEnded(to);
                }
            }
            // Plays from 0 to 0.42, often too short for a movement to end, so the next move meets
            // a half-finished one.
            play(below(8) * 0.06);
        }
        // True for rounds 7, 15, 23, 31 and 39.
        if (round % 8 == 7) {
            ThemeScene::leave();
            step("wait scene LobbyScene");
            ThemeScene::enter(103);
            step("wait node btn_spin");
            play(3);
        }
        play(1);
        // The round may have ended hidden. If entries are left, showing brings the ball back; if
        // not, it stays parked, and the check below allows for both.
        if (parked()) push(theme_events::ALL_SHOW_ACTION);
        play(1);
        ASSERT_EQ(answered, asked) << round;
        ASSERT_TRUE(sidebar().tips().isIdle()) << round;
        ASSERT_TRUE(sidebar().getBShowType() ? atLeft() || atRight() : parked()) << round;
        // Only an open list has the button tapped next.
        if (sidebar().getBShowType() != BShowType::list) continue;
        act("tap hide_sp_normal");
        ASSERT_EQ(sidebar().getBShowType(), BShowType::icon) << round;
    }
}

TEST_F(SidebarPortraitTest, TheTopBarScrollsCollapsesAndTaps) {
    for (const char* name : {"a", "b", "c", "d", "raffle_winner_new"}) addSideIcon(name, false);
    // The header owns the bar, and the raw pointer is good only while the header keeps it. The
    // icons are registered first so that show finds them.
    auto* bar = sidebar().header()->addChild(std::make_unique<ActivityTheme_C_Move_Node>(true));
    bar->show();
    EXPECT_FLOAT_EQ(bar->getCNodeByName("raffle_winner_new")->position().x, 165);
    EXPECT_FALSE(shown("left_sp"));
    act("tap right_sp");
    // One tap reaches the far end, where the arrow that leads further has to go.
    EXPECT_FALSE(shown("right_sp"));
    act("tap activity_c_move.item_node.item_view");  // between two icons
    app().input().touchBegan(bar->getCNodeByName("d")->worldPoint());
    app().input().touchEnded(bar->getCNodeByName("d")->worldPoint());
    EXPECT_EQ(taken(), TapLog{"d"});

    act("tap hide_sp");
    // Hiding and showing the sidebar must not unfold a collapsed bar: show_sp has to be there for
    // the next tap.
    push(theme_events::ALL_HIDE_ACTION);
    push(theme_events::ALL_SHOW_ACTION);
    act("tap show_sp");
    EXPECT_TRUE(shown("hide_sp"));
}

TEST_F(SidebarStripsTest, TheStripTakesASecondColumnAndKeepsItsIcons) {
    for (const char* name : {"a", "b", "c", "d"}) addSideIcon(name, true);
    push(theme_events::C_SIDE_UPDATE);
    const NodeHandle last = sidebar().getThemeCNodeByName("d");
    EXPECT_NEAR((last->position() - Vec2{-125, 214}).length(), 0, 0.01);
    // With four icons the last one stands in a second column at x = -125. Without b three are
    // left, and it moves to x = -63.
    disabled = "b";
    push(theme_events::C_SIDE_UPDATE);
    // The handle was taken before the refresh and still works, so the icon was moved and not built
    // anew.
    EXPECT_NEAR((last->position() - Vec2{-63, 342}).length(), 0, 0.01);
    EXPECT_FALSE(shown("activity_c_side.b"));
    step("tap activity_c_side.a");
    step("swipe activity_c_side.c 0 99");
    EXPECT_EQ(taken(), TapLog{"a"});

    const float x = last->worldPoint().x;
    push(theme_events::WT_SIDE_EXPAND_QUIET);
    // Expanding twice shifts the strip by 120 once, not by 240.
    push(theme_events::WT_SIDE_EXPAND_QUIET);
    EXPECT_FLOAT_EQ(last->worldPoint().x, x - 120);
}

TEST_F(SidebarStripsTest, AListEntrysTimerRefreshesTheStripAndEndsCashBack) {
    ActivityThemeConfig::getInstance().addSideIcon({.name = "timed",
                                                    .enable = [] { return true; },
                                                    .iconClass = [this] { return icon("timed"); },
                                                    .updateTime = [](bool) { return 5.0; }});
    sidebar().updateActivityB();
    const NodeHandle ended = add("cash_back");
    push(theme_events::C_SIDE_UPDATE);
    // The time given is 5, but cash_back is still there after 5.9 and gone by 6.2. The timed entry
    // itself stays, as its enable still returns true.
    play(5.9);
    EXPECT_TRUE(ended);
    play(0.3);
    EXPECT_FALSE(ended);
    EXPECT_TRUE(sidebar().getThemeBNodeByName("timed"));
}

TEST_F(SidebarStripsTest, TheTournamentsDisplayComesWithItsPackage) {
    struct Display : ShortGameThemeNode {
        // Records the argument in the node's name, so the test can look up how show was called.
        void show(bool sidebarIsHidden) override { setName(sidebarIsHidden ? "shown_hidden" : "shown"); }
        void hide() override {}
    };
    struct Game : WTShortGameController {
        bool canShowInTheme() const override { return true; }
        bool hasDownloaded() const override { return installed; }
        // Keeps the callback instead of downloading, which lets the test choose when the package
        // arrives. It is set only once GAME_ACTIVATE has asked for the download.
        void downloadResource(Once<bool> done) override { download = std::move(done); }
        Own<ShortGameThemeNode> createThemeNode(bool) override { return std::make_unique<Display>(); }
        bool installed = false;
        Once<bool> download;
    };
    Game& game = app().replace<Game>();
    push(EVENTNAMES::WT_SHORT_GAME::GAME_ACTIVATE);
    push(theme_events::ALL_HIDE_QUIET);
    // Set before the callback runs, so that whoever asks hasDownloaded from within it gets true.
    game.installed = true;
    game.download(true);
    EXPECT_FALSE(shown("shown_hidden"));
    push(theme_events::ALL_SHOW_ACTION);
    play(1);
    // The name proves that the display was told of a hidden sidebar, though it comes into view
    // only when the sidebar does.
    ASSERT_TRUE(shown("shown_hidden"));
    EXPECT_EQ(shown("ranking")->position(), (Vec2{640, 380}));
}

}
