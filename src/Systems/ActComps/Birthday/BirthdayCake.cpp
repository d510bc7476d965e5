/*
 * Keeps the cake's record and turns it into token news, waiting prizes and commands. Records and
 * replies pass through setBirthdayCakeData, which merges them and works out how many tokens came
 * in. Adding a layer and collecting a step prize change the local record before the command goes
 * out, so screens needn't wait for the reply. Replies then merge the server's state and call the
 * stored callback or push an event.
 */
#include "src/Systems/ActComps/Birthday/BirthdayCake.h"

#include "src/Common/GameScene.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Systems/ActComps/Birthday/BirthdayMissions.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kAddCakeLayer = "cake_push_graph_next_step";
constexpr const char* kCollectCakeStep = "collect_cake_push_graph";
constexpr const char* kOpenCakeBoxes = "collect_cake_push_graph_box";
constexpr const char* kGetCakeRanking = "get_cake_push_graph_ranking";
constexpr int64_t kCakeRankSeconds = 30;

int64_t deviceSeconds() { return static_cast<int64_t>(app().clock().now()); }

}

void BirthdayCake::load() {
    festival::route(kAddCakeLayer, [this](const Value& reply) { onBirthdayCakePushNext(reply); });
    festival::route(kCollectCakeStep, [this](const Value& reply) { onBirthdayCakePushGraph(reply); });
    festival::route(kOpenCakeBoxes, [this](const Value& reply) { onBirthdayCakePushGraphBox(reply); });
    festival::route(kGetCakeRanking, [this](const Value& reply) { onBirthdayCakePushGraphRank(reply); });
    addPlainPayment({kCollectCakeStep, "reward_config"});
    addPlainPayment({kOpenCakeBoxes, "reward_config"});

    // The badge counts the prizes that wait, and a layer that can be added.
    const auto count = [this] {
        // Compares the tokens with the price of the next layer: at step 3 that is layer 4, at
        // position 3 of the list. The check for an unfinished cake comes first and keeps the step
        // within the eight layers.
        const bool hasLayer =
            isBirthdayCakeNeedShow() && tokens() >= getBirthdayCakeNeedTokenByIndex(getBirthdayCakeCurrentStep() + 1);
        // The bool adds one: two waiting prizes and an affordable layer show 3.
        return getBirthdayCakeCurrentAvailablePrizes().count + hasLayer;
    };
    sideIcons().add({.activity = kActivity,
                     .picture = "poster/nopack/motif_cake.png",
                     .count = count,
                     .events = {EVENTNAMES::BIRTHDAY_CAKE::COLLECT_ITEM_REFRESH}});
    loadBirthdayCakePages(*this);
}

void BirthdayCake::reset() {
    _state = {};
    _plusTier.dropParked();
}

// ---- The record ----

void BirthdayCake::setBirthdayCakeData(const Value& record, bool not_boardcast) {
    // Both values must be read before the merge overwrites them.
    const bool hadTokens = _state.record.has("token");
    const int64_t before = tokens();
    if (!mergeBlock(record, _state.record)) return;
    _state.tipShow = {};
    // The first record sets the balance and is no gain. After that, going from 10 to 25 gives 15,
    // and spending gives a negative number.
    const int64_t gained = hadTokens ? tokens() - before : 0;
    if (gained == 0) return;
    if (!not_boardcast) announceTokens(gained);
    // In a slot the announcement's event already refreshes the icon, so a direct update is needed
    // only elsewhere or when nothing was announced.
    if (not_boardcast || !inTheme()) festival::updateSideIcon(kActivity);
}

void BirthdayCake::announceTokens(int64_t gained) const {
    const int step = getBirthdayCakeCurrentStep();
    const int64_t need = getBirthdayCakeNeedTokenByIndex(step + 1);
    // True just for the gain that crosses the price. With a price of 20, going from 10 to 25
    // counts, but going on from 25 to 30 doesn't.
    const bool hasJustReachedNeed = step < getBirthdayCakeMaxCount() && need <= tokens() && need > tokens() - gained;
    Value tip = Value::map({{"diff_count", gained}, {"first", hasJustReachedNeed}});
    if (inTheme())
        activities::pushEvent(EVENTNAMES::BIRTHDAY_CAKE::COLLECT_ITEM_REFRESH, tip.set("now_count", tokens()));
    else if (gained > 0)
        activities::openPopup("birthday_cake_tip_popup", false, tip);
}

bool BirthdayCake::isBirthdayCakeMissionCompleted(const Value& type) const {
    return isBirthdayMissionCompleted(_state.record, type);
}

bool BirthdayCake::isShowBirthdayCake() {
    return activityCenter().hadDownloaded(kActivity) && activities::canPlay(kActivity);
}

bool BirthdayCake::isBirthdayCakeNeedShow() const {
    return activityCenter().hadDownloaded(kActivity) && getBirthdayCakeCurrentStep() < getBirthdayCakeMaxCount();
}

// ---- Prizes ----

LanePrizes BirthdayCake::getBirthdayCakePrizeByIndex(int step) const {
    const LanePrizes all = getBirthdayCakePrizes();
    return {all.free[step - 1], all.high[step - 1]};
}

bool BirthdayCake::canBirthdayCakeCollectedPrizeByIndexAndType(int step, std::string_view type) const {
    // Each step holds a pair of marks, the free prize at 0 and the plus prize at 1.
    return _state.record["collected"][step - 1][laneOfType(type) == PrizeLane::Free ? 0 : 1].asInt() == 0;
}

// Merges the uncollected prizes of the steps reached so far. Plus prizes join only when the tier
// is paid for and the caller didn't ask for free ones alone.
MergedPrizes BirthdayCake::getBirthdayCakeCurrentAvailablePrizes(bool only_need_free) const {
    const bool withPlus = isBirthdayCakeUnluckStatus() && !only_need_free;
    MergedPrizes merged;
    for (int step = 1; step <= std::min(getBirthdayCakeCurrentStep(), getBirthdayCakeMaxCount()); ++step) {
        const LanePrizes prizes = getBirthdayCakePrizeByIndex(step);
        if (canBirthdayCakeCollectedPrizeByIndexAndType(step, "free")) merged.add(prizes.free);
        if (withPlus && canBirthdayCakeCollectedPrizeByIndexAndType(step, "high")) merged.add(prizes.high);
    }
    return merged;
}

void BirthdayCake::showBirthdayCakeCollectPop(const Value& data, Once<> callback) const {
    const bool isPlus = isBirthdayCakeUnluckStatus() && data["type"] == "high";
    activities::openPopup(isPlus ? "birthday_cake_collect_unLock_popup" : "birthday_cake_collect_lock_popup", true,
                          data, std::move(callback));
}

// ---- Commands ----

void BirthdayCake::sendBirthdayCakePushNext(const Value& data) {
    // Kept because STEP_UPDATE must tell listeners which layer was sent.
    _state.pendingLayer = data;
    // Shows the chosen layer at once. This partial record has no tokens in it, so it announces no
    // gain.
    if (Value layers = _state.record["cake"]; layers.isList())
        setBirthdayCakeData(Value::map({{"cake", layers.set(data["index"].asInt() - 1, data["cake_type"])}}));
    activities::send(kAddCakeLayer, data);
}

void BirthdayCake::onBirthdayCakePushNext(const Value& reply) {
    const int before = getBirthdayCakeCurrentStep();
    setBirthdayCakeData(reply);
    Value layer = std::exchange(_state.pendingLayer, {});
    // The step grows only when a layer is new, so changing an existing one gives false.
    layer.set("is_first", getBirthdayCakeCurrentStep() > before);
    activities::pushEvent(EVENTNAMES::BIRTHDAY_CAKE::STEP_UPDATE, layer);
}

void BirthdayCake::sendBirthdayCakePushGraph(const Value& data, ReplyCall callback) {
    _callback = std::move(callback);
    // Marks the prize as collected before the reply, so it leaves the badge count at once. Here
    // type is the position in the pair, not a name like "free"; a step without marks is left
    // alone.
    if (const int64_t place = data["index"].asInt() - 1; _state.record["collected"].has(place))
        _state.record.edit("collected").edit(place).set(data["type"].asInt(), 1);
    activities::send(kCollectCakeStep, data);
}

void BirthdayCake::onBirthdayCakePushGraph(const Value& reply) {
    if (!reply.has("cake_push_graph_status")) return;
    setBirthdayCakeData(reply["cake_push_graph_status"]);
    // The callback is taken out before it runs, so that it can send another collect and store a
    // new callback without losing it.
    if (const ReplyCall callback = std::exchange(_callback, {})) callback(reply);
}

void BirthdayCake::sendBirthdayCakePushGraphBox(const Value& data, ReplyCall callback) {
    _callback = std::move(callback);
    activities::send(kOpenCakeBoxes, data);
}

void BirthdayCake::onBirthdayCakePushGraphBox(const Value& reply) {
    setBirthdayCakeData(reply["cake_push_graph_status"]);
    const ReplyCall callback = _callback;
    // Cleared before the call for the same reason, but only when the reply brings a prize;
    // otherwise a later reply can still reach it.
    if (reply.has("reward_config")) _callback = {};
    if (callback) callback(reply);
}

void BirthdayCake::sendBirthdayCakePushGraphRank() { activities::send(kGetCakeRanking); }

bool BirthdayCake::canSendBirthdayCakeRank() const {
    // A ranking stays fresh for 30 seconds: one received at second 100 blocks requests until 130.
    // With no time stored, as after a reset, a request may go out at once.
    return !_state.rankTime || deviceSeconds() - *_state.rankTime >= kCakeRankSeconds;
}

void BirthdayCake::onBirthdayCakePushGraphRank(const Value& reply) {
    _rankInfo = reply;
    // The wait counts from the reply, not from the request.
    _state.rankTime = deviceSeconds();
    activities::pushEvent(EVENTNAMES::BIRTHDAY_CAKE::RANK_UPDATE);
}

}
