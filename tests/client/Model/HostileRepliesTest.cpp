/*
 * Feeds the player model 10000 damaged replies and checks after each that its numbers are still
 * usable. A Mangler spoils one of five sample replies, the model takes it as an answer to its
 * command, and purchases, experience and coins are then changed on top. The modules behind the
 * model are noting ones. State is carried from round to round, so damage may also show later than
 * the reply that caused it.
 */
#include "tests/client/Model/Mangler.h"
#include "tests/client/Model/PlayerFixture.h"

namespace ravo {
namespace {

TEST_F(PlayerFixture, NoReplyBreaksTheModel) {
    const std::vector<std::pair<std::string, Value>> replies{
        {"login",
         json::parse(R"({"user_id": 7, "coins": 1000, "level": 5, "experience": 13800, "chips": 3, "vip_level": 1,
            "vip_points": 4, "vip_points_delta": 1, "ABTest": 1, "server_time": 1800000000, "register_time": 1700000000,
            "today_date_ts": 1799999000, "login_days": 3, "max_purchase": 5, "last_purchase": 5, "total_purchase": 9,
            "last_purchase_time": 8, "store_info": {"last_purchase_time": 3}, "sale_expire_time": 4, "default_bet": 100, "ip": "::1",
            "booster_tips": {"level_burst": 5}, "new_abtest": {"abtest_theme_payout_btn": 2, "abtest_ooc_pop": 0}, "rtag": 1,
            "cooking": {"purchase_wild_basket": true}, "event_list": [], "frozen_end_ts": 5, "mission_pass_r_type": 1})")},
        {"keepalive",
         json::parse(R"({"time": 1800000000000, "coins": 900, "chips": 5, "today_date_ts": 1, "conflict": 1,
            "new_abtest": {}, "cooking": {"purchase_wild_basket": 1}, "store_info": {}, "adjust": [1, 0]})")},
        {"collect_store", json::parse(R"({"chips": 7, "cashback": {}, "store_info": {}, "choose_one_deal": {}})")},
        {"iab_verify",
         json::parse(R"({"p_identify": "a", "type": "prize_hunt", "buy_coins": 5, "last_purchase": 5, "rtag": 1,
            "prize_hunt": {"pull_prize": 1}, "stamp_data": {"four_leaf_clover": 1}, "first_store_buy": 1, "mission_pass_r_type": 2})")},
        {"no such command", json::parse(R"({"coins": 1})")}};
    login();
    noteCalls();
    Mangler mangle;
    for (int i = 0; i < 10'000; ++i) {
        const auto& [command, whole] = mangle.oneOf(replies);
        Value sent = mangle(whole);
        // Two rounds in three get a purchase mark of their own, so they differ from earlier
        // purchases. The third keeps whatever the mangling left.
        if (i % 3) sent.set("p_identify", i);
        // The header changes every 50 rounds: none at 0, the test header at 50, none again at 100.
        // Both ways of raising levels are thus covered.
        if (i % 50 == 0) user.setHeader(i % 100 ? &header : nullptr);
        user.oncmd(command, sent);
        user.applyWaitingPurchases();
        user.addExp(static_cast<double>(i));
        // Gains and losses of 50 alternate, so the sum itself does not drift.
        user.addCoins(i % 2 ? 50 : -50);
        StoreControl::getInstance().displayBooster(i % 3);
        // The notes aren't looked at here and would otherwise pile up over all rounds.
        calls.clear();
        // NaN and infinity fail isfinite(), and the message holds the round, the command and the
        // reply needed to repeat the failure.
        for (const double balance : {user.coins, user.chips, user.exp, user.vip_points, user.total_purchase,
                                     user.max_purchase, user.last_purchase, user.serverTime2, user.default_bet})
            ASSERT_TRUE(std::isfinite(balance) && balance >= 0) << i << ": " << command << " " << json::write(sent);
        ASSERT_TRUE(std::isfinite(user.getRegisterDays()) && std::isfinite(user.headerPercent))
            << i << json::write(sent);
        ASSERT_GE(user.level, 1);
        ASSERT_GT(user.user_id, 0);
    }
    // A whole reply must bring the player back to the true values, whatever the rounds before left
    // behind.
    login();
    EXPECT_EQ(user.coins, 1000);
    EXPECT_EQ(user.level, 5);
}

}
}
