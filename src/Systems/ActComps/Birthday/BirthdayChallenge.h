#pragma once
// The birthday challenge: a candle track of its own, on the candle challenge's commands. Its prizes are collected one
// by one, and there is a daily one beside them.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/StoreOffer.h"
#include "src/Systems/ActComps/Spooky/CandleTrack.h"

namespace ravo {

class BirthdayChallenge {
public:
    static constexpr const char* kActivity = "birthday_challenge";
    static constexpr const char* kGamePopup = "birthday_challenge_game_popup";

    void load();
    void reset() { _state = {}; }
    void take(const Value& data, std::string_view from);
    void queueStagePrize();  ///< after a purchase that has completed a stage

    // The record.
    void setBirthdayChallengeData(const Value& record);
    const CandleTrack& track() const { return _state.track; }
    const Value& getBirthdayChallengeData() const { return track().record(); }
    int64_t getBirthdayChallengeCurrentStep() const { return track().currentStep(); }
    std::optional<int64_t> getBirthdayChallengeMaxCount() const { return track().lastStep(); }
    bool isBirthdayChallengeMissionCompleted(const Value& type) const;

    // Prizes, by their step.
    const Value& getBirthdayChallengeAvailablePrizeFree() const { return track().available(PrizeLane::Free); }
    const Value& getBirthdayChallengeAvailablePrizeHigh() const { return track().available(PrizeLane::High); }
    LanePrizes getBirthdayChallengeAvailablePrize() const;
    bool hasBirthdayChallengeAvailablePrize() const { return track().hasAvailablePrize(); }
    LanePrizes getBirthdayChallengePrizes() const { return track().prizes(); }
    LanePrizes getBirthdayChallengePrizeByIndex(int64_t step) const { return track().prizesAt(step); }
    bool canBirthdayChallengeCollectedPrizeByIndexAndType(int64_t step, std::string_view type) const;
    MergedPrizes getBirthdayChallengeCurrentAvailablePrizes(bool only_need_free = false) const;

    // `data`: {index, type}, the step and "free" or "high".
    void showBirthdayCollectPop(const Value& data, Once<> callback = {}) const;
    void sendCollectAllPrizeBirthdayChallenge(const Value& data, Once<> callback = {});
    static void sendCollectBirthdayChallengeDailyPrize();

    // The high prizes.
    static StoreOffer& upgrade();  ///< the candle challenge keeps it
    static void buyBirthdayChalllengePurchase(Once<> callback = {}) { upgrade().buy(std::move(callback)); }
    bool isBirthdayChallengeUnluckStatus() const { return track().isUnlocked(); }

    // For its screens.
    bool isBirthdayChallengeNeedShow() const;  ///< it is unfinished
    void setBirthdayChallengeTipShow(Value value) { _state.tipShow = std::move(value); }
    Value isBirthdayChallengeTipShow() const { return activities::canPlay(kActivity) ? _state.tipShow : false; }
    int64_t getBirthdayChallengeGuideIndex() const { return _state.guideIndex; }  ///< from 1; 0 before a record
    void nextBirthdayChallengeGuide();
    void setBirthdayChallengeDialog(NodeHandle dialog) { _dialog = dialog; }

private:
    void onCollectBirthdayChallenge(const Value& reply);
    void onCollectBirthdayChallengeDailyPrize(const Value& reply);

    struct State {
        CandleTrack track;
        int64_t guideIndex = 0;
        bool hasStagePrize = false;
        Value tipShow;
        ParkedCallback collected;
    } _state;
    NodeHandle _dialog;
};

void loadBirthdayChallengePages(BirthdayChallenge& challenge);

}
