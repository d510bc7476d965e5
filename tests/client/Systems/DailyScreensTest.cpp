/*
 * Plays the daily bonus, multiplier, stamp and scratch features against a server whose clock and
 * answers the tests control. logIn sets up the account, spins and taps move it on, and pushing the
 * server clock makes a day pass in moments. Records and balances are read before an action where
 * the expected payout depends on them. The last tests need less: layouts are compared as they go
 * through languages, and ordinals are plain text.
 */
#include "server/Account.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Multiplier/SpinMultiplier.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeController.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeDialogs.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

#include <algorithm>
#include <functional>

namespace ravo {

namespace {

struct DailyScreensTest : CommandWalk {
    /// One paid spin in a slot, and back to the lobby.
    void spinOnce() {
        // The loss is ordered before the tap, so the spin brings no win that would have to be
        // collected.
        for (const char* line : {"tap theme_101", "wait node btn_spin", "wait 5", "server slot lose", "tap btn_spin",
                                 "wait 6", "tap btn_lobby", "wait scene LobbyScene", "wait 2"})
            step(line);
    }
    void takeStamp() {
        dailyPrize().sendCollect({});
        play(1);
    }
};

}

TEST_F(DailyScreensTest, AFullBarWaitsForTheNextRowsLevel) {
    logIn({"on daily multiplier", "level 5", "set multiplier.row 4", "set multiplier.spins 79"});
    // 79 and this spin fill the bar, but level 5 is too low for the next row, so the multiplier
    // stays at 10. At level 10 one more spin moves it to 15.
    spinOnce();
    EXPECT_EQ(dailyBonus().getSocDailyBonusMultiplier(), 10);
    EXPECT_EQ(SpinMultiplier::current().percent(), 100);

    logIn({"level 10"});
    spinOnce();
    EXPECT_EQ(dailyBonus().getSocDailyBonusMultiplier(), 15);
}

TEST_F(DailyScreensTest, TheTopRowsBarRestartsTheCountDown) {
    logIn({"on daily multiplier", "level 30", "set multiplier.row 10", "set multiplier.spins 499"});
    // Taken before the spin, whose own waits last 13 seconds and more, so the jump below lands
    // past the old midnight. The 150 survives it because the full bar started the count anew; a
    // further day brings it to 1.
    const double untilMidnight = SpinMultiplier::current().timeLeft();
    spinOnce();
    step("server clock " + std::to_string(static_cast<int>(untilMidnight)));
    play(1);
    EXPECT_EQ(dailyBonus().getSocDailyBonusMultiplier(), 150);
    step("server clock 86400");
    play(1);
    EXPECT_EQ(dailyBonus().getSocDailyBonusMultiplier(), 1);
}

TEST_F(DailyScreensTest, AScratchThatGotReadyWhileTheComputerSleptIsPaid) {
    logIn({"on daily", "level 45"});
    tap("wheel");
    play(3);
    for (int scratch = 1; scratch <= 2; ++scratch) {
        const int64_t before = account().balance();
        tap("rewards_node_3.btn_collect");
        play(2);
        tap("collect_btn");
        play(6);
        EXPECT_GT(account().balance(), before);
        step("expect ledger");
        // Time jumps without a frame being played, as in sleep; the screen has to catch up during
        // the 15 seconds after.
        app().manualClock()->advance(8 * 3600);
        play(15);
    }
}

TEST_F(DailyScreensTest, WhatHeHasTappedIsNotOfferedAgainByASlowServer) {
    logIn({"on daily", "daily win 5", "level 20"});
    const auto beginSlowCollect = [this](const char* button) {
        // The keep-alive goes out before the tap, so its answer may bring a state older than the
        // collect. With a delay of 3 seconds, the 4 seconds played here let it arrive, and it must
        // not make the bonus ready again.
        order("delay 3");
        potp().send(KEEP_ALIVE, Value::map());  // its answer will come after the tap
        play(0.5);
        tap(button);
        play(3.5);
    };
    for (const char* line : {"tap wheel", "wait 3", "tap rewards_node_3.btn_collect", "wait 2"}) step(line);
    beginSlowCollect("collect_btn");
    EXPECT_FALSE(dailyBonus().isReady(TimedReward::Blue));
    order("delay 0");
    play(5);

    for (const char* line : {"tap rewards_node_1.content_root.btn_collect", "wait node top_normal.spin_spine",
                             "tap top_normal.spin_btn", "wait node win_normal.btn_collect", "wait 1.5"})
        step(line);
    beginSlowCollect("win_normal.btn_collect");
    EXPECT_FALSE(dailySlot().isReady());
    order("delay 0");
    play(6);
    EXPECT_FALSE(dailySlot().isReady());
    step("close popups");
    step("expect ledger");
}

TEST_F(DailyScreensTest, RewardsGrowWithThePlayersLevel) {
    logIn({"on daily daily_prize"});
    const double blue = dailyBonus().getCoins(TimedReward::Blue);
    const double firstDay = dailyPrize().record().week[0]["coins"].asNumber();
    logIn({"level 45"});
    EXPECT_GT(dailyBonus().getCoins(TimedReward::Blue), blue);
    EXPECT_GT(dailyPrize().record().week[0]["coins"].asNumber(), firstDay);
}

TEST_F(DailyScreensTest, TheLastStampPaysItsChestOnceAndTheCycleStartsOverNextDay) {
    logIn({"on daily daily_prize", "coins 0", "set daily_prize.total 29"});
    // A copy, because the stamps change the record. The thirtieth stamp pays the day's coins and
    // the last chest; starting from 0 coins, that sum is the whole balance, and the second
    // takeStamp must add nothing.
    const DailyPrizeRecord before = dailyPrize().record();
    takeStamp();
    takeStamp();
    EXPECT_EQ(User::getInstance().getCoins(),
              before.week[before.weekDay]["coins"].asNumber() + before.chests.back().prize["coins"].asNumber());
    EXPECT_EQ(dailyPrize().record().stamps, 30);
    EXPECT_GT(dailyBonus().getTimeLeft(BonusBooster::SlotBlast), 0);

    step("server clock 86400");
    play(1);
    EXPECT_EQ(dailyPrize().record().stamps, 0);
    EXPECT_TRUE(dailyPrize().isOpen());
}

TEST_F(DailyScreensTest, TheReminderComesOnceAtEachEntryUntilTheStampIsTaken) {
    const auto closeReminder = [this] {
        play(2);
        // A failed ASSERT leaves just this lambda; the test goes on after it.
        ASSERT_TRUE(popups().getDialog("daily_prize_force"));
        tap("btn_close");
        play(2);
        EXPECT_TRUE(popups().isFree());
    };
    logIn({"on daily daily_prize"});
    closeReminder();
    spinOnce();
    closeReminder();
    takeStamp();
    spinOnce();
    EXPECT_TRUE(popups().isFree());
}

TEST_F(DailyScreensTest, TheCollectSignLeavesTheSecondPrizeInSight) {
    // y grows upwards, so the smallest y in the subtree is the lowest. Node origins are measured,
    // not their edges. The std::function lets the lambda call itself.
    const std::function<float(const Node&)> lowest = [&](const Node& node) {
        float low = node.worldPoint().y;
        for (const auto& child : node.children()) low = std::min(low, lowest(*child));
        return low;
    };
    for (const int day : {3, 5, 7}) {
        logIn({"on daily daily_prize", "set daily_prize {\"total\": " + std::to_string(day - 1) + "}"});
        play(2);
        const std::string prize = "collect_" + std::to_string(day) + ".root.zx.prize_node.";
        const Node* items = shown(prize + "items");
        const Node* sign = shown(prize + "hint.plate");
        ASSERT_TRUE(items && sign) << day;
        EXPECT_GE(lowest(*items), sign->worldPoint({0, sign->size().height}).y) << day;
    }
}

TEST_F(DailyScreensTest, TheStampSurvivesABadLine) {
    walkCommands({{.command = "collect_daily_prize",
                   .orders = {"on daily daily_prize", "set daily_prize.day 0"},
                   .send = [] { dailyPrize().sendCollect({}); }}});
}

TEST_F(DailyScreensTest, AStampThatALineBreakTakesOverMidnightIsStillTheOldDays) {
    logIn({"on daily daily_prize"});
    // Rounding down and taking 4 off leaves 4 to 5 seconds of the old day: enough for two waits of
    // 1, while the 30 seconds offline cross midnight.
    step("server clock " + std::to_string(static_cast<int>(dailyPrize().getTimeLeft()) - 4));
    play(1);
    step("server cut before collect_daily_prize");
    takeStamp();
    step("offline");
    play(30);
    // The cut came before the server got the stamp. When it arrives after midnight it counts for
    // the day it was taken, so the new day's is still open.
    EXPECT_FALSE(account()["daily_prize"].has("total"));
    step("online");
    play(15);
    EXPECT_EQ(account()["daily_prize"]["total"], 1);
    EXPECT_TRUE(dailyPrize().isOpen()) << "the new day's";
    EXPECT_EQ(sent("login").size(), 1u) << "he plays on";
    step("expect ledger");
}

TEST_F(DailyScreensTest, EnglishRestoresALayoutAfterAnotherLanguage) {
    logIn();
    auto& languages = LanguageController::getInstance();
    for (const char* name :
         {"free_bonus_h", "free_bonus_v", "free_bonus_new_h", "free_bonus_new_v", "bonus_item", "info_popup_v",
          "mul_rule_pop_h", "mul_rule_pop_v", "mul_rule_pop_old_h", "mul_rule_pop_old_v", "multiplier_max_mul_pop_h",
          "multiplier_max_mul_pop_v", "multiplier_node_4", "multiplier_node_boost"}) {
        const std::string layout = std::string("free_bonus/ui/") + name;
        const auto plain = CreatorUITools::getInstance().createUi(layout);
        // plain stays as built while restored passes through German and Japanese. English must
        // undo what they moved, or the boxes differ at some path in the table.
        const auto restored = CreatorUITools::getInstance().createUi(layout);
        for (const std::string_view language : {LANGUAGE::GERMAN, LANGUAGE::JAPANESE, LANGUAGE::ENGLISH}) {
            languages.setLanguageKey(language);
            ASSERT_TRUE(languages.updateLanguageByLayout(*restored, layout));
        }
        const Value table = LanguageController::loadTable(std::string("free_bonus/src/LanguageConfig/") + name);
        for (const auto& [path, rows] : table.fields())
            EXPECT_EQ(restored->find(path)->boundingBox(), plain->find(path)->boundingBox()) << name << ": " << path;
    }
}

TEST(DailyScreensTextTest, DaysAsOrdinals) {
    // stoi stops at the first letter, so each text gives its own number. 11 and 13 take TH
    // although 1 and 3 take ST and RD.
    for (const std::string text : {"1ST", "3RD", "8TH", "11TH", "13TH", "22ND", "30TH"})
        EXPECT_EQ(ordinalText(std::stoi(text)), text);
}

}
