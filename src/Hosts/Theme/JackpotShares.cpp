/*
 * Pays out the share reward from whatever record the current hook supplies: a dialog listens for
 * the event, and once the record is marked as collected its coins fly to the header and are added
 * to the player's account.
 */
#include "src/Hosts/Theme/JackpotShares.h"

#include "src/Common/HeaderWidget.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"

namespace ravo {

bool JackpotShares::checkDailyShareJpCollected() const { return record()["collected"].asInt() == 1; }

void JackpotShares::listenShareJpEvent(Node& dialog, std::function<void()> fly) {
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE,
        [fly = std::move(fly)] {
            // Asks for the current hook when the event fires, so one that was put in place later
            // is used.
            if (current().checkDailyShareJpCollected()) fly();
        },
        &dialog);
}

void JackpotShares::collectDailyShareJpReward(Vec2 position, Node* scene) {
    User& user = User::getInstance();
    const double coins = record()["coins"].asNumber();
    if (user.header) user.header->flyCoins(position, user.coins, coins, scene);
    user.addCoins(coins, 1);
    if (checkDailyShareJpCollected()) sendCollect(2);
}

}
