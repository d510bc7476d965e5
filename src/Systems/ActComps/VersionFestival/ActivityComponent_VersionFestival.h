#pragma once
// The festivals of a new version: independence day's pinata, the pick-one offer, and Valentine's pass, road of love,
// daily gift and love tasks.

#include "src/Systems/ActComps/VersionFestival/LoveTask.h"
#include "src/Systems/ActComps/VersionFestival/ValentinePass.h"

namespace ravo {

class ActivityComponent_VersionFestival : public ActivityComponent, public Single<ActivityComponent_VersionFestival> {
public:
    static constexpr int kIndependenceId = 60010;  ///< its records lie in the centre: "data", "pinata_prize"
    static constexpr char kDailyGift[] = "daily_gift";

    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void onCollectRankManager(const Value& reply) override;
    void showCollectStorePrize(const Value& prize) override;
    void onBatchSpin(const Value& data) override;

    /// The callback runs with the reply, and never without one.
    void reqCollectIndependenceGame(Once<> callback = {});

    // The pick-one offer. Until the server says otherwise it counts as bought.
    void setActivity60033ItemData(const Value& record) { keepBlock(record, _state.Activity60033ItemData); }
    const Value& getActivity60033ItemData() const { return _state.Activity60033ItemData; }
    void setActivity60033HavePurchased(const Value& record);
    bool getActivity60033HavePurchased() const { return _state.Activity60033HavePurchased; }

    // The road of love. Levels count from 1.
    void setActivity60040Data(const Value& record) { mergeBlock(record, _state.activity_60040); }
    const Value& getActivity60040Data() const { return _state.activity_60040; }
    int highestOpenLevel() const;
    void show60040Dialog(Once<> callback = {}, bool overlap = false) const;
    bool canShow60040RedDot() const;
    void sendCollectValentineMinigame(int index, PassLane prize_type);
    void sendGuideValentineMinigame(int index);

    // The daily gift. Days count from 1.
    void setValentinesDailySignData(const Value& record) { keepBlock(record, _dailySign); }
    const Value& getValentinesDailySignData() const { return _dailySign; }
    int getValentinesDailyCurrentDay() const;
    bool hasValentinesDailyPurchased() const { return _dailySign["booster_flag"] == 1; }
    Value getValentinesDailyConfigIndex(int idx, bool isBooster = false) const;
    bool isValentinesDailyNotCollected() const;
    void sendCollectValentinesDailyPrize(bool isBonus = false);  ///< the bonus: booster prizes of days already signed

    bool canShowLoveTask() const { return LoveTask::canShow(); }

    ValentinePass pass;
    LoveTask loveTask;

private:
    void takeLoveTasks(const Value& record, std::string_view from);
    void repCollectIndependenceGame(const Value& reply);
    void onCollectValentineMinigame(const Value& reply);
    void onGuideValentineMinigame(const Value& reply) { setActivity60040Data(reply); }
    void onCollectValentinesDailyPrize(const Value& reply);

    struct State {
        ParkedCallback collect_independence_bonus;
        Value Activity60033ItemData = Value::map();
        bool Activity60033HavePurchased = true;
        Value activity_60040 = Value::map();
    } _state;
    Value _dailySign = Value::map();  // like the love tasks, it stays until another player logs in
    festival::AccountWatch _account;
};

void loadVersionFestivalScreens();
void loadValentinePassScreens();

}
