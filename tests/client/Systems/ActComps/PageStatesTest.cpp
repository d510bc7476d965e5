// Pages say what is so: also when something is bought, full, waiting, lost or not begun.

#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "tests/client/LiveGame.h"

#include <fmt/format.h>

namespace ravo {

// Starts from a server without the calendar's own activities, so a page shows the state a test has
// ordered and not one that happens to be scheduled. Orders given before the first login already
// apply to it.
struct PageStatesTest : LiveGame {
    PageStatesTest() {
        for (const char* text : {"on all", "off calendar", "level 30"}) order(text);
    }
    void run(std::string_view activity) { order(fmt::format("activity on {} tid=102", activity)); }
    /// What he reads after a login with that record.
    void expectPage(const std::string& popup, const std::string& orderOfState, const std::string& text) {
        SCOPED_TRACE(popup + ": " + text);
        // The new login makes the client read the changed record. Popups that the login opens by
        // itself are closed before the wanted one is opened, or the text could be found on the
        // wrong page.
        logIn({orderOfState});
        step("close popups");
        step("popup " + popup);
        EXPECT_TRUE(showsText(text));
    }
};

TEST_F(PageStatesTest, Activities) {
    struct State {
        const char *activity, *record, *text;
    };
    const State states[] = {
        {"endless_sales", R"({"step": 7, "chests": 1})", "YOUR CHEST IS READY!"},
        {"balloon_challenge", R"({"spins": 50})", "Your balloon is full!"},
        {"jackpot_again_wheel", R"({"waiting": [{"prize": {"coins": 7}, "shown": 0}]})", "Your turn at the wheel!"},
        {"mow_spin", "{}", "Spin in any slot"},
        {"mow_spin", R"({"spins": 10})", "Your turn at the wheel!"},
        {"mow_spin", R"({"spins": 10, "points": 50})", "YOU WON!"},
        {"raffle_winner_new", "{}", "Spin in Night Circus"},
        {"theme_limit_rank", "{}", "Spin in Night Circus"},
        {"halloween_pass", "{}", "Every spin earns a token!"},
        {"halloween_pass", R"({"points": 10})", "On the way to level 2"},
        {"valentine_pass", "{}", "Every spin earns a token!"},
        {"santas_gift", R"({"rewarded": {"0": true, "1": true, "2": true, "3": true}})", "collected everything!"},
        {"store_coupon", "{}", "Redeem it for"},
        {"slot_blast", "{}", "right after your purchase!"},
    };
    // All activities are started before the first record is set, so no start can disturb a record.
    // Rows with the same name then replace each other's record: mow_spin goes from {} to 10 spins
    // to 10 spins with 50 points, and its page from the invitation to the wheel to the win.
    for (const State& state : states) run(state.activity);
    logIn();
    for (const State& state : states)
        expectPage(fmt::format("{}_popup", state.activity), fmt::format("set {} {}", state.activity, state.record),
                   state.text);
}

TEST_F(PageStatesTest, WhatWinsGather) {
    for (const char* activity : {"boosted_wins", "jackpot_again", "rocket_up"}) run(activity);
    logIn();
    // Both activities keep their entries in the one record win_backs, and every set replaces the
    // whole of it. That is how the {} further down gives jackpot_again a fresh start.
    expectPage("boosted_wins_popup", R"(set win_backs {"20104": {"coins": 5}})", "Every win is boosted");
    expectPage("boosted_wins_popup", R"(set win_backs {"20104": {"coins": 999999999}})", "THE BAR IS FULL!");
    expectPage("jackpot_again_popup", "set win_backs {}", "Make any purchase");
    expectPage("jackpot_again_popup", R"(set win_backs {"20105": {"paid": true}})", "when the event ends!");
}

TEST_F(PageStatesTest, WhatPurchasesUseUp) {
    const std::pair<const char*, const char*> offers[] = {{"lucky_charms_blast", "You have taken this offer"},
                                                          {"labor_day_coupon", "You have no coupon left"},
                                                          {"atw_bag_blast", "You have taken them all"}};
    for (const auto& [name, text] : offers) run(name);
    logIn();
    for (const auto& [name, text] : offers) {
        // Checked before the record is used up as well, since an offer that counted as done from
        // the start would make the later check meaningless.
        EXPECT_FALSE(activityPopups().isDone(name)) << name;
        // One record serves the three offers, so it fills both used and banks. The doubled braces
        // are for fmt and reach the server as single ones.
        expectPage(fmt::format("{}_popup", name), fmt::format(R"(set {} {{"used": 3, "banks": 3}})", name), text);
        EXPECT_TRUE(activityPopups().isDone(name)) << name << ": its card stays";
    }
}

/// What counts for less time than the activity runs, or belongs to none.
TEST_F(PageStatesTest, TheClockTellsHowLongSomethingCounts) {
    struct State {
        const char *order, *popup, *clock, *text;
    };
    // 266400 seconds are 74 hours, or 3D 2H, and a moment after the login the clock reads 3D 1H,
    // as for mow_spin. The halloween_store clock reads 1D 1H instead, because earning tokens stops
    // two days before the end. With 93600 seconds, 26 hours, those last two days have begun, and
    // the clock counts to the end itself. What has ended has an empty clock.
    const State states[] = {
        {"activity on halloween_store for 266400", "halloween_store_popup", "1D 1H", "Every spin earns tokens!"},
        {"activity on halloween_store for 93600", "halloween_store_popup", "1D 1H", "Spend your tokens"},
        {"activity on mow_spin for 266400", "mow_spin_popup", "3D 1H", "Spin in any slot"},
        {"activity on christmas_countdown for 266400", "mission_pass_christmas_challenge_main", "3D 1H",
         "Spin to fill"},
        {"activity off christmas_countdown", "mission_pass_christmas_challenge_main", "", "This event has ended."},
        {"on cumulative_purchase", "cumulative_purchase", "6D 23H", "SPEND $49.99"},
    };
    for (const State& state : states) {
        expectPage(state.popup, state.order, state.text);
        EXPECT_EQ(textOf("root.timer.label"), state.clock) << state.popup;
    }
}

TEST_F(PageStatesTest, ThePremiumMission) {
    run("bc_mission");
    logIn();
    // The text is no compile-time constant, so fmt needs fmt::runtime to accept it. The lone {}
    // takes the progress: 0 leaves the mission locked with its counter at 0 / 600K, and 600'000
    // reaches the target, opens it and removes the counter.
    const char* mission = R"(razodod mission 7 {{"type": 9005, "progress": {}, "target": 600000, "exp": 10}})";
    expectPage("bc_mission_popup", fmt::format(fmt::runtime(mission), 0), "Buy coins to unlock");
    EXPECT_TRUE(showsText("0 / 600K"));
    expectPage("bc_mission_popup", fmt::format(fmt::runtime(mission), 600'000), "Your premium mission is open!");
    EXPECT_FALSE(showsText("600K / 600K"));
    order("razodod mission 7 {}");
    expectPage("bc_mission_popup", "set razodod.premium_done true", "You have collected everything!");
    EXPECT_TRUE(activityPopups().isDone("bc_mission")) << "its card stays";
}

TEST_F(PageStatesTest, ARaceThatIsOver) {
    constexpr int kLongerThanARace = 3700;
    order("off lucky_star");  // it comes first at midnight
    run("lup_speed_race");
    logIn();
    step("close popups");
    // Moves the clock past the end of the race while the activity itself still runs, so the page
    // has to tell a finished race from a finished event.
    step(fmt::format("server clock {}", kLongerThanARace));
    step("popup lup_speed_race_popup");
    EXPECT_TRUE(showsText("The race is over. Try the next!"));
    step("close popups");
    order("activity off lup_speed_race");
    // A full day crosses midnight from whatever hour the test started at. With the activity
    // switched off before, a page opening by itself would say that the event has ended, so that
    // text must be missing.
    step("server clock 86400");
    play(12);
    EXPECT_FALSE(showsText("has ended")) << "it opens by itself at midnight";
}

}
