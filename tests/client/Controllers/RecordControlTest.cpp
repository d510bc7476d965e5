/*
 * Checks that flags in server replies become the right marketing events, and that gifts from
 * links, pushes and ratings are claimed once. RecordControl is first driven directly in a bare
 * App, with listeners in place of Adjust, Firebase and Facebook that all write into one static
 * string. MilestonesTest borrows two of these listeners for a live game, where the flags travel
 * inside real replies. The gift tests deliver a link or push, ask DeepLinkControl to claim it, and
 * count the requests that went out.
 */
#include "src/Controllers/Record/RecordControl.h"

#include "engine/platform/Device.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/FirebaseAnalytics.h"
#include "src/Common/LaunchData.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/RateUs/NewRateUsControl.h"
#include "src/Model/User.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct RecordControlTest : testing::Test {
    // Static, because the listeners are built by the App and know no fixture. It outlives a test,
    // so whoever uses it clears it first.
    static inline std::string heard;
    static void hear(std::string_view event) { heard += std::string(event) + " "; }
    struct Attribution : Adjust {
        void trackEvent(std::string_view token) override { hear(token); }
    };
    struct Firebase : FirebaseAnalytics {
        void logEvent(std::string_view name, const Value&, bool) override { hear(name); }
    };
    struct Social : Facebook {
        void logEvent(std::string_view name, const Value&) override { hear(name); }
    };
    RecordControlTest() {
        heard.clear();
        game.replace<Attribution>();
        game.replace<Firebase>();
        game.replace<Social>();
    }
    // Declared before records, since members are built in this order and the App has to exist when
    // RecordControl is asked for.
    App game{{.draws = false}};
    RecordControl& records = RecordControl::getInstance();
};

// The place of a flag in its list selects the event: the fifth adjust flag of a batch spin is
// Spin_100_d1, and on Android aspn05 as well.
TEST_F(RecordControlTest, FlagsFireByPositionAndPlatform) {
    using R = RecordControl;
    const struct {
        Platform platform;
        void (R::*relay)(const Value&);
        const char *data, *events;
    } cases[] = {
        {Platform::Android, &R::onBatchSpin, R"({"adjust": [0, 0, 0, 0, 1]})", "aspn05 Spin_100_d1 "},
        {Platform::Ios, &R::onBatchSpin, R"({"adjust": [0, 0, 0, 0, 1]})", "Spin_100_d1 "},
        {Platform::Ios, &R::onBatchSpin, R"({"fb_purchase_tag": [1], "multi_firebase": [1, 1, 1]})",
         "comb1 comb2 level_in5d_38 "},
        {Platform::Ios, &R::record_NEW_PAY, "[0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1]", ""},
        {Platform::Mac, &R::record_KEEP_ALIVE, "[1]", "Session_30min_d1 "},
        {Platform::Android, &R::record_LOGIN, R"([2, "1", null, 1])", ""},
        {Platform::Mac, &R::record_FACEBOOK, "[0, 0, 1]", "SKAN_CV_06 "},
        {Platform::Ios, &R::onCollectDashboard, R"({"adjust": [1], "fb_purchase_tag": [1]})",
         "idsh01 dailymission_in5d_9 "},
        {Platform::Android, &R::recordMulti_NEW_PAY, "[2, 200, 1]",
         "QD_Purchase_P3_android QD_Purchase_P3_android QD_Purchase_P8_android "},
        {Platform::Ios, &R::recordMulti_NEW_PAY, "[2]", ""},
    };
    for (const auto& [platform, relay, data, events] : cases) {
        game.device().setPlatform(platform);
        (records.*relay)(json::parse(data));
        // Empties the string while reading it, so a row that fails does not spill into the next.
        EXPECT_EQ(std::exchange(heard, {}), events) << data;
    }
}

TEST_F(RecordControlTest, OnlyTheFirstDaysClicksCountAndEachEventGoesOnce) {
    using enum CLICK_TYPE;
    game.device().setPlatform(Platform::Mac);
    // 25 hours are 90,000 seconds, past the first day, and nothing is sent. At 2 hours five clicks
    // of three kinds send three events. The third round repeats the second and stays silent.
    for (const auto& [hours, events] : {std::pair(25, ""), {2, "Button3 Button2 Button1 "}, {2, ""}}) {
        // Clears the counts between rounds, yet the events already sent are still remembered in
        // the last one.
        records.reset();
        User::getInstance().registerTimeLength = hours * 3600;
        for (const CLICK_TYPE click : {Button_Buy, Button_Buy, Button_VIP, Button_MoneyBank, Button_VIP})
            records.recordSpecialUser(click);
        EXPECT_EQ(std::exchange(heard, {}), events);
    }
}

struct MilestonesTest : LiveGame {};

TEST_F(MilestonesTest, EachReplysFlagsAreRelayedOnce) {
    logIn({"on marketing"});
    // Replaced after the login, and the string is cleared, so what the login itself reports does
    // not count.
    app().replace<RecordControlTest::Firebase>();
    app().replace<RecordControlTest::Social>();
    RecordControlTest::heard.clear();
    order(R"(marketing flags keepalive {"adjust": [0, 1], "fb_purchase_tag": [0, 1]})");
    order(R"(marketing flags new_pay {"fb_purchase_tag": [1], "multi_firebase": [1]})");
    order(R"(marketing flags batch_spin {"adjust": [0, 0, 0, 0, 1]})");
    // Runs through the three replies that carry flags: the clock for the keepalive, the purchase
    // for new_pay and the spin for batch_spin.
    for (const char* line : {"server clock 60", "buy 17", "tap btn_pay", "wait 2", "tap btn_collect", "wait 3",
                             "tap theme_101", "wait node btn_spin", "wait 3", "tap btn_spin", "wait 5"})
        step(line);
    const std::string& heard = RecordControlTest::heard;
    for (const char* event : {"Session_40min_d1", "SKAN_CV_05", "SKAN_CV_04", "comb1", "Spin_100_d1"}) {
        EXPECT_NE(heard.find(event), heard.npos) << event;
        // First and last position agree only if the event occurs once. The check above rules out
        // that both are npos.
        EXPECT_EQ(heard.find(event), heard.rfind(event)) << event;
    }
}

struct OutsideGiftsTest : LiveGame {
    static DeepLinkControl& links() { return DeepLinkControl::getInstance(); }
};

// The order of the rules matters: "clubId_lucky_x" contains "lucky" as well, but must not be
// claimed as a lucky link.
TEST_F(OutsideGiftsTest, TheFirstMatchingRuleClassifiesALink) {
    logIn();
    for (const auto& [link, type] :
         {std::pair("lucky_wc_x", 1), {"sharecode_x", 4}, {"a_ins_x", 5}, {"recall_x", 2}, {"clubId_lucky_x", 0}}) {
        const size_t before = sent("online_get_deeplink_reward").size();
        launchData::deliverLink(link);
        links().checkoutReward();
        play(1);
        const std::vector<Value> claims = sent("online_get_deeplink_reward");
        // Without a new request the type counts as 0, so an older claim is not mistaken for this
        // link's.
        EXPECT_EQ(claims.size() > before ? claims.back()["gift_type"].asInt() : 0, type) << link;
        // The link is used up even when nothing was claimed for it.
        EXPECT_FALSE(links().hasDeeplinkParam()) << link;
    }
    EXPECT_TRUE(sent("collect_reward_coin").empty()) << "none of the ids is known";
}

TEST_F(OutsideGiftsTest, ALinkIsNotClaimedAgainWhileItsAnswerIsLate) {
    logIn();
    order("late 10 online_get_deeplink_reward");
    launchData::deliverLink("lucky_welcome");
    // The second try comes about a second after the first, long before the answer that is due
    // after 10.
    for (int comeback = 0; comeback < 2; ++comeback) {
        links().checkoutReward();
        play(1);
    }
    step("wait node btn_collect");
    EXPECT_EQ(sent("online_get_deeplink_reward").size(), 1u);
}

TEST_F(OutsideGiftsTest, ALinkIsNotClaimedAgainWhileTheLoginsGiftWaitsForTheLobby) {
    logIn();
    launchData::deliverLink("lucky_welcome");
    // Stands in for a gift that the login brought. The link has to wait behind it, so no request
    // goes out.
    User::getInstance().deeplink_data = Value::map({{"gift_type", 6}, {"gift_coins", 500}});
    links().checkoutReward();
    play(1);
    EXPECT_TRUE(sent("online_get_deeplink_reward").empty());
}

TEST_F(OutsideGiftsTest, APushPairIsConsumedByItsPlatformsRule) {
    logIn();
    // The part before the # decides: an error pair is kept apart and is not handed out as a
    // notification.
    launchData::deliverPush("ERROR#detail");
    EXPECT_FALSE(links().getSDKNotificationData());
    EXPECT_EQ(links().getNotificationErrorData()[1], "detail");

    launchData::deliverPush("10003#40");
    // Before the switch to iOS a read leaves the pair in place. On iOS the first read takes it.
    for (int read = 0; read < 2; ++read) EXPECT_EQ(links().getSDKNotificationData(), Value::list({"10003", "40"}));
    app().device().setPlatform(Platform::Ios);
    EXPECT_TRUE(links().getSDKNotificationData());
    EXPECT_FALSE(links().getSDKNotificationData());
}

TEST_F(OutsideGiftsTest, TheRatingIsPaidOnce) {
    logIn({"on gifts"});
    ASSERT_TRUE(NewRateUsControl::getInstance().isRewardDue());
    const double before = User::getInstance().getCoins();
    // Both calls come before any time passes, so the second cannot rely on the first one's answer.
    // 100,000 are paid once.
    for (int i = 0; i < 2; ++i) NewRateUsControl::getInstance().collectRewardCoins();
    play(2);
    step("back");
    play(3);
    EXPECT_EQ(User::getInstance().getCoins(), before + 100000);
    // A new login has to agree that nothing is due, so the payment is remembered beyond this
    // session.
    logIn();
    EXPECT_FALSE(NewRateUsControl::getInstance().isRewardDue());
}

}
}
