#pragma once
// The wheels and blasts that follow a purchase.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_BlastDeluxe : public ActivityComponent, public Single<ActivityComponent_BlastDeluxe> {
public:
    void showStoreBlastWheel(const Value& data, Once<> callback);
    void showStoreBlasDeluxetWheel(const Value& data, Once<> callback);
    void showPurchaseBlasDeluxetRes(const Value& data, Once<> callback, bool is_front = false);
    void showBigWinnerRes(const Value& data, Once<> callback);
};

}
