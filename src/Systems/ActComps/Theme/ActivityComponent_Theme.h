#pragma once
// The activities that are bound to one slot: ranking, mega 77, pre-sale, raffle, quest and mission store.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/Theme/ThemeLimitRank.h"
#include "src/Systems/ActComps/Theme/ThemePreSale.h"
#include "src/Systems/ActComps/Theme/ThemeQuests.h"

namespace ravo {

class ActivityComponent_Theme : public ActivityComponent, public Single<ActivityComponent_Theme> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    /// A second data hook, with a place of its own in each order.
    void setThemeACData(const Value& data, std::string_view from);
    void afterLoginSchedule(const Value&) override { ranking().afterLoginSchedule(); }
    void onBatchSpin(const Value& data) override;
    void actionOnFinishSpin(const Value& data) override;
    void onCollectCoins(const Value& data) override;
    void onStatusSync(const Value& data) override;

    // The activities. `extend`: the second of two that run side by side.
    ThemeLimitRank& ranking() { return _state.ranking; }
    const ThemePreSale& preSale() const { return _state.preSale; }
    Raffle& raffle(bool extend = false) { return extend ? _state.raffleExtend : _state.raffle; }
    UltimateQuest& quest(bool extend = false) { return extend ? _state.questExtend : _state.quest; }
    MissionStore& missionStore() { return _state.missionStore; }

    /// Returns that slot's entry where there is one, else the whole record: {current, target}.
    Value getMega77InfoData(std::optional<int> themeid = {}, bool extend = false) const;
    static void showMega77Dialog(Value data = {}, Once<> callback = {}, bool overlap = false);

    // What the slots and the centre ask.
    Value getPreUnlockThemeData() const { return preSale().getPreUnlockThemeData(); }  ///< by slot id
    virtual bool getMissionStoreABTest() const;  ///< the store is locked, or has no record
    std::optional<int64_t> getMissionStoreProgressEndTs() const;
    bool isShowThemePreSaleMbType() const { return ThemePreSale::isShowThemePreSaleMbType(); }
    virtual Value getThemeLimitRankData() const { return _state.ranking.getThemeLimitRankData(); }

private:
    void onCollectJpRaffleStorePrize(const Value& data);
    void onCollectThemeUltimateChallenge(const Value& data);
    void takeQuestProgress(const Value& data, bool extend);

    struct State {
        ThemeLimitRank ranking;
        ThemePreSale preSale;
        Raffle raffle{Raffle::kFirst}, raffleExtend{Raffle::kSecond};
        UltimateQuest quest{UltimateQuest::kFirst}, questExtend{UltimateQuest::kSecond};
        MissionStore missionStore;
        Value mega77Info = Value::map(), mega77InfoExtend = Value::map();
    } _state;
};

/// Adds their popups and lobby-entry handlers.
void loadThemeActivityPopups();

}
