/*
 * Checks how User takes in the replies to login, keepalive and collect_store: which modules hear
 * of them and in what order, what a login fills in, limits or keeps from before, and when a report
 * is sent. The tests feed JSON through User::oncmd and then read the fields of User, the calls of
 * the noting modules, the events or the captured log. Several build on what earlier replies in the
 * same test left behind, such as the last account or the number of drifts seen, so their steps
 * cannot change places.
 */
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "rig/Journey.h"
#include "src/Absent/Helpshift.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/UI/PopupController.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "tests/client/Model/PlayerFixture.h"

namespace ravo {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class RepliesTest : public PlayerFixture {
protected:
    std::vector<std::string> receivers() {
        std::vector<std::string> names;
        // The exchange empties the shared list as it is read, so each use returns the receivers
        // since the one before. A note without a bracket, such as that of the systems, is kept
        // whole.
        for (const std::string& call : std::exchange(calls, {})) names.push_back(call.substr(0, call.find('[')));
        return names;
    }
    /// How many reports say that.
    long reports(std::string_view part) const {
        // The log is not emptied between replies, so this is the total for the test so far and not
        // the number since the last reply.
        return std::ranges::count_if(log.lines(log::Level::Debug), [part](const std::string& line) {
            return line.find("report {") != line.npos && line.find(part) != line.npos;
        });
    }
};

// Later receivers read what earlier ones stored.
TEST_F(RepliesTest, HandsEachReplyOnInItsOrder) {
    noteCalls();
    // The optional fields are there to wake the receivers listed below. server_time minus
    // register_time is 89999 seconds, a little over a day, which together with login_days 3 brings
    // the Facebook event.
    reply("login", R"({"user_id": 7, "store_info": {}, "endless_deal_status": 1, "last_b_ranking": {}, "retained2": 1,
        "byd_end_season_send_lounge_pass": {"lounge": 3}, "client_resources_flag": [], "client_theme_progress_flag": 1,
        "client_fb_relogin_tag": 1, "server_time": 90000, "register_time": 1, "login_days": 3})");
    EXPECT_THAT(
        receivers(),
        ElementsAre("VipDetailControl.setVipNewValue", "StoreControl.updatePurchaseItems",
                    "StoreControl.updateEndlessDeal", "PromotionControl.resetPromotionLeftTime", "Helpshift.login",
                    "Helpshift.getUnreadMessagesCount", "ActivityBController.addCheckRankPrizeData",
                    "ThemePubControl.checkThemeSaveData", "systems login", "AmazingStampController.initEasyStampList",
                    "Adjust.trackEvent", "FirebaseAnalytics.logEvent", "Facebook.logEvent", "Facebook.setReloginFlag",
                    "Facebook.setDefaultFriend", "Adjust.trackCallback"));
    // The store and the ranking are refreshed before the systems get the reply, the daily bonus
    // count after them.
    reply("keepalive", R"({"time": 1, "conflict": 1, "store_info": {}, "endless_deal_status": 1, "last_b_ranking": {},
        "adjust": [1], "fb_purchase_tag": [1]})");
    EXPECT_THAT(receivers(), ElementsAre("StoreControl.updatePurchaseItems", "StoreControl.updateEndlessDeal",
                                         "ActivityBController.addCheckRankPrizeData", "systems keepalive",
                                         "DailyBonusController.refreshDailyBonusCount",
                                         "RecordControl.record_KEEP_ALIVE", "RecordControl.record_FACEBOOK"));

    // Here the store's items are updated after the systems had their turn, the other way round
    // than in a login or a keep-alive. The promotions are still set before the systems.
    reply("collect_store", R"({"store_info": {}, "endless_deal_status": 1, "black_friday_promotion_info": {},
        "choose_one_deal": {}, "cashback": {}})");
    EXPECT_THAT(receivers(), ElementsAre("StoreControl.isOfferPromotion",
                                         "ActivityComponent_Festival.setBlackFridayPromotionInfoData",
                                         "ActivityComponent_Independence.setChooseOneDealData", "systems collect_store",
                                         "StoreControl.updatePurchaseItems", "StoreControl.updateEndlessDeal",
                                         "StoreControl.setCashbackData"));
}

TEST_F(RepliesTest, AFeatureThatFailsStopsNobodyElse) {
    faults.expect("broken feature");
    noteCalls();
    struct Broken : Helpshift {
        void login(std::string_view, std::string_view, std::string_view) override {
            throw std::runtime_error("broken feature");
        }
    };
    // Has to follow noteCalls(), which puts noting modules in place of the others and would take
    // this one out again.
    app.replace<Broken>();
    login();
    EXPECT_TRUE(log.has("broken feature"));
    // Facebook comes after Helpshift in the order of a login, so a call to it proves that the
    // sequence went on past the failure.
    EXPECT_THAT(callsOf("Facebook.setDefaultFriend"), SizeIs(1));
}

TEST_F(RepliesTest, LoginFillsWhatTheReplyLeavesOut) {
    // Even an empty reply leaves a usable player. The id it falls back to has to be the same in
    // User, in the shared state and in the settings.
    reply("login", "{}");
    EXPECT_EQ(user.user_id, 10000);
    EXPECT_EQ(state().user_id, 10000);
    EXPECT_EQ(app.settings().text("user_id"), "10000");
    EXPECT_EQ(user.coins, 20000);
    EXPECT_EQ(user.level, 1);
    EXPECT_EQ(user.ip, "255.255.255.002");
    EXPECT_EQ(user.saleRatio, json::parse("[30, 0, 0, 0, 0, 0, 20]"));
    // An empty ip is not treated like a missing one: its fallback ends in 001 instead of 002.
    reply("login", R"({"ip": ""})");
    EXPECT_EQ(app.settings().text("device_ip"), "255.255.255.001");
}

TEST_F(RepliesTest, LoginHoldsPurchaseAmountsAndSalesInBounds) {
    const auto history = [&](const char* text) {
        reply("login", text);
        return std::pair(user.max_purchase, user.total_purchase);
    };
    // The maximum is held to 100 unless the last purchase was larger: 250 becomes 120 after a last
    // purchase of 120, and 100 after one of 20. Without u_t_purchase the total equals that
    // maximum. In the third case 50 is raised to 80, and the total of 300 is taken as sent.
    EXPECT_EQ(history(R"({"max_purchase": 250, "last_purchase": 120})"), std::pair(120.0, 120.0));
    EXPECT_EQ(history(R"({"max_purchase": 250, "last_purchase": 20})"), std::pair(100.0, 100.0));
    EXPECT_EQ(history(R"({"max_purchase": 50, "last_purchase": 80, "u_t_purchase": 300})"), std::pair(80.0, 300.0));
    // 2592000 seconds are 30 days. One second more is not cut down to the limit but turned into 0.
    reply("login", R"({"sale_expire_time": 2592000})");
    EXPECT_EQ(user.saleExpireTime, 2592000);
    reply("login", R"({"sale_expire_time": 2592001})");
    EXPECT_EQ(user.saleExpireTime, 0);
}

TEST_F(RepliesTest, TheSameAccountKeepsWhatALoginLeavesOut) {
    login(
        R"({"user_id": 7, "coins": 1000, "level": 5, "experience": 13800, "chips": 3, "vip_level": 2, "vip_points": 9})");
    user.reset();
    // Names the id and nothing else, so the values checked below must have been kept for account 7
    // across reset().
    reply("login", R"({"user_id": 7})");
    EXPECT_THAT((std::vector{user.coins, user.exp, user.chips, user.vip_points}), ElementsAre(1000, 13800, 3, 9));
    EXPECT_EQ(user.level, 5);
    EXPECT_EQ(user.vip_level, 2);
}

TEST_F(RepliesTest, AnotherAccountInheritsNothing) {
    login(R"({"user_id": 7, "coins": 1000, "level": 5, "experience": 13800, "chips": 3, "vip_level": 2, "vip_points": 9,
        "mission_pass_r_type": 4, "rtag": 2, "client_extra_log": 1, "cooking": {"purchase_wild_basket": true},
        "new_abtest": {"abtest_spin_multiplier_new": 2, "abtest_theme_payout_btn": 4}})");
    // Checked before the change of account, so the negative checks below cannot pass merely
    // because the groups never took hold.
    EXPECT_TRUE(user.isSMABtest());
    EXPECT_TRUE(user.getThemePayoutTestAnim(325));
    std::vector<double> chipsHeard;
    // Notes the chips as they are at the time of the call. A single entry of 0 below means that
    // the drop from 3 is told once, and not by reset() and the login both.
    user.listenChipChange("shop", [&] { chipsHeard.push_back(user.chips); });
    noteEvents({EVENTNAMES::USER::LEVEL});
    user.reset();
    reply("login", R"({"user_id": 8})");
    EXPECT_EQ(user.coins, 20000);
    EXPECT_THAT((std::vector{user.exp, user.chips, user.vip_points}), Each(0));
    EXPECT_EQ(user.level, 1);
    EXPECT_EQ(user.vip_level, 0);
    EXPECT_EQ(user.rTag, -1);
    EXPECT_FALSE(user.rLevel || user.crashTag || user.purchase_wild_basket || user.isSMABtest());
    EXPECT_FALSE(user.getThemePayoutTestAnim(325));
    EXPECT_THAT(chipsHeard, ElementsAre(0)) << "whoever shows the old chips hears of it";
    EXPECT_THAT(events, SizeIs(1));
}

TEST_F(RepliesTest, AccountAgeDecidesTheFirstDaysEvents) {
    noteCalls();
    // Counts the events of one login alone. The notes stay in the list afterwards, and the last
    // check of the test reads them.
    const auto eventsOf = [&](const char* text) {
        calls.clear();
        reply("login", text);
        return callsOf("Facebook.logEvent").size();
    };
    EXPECT_EQ(eventsOf(R"({"server_time": 1800000000, "login_days": 3})"), 0u) << "an account of unknown age";
    // Without register_time the account passes for a new one in this flag, although no event is
    // sent for it.
    EXPECT_TRUE(user.isWithin24Hours);
    EXPECT_EQ(eventsOf(R"({"server_time": 90000, "register_time": 1, "login_days": 7})"), 0u);
    EXPECT_EQ(eventsOf(R"({"server_time": 86400001, "register_time": 1, "login_days": 3})"), 0u) << "1000 days old";
    EXPECT_FALSE(user.isWithin24Hours);
    // 86400000 - 1 is one second short of 1000 days, so the event is sent. In the login before,
    // 86400001 - 1 was 1000 days exactly and too old.
    EXPECT_EQ(eventsOf(R"({"server_time": 86400000, "register_time": 1, "login_days": 3, "user_id": 7})"), 1u);
    EXPECT_THAT(callsOf("Facebook.logEvent"), ElementsAre(R"(Facebook.logEvent["QD_Day3_Login_MARKETING",7])"));
}

TEST_F(RepliesTest, AKeepAliveWithoutTimeChangesNothing) {
    noteCalls();
    // Without time even the conflict and the new date are passed over, so the next day is still
    // counted from 0, which gives 86400.
    reply("keepalive", R"({"conflict": 1, "multi_device_login": 1, "today_date_ts": 5})");
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_FALSE(user.isKickOff);
    EXPECT_EQ(user.getNextDayTs(), 86400);
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    // Sends the same conflict again, gives the dialog a second to appear and counts its title on
    // the screen. A count of 2 would mean that a second dialog was put on top of the first.
    const auto hear = [&] {
        reply("keepalive", R"({"time": 1, "conflict": 1, "multi_device_login": 1, "today_date_ts": 5})");
        app.play(1);
        return std::ranges::count(shownTexts(), LanguageText{"COMMON_POP.title_please_note"}.text());
    };
    EXPECT_EQ(hear(), 1);
    EXPECT_EQ(hear(), 1);
    enterScene(std::make_unique<GameScene>("PlayScene"));
    // Just a tenth of a second passes, so the conflict arrives when the scene has hardly begun.
    app.play(0.1);
    EXPECT_EQ(hear(), 1) << "he was on his way into a slot";
    EXPECT_TRUE(user.isKickOff);
    // One for each use of hear(): the report is repeated even where the dialog is not.
    EXPECT_EQ(reports(R"("current":"kickoff")"), 3);
    // today_date_ts 5 plus 86400.
    EXPECT_EQ(user.getNextDayTs(), 86405);
}

TEST_F(RepliesTest, ReportsADriftAtOnceAndThenEachTenth) {
    // Against the 1000 coins of the logins this is a gap of 400000.
    const char* drift = R"({"time": 1, "coins": 401000})";
    noteCalls();
    login(R"({"user_id": 7, "coins": 1000, "level": 2})");
    // None of the replies from here to the one during the spin may report: they come at level 2,
    // with a gap of just 300000, with a gap in chips, under an open popup and while spinning. They
    // may not be counted either, since the first plain drift in the loop has to report at once.
    reply("keepalive", drift);
    login();
    reply("keepalive", R"({"time": 1, "coins": 301000})");
    reply("keepalive", R"({"time": 1, "chips": 99999999})");
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    popups().mergePopupConfig({{"notice", {popup<CreatorNode>, {}}}});
    popups().addDialogToPopupTail("notice");
    reply("keepalive", drift);
    // Hidden before the next reply, so that the spin is what holds that one back and not the
    // popup.
    popups().getDialog("notice")->hide();
    enterScene(std::make_unique<GameScene>("PlayScene"));
    user.is_Spining = true;
    reply("keepalive", drift);
    user.is_Spining = false;
    EXPECT_EQ(reports("CoinError"), 0);
    // The totals after each reply: the first drift reports, the next nine stay silent, and the
    // eleventh reports again.
    for (const int sent : {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2}) {
        reply("keepalive", drift);
        EXPECT_EQ(reports(R"("step":"CoinError","event_type":1,"localC":1000,"serverC":401000)"), sent);
    }
    EXPECT_EQ(user.coins, 1000) << "a report never changes the balance";

    state().appDebugMode = true;
    reply("keepalive", drift);
    // The line gives the local balance less the server's: 1000 - 401000.
    EXPECT_TRUE(log.has("COIN C: 1,000   S: 401,000 | -400,000"));
}

TEST_F(RepliesTest, BrokenPackagesAreClearedOnce) {
    const std::string package = app.files().writablePath() + Config::getInstance().cachedir() + "/lucky_charm";
    noteCalls();
    login();
    EXPECT_EQ(reports(REPORT_CLIENT_ACTION::CLEAR_ERROR_RES), 0);
    // One old file in the package's folder is enough to have it cleared. The login before found no
    // folder and reported nothing, so the total of 1 belongs to the next login.
    app.files().write(package + "/textures/store_item.png", "old");
    login();
    EXPECT_EQ(reports(REPORT_CLIENT_ACTION::CLEAR_ERROR_RES), 1);
    EXPECT_FALSE(app.files().isFolder(package));
}

TEST_F(RepliesTest, TestGroupsFollowTheReplyAndTheId) {
    // A higher value does not always mean being in a test: abtest_ooc_pop counts with 0, while
    // abtest_spin_multiplier does not with 1. A payout button of 3 shows the button without the
    // animation, which 4 turned on in AnotherAccountInheritsNothing.
    login(R"({"user_id": 12, "new_abtest": {"abtest_theme_payout_btn": 3, "abtest_ooc_pop": 0, "new_red_point_rule": 1,
        "abtest_spin_multiplier": 1, "abtest_piggy_double": 2}})");
    EXPECT_TRUE(user.canShowPayOutBtn(325) && !user.getThemePayoutTestAnim(325));
    EXPECT_EQ(user.getThemePayoutTest(326), 2);
    EXPECT_EQ(user.getThemePayoutTest(), 2);
    EXPECT_TRUE(user.isOOCPopTest() && user.isRedPointABTest() && !user.isSpinMultipliierABTest());
    EXPECT_EQ(user.getPiggyDoubleABTest(), 2);
    EXPECT_TRUE(user.isUserABTest() && user.isUserFbFriendTest() && user.isDedaVeBetABTest());
    EXPECT_TRUE(user.isPayoutTest(1325)) << "another room of the tested theme";
    user.reset();
    // A missing abtest_ooc_pop must not be read as 0, for 0 is the value that puts him in the
    // test.
    EXPECT_FALSE(user.isOOCPopTest() || user.isRedPointABTest() || user.isPayoutTest(325));
}

TEST_F(RepliesTest, UnsavedSettingsAreReadAgain) {
    EXPECT_EQ(user.getSetting(), Value::map());
    user.getSetting().set("music", 1);
    user.saveSetting();
    // Changed but not saved, so the next getSetting() has to answer with the stored 1 again.
    user.getSetting().set("music", 0);
    EXPECT_EQ(user.getSetting()["music"], Value(1));
    user.saveDBWithKey("gone", Value());
    EXPECT_TRUE(user.database.get("gone", 5).isNone()) << "a stored none is no absent entry";
    EXPECT_EQ(user.database.get("never", 5), Value(5));
    // A second store under the name spinindex.db writes 1 to the key, and User still answers with
    // the none that he saved himself.
    JsonStore other("spinindex.db");
    other.set("gone", 1);
    EXPECT_TRUE(user.getDBWithKey("gone").isNone());
}

}
}
