/*
 * Checks the gifts that reach a player from outside the game, by a link or a tapped push message.
 * A gift is handed over while the game is in the background, still loading, or held by another
 * account, and the tests then compare the balance and the number of collect requests with what was
 * there before. The fixture logs in once, with push message 40 worth 7000 already on the server.
 * The server's ledger is checked at the end of each test.
 */
#include "server/Account.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Login/Credential.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct GiftsFromOutsideTest : LiveGame {
    GiftsFromOutsideTest() { logIn({"on gifts", "level 9", "gifts push 40 7000"}); }
    // The gift arrives between the two steps, as a tap on a link or a message does when the game
    // is not in front, and is taken up when the game returns.
    void comeBackWith(const std::string& gift) {
        step("background");
        step(gift);
        step("foreground");
    }
};

/// The popup queue is emptied when a slot opens.
TEST_F(GiftsFromOutsideTest, AGiftThatMeetsTheDoorOfASlotIsAddedAllTheSame) {
    for (const char* gift : {"link lucky_welcome", "notification 10000 40"}) {
        SCOPED_TRACE(gift);
        const int64_t before = account().balance();
        // The request leaves at about 3 seconds and its answer is held for another 0.5, so
        // entering the slot at 3.2 falls between the two. The answer then meets a popup queue that
        // has just been emptied, and the coins must come in even so.
        order("delay 0.5");
        comeBackWith(gift);
        play(3.2);  // it is asked for after three seconds
        LobbyThemeControl::getInstance().enterTheme(101);
        step("wait node btn_spin");
        order("delay 0");
        play(2);
        step("close popups");
        EXPECT_GT(account().balance(), before);
        step("expect ledger");
        // The second gift has to start from the lobby too, so the round ends by leaving the slot.
        tap("btn_lobby");
        step("wait scene LobbyScene");
        play(2);
    }
}

TEST_F(GiftsFromOutsideTest, EachPushMessageThatHeHasTappedPays) {
    order("gifts push 41 5000");
    order("gifts push 42 3000");
    const int64_t before = account().balance();
    comeBackWith("notification 10000 40");
    play(1);
    // Message 40 is still waiting for its request when 41 arrives. Neither may replace the other:
    // 7000 + 5000 = 12000, and with the tenth on top 13200.
    comeBackWith("notification 10002 41");  // within the three seconds
    play(1);
    LobbyThemeControl::getInstance().enterTheme(101);
    step("wait node btn_spin");
    play(3);
    EXPECT_EQ(account().balance() - before, 13'200) << "with the tenth that his VIP tier adds";

    // The answer about 43 is held back for five seconds, so 42 is tapped while that request is
    // still open. 43 adds nothing, 42 adds 3000 and its tenth: 13200 + 3300 = 16500.
    order("late 5 collect_broadcast_coins");
    comeBackWith("notification 10000 43");  // of another player
    play(3.5);
    comeBackWith("notification 10000 42");  // before the server has answered
    play(8);
    EXPECT_EQ(account().balance() - before, 16'500);
    step("close popups");
    step("expect ledger");
}

TEST_F(GiftsFromOutsideTest, AMessageForAnotherAccountOfTheDeviceWaitsForHim) {
    // Kept so that the test can return to the first account after the new one has taken its place
    // on the device.
    const std::string credential = loadCredentialFromCache();
    const int64_t before = account().balance();
    step("account new");
    comeBackWith("notification 10000 40");
    play(5);
    // A starting point for the counts below: the new account may have asked for message 40 in
    // vain, but a further login of the same account must not ask again.
    const size_t asked = sent("collect_broadcast_coins").size();
    step("relogin");
    play(5);
    EXPECT_EQ(sent("collect_broadcast_coins").size(), asked) << "once for each player";

    saveCredentialToCache(credential);
    step("relogin");
    play(5);
    // The message has outlived the other account's attempt and two logins, and pays its owner 7000
    // and a tenth.
    EXPECT_EQ(account().balance() - before, 7700);
    step("close popups");
    step("expect ledger");
    step("relogin");
    play(5);
    EXPECT_EQ(sent("collect_broadcast_coins").size(), asked + 1);
}

TEST_F(GiftsFromOutsideTest, ALinkThatIsTappedWhileTheGameLoadsBringsItsGiftInTheLobby) {
    for (const char* first : {"", "vp_weekend"}) {
        SCOPED_TRACE(first);
        if (*first) step(std::string("link ") + first);
        step("restart");
        const size_t logins = sent("login").size();
        // Goes frame by frame and stops at the one in which the login request leaves, so that the
        // link falls between the request and the lobby. The 1200 frames, 20 seconds, keep a login
        // that never comes from hanging the test.
        for (int frame = 0; frame < 1200 && sent("login").size() == logins; ++frame) play(1 / 60.0);
        step(*first ? "link photos" : "link lucky_welcome");
        const int64_t before = account().balance();
        step("login");
        // With a link that opened the game and another tapped during loading, two gifts must show
        // one after the other; with an empty first there is just one.
        for (int gift = 0; gift < (*first ? 2 : 1); ++gift) {
            step("wait node btn_collect within 20");
            play(1);
            tap("btn_collect");
            play(3);
        }
        EXPECT_GT(account().balance(), before);
        EXPECT_FALSE(shown("btn_collect"));
        step("expect ledger");
    }
}

TEST_F(GiftsFromOutsideTest, AMessageThatIsTappedWhileTheGameLoadsPaysInTheLobby) {
    order("gifts push 41 5000");
    const struct {
        std::string opensTheGame;
        int64_t coins;
    } cases[] = {{"", 7700}, {"notification 10000 41", 13'200}, {"notification 10004 mail", 7700}};
    for (const auto& [first, coins] : cases) {
        SCOPED_TRACE(first);
        const int64_t before = account().balance();
        if (!first.empty()) step(first);
        step("restart");
        const size_t logins = sent("login").size();
        for (int frame = 0; frame < 1200 && sent("login").size() == logins; ++frame) play(1 / 60.0);
        comeBackWith("notification 10002 40");
        step("login");
        play(5);
        step("close popups");
        play(5);
        EXPECT_EQ(account().balance() - before, coins);
        step("close popups");
        step("expect ledger");
        // Message 40 has been paid in this round, so it is put on the server again for the next
        // one.
        order("gifts push 40 7000");
    }
}

TEST_F(GiftsFromOutsideTest, ASecondLinkWaitsWhileTheFirstGiftShows) {
    comeBackWith("link lucky_welcome");
    step("wait node btn_collect within 20");
    comeBackWith("link vp_weekend");
    play(5);
    for (const size_t taken : {1, 2}) {
        // The second gift is not even asked for while the first is on show, though five seconds
        // have passed; its request follows the first tap on collect.
        EXPECT_EQ(sent("collect_reward_coin").size(), taken);
        tap("btn_collect");
        play(4);
    }
    EXPECT_FALSE(shown("btn_collect"));
    step("expect ledger");
}

}
