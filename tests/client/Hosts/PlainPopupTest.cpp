/*
 * Tests popups that are described by a row of data instead of a class of their own, and the
 * activities that open them. A test registers a row with addPlainPopup; its fill function writes
 * the page from local variables, so changing a variable and letting the page refresh is enough to
 * change what is shown. Most of the tests log in first, since opening, activities and orders go
 * through a live game with its server. The later tests cover what opens by itself: popups at
 * login, on a new day, after a level and on the way to the store.
 */
#include "engine/scene/Input.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

// The counter runs through the whole test, so the expected values are totals and not the result of
// the last popup alone.
struct PlainPopupTest : LiveGame {
    int closed = 0;
    void open(const std::string& key) {
        popups().popupDialogDirectly(key, Value::map({{"delay", 0}}), [this] { ++closed; });
        play(1);
    }
};

TEST_F(PlainPopupTest, ClosesWhenItsActivityEnds) {
    logIn({"activity on club_booster for 60"});
    open("club_booster_popup");
    EXPECT_TRUE(shown("timer"));
    EXPECT_EQ(closed, 0);
    // Together with the second played by open this is past the 60 of the activity, so the clock
    // closes the popup and not a tap.
    play(62);
    EXPECT_EQ(closed, 1);
    open("club_booster_popup");
    EXPECT_EQ(closed, 2) << "it is over: the opener goes on at once";
}

TEST_F(PlainPopupTest, ClosesWhenItsPrizeHasGoneToTheInbox) {
    logIn({"on inbox", "activity on store_blast_deluxe_atw", R"(set store_blast_deluxe_atw {"star": 5})"});
    play(2);
    EXPECT_TRUE(shown("btn_collect"));
    // The prize has not been collected when the activity ends, so the popup must leave by itself
    // instead of offering what is no longer there.
    order("activity off store_blast_deluxe_atw");
    step("server clock 1");
    play(3);
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");
}

TEST_F(PlainPopupTest, FollowsItsRecordAndSendsOnce) {
    logIn();
    int taps = 0;
    bool isTaken = false, isFinished = false;
    // The row keeps references to the locals above, and fill runs again at each refresh, so it
    // sees their current values.
    addPlainPopup({.key = "test_track",
                   .fill =
                       [&](PlainPage& page) {
                           page.lines = {{.button = plain::collect([&] { ++taps; }), .done = isTaken}};
                           page.closed = isFinished;
                       },
                   .refreshOn = {"test_changed"}});
    open("test_track");
    tap("line1.btn");
    // The first tap uses up the button until the page changes; the second must not send again.
    tap("line1.btn");
    EXPECT_EQ(taps, 1);
    isTaken = true;
    // This event is named in refreshOn, which makes the page fill itself again at once.
    activityCenter().updateEvent("test_changed");
    EXPECT_TRUE(shown("line1.done"));
    // No event is sent this time: the page also refreshes as time passes and then notices that it
    // is finished.
    isFinished = true;
    play(2);
    EXPECT_EQ(closed, 1);
}

TEST_F(PlainPopupTest, AutomaticSpinsCollectAPrizeInSightAndDecideNothing) {
    logIn({"level 6"});
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    step("hold btn_spin");
    play(1);
    tap("btn_25");
    int taps = 0;
    bool asks = false;
    addPlainPopup({.key = "test_prize", .fill = [&](PlainPage& page) {
                       // Such a page wants a decision from the player, and so the automatic spins
                       // may close it but not press its button.
                       page.asks = asks;
                       page.prize = Value::map({{"coins", 500}});
                       page.buttons = {plain::collect([&] { ++taps; }).closing()};
                   }});
    play(3);
    open("test_prize");
    popups().popupDialogDirectly("practice_ad", Value::map({{"kind", "video"}}));
    // The prize has been open for 15 seconds by now, but the time under the video does not count
    // as being in sight. Once it is uncovered, three more seconds are enough.
    play(14);
    EXPECT_EQ(taps, 0) << "a video has covered it";
    play(3);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(closed, 1);

    asks = true;
    open("test_prize");
    // Eight seconds after opening the question still stands; after eleven it has been closed
    // without a tap, so the count of taps remains 1.
    play(7);
    EXPECT_EQ(closed, 1);
    play(3);
    EXPECT_EQ(closed, 2) << "undecided";
    EXPECT_EQ(taps, 1);

    asks = false;
    // Four signs that somebody is there. Each puts the collecting off for about a minute: nothing
    // happens in the first 55 seconds, and 8 more bring it.
    for (const std::string sign :
         {"he taps", "he scrolls", "his tap has opened it", "his tap's late answer has opened it"}) {
        taps = 0;
        // The tap falls before the popup exists, which makes the popup a result of something the
        // player did.
        if (sign.starts_with("his")) {
            app().input().touchBegan({20, 20});
            app().input().touchEnded({20, 20});
            play(0.3);
        }
        if (sign.find("late") == sign.npos) {
            open("test_prize");
        } else {
            // Only this one answer is to be late. The request needs a moment to reach the server
            // before the delay is taken back, and the popup then opens from the answer, well after
            // the tap.
            order("delay 1.5");
            sendRequest("jackpot_data", Value::map({{"theme_id", 101}}), {}, [](const Answer&) {
                popups().popupDialogDirectly("test_prize", Value::map({{"delay", 0}}));
            });
            play(0.1);
            order("delay 0");
            play(2.4);
        }
        if (sign == "he taps") tap("motif");
        if (sign == "he scrolls") app().input().mouseScrolled({}, {0, -1});
        play(55);
        EXPECT_EQ(taps, 0) << sign;
        play(8);
        EXPECT_EQ(taps, 1) << sign;
    }
}

TEST_F(PlainPopupTest, NoOfferOpensOverAPrize) {
    logIn();
    bool isTaken = false;
    addPlainPopup({.key = "test_prize", .fill = [&](PlainPage& page) {
                       if (!isTaken) page.prize = Value::map({{"coins", 500}});
                       page.buttons = {isTaken ? plain::ok() : plain::collect([&] { isTaken = true; })};
                   }});
    open("test_prize");
    // The dialog waits in the queue as long as the page shows a prize. Collecting flips isTaken,
    // the page fills itself without one, and the queue moves on.
    popups().addDialogToPopupTail("setting");
    play(1);
    EXPECT_FALSE(popups().getDialog("setting"));
    tap("btn_collect");
    play(1);
    EXPECT_TRUE(popups().getDialog("setting"));
}

TEST_F(PlainPopupTest, ALongListOpensAtThePrizeThatWaits) {
    logIn();
    int taps = 0;
    const Value prize = Value::map({{"coins", 500}}), pack = Value::map({{"item_id", 1}, {"price", 4.99}});
    addPlainPopup({.key = "test_long", .fill = [&](PlainPage& page) {
                       const PlainButton collect = plain::collect([&] { ++taps; });
                       // Twelve lines with the same unearned prize, so the list is longer than
                       // what fits and its opening position matters. The names on the screen count
                       // from 1: lines[8] is line9.
                       page.lines.assign(12, {.progress = {1, 10}, .prize = prize, .button = collect.onlyIf(false)});
                       page.lines[8] = {.prize = prize, .button = collect};
                       page.lines[9] = {.prize = prize, .button = plain::buy(pack), .locked = true};
                   }});
    open("test_long");
    // A button whose condition is false gives way to the progress, here 1 / 10.
    EXPECT_FALSE(shown("line1.btn")) << "a bar stands there until the prize is earned";
    EXPECT_TRUE(showsText("1 / 10"));
    EXPECT_TRUE(showsText("4.99")) << "the price of a step that is still locked";
    EXPECT_FALSE(shown("line10.btn"));
    // No scrolling comes before this tap, so it succeeds only if the list has opened at the line
    // that can be collected.
    tap("line9.btn");
    EXPECT_EQ(taps, 1);
}

TEST_F(PlainPopupTest, AListThatGrowsShorterKeepsItsPlaceUnderTheFinger) {
    logIn();
    size_t left = 0;
    addPlainPopup({.key = "test_list", .fill = [&](PlainPage& page) {
                       page.lines.assign(
                           left, {.prize = Value::map({{"coins", 500}}), .button = plain::collect([&] { --left; })});
                   }});
    // The second round repeats the test after the screen has been turned.
    for (int held = 0; held < 2; ++held) {
        left = 4;
        open("test_list");
        const Vec2 first = shown("line1.btn")->worldPoint({});
        // Each tap removes a line and the next one must move up into its place, within a tenth of
        // a unit. The loop stops with one line left, because after that there would be no
        // line1.btn to measure.
        for (; left > 1; play(3)) {
            tap("line1.btn");
            EXPECT_NEAR((shown("line1.btn")->worldPoint({}) - first).length(), 0, 0.1) << left;
        }
        step("back");
        step("turn");
    }
}

TEST_F(PlainPopupTest, AChoiceWithoutWordsStandsInTheMiddleOfItsCell) {
    logIn();
    const Value prize = Value::map({{"coins", 500}, {"chips", 5}});
    addPlainPopup({.key = "test_choices", .fill = [&](PlainPage& page) {
                       // One choice has only an icon and the other only a prize, so neither has
                       // text that would need room beside the picture.
                       page.choices = {{.icon = "gift"}, {.prize = prize}};
                   }});
    open("test_choices");
    for (const char* path : {"choice1.icon", "choice2.prize"}) {
        const Node* picture = shown(path);
        ASSERT_TRUE(picture) << path;
        // The position is relative to the parent, so the middle is half the size of the cell.
        const Size cell = picture->parent()->size();
        EXPECT_EQ(picture->position(), Vec2(cell.width / 2, cell.height / 2)) << path;
    }
}

TEST_F(PlainPopupTest, WhoHasTooFewEmeraldsIsLedToThem) {
    logIn({"on store"});
    int spent = 0;
    addPlainPopup({.key = "test_emeralds", .fill = [&](PlainPage& page) {
                       // The action runs only if the player has the 50; otherwise the tap opens
                       // the store at its chips.
                       page.buttons = {plain::emeralds("btn_unlock", 50, [&] { ++spent; })};
                   }});
    open("test_emeralds");
    tap("btn_unlock");
    play(2);
    EXPECT_EQ(spent, 0);
    ASSERT_TRUE(popups().getDialog("store"));
    EXPECT_TRUE(shown("tab_chips.on"));
    popups().getDialog("store")->hide();
    // Exactly the price, which must be enough. The page is still open and has to notice the new
    // amount without being reopened.
    step("player chips 50");
    play(2);
    tap("btn_unlock");
    EXPECT_EQ(spent, 1);
}

TEST_F(PlainPopupTest, OpensWithoutAClockThatNeverRan) {
    logIn();
    // The time left is below zero from the start. A clock that runs out closes its popup, but one
    // that never ran must neither close it nor show a timer.
    addPlainPopup({.key = "test_clockless", .timeLeft = [] { return int64_t{-5}; }});
    open("test_clockless");
    EXPECT_TRUE(popups().getDialog("test_clockless"));
    EXPECT_FALSE(shown("root.timer"));
}

TEST_F(PlainPopupTest, SkinsPayOnceWithoutAnOpenPopup) {
    logIn();
    // Both keys share one row, and the payment is bound to the command and not to an open popup.
    // If each skin paid for itself, the 500 would arrive twice.
    addPlainPopups({"test_a", "test_b"}, {.pays = {{"test_collect", "box.prize"}}});
    const double before = User::getInstance().getCoins();
    systems().oncmd("test_collect", json::parse(R"({"box": {"prize": {"win": 500}}})"));
    play(1);
    tap("btn");
    play(5);
    EXPECT_EQ(User::getInstance().getCoins(), before + 500);
}

TEST_F(PlainPopupTest, EveryRowOpensOnAnEmptyRecord) {
    logIn();
    int opened = 0;
    for (const auto& [key, row] : PlainRows::getInstance().rows()) {
        SCOPED_TRACE(key);
        // The popup's key without its last part is the name of the activity, as club_booster_popup
        // gives club_booster. With no activity running the popup would be refused without this
        // permission.
        if (key.ends_with("_popup")) activityCenter().setCanShowOutsideOfTime(key.substr(0, key.rfind('_')), true);
        open(key);
        if (Dialog* dialog = popups().getDialog(key)) dialog->hide();
        // A row that opens nothing has to call back as well, since whoever opened it is waiting.
        // Each key adds exactly one.
        EXPECT_EQ(closed, ++opened);
    }
}

TEST_F(PlainPopupTest, EveryActivityHasAPackageAndCallsBackOnce) {
    logIn();
    // These two are expected to report a missing popup; without the announcement the report would
    // count as a failure.
    for (const char* withoutPopup : {"cooking_rank_v", "newuser_store_bonus"})  // their cards lead elsewhere
        expectFault("popup " + std::string(withoutPopup) + ": it needs");
    int asked = 0;
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries()) {
        if (entry.resource_key.empty()) continue;
        SCOPED_TRACE(entry.name);
        // Festivals are asked for with 1, the others with slot 102, because the package can depend
        // on the slot.
        const int tid = checkIsAcFestival(entry.download_type) ? 1 : 102;
        const ActivityPackage package = activityDownloads().getDownKeyAndDownTypeEnumByAcName(entry.name, tid);
        EXPECT_TRUE(downloads().isResExist({package.type, package.key}));

        // An end one hour ahead makes the activity run now.
        activityCenter().addActivityData(entry.id(), Value::map({{"end_time", serverSeconds() + 3600}, {"tid", tid}}));
        activityPopups().showActivityDialog(
            entry.name, 0, [this] { ++closed; }, true);
        // Whether the dialog opened and was hidden or did not open at all, the callback must have
        // come once by the check below.
        if (Dialog* dialog = popups().getDialog(entry.name + "_popup")) dialog->hide();
        play(0.05);
        EXPECT_EQ(closed, ++asked);
    }
}

TEST_F(PlainPopupTest, TheLoginsPopupsComeInTheServersOrder) {
    logIn();
    // This one is switched on first but has the higher dialog number, so it must come second. The
    // flag has to match the player's login count of today.
    order("activity on gold_defense_ad dialog=2 pop_flag_by_login=" +
          User::getInstance().getDailyLoginCount().asText("0"));
    order("activity on status_boost dialog=1 pop_flag_by_login=" +
          User::getInstance().getDailyLoginCount().asText("0"));
    // The flag 99 does not match the login count, so this popup stays out although it has a place
    // in the order.
    order("activity on piggy dialog=3 pop_flag_by_login=99");
    step("server clock 0");
    play(1);
    activityPopups().popupActivityDialogs(true, [this] { ++closed; });
    for (const char* key : {"status_boost_popup", "gold_defense_ad_popup"}) {
        play(1.5);
        ASSERT_TRUE(popups().getDialog(key)) << key;
        // The callback belongs to the whole row of popups and comes after the last one is closed,
        // not after each.
        EXPECT_EQ(closed, 0);
        tap("btn_close");
    }
    play(1);
    EXPECT_EQ(closed, 1);
}

TEST_F(PlainPopupTest, TheLoginsPopupsCloseTheGateForTheRestOfTheDay) {
    logIn({"activity on gold_defense_ad dialog=1 popup=1 pop_flag_by_login=1"});
    play(2);
    tap("btn_close");
    play(1);
    // Plays the change of the day and tells whether the popup came. It is hidden again, so that
    // the next call starts from an empty screen.
    const auto dayChangePopsUp = [this] {
        activityPopups().popupActivityDialogs(false, {});
        play(1.5);
        Dialog* popup = popups().getDialog("gold_defense_ad_popup");
        if (popup) popup->hide();
        play(1);
        return popup != nullptr;
    };
    EXPECT_TRUE(dayChangePopsUp()) << "the server has not switched the gate on";
    activityPopups().setActivityHotPopOnceEnable(1);
    // With the gate switched on, the popups shown at the login keep the change of the day from
    // showing them again, until the update below opens it.
    EXPECT_FALSE(dayChangePopsUp());
    activityPopups().updateActivityHotPopEnable(true);
    EXPECT_TRUE(dayChangePopsUp());
}

TEST_F(PlainPopupTest, APageOpensByItselfOnlyWhileSomethingIsLeftOnIt) {
    // Closes what it finds, so that each of the three occasions is judged by itself.
    const auto hasOpened = [this] {
        play(3);
        const bool isOpen = !popups().isFree();
        step("close popups");
        return isOpen;
    };
    for (const bool isLeft : {true, false}) {
        SCOPED_TRACE(isLeft);
        logIn({"level 20", "activity on game_master_day tid=101 popup=1",
               "activity on independence_day_push hottoday=1"});
        // The second round has the free prizes collected and the points, spins and wins filled in,
        // so neither page has anything left to offer.
        if (!isLeft)
            logIn({R"(set game_master_day {"points": 20, "free_collected": {"0": true}})",
                   R"(set independence_day_push {"points": 6, "spin": 150, "win": 60,
                                                 "free_collected": {"0": true, "1": true, "2": true, "3": true}})"});
        step("close popups");
        // The same expectation is checked on three roads that open pages unasked: a new day, the
        // end of a level and the entry into a slot.
        activityPopups().popupActivityDialogs(false, {});
        EXPECT_EQ(hasOpened(), isLeft) << "on a new day";
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED);
        EXPECT_EQ(hasOpened(), isLeft) << "after a level";
        step("tap theme_101");
        step("wait node btn_spin");
        EXPECT_EQ(hasOpened(), isLeft) << "in its slot";
    }
}

TEST_F(PlainPopupTest, TheComebackTypeDecidesWhatTheLoginWaitsFor) {
    using Names = std::vector<std::string>;
    logIn({"activity on gold_defense_ad dialog=1 pop_flag_by_login=1", "activity on piggy center_point_flag_by_login=1",
           "activity on oktoberfest", "activity on status_boost"});
    // The records of the running activities are copied once and fed in again for each type, so the
    // cases differ in nothing but the type.
    Value records = Value::list();
    for (const ScheduledActivity& each : activityCenter().lists().lobbyDisplayList)
        records.push(activityCenter().getActivityData(each.id));

    // An activity is waited for only under some types: gold_defense_ad under 0 and 2, oktoberfest
    // under 1 and 3, piggy under 0, 1 and 2. Type 4 and a missing type wait for nothing, and
    // status_boost is in no list.
    const std::pair<Value, Names> cases[] = {{0, {"gold_defense_ad", "piggy"}},  // this is a new install
                                             {1, {"piggy", "oktoberfest"}},
                                             {2, {"gold_defense_ad", "piggy"}},
                                             {3, {"oktoberfest"}},
                                             {4, {}},
                                             {Value(), {}}};
    for (const auto& [type, awaited] : cases) {
        User::getInstance().setLoginLoadType(type);
        // Without the reset the packages of the former case would still be in the list.
        activityDownloads().reset();
        ActivitySchedule::setActivityData(Value::map({{"activity", records}}), true);
        EXPECT_EQ(activityDownloads().getLoginDownloadList(), awaited) << json::write(type);
    }
}

TEST_F(PlainPopupTest, TheStoreForgetsWhoOpenedIt) {
    logIn({"on store", "activity on club_booster store=1"});
    activityLobby().setEnterStoreActivity("club_booster");
    StoreControl::getInstance().showStoreDialog();
    play(1);
    EXPECT_TRUE(activityLobby().isEnterFromCActivity("club_booster"));
    tap("btn_close");
    play(1);
    // Closing the store clears the name; otherwise a later visit would be credited to this
    // activity.
    EXPECT_FALSE(activityLobby().isEnterFromCActivity());
}

TEST_F(PlainPopupTest, ASaleThatTheStoreFeaturesLeadsBackToIt) {
    logIn({"on store", "activity on day_dead_sale store=1"});
    StoreControl::getInstance().showStoreDialog(Value::map({{"is_chips", true}}));
    play(1);
    const Dialog* store = popups().getDialog("store");
    tap("btn_featured");
    play(1);
    tap("btn_store");
    play(2);
    // The same object, not just another store: the way back uses the dialog that was open under
    // the sale. It was opened for chips and has changed to the coins.
    EXPECT_EQ(popups().getDialog("store"), store);
    EXPECT_TRUE(activityLobby().isEnterFromCActivity("day_dead_sale"));
    EXPECT_TRUE(shown("tab_coins.on")) << "the sale is one of coins";
    open("day_dead_sale_popup");  // one that stays open when it asks for the store
    // The store now lies under the popup. It has to come to the front with its other tab instead
    // of being opened a second time, and one close must then remove it.
    StoreControl::getInstance().showBuyChipPop(Value::map({{"need_chips", 50}}));
    play(1);
    EXPECT_TRUE(shown("tab_chips.on"));
    tap("btn_close");
    play(1);
    EXPECT_FALSE(popups().getDialog("store")) << "it lay behind the popup";
    popups().getDialog("day_dead_sale_popup")->hide();
    play(1);
    EXPECT_TRUE(popups().isFree()) << "a second store lay behind the first";
}

TEST_F(PlainPopupTest, WhatALoginPopupLeadsToComesBeforeTheNextOne) {
    logIn({"on store", "activity on day_dead_sale dialog=1 pop_flag_by_login=1",
           "activity on gold_defense_ad dialog=2 pop_flag_by_login=1",
           "activity on oktoberfest dialog=3 pop_flag_by_login=1"});
    play(2);
    tap("btn_store");
    play(2);
    EXPECT_TRUE(popups().getDialog("store"));
    // The player went from the first popup to the store, so the next in the row waits until he has
    // closed that.
    EXPECT_FALSE(popups().getDialog("gold_defense_ad_popup")) << "it hides the store";
    // The first close is the store's and brings the second popup; closing that brings the third.
    for (const char* next : {"gold_defense_ad_popup", "oktoberfest_popup"}) {
        tap("btn_close");
        play(2);
        EXPECT_TRUE(popups().getDialog(next)) << next;
    }
}

TEST_F(PlainPopupTest, TheDaysDealFollowsTheLoginsPopupsButNotIntoASlot) {
    for (const char* button : {"btn_close", "btn_play"}) {
        const bool plays = button == std::string("btn_play");
        logIn({"on store", "level 7",
               "activity on mega77 tid=101 dialog=1 pop_flag_by_login=" + std::to_string(1 + plays)});
        play(2);
        tap(button);
        if (plays) step("wait node btn_spin within 10");
        play(3);
        // Closed with btn_close, the activity is followed by the deal. With btn_play the player is
        // in the slot by now and the deal must stay away.
        EXPECT_EQ(popups().getDialog("deal") == nullptr, plays);
        // The second round needs a player who has not seen the popups of the first.
        step("account new");
    }
}

TEST_F(PlainPopupTest, TomorrowsSlotIsPreloadedAndItsFoldersKept) {
    logIn();
    // Each entry pairs an activity with its slot. The second has an unknown number and no slot,
    // and must be passed over without spoiling the first.
    activityDownloads().preloadNextDayActivity(
        Value::list({Value::list({activityCenter().getActivityID("mega77"), 102}), Value::list({-999})}));
    const Package win(DOWNLOAD_TYPE::CRELATIVE, "mega77_win");
    // The order and the repetition are part of the expectation: the win package stands before and
    // after the one of slot 102.
    EXPECT_EQ(activityDownloads().getPreloadList(), (std::vector<Package>{win, {DOWNLOAD_TYPE::MEGA77, 102}, win}));
    // A folder is kept if its name begins with a preloaded package, so the ending for a language
    // does not matter, while slot 103 is not covered.
    EXPECT_TRUE(activityDownloads().checkHasThemeACRecent("mega77_102_german"));
    EXPECT_FALSE(activityDownloads().checkHasThemeACRecent("mega77_103"));
}

}
}
