#pragma once
// What a mission gives besides its flames: the premium prize, else the club's point booster, else raffle tokens.

#include "engine/base/Once.h"
#include "engine/scene/Node.h"
#include "src/Systems/Razodod/RazododRecords.h"

namespace ravo {

class BCThirdReward {
public:
    enum class Kind { None, Premium, ClubBooster, RaffleTokens };

    BCThirdReward() = default;
    BCThirdReward(const BCMissionState& mission, int index);

    Kind kind() const { return _kind; }
    explicit operator bool() const { return _kind != Kind::None; }
    void show(Node& holder, float premiumScale) const;

    /// Credits what the server has granted for the collect under way, if it has answered by now. Coins and chips fly
    /// from `from` to the header, in `layer`. `done` comes when they have landed or the prize's popups have closed.
    static void credit(const Node& from, Node& layer, Once<> done);

private:
    Kind _kind = Kind::None;
    Value _prize;
};

bool have31006Rewards(int index);  ///< the premium slot, while it has a prize
void sendMissionCollect(int index);

}
