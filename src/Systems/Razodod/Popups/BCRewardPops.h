#pragma once
// The two popups of the reward track.

#include "src/UI/CreatorNode.h"

namespace ravo {

/// Shows the coins of all rewards that are due, and collects them with one tap.
class BC_Reward_CollectAll_Pop : public CreatorNode {
public:
    explicit BC_Reward_CollectAll_Pop(const Value& data);
    void loadControls() override;

private:
    void collect();
    double _total;
};

/// Announces the new level for three seconds; then the track unlocks it.
class BC_Reward_LevelUp_Pop : public CreatorNode {
public:
    explicit BC_Reward_LevelUp_Pop(const Value& data);
    void loadControls() override;
    void show(double delay) override;
};

}
