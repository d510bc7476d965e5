/*
 * Holds the endless train's record, collects its stations and stage prizes, and decides when its
 * side icons show. Records from setData and from both collects pass through keepRecord, which
 * prepares them for display. A purchase only raises a flag, which afterCollectCommonReward turns
 * into CHECK_SHOW. A collect stores the new record first, then credits the coins and shows the
 * prize, and HIDE_PRIZE follows from the display's callback.
 */
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr int kEndlessTrainId = 20020;

/// Puts each station's tokens into its prize, so that they show beside it.
void showTokensInPrizes(Value& record, std::string_view list) {
    // The loop works on copies of the stations, so the list is built anew and put back whole. A
    // station with 5 tokens in "progress" and a reward gets a train_token of 5 in that reward,
    // while one without tokens or without a reward passes unchanged. A record without the list
    // stays as it is.
    if (!record[list].isList()) return;
    Value stations = Value::list();
    for (Value station : record[list].items()) {
        const double tokens = station["progress"].asNumber();
        if (tokens != 0 && station.has("reward")) station.edit("reward").set("train_token", tokens);
        stations.push(std::move(station));
    }
    record.set(list, std::move(stations));
}

/// The coins count at once; the header catches up when the player has seen the prize.
void showTrainPrize(const Value& reply, bool showLoungePoints, Value hidePayload) {
    // Since the coins are added here, coinsAdded has to be set below, or a win of 500 could be
    // counted a second time by the reward display.
    User::getInstance().addCoins(amount(reply["win"]), 1);
    collectCommonReward(reply, {.update_chips = true, .coinsAdded = true, .show_lounge_points = showLoungePoints},
                        [hidePayload] {
                            User::getInstance().refreshHeaderCoins();
                            activities::pushEvent(EVENTNAMES::ENDLESS_TRAIN::HIDE_PRIZE, hidePayload);
                        });
}

// Empty when neither train can be played. The side icon uses the name both to decide whether it
// shows and to choose its skin.
std::string playingTrain() {
    return std::string(activities::firstPlayable({"endless_train", "endless_train_patrick"}));
}

bool isFestivalTrainInCatalogue() {
    const int type = DOWNLOAD_TYPE::C_21099;
    return downloads().isResExist({type, activityDownloads().getFeativalCResKey(type, "c_21099")});
}

}

ActivityComponent& components::EndlessTrain() { return activity<ActivityComponent_EndlessTrain>(); }

void ActivityComponent_EndlessTrain::load() {
    route("endless_train_normal_collect", &ActivityComponent_EndlessTrain::onCollectEndlessTrain);
    route("endless_train_stage_collect", &ActivityComponent_EndlessTrain::onCollectEndlessStage);
    // showTokensInPrizes writes this kind into the rewards, so the name must be the same in both
    // places.
    addRewardKinds({{.name = "train_token", .info = "COMMON_REWARD.content_endless_train_token"}});
    _page.load();
    addSideIcons();
}

void ActivityComponent_EndlessTrain::addSideIcons() {
    constexpr const char* kPicture = "base_rank/textures/common_reward/train_token.png";
    const auto trainShows = [this] {
        const std::string train = playingTrain();
        return !train.empty() && activityCenter().getActivityEnableByID(train) && hasStations();
    };
    // One icon stands for both trains, with playingTrain as its skin, so the second train has no
    // entry of its own.
    sideIcons().add({.activity = "endless_train", .picture = kPicture, .shows = trainShows, .skin = playingTrain});
    // The festival train depends on its resource being in the download catalogue, where the other
    // icon asks whether the activity is enabled.
    sideIcons().add({.activity = "c_21099", .picture = kPicture, .shows = [this] {
                         return activities::canPlay("c_21099") && isFestivalTrainInCatalogue() && hasStations();
                     }});
}

void ActivityComponent_EndlessTrain::reset() {
    _state = {};
    _page.reset();
}

// ---- The record ----

void ActivityComponent_EndlessTrain::setData(const Value& data, std::string_view) { keepRecord(data["endless_train"]); }

void ActivityComponent_EndlessTrain::keepRecord(const Value& record) {
    // Without a usable block the old record and stage values stay.
    if (!keepBlock(record, _state.record)) return;
    showTokensInPrizes(_state.record, "reward_info");
    showTokensInPrizes(_state.record, "collect_reward");
    // Stages are known by their position from 0, so the counter moves on even for a stage that
    // lacks a field. If the second stage brings only "collect", place 1 of stageCollected changes
    // and place 1 of stagePoints keeps its earlier value.
    int64_t place = 0;
    for (const Value& stage : record["stage_prize"].items()) {
        if (stage.has("point")) _state.stagePoints.set(place, stage["point"]);
        if (stage.has("collect")) _state.stageCollected.set(place, stage["collect"]);
        ++place;
    }
}

// ---- A purchase. Its record is not kept: the next collect or keep-alive brings one. ----

void ActivityComponent_EndlessTrain::onCollectStore(const Value& data) {
    if (data["endless_train"]["purchase_flag"].asInt() == 1) _wasBought = true;
}

void ActivityComponent_EndlessTrain::afterCollectCommonReward() {
    // Lowering the flag together with the test keeps later rewards from announcing the same
    // purchase again.
    if (std::exchange(_wasBought, false))
        activities::pushEvent(EVENTNAMES::ENDLESS_TRAIN::CHECK_SHOW, Value::map({{"force", true}}));
}

// ---- Collecting ----

void ActivityComponent_EndlessTrain::sendCollectEndlessTrain() {
    sendRequest("endless_train_normal_collect", Value::map(), {.resend = true, .modal = true});
}

void ActivityComponent_EndlessTrain::onCollectEndlessTrain(const Value& reply) {
    if (reply.empty()) return;
    // The end time is part of the key, so the mark holds for this run of the train only. A run
    // ending at 1000 writes "endless_train_old1000", and a run with another end starts unmarked.
    const int64_t end = activityCenter().getActivityData(kEndlessTrainId)["end_time"].asInt();
    libMM::setIntegerForKey("endless_train_old" + std::to_string(end), 1);
    // The reply may bring the next product to buy, which StoreControl receives before the prize is
    // shown.
    if (const Value& item = reply["endless_train_pay_item"]) StoreControl::getInstance().setEndlessTrainBuyData(item);
    keepRecord(reply["endless_train"]);
    showTrainPrize(reply, true, Value::map({{"from", "nomral_collect"}}));
}

void ActivityComponent_EndlessTrain::sendCollectEndlessTrainStagePrize(int index) {
    activities::send("endless_train_stage_collect", Value::map({{"index", index}}));
}

// Unlike a station, a stage prize shows no lounge points, sets no mark for the run and sends
// HIDE_PRIZE without a payload.
void ActivityComponent_EndlessTrain::onCollectEndlessStage(const Value& reply) {
    if (reply.empty()) return;
    keepRecord(reply["endless_train"]);
    showTrainPrize(reply, false, {});
}

}
