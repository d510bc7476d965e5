#pragma once
// The reward for sharing the day's first jackpot. The daily share puts its own in the place of this one, which is never
// open.

#include "engine/base/Geometry.h"
#include "engine/base/Value.h"
#include "src/Common/Hook.h"

#include <functional>

namespace ravo {

class Node;

class JackpotShares : public Hook<JackpotShares> {
public:
    virtual Value record() const { return {}; }  ///< {coins, collected}, or none
    virtual void sendCollect(int /*step*/) {}    ///< 1: he has shared; 2: he has taken the coins

    bool checkDailyShareJpCollected() const;  ///< he has shared, and the coins wait for him
    /// While the dialog lives, `fly` is called when they do.
    static void listenShareJpEvent(Node& dialog, std::function<void()> fly);
    void collectDailyShareJpReward(Vec2 position, Node* scene);  ///< they fly from there into the header
};

}
