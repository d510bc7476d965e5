/*
 * Shows a balance in the window's upper left corner and flies a win into it. The plate must have a
 * parent before collect is called, since its place is worked out in the parent's space.
 */
#include "src/Systems/Razodod/Games/BCCoinPlate.h"

#include "src/Common/Nodes.h"
#include "src/Model/User.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

namespace {
constexpr float kBalanceWidth = 240;
constexpr Vec2 kPlateFromCorner{200, -44};
}

BCCoinPlate::BCCoinPlate()
    : _balance(&nodeAt(missionParts::addLayout(*this, "coin_plate"), "plate"), ANIMATE::coinFrames(), kBalanceWidth) {
    setName("coin_plate");
}

float BCCoinPlate::collect(const Node& button, double coins) {
    setPosition(parent()->localPoint({0, getSceneSize().height}) + kPlateFromCorner);
    User& user = User::getInstance();
    _balance.show(user.getCoins());
    // The flight starts from the old balance, so the coins are added to the user afterwards.
    const float seconds = _balance.fly(getWorldPos(&button), user.getCoins(), coins, this, {});
    user.addCoins(coins);
    return seconds;
}

}
