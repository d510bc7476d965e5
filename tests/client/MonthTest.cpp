// The calendar and the switches of a player's game, with everything on.

#include "rig/Journey.h"
#include "rig/PopupSteps.h"
#include "server/GameServer.h"
#include "server/Tables.h"
#include "src/Common/GameScene.h"
#include "src/Common/ThemePause.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCards.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Journey/ShownNodes.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

#include <regex>
#include <set>

namespace ravo {

namespace {

// The calendar repeats after this many days. The tests count days within one rotation and split it
// into weeks.
constexpr int kMonthDays = server::Calendar::kRotationDays;
constexpr int64_t kMonthDaySeconds = 86400;

struct MonthTest : LiveGame {
    // Given before a test logs in, so the first login already finds the activities switched on.
    MonthTest() { order("on all"); }

    /// Nobody counts as having been away meanwhile.
    void goToDay(int day) {
        // today() is in seconds. This turns it into the day's place in the rotation.
        const int64_t today = gameServer().today() / kMonthDaySeconds % kMonthDays;
        // The clock moves forward here, never back: from day 2 to day 5 by 3 days, from day 5 to
        // day 2 by kMonthDays - 3, and to the same day by 0. Adding kMonthDays before the
        // remainder keeps the result from being negative, and a day beyond the rotation wraps
        // round.
        order("clock " + std::to_string((day - today + kMonthDays) % kMonthDays * kMonthDaySeconds));
        order("set comeback {}");
    }

    // Keeps the order of the lobby and any name that occurs twice. The weekly test needs both,
    // since it compares two lists and looks for duplicates.
    static std::vector<std::string> cards() {
        std::vector<std::string> names;
        for (const ActivityPlace& place : lobbyActivityPlaces())
            for (const AdCard& card : place.cards) names.push_back(activityCenter().getActivityName(card.type));
        return names;
    }

    void expectCardLeadsSomewhere(const std::string& name) {
        SCOPED_TRACE(name);
        step("card " + name);
        tap("card_" + name + ".btn");
        // Some cards open a popup and others leave for a slot, so either counts as an answer.
        const auto hasAnswered = [] { return frontDialog() || !isInLobby(); };
        EXPECT_TRUE(journey().waitFor(3, "an answer", hasAnswered).empty());
        // A notice that something comes soon would pass as an answer above, yet it leads nowhere.
        EXPECT_FALSE(showsText("soon"));
        step("close popups");
        // A card with a popup is done here. From a slot he has to go back to the lobby first,
        // where the next card can be tapped, and popups are closed on both sides of the way
        // because they could cover the buttons.
        if (isInLobby()) return;
        for (const char* line :
             {"wait node btn_spin", "wait 4", "close popups", "tap btn_lobby", "wait scene LobbyScene", "close popups"})
            step(line);
    }
};

/// Its parameter is a week: they run side by side.
struct MonthWeekTest : MonthTest, testing::WithParamInterface<int> {
    /// Takes what the popup gives for free today, and reads what it says then.
    void expectNoPromiseBeyond(const std::string& name, int days) {
        // The first pattern finds texts such as "Next gift comes" or "tomorrow". The second is
        // tied to the start of the text and captures the number, so "Day 8" gives 8.
        const std::regex promise("tomorrow|[Nn]ext .* (comes|is ready)"), dayNumber("^Day ([0-9]+)");
        // The buttons that may hold something free, in the order in which they are tried. Each one
        // tapped is taken out, so the loop ends after five taps at the latest.
        std::vector<std::string> left{"btn_guide", "btn_collect", "btn_spin", "btn_share", "line1.btn"};
        while (true) {
            // Opened anew in each round, so that what the popup says after something was collected
            // is judged too.
            activityPopups().showActivityDialog(name, 0, {}, true);
            play(1);
            for (const std::string& text : shownTexts()) {
                std::smatch day;
                EXPECT_FALSE(std::regex_search(text, promise)) << text;
                if (std::regex_search(text, day, dayNumber)) {
                    // For a run of 7 days "Day 7" passes and "Day 8" fails.
                    EXPECT_LE(std::stoi(day[1]), days);
                }
            }
            const auto isFree = [&](const std::string& button) {
                // A label that starts with a dollar sign is a price, and bought things are not
                // part of what the day gives for free.
                return shown(button) && !textOf(button + ".label").starts_with('$');
            };
            const auto button = std::ranges::find_if(left, isFree);
            if (button == left.end()) break;
            tap(*button);
            // The name is used for the tap before this, since erasing makes the iterator invalid.
            left.erase(button);
            play(2);
            step("close popups");
        }
        // The break skips the step at the end of the loop, so the popup of the last round is still
        // open here.
        step("close popups");
    }

    /// What ends has a clock, and what always runs has none.
    void expectClocksOfToday() {
        for (const server::ActivityRun& run : gameServer().calendar().running(30)) {
            // These rows are for players who come back, and goToDay() sees to it that this one
            // does not count as such.
            if (run.fields.has("returning_only")) continue;
            const std::string name = activityCenter().getActivityName(run.id);
            // A row without days in the calendar table has no end. The check works both ways: such
            // a row may not show a time left, and a row with days must show one.
            const bool isAlwaysOn = !gameServer().tables().calendar()[name].has("days");
            EXPECT_EQ(activityCenter().getShownLeftTime(name).has_value(), !isAlwaysOn) << name;
        }
    }
};

/// Rows that not every player is offered, and the orders that make one who is.
struct SpecialRow {
    const char* name;
    std::vector<std::string> orders;
};
// IsForSomebody puts the server's time in place of NOW, and the time an hour later in place of
// SOON.
constexpr const char* kHasReturned = R"(set comeback {"returned_at": NOW})";
// These names are excused in ARowOpensWithItsFeatureAndPromisesNothingBeyondItsRun when its
// ordinary player is not offered them. In return SpecialRowTest has to show for each that its
// orders make a player who is. An entry without fitting orders would fail there.
const SpecialRow kSpecialRows[] = {
    {"novice_fund", {"level 10"}},
    {"veteran_fund", {"level 100"}},
    {"bingo_olivia_challenge", {R"(set challenge.choice "bingo")"}},
    {"cooking_rebates", {R"(set challenge.choice "cooking")"}},
    {"special_grade_bundle", {R"(set special_grade_bundle.bundles {"30": {"level": 30, "end_time": SOON}})"}},
    {"blind_box_promotion", {"set blind_box_promotion.end SOON"}},
    {"welcome_home_v2", {kHasReturned}},
    {"welcome_back_bundle", {kHasReturned}},
    {"welcome_back_upgrade", {kHasReturned}},
    {"welcome_back_moneybank", {kHasReturned}},
    {"welcome_back_new_functions", {kHasReturned}},
    {"comeback_user", {kHasReturned}}};

struct SpecialRowTest : MonthTest, testing::WithParamInterface<SpecialRow> {};

bool isOffered(const std::string& name) {
    // The boost has no card: it shows in a slot, at the bet.
    return activityCenter().canPlay(name) &&
           (name == "spin_multiplier_boost" || activityCenter().getActivityEnableByID(name));
}

}

TEST_F(MonthTest, EachActivityThatCanBePlayedHasItsTurn) {
    // The set of skins that ran starts with these names, so an activity with one of them passes
    // the last check without a turn in the calendar.
    const std::set<std::string> kNever = {
        // It would lock one of three slots.
        "theme_pre_sale",
        // Only who has the newer spin multiplier would see it, and this one has no end.
        "spin_multiplier_change",
        // A farewell, a look that has no art, and the older form of welcome_home_v2.
        "spinup_close", "lobby_style", "welcome_home",
        // They belong to features that the game lacks.
        "c_21085", "stamp_coupon", "byd_spin_restaurant", "lounge_publicity", "club_booster", "halloween_prize_hunt",
        // They need a fan page, a live show or a text message.
        "daily_coins_ins", "daily_coins_fb", "live_show", "thanks_giving_live_show", "bind_phone_number_common"};
    logIn();
    std::set<std::string> ran = kNever;
    const server::Calendar& calendar = gameServer().calendar();
    // One whole rotation. The clock moves on together with the counter, so it does not matter on
    // which day of the rotation the test begins.
    for (int day = 0; day < kMonthDays; ++day, gameServer().advanceClock(kMonthDaySeconds)) {
        for (const auto& [first, activity] : gameServer().commands().activities()) {
            const auto& skins = activity.skins;
            const auto isOn = [&](const std::string& skin) { return calendar.find(skin).has_value(); };
            std::ranges::copy_if(skins, std::inserter(ran, ran.end()), isOn);
            EXPECT_LE(std::ranges::count_if(skins, isOn), 1) << first << " has one record for all its skins";
        }
        EXPECT_TRUE(calendar.find("xmas_tree") || !calendar.find("christmas_raffle")) << "it gives stars for the tree";
        EXPECT_FALSE(calendar.find("c_21085") && calendar.find("buy_one_get_two_free")) << "both send labor_day";
    }
    // It is enough that one of an activity's skins ran on some day.
    for (const auto& [first, activity] : gameServer().commands().activities())
        EXPECT_TRUE(std::ranges::any_of(activity.skins, [&](const std::string& skin) { return ran.contains(skin); }))
            << first << " needs a row in res/config/calendar";
}

TEST_F(MonthTest, WhatMarksTheMoneyBankAddsCoinsToIt) {
    logIn();
    // A set, because the same activity may be listed for more than one of the three places.
    std::set<std::string> marks;
    for (const auto& [place, part] :
         {std::pair("moneybank", "special_offer"), {"moneybank", "booster"}, {"footer", "moneybank"}})
        for (const std::string& name : activityCenter().getPartActivityList(place, part)) marks.insert(name);
    int marked = 0;
    for (int day = 0; day < kMonthDays; ++day, gameServer().advanceClock(kMonthDaySeconds)) {
        for (const server::ActivityRun& run : gameServer().calendar().running()) {
            const std::string name = activityCenter().getActivityName(run.id);
            if (!marks.contains(name)) continue;
            ++marked;
            EXPECT_GT(run.fields["bank_bonus"].asInt(), 0) << name;
        }
    }
    // Without this the test would also pass if none of the marking activities ran in the whole
    // rotation.
    EXPECT_GT(marked, 0);
}

TEST_F(MonthTest, ActivitiesOpenWithThePlayersLevel) {
    logIn();
    goToDay(0);
    // Compared with 0, level 1 needs at least one card, and the check in the loop allows it two at
    // most. Each later level has to bring more cards than the one before, not just as many.
    size_t before = 0;
    for (const int level : {1, 4, 10, 15}) {
        logIn({"level " + std::to_string(level)});
        play(3);
        EXPECT_GT(cards().size(), before) << "level " << level;
        before = cards().size();
        if (level == 1) {
            EXPECT_LE(before, 2u);
        }
    }
}

TEST_P(MonthWeekTest, ALoginBringsFewPopupsAndEachCardLeadsSomewhere) {
    constexpr size_t kLeastCards = 5, kMostCards = 14, kMostFooterEntries = 9;
    // Week 2, for example, covers the days 14 to 20.
    const int firstDay = 7 * GetParam();
    logIn();
    for (const int daysBefore : {6, 1}) {  // he has seen what opened on the way to his level, and his fund is over
        // For week 0 these are the last days of the rotation, and adding kMonthDays keeps the
        // number from being negative. From the first of the two days to the second the clock moves
        // by 5 days, and from there to firstDay by 1.
        goToDay(firstDay + kMonthDays - daysBefore);
        logIn({"level 30"});
        step("close popups");
    }

    // Kept for the whole week, so an activity that runs for several days is tapped once and not
    // daily.
    std::set<std::string> tapped;
    for (int day = firstDay; day < firstDay + 7; ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        goToDay(day);
        // The lucky star's week may fall on any day. Who has bought the daily gift's booster is led to that too.
        logIn({"set lucky_star {}", "set daily_gift.booster true"});
        expectClocksOfToday();
        step("close popups 3");
        const std::vector<std::string> names = cards();
        EXPECT_GE(names.size(), kLeastCards) << testing::PrintToString(names);
        // Moves the clock by nothing and is there for the keep-alive that comes with it, after
        // which the lobby must show the same cards in the same order.
        step("server clock 0");
        EXPECT_EQ(cards(), names) << "after a keep-alive";
        EXPECT_LE(names.size(), kMostCards) << testing::PrintToString(names);
        // A set drops repeated names, so equal sizes mean that no activity has two cards.
        EXPECT_EQ(std::set(names.begin(), names.end()).size(), names.size()) << testing::PrintToString(names);
        EXPECT_LE(LobbyFooterControl::getInstance().shown().size(), kMostFooterEntries);
        for (const ActivityPlace& place : lobbyActivityPlaces()) {
            const std::string name = activityCenter().getActivityName(place.cards.front().type);
            // The size is tested before the name is inserted. An activity that shares its place
            // with others is therefore not marked as tapped, and gets its turn on a later day when
            // it stands there alone.
            if (place.cards.size() == 1 && tapped.insert(name).second) expectCardLeadsSomewhere(name);
        }
        step("expect ledger");
    }
}

TEST_P(MonthWeekTest, ARowOpensWithItsFeatureAndPromisesNothingBeyondItsRun) {
    // Bought on the last day, they still bring a prize a day.
    const std::set<std::string> kOutlastTheRun = {"pay_to_sign_in", "four_hours_to_check_in"};
    const int64_t challengeLevel = gameServer().tables().table("feature_levels")["challenge"].asInt();
    logIn();
    goToDay(7 * GetParam());
    logIn({"level 30"});
    step("popup store");  // who has seen it gets the beginner's coupon
    for (int day = 7 * GetParam(); day < 7 * GetParam() + 7; ++day) {
        goToDay(day);
        // He has played what the day has to give.
        logIn({"set game_master_day.points 20", R"(set birthday_treasure.eggs {"4": true})"});
        step("close popups");
        for (const auto& [key, row] : gameServer().tables().calendar().fields()) {
            const std::string name = Value(key).asText();
            const std::optional<server::ActivityRun> run = gameServer().calendar().find(name);
            // Takes a row on the last day of its run, when nothing more may be promised: one that
            // ends within 86400 seconds from the start of today is examined, one that ends later
            // is left for a later day.
            if (!run || run->end > gameServer().today() + kMonthDaySeconds) continue;
            SCOPED_TRACE("day " + std::to_string(day) + ": " + name);
            // A row may open at a higher level than its activity but not at a lower one, where the
            // player would be led to something still locked.
            EXPECT_GE(run->level, activityCenter().getActivityUnlockLevel(name));
            // An entry that belongs to a game is bound by the level of the challenges as well.
            if (!ActivityCenterControl::getEntry(name)->game.empty()) EXPECT_GE(run->level, challengeLevel);
            EXPECT_TRUE(isOffered(name) || std::ranges::count(kSpecialRows, name, &SpecialRow::name));
            // A run of 604800 seconds gives 7, the highest day number that its popup may name.
            const int64_t days = (run->end - run->start) / kMonthDaySeconds;
            if (!kOutlastTheRun.contains(name)) expectNoPromiseBeyond(name, static_cast<int>(days));
        }
    }
}

TEST_P(SpecialRowTest, IsForSomebody) {
    const auto& [name, orders] = GetParam();
    // Goes from day to day until the row runs, so each name in kSpecialRows needs a row in the
    // calendar for the loop to end. goToDay() also empties comeback, which is why the row's own
    // orders have to come after it.
    for (int day = 0; !gameServer().calendar().find(name); ++day) goToDay(day);
    // Stands before the row's orders, so that one of them can override it, as level 10 does for
    // novice_fund.
    order("level 30");
    for (std::string text : orders) {
        // Read after the day was chosen, since the clock has moved by whole days until then and an
        // earlier time would no longer be now.
        const int64_t now = static_cast<int64_t>(gameServer().now());
        text = std::regex_replace(text, std::regex("NOW"), std::to_string(now));
        order(std::regex_replace(text, std::regex("SOON"), std::to_string(now + 3600)));
    }
    // The orders change the player on the server, and this login brings the client what they
    // changed.
    logIn();
    step("close popups");
    EXPECT_TRUE(isOffered(name));
}

// GoogleTest takes letters, digits and underscores in the name of a parameter, so the names of the
// rows have to keep to these and be unique.
INSTANTIATE_TEST_SUITE_P(Month, SpecialRowTest, testing::ValuesIn(kSpecialRows),
                         [](const auto& row) { return std::string(row.param.name); });

TEST_P(MonthWeekTest, NothingEndsAutomaticSpins) {
    // In seconds: twenty minutes, or 12 seconds on average for each of the 100 spins, with the
    // free ones in between included.
    constexpr double kLongest = 20 * 60;
    logIn();
    for (int day = 7 * GetParam(); day < 7 * (GetParam() + 1); ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        goToDay(day);
        // The balance has to last for 100 paid spins, as running out of coins would end them too.
        logIn({"level 15", "coins 1000000000"});
        step("close popups");
        for (const char* line :
             {"tap theme_101", "wait node btn_spin", "wait 4", "close popups", "hold btn_spin", "wait 1"})
            step(line);
        // Free spins are sent with the same command but are not part of the 100, so the spins
        // whose free_spins is 0 are the ones counted.
        const auto paidSpins = [this] {
            return std::ranges::count_if(sent("batch_spin"), [](const Value& spin) { return spin["free_spins"] == 0; });
        };
        // The days before have sent spins as well, so the difference is what counts.
        const auto before = paidSpins();
        tap("btn_100");
        // Having left the slot ends the wait too. If something leads him away, the test goes on at
        // once to the count below, which then falls short of 100, instead of waiting for the full
        // twenty minutes.
        const auto isDone = [] { return !playedTheme() || !playedTheme()->isAutoSpinning(); };
        EXPECT_EQ(journey().waitFor(kLongest, "the last spin", isDone), "");
        play(1);
        EXPECT_EQ(paidSpins() - before, 100);
        step("close popups");  // after the last spin they wait for him
        step("expect ledger");
    }
}

// Range() leaves out its end, so a rotation of 28 days would give the weeks 0 to 3. The division
// drops a remainder, so the rotation has to be made of whole weeks for each day to be visited.
INSTANTIATE_TEST_SUITE_P(Month, MonthWeekTest, testing::Range(0, kMonthDays / 7));

}
