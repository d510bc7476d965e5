#pragma once
// The club's point booster and chest upgrade.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Club : public ActivityComponent, public Single<ActivityComponent_Club> {
public:
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;

    const Value& getClubBoosterData() const { return _state.booster; }
    double getClubPointBoosterMaxTime() const { return _state.maxTime; }  ///< for the player's tier
    int64_t getClubBoosterBuffEndTime() const { return _state.buffEnd; }
    void setClubBoosterBuffEndTime(int64_t end_ts);
    bool getIsBoosterBuffWork() const;
    bool canShowClubBoosterActivity() const;

    void setClubBoosterCollectData(Value record) { _state.boosterPrize = std::move(record); }
    Value getClubBoosterCollectData() const;  ///< none unless it holds time
    int getClubChestUpgradeData() const { return _state.chestLevel; }

    // Each is true once a day, while its activity runs.
    bool canShowBoosterDialogInClubManage();
    bool canShowChestDialogInClubManage();

private:
    void setClubBoosterData(const Value& record);

    struct State {
        Value booster, boosterPrize;
        double maxTime = 0;
        int64_t buffEnd = 0;
        int chestLevel = 0;
    } _state;
};

}
