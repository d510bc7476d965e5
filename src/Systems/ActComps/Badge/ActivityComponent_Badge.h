#pragma once
// The badge winner and the badge challenges' rewards.

#include "src/Systems/ActComps/Badge/BadgePrizeFamily.h"

#include <array>

namespace ravo {

class ActivityComponent_Badge : public ActivityComponent, public Single<ActivityComponent_Badge> {
public:
    ActivityComponent_Badge();
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;

    const Value& getBadgeWinnerData() const { return _winner.record(); }
    const Value& getBadgeChallengeData() const { return _challenge.record(); }
    const Value& getBadgeChallengeNewGameData() const { return _newGame.record(); }
    const Value& getBadgeChallengeNewGameExtendData() const { return _newGameExtend.record(); }

    // The lowest prize that is ready, among the first two and the first three; 0: none.
    int checkPopBadgeWinnerRewardCollected() const { return _winner.readyPrize() <= 2 ? _winner.readyPrize() : 0; }
    int checkPopBadgeChallengeRewardCollected() const {
        return _challenge.readyPrize() <= 3 ? _challenge.readyPrize() : 0;
    }

    // Each queues the popup of a prize that is ready.
    void refreshBadgeCActivityData();  ///< of every family
    void checkPopBadgeChallengeNewGameReward() { _newGame.checkPopReward(); }
    void checkPopBadgeChallengeNewGameExtendReward() { _newGameExtend.checkPopReward(); }

private:
    std::array<BadgePrizeFamily*, 4> families() { return {&_winner, &_challenge, &_newGame, &_newGameExtend}; }

    BadgePrizeFamily _winner, _challenge, _newGame, _newGameExtend;
};

}
