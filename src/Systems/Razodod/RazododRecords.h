#pragma once
// The records of Razodod Uzederezu, and how they are read from the server's block (docs/protocol/razodod.md).

#include "engine/base/Value.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// A mission's tier; behind "RAZODOD_UZEDEREZU." it is the key of the tier's name.
namespace BC_MISSION {
inline constexpr std::string_view STANDARD = "standard", EXTRA = "extra", LEGEND = "legend", MYTHICAL = "mythical",
                                  FABULOUS = "fabulous";
}
enum class MAIN_TAB_TYPE { MISSION, REWARD, LEADERBOARD };
enum class BCGameType { Pick, GiftBox, ReachTheTop };

inline constexpr int kBCPreSaleIndex = 6, kBCPremiumIndex = 7;

struct BCMissionState {
    int type = 0;  ///< kind x 1000 + id
    int theme_id = 0;
    double progress = 0, target = 0, current = 0, min_bet = 0;
    double exp = 0, origin_exp = 0;
    int grade = 0;
    double equal_chip = 0;

    bool isComplete() const { return target > 0 && progress >= target; }
    bool operator==(const BCMissionState&) const = default;
};

/// The flames of a mission with all multipliers.
struct BCMissionExp {
    double base = 0, shown = 0, multiplier = 1;
};

struct BCMissionTipData {
    int state = 1;  ///< 1: general; 2: something can be collected; 3: a mission is under way
    int mission_index = 0;
    BCMissionState mission_data;
    int theme_id = 0;
};

struct BC31006Data {
    Value prize;  ///< amounts: {coins}, {chips} or other kinds
    bool locked = false, canUnlock = false;
    bool operator==(const BC31006Data&) const = default;
};

struct BCBonusGame {
    BCGameType type = BCGameType::Pick;
    int count = 0;  ///< `pick_count`, else `removal_chances`
    bool operator==(const BCBonusGame&) const = default;
};

/// The dashboard's challenge: so many missions are to be collected in a day.
using BCDayChallenge = DayChallenge;

struct BCRewardItem {
    double exp = 0;
    bool collected = false;
    double coins = 0;
    std::optional<BCBonusGame> bonus_game;
    bool operator==(const BCRewardItem&) const = default;
};

/// A place on the reward track; both count from 1.
struct BCRewardNumber {
    int level = 1, cnt = 1;
    bool operator==(const BCRewardNumber&) const = default;
};

struct BCRankRow {
    int placing = 0;  ///< from 0
    double score = 0;
    std::string facebook_name, head_id, facebook_id, user_icon_id;

    bool isSamePlayer(const BCRankRow& other) const;
};

struct BCRankRewardData {
    double coins = 0;
    Value prize;  ///< what the band gives besides its coins
};

struct BCHallOfFameEntry {
    int season = 1, rank = 1000;  ///< both as shown
};

struct BCSeasonFinishData {
    int season = 0, level = 0;  ///< from 0
    int rank_placing = -1;      ///< from 0; -1: none
    Value prize;                ///< amounts
    std::vector<double> exp_inheritance_table;
    bool operator==(const BCSeasonFinishData&) const = default;
};

/// Everything that the server's block "razodod" says. Times are seconds on the server's clock.
struct BCSeason {
    bool closed = true;
    int season = 1;
    double endsAt = 0, missionsResetAt = 0, boosterEndsAt = 0, jackpotAt = 0;
    double exp = 0;
    std::vector<double> levelExp;                         ///< the total that completes level 1, 2, ...
    std::vector<std::optional<BCMissionState>> missions;  ///< by index - 1
    std::optional<BC31006Data> premium;
    BCDayChallenge challenge;
    std::vector<std::vector<BCRewardItem>> rewards;
    std::optional<BCSeasonFinishData> finish;
    double preSaleRatio = 1, averageBet = 1;
    Value games;        ///< records of the mini-games that wait to be played
    Value clubBooster;  ///< {min_fire, booster_delta_time}
    Value boosterOffer;
};

struct BCRanking {
    std::vector<BCRankRow> rows;
    std::optional<BCRankRow> self;
    std::vector<BCRankRewardData> bands;
    std::vector<BCHallOfFameEntry> hallOfFame;
};

BCSeason readBCSeason(const Value& block);
BCRanking readBCRanking(const Value& reply);

}
