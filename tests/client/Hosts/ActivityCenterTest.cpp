/*
 * Checks what a schedule of activities does to the client, from the calendar to lists, listeners,
 * icons and inbox. Schedules arrive in two ways: orders make the test's server send them, or
 * takeSchedule hands JSON straight to ActivitySchedule. The tests then ask the activity center,
 * which keeps records, lists and listeners between schedules, so the order of the steps matters.
 * Each test logs in before it replaces a component or changes a registry entry. The last two tests
 * turn to the server's side, the calendar's rotation and the rules that pay prizes.
 */
#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/activities/Rules.h"
#include "src/Common/libMM.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/ActivityCenter/ActivityServices.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"
#include "src/Systems/ActComps/LaborDay/ActivityComponent_LaborDay.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct ActivityCenterTest : LiveGame {
    // Returns the entry itself and not a copy, so a test can put its own functions into it.
    static ActivityConfigEntry& entry(std::string_view name) { return *ActivityRegistry::getInstance().find(name); }
    static void takeSchedule(std::string_view text) { ActivitySchedule::setActivityData(json::parse(text)); }

    /// A component that notes what it hears, and whether the schedule was there by then.
    template <class Component>
    struct Listening : Component {
        std::vector<std::string> heard;
        Value last;
        // Whether the schedule has arrived is judged by booster alone, so a test that reads these
        // notes has to schedule it.
        void note(std::string_view what) {
            heard.push_back(std::string(what) + (activities::canPlay("booster") ? " after" : " before"));
        }
        // Only keeps and notes the data. The component's own setData isn't called, so its state
        // isn't filled from what it hears.
        void setData(const Value& data, std::string_view from) override {
            last = data;
            note(from);
        }
        void afterLoginSchedule(const Value&) override { note("schedule"); }
    };
};

TEST_F(ActivityCenterTest, TheCalendarSwitchesActivitiesOnAndOff) {
    logIn({"activity on 5 for 600 tid=102 final_day=1", "activity on 987654"});
    ActivityCenterControl& center = activityCenter();
    EXPECT_TRUE(center.canPlay("booster")) << "by its second id";
    // The tolerance covers the seconds that the login itself takes.
    EXPECT_NEAR(center.getActivityLeftTime("booster"), 600, 30);
    EXPECT_EQ(center.getActivityThemeID("booster"), 102);
    EXPECT_TRUE(center.getActivityFinalDayByName("booster"));
    EXPECT_TRUE(center.getActivityData(987654)) << "an unknown id keeps its record";
    EXPECT_FALSE(center.canPlay("rocket_up"));

    int schedules = 0, told = 0;
    // One listener waits for any new schedule, the other only for news of booster.
    center.listenEvent("acc_on_keeplive_event", "test", [&] { ++schedules; });
    center.listenEvent("keepalive_booster", "test", [&] { ++told; });
    step("server clock 1");
    play(1);
    EXPECT_EQ(schedules, 0) << "nothing has changed";
    order("activity on rocket_up");
    // Booster's 600 seconds run out in the same step in which rocket_up becomes known. Both
    // changes come as one schedule, so each listener hears a single event.
    step("server clock 600");
    play(1);
    EXPECT_EQ(schedules, 1);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(center.canPlay("booster"));
    EXPECT_TRUE(center.canPlay("rocket_up"));
}

TEST_F(ActivityCenterTest, AnEntrysOwnEndGoesBeforeTheServersOnlyWhileItIsEnabled) {
    logIn({"activity on booster for 600"});
    // Captured by reference, so the entry's condition can be switched later without replacing the
    // function.
    bool enabled = true;
    entry("booster").enable_func = [&] { return enabled && activityCenter().canPlay("booster"); };
    entry("booster").end_time = [] { return serverSeconds() + 1'000'000; };
    EXPECT_EQ(activityCenter().getActivityLeftTime("booster"), 1'000'000);
    // Asking by type goes past the entry's own end and still gives the server's 600 seconds at
    // most.
    EXPECT_LE(activityCenter().getActivityRealLeftTimeByType(3), 600);
    enabled = false;
    EXPECT_LE(activityCenter().getActivityLeftTime("booster"), 600);
    // After an empty schedule the time left is -1 while canPlay still answers true, so neither may
    // be worked out from the other.
    takeSchedule(R"({"activity": []})");
    EXPECT_TRUE(activityCenter().canPlay("booster"));
    EXPECT_EQ(activityCenter().getActivityLeftTime("booster"), -1);
}

TEST_F(ActivityCenterTest, AScheduleIsTakenApartIntoTheDaysLists) {
    logIn();
    // Has to be set before the schedule is taken. The wheel's record also asks for hottoday, yet
    // booster must get the place.
    entry("wheel").enable_func = [] { return false; };
    const int hidden = entry("wheel").id();
    // Two of the five items can't be used, one without a type and one that is no record. They must
    // be passed over without losing the three that follow.
    takeSchedule(R"({"lobby_footer": [7], "activity": [{"dialog": 9}, "nonsense",
        {"type": 1, "dialog": 3, "center_order": 2},
        {"type": 3, "dialog": 3, "popup": 1, "hottoday": 1, "store": 1, "center_order": 1},
        {"type": )" +
                 std::to_string(hidden) + R"(, "dialog": 1, "hottoday": 1, "center_order": 3}]})");
    const DailyLists& lists = activityCenter().lists();
    EXPECT_EQ(lists.lobbyDisplayList.size(), 3u);
    EXPECT_EQ(lists.loginPopupList, (std::map<int, std::string>{{3, "booster"}}));
    EXPECT_EQ(lists.hottodayName, "booster");
    EXPECT_EQ(lists.footerIconList, std::vector{7});

    // The activity from which the store was entered goes first, although its center_order is 3.
    // The others follow by their own order, booster with 1 and new_theme with 2.
    activityCenter().enterStoreActivity = "wheel";
    std::string names;
    for (const auto& each : activityCenter().getActivityCenterOrderData()) names += each.activity_name + " ";
    EXPECT_EQ(names, "wheel booster new_theme ");

    // `lists` refers to the center's own lists, so it shows the change. The day's lists are
    // emptied, the footer falls back to seven icons, and the store's main activity stays.
    takeSchedule("{}");
    EXPECT_TRUE(lists.lobbyDisplayList.empty() && lists.popupList.empty() && lists.hottodayName.empty());
    EXPECT_EQ(lists.storeMainActivity, "booster");
    EXPECT_EQ(lists.footerIconList.size(), 7u);
    EXPECT_TRUE(activityCenter().getActivityData(hidden)) << "the records stay";
}

TEST_F(ActivityCenterTest, TheInboxIsRefreshedWhenOneOfItsActivitiesStartsOrEnds) {
    // Counts the requests for a refresh and does nothing else.
    struct Inbox : GiftControl {
        int refreshed = 0;
        void refreshGiftList(bool) override { ++refreshed; }
    };
    logIn();
    const int& refreshed = app().replace<Inbox>().refreshed;
    // The first schedule brings two inbox activities and causes one refresh. Adding type 3 causes
    // none, and the loss of 50008 causes the second.
    takeSchedule(R"({"activity": [{"type": 20053}, {"type": 50008}]})");
    takeSchedule(R"({"activity": [{"type": 20053}, {"type": 50008}, {"type": 3}]})");
    EXPECT_EQ(refreshed, 1);
    takeSchedule(R"({"activity": [{"type": 20053}]})");
    EXPECT_EQ(refreshed, 2);
}

TEST_F(ActivityCenterTest, EachHookHasItsOwnMembersAndTheirPlaceAroundTheSchedule) {
    logIn();
    auto& early = app().replace<Listening<ActivityComponent_LaborDay>>();
    auto& late = app().replace<Listening<ActivityComponent_Halloween>>();
    const Value record = Value::map({{"type", 3}, {"end_time", serverSeconds() + 600}});
    // The schedule travels inside the login's answer, so this one command shows who hears the
    // login before it is taken and who hears it after.
    systems().oncmd("login", Value::map({{"daily_config", Value::map({{"activity", Value::list({record})}})}}));
    for (const char* command : {"keepalive", "consume_chips", "collect_store"}) systems().oncmd(command, Value::map());
    using Heard = std::vector<std::string>;
    // This component gets neither keepalive nor consume_chips. The names heard are those of the
    // hooks, so the other one notes keep_alive and collect_store_prize where the commands are
    // keepalive and collect_store.
    EXPECT_EQ(early.heard, (Heard{"login before", "schedule after", "collect_store after"}));
    EXPECT_EQ(late.heard, (Heard{"schedule after", "login after", "keep_alive after", "consume_chips after",
                                 "collect_store_prize after"}));
}

TEST_F(ActivityCenterTest, ALoginDropsListenersAndRecordsAndTheDaysFirstTheEntryCounts) {
    logIn();
    ActivityCenterControl& center = activityCenter();
    int heard = 0;
    center.listenEvent("guide_index", "test", [&] { ++heard; });
    center.setActivityDataById(60036, "data", 1);
    // An empty value doesn't erase the stored 1.
    center.setActivityDataById(60036, "data", {});
    EXPECT_EQ(center.getActivityDataById(60036, "data"), 1);
    // A stored list that can't be parsed has to count as empty, so that counting can begin again.
    libMM::setStringForKey("enter_theme_count_list", "[broken");
    center.addEnterThemeCounts(122);
    // 122 and 622 share one count, which therefore stands at 2.
    center.addEnterThemeCounts(622);

    center.reset();
    center.updateEvent("guide_index");
    EXPECT_EQ(heard, 0);
    EXPECT_FALSE(center.getActivityDataById(60036, "data"));
    // The counts outlive the reset and a second login of the day. Only a daily_login_count of 1,
    // the day's first, clears them.
    systems().oncmd("login", Value::map({{"daily_login_count", 2}}));
    EXPECT_EQ(center.getEnterThemeCounts(122), 2);
    systems().oncmd("login", Value::map({{"daily_login_count", 1}}));
    EXPECT_EQ(center.getEnterThemeCounts(122), 0);
}

TEST_F(ActivityCenterTest, PartsOfScreensFollowTheirActivities) {
    logIn({"activity on status_boost_birthday for 600"});
    EXPECT_TRUE(activityCenter().canShowPart("vip", "levelup"));
    EXPECT_GT(activityCenter().getPartLeftTime("header", "sale"), 500);
    EXPECT_FALSE(activityCenter().canShowPart("header", "gift"));
    // An unknown screen is answered with false, like a known part without a running activity.
    EXPECT_FALSE(activityCenter().canShowPart("nowhere", "gift"));
    EXPECT_FALSE(activityFacts().canPlayConfig("multi_madness"));
}

TEST_F(ActivityCenterTest, AnActivitysPackageIsItsSlotsItsSkinsOrItsOwn) {
    logIn();
    // Most packages are keyed by the slot's number. c_21017 puts an "f" before it, and
    // archer_booster_upgrade ignores it and uses a name.
    struct {
        const char* activity;
        Package package;
    } const cases[] = {{"mega77", {DOWNLOAD_TYPE::MEGA77, 102}},
                       {"mega77_extend", {DOWNLOAD_TYPE::MEGA77_EXTEND, 102}},
                       {"new_theme", {DOWNLOAD_TYPE::NEWTHEME, 102}},
                       {"theme_video", {DOWNLOAD_TYPE::NEWTHEME, 102}},
                       {"theme_pre_sale", {DOWNLOAD_TYPE::THEMEPRESALE, 102}},
                       {"mission_store", {DOWNLOAD_TYPE::MISSIONSTORE, 102}},
                       {"c_21017", {DOWNLOAD_TYPE::C_21017, "f102"}},
                       {"archer_booster_upgrade", {DOWNLOAD_TYPE::SYSTEM, "archer_booster"}}};
    for (const auto& [activity, package] : cases) {
        const ActivityPackage own = activityDownloads().getDownKeyAndDownTypeEnumByAcName(activity, 102);
        EXPECT_EQ(Package(own.type, own.key), package) << activity;
    }
}

TEST_F(ActivityCenterTest, TheStandardButtonsStandAtTheirPlaces) {
    logIn();
    Node parent;
    const Button* button = getActivityCommonButtonV2(parent, {.btn_type = 6, .pos_type = 2, .pos_x = 67});
    ASSERT_TRUE(button);
    // The x is the one passed in; the y comes from the standard place.
    EXPECT_EQ(button->position(), (Vec2{67, -236}));
    EXPECT_TRUE(getActivityCommonButton(parent, {.btn_type = 4, .languageConfig = {{"COMMON_BUTTON.ok"}}}));
    // A button that can't be made is reported as null, so callers have to check the pointer.
    EXPECT_FALSE(getActivityCommonButton(parent, {.btn_type = 5}));
}

TEST_F(ActivityCenterTest, ASideIconComesAndGoesWithItsCondition) {
    logIn();
    bool shows = true;
    // Announced before the icon is added, because its description gives no place.
    expectFault("side icon megaball: it has no place");  // only its own refresh shows it
    // The condition is asked again at each refresh, and `shows` is captured by reference so the
    // test can flip it.
    sideIcons().add({.activity = "megaball", .shows = [&] { return shows; }});
    const auto isThereAfterRefresh = [] {
        sideIcons().refresh("megaball");
        return sideIcons().getNode("megaball") != nullptr;
    };
    EXPECT_FALSE(isThereAfterRefresh()) << "not in the lobby";
    // Walks into a slot and waits for its spin button, because the icon doesn't appear in the
    // lobby even when its condition holds.
    for (const char* line : {"tap theme_102", "wait scene PlayScene", "wait node btn_spin", "wait 3"}) step(line);
    EXPECT_TRUE(isThereAfterRefresh());
    shows = false;
    EXPECT_FALSE(isThereAfterRefresh());
    shows = true;
    EXPECT_TRUE(isThereAfterRefresh());
}

TEST_F(ActivityCenterTest, TheRotationRunsEachRowOnItsDays) {
    logIn({"on calendar"});
    const server::Calendar& calendar = gameServer().calendar();
    int days = 0;
    // The clock moves in the loop's header, so a day without the activity, which leaves by
    // continue, still advances it.
    for (int day = 0; day < server::Calendar::kRotationDays; ++day, gameServer().advanceClock(86400)) {
        const auto run = calendar.find("mega77");
        if (!run) continue;
        ++days;
        EXPECT_EQ(run->end - run->start, 2 * 86400) << "days that follow each other are one run";
    }
    // Four days at two days a run make two runs.
    EXPECT_EQ(days, 4) << "two runs";
}

// The server's shared rules, on an activity that the test makes of them.
TEST_F(ActivityCenterTest, ATrackPaysEachPrizeOnceAndItsChangesArePushed) {
    using namespace server;
    // A new Track is built for each request over the activity's saved state, so points and
    // collected prizes live there and not in the object. Two points open prizes of 1 and 10, four
    // points open 100 and 1000; the second of each pair needs the paid track.
    const auto track = [](ActivityPlay& play) {
        return Track(play.state, {{2, coinPrize(1), coinPrize(10)}, {4, coinPrize(100), coinPrize(1000)}});
    };
    logIn({"activity on megaball"});
    ActivityFeature feature(gameServer().commands(), {"megaball"});
    feature.addBlock("test_points", {"status_sync"}, [=](ActivityPlay& play) { return Value(track(play).points()); });
    feature.add("test_score", [=](ActivityPlay& play) { return Value::map({{"passed", track(play).add(3)}}); });
    feature.add("test_collect", [=](ActivityPlay& play) {
        return track(play).collect(play.request, play.request.data["step"].asInt());
    });
    feature.add("test_all", [=](ActivityPlay& play) { return track(play).collectAll(play.request); });
    // Unlike the commands above, this one is also answered while the activity is off.
    feature.addAnyTime("test_waiting",
                       [](ActivityPlay& play) { return WaitingResult(play.state).collect(play.request); });
    for (const char* command : {"test_score", "test_collect", "test_all", "test_waiting"})
        systems().addRoutes({{command, [](const Value&) {}}});
    auto& listener = app().replace<Listening<ActivityComponent_LaborDay>>();
    // Gives the change of the balance, so the starting sum doesn't matter. The second of play lets
    // the answer arrive.
    const auto won = [&](const char* command, int step = 0) {
        const int64_t before = account().balance();
        potp().send(command, Value::map({{"step", step}}));
        play(1);
        return account().balance() - before;
    };

    won("test_score");
    EXPECT_EQ(listener.last["test_points"], 3);
    // Three points open only step 0. Step 1 needs four, and -1 and 7 are outside the track; each
    // must pay nothing.
    for (const int step : {-1, 1, 7}) EXPECT_EQ(won("test_collect", step), 0) << step;
    EXPECT_EQ(won("test_collect"), 1);
    EXPECT_EQ(won("test_collect"), 0);
    // The collects left the points at 3, so the block had nothing new to send.
    EXPECT_EQ(listener.heard.size(), 1u) << "only changes are pushed";
    won("test_score");
    order("set megaball.paid true");
    // Six points now open both steps, and the free prize of 1 is already taken: 10 + 100 + 1000 =
    // 1110.
    EXPECT_EQ(won("test_all"), 1110);
    EXPECT_EQ(won("test_all"), 0);

    // Put straight into the activity's state before its run ends. It has to outlast the new run,
    // which starts the points again at 3 and not at 9, and is then paid once while the activity is
    // off.
    WaitingResult(account().edit("megaball")).put(coinPrize(5));
    order("activity off megaball");
    order("activity on megaball");
    won("test_score");
    EXPECT_EQ(listener.last["test_points"], 3) << "a new run begins anew";
    order("activity off megaball");
    EXPECT_EQ(won("test_waiting"), 5);
    EXPECT_EQ(won("test_waiting"), 0);
}

}
