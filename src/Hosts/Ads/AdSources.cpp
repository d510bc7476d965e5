/*
 * Describes every ad source in one constant table and keeps the callbacks registered for each.
 * Lookups by source, name or number share one search that falls back to a default row, so callers
 * get a row in every case. Callbacks live in a separate map that fills at run time, since modules
 * register their own.
 */
#include "src/Hosts/Ads/AdSources.h"

#include "engine/App.h"

#include <algorithm>
#include <map>

namespace ravo {

namespace {

// The position of a placement within its braces is its subtype, counted from 1, so reordering
// those of BigMoney or adMulReel would show the wrong one. Empty braces mean that the source has
// no placement. Values left out at the end of a row keep their defaults, as in all the Internal
// rows. If a source or name appeared twice, the first row would win.
constexpr AdSourceRow kAdSources[] = {
    {ADSource::Login, "Login", {"ad_login_popup"}, ClaimGroup::AfterThanks, "QD_log_in_MARKETING"},
    {ADSource::EnterLobby,
     "EnterLobby",
     {"ad_enter_lobby_popup"},
     ClaimGroup::AfterThanks,
     "QD_back_to_lobby_MARKETING"},
    {ADSource::CloseStore, "CloseStore", {"ad_close_store_popup"}, ClaimGroup::AfterThanks, "QD_store_MARKETING"},
    {ADSource::Reward_15, "Reward_15", {"ad_rewards_15min"}, ClaimGroup::Plain, "QD_speed_up_MARKETING"},
    {ADSource::LevelUp, "LevelUp", {"ad_levelup"}, ClaimGroup::Plain, "QD_level_up_MARKETING"},
    {ADSource::DailyMissionCollect, "DailyMissionCollect", {}, ClaimGroup::Plain, "QD_daily_mission_MARKETING"},
    {ADSource::WheelCollect, "WheelCollect", {}, ClaimGroup::Plain, "QD_exclusively_extra_spin_MARKETING"},
    {ADSource::ThemeFooter, "ThemeFooter", {"ad_theme_footer"}, ClaimGroup::AfterThanks, "QD_inside_theme_MARKETING"},
    {ADSource::LobbyHeader, "LobbyHeader", {}, ClaimGroup::AfterThanks, "QD_lobby_MARKETING"},
    {ADSource::OutOfCoin, "OutOfCoin", {"ad_ooc_popup"}, ClaimGroup::AfterThanks, "QD_out_of_coins_MARKETING"},
    {ADSource::BigMoney,
     "BigMoney",
     {"ad_theme_bigmoney_freemore", "ad_theme_bigmoney_freereward", "ad_theme_bigmoney_mapwheel"},
     ClaimGroup::InTheme,
     ""},
    {ADSource::SlotOfCash,
     "SlotOfCash",
     {"ad_soc"},
     ClaimGroup::Typed,
     "QD_slot_of_cash_MARKETING",
     "ad_soc_premium_ts"},
    {ADSource::ZarezoVezu, "ZarezoVezu", {"ad_zarezovezu"}, ClaimGroup::Typed, "", "ad_pachinko_premium_ts"},
    {ADSource::Reward_3h,
     "Reward_3h",
     {"ad_rewards_3h"},
     ClaimGroup::Typed,
     "QD_speed_up_red_MARKETING",
     "ad_3h_counter"},
    {ADSource::AtwBags, "AtwBags", {"ad_atw_bags"}, ClaimGroup::Typed, "QD_ad_atw_MARKETING", "ad_atw_ts"},
    {ADSource::BToken, "BToken", {"ad_get_b_token"}, ClaimGroup::Typed, "QD_b_token_MARKETING", "ad_b_token_ts"},
    {ADSource::adMarquee, "adMarquee", {"ad_marquee"}, ClaimGroup::Typed, "QD_ad_marquee_MARKETING"},
    {ADSource::adMulReel,
     "adMulReel",
     {"ad_mulreel_dailymission", "ad_mulreel_honormission", "ad_mulreel_quest"},
     ClaimGroup::Reel,
     "QD_ad_mul_reel_MARKETING"},
    {ADSource::BigWin, "BigWin", {"ad_rewards_in_bigwin"}, ClaimGroup::AfterThanks, "QD_bigwin_MARKETING"},
    {ADSource::StampPacks, "StampPacks", {"ad_stamp_pack"}, ClaimGroup::Typed, "QD_ad_stamp_MARKETING", "ad_stamp_ts"},
    {ADSource::ThemeSendFeature, "ThemeSendFeature", {"ad_theme_send_feature"}, ClaimGroup::InTheme, ""},
    {ADSource::BydGet, "BydGet", {"ad_byd_get"}, ClaimGroup::Typed, "QD_ad_byd_get_MARKETING", "ad_byd_ts"},
    {ADSource::GetCoinInTheme, "GetCoinInTheme", {"ad_get_coin_in_theme"}, ClaimGroup::InTheme, ""},
    {ADSource::BCMission, "BCMission", {"ad_bc_mission"}, ClaimGroup::Mission, "QD_ad_mission_bc_MARKETING"},
    {ADSource::ThemeSendGM, "ThemeSendGM", {"ad_theme_send_gm"}, ClaimGroup::InTheme, ""},
    {ADSource::ThemeRestore, "ThemeRestore", {"ad_theme_restore"}, ClaimGroup::AfterThanks, "QD_restore_MARKETING"},
    {ADSource::Internal_POPUP, "Internal_POPUP", {"ad_in_loginpop_close"}},
    {ADSource::Internal_BIGWIN, "Internal_BIGWIN", {"ad_in_bigwin"}},
    {ADSource::Internal_FOREGROUND, "Internal_FOREGROUND", {"ad_in_enter_foreground"}},
    {ADSource::Internal_TOLOBBY, "Internal_TOLOBBY", {"ad_in_back_to_lobby"}},
    {ADSource::Internal_MISSIONPASS, "Internal_MISSIONPASS", {"ad_close_mp_in_lobby"}},
    {ADSource::Internal_INBOX, "Internal_INBOX", {"ad_close_inbox_in_lobby"}},
    {ADSource::Internal_AMAZINGSTAMP, "Internal_AMAZINGSTAMP", {"ad_close_stamps_in_lobby"}},
    {ADSource::Internal_BUILDYOURDREAM, "Internal_BUILDYOURDREAM", {"ad_close_byd_in_lobby"}},
    {ADSource::Internal_AROUNDTHEWORLD, "Internal_AROUNDTHEWORLD", {"ad_close_atw_in_lobby"}},
    {ADSource::Internal_ARCHER, "Internal_ARCHER", {"ad_close_archer_in_lobby"}},
    {ADSource::Internal_BINGO, "Internal_BINGO", {"ad_close_bingo_in_lobby"}},
    {ADSource::Internal_BLAST, "Internal_BLAST", {"ad_close_blast_in_lobby"}},
    {ADSource::Internal_COOKING, "Internal_COOKING", {"ad_close_cooking_in_lobby"}},
    {ADSource::Internal_MAKEOVER, "Internal_MAKEOVER", {"ad_close_makeover_in_lobby"}},
    {ADSource::Internal_ROCKET, "Internal_ROCKET", {"ad_close_rocket_in_lobby"}},
    {ADSource::Internal_JOURNEY, "Internal_JOURNEY", {"ad_close_journey_in_lobby"}},
    {ADSource::Internal_MOW, "Internal_MOW", {"ad_close_mow_in_lobby"}},
    {ADSource::Internal_TOWER, "Internal_TOWER", {"ad_close_tower_in_lobby"}},
    {ADSource::Internal_BZONE, "Internal_BZONE", {"ad_close_bzone_in_lobby"}},
};

template <class Matches>
const AdSourceRow& findAdSource(Matches matches) {
    // Static, because a reference to it is returned. Each caller's lambda makes its own instance
    // of this template with its own copy, so an unknown row must be recognised by its fields and
    // not by its address.
    static constexpr AdSourceRow kUnknown;
    const auto found = std::ranges::find_if(kAdSources, matches);
    return found == std::end(kAdSources) ? kUnknown : *found;
}

struct AdReceiverTable : Single<AdReceiverTable> {
    // A map keeps its entries in place when others are added, so references given out by
    // adReceiver stay valid.
    std::map<ADSource, AdReceiver> bySource;
};

}

const AdSourceRow& adSourceRow(ADSource source) {
    return findAdSource([source](const AdSourceRow& row) { return row.source == source; });
}

// The name must match exactly, including case: "adMarquee" begins with a small letter, "AtwBags"
// with a capital.
const AdSourceRow& adSourceRow(std::string_view name) {
    return findAdSource([name](const AdSourceRow& row) { return row.name == name; });
}

// The number is looked up and not simply cast, so one that no row has yields the source of the
// default row instead of an invalid enum value.
ADSource adSourceOf(const Value& number) {
    return findAdSource([&](const AdSourceRow& row) { return static_cast<int>(row.source) == number.asInt(); }).source;
}

// A subtype must be given exactly when the source has several placements; otherwise the result is
// empty. AtwBags without a subtype gives "ad_atw_bags", and with one gives nothing. BigMoney with
// 2 gives "ad_theme_bigmoney_freereward"; without a subtype, or with 0 or 4, it gives nothing.
std::string_view getPlacementIdByADSource(ADSource source, std::optional<int> adSourceType) {
    const auto& placements = adSourceRow(source).placements;
    // A second placement is what marks a source as having subtypes.
    const bool hasSubtypes = !placements[1].empty();
    if (hasSubtypes != adSourceType.has_value()) return {};
    const int index = adSourceType.value_or(1);
    return index >= 1 && index <= std::ssize(placements) ? placements[index - 1] : std::string_view();
}

// Merges into what is registered already: only the callbacks that are set replace the kept ones.
// Several modules can thus each supply a part for the same source, in any order. A kept callback
// can be replaced, but not removed by passing an empty one.
void setAdReceiver(ADSource source, AdReceiver receiver) {
    AdReceiver& kept = AdReceiverTable::getInstance().bySource[source];
    if (receiver.failure) kept.failure = std::move(receiver.failure);
    if (receiver.close) kept.close = std::move(receiver.close);
    if (receiver.success) kept.success = std::move(receiver.success);
    if (receiver.claimFields) kept.claimFields = std::move(receiver.claimFields);
}

// For a source without a registration this inserts and returns a receiver whose callbacks are
// unset, so a caller has to test one before calling it. Later registrations show through the same
// reference.
const AdReceiver& adReceiver(ADSource source) { return AdReceiverTable::getInstance().bySource[source]; }

}
