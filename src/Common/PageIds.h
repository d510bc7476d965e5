/*
 * Gives the ids of pages and buttons as compile-time text, so a misspelt constant does not build,
 * while a misspelt literal would slip into a record. PID and BID are kept apart by namespace only:
 * both hold plain string_views, and the compiler accepts one in place of the other. The constants
 * view string literals, which live as long as the program, so they can be kept without a copy. The
 * id that depends on a number is built at run time by lobby_F.
 */
#pragma once
// How analytics records name pages (PID) and buttons (BID). An id is its own name, so the page of an activity, of a
// challenge game or of a card's `next_page` is that name as it stands.

#include <string>
#include <string_view>

namespace ravo {

namespace PID {
// Name and text agree letter for letter, here and in BID. Whoever groups records by id sees a
// changed text as a new id, cut off from what was recorded before. Both lists are alphabetical
// without regard to case.
inline constexpr std::string_view activity_b_ad_click = "activity_b_ad_click";
inline constexpr std::string_view ad_bigwin_click = "ad_bigwin_click";
inline constexpr std::string_view ad_bigwin_show = "ad_bigwin_show";
inline constexpr std::string_view ad_collect = "ad_collect";
// An id of its own beside the two that extend it, so compare whole ids: a test for this prefix
// would match all three.
inline constexpr std::string_view ad_marquee = "ad_marquee";
inline constexpr std::string_view ad_marquee_ad_click = "ad_marquee_ad_click";
inline constexpr std::string_view ad_marquee_ad_show = "ad_marquee_ad_show";
inline constexpr std::string_view ad_mul_reel = "ad_mul_reel";
inline constexpr std::string_view ad_outOfCoin_click = "ad_outOfCoin_click";
inline constexpr std::string_view ad_outOfCoin_show = "ad_outOfCoin_show";
inline constexpr std::string_view ad_restore_click = "ad_restore_click";
inline constexpr std::string_view ad_restore_show = "ad_restore_show";
inline constexpr std::string_view ad_rewardVideo_complete = "ad_rewardVideo_complete";
inline constexpr std::string_view ad_set = "ad_set";
inline constexpr std::string_view ad_sidebar_click = "ad_sidebar_click";
inline constexpr std::string_view ad_sidebar_show = "ad_sidebar_show";
// The suffixes follow no single pattern: this id has a _show beside it but no _click, and
// activity_b_ad_click has no _show. Use the constants rather than joining a suffix to a name.
inline constexpr std::string_view ad_theme_footer = "ad_theme_footer";
inline constexpr std::string_view ad_theme_footer_show = "ad_theme_footer_show";
inline constexpr std::string_view ad_try_Internal = "ad_try_Internal";
inline constexpr std::string_view atw = "atw";
inline constexpr std::string_view atw_level_ad_click = "atw_level_ad_click";
inline constexpr std::string_view atw_level_ad_show = "atw_level_ad_show";
inline constexpr std::string_view atw_lock_tip = "atw_lock_tip";
inline constexpr std::string_view b_system_menu = "b_system_menu";
inline constexpr std::string_view b_zone = "b_zone";
inline constexpr std::string_view c_21101_2_profile = "c_21101_2_profile";
inline constexpr std::string_view c_31006 = "c_31006";
inline constexpr std::string_view c_activity_new_theme_pop = "c_activity_new_theme_pop";
inline constexpr std::string_view deal = "deal";
inline constexpr std::string_view enter_theme = "enter_theme";
inline constexpr std::string_view lobby_enter_lobby = "lobby_enter_lobby";
inline constexpr std::string_view lobby_main = "lobby_main";
inline constexpr std::string_view login_success = "login_success";
inline constexpr std::string_view login_view = "login_view";
inline constexpr std::string_view moneybank = "moneybank";
inline constexpr std::string_view new_user_fund_unlock = "new_user_fund_unlock";
inline constexpr std::string_view notification_ooc = "notification_ooc";
inline constexpr std::string_view piggy_activity_lobby = "piggy_activity_lobby";
inline constexpr std::string_view razodod_uzederezu = "razodod_uzederezu";
inline constexpr std::string_view razodod_uzederezu_ad_click = "razodod_uzederezu_ad_click";
inline constexpr std::string_view razodod_uzederezu_ad_show = "razodod_uzederezu_ad_show";
inline constexpr std::string_view razodod_uzederezu_mission_go_click = "razodod_uzederezu_mission_go_click";
inline constexpr std::string_view razodod_uzederezu_more_mission_click = "razodod_uzederezu_more_mission_click";
inline constexpr std::string_view razodod_uzederezu_tip = "razodod_uzederezu_tip";
inline constexpr std::string_view send_ad_feature = "send_ad_feature";
inline constexpr std::string_view send_ad_gm = "send_ad_gm";
inline constexpr std::string_view soc = "soc";
inline constexpr std::string_view soc_ad1_click = "soc_ad1_click";
inline constexpr std::string_view soc_ad1_show = "soc_ad1_show";
inline constexpr std::string_view soc_ad2_click = "soc_ad2_click";
inline constexpr std::string_view soc_ad2_show = "soc_ad2_show";
inline constexpr std::string_view soc_booster_sale = "soc_booster_sale";
inline constexpr std::string_view store = "store";
inline constexpr std::string_view theme_b_activity_v = "theme_b_activity_v";
inline constexpr std::string_view theme_c_activity_h = "theme_c_activity_h";
inline constexpr std::string_view theme_c_activity_v = "theme_c_activity_v";
// The capital T belongs to the id, unlike in the theme_ ids around it; comparisons of string_views
// heed case.
inline constexpr std::string_view Theme_out_of_coins = "Theme_out_of_coins";
inline constexpr std::string_view theme_side_bar_h = "theme_side_bar_h";
inline constexpr std::string_view theme_video = "theme_video";
inline constexpr std::string_view turn_on_notification = "turn_on_notification";
inline constexpr std::string_view user_type = "user_type";
inline constexpr std::string_view welcome_back_v2_task = "welcome_back_v2_task";
}

namespace BID {
// Texts such as close or play name no page; the page's id has to tell that.
inline constexpr std::string_view close = "close";
inline constexpr std::string_view first_spin = "first_spin";
inline constexpr std::string_view lobby_display = "lobby_display";
inline constexpr std::string_view login_google = "login_google";
// The login_success_ ids extend the text of PID::login_success but are separate from it, as
// login_success_G is from login_google.
inline constexpr std::string_view login_success_Apple = "login_success_Apple";
inline constexpr std::string_view login_success_FB = "login_success_FB";
inline constexpr std::string_view login_success_G = "login_success_G";
inline constexpr std::string_view login_success_Huawei = "login_success_Huawei";
inline constexpr std::string_view login_success_newuser = "login_success_newuser";
// Without a number it is a fourth id beside play1 to play3, not another form of play1.
inline constexpr std::string_view play = "play";
inline constexpr std::string_view play1 = "play1";
inline constexpr std::string_view play2 = "play2";
inline constexpr std::string_view play3 = "play3";
// lobby_F below takes the number as it stands: 3 gives lobby_F_3, and 0 gives lobby_F_0. Its
// result is a temporary std::string, so store it as a string; a string_view kept beyond the
// statement would dangle.
inline constexpr std::string_view store_buy_booster = "store_buy_booster";

/// The entry at that place of the lobby's footer.
inline std::string lobby_F(int place) { return "lobby_F_" + std::to_string(place); }
}

}
