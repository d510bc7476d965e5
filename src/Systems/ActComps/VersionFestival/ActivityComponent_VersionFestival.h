#pragma once
// The festivals of a new version: the independence game, pick-one deluxe, Valentine's.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_VersionFestival : public ActivityComponent, public Single<ActivityComponent_VersionFestival> {
public:
    int getValentinesDailyCurrentDay() const;  ///< from 1
    bool canShowLoveTask() const { return activities::canPlay("love_task") && activities::isInstalled("love_task"); }
};

}
