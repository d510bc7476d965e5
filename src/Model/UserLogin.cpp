// What the player model takes from the login reply.

#include "engine/storage/Settings.h"
#include "src/Absent/Facebook.h"
#include "src/Common/RavoState.h"
#include "src/Model/Attribution.h"
#include "src/Model/Levels.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <fmt/core.h>

namespace ravo {

namespace {

// Stands in for a missing or non-positive user_id in the reply.
constexpr int64_t kUnknownUser = 10000;

/// The field is left alone when the reply lacks it.
void takeText(std::string& field, const Value& sent) {
    if (sent) field = sent.asText();
}
void takeField(Value& field, const Value& sent) {
    if (sent) field = sent;
}

}

// Where the reply lacks exp, coins, chips or level, the same player keeps the value from before
// and a new player gets the default. The copy in before is needed to tell afterwards whether level
// and chips have changed.
void User::takeAccount(const Value& reply) {
    const int64_t sentId = reply["user_id"].asInt();
    const Account before = *this;
    user_id = sentId > 0 ? sentId : kUnknownUser;
    if (user_id != before.user_id) {
        // Nothing of the last account stays, also where the reply is silent.
        static_cast<Account&>(*this) = Account{.user_id = user_id};
        _account.emplace();
    }
    state().user_id = user_id;
    app().settings().setText("user_id", std::to_string(user_id));
    _paidReceipts.clear();
    deeplink_data = {};
    ABTest = smallNumber(reply["ABTest"]);
    // Set directly, because addExp would raise level and report it to Attribution, while here the
    // level comes with the reply.
    exp = std::min(amount(reply["experience"], exp), Levels::kMostExp);
    takeCoins(amount(reply["coins"], coins), 1);
    chips = amount(reply["chips"], chips);
    // The login balance counts as complete, so a payChips still to come finds nothing held and
    // adds 0. With chipsAt at 0 the next stamped balance gets through.
    chipsHeld = chipsAt = 0;
    level = smallNumber(reply["level"], level, 1);
    // Told only when exp, coins, chips and level are all in, so that no level listener reads a mix
    // of two accounts.
    tellLevel(before.level);
    if (reply.has("chips") || chips != before.chips) tellChips(before.chips);
}

// An absent field is treated in different ways: takeField and takeText keep the old value,
// music_normal, music_lounge and login_count are overwritten, isRecalled and crashTag are only
// switched on here, and isNewUser and isRestrict depend on the key's presence, whatever its value.
void User::takeVisit(const Value& reply) {
    takeField(daily_login_count, reply["daily_login_count"]);
    takeField(login_load_type, reply["login_load_type"]);
    takeField(frozen_end_ts, reply["frozen_end_ts"]);
    takeField(loading_anime_id, reply["loading_anime_id"]);
    takeField(player_return_type, reply["player_return_type"]);
    takeField(helpshift_info, reply["helpshift_info"]);
    takeText(lobby_normal_bg, reply["baseimage"]);
    takeText(lobby_lounge_bg, reply["baseimage_high"]);
    takeText(facebook_id, reply["facebook_id"]);
    takeText(apple_id, reply["apple_id"]);
    takeText(hms_id, reply["hms_id"]);
    takeText(android_id, reply["android_id"]);
    welcome_back_4_20_flag = smallNumber(reply["welcome_back_4_20_flag"], welcome_back_4_20_flag);
    welcome_back_first_login = smallNumber(reply["return_back_flag"], welcome_back_first_login);
    music_normal = reply["music_normal"];
    music_lounge = reply["music_lounge"];
    login_count = smallNumber(reply["login_count"]);
    if (reply["new_welcomeback_flag"].asInt() == 1) isRecalled = true;
    if (reply["client_extra_log"].asInt() == 1) crashTag = true;
    isNewUser = reply.has("new_user");
    isRestrict = reply.has("is_restrict");
    if (isNewUser) Attribution::getInstance().newUser();

    // The support service may want the address that the server sees.
    ip = reply.has("ip") ? reply["ip"].asText() : "255.255.255.002";
    if (ip.empty()) ip = "255.255.255.001";
    app().settings().setText("device_ip", ip);
}

void User::takeVipAndTests(const Value& reply) {
    booster_tips = reply.has("booster_tips") ? reply["booster_tips"] : Value::map();
    refreshVip(reply);
    if (reply.has("cooking")) purchase_wild_basket = isOn(reply["cooking"]["purchase_wild_basket"]);
    takeTests(reply["new_abtest"]);
}

// The store state is replaced as a whole: what the reply lacks falls back to a default, so no sale
// of an earlier login lives on.
void User::takeStore(const Value& reply) {
    constexpr double kLongestSale = 30 * 86400;
    saleRatio = reply.has("sale_ratio") ? reply["sale_ratio"] : Value::list({30, 0, 0, 0, 0, 0, 20});
    storeSaleRatio = Value::map();
    saleName = reply["sale_name"];
    saleExpireTime = amount(reply["sale_expire_time"]);
    if (saleExpireTime > kLongestSale) saleExpireTime = 0;
    saleStartTime = std::floor(app().clock().now());
    sale_history = reply.has("sale_history") ? reply["sale_history"] : Value::list({0, 0, 0});
    sale_purchase_free = reply.has("sale_purchase_free") ? reply["sale_purchase_free"] : Value(0);
    sale_left_seconds = amount(reply["sale_left_seconds"]);
    sales_list = reply["sales_list"];
    free_store_bonus = reply["free_store_bonus"];
    stamp_data = reply["stamp_data"];
    spinup_data = reply["spinup_data"];

    buy_status = reply["buy_status"];
    last_purchase = amount(reply["last_purchase"]);
    last_purchase_time = amount(reply["store_info"]["last_purchase_time"], amount(reply["last_purchase_time"]));
    // The sent maximum is capped at 100, then raised to last_purchase if that is higher: 250 with
    // a last purchase of 20 gives 100, with 120 it gives 120. total_purchase can fall back on the
    // result, so this comes first.
    max_purchase = std::max(std::min(amount(reply["max_purchase"]), 100.0), last_purchase);
    total_purchase = amount(reply["total_purchase"], amount(reply["u_t_purchase"], max_purchase));
    first_store_buy = amount(reply["first_store_buy"]);
    default_bet = amount(reply["default_bet"]);
    app().settings().setReal("default_bet", default_bet);
}

void User::takeClock(const Value& reply) {
    constexpr double kDay = 86400;
    const double now = app().clock().now();
    const double sentTime = amount(reply["server_time"], -1);
    if (sentTime >= 0) {
        serverTime = sentTime;
        serverTime2 = serverTime * 1000;
        // The device's clock at the moment of serverTime2, both in milliseconds, so the two are
        // set together, as takeHeartbeat also does.
        preLocalTime = now * 1000;
    }
    if (reply.has("today_date_ts")) setLastDayTs(amount(reply["today_date_ts"], lastDayTs));
    loginTime = std::floor(now);
    registerTime = amount(reply["register_time"], loginTime);
    // onFBEventLog logs nothing without this length, so a value from an earlier login must not
    // stay.
    registerTimeLength.reset();
    if (sentTime >= 0 && reply.has("register_time")) registerTimeLength = serverTime - registerTime;
    isWithin24Hours = serverTime2 > 0 && serverTime2 / 1000 - registerTime < kDay;
    firstLogin_day = isOn(reply["first_login"]);
}

// takeAccount clears deeplink_data, so this has to run after it.
void User::takeDeeplink(const Value& reply) { takeField(deeplink_data, reply["deeplink_data"]); }

void User::takePass(const Value& reply) {
    if (reply.has("mission_pass_r_type")) setRLevel(reply["mission_pass_r_type"]);
    rTag = smallNumber(reply["rtag"], rTag, -1);
}

// Needs takeClock first. Only login days 2 to 6 are logged, and only within 1000 days of
// registration; day 3 gives QD_Day3_Login_MARKETING.
void User::onFBEventLog(const Value& reply) {
    constexpr double kLongest = 1000 * 86400.0;
    const int day = smallNumber(reply["login_days"]);
    if (!registerTimeLength || *registerTimeLength >= kLongest || day < 2 || day > 6) return;
    Facebook::getInstance().logEvent(fmt::format("QD_Day{}_Login_MARKETING", day), user_id);
}

}
