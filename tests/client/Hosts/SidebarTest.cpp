/*
 * Plays the sidebar of a running slot through a real client session and checks its entries,
 * bubbles, notices and the place it takes on screen. The fixture logs in and enters a slot, so
 * each test starts with a live sidebar. The callbacks it hands to the sidebar write a key into one
 * shared log; a test acts, calls happened() to let time pass and take that log, and compares it.
 * Since happened() empties the log, each expectation covers just what came after the one before.
 * Bubbles do not end by themselves: their finishing callbacks are kept in turns, and the test
 * decides when to call them.
 */
#include "engine/base/SharedCallback.h"
#include "engine/render/View.h"
#include "engine/storage/Settings.h"
#include "src/Absent/TournCashController.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/SidebarGeometry.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Hosts/Theme/ReelBoard.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

namespace sidebar_events = EVENTNAMES::ACTIVITY_THEME;
using SidebarLog = std::vector<std::string>;

// Searches depth first, the node itself before its children, and gives the first board it meets or
// null if the tree has none.
const ReelBoard* findReels(const Node& node) {
    if (const auto* reels = dynamic_cast<const ReelBoard*>(&node)) return reels;
    for (const auto& child : node.children())
        if (const ReelBoard* reels = findReels(*child)) return reels;
    return nullptr;
}

struct SidebarTest : LiveGame {
    SidebarTest() {
        logIn({"level 20"});
        enter();
    }
    // The button shows that the slot is up; the three seconds after it let what follows the
    // entrance run before a test looks.
    void enter(int themeId = 102) {
        ThemeScene::enter(themeId);
        step("wait node btn_spin");
        play(3);
    }
    void leave() {
        ThemeScene::leave();
        step("wait scene LobbyScene");
    }
    // The id is captured by value because the tap comes long after this call. The handle is empty
    // when the sidebar refuses the entry, as it does for an id that is already listed.
    NodeHandle add(const std::string& id) {
        const PlainIconSettings settings{.id = id, .onTap = [this, id] { log.push_back("tap " + id); }};
        return sidebar().addToBList(id, std::make_unique<PlainSidebarIcon>(settings));
    }
    void addRows(int count) {
        for (int row = 1; row <= count; ++row) add("row" + std::to_string(row));
    }
    // A bubble belongs to an entry and is passed over when that entry is gone, so one is added
    // first unless the key has it already. Showing logs the bare key, while failing and retracting
    // log it with a prefix.
    ThemeTip tip(const std::string& key) {
        if (!sidebar().getThemeBNodeByName(key)) add(key);
        return {.key = key,
                .pop_func =
                    [this, key](Once<> done) {
                        log.push_back(key);
                        // Holding on to the callback keeps the bubble's turn open until a test
                        // calls it. A second bubble with the same key replaces the callback of the
                        // first.
                        turns[key] = SharedCallback(std::move(done));
                    },
                .fail_pop_func = [this, key] { log.push_back("fail " + key); },
                .retract_func = [this, key] { log.push_back("retract " + key); }};
    }
    // The key is logged when the notice's node is built, which is the moment it is shown and not
    // the moment it is pushed.
    void notice(const std::string& from, Value show = Value::map()) {
        sidebar().pushThemeATipData({from, show, [this, from](const Value&) {
                                         log.push_back(from);
                                         return Node::create();
                                     }});
    }
    /// What has happened since the last call, and in the next seconds.
    SidebarLog happened(double seconds = 0.3) {
        play(seconds);
        return std::exchange(log, {});
    }
    void push(std::string_view event, Value data = {}) { EventCenter::getInstance().pushEvent(event, data); }
    // The strip is moved beyond the left edge to hide it, so the sign of its horizontal position
    // tells whether it is in view.
    bool listIsInWindow() { return shown("activity_b_side.strip")->worldPoint().x > 0; }

    SidebarLog log;
    std::map<std::string, SharedCallback> turns;
};

}

// Entries die with the visit while providers stay. The badge was added by hand and is gone after
// the next entry; bingo comes back because its provider is asked again.
TEST_F(SidebarTest, OwnsItsEntriesAndAsksProvidersOnEachVisit) {
    const NodeHandle first = add("badge");
    EXPECT_FALSE(add("badge"));
    EXPECT_TRUE(first);
    sidebar().addProvider([this] { add("bingo"); });
    leave();
    EXPECT_FALSE(first);
    // In the lobby there is no list to add to. The refused entry is not kept for later either, as
    // the last check shows.
    EXPECT_FALSE(add("badge"));
    enter();
    EXPECT_TRUE(shown("bingo"));
    EXPECT_FALSE(shown("badge"));
}

// The label has to change from the spin alone, without entering again: it is empty at 29 tokens
// and reads 1 after one spin.
TEST_F(SidebarTest, AnActivitysBadgeFollowsEachSpin) {
    logIn({"level 20", "activity on collect_challenge", "set collect_challenge.tokens 29"});
    enter(101);
    EXPECT_EQ(textOf("collect_challenge.count.count_sp.count_label"), "");
    tap("btn_spin");
    play(8);
    EXPECT_EQ(textOf("collect_challenge.count.count_sp.count_label"), "1");
}

// Three calls make two refreshes. The first reading, 2.5 seconds after the first call, finds one;
// the second falls between 0.5 and 1.2 seconds after the last two calls, and five more seconds
// bring nothing.
TEST_F(SidebarTest, DeferredRefreshesJoin) {
    sidebar().addProvider([this] { log.push_back("refresh"); });
    sidebar().updateActivityB(true);
    play(2);
    sidebar().updateActivityB(true);
    sidebar().updateActivityB();
    EXPECT_EQ(happened(0.5).size(), 1u);
    EXPECT_EQ(happened(0.7).size(), 1u);
    EXPECT_EQ(happened(5).size(), 0u);
}

TEST_F(SidebarTest, SortsByRegistryThenArrivalAndReorders) {
    struct Enrolled : TournCashController {
        bool isNextGameEnroll() const override { return true; }
        double getNextGameEnrollLeftTimeByLobbyType() const override { return left; }
        double left = 61;
    };
    // The reference is kept because the remaining time is changed later, while the sidebar is
    // already using this controller.
    Enrolled& tournament = app().replace<Enrolled>();
    for (const char* id : {"c_32002", "tourn_cash", "super_saver", "game_master", "unknown"}) add(id);
    // The unknown id stands first although it was added last, so the order of adding does not
    // decide between these entries.
    step("sidebar order unknown game_master tourn_cash c_32002 super_saver");
    // The bound lies between 61 and 60: at 60 the tournament moves ahead of game_master and the
    // others keep their order. The event then has the standing list sorted again.
    tournament.left = 60;
    push(sidebar_events::REFRESH_B_ORDER);
    step("sidebar order unknown tourn_cash game_master c_32002 super_saver");
}

TEST_F(SidebarTest, ADragIsNoClick) {
    addRows(2);
    // Each axis is measured by itself. The first swipe is about 27 long and still a tap, since
    // neither part exceeds 19; the second is only 22 long but all of it on one axis, and counts as
    // a drag.
    step("swipe row1 19 19");
    step("swipe row2 22 0");
    EXPECT_EQ(happened(), SidebarLog{"tap row1"});
}

TEST_F(SidebarTest, ScrollsToAnEntryAndAlwaysAnswersOnce) {
    const auto answer = [this](bool shows) { log.push_back(shows ? "shows" : "no"); };
    // No such entry exists yet, so this request is answered with "no", which is the single word in
    // the log when it is first read below.
    sidebar().scrollBNodeByName("row1", answer);
    addRows(8);
    EXPECT_FALSE(sidebar().isBListShow("row1"));  // on the view's edge
    EXPECT_TRUE(sidebar().isBListShow("row4"));
    EXPECT_FALSE(sidebar().isBListShow("row6"));
    sidebar().showBPosByID("row6", answer);
    // The request for row6 has no answer yet after 0.05 seconds; its "shows" comes within the next
    // 0.3.
    EXPECT_EQ(happened(0.05), SidebarLog{"no"});
    EXPECT_EQ(happened(), SidebarLog{"shows"});
    EXPECT_TRUE(sidebar().isBListShow("row6"));
    // This way of scrolling takes effect at once: row2 is in view with no time played in between.
    // Its answer is read only at the end of the test.
    sidebar().scrollBNodeByName("row2", answer);
    EXPECT_TRUE(sidebar().isBListShow("row2"));
    app().input().mouseScrolled(shown("row2")->worldPoint(), {0, -20});
    EXPECT_TRUE(sidebar().isBListShow("row7"));

    sidebar().showBPosByID("row2", answer);
    leave();
    sidebar().scrollBNodeByNameWithCB("row2", answer);
    // The first word answers the jump to row2. The two refusals are for the scroll that leaving
    // cut short and for the request made in the lobby, where no list exists.
    EXPECT_EQ(happened(), (SidebarLog{"shows", "no", "no"}));
}

// With an empty list the row shows while it is being added, so it has removed itself before
// addToBList returns and the handle is empty. Behind six other rows it stays until the swipe
// brings it into view.
TEST_F(SidebarTest, AnEntryMayRemoveItselfWhenItsRowShows) {
    struct Expired : ActivityThemeEntryNode {
        Expired() : ActivityThemeEntryNode("mission_pass") {}
        // Removal can destroy the entry that is running this method, so nothing may come after it
        // here.
        void onThemeListShow() override { sidebar().removeFromBList(id()); }
    };
    EXPECT_FALSE(sidebar().addToBList("mission_pass", std::make_unique<Expired>()));
    addRows(6);
    const NodeHandle outOfView = sidebar().addToBList("mission_pass", std::make_unique<Expired>());
    EXPECT_TRUE(outOfView);
    step("swipe row4 0 300");
    EXPECT_FALSE(outOfView);
}

TEST_F(SidebarTest, AnItemTakesTheListsPlaceUntilItGoes) {
    const NodeHandle row = add("badge");
    const SidebarItemBlock& block = sidebar().getFooterConfig().themeMansion;
    // Both items ask for the same block, and just one of them can have it: the guide shows and the
    // mansion does not. The list meanwhile waits outside the left edge.
    const NodeHandle mansion = sidebar().addToBItem("mansion_quest", Node::create(), block);
    const NodeHandle guide = sidebar().addToBItem("userguide_quest", Node::create(), block);
    sidebar().updateActivityB();
    play(1);
    EXPECT_TRUE(guide->shown());
    EXPECT_FALSE(mansion->shown());
    EXPECT_LT(row->worldPoint().x, 0);
    sidebar().removeFromB("userguide_quest");
    play(1);
    // The mansion is never removed in this test, yet it does not step in for the guide; the list
    // returns to its place.
    EXPECT_EQ(sidebar().getBShowType(), BShowType::list);
    EXPECT_FLOAT_EQ(row->worldPoint().x, 60);
}

TEST_F(SidebarTest, StaysAwayDuringABonusGameAlsoWhenResumed) {
    EXPECT_TRUE(listIsInWindow());
    order("slot bonus");
    tap("btn_spin");
    step("wait node lucky_drums");
    play(1);
    EXPECT_FALSE(listIsInWindow());
    // The second turn restores the first orientation. Neither may bring the list back while the
    // bonus game runs.
    step("turn");
    step("turn");
    EXPECT_FALSE(listIsInWindow());
    // Logging in again finds the bonus game still open, so the sidebar must learn of it on
    // entering and not only from the spin that started it.
    logIn();
    enter();
    step("wait node lucky_drums");
    play(3);
    EXPECT_FALSE(listIsInWindow());
}

// The dialog flies to row7, which lies beyond the rows first in view, and closes where it is for
// an id that is not listed. Either way the callback runs once.
TEST_F(SidebarTest, ADialogClosesIntoItsEntryOrPlainly) {
    addRows(8);
    for (const char* id : {"row7", "unlisted"}) {
        const Handle<Dialog> dialog = openDialog(makeCreatorNode<CreatorNode>("sample/ui/sample_feature"));
        play(1);
        sidebar().closeDialogIntoBlist(id, dialog.get(), [this] { log.push_back("closed"); });
        float nearest = 1000;
        // Distances are taken frame by frame for at most two seconds, and before time is played,
        // because the dialog may be gone after that. Only a flight into the entry brings the
        // smallest distance below 1.
        for (int frame = 0; frame < 120 && dialog; ++frame) {
            const Vec2 apart = dialog->root()->worldPoint() - shown("row7")->worldPoint();
            nearest = std::min(nearest, std::hypot(apart.x, apart.y));
            play(1 / 60.0);
        }
        EXPECT_EQ(nearest < 1, id == std::string("row7")) << id;
        EXPECT_EQ(happened(), SidebarLog{"closed"});
    }
}

TEST_F(SidebarTest, ADialogThatStillClosesIntoItsEntryEndsWithTheSlot) {
    addRows(1);
    const Handle<Dialog> dialog = openDialog(makeCreatorNode<CreatorNode>("sample/ui/sample_feature"));
    play(1);
    sidebar().closeDialogIntoBlist("row1", dialog.get(), [this] { log.push_back("closed"); });
    play(0.2);
    // Makes sure that the slot is left in the middle of closing; after 0.2 seconds the dialog must
    // still be there. Its callback then must not run.
    ASSERT_TRUE(dialog);
    leave();
    EXPECT_EQ(happened(), SidebarLog{});
}

// The queue is a, b at first; the weak jump puts its bubble before b without touching a, which is
// showing.
TEST_F(SidebarTest, BubblesTakeTurns) {
    sidebar().showThemeTipList(tip("a"));
    sidebar().showThemeTipList(tip("b"));
    sidebar().showThemeTipList(tip("weak"), TipQueueing::weak_queue_jump);
    EXPECT_EQ(happened(), SidebarLog{"a"});
    sidebar().showThemeTipList(tip("forced"), TipQueueing::force_queue_jump);
    // The callback of the retracted bubble must not hand the turn to weak or b: forced has it now.
    turns["a"]();
    EXPECT_EQ(happened(), (SidebarLog{"retract a", "forced"}));
    // This one goes to the front of the queue but lets the current bubble finish, so forced is not
    // retracted.
    sidebar().showThemeTipList(tip("freeze"), TipQueueing::queue_fronze);
    turns["forced"]();
    EXPECT_EQ(happened(), SidebarLog{"freeze"});
    turns["freeze"]();
    EXPECT_EQ(happened(), SidebarLog{"weak"});
    // Removing the entry of a showing bubble ends its turn although its finishing callback was
    // never called.
    sidebar().removeFromBList("weak");
    EXPECT_EQ(happened(), SidebarLog{"b"});
}

// The forced jump comes before any time has run, so the first bubble is retracted without having
// logged its own key. The forced one is then refused by its check and the next has lost its entry;
// both are skipped without a call to fail_pop_func.
TEST_F(SidebarTest, BubblesThatCannotShowPassTheTurnOn) {
    ThemeTip refused = tip("refused");
    refused.check_func = [] { return false; };
    sidebar().showThemeTipList(tip("scrolling"));
    sidebar().showThemeTipList(refused, TipQueueing::force_queue_jump);
    sidebar().showThemeTipList(tip("unlisted"));
    sidebar().removeFromBList("unlisted");
    sidebar().showThemeTipList(tip("last"));
    EXPECT_EQ(happened(0.5), (SidebarLog{"retract scrolling", "last"}));

    turns["last"]();
    sidebar().showThemeTipList(tip("left behind"));
    sidebar().showThemeTipList(tip("waiting"));
    leave();
    // Leaving reports failure for the bubble that was waiting behind another, and not for the one
    // ahead of it. No turn may stay taken, or the next visit would begin blocked.
    EXPECT_EQ(happened(), SidebarLog{"fail waiting"});
    EXPECT_TRUE(sidebar().tips().isIdle());
}

TEST_F(SidebarTest, TheDashboardsBubblesTakeTurnsWithTheSidebars) {
    NodeHandle mission;
    sidebar().showThemeTipList(tip("a"));
    // The dashboard takes the turn for as long as the returned node lives. The handle is kept
    // outside so that the test can remove that node and thereby free the turn.
    DashboardNewController::getInstance().addThemePopList("mission", [&] {
        log.push_back("mission");
        return (mission = scene()->addChild(Node::create())).get();
    });
    EXPECT_EQ(happened(1), SidebarLog{"a"});
    turns["a"]();
    EXPECT_EQ(happened(), SidebarLog{"mission"});
    sidebar().showThemeTipList(tip("b"));
    EXPECT_EQ(happened(1), SidebarLog{});
    mission->removeFromParent();
    EXPECT_EQ(happened(), SidebarLog{"b"});
}

TEST_F(SidebarTest, OneBubbleGreetsOnEachEntryOncePerDay) {
    // An unfinished list in the settings must count as no record at all, so that each of the three
    // can still greet.
    app().settings().setText("enter_theme_tip_sign", "[3");
    for (const char* key : {"unranked", "game_master", "welcome_home"}) add(key);
    sidebar().tips().onExitTheme();  // the icons' own greetings
    // All three are offered on each entry, and entering chooses one of them that has not greeted
    // today.
    const auto greeting = [this] {
        for (const char* key : {"unranked", "game_master", "welcome_home"})
            sidebar().tips().showThemeFirstTipList(tip(key));
        sidebar().actionOnEnterTheme(102);
        play(0.3);
    };
    for (int entry = 0; entry < 4; ++entry) greeting();
    User::getInstance().lastDayTs += 86400;
    greeting();
    // Four entries on one day give three greetings and then none; the one after the day has moved
    // on by 86400 seconds starts over. The first offered, unranked, comes last.
    EXPECT_EQ(happened(), (SidebarLog{"welcome_home", "game_master", "unranked", "welcome_home"}));

    sidebar().showThemeTipList(tip("later"));
    EXPECT_EQ(happened(), SidebarLog{}) << "the greeting holds the turn";
    turns["welcome_home"]();
    EXPECT_EQ(happened(), SidebarLog{"later"});
}

TEST_F(SidebarTest, DailyCountsAndPopOrders) {
    ThemeTipRecords& records = sidebar().tipRecords();
    records.updateThemeTipCount("badge");
    records.updateThemeTipCount("badge");
    // Two counts within a visit leave the badge enabled. One more in the next visit uses up its
    // day, while bingo has its own count.
    EXPECT_TRUE(records.isThemeTipCountEnable("badge"));
    records.startVisit();
    records.updateThemeTipCount("badge");
    EXPECT_FALSE(records.isThemeTipCountEnable("badge"));
    EXPECT_TRUE(records.isThemeTipCountEnable("bingo"));

    // Just one of the listed keys may show at a time. The badge is first though it stands last in
    // the list; once its order is marked and the key is taken anew, it is bingo's turn.
    records.setEnterThemeShowTipList({"bingo", "badge"});
    EXPECT_FALSE(records.getTipShow("bingo").show);
    EXPECT_TRUE(records.getTipShow("badge").show);
    records.refreshKey(records.getTipShow("badge").order);
    records.refreshEnterThemeKey();
    EXPECT_FALSE(records.getTipShow("badge").show);
    EXPECT_TRUE(records.getTipShow("bingo").show);

    // A new day clears both records: the order begins with the badge again, and its count is open.
    User::getInstance().lastDayTs += 86400;
    records.refreshEnterThemeKey();
    EXPECT_TRUE(records.getTipShow("badge").show);
    EXPECT_TRUE(records.isThemeTipCountEnable("badge"));
}

// The two bubbles share an id and differ in their tag. Once the one in the list has had its time,
// neither needs to show by itself again; only the forced call still brings one up.
TEST_F(SidebarTest, AListBubbleShowsOnceAndSilencesItsTwin) {
    const auto bubble = [this](std::string_view tag) {
        return sidebar().footer()->addChild(
            std::make_unique<ActivityThemeBaseListTip>("bingo", tag, "sample/ui/sample_sidebar_tip"));
    };
    auto* inList = bubble(ActivityThemeBaseListTip::kListTag);
    auto* atBall = bubble(ActivityThemeBaseListTip::kIconTag);
    inList->updateTipShow(false, false);
    play(0.05);
    EXPECT_EQ(inList->item("right_tip")->scale().x, 0) << "nothing to fold yet";
    inList->updateTipShow(true, false);
    play(1);
    // A bubble that is showing changes sides at once: the other half stands at full size and the
    // first is hidden.
    push(sidebar_events::CHANGE_SIDE, false);
    EXPECT_FALSE(inList->item("right_tip")->visible());
    EXPECT_FLOAT_EQ(inList->item("left_tip")->scale().x, 1);
    play(6.1);
    for (auto* each : {inList, atBall}) {
        each->updateTipShow(true, false);
        EXPECT_FALSE(each->isNeedCheckTip());
    }
    atBall->forceUpdateShowTip(true, false);
    EXPECT_TRUE(atBall->isShowing());
    play(7.1);
    EXPECT_FALSE(atBall->isShowing());
}

TEST_F(SidebarTest, NoticesGoByPriorityAndShareTheHeadersTurn) {
    HeaderFooterControl::getInstance().addHeaderTip("header", [](const Value&) { return Node::create(); });
    HeaderFooterControl::getInstance().pushHeaderTipData("header");
    play(0.1);
    for (const char* from : {"jp_notif", "byd", "stamp_pack", "any"}) notice(from);
    // The header's tip came first and holds the notices back for these three seconds. Afterwards
    // they appear in an order other than that of pushing.
    EXPECT_EQ(happened(3), SidebarLog{});
    EXPECT_EQ(happened(16), (SidebarLog{"any", "stamp_pack", "byd", "jp_notif"}));

    sidebar().notices().setEnableNotification(false);
    notice("gm_time_notif", Value::map({{"tid", 102}}));
    notice("gm_time_notif", Value::map({{"tid", 101}}));
    sidebar().notices().setEnableNotification(true);
    sidebar().notices().checkThemeATip();  // drops the one about this slot
    EXPECT_EQ(happened(), SidebarLog{});
    // The check before was spent on the dropped notice, so the remaining one needs a check of its
    // own.
    sidebar().notices().checkThemeATip();
    EXPECT_EQ(happened(), SidebarLog{"gm_time_notif"});

    leave();  // while that one shows
    enter();
    notice("atw");
    // If leaving did not free the turn of the notice then showing, this one would have to wait.
    EXPECT_EQ(happened(), SidebarLog{"atw"});
}

TEST_F(SidebarTest, PortraitRoomAndSavedPosition) {
    leave();
    enter(103);
    ASSERT_TRUE(sidebar().getFooterPortrait());
    EXPECT_EQ(getBMoveWorldBorder().border, (BorderRect{0, 720, 226, 1140}));
    EXPECT_EQ(getWTMoveWorldBorderPortrait().border, (BorderRect{570, 720, 610, 1140}));

    const BorderRect room{-300, 300, 200, 1000};
    const Vec2 slotsOwn = getBMoveThemePosition(103, room);
    EXPECT_GT(slotsOwn.y, 700);
    setBMoveThemePosition(103, {-300, 400}, room);
    // The position is saved as a share of the room and is common to the slot and its lounge twin.
    // Height 400 in 200 to 1000 is a quarter, which gives 100 in 0 to 400; the left edge stays the
    // left edge.
    EXPECT_EQ(getBMoveThemePosition(getLoungeThemeId(103), {-200, 200, 0, 400}), (Vec2{-200, 100}));
    setBMoveThemePosition(103, {-300, 200}, room);
    // A position on the lower edge of the room counts as none saved, so the slot's own start
    // returns.
    EXPECT_EQ(getBMoveThemePosition(103, room), slotsOwn);
    // A room without size allows no share to be taken, and nothing is saved.
    setBMoveThemePosition(103, {5, 5}, {});
    EXPECT_EQ(getBMoveThemePosition(103, room), slotsOwn);
}

TEST_F(SidebarTest, UprightTheBallStartsAboveTheReels) {
    for (const int themeId : {101, 102, 103}) {
        leave();
        enter(themeId);
        if (!sidebar().getFooterPortrait()) step("turn");
        for (const char* size : {"720 1280", "720 1600"}) {
            step(std::string("window ") + size);
            play(1);
            const ReelBoard* reels = findReels(*scene());
            ASSERT_TRUE(reels && sidebar().getBIconPos());
            const float first = reels->getRetCell(reels->columns(), 1)->worldPoint().y;
            const float second = reels->getRetCell(reels->columns(), 2)->worldPoint().y;
            // Half the distance between two rows above the middle of the first is that row's upper
            // edge. With rows at 900 and 780 the edge is 960, so the ball's position must be at
            // least 1027.
            EXPECT_GE(sidebar().getBIconPos()->y - 67, first + (first - second) / 2) << themeId << " in " << size;
        }
    }
}

}
