/*
 * Keeps the player's view of the daily stages in step with a record that belongs to the ad
 * control. A tap notes the stage and starts the request. Until the answer comes, progress() lays
 * the noted stages over the record; afterwards the record alone counts.
 */
#include "src/Systems/AdReward/AdRewardController.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Systems/AdReward/AdPrize.h"

#include <algorithm>

namespace ravo {

static constexpr const char* kShownCountKey = "userguide_push_map";
static constexpr const char* kCollectStage = "collect_ad_push_prize";

void AdRewardController::load() {
    route(kCollectStage, &AdRewardController::onCollectAdPushMapPrize);
    EventCenter::getInstance().registerEvent(EVENTNAMES::AD_REWARD::UPDATE_RED, "AdRewardController",
                                             [this] { refreshLobbyEntry(); });
}

bool AdRewardController::isAvailable() const { return adControl().isLegalUser(ADType::REWARDVIDEO); }
const Value& AdRewardController::getPushMapData() const { return adControl().getPushMapData(); }

AdProgress AdRewardController::progress() const {
    AdProgress progress(getPushMapData());
    // The overlay ends with the wait, so a stage whose request failed shows the server's state
    // again.
    if (requests().isWaiting(kCollectStage))
        for (const size_t stage : _tapped) progress.stages[stage].state = AdProgress::State::Collected;
    return progress;
}

Value AdRewardController::getRewardListByIndex(int64_t stage) const {
    // Stages count from 1 and the list from 0; a stage of 0 or less gives an empty prize instead
    // of a negative index.
    return stage > 0 ? getPushMapData()["prize_list"][stage - 1] : Value();
}

int64_t AdRewardController::getUserGuidePushMap() const { return libMM::getIntegerForKey(kShownCountKey); }
void AdRewardController::setUserGuidePushMap(int64_t count) { libMM::setIntegerForKey(kShownCountKey, count); }

float AdRewardController::collectStage(int64_t stage, Button& button) {
    // The server counts from 0, so stage 2 is sent as 1. The clamp also keeps progress() inside
    // its three stages.
    const int64_t index = std::clamp<int64_t>(stage, 1, 3) - 1;
    // Taps are forgotten only when no answer is due, so two stages tapped in quick succession both
    // stay marked.
    if (!requests().isWaiting(kCollectStage)) _tapped.clear();
    _tapped.insert(static_cast<size_t>(index));
    return collectAdPrize(
        getRewardListByIndex(stage), button,
        {.command = kCollectStage, .payload = Value::map({{"prize_index", index}}), .prizeField = "prize_result"});
}

void AdRewardController::onCollectAdPushMapPrize(const Value& reply) {
    if (!reply.has("prize_result")) return;
    // The record must be new before the prize event goes out, because its listeners read
    // progress() again.
    adControl().updateAdData(reply);
    collectCommonReward(reply["prize_result"], {.update_chips = true, .tapped = true},
                        [] { EventCenter::getInstance().pushEvent(EVENTNAMES::AD_REWARD::ON_AD_PRIZE); });
}

}
