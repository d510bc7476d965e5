#include "server/Account.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct GiftsFromOutsideTest : LiveGame {
    GiftsFromOutsideTest() { logIn({"on gifts", "level 9", "gifts push 40 7000"}); }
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
        tap("btn_lobby");
        step("wait scene LobbyScene");
        play(2);
    }
}

}
