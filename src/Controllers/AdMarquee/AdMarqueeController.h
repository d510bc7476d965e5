#pragma once
// The ad lottery wheel.

#include "engine/App.h"

namespace ravo {

class AdMarqueeController : public Single<AdMarqueeController> {
public:
    virtual ~AdMarqueeController() = default;
    virtual void reset() {}
    virtual void checkNeedShowAdReward() {}  ///< the progress map's record has changed
};

}
