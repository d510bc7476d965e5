// While the reels turn, or a popup holds them, other replies tell more than the spin's result does.

#include "server/Account.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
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
    EXPECT_EQ(activity<ActivityComponent_Win>().getBalloonChallengeData()["current"], 0);
    EXPECT_FALSE(shown("balloon_challenge.count"));
    step("expect ledger");
}

}
}
