#pragma once
// The reel that multiplies a video's reward.

#include "engine/App.h"

namespace ravo {

class AdvertiseSetController : public Single<AdvertiseSetController> {
public:
    virtual ~AdvertiseSetController() = default;
    virtual void reset() {}
};

}
