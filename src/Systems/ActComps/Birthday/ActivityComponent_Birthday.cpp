/*
 * Passes the birthday's server data and lifecycle calls on to its parts, each of which keeps its
 * own state.
 */
#include "src/Systems/ActComps/Birthday/ActivityComponent_Birthday.h"

#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Birthday() { return activity<ActivityComponent_Birthday>(); }

void ActivityComponent_Birthday::load() {
    challenge.load();
    treasure.load();
    cake.load();
    pinata.load();
}

void ActivityComponent_Birthday::reset() {
    challenge.reset();
    treasure = {};
    cake.reset();
}

void ActivityComponent_Birthday::setData(const Value& data, std::string_view from) {
    // Must come before the new record is merged, or the former account's cake fields could remain.
    // It also clears what cake.reset leaves, and assigns in place, because handlers from load hold
    // the cake's address.
    if (from == FROM::LOGIN && _account.hasChanged()) cake = {};
    challenge.take(data, from);
    cake.setBirthdayCakeData(data["cake_push_graph_status"]);
    treasure.setBirthdayTreasureData(data["birthday_egg_info"]);
    setStoreInfo(data["store_info"]);
    dealBirthdayWeekCollectionData(data["birthday_pianata"]);
}

void ActivityComponent_Birthday::setStoreInfo(const Value& store_info) {
    cake.setBirthdayCakeStoreInfo(store_info["cake_push_graph_pay_item"]);
}

void ActivityComponent_Birthday::afterCollectCommonReward() {
    BirthdayChallenge::upgrade().runParked();
    cake.plusTier().runParked();
    challenge.queueStagePrize();
}

}
