#pragma once
// Names of commands that more than one file speaks of. A feature's own commands stand where it sends them.
// docs/protocol.md says what each carries.

#include <algorithm>
#include <string_view>

namespace ravo {

// The connection and the login.
inline constexpr std::string_view PRE_LOGIN = "pre_login";
inline constexpr std::string_view LOGIN = "login";
inline constexpr std::string_view RECONNECT = "reconnect";
inline constexpr std::string_view KEEP_ALIVE = "keepalive";
inline constexpr std::string_view TICK = "tick";
inline constexpr std::string_view GET_THIRDPARTY_ID = "get_thirdparty_id";

// Slots.
inline constexpr std::string_view ENTER_THEME = "enter_theme";
inline constexpr std::string_view OUT_OF_THEME = "out_of_theme";
inline constexpr std::string_view BATCH_SPIN = "batch_spin";
inline constexpr std::string_view COLLECT_COINS = "collect_coins";
inline constexpr std::string_view COLLECT_BONUS_GAME_COINS = "collect_bonus_game_coins";
inline constexpr std::string_view COLLECT_AD_THEME_GAME = "collect_ad_theme_game";
inline constexpr std::string_view THEME_MAP = "theme_map";
inline constexpr std::string_view THEME_PICK = "theme_pick";
inline constexpr std::string_view THEME_STORE = "theme_store";
inline constexpr std::string_view COLLECT_THEME_STORE = "collect_theme_store";
inline constexpr std::string_view GET_TOUR_INFO = "get_tour_info";
inline constexpr std::string_view JACKPOT_DATA = "jackpot_data";
inline constexpr std::string_view JACKPOT_WIN_INFO = "jackpot_win_info";

// Purchases and gifts.
inline constexpr std::string_view NEW_PAY = "new_pay";
inline constexpr std::string_view GET_WINDOWS_TOKEN = "get_windows_token";
inline constexpr std::string_view SEARCH_ALL_WINDOWS_PRODUCT_IDS = "search_all_windows_product_ids";
inline constexpr std::string_view CREATE_XSOLLA_PAYMENT = "create_xsolla_payment";
inline constexpr std::string_view COLLECT_AD_REWARD = "collect_ad_reward";
inline constexpr std::string_view COLLECT_FREE_AD_REWARD = "collect_free_ad_reward";
inline constexpr std::string_view COLLECT_REWARD_COIN = "collect_reward_coin";

/// Of the account and store wrappers.
namespace PROTOCOLS {
inline constexpr std::string_view HMSCheckLogin = "check_hms_login";
inline constexpr std::string_view HMSLogout = "hms_logout";
inline constexpr std::string_view HMSCheckPurchase = "hms_check_purchase";
inline constexpr std::string_view HMSGetPurchaseSign = "get_hms_sign";
inline constexpr std::string_view Collect_Store_Blast = "collect_store_blast";
inline constexpr std::string_view AppleCheckLogin = "check_apple_login";
inline constexpr std::string_view AppleLogout = "apple_logout";
inline constexpr std::string_view GoogleLogin = "check_android_login";
inline constexpr std::string_view GoogleLogout = "google_logout";
inline constexpr std::string_view FacebookCheckLogin = "check_facebook_login";
}

/// Commands that must not be lost, whoever sends them: each takes something that the server has set aside. All others
/// are kept for a reconnect only when their sender asks for it.
inline bool isResendCommand(std::string_view command) {
    constexpr std::string_view kept[] = {"collect_store", "collect_daily_bonus", "collect_rate_coins",
                                         COLLECT_AD_REWARD, COLLECT_BONUS_GAME_COINS};
    return std::ranges::find(kept, command) != std::end(kept);
}

}
