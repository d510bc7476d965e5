#pragma once
// The day's prizes for watching videos. The record is ADSControl's; players see it beside the ad wheel.

#include "src/Hosts/FeatureController.h"
#include "src/Systems/AdReward/AdProgress.h"

#include <set>

namespace ravo {

class Button;

class AdRewardController : public FeatureController, public Single<AdRewardController> {
public:
    AdRewardController() : FeatureController({DOWNLOAD_TYPE::SYSTEMAD, "advertise_reward"}) {}
    void load();
    void showInFooter(FooterEntry entry) { addLobbyEntry(std::move(entry)); }  ///< the ad wheel's, for the progress
    bool isAvailable() const override;

    const Value& getPushMapData() const;
    /// A stage counts as collected from the tap on, also in records that come before the answer.
    AdProgress progress() const;
    double getPushMapDataLeftTime() const { return adDayLeftTime(getPushMapData()); }
    int getPushMapDataLeftNums() const { return progress().countOf(AdProgress::State::Reached); }
    int64_t getPushMapDataAdCount() const { return progress().count; }
    Value getRewardListByIndex(int64_t stage) const;  ///< stages count from 1

    /// The count up to which the progress dialog has moved its bar on this device.
    int64_t getUserGuidePushMap() const;
    void setUserGuidePushMap(int64_t count);

    /// Flies the stage's prize from the button and collects it. Returns the seconds of the flight.
    float collectStage(int64_t stage, Button& button);

private:
    void onCollectAdPushMapPrize(const Value& reply);

    std::set<size_t> _tapped;  // stages whose answers may be on their way
};

inline AdRewardController& adRewards() { return AdRewardController::getInstance(); }

}
