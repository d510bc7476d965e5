// The store's part of the returning player's upgrade: the state of its coin drops.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/Store/StoreControl.h"

namespace ravo {

int64_t StoreControl::getWelcomeUpgradeCoinsState() const {
    return _info["welcome_upgrade_booster"]["welcome_upgrade_coins_flag"].asInt();
}

int64_t StoreControl::getWelcomeUpgradeCoinsLeftTime() const {
    return activities::leftUntil(_info["welcome_upgrade_booster"]["welcome_upgrade_coins_ends"]);
}

void StoreControl::updateWelcomeUpgradeCoins(const Value& reply) {
    takeFields(reply, _info.edit("welcome_upgrade_booster"),
               {"welcome_upgrade_coins_ends", "welcome_upgrade_coins_flag"});
}

}
