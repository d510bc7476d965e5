/*
 * Covers the seven-day lucky star event: reading its record, the daily gift, the tasks, the guide
 * and what the server refuses. Apart from the record test, the tests play against a server whose
 * state is set by orders and whose clock is moved. The client takes the gift first and the task
 * after it, so most flows call collectGift before they touch a task. Amounts are checked on the
 * client's coins, on the server's account or by the ledger step.
 */
#include "server/GameServer.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/LuckyStar/LuckyStarTasks.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct LuckyStarTest : LiveGame {
    static const LuckyStarRecord& week() { return luckyStar().getLuckyStarData(); }
    // Waits until the gift's dialog is gone, so a later wait for title_node cannot be met by the
    // old one.
    void collectGift() {
        step("wait node title_node");
        play(1);
        tap("btn_collect");
        step("wait gone title_node");
    }
    // A claim takes two taps on btn_collect with a second between them, since the second button
    // has to appear first.
    void claimTask() {
        tap("btn_collect");
        play(1);
        tap("btn_collect");
    }
};

TEST_F(LuckyStarTest, TheRecordIsReadWhateverItLacks) {
    logIn();
    // A record without data still offers task 1 with a target of 1, so callers get a usable task
    // and a target that is not zero.
    const LuckyStarRecord empty;
    EXPECT_EQ(empty.currentTaskNumber(), 1);
    EXPECT_EQ(empty.currentTask().target, 1);
    EXPECT_FALSE(empty.isSignDue());
    EXPECT_EQ(empty.boostCount(1), 0);

    const LuckyStarRecord last(
        json::parse(R"({"prize_index": 99, "all_collected": [0], "task_info": [[], [], [], [], [],
        [[0, 5, 5, {}, 0], [0, 5, 5, {}, 1]],
        [[0, 5, 5, {}, 1], [44, 2, 0, {"coins": 10}, 0, {"coins": 5, "chips": 2}]]]})"));
    // The index 99 is held to the last day, 7.
    EXPECT_EQ(last.today(), 7);
    // The boosts of day 7 come from the tasks of day 6: the first is unclaimed, the second
    // claimed, and that gives 2. Counting claims would give 1.
    EXPECT_EQ(last.boostCount(7), 2) << "the highest claimed task counts";
    // The task has progress 2 against a target of 0, which a plain comparison would call reached.
    EXPECT_FALSE(last.currentTask().isReached()) << "a target of 0 is none";
    EXPECT_EQ(getLuckyStarMissionType(last.currentTask().type), LuckyStarMission::Spin);
    EXPECT_EQ(last.nextClaim().index, 1);
    // The claim joins both rewards: 10 and 5 coins make 15, and the 2 chips come along. The
    // instant reward alone stays at 10.
    EXPECT_EQ(last.nextClaim().prize, json::parse(R"({"coins": 15, "chips": 2})"));
    EXPECT_EQ(last.currentTask().instantReward["coins"], 10);
}

TEST_F(LuckyStarTest, NoGuideStandsBeforeATaskThatIsReached) {
    logIn({"on lucky_star", "lucky_star reach"});
    collectGift();
    tap("btn_collect");  // at once: its hand is gone when the guide would come
    play(2);
    EXPECT_FALSE(shown("guide_1"));
    tap("btn_collect");
    step("wait text \"TASK 2/3\" within 8");
    EXPECT_TRUE(shown("task_node.btn_node.btn_go"));

    tap("box_2.btn_click");
    play(1);
    // The countdown must have no day part, so a letter D in the text would be wrong.
    EXPECT_EQ(textOf("label_ava").find('D'), std::string::npos) << "tomorrow's box unlocks within a day";
}

TEST_F(LuckyStarTest, NoGuidePromisesAGiftForTheDayAfterTheLast) {
    logIn({"on lucky_star"});
    step("wait node title_node");
    // Six days of 86400 seconds, which leads from day 1 to day 7 while the first gift is still
    // open.
    step("server clock 518400");
    step("wait gone title_node");
    collectGift();
    EXPECT_EQ(week().today(), 7);
    play(2);
    EXPECT_FALSE(shown("guide_1"));
}

TEST_F(LuckyStarTest, ARefusedClaimTakesTheCoinsBackAndFreesTheButton) {
    logIn({"on lucky_star", "lucky_star reach"});
    collectGift();
    play(2);
    // Read after the gift has had two seconds to arrive, so the later difference comes from the
    // claim alone.
    const double coins = User::getInstance().getCoins();
    order("off lucky_star");
    claimTask();
    // The coins are added before the server has answered; the refusal then has to take back the
    // same amount.
    EXPECT_GT(User::getInstance().getCoins(), coins);
    play(5);
    EXPECT_EQ(User::getInstance().getCoins(), coins);

    order("on lucky_star");
    // Works only if the refused claim released the button.
    claimTask();
    step("wait text \"TASK 2/3\" within 8");
    step("expect ledger");
}

TEST_F(LuckyStarTest, AKeepAliveBeforeTheReelsStopHidesNoReachedTask) {
    logIn({"on lucky_star"});
    collectGift();
    play(2);
    step("close popups");
    tap("theme_101");
    step("wait node btn_spin");
    // The target is read anew in each round from the current record, which server messages may
    // replace.
    for (int spin = 1; spin <= week().currentTask().target; ++spin) {
        play(5);
        order("slot lose");
        tap("btn_spin");
        // Short enough that the reels are still turning when the server's message arrives. The
        // task may then be reached in the record before the spin is over, and its completion must
        // still be announced.
        play(0.3);
        step("server clock 0");
    }
    step("wait text \"TASK 1 COMPLETED!\" within 8");
}

TEST_F(LuckyStarTest, ItsBubbleOpensNoListOverTheReels) {
    logIn({"on lucky_star", "level 20"});
    collectGift();
    play(2);
    step("close popups");
    for (int visit = 1; visit <= 2; ++visit) {
        ThemeScene::enter(103);
        step("wait node btn_spin");
        for (int second = 0; second < 10; ++second) {
            play(1);
            // Looked at once a second for ten seconds, as a list that opens briefly would be
            // missed by one check at the end. The second visit catches one that opens only on
            // return.
            ASSERT_EQ(sidebar().getBShowType(), BShowType::icon) << visit << ", " << second;
        }
        tap("btn_lobby");
        step("wait scene LobbyScene");
        play(2);
        step("close popups");
    }
}

TEST_F(LuckyStarTest, AGiftThatWasClosedAtOnceIsOfferedAgainInTheLobby) {
    logIn();
    order("on lucky_star");
    // The second round shows that closing the gift did not count as taking it.
    for (int visit = 1; visit <= 2; ++visit) {
        tap("theme_101");
        step("wait node btn_spin");
        play(5);
        tap("btn_lobby");
        step("wait node box_node");
        step("back");
        play(2);
        EXPECT_TRUE(popups().isFree());
        EXPECT_TRUE(week().isSignDue());
    }
}

TEST_F(LuckyStarTest, AfterMidnightTheNewDaysGiftTakesThePlaceOfTheOldOne) {
    logIn({"on lucky_star"});
    step("wait node title_node");
    EXPECT_EQ(textOf("title_node.label_day"), "1");
    step("server clock 86400");
    // The old dialog has to go first; otherwise the next wait would find it and the label would
    // still read 1.
    step("wait gone title_node");
    step("wait node title_node");
    EXPECT_EQ(textOf("title_node.label_day"), "2");
    collectGift();
    EXPECT_FALSE(week().isSignDue());
    play(2);
    step("expect ledger");
}

TEST_F(LuckyStarTest, TheServerPaysNothingTwiceNorEarly) {
    logIn({"on lucky_star"});
    collectGift();
    play(1);
    const int64_t balance = account().balance();
    // In order: the gift already taken, the next day's gift, a task not yet reached, and a later
    // task. They are sent past the dialogs, so the refusal has to come from the server.
    const std::pair<const char*, const char*> wrong[] = {
        {"collect_lucky_star_sign", R"({"prize_index": 0})"},
        {"collect_lucky_star_sign", R"({"prize_index": 1})"},
        {"collect_lucky_star_task", R"({"prize_index": 0, "index": 0})"},
        {"collect_lucky_star_task", R"({"prize_index": 0, "index": 2})"}};
    for (const auto& [command, payload] : wrong) sendRequest(command, json::parse(payload), {});
    play(1);
    EXPECT_EQ(account().balance(), balance);

    // 604800 seconds are seven days and 1209600 are fourteen.
    step("server clock 604800");
    play(2);
    EXPECT_FALSE(luckyStar().canPlayLuckyStar());
    step("server clock 1209600");
    play(2);
    EXPECT_TRUE(week().isSignDue()) << "a new week follows the pause";
}

}
}
