/*
 * Holds the candle challenge's record and works out from it what the popups, the side icon and the
 * lobby's popup check have to show. New data passes through setSpookyChallengeData(), which merges
 * it into the track and then marks either a waiting prize or a gain of candles. Those marks,
 * needShow and tipShow, add an entry for the check that load() registers. Collecting goes out
 * through sendCollectAllPrizeCandleChallenge() and comes back in onCollectCandleChallenge(), which
 * updates the record before it pays and runs the parked callback.
 */
#include "src/Systems/ActComps/Spooky/ActivityComponent_Spooky.h"

#include "src/Absent/LevelUpPartyController.h"
#include "src/Common/GameScene.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Spooky/CandlePopups.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kCollectCandles = "collect_candle_challenge";
constexpr std::string_view kBuyTagSetting = "spooky_challenge_buy_tag";
constexpr std::string_view kPopupCheckEntry = "spooky_challenge_check";
constexpr std::string_view kPassEntry = "spooky_challenge_pass";
// Steps on the way to 50 whose passing gets a popup of its own. The last one equals
// getSpookyChallengeTotalStep().
constexpr int64_t kMilestones[] = {8, 15, 25, 35, 40, 50};
// Data from these sources raises needShow even when no prize is waiting.
constexpr std::string_view kCandleSources[] = {FROM::COLLECT_DAILY_BONUS, FROM::COLLECT_DASHBOARD,
                                               FROM::COLLECT_LEVEL_UP_PARTY, FROM::CASH_CLUB_COLLECT_CHALLENGE_PRIZE,
                                               FROM::COLLECT_LUCKY_CHARMS};

}

ActivityComponent& components::Spooky() { return activity<ActivityComponent_Spooky>(); }

void ActivityComponent_Spooky::load() {
    route(kCollectCandles, &ActivityComponent_Spooky::onCollectCandleChallenge);
    // The keepalive reply serves as a regular moment to announce candles to a player who stays in
    // a slot.
    route("keepalive", &ActivityComponent_Spooky::announceGainInSlot);
    activities::addEnterHandler(kPopupCheckEntry, [](const Value&, Once<> next) {
        candles::checkShowSpookyChallengeActivityPop(Value::map(), std::move(next));
    });
    activities::addEnterHandler(kPassEntry,
                                [](const Value&, Once<> next) { candles::showInterruptedPassPop(std::move(next)); });
    sideIcons().add({.activity = kSpookyChallenge,
                     .picture = festival::kCandlePicture,
                     .count = [this] { return track().collectablePrizes(false).count; },
                     .events = {EVENTNAMES::SPOOKY_CHALLENGE::COLLECT_ITEM_REFRESH}});
    candles::loadPages();
}

// ---- The record ----

void ActivityComponent_Spooky::setData(const Value& data, std::string_view from) {
    if (const Value& record = data["candle_challenge_status"]) {
        // Asks for the popup of a milestone whose showing was cut off in an earlier session.
        // noteMilestoneShown() in CandlePages.cpp sets that mark, and closing the popup clears it.
        if (from == FROM::LOGIN && candles::isSpookyChallengeCollectPassDisconnected())
            activities::addEnterHandleData(kPassEntry);
        setSpookyChallengeData(record);
        // Has to follow the merge, since the track answers from the new record. Milestones above
        // the last collected step count as not shown yet: with 12 collected and the current step
        // at 16, milestone 15 is still to come.
        if (from == FROM::LOGIN) _state.lastShownStep = track().lastCollectedStep();
        if (std::ranges::count(kCandleSources, from) > 0) setSpookyChallengeNeedShow(true);
        if (from == FROM::COLLECT_LUCKY_CHARMS)
            candles::checkShowSpookyChallengeActivityPop(Value::map({{"not_show_action", true}}));
    }
    setStoreInfo(data["store_info"]);
    if (const Value& challenge = data["level_up_party_challenge"])
        LevelUpPartyController::getInstance().setChallengeData(challenge);
}

void ActivityComponent_Spooky::setStoreInfo(const Value& store_info) {
    setAmazingChallengeStoreInfo(store_info["candle_challenge_upgrade_item"]);
    setBirthdayChallengeStoreInfo(store_info["birthday_week_upgrade_item"]);
}

void ActivityComponent_Spooky::setSpookyChallengeData(const Value& record) {
    // Adds to the gain that is not announced yet: 2 waiting candles and 3 new ones make 5. A gain
    // waiting while the activity cannot be played counts as 0.
    const int64_t gain = isSpookyChallengeTipShow().value_or(0) + _state.track.merge(record);
    // If the last shown step was 40 and the new record stands at 3, it drops to 3, so milestone 8
    // can be shown again.
    _state.lastShownStep = std::min(_state.lastShownStep, getSpookyChallengeCurrentStep());  // another run may begin
    // A waiting prize goes before the gain, which is then not stored for the tip.
    if (hasSpookyChallengeAvailablePrize()) {
        setSpookyChallengeNeedShow(true);
    } else if (gain != 0) {
        setSpookyChallengeTipShow(gain);
        if (inTheme()) return;  // the popup check tells the icon
    }
    festival::updateSideIcon(kSpookyChallenge);
}

// ---- Targets and milestones ----

bool ActivityComponent_Spooky::getSpookyChallengeTargetCollectedByStep(int64_t step) const {
    // The index runs from 1 up to and including the list's size. A step that is no target gives
    // false.
    for (int index = 1; index <= std::ssize(getSpookyChallengeTargetList()); ++index)
        if (getSpookyChallengeTarget(index) == step) return getSpookyChallengeTargetCollectedByIndex(index);
    return false;
}

int64_t ActivityComponent_Spooky::getSpookyChallengeTargetByStep(int64_t step) const {
    const int64_t current = getSpookyChallengeCurrentStep();
    if (step == current) return current;
    for (int index = 1; index <= std::ssize(getSpookyChallengeTargetList()); ++index) {
        const int64_t target = getSpookyChallengeTarget(index);
        // Takes the first target that is not below the step. With targets 10 and 20 and the
        // current step at 14, asking for 20 gives 14, and asking for 10 gives 10. A collected
        // target is shown as full even if the current step is lower. Past the last target the
        // current step is the answer.
        if (target < step) continue;
        return getSpookyChallengeTargetCollectedByIndex(index) ? std::max(current, target) : std::min(current, target);
    }
    return current;
}

bool ActivityComponent_Spooky::isSpookyChallengdHeightPass(int64_t step) {
    return std::ranges::count(kMilestones, step) > 0;
}

bool ActivityComponent_Spooky::isShowSpookyChallengeGameByIndex() const {
    // The lower bound is open and the upper one closed: from 14 to 26 both 15 and 25 were passed,
    // while from 15 to 24 there is none.
    return std::ranges::any_of(kMilestones, [this](int64_t milestone) {
        return milestone > _state.lastShownStep && milestone <= getSpookyChallengeCurrentStep();
    });
}

// ---- Prizes ----

LanePrizes ActivityComponent_Spooky::getSpookyChallengeAvailablePrize() const {
    return {getSpookyChallengeAvailablePrizeFree(), getSpookyChallengeAvailablePrizeHigh()};
}

bool ActivityComponent_Spooky::canSpookyChallengeCollectedFreePrizeByIndex(int64_t step) const {
    return track().isAvailable(step, PrizeLane::Free);
}

bool ActivityComponent_Spooky::canSpookyChallengeCollectedHighPrizeByIndex(int64_t step) const {
    return track().isAvailable(step, PrizeLane::High);
}

bool ActivityComponent_Spooky::canSpookyChallengeCollectedPrizeByIndex(int64_t step) const {
    return canSpookyChallengeCollectedFreePrizeByIndex(step) || canSpookyChallengeCollectedHighPrizeByIndex(step);
}

Value ActivityComponent_Spooky::getSpookyChallengeCurrentAvailablePrizes(bool only_need_free) const {
    return track().collectablePrizes(only_need_free).prize;
}

void ActivityComponent_Spooky::sendCollectAllPrizeCandleChallenge(Once<> callback) {
    // Parked before the request leaves, so that the reply can run it once the prize is collected.
    _state.collected.park(std::move(callback));
    activities::send(kCollectCandles, Value::map({{"collect_all", 1}}));
}

void ActivityComponent_Spooky::onCollectCandleChallenge(const Value& data) {
    if (const Value& record = data["candle_challenge_status"]) {
        // The record is renewed before the prizes are collected, so the parked callback already
        // sees the new step when it asks whether a milestone was passed.
        setSpookyChallengeData(record);
        if (const Value& bonus = record["high_reward_ret"]) collectCommonReward(bonus, {.update_chips = true});
    }
    // The birthday challenge collects with the same command, and pays its own prizes.
    if (!data.has("prize_info") || data.has("birthday_challenge_status")) return;
    festival::collectCreditedPrize(data["prize_info"], [this] {
        _state.collected.run();
        activities::pushEvent(EVENTNAMES::SPOOKY_CHALLENGE::COLLECT_REWARD_END);
    });
}

void ActivityComponent_Spooky::setAmazingChallengeBuyTag(int64_t data) {
    // Lives in the stored settings and not in _state, so reset() does not clear it.
    libMM::setIntegerForKey(kBuyTagSetting, data);
}

int64_t ActivityComponent_Spooky::getAmazingChallengeBuyTag() { return libMM::getIntegerForKey(kBuyTagSetting); }

// ---- For the popup check, which the lobby runs when the player comes in ----

void ActivityComponent_Spooky::setSpookyChallengeNeedShow(bool flag) {
    _state.needShow = flag;
    // Only raising the flag adds an entry; lowering it takes none back.
    if (flag) activities::addEnterHandleData(kPopupCheckEntry);
}

void ActivityComponent_Spooky::setSpookyChallengeTipShow(std::optional<int64_t> diff_count) {
    // An empty value means that there is nothing to announce. Gains and prizes share one entry, so
    // a single check decides between them.
    _state.tipShow = diff_count;
    if (diff_count) activities::addEnterHandleData(kPopupCheckEntry);
}

std::optional<int64_t> ActivityComponent_Spooky::isSpookyChallengeTipShow() const {
    return activities::canPlay(kSpookyChallenge) ? _state.tipShow : std::nullopt;
}

void ActivityComponent_Spooky::announceGainInSlot() {
    // With a prize waiting nothing is announced here; the player learns of it from the check in
    // the lobby.
    if (inTheme() && isSpookyChallengeTipShow() && !hasSpookyChallengeAvailablePrize())
        candles::checkShowSpookyChallengeActivityPop();
}

}
