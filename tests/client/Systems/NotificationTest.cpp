/*
 * Tests the offer to turn on notifications and the weekly reward that goes with it. Each test
 * starts logged in with the feature on, and allow() decides whether a dialog collects or first
 * sends the player to the settings. Several tests remove a dialog or switch the server off between
 * tap and answer, then check that coins, buttons and the popup queue come out right.
 */
#include "engine/platform/Device.h"
#include "engine/scene/Button.h"
#include "engine/storage/Settings.h"
#include "src/Common/SettingControl.h"
#include "src/Systems/Notification/GiftPushDialog.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct NotificationTest : LiveGame {
    NotificationTest() { logIn({"on notifications"}); }
    void prompt(const char* from) {
        notificationController().showOocNotificationDialog(Value::map({{"from", from}}));
        play(1);
    }
    // Sets the game's own switch directly; without it a tap on collect leads to the settings and
    // sends no request.
    void allow() { SettingControl::getInstance().setNotificationsAllowed(true); }
    void close() {
        step("back");
        play(1);
    }
};

TEST_F(NotificationTest, TheWeeksRecordAndItsCountDown) {
    const WeekReward reward(json::parse(R"({"week_reward": 5000, "all_week_reward": {"coins": 0, "chips": 0}})"));
    EXPECT_EQ(reward.coins, 5000);
    // Chips name the tip although both amounts are 0, so the kind follows from which key is
    // present.
    EXPECT_EQ(reward.tipKind, "chips_tip");
    EXPECT_FALSE(reward.isCollectable);
    EXPECT_EQ(WeekReward(json::parse(R"({"all_week_reward": {"lounge_pass": 60}})")).tipKind, "lounge_pass");

    // Exactly 86400 seconds still read as hours. Above that whole days are shown, rounded down:
    // 172801 seconds give 2.
    const std::pair<int, const char*> times[] = {
        {0, "00:00:00"}, {86400, "24:00:00"}, {86401, "1 DAY"}, {172801, "2 DAYS"}};
    for (const auto& [left, text] : times) EXPECT_EQ(weekCountDownText(left).text(), text);
}

TEST_F(NotificationTest, ThePromptComesOnceADayAndTheFirstPlaysIsNotCounted) {
    NotificationController& controller = notificationController();
    ASSERT_TRUE(controller.canShowAfterNewUserFirstNotification());
    // The mark is set before the prompt, as it uses up the first-play showing but leaves the day's
    // ordinary one open.
    controller.storeOocNotificationInThemePopupFirstMark();
    prompt("first_play_soc_or_card");
    close();
    EXPECT_FALSE(controller.canShowAfterNewUserFirstNotification());
    EXPECT_TRUE(controller.canShowOocNotificationDialog());

    prompt("ooc");
    close();
    EXPECT_FALSE(controller.canShowOocNotificationDialog());
    // Two prompts were shown, but the total counts only the one from "ooc".
    EXPECT_EQ(app().settings().integer("gift_push_20075_total_pop_times"), 1);
}

TEST_F(NotificationTest, TheInboxsLineLeadsToThePromptHoweverTheDeviceIsHeld) {
    for (int held = 0; held < 2; ++held) {
        step("popup inbox");
        tap("line");
        play(1);
        EXPECT_TRUE(shown("btn_turn_on"));
        EXPECT_FALSE(popups().getDialog("inbox"));
        close();
        // The second round runs with the device held the other way.
        step("turn");
    }
}

TEST_F(NotificationTest, AnAdvertisementFollowsTheInboxButNotItsPrompt) {
    logIn({"on ads", "level 20"});
    play(2);
    step("ads ready");
    for (const bool leadsOn : {true, false}) {
        step("popup inbox");
        leadsOn ? tap("line") : step("back");
        play(2);
        // The ad must be absent when the inbox led on to the prompt and present when it was simply
        // closed.
        EXPECT_EQ(popups().getDialog("practice_ad") == nullptr, leadsOn);
        close();
    }
}

TEST_F(NotificationTest, ARefusedCollectFreesTheButtonsOfBothDialogs) {
    allow();
    order("off notifications");
    for (const char* key : {"turn_on_notification", "gift_push_popup"}) {
        step(std::string("popup ") + key);
        play(1);
        // The two dialogs name their button differently, so the one on screen decides which is
        // tapped.
        tap(shown("collect_btn") ? "collect_btn" : "btn_collect");
        play(5);
        step("expect ledger");
        close();
        // If the refusal left the buttons locked, the back step would not close the dialog and the
        // queue would stay taken.
        EXPECT_TRUE(popups().isFree()) << key;
    }
    EXPECT_EQ(sent("collect_week_reward").size(), 2u);
}

TEST_F(NotificationTest, TheRewardArrivesAlthoughThePromptDiesAndNoEmptyPromptFollows) {
    allow();
    prompt("ooc");
    tap("btn_collect");
    // Removed after the tap, so the answer finds no dialog and the reward has to be booked without
    // it.
    popups().getDialog("turn_on_notification")->removeFromParent();
    play(5);
    EXPECT_FALSE(notificationController().getOocNotificationCoins());
    step("expect ledger");
    prompt("ooc");
    // With nothing left to collect, asking for the prompt again must show none.
    EXPECT_FALSE(shown("spine_phone"));
}

TEST_F(NotificationTest, TheHallCanBeLeftAlthoughTheWeeklyDialogDiesDuringTheFlight) {
    order("activity on gift_push");
    // Logging in again lets the client learn of the activity that was just switched on.
    step("relogin");
    allow();
    tap("events.root.btn");
    play(1);
    tap("box_btn");
    play(1);
    tap("collect_btn");
    popups().getDialog("gift_push_popup")->removeFromParent();
    play(5);
    close();
    // The hall has closed only if the dialog's end in mid-flight left it free to react to the back
    // step.
    EXPECT_FALSE(shown("box_btn"));
}

TEST_F(NotificationTest, TheWeeklyDialogSendsToTheSettingsAndTheFailureIsWordedSo) {
    step("popup gift_push_popup");
    play(1);
    tap("collect_btn");
    play(1);
    close();
    EXPECT_TRUE(showsText("OOPS!"));
    EXPECT_TRUE(showsText("LATER"));
    EXPECT_TRUE(sent("collect_week_reward").empty());
}

TEST_F(NotificationTest, OnIosThePermissionIsKnownTwoSecondsLater) {
    app().device().setPlatform(Platform::Ios);
    prompt("ooc");
    tap("btn_turn_on");
    play(1);
    tap("btn_allow");
    play(1);
    const auto* turnOn = dynamic_cast<Button*>(shown("btn_turn_on"));
    ASSERT_TRUE(turnOn);
    // One second after the permission the button is still there but locked, so it cannot be tapped
    // twice while the answer is pending.
    EXPECT_FALSE(turnOn->enabled());
    // Brings the wait to 2.5 seconds, past the two after which the permission is known and
    // collecting becomes possible.
    play(1.5);
    tap("btn_collect");
    step("wait gone spine_phone within 5");
    step("expect ledger");
}

}
}
