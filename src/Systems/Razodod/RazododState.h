#pragma once
// What the views ask about the season, the missions, the reward track and the ranking. It only reads.
// A pointer that it returns is nullptr when there is no such record, and holds until the next reply: copy to keep.

#include "src/Systems/Razodod/RazododUzederezuConfig.h"

namespace ravo {

class RazododState {
public:
    // --- Level and flames
    struct PlayerLevel {
        int level;
        double exp;
    };
    struct LevelPercent {
        int level;
        double fraction;
    };
    PlayerLevel getPlayerLevel() const { return {getLevelPercent(_season.exp).level, _season.exp}; }
    static constexpr int getMaxLevel() { return 6; }
    double getCurrentLevelLimitExp(std::optional<int> level = {}) const;  ///< the total that completes it
    LevelPercent getLevelPercent(double totalExp) const;

    // --- Season
    bool isClose() const { return _season.closed; }
    bool isRunning() const { return !isClose() && getSeasonLeftTime() >= 0; }
    double getSeasonLeftTime() const;  ///< below 0 when it is over
    int getCurrentSeason() const { return _season.season; }
    double getMissionResetTime() const;
    const BCSeasonFinishData* getFinishData() const { return _season.finish ? &*_season.finish : nullptr; }

    // --- Missions: indexes count from 1, positions ("idx") from 0. The premium slot stands first, or is hidden.
    static constexpr int getMissionListLength() { return kBCPremiumIndex; }
    int getMissionListShowLength() const { return getMissionListLength() - (getMissionHideIndex() ? 1 : 0); }
    int getMissionHideIndex() const { return get31006Mission() ? 0 : kBCPremiumIndex; }
    static constexpr int getIdxOfHide() { return getIdxByIndex(kBCPremiumIndex); }
    static constexpr int getIndexByIdx(int position) { return position == 0 ? kBCPremiumIndex : position; }
    static constexpr int getIdxByIndex(int index) { return index == kBCPremiumIndex ? 0 : index; }
    const BCMissionState* getMissionState(int index) const;
    const BCMissionState* getMissionDataByMissionIndex(int index) const { return getMissionState(index); }
    const BCMissionState* getMissionDataByThemeId(int themeId) const;
    int getMissionIndexByThemeId(int themeId) const;  ///< a complete one first; never the locked slot; 0: none
    std::vector<int> getEnableCollectMissionIndex() const;
    int getMissionFinishCount() const { return static_cast<int>(getEnableCollectMissionIndex().size()); }
    int getMissionCollectIndex() const;  ///< 0: none
    BCMissionTipData getMissionTipData() const;
    const BCDayChallenge& getDayChallenge() const { return _season.challenge; }

    static BCMissionKind getMissionKind(int type) { return {type / 1000, type % 1000}; }
    static const BCMissionConfigEntry* getMissionConfig(int kind, int id);
    static std::string_view getMissionTypeByIndex(int index);  ///< one of BC_MISSION
    static bool cannotPlayPreSaleTheme(int themeId);
    double getPreSaleExpExtraRatio() const { return _season.preSaleRatio; }

    // --- Multipliers and boosters
    BCMissionExp getMissionExp(const BCMissionState& mission, int index) const;  ///< for card and tip
    bool activateBooster() const { return getBoosterLeftTime() > 0; }
    double getBoosterLeftTime() const;
    const Value& getBoosterOffer() const { return _season.boosterOffer; }
    bool haveClubBooster(double fire, int index) const;
    Value getInfoClubBoosterByFire(double fire, int index) const;

    // --- The premium slot
    bool get31006Mission() const { return getMissionState(kBCPremiumIndex) != nullptr; }
    bool locked31006() const { return _season.premium && _season.premium->locked; }
    bool can31006Unlock() const { return locked31006() && _season.premium->canUnlock; }
    const BC31006Data* get31006Data() const;
    Value get31006ThridReward() const;  ///< its prize without coins and chips

    // --- The reward track: levels and items count from 1
    const std::vector<std::vector<BCRewardItem>>& getRewardList() const { return _season.rewards; }
    const BCRewardItem* getRewardState(int level, int item) const;
    bool canCollectReward(const BCRewardItem& reward) const { return !reward.collected && reward.exp <= _season.exp; }
    bool isCollectedAllRewards() const { return getRewardCanCollectTotalNums() == 0; }
    BCRewardNumber getLastRewardNumber() const;  ///< of the whole track, reached or not
    double getRewardCanCollectTotalCoins() const;
    int getRewardCanCollectTotalNums() const;
    int getRewardFinishCount() const { return getRewardCanCollectTotalNums(); }
    double getJackpotAvgBet() const { return _season.averageBet; }
    double getJackpotLeftTime() const;

    // --- Ranking: rows and bands count from 1
    const std::vector<BCRankRow>& getRankList() const { return _ranking.rows; }
    const BCRankRow* getRankData(int row) const;
    const BCRankRow* getRankSelf() const { return _ranking.self ? &*_ranking.self : nullptr; }
    double getRankRewardPrize(int band) const;
    const BCRankRewardData* getRankRewardData(int season, int band) const;
    const std::vector<BCHallOfFameEntry>& getRankHallOfFameList() const { return _ranking.hallOfFame; }
    const BCHallOfFameEntry* getRankHallOfFameData(int row) const;

    // --- Constants
    static const auto& getJackpotConfig() { return RazododUzederezuConfig::jackpotConfig; }
    static const auto& getBonusConfig(BCGameType type) { return RazododUzederezuConfig::bonusConfig(type); }
    static const auto& getGiftBoxBonusConfig() { return RazododUzederezuConfig::giftBoxBonusConfig; }
    static const auto& getPickBonusConfig() { return RazododUzederezuConfig::pickBonusConfig; }

protected:
    BCSeason _season;
    BCRanking _ranking;

private:
    const BCMissionState* playableMission(int index) const;
};

}
