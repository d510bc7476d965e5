/*
 * Decides which popup of the candle, New Year and level-up challenges opens, if one does, and
 * passes the caller's callback on either way. A failed check runs the callback at once; otherwise
 * it travels with the popup, which is what lets popups be chained. What is due is read from
 * ActivityComponent_Spooky, whose flags are cleared just before a popup opens, while two marks are
 * kept in the device's settings instead. Both tips go through one shared gate, and the level-up
 * sequence at the end strings a level challenge and the two tips together.
 */
#include "src/Systems/ActComps/Spooky/CandlePopups.h"

#include "src/Absent/LevelUpPartyController.h"
#include "src/Common/GameScene.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Spooky/ActivityComponent_Spooky.h"
#include "src/UI/PopupController.h"

namespace ravo::candles {

namespace {

constexpr std::string_view kPassMarkerSetting = "spooky_challenge_collect_pass_disconnected";
constexpr std::string_view kLevelChallengeSeenSetting = "atw_level_up_challenge_not_pop";
constexpr int64_t kFirstMilestone = 8;

// The order is the priority: the first playable name wins. The name also forms the popup's key, so
// "stamp_level_rush" opens "stamp_level_rush_popup".
constexpr std::string_view kLevelChallenges[] = {
    "level_up_challenge",    "atw_level_up_challenge", "atw_lup_journey", "stamp_level_up_challenge",
    "level_up_party_zorlex", "stamp_level_rush",       "byd_level_rush",  "level_rush"};

void openInFront(std::string_view key, const Value& data, Once<> callback, bool overlap) {
    activities::openPopup(key, overlap, data, std::move(callback), activities::Queue::Front);
}

// Both tips are held to the same finished state: once the component reports its challenge
// finished, neither is shown, even if a challenge can still be played.
bool isTipEnabled(std::string_view challenge) {
    return activities::canPlay(challenge) && activities::isInstalled(challenge) &&
           !activity<ActivityComponent_Spooky>().isSpookyChallengeFinish();
}

void showTip(const std::string& challenge, const Value& data, Once<> callback, bool overlap) {
    if (!isTipEnabled(challenge)) return callback();
    openInFront(challenge + "_level_up_party_popup", data, std::move(callback), overlap);
}

// Returns an empty string when nothing can be played, so callers must check for that before they
// build a key. "atw_lup_journey" must also be enabled by its id, or else the search goes on to the
// next name.
std::string playableLevelChallenge() {
    for (const std::string_view name : kLevelChallenges)
        if (activities::canPlay(name) && (name != "atw_lup_journey" || activityCenter().getActivityEnableByID(name)))
            return std::string(name);
    return {};
}

/// While the travel challenge runs, the popup comes only once on a device, and then for the third stage's prize.
void showLevelChallengeStep(const Value& data, Once<> popNext) {
    const LevelUpPartyController& party = LevelUpPartyController::getInstance();
    if (party.isChallengeEnd() || playableLevelChallenge().empty()) return popNext();
    // The old mark is read before it is overwritten, or the first showing would already count as
    // seen.
    const bool wasSeen = libMM::getIntegerForKey(kLevelChallengeSeenSetting) == 1;
    libMM::setIntegerForKey(kLevelChallengeSeenSetting, 1);
    // The mark holds the popup back only while the travel challenge can be played and
    // getChallengeState() is false. With another challenge alone it has no effect.
    if (activities::canPlay("atw_level_up_challenge") && wasSeen && !party.getChallengeState()) return popNext();
    showLevelChallengeTipPop(data, std::move(popNext));
}

}

// ---- The challenge ----

void checkShowSpookyChallengeActivityPop(const Value& data, Once<> callback, bool overlap) {
    auto& challenge = activity<ActivityComponent_Spooky>();
    // This comes before any flag is touched, so what is due stays due for a later call.
    if (!canDisturbTheme()) return callback();
    // A game that is due without a waiting prize falls through to the checks below and keeps its
    // flag.
    if (challenge.isSpookyChallengeNeedShow() && challenge.hasSpookyChallengeAvailablePrize()) {
        challenge.setSpookyChallengeNeedShow(false);
        // The game popup takes the place of the announcement, so the pending gain is dropped with
        // it.
        challenge.setSpookyChallengeTipShow({});
        return openInFront("spooky_challenge_game_popup", data, std::move(callback), overlap);
    }
    if (challenge.isNewYearChallengeNeedShow()) {
        challenge.setSpookyChallengeNeedShow(false);
        return openInFront("new_year_challenge_game_popup", data, std::move(callback), overlap);
    }

    const std::optional<int64_t> gained = challenge.isSpookyChallengeTipShow();
    // Only an empty optional means that nothing is pending; a stored 0 would go on.
    if (!gained) return callback();
    // Inside a theme only the event goes out. The gain is not cleared, so a later call outside the
    // theme can still announce it.
    if (inTheme()) {
        activities::pushEvent(EVENTNAMES::SPOOKY_CHALLENGE::COLLECT_ITEM_REFRESH);
        return callback();
    }
    challenge.setSpookyChallengeTipShow({});
    // `gained` is a local copy and survives the clearing above. The tip is queued whatever
    // `overlap` says.
    openInFront("spooky_challenge_tip_popup", Value::map({{"diff_count", *gained}}), std::move(callback), false);
}

// The candle challenge comes first when both can be played, and the chosen name forms the popup's
// key.
void showSpookyChallengeRewardPop(const Value& data, Once<> callback, bool overlap) {
    const std::string challenge(activities::firstPlayable({kSpookyChallenge, kNewYearChallenge}));
    if (challenge.empty()) return callback();
    openInFront(challenge + "_reward_popup", data, std::move(callback), overlap);
}

void showSpookyCollectPop(const Value& data, Once<> callback) {
    if (activity<ActivityComponent_Spooky>().isSpookyChallengeUnluckStatus())
        showSpookyCollectUnlockPop(data, std::move(callback));
    else
        showSpookyCollectLockPop(data, std::move(callback));
}

void showSpookyCollectUnlockPop(const Value& data, Once<> callback) {
    activities::openPopup("spooky_challenge_collect_popup", true, data, std::move(callback));
}

void showSpookyCollectLockPop(const Value& data, Once<> callback) {
    activities::openPopup("spooky_challenge_collect_lock_popup", true, data, std::move(callback));
}

// Unlike the collect popups, which overlap what is open, this one waits its turn in the popup
// controller.
void showSpookyBuySuccessfulPop(const Value& data, Once<> callback) {
    popups().popupDialogInTurn("spooky_challenge_buy_successful_popup", data, std::move(callback));
}

// ---- Milestones ----

void showSpookyCollectPassPop(const Value& data, Once<> callback) {
    activities::openPopup("spooky_challenge_collect_pass_popup", true, data, std::move(callback));
}

void showInterruptedPassPop(Once<> callback) {
    // The marker is the device's: it may be that of another player, or of an earlier challenge.
    const int64_t step = activity<ActivityComponent_Spooky>().getSpookyChallengeCurrentStep();
    // The marker must be above the first milestone and already reached. At step 20 a marker of 16
    // opens the popup, while one of 24 is passed over.
    if (!isSpookyChallengeCollectPassDisconnected() || getSpookyChallengeCollectPassDisconnected() > step)
        return callback();
    showSpookyCollectPassPop({}, std::move(callback));
}

void setSpookyChallengeCollectPassDisconnected(int64_t data) { libMM::setIntegerForKey(kPassMarkerSetting, data); }
// The fallback is higher than any step below 9999, so a missing marker fails the comparison in
// showInterruptedPassPop.
int64_t getSpookyChallengeCollectPassDisconnected() { return libMM::getIntegerForKey(kPassMarkerSetting, 9999); }

// The comparison is strict: a stored 8 gives false and 9 gives true. Storing 0, the setter's
// default, therefore ends the interrupted state.
bool isSpookyChallengeCollectPassDisconnected() {
    return libMM::getIntegerForKey(kPassMarkerSetting) > kFirstMilestone;
}

// ---- Tips ----

bool isSpookyChallengeTipEnable() { return isTipEnabled(kSpookyChallenge); }
bool isNewYearChallengeTipEnable() { return isTipEnabled(kNewYearChallenge); }
std::string getSpookyChallengeTipCandleImage() { return festival::kCandlePicture; }

Own<Node> getSpookyChallengeTipCandleNode() {
    return isSpookyChallengeTipEnable() ? festival::makeTipNode(getSpookyChallengeTipCandleImage()) : nullptr;
}

// `force` skips the gate, as the condition groups as (force || enabled) before the `?`. The caller
// owns the returned node.
Own<Node> getNewYearChallengeTipCandleNode(bool force) {
    return force || isNewYearChallengeTipEnable() ? festival::makeTipNode(festival::kSparklerPicture) : nullptr;
}

// This overload adds the picture to `parent` itself and returns a plain pointer instead of an
// owned node.
Node* getNewYearChallengeTipCandleNode(Node& parent, bool force) {
    if (!force && !isNewYearChallengeTipEnable()) return nullptr;
    return festival::addTipPicture(parent, festival::kSparklerPicture);
}

void showSpookyChallengeTipPop(const Value& data, Once<> callback, bool overlap) {
    showTip(kSpookyChallenge, data, std::move(callback), overlap);
}

void showNewYearChallengeTipPop(const Value& data, Once<> callback, bool overlap) {
    showTip(kNewYearChallenge, data, std::move(callback), overlap);
}

// ---- Around a level-up party ----

void showLevelChallengeTipPop(const Value& data, Once<> callback, bool overlap) {
    const std::string challenge = playableLevelChallenge();
    if (challenge.empty() || !canDisturbTheme()) return callback();
    openInFront(challenge + "_popup", data, std::move(callback), overlap);
}

// The chain is built from its end: the New Year tip gets the caller's callback, the candle tip
// gets the New Year tip, and the level challenge starts it all. A step that opens nothing runs its
// callback at once, so the later ones are still reached. Only the level challenge receives `data`.
void showLevelUpPartyRelativeActivity(Once<> callback, const Value& data) {
    // This lambda is copied into the next one, so what it captures must be copyable;
    // SharedCallback provides that for the caller's callback.
    const auto newYearTip = [done = SharedCallback(std::move(callback))] { showNewYearChallengeTipPop({}, done); };
    const auto candleTip = [newYearTip] { showSpookyChallengeTipPop({}, newYearTip); };
    showLevelChallengeStep(data, candleTip);
}

}
