#include "src/Controllers/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ChallengeZone/ZoneConfirm.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct ChallengeZoneTest : LiveGame {
    void openZone() {
        challengeHub().zone().showBZoneDialog();
        play(2);
    }
    void tell(std::string_view event, const Value& data = {}) {
        EventCenter::getInstance().pushEvent(event, data);
        play(1);
    }
};

TEST_F(ChallengeZoneTest, TheFooterFetchesTheOpenGameAndStartsItAtEachLogin) {
    logIn({"on challenge", "challenge game bingo"});
    play(4);
    EXPECT_TRUE(PlainChallenge::running());
    EXPECT_FALSE(shown("loading_node.progress_bar"));
    step("relogin");
    play(1);
    EXPECT_TRUE(PlainChallenge::running());
}

TEST_F(ChallengeZoneTest, AFailedDownloadCanBeStartedAgain) {
    logIn({"on challenge", "challenge guide 6"});
    openZone();
    tell(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS, Value::map({{"name", "bingo"}, {"percent", 37.8}}));
    tap("b_list.bingo.btn_choose");
    play(1);
    EXPECT_EQ(textOf("lbl_play"), "37%");
    tell(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FAILED, Value::map({{"name", "bingo"}}));
    EXPECT_FALSE(shown("b_list.bingo.up_node.percent_lbl"));
    tap("btn_play");
    play(3);
    EXPECT_TRUE(sent("select_b_activity").empty());
    tap("btn_play");
    play(1);
    EXPECT_EQ(challengeHub().getOpenBTag(), "bingo");
}

TEST_F(ChallengeZoneTest, TurnsAnUprightScreenAndTurnsItBack) {
    logIn({"on challenge", "challenge guide 6"});
    step("turn");
    openZone();
    EXPECT_FALSE(ScreenControl::getInstance().isPortrait);
    step("back");
    play(1);
    EXPECT_TRUE(ScreenControl::getInstance().isPortrait);
}

TEST_F(ChallengeZoneTest, TheLoadingCoverStaysUntilItIsTold) {
    logIn({"on challenge"});
    int closed = 0;
    openDialog(makeCreatorNode<ZoneLoading>(), 0, [&] { ++closed; });
    step("back");
    EXPECT_EQ(closed, 0);
    tell(EVENTNAMES::ACTIVITY_B::LOADING_CLOSE);
    EXPECT_EQ(closed, 1);
}

}
}
