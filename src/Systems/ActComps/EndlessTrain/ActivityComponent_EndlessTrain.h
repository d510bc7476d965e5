#pragma once
// The endless train: stations that are free or bought, and whose tokens unlock stage prizes.
// docs/protocol/store-deals.md.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/EndlessTrain/EndlessTrainPage.h"

namespace ravo {

struct TrainInteractiveItem {
    NodeHandle fly_end_node;  ///< where tokens arrive
};

class ActivityComponent_EndlessTrain : public ActivityComponent, public Single<ActivityComponent_EndlessTrain> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void onCollectStore(const Value& data) override;
    void afterCollectCommonReward() override;

    const Value& getEndlessTrainData() const { return _state.record; }  ///< {reward_info, stage_prize, ...}
    // A list each, the first stage at 0: the tokens that it needs, and 0 while its prize is not collected.
    const Value& getEndlessTrainStagePrizeCfg() const { return _state.stagePoints; }
    const Value& getEndlessTrainStagePrizeCollected() const { return _state.stageCollected; }

    void setEndlessTrainInteractiveItem(TrainInteractiveItem item) { _state.item = item; }
    const TrainInteractiveItem& getEndlessTrainInteractiveItem() const { return _state.item; }

    void sendCollectEndlessTrain();
    void sendCollectEndlessTrainStagePrize(int index);  ///< from 1

private:
    void addSideIcons();
    bool hasStations() const { return !_state.record["reward_info"].empty(); }
    void keepRecord(const Value& record);
    void onCollectEndlessTrain(const Value& reply);
    void onCollectEndlessStage(const Value& reply);

    struct State {
        Value record = Value::map();
        Value stagePoints = Value::list(), stageCollected = Value::list();
        TrainInteractiveItem item;
    } _state;
    bool _wasBought = false;  // from a purchase's reply until its reward is collected
    EndlessTrainPage _page;
};

}
