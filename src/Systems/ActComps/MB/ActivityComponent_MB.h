/*
 * Holds the server's challenge, prize and carnival blocks in one state struct and answers
 * questions about them. The getters that return a const Value& point into that struct, so what
 * they refer to changes with the next reset(); copy the value if it must last longer.
 */
#pragma once
// The money bank's challenge: every second purchase earns a prize.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_MB : public ActivityComponent, public Single<ActivityComponent_MB> {
public:
    struct DuePrize {
        double coins;
        int threshold;
    };

    void load() override;
    // Replaces the whole state but not _collected, so a parked callback outlives a reset.
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;

    std::vector<int> getMbChallengeConfig() const;  ///< the thresholds; none while it is off
    int getMbProgressTotalCount() const;
    int getMbChallengeCount() const;
    bool hadMbChallengeOver() const;
    const Value& getMbChallengePrizeData(int index) const { return _state.prizes[std::to_string(index)]; }
    const Value& getMbChallengeChipsData(int progress) const { return _state.prizes[progress]["chips"]; }

    std::optional<DuePrize> canShowMbChallengePrize() const;
    void showMbChallengePrize(Once<> callback = {});
    void collectMbChallengePrize(int index);
    void setCollectMBCallback(Once<> callback) { _collected.park(std::move(callback)); }

    const Value& getMoneybankCarnivalData() const { return _state.carnival; }
    // Takes one block out of the data and ignores the rest.
    void setMoneybankCarnivalData(const Value& data) { keepBlock(data["rare_atw_detail_list"], _state.carnival); }
    static constexpr bool getPiggyGameABTest() { return true; }
    static constexpr bool getMbBenefitsABTest() { return false; }

private:
    void fillChallenge(PlainPage& page);
    void fillPrize(PlainPage& page);
    void setMbChallengeData(const Value& data);
    void onCollectMbChallenge(const Value& data);

    struct State {
        Value challenge, prizes;
        // A list from the start, so that the getter has a list to return before data has come.
        Value carnival = Value::list();
    } _state;
    ParkedCallback _collected;
};

}
