/*
 * Offers one place to read and change the challenge's state: progress, targets, prizes, upgrades
 * and what is to be announced. Most getters read straight from the track's merged record, so they
 * change as soon as setSpookyChallengeData() has run. Callbacks for collecting and for buying are
 * parked in the state until their reply or reward comes. The popups in CandlePages.cpp read
 * through these getters and send the player's taps back through the same class.
 */
#pragma once
// The candle challenge: fifty steps with free and high prizes. "spooky_challenge" and "new_year_challenge" both run on
// its one record. When its popups open: CandlePopups.h.

#include "src/Hosts/ActivityCenter/StoreOffer.h"
#include "src/Systems/ActComps/Spooky/CandleTrack.h"

namespace ravo {

inline constexpr const char* kSpookyChallenge = "spooky_challenge";
inline constexpr const char* kNewYearChallenge = "new_year_challenge";

class ActivityComponent_Spooky : public ActivityComponent, public Single<ActivityComponent_Spooky> {
public:
    void load() override;
    // Clears the parked callbacks and both store offers along with the record, so nothing from an
    // earlier login runs afterwards.
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;
    void setStoreInfo(const Value& store_info) override;
    // A purchase's callback waits until the common reward has been collected, and runs here. Only
    // the candle upgrade is served, not that of the birthday challenge.
    void afterCollectCommonReward() override { _state.upgrade.runParked(); }

    // Steps and targets. A target's `index` counts from 1.
    void setSpookyChallengeData(const Value& record);
    const CandleTrack& track() const { return _state.track; }
    int64_t getSpookyChallengeCurrentStep() const { return track().currentStep(); }
    static int64_t getSpookyChallengeTotalStep() { return 50; }
    // Uses >= so that a step beyond 50 also counts as finished.
    bool isSpookyChallengeFinish() const { return getSpookyChallengeCurrentStep() >= getSpookyChallengeTotalStep(); }
    const Value& getSpookyChallengeCandletList() const { return field("candle_list"); }  ///< by their sources
    const Value& getSpookyChallengeTargetList() const { return field("target_list"); }
    // Index 1 reads element 0. An index of 0 would ask for element -1, so loops over targets start
    // at 1.
    int64_t getSpookyChallengeTarget(int index) const { return field("target_list")[index - 1].asInt(); }
    const Value& getSpookyChallengeReward(int index) const { return field("prize_list")[index - 1]; }
    bool getSpookyChallengeTargetCollectedByIndex(int index) const { return field("collected")[index - 1] == 1; }
    bool getSpookyChallengeTargetCollectedByStep(int64_t step) const;
    int64_t getSpookyChallengeTargetByStep(int64_t step) const;  ///< the progress that is shown at that step
    // Gives 99 when the record names no game. The upgrade's callback stores this number as the buy
    // tag.
    int64_t getSpookyChallengeTargetGameUUID() const { return field("game_uuid").asInt(99); }

    // Milestones.
    static bool isSpookyChallengdHeightPass(int64_t step);
    bool isShowSpookyChallengeGameByIndex() const;  ///< one was passed since the last shown step
    // Moves the lower bound for isShowSpookyChallengeGameByIndex() up to the current step, so
    // milestones up to here no longer count as new.
    void noteStepShown() { _state.lastShownStep = getSpookyChallengeCurrentStep(); }

    // Prizes, by their step.
    const Value& getSpookyChallengeAvailablePrizeFree() const { return track().available(PrizeLane::Free); }
    const Value& getSpookyChallengeAvailablePrizeHigh() const { return track().available(PrizeLane::High); }
    LanePrizes getSpookyChallengeAvailablePrize() const;
    bool hasSpookyChallengeAvailablePrize() const { return track().hasAvailablePrize(); }
    bool canSpookyChallengeCollectedFreePrizeByIndex(int64_t step) const;
    bool canSpookyChallengeCollectedHighPrizeByIndex(int64_t step) const;
    bool canSpookyChallengeCollectedPrizeByIndex(int64_t step) const;
    LanePrizes getSpookyChallengePrizes() const { return track().prizes(); }
    LanePrizes getSpookyChallengePrizeByIndex(int64_t step) const { return track().prizesAt(step); }
    // Only the free lane is asked; a step with nothing but a high prize gives false.
    bool isSpookyChallengeExistPrizeByIndex(int64_t step) const { return !track().prizesAt(step).free.isNone(); }
    Value getSpookyChallengeCurrentAvailablePrizes(bool only_need_free = false) const;
    void sendCollectAllPrizeCandleChallenge(Once<> callback = {});

    // The upgrade, and that of the birthday challenge.
    bool isSpookyChallengeUnluckStatus() const { return track().isUnlocked(); }
    const Value& getSpookyChallengeBuyRewardPrize() const { return field("high_reward_ret"); }
    const Value& getSpookyChallengeBuyRewardLevelPrize() const { return field("high_reward_level"); }
    void setAmazingChallengeStoreInfo(const Value& offer) { _state.upgrade.keep(offer); }
    const Value& getAmazingChallengeStoreInfo() const { return _state.upgrade.info(); }
    void setBirthdayChallengeStoreInfo(const Value& offer) { _state.birthdayUpgrade.keep(offer); }
    const Value& getBirthdayChallengeStoreInfo() const { return _state.birthdayUpgrade.info(); }
    // Hands out the offer itself and not a copy, so that a page can test it and make its buy
    // button from it.
    StoreOffer& upgrade() { return _state.upgrade; }
    StoreOffer& birthdayUpgrade() { return _state.birthdayUpgrade; }
    void buyAmazingChalllengePurchase(Once<> callback = {}) { _state.upgrade.buy(std::move(callback)); }
    static void setAmazingChallengeBuyTag(int64_t data = 0);
    static int64_t getAmazingChallengeBuyTag();

    // What the next popup check is to show.
    void setSpookyChallengeNeedShow(bool flag);
    // Both activities share one needShow flag, and canPlay() tells which of them it speaks for.
    // Clearing it clears it for both.
    bool isSpookyChallengeNeedShow() const { return activities::canPlay(kSpookyChallenge) && _state.needShow; }
    bool isNewYearChallengeNeedShow() const { return activities::canPlay(kNewYearChallenge) && _state.needShow; }
    void setSpookyChallengeTipShow(std::optional<int64_t> diff_count);
    std::optional<int64_t> isSpookyChallengeTipShow() const;  ///< the candles that are not announced yet

private:
    // Returns a reference into the track's record. Do not hold it across setSpookyChallengeData()
    // or reset(), which change that record.
    const Value& field(std::string_view name) const { return track().record()[name]; }
    void announceGainInSlot();
    void onCollectCandleChallenge(const Value& data);

    struct State {
        CandleTrack track;
        bool needShow = false;
        // Candles gained but not announced. Read it through isSpookyChallengeTipShow(), which
        // hides it while the activity cannot be played.
        std::optional<int64_t> tipShow;
        // The step up to which milestones count as shown. It is never left above the current step
        // after a merge.
        int64_t lastShownStep = 0;
        StoreOffer upgrade, birthdayUpgrade;
        // Waits for the reply to the collect command.
        ParkedCallback collected;
    } _state;
};

}
