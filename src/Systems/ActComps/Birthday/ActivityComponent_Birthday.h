#pragma once
// The birthday: challenge, treasure eggs, pinata week and cake.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Birthday : public ActivityComponent, public Single<ActivityComponent_Birthday> {
public:
    void dealBirthdayWeekCollectionData(const Value& data);
};

}
