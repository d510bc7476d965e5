#pragma once
// The activities that are linked to build-your-dream.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_BYD : public ActivityComponent, public Single<ActivityComponent_BYD> {
public:
    void setBydCarnivalIIData(const Value& data);
};

}
