#pragma once
// The items that are on offer all year.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"

#include <functional>

namespace ravo {

class ActivityComponent_Resident : public ActivityComponent, public Single<ActivityComponent_Resident> {
public:
    void reset() override { resetResident(); }
    void resetResident() { _collectBirthdayIconCallBack = nullptr; }

    /// The callback replaces an earlier one, and runs after every reply.
    void sendCollectBirthdayIcon(std::function<void()> callback = {});
    void onCollectFacebookBirthdayGift(const Value& data);

private:
    std::function<void()> _collectBirthdayIconCallBack;
};

}
