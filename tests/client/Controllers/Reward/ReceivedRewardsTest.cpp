/*
 * Runs reward popups in a live client against a game server that the tests can reach directly, and
 * checks what is shown, when the completion callback runs and what VIP points and level the user
 * ends with. A test logs in, hands a prize to collectCommonReward, playVipLevelUp or openItem, and
 * moves time on with play before it looks. The callbacks made by counted add to one number in the
 * fixture, so the expected counts are running totals unless a test resets them. Waits matter: they
 * separate a popup that is still open from one that has ended.
 */
#include "engine/scene/Sprite.h"
#include "server/GameServer.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/User.h"
#include "src/Systems/BaseRank/BaseRankConfig.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/LiveGame.h"

#include <cmath>

namespace ravo {

namespace {

struct ReceivedRewardsTest : LiveGame {
    void openItem(const Value& item, const char* key = "collect_common_reward_dialog") {
        popups().popupDialogDirectly(key, item, counted());
    }
    // Each call gives a new one-shot callback, but all of them raise the same counter, so a popup
    // that finishes twice or not at all shows up in the total.
    Once<> counted() {
        return [this] { ++calls; };
    }
    int calls = 0;
    // The total of 200 equals the delta of 200, so this prize fits an account that had no points
    // before. Besides coins it holds a booster and a new level, which makes several popups follow
    // one another.
    const Value richPrize = json::parse(
        R"({"win": 50, "speedy": 600, "vip_point": 200, "vip_level": 2, "vip_points": 200, "vip_points_delta": 200})");
};

}

TEST_F(ReceivedRewardsTest, APrizeShowsAllThatTheServerBooks) {
    logIn();
    // The kinds come from the server's own table, so a kind that is added there without a way to
    // show it fails here under its field name.
    for (const auto& [field, book] : gameServer().commands().prizeKinds())
        EXPECT_FALSE(rewardItems(Value::map({{field, Value::list({1})}})).empty()) << field;
}

TEST_F(ReceivedRewardsTest, AnItemsLinesRoundDownAndCountOnTheServersClock) {
    logIn({"clock 500000"});
    // Times are cut to whole units of the largest that fits: 59 seconds are 0 minutes, 5400
    // seconds (an hour and a half) are 1 hour, and 86399 seconds, one short of a day, are 23
    // hours.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name": "speedy", "add_time": 59})", "+0 MINUTE"},
        {R"({"name": "speedy", "add_time": 5400, "add_num": 3})", "+1 HOUR"},
        {R"({"name": "speedy", "add_time": 86399})", "+23 HOURS"},
        {R"({"name": "speedy", "add_time": 172800})", "+2 DAYS"},
        {R"({"name": "mansion_skip_card", "add_num": 3000})", "+3000"},
        {R"({"name": "coupon_store", "ratio": 25})", "25%"}};
    for (const auto& [item, amount] : cases) {
        openItem(json::parse(item));
        // The text is read while the popup is up; the two seconds after it let the popup end and
        // call back before the next item opens.
        play(0.7);
        EXPECT_EQ(textOf("describe1.num"), amount);
        play(2);
    }
    EXPECT_EQ(calls, 6);
    // The server's time is in milliseconds and end_time in seconds, hence the division. 3661
    // seconds are one hour, one minute and one second.
    openItem(
        Value::map({{"name", "speedy"}, {"hide2", true}, {"end_time", std::floor(getServerTime() / 1000) + 3661}}));
    play(0.7);
    EXPECT_EQ(textOf("left_time.text_d"), "01:01:01");
    step("back");  // too early
    EXPECT_EQ(calls, 6);
    // An unknown item calls back within openItem itself: no time passes before the seventh call is
    // checked. Otherwise whoever waits for the popup would wait forever.
    openItem(Value::map({{"name", "unheard_of"}}));
    EXPECT_EQ(calls, 7);
    play(3);
    for (const auto& entry : BaseRankConfig::common_reward_info())
        EXPECT_NE(BaseRankConfig::getLanguageImg(entry.icon), "") << entry.name;
}

TEST_F(ReceivedRewardsTest, ATimeThatItsPopupWouldRoundDownHasNone) {
    logIn();
    // 9000 seconds are two and a half hours and 90000 are 25 hours; the popup would tell them as 2
    // hours and 1 day, less than was won. The other times are whole in the unit they are shown in.
    const std::pair<int, bool> cases[] = {{1800, true}, {7200, true}, {9000, false}, {86'400, true}, {90'000, false}};
    for (const auto& [seconds, hasPopup] : cases) {
        collectCommonReward(Value::map({{"win", 50}, {"double_xp", seconds}}), {}, counted());
        play(1);
        tap("btn");
        play(2);
        EXPECT_EQ(popups().getDialog("collect_common_reward_dialog") != nullptr, hasPopup) << seconds;
        play(4);
    }
    // The callback has come for all five prizes, including the two without a popup of their own
    // for the time.
    EXPECT_EQ(calls, 5);
}

TEST_F(ReceivedRewardsTest, TheBarTakesAStepForEachTargetThatItPasses) {
    logIn();
    struct Case {
        int level, before, added, steps;
    };
    // From 1400, adding 100 takes one step and adding 101 takes two, so a bar that lands exactly
    // on a target doesn't start on the next one.
    for (const Case& each : {Case{2, 1400, 100, 1}, {2, 1400, 101, 2}, {0, 0, 2000, 4}, {6, 900'000, 5'000'000, 2}}) {
        calls = 0;
        openItem(Value::map(
                     {{"name", "vip_point"}, {"level", each.level}, {"cur_num", each.before}, {"add_num", each.added}}),
                 "collect_common_reward_jdt_dialog");
        // The popup must end between 0.9 + 1.85 * steps and 0.4 seconds later. For one step that
        // is after 2.75 and by 3.15 seconds, for four steps after 8.3 and by 8.7.
        play(0.9 + each.steps * 1.85);
        EXPECT_EQ(calls, 0) << each.added;
        play(0.4);
        EXPECT_EQ(calls, 1) << each.added;
        play(1);
    }
}

TEST_F(ReceivedRewardsTest, VipPointsCountWhenNothingCanBeShown) {
    logIn();
    // A muted prize opens nothing, yet the new level is already booked when the call returns.
    collectCommonReward(richPrize, {.mute_dialog = true}, counted());
    EXPECT_EQ(User::getInstance().vip_level, 2);
    EXPECT_TRUE(popups().isFree());

    collectCommonReward(Value(richPrize).set("vip_points", 400), {}, counted());
    play(1);
    // The scene is replaced while the prize is still on show. The points must be booked all the
    // same and the callback must still run, the second after that of the muted prize.
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    play(3);
    EXPECT_EQ(User::getInstance().vip_points, 400);
    EXPECT_EQ(calls, 2);

    // This prize carries a total of 200, which is older than the 400 already booked; the higher
    // total stays.
    collectCommonReward(richPrize, {.mute_dialog = true});  // overtaken by the one before
    EXPECT_EQ(User::getInstance().vip_points, 400);
}

TEST_F(ReceivedRewardsTest, NoQueuedPopupCoversAPrizeOrWhatFollowsIt) {
    logIn({"activity on club_booster"});
    collectCommonReward(richPrize, {}, counted());
    // Queued after the prize was handed over, this popup has to wait for the whole chain: the
    // prize, the booster's popup and the level-up. It opens only once the level-up is closed.
    popups().addDialogToPopupTail("club_booster_popup");
    const auto isCovered = [] { return popups().getDialog("club_booster_popup") != nullptr; };
    play(3);
    EXPECT_FALSE(isCovered()) << "the prize";
    tap("root.btn");
    play(2);
    EXPECT_TRUE(popups().getDialog("collect_common_reward_dialog"));
    EXPECT_FALSE(isCovered()) << "the booster in it";
    play(10);
    EXPECT_TRUE(popups().getDialog("vip_levelup"));
    EXPECT_FALSE(isCovered()) << "the new VIP tier";
    step("back");
    play(1);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(isCovered());
}

TEST_F(ReceivedRewardsTest, APrizeStaysWithTheAccountThatWonIt) {
    logIn();
    collectCommonReward(richPrize, {}, counted());
    play(1);
    // Both the UUID and the saved credential change before the new login, so that it leads to
    // another account while the first one's prize is still on show. Its 200 points must not reach
    // the new user.
    state().UUID += "-2";
    saveCredentialToCache("");
    loginHook().reLogin();
    play(8);
    EXPECT_EQ(User::getInstance().vip_points, 0);
    step("expect ledger");
}

TEST_F(ReceivedRewardsTest, APrizeArrivesWhenThePopupsPackageCannotBeFetched) {
    logIn({"on reward vip", R"(reward give {"coins": 500, "chips": 4, "speedy": 600, "vip_point": 20})"});
    // The hook answers each request for a package with a failure at once. The popups that need one
    // are passed over, but the 20 points are booked and the queue becomes free.
    popups().setPackageHook([](const PopupPackage&, Once<bool> done) { done(false); });
    step("reward collect");
    play(2);
    tap("btn");
    play(3);
    EXPECT_TRUE(popups().isFree());
    EXPECT_EQ(User::getInstance().vip_points, 20);
    step("expect ledger");
}

TEST_F(ReceivedRewardsTest, ForcedLandscapeTurnsBackAtTheEnd) {
    logIn();
    // The screen starts in portrait, so that the forced landscape is a real change and the return
    // to portrait can be seen.
    ScreenControl::getInstance().setScreenOrientation(true);
    collectCommonReward(Value::map({{"speedy", 600}}), {.force_landscape = true}, counted());
    play(1);
    tap("btn");
    play(1);
    // Two seconds in, the booster's popup still keeps the screen in landscape; it turns back only
    // when the whole prize is done.
    EXPECT_FALSE(ScreenControl::getInstance().isPortrait);
    play(2);
    EXPECT_TRUE(ScreenControl::getInstance().isPortrait);
    EXPECT_EQ(calls, 1);
}

TEST_F(ReceivedRewardsTest, VipPointsThatShowLateTakeNothingBack) {
    logIn();
    const User& user = User::getInstance();
    VipDetailControl& vip = VipDetailControl::getInstance();
    // A level's points show with the spin's end, after those of a purchase that was made meanwhile.
    vip.playVipLevelUp(json::parse(R"([{"vip_level": 4, "vip_points": 150, "vip_points_delta": 20}])"), {}, true);
    // The smaller total and the lower level come second. The callback runs without any play, and
    // the user keeps 150 points and level 4.
    vip.playVipLevelUp(json::parse(R"([{"vip_level": 3, "vip_points": 130, "vip_points_delta": 5}])"), counted(), true);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(user.vip_points, 150);
    EXPECT_EQ(user.vip_level, 4);
}

TEST_F(ReceivedRewardsTest, ABoostedTopTierIsTheEighthLevel) {
    // The status is forced on and the package is reported as not there, so the outcome depends
    // neither on the account nor on a download.
    struct Boosted : VipDetailControl {
        bool isStatusBoosted() const override { return true; }
        bool hasDownloaded() const override { return false; }
    };
    // Keeps the request instead of sending it, so that the test can read which section was asked
    // for.
    struct Album : AmazingStampController {
        std::optional<int> getCurrentSeason() const override { return 17; }
        void sendGetSectionStampInfo(const Value& request) override { asked = request; }
        Value asked;
    };
    logIn();
    Boosted& vip = app().replace<Boosted>();
    Album& album = app().replace<Album>();
    vip.playVipLevelUp(json::parse(R"([{"vip_level": 3}, {"vip_level": 7}])"), counted(), true, true);
    EXPECT_EQ(calls, 1);  // no points to show, and no package for the new tier
    EXPECT_EQ(album.asked["section"].asInt(), 5);
    EXPECT_EQ(vip.getInboxBonusVoucherBenefits(), "250");
    EXPECT_EQ(vip.getRewardMutiplier(VIP_REWARD_TYPE::FAN_PAGE), 1000);
    EXPECT_FALSE(vip.getRewardMutiplier(VIP_REWARD_TYPE::REWARD_GIFT));
    EXPECT_EQ(vip.getVipLargeHead(), "commonpics/ico_common_vip7_1.png");
    EXPECT_EQ(vip.getInitialPage(), 2);
    EXPECT_EQ(vip.getTargetPointsByLevel(0), vip.getTargetPointsByLevel(7));
}

}
