/*
 * Ties the birthday's parts into one component and exposes them as public members, so that screens
 * can work with a part directly. Store offers and the moment after a collected reward arrive
 * through the overrides.
 */
#pragma once
// The game's birthday: a challenge, treasure eggs, a pinata week and a cake.

#include "src/Systems/ActComps/Birthday/BirthdayCake.h"
#include "src/Systems/ActComps/Birthday/BirthdayChallenge.h"
#include "src/Systems/ActComps/Birthday/BirthdayEggs.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

class ActivityComponent_Birthday : public ActivityComponent, public Single<ActivityComponent_Birthday> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void setStoreInfo(const Value& store_info) override;
    void afterCollectCommonReward() override;

    void dealBirthdayWeekCollectionData(const Value& record) { PinataWeek::dealBirthdayWeekCollectionData(record); }
    bool isBirthdayTreasureGiftAvailable(int egg) const { return treasure.isBirthdayTreasureGiftAvailable(egg); }
    Own<Node> getBirthdayTreasureGiftNode(int egg) const { return treasure.getBirthdayTreasureGiftNode(egg); }

    BirthdayChallenge challenge;
    BirthdayTreasure treasure;
    BirthdayCake cake;
    // Built from cake, so cake must stay declared above it: members are initialised in the order
    // of their declaration.
    PinataWeek pinata{cake};

private:
    festival::AccountWatch _account;
};

}
