#pragma once
#include "engine/base/Value.h"
#include "src/Model/ABTests.h"

#include <optional>
#include <string>

namespace ravo {

/// What belongs to one account, with the values at its creation. Another account starts from these. A field that the
/// server sends in a form of its own is a Value: none when it was never sent.
struct Account : ABTests {
    // Who
    int64_t user_id = 0;  ///< 0 before the first login
    std::string name = "Master";
    std::string facebook_id, apple_id, hms_id, android_id;  ///< linked sign-in accounts
    Value helpshift_info;
    std::string ip;  ///< as the server sees the device, or a marker

    // Balances and progress
    double coins = 20000;
    double chips = 0;
    double chipsHeld = 0;  ///< the server's balance holds so many more: prizes that wait for the player's tap
    double chipsAt = 0;    ///< the stamp of the last request that told it
    double exp = 0;        ///< since the account began
    int level = 1;
    double headerPercent = 0;  ///< from the current level to the next
    int vip_level = 0;
    double vip_points = 0;
    double vip_points_delta = 0;  ///< the last change
    Value rLevel;                 ///< of the mission pass
    int rTag = -1;
    int ABTest = 0;  ///< 1: the quicker levels for new players

    // This visit
    bool isNewUser = false;
    bool isRecalled = false;           ///< won back after an absence
    int welcome_back_4_20_flag = 0;    ///< 1: back after 4 to 20 days
    int welcome_back_first_login = 0;  ///< 1: the first login of a returning player
    Value player_return_type, daily_login_count, login_load_type, loading_anime_id;
    Value frozen_end_ts;  ///< the account is frozen until this server time, in seconds
    Value deeplink_data;
    std::string lobby_normal_bg, lobby_lounge_bg;
    Value music_normal, music_lounge;
    bool crashTag = false;  ///< extra logging is wanted
    int login_count = 0;
    bool firstLogin_day = false;
    double registerTime = 0;                   ///< seconds; 0 while unknown
    std::optional<double> registerTimeLength;  ///< the account's age at login, in seconds
    double loginTime = 0;                      ///< the device's clock, in seconds
    bool isWithin24Hours = false;              ///< since the account was made

    // Playing
    int spinCount = 1;
    bool is_Spining = false;  ///< from a spin request until that spin ends; the spin flow writes it
    double serverCoins = 0;   ///< of the last enter-theme or spin reply; the spin flow writes it
    double default_bet = 0;
    bool purchase_wild_basket = false;  ///< of the cooking game

    // Purchases, in dollars
    double max_purchase = 0, last_purchase = 0, total_purchase = 0;
    double last_purchase_time = 0;  ///< seconds since then, as the login reply says; 1 after a purchase in this run
    double first_store_buy = 0;
    Value buy_status;
    Value booster_tips;  ///< {level_burst, cashback_deluxe}: the last digit of the levels at which each tip shows

    // The store's running sale and its records, as received
    Value saleRatio, storeSaleRatio, saleName, sale_history, sale_purchase_free;
    double saleExpireTime = 0;  ///< seconds that it lasts
    double saleStartTime = 0;   ///< the device's clock when it came
    double sale_left_seconds = 0;
    Value sales_list, free_store_bonus, stamp_data, spinup_data;
};

}
