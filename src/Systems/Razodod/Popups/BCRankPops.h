#pragma once
// The two lists behind the leaderboard's buttons.

#include "src/UI/CreatorNode.h"

namespace ravo {

/// What each band of ranks wins at the season's end.
class BC_Rank_Reward_Pop : public CreatorNode {
public:
    explicit BC_Rank_Reward_Pop(const Value& data);
    void loadControls() override;
};

/// The player's ranks in past seasons.
class BC_Rank_HallOfFame_Pop : public CreatorNode {
public:
    explicit BC_Rank_HallOfFame_Pop(const Value& data);
    void loadControls() override;
    void place() override;
};

}
