#pragma once
// The blind boxes.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_BlindBox : public ActivityComponent, public Single<ActivityComponent_BlindBox> {
public:
    bool isBlindBoxPromotionAvailable() const;
};

}
