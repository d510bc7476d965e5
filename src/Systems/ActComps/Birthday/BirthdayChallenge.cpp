/*
 * Holds the birthday challenge's record and passes its changes on to popups, the side icon and the
 * reward flow. Records come in through take and the two collect replies, and all of them go
 * through setBirthdayChallengeData, which merges them into the track and decides how a gain is
 * told. Collecting a prize parks the caller's callback, sends the command, and runs the callback
 * once the reply's prize has been collected. The load step sets up the routes for those replies,
 * so it has to come before any sending.
 */
#include "src/Systems/ActComps/Birthday/BirthdayChallenge.h"

#include "src/Common/GameScene.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Systems/ActComps/Birthday/BirthdayMissions.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Spooky/ActivityComponent_Spooky.h"

namespace ravo {

namespace {

constexpr std::string_view kCollectChallengePrize = "collect_candle_challenge";
constexpr std::string_view kCollectChallengeDaily = "collect_candle_challenge_daily_prize";

}

void BirthdayChallenge::load() {
    festival::route(kCollectChallengePrize, [this](const Value& reply) { onCollectBirthdayChallenge(reply); });
    festival::route(kCollectChallengeDaily,
                    [this](const Value& reply) { onCollectBirthdayChallengeDailyPrize(reply); });
    // `next` is handed on in both cases: at once when there is nothing to collect, otherwise to
    // the popup. Dropping it would stop whatever waits behind this handler.
    activities::addEnterHandler(kActivity, [this](const Value&, Once<> next) {
        if (!activities::canPlay(kActivity) || getBirthdayChallengeCurrentAvailablePrizes().count == 0) return next();
        activities::openPopup(kGamePopup, true, {}, std::move(next));
    });
    sideIcons().add({.activity = kActivity,
                     .needsBuild = true,
                     .count = [this] { return getBirthdayChallengeCurrentAvailablePrizes().count; },
                     .events = {EVENTNAMES::BIRTHDAY_CHALLENGE::COLLECT_REWARD_END}});
    loadBirthdayChallengePages(*this);
}

StoreOffer& BirthdayChallenge::upgrade() { return activity<ActivityComponent_Spooky>().birthdayUpgrade(); }

// ---- The record ----

void BirthdayChallenge::take(const Value& data, std::string_view from) {
    if (!data.has("birthday_challenge_status")) return;
    setBirthdayChallengeData(data["birthday_challenge_status"]);
    // Set after the record is stored, because storing clears this flag while the game popup is
    // open.
    if (from == FROM::COLLECT_STORE && data["is_birthday_challenge"] == 1) _state.hasStagePrize = true;
    if (from == FROM::LOGIN && hasBirthdayChallengeAvailablePrize()) activities::addEnterHandleData(kActivity);
}

void BirthdayChallenge::queueStagePrize() {
    // Reading the flag also clears it, so a second call opens nothing until another purchase sets
    // it.
    if (std::exchange(_state.hasStagePrize, false)) activities::openPopup(kGamePopup, false);
}

void BirthdayChallenge::setBirthdayChallengeData(const Value& record) {
    if (!record) return;
    const int64_t gained = _state.track.merge(record);
    _state.tipShow = {};
    // The record counts guide steps from 0 and this class from 1: a guide_idx of 0 becomes 1. A
    // record without the key keeps the earlier index.
    if (record.has("guide_idx")) _state.guideIndex = record["guide_idx"].asInt() + 1;

    bool refresh = hasBirthdayChallengeAvailablePrize();
    // An open game popup already shows the prizes, so the queued opening is dropped.
    if (refresh && _dialog) _state.hasStagePrize = false;
    if (gained != 0 && activities::canPlay(kActivity)) {
        const Value tip = Value::map({{"diff_count", gained}, {"first", record["first"]}});
        // In a theme that may be disturbed, the nil popup's rule updates the icon when its turn
        // comes, so `refresh` isn't raised here. In a theme that may not be, only the icon
        // changes.
        if (inTheme() && canDisturbTheme()) {
            activities::openPopup("birthday_challenge_nil_popup", false, tip);
        } else {
            if (!inTheme()) activities::openPopup("birthday_challenge_tip_popup", false, tip);
            refresh = true;
        }
    }
    if (refresh) festival::updateSideIcon(kActivity);
}

bool BirthdayChallenge::isBirthdayChallengeMissionCompleted(const Value& type) const {
    return isBirthdayMissionCompleted(getBirthdayChallengeData(), type);
}

bool BirthdayChallenge::isBirthdayChallengeNeedShow() const {
    // Comparing with an empty optional gives false, so a track without a last step counts as not
    // needing to be shown.
    return activityCenter().hadDownloaded(kActivity) &&
           getBirthdayChallengeCurrentStep() < getBirthdayChallengeMaxCount();
}

void BirthdayChallenge::nextBirthdayChallengeGuide() {
    // Sends the index of the step just seen and moves on locally without waiting for a record:
    // after step 1 it sends 1 and holds 2.
    activities::ask("candle_challenge_guide", Value::map({{"guide_index", _state.guideIndex++}}));
}

// ---- Prizes ----

LanePrizes BirthdayChallenge::getBirthdayChallengeAvailablePrize() const {
    return {getBirthdayChallengeAvailablePrizeFree(), getBirthdayChallengeAvailablePrizeHigh()};
}

bool BirthdayChallenge::canBirthdayChallengeCollectedPrizeByIndexAndType(int64_t step, std::string_view type) const {
    return track().isAvailable(step, laneOfType(type));
}

MergedPrizes BirthdayChallenge::getBirthdayChallengeCurrentAvailablePrizes(bool only_need_free) const {
    return track().collectablePrizes(only_need_free);
}

void BirthdayChallenge::showBirthdayCollectPop(const Value& data, Once<> callback) const {
    // A high prize that is still locked goes to the lock popup too.
    const bool isHigh = isBirthdayChallengeUnluckStatus() && data["type"] == "high";
    activities::openPopup(isHigh ? "birthday_challenge_collect_unLock_popup" : "birthday_challenge_collect_lock_popup",
                          true, data, std::move(callback));
}

void BirthdayChallenge::sendCollectAllPrizeBirthdayChallenge(const Value& data, Once<> callback) {
    if (data.empty()) return callback();
    // Parked before sending, so that the callback is in place when the reply is handled.
    _state.collected.park(std::move(callback));
    activities::send(kCollectChallengePrize, Value::map({{"index", data["index"]}, {"type", data["type"]}}));
}

void BirthdayChallenge::sendCollectBirthdayChallengeDailyPrize() { activities::send(kCollectChallengeDaily); }

void BirthdayChallenge::onCollectBirthdayChallenge(const Value& reply) {
    const Value& record = reply["birthday_challenge_status"];
    if (!record) return;
    setBirthdayChallengeData(record);
    if (const Value& bonus = record["high_reward_ret"]) collectCommonReward(bonus, {.update_chips = true});
    if (!reply.has("prize_info")) return;
    // The parked callback runs before the event that refreshes the game popup and the icon's
    // count.
    festival::collectCreditedPrize(reply["prize_info"], [this] {
        _state.collected.run();
        activities::pushEvent(EVENTNAMES::BIRTHDAY_CHALLENGE::COLLECT_REWARD_END);
    });
}

void BirthdayChallenge::onCollectBirthdayChallengeDailyPrize(const Value& reply) {
    setBirthdayChallengeData(reply["birthday_challenge_status"]);
    if (!reply.has("prize_info")) return;
    // This event refreshes the game popup only; the side icon listens for COLLECT_REWARD_END.
    festival::collectCreditedPrize(reply["prize_info"],
                                   [] { activities::pushEvent(EVENTNAMES::BIRTHDAY_CHALLENGE::REFRESH_DAILY); });
}

}
