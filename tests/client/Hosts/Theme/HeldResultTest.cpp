// While the reels turn, or a popup holds them, other replies tell more than the spin's result does.

#include "src/Network/Socket.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct HeldResultTest : LiveGame {
    void enterSlot(const std::vector<std::string>& orders) {
        logIn(orders);
        step("close popups");
        tap("theme_101");
        step("wait node btn_spin");
        play(3);
        order("slot lose");
    }
};

TEST_F(HeldResultTest, ABalloonThatWasTakenMeanwhileStaysTaken) {
    enterSlot({"level 12", "activity on balloon_challenge", "set balloon_challenge.spins 50"});
    EXPECT_TRUE(shown("balloon_challenge.count")) << "it is full";
    tap("btn_spin");
    play(0.3);
    tap("balloon_challenge");
    step("wait node btn_collect");
    play(0.6);
    tap("btn_collect");
    step("close popups");
    play(6);
    ASSERT_EQ(sent("batch_spin").size(), 1u);
    EXPECT_EQ(activity<ActivityComponent_Win>().getBalloonChallengeData()["current"], 1) << "the spin itself";
    EXPECT_FALSE(shown("balloon_challenge.count"));
    step("expect ledger");
}

TEST_F(HeldResultTest, ASpinsBagsCountOnceAndShow) {
    enterSlot({"on atw", "level 20", "atw season 8", "set atw.guide 7", "activity on atw_boost_day"});
    const int before = atwModel().getBagTotal();
    order("set atw.spins 9");  // the next spin brings a bag for each bar
    order("set atw_boost_day.progress 29");
    order("delay 0.5");
    tap("btn_spin");
    step("popup atw_boost_day_popup");  // the reels wait for it
    order("delay 0");
    potp().send("keepalive", Value::map());
    play(0.5);
    EXPECT_EQ(atwModel().getBagTotal(), before + 2) << "the keep-alive has told of both";
    tap("btn_close");  // and takes the free step, whose reply begins the bar anew
    play(0.5);
    EXPECT_EQ(atwModel().getBagTotal(), before + 2);
    step("wait node btn_ok");
    step("expect popup atw_boost_day_theme_collect");
}

}
}
