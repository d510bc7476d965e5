#pragma once
// Christmas: the countdown's sign-in, the delivery, the missions, the main popup and the tree. The raffle hears its own
// record (c60036Controller).

#include "src/Systems/ActComps/Christmas/ChristmasTree.h"

namespace ravo {

class ActivityComponent_Christmas : public ActivityComponent, public Single<ActivityComponent_Christmas> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void onCollectCoins(const Value& data) override { takeMission(data); }
    void actionOnFinishSpin(const Value& data) override { takeMission(data); }
    void onStatusSync(const Value& data) override;

    void showChristmasMain() const;

    // The countdown.
    void setChristmasCountDownData(const Value& data) { keepBlock(data, _state.christmasCountDownData); }
    const Value& getChristmasCountDownData() const { return _state.christmasCountDownData; }
    bool canPopupChristmasCountDown() const;                       ///< today is not signed yet
    void collectChristmasCountDownReward(Node* button = nullptr);  ///< from which money flies

    // The delivery.
    void setChristmasDeliveryData(const Value& data) { keepBlock(data, _state.christmasDeliveryData); }
    const Value& getChristmasDeliveryData() const { return _state.christmasDeliveryData; }
    void updateChristmasDeliveryCount(int64_t count) { _state.christmasDeliveryData.set("count", count); }
    void sendCollectChristmasDelievry();

    // The mission. A complete one is collected unasked.
    void setChristmasMissionData(const Value& data, bool isNew = false);
    /// [kind, progress, target, prize]
    const Value& getChristmasMissionData() const { return _state.christmas_mission_task_info; }
    const Value& getChristmasMissionPrize() const { return _state.christmas_task_prize; }  ///< the last collect's reply
    void sendCollectChristmasTask();
    void showChristmasMission() const;

    ChristmasTree tree;

private:
    void takeMission(const Value& data);
    void onCollectChristmasCountDownReward(const Value& data);
    void flySignMoney(const Value& reward) const;
    void onCollectChristmasDelievry(const Value& data);
    void onCollectChristmasTask(const Value& data);

    struct State {
        Value christmasCountDownData = Value::map();
        Value christmasDeliveryData = Value::map();
        Value christmas_mission_task_info = Value::list();
        Value christmas_task_prize = Value::map();
    } _state;
    NodeHandle _signButton;
};

void loadChristmasScreens();

}
