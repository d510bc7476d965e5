#pragma once
// Labor day: the daily punch-in, buildings with their rankings, the club's stages, and the pass.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/LaborDay/LaborDayPass.h"

namespace ravo {

class ActivityComponent_LaborDay : public ActivityComponent, public Single<ActivityComponent_LaborDay> {
public:
    static constexpr char kPollGroup[] = "get_labor_day_building_progress";
    static constexpr int kCountedClubStages = 3;  ///< of four
    struct RedDots {
        int punchIn = 0, pass = 0, club = 0;
        int sum() const { return punchIn + pass + club; }
    };

    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;

    void setActivity60007Data(const Value& record) { keepBlock(record, _state.activity60007data); }  ///< the warm-up
    const Value& getActivity60007Data() const { return _state.activity60007data; }

    // The collection. Buildings count from 1.
    void setLaborDaySetData(const Value& record, std::string_view from = {});
    Value getLaborDaySetData() const { return _state.laborDaySetData ? _state.laborDaySetData : Value::map(); }
    const Value& getProgressAtLogin() const { return _state.laborDayBuildingProgress; }
    RedDots getLaborMainRedCfg() const;
    void showLaborMain() const;
    /// Asks now and every half hour, until kPollGroup is cancelled.
    void sendGetLaborDayBuildingProgress();
    void sendCollectLaborDaySetPrize(std::string_view prize_type, int building = 0);
    void sendSetLaborDayGuide(int position);

    // A building's ranking.
    void checkLaborRank(int building);  ///< shows it; asks first unless it has just done so
    void sendGetLaborDayRankingList(int building, int64_t now);
    const Value& getLaborRankData() const { return _state.labor_rank_ls; }
    const Value& getLaborRankData(int building) const { return _state.labor_rank_ls[building]; }

    // The club's challenge. Without a playable stage these return false.
    std::optional<int> getLaborDayClubStageIndex() const;
    bool haveNewLaborChallengeReward() const;
    bool setNewLaborChallengeReward(int64_t index) const;
    bool setNewLaborChallengeRewardShow(int64_t index) const;
    void markLaborChallengeRewardShown() const;

    LaborDayPass pass;

private:
    void onSendGetLaborDayBuildingProgress(const Value& reply);
    void onCollectLaborDaySetPrize(const Value& reply);
    void onSendGetLaborDayRankingList(const Value& reply);
    void onSendSetLaborDayGuide(const Value& reply);

    struct State {
        Value laborDaySetData, laborDayBuildingProgress;
        Value labor_rank_ls;
        Value activity60007data = Value::map();
        std::string collect_type_labor;         // of the request under way
        std::optional<int> labor_building_idx;  // likewise
    } _state;
};

void loadLaborDayScreens();

}
