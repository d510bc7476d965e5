#pragma once
// The items that are on offer all year.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include <functional>

namespace ravo {

class ActivityComponent_Resident : public ActivityComponent, public Single<ActivityComponent_Resident> {
public:
    void load() override;
    void setData(const Value& data, std::string_view from) override;  ///< a frozen account is told so in the lobby
    void reset() override { resetResident(); }
    void resetResident() { _collectBirthdayIconCallBack = nullptr; }

    /// The callback replaces an earlier one, and runs after every reply.
    void sendCollectBirthdayIcon(std::function<void()> callback = {});
    void onCollectFacebookBirthdayGift(const Value& data);

private:
    std::function<void()> _collectBirthdayIconCallBack;
};

}
