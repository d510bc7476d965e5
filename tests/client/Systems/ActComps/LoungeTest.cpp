/*
 * Drives a logged-in client and checks three lounge rules against the server's account and the
 * lounge component. The free prize is credited once in a run of the activity, a season's pass in
 * the login reply reaches the lounge dialog on entering the lobby, and high roller time starts at
 * level 500.
 */
#include "server/Account.h"
#include "src/Absent/LoungeControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Lounge/ActivityComponent_Lounge.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct LoungeActivitiesTest : LiveGame {
    static ActivityComponent_Lounge& lounge() { return activity<ActivityComponent_Lounge>(); }
};

TEST_F(LoungeActivitiesTest, TheFreePrizeIsPaidOnceARun) {
    logIn({"activity on lounge_publicity"});
    const int64_t afterOne = account().balance() + lounge().getLoungeUpgradeStatus()["prize"]["coins"].asInt();
    order("repeat all");
    lounge().collectLoungeUpgradeFreePrize();
    lounge().collectLoungeUpgradeFreePrize();
    play(2);
    tap("btn");
    play(3);
    EXPECT_EQ(account().balance(), afterOne);
    EXPECT_EQ(lounge().getLoungeUpgradeStatus()["collected"], 1);
    step("expect ledger");

    logIn();
    EXPECT_EQ(lounge().getLoungeUpgradeStatus()["collected"], 1);
    // Switching the activity off and on begins a new run, which clears the collected mark; the
    // plain login before it has to keep the mark.
    logIn({"activity off lounge_publicity", "activity on lounge_publicity"});
    EXPECT_EQ(lounge().getLoungeUpgradeStatus()["collected"], 0);
}

TEST_F(LoungeActivitiesTest, ASeasonsPassIsShownInTheLobby) {
    struct Lounge : LoungeControl {
        void showLoungeEndDialog(const Value& pass, Once<> closed) override {
            EXPECT_EQ(pass, 3);
            ++shown;
            closed();
        }
        int shown = 0;
    };
    logIn();
    const Lounge& screens = app().replace<Lounge>();
    Value reply = json::parse(R"({"byd_end_season_send_lounge_pass": {"lounge": 3}})");
    User::getInstance().oncmd("login", reply.set("user_id", account().id()));
    LobbyThemeControl::getInstance().handleEnterLobby();
    play(1);
    EXPECT_EQ(screens.shown, 1);
}

TEST_F(LoungeActivitiesTest, HighRollerTimeBeginsAtLevel500) {
    logIn({"activity on high_roller_time", "level 499"});
    bool handedOn = false;
    // At 499 the dialog doesn't count as showable, yet the callback must still run, or whatever
    // waits behind the dialog would hang.
    lounge().showHighRollerTimeDialog({}, {}, [&] { handedOn = true; });
    EXPECT_TRUE(handedOn);
    EXPECT_FALSE(lounge().canHighRollerTimeShow());
    logIn({"level 500"});
    EXPECT_TRUE(lounge().canHighRollerTimeShow());
}

}
