#pragma once
// The places at which an ad is offered, and who hears what became of a video there. A feature registers when it loads:
//
//   setAdReceiver(ADSource::AtwBags, {.failure = [] { ... }, .success = [](const Value& reply) { ... }});

#include "engine/base/Value.h"

#include <array>
#include <functional>
#include <optional>
#include <string_view>

namespace ravo {

enum class ADType { REWARDVIDEO = 1, INTERSTITIAL = 2 };
enum class ADUserType {
    HH = 1,
    LL = 2,
    OO = 3
};  ///< the install came from: a paying campaign, an ad campaign, neither
enum class ADUserType_v2 { NONE_AD = 0, ONLY_RE = 1, BOTH_AD = 2 };  ///< which ads the server permits

/// The server knows these numbers. Rewarded videos count from 1, interstitials from 100.
enum class ADSource {
    None = 0,
    Login = 1,
    EnterLobby = 2,
    CloseStore = 3,
    Reward_15 = 4,
    LevelUp = 5,
    DailyMissionCollect = 6,
    WheelCollect = 7,
    ThemeFooter = 8,
    LobbyHeader = 9,
    OutOfCoin = 10,
    BigMoney = 11,
    SlotOfCash = 12,
    ZarezoVezu = 13,
    Reward_3h = 14,
    AtwBags = 15,
    BToken = 16,
    adMarquee = 17,
    adMulReel = 18,
    BigWin = 19,
    StampPacks = 20,
    ThemeSendFeature = 21,
    BydGet = 22,
    GetCoinInTheme = 23,
    BCMission = 24,
    ThemeSendGM = 25,
    ThemeRestore = 26,
    Internal_POPUP = 100,
    Internal_BIGWIN = 101,
    Internal_FOREGROUND = 102,
    Internal_TOLOBBY = 103,
    Internal_MISSIONPASS = 104,
    Internal_INBOX = 105,
    Internal_AMAZINGSTAMP = 106,
    Internal_BUILDYOURDREAM = 107,
    Internal_AROUNDTHEWORLD = 108,
    Internal_ARCHER = 109,
    Internal_BINGO = 110,
    Internal_BLAST = 111,
    Internal_COOKING = 112,
    Internal_MAKEOVER = 113,
    Internal_ROCKET = 114,
    Internal_JOURNEY = 115,
    Internal_MOW = 116,
    Internal_TOWER = 117,
    Internal_BZONE = 118,
};

/// What a claim carries beside the common fields, and when it leaves.
enum class ClaimGroup {
    AfterThanks,  ///< nothing; sent when the "ad_collect" popup has closed
    Plain,        ///< nothing
    Typed,        ///< the subtype
    Mission,      ///< the subtype; does not hold interstitials back
    InTheme,      ///< the subtype and the slot
    Reel,         ///< the subtype and the reel's result
};

struct AdSourceRow {
    ADSource source = ADSource::None;
    std::string_view name{};
    std::array<std::string_view, 3> placements{};  ///< one, or one for each subtype; none for a retired source
    ClaimGroup group = ClaimGroup::AfterThanks;
    std::string_view appEvent{};    ///< logged when a claim is paid
    std::string_view limitField{};  ///< of the server's `ad_limit_info`
};

// Both return an empty row for an unknown source.
const AdSourceRow& adSourceRow(ADSource source);
const AdSourceRow& adSourceRow(std::string_view name);
ADSource adSourceOf(const Value& number);  ///< None when unknown
inline Value toValue(ADSource source) { return static_cast<int>(source); }
/// Returns an empty text when the source has no such placement.
std::string_view getPlacementIdByADSource(ADSource source, std::optional<int> adSourceType = {});

struct AdReceiver {
    std::function<void()> failure;                    ///< closed early, failed to play, or the claim was refused
    std::function<void()> close;                      ///< watched to the end; the server has not paid yet
    std::function<void(const Value& reply)> success;  ///< the receiver credits the reward
    std::function<Value()> claimFields;               ///< further fields of the claim
};

void setAdReceiver(ADSource source, AdReceiver receiver);  ///< members that are left out stay as they were
const AdReceiver& adReceiver(ADSource source);

}
