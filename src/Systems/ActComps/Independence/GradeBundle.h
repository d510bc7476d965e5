#pragma once
// The level-up bundles: each is on sale for a while after the player has reached its level.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <vector>

namespace ravo {

struct PlainPage;

class GradeBundle {
public:
    struct PopOrder {
        bool is_tail = false, is_front = false;  ///< neither: at once
    };

    void load();
    void reset() { _state = {}; }

    /// From "store_info" the data is what each bundle holds; from any other reply it is their list.
    void setSpecialGradeBundleData(const Value& data, std::string_view from);
    void setSpecialGradeBundlePurchaseFlag(int64_t level);

    Value getSpecialGradeBundleData() const;  ///< the highest that is neither bought nor over; else none
    bool isSpecialGradeBundleAvailabel() const;
    double getSpecialGradeBundleActiveTs() const { return _state.activeTs; }
    Value getSpecialGradeBundleStoreInfo() const;  ///< with the current bundle's `vip_point`

    /// At the first login of a day, for two days after a bundle's own. Saying yes uses the day up.
    bool canPopSpecialGradeBundleDialog(const Value& config);
    void showSpecialGradeBundleDialog(PopOrder popOrder, const Value& config, Once<> callback = {});

private:
    void takeBundles(const Value& data);
    void fill(PlainPage& page);

    struct State {
        std::vector<Value> bundles;  // the highest level first
        double activeTs = 0;
        Value storeInfo;
    } _state;
};

}
