#pragma once
// The lounge's activities: its publicity with a free prize, the high-roller time, and the pass at a season's end.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_Lounge : public ActivityComponent, public Single<ActivityComponent_Lounge> {
public:
    void load() override;
    void reset() override { _state = {}; }
    void setData(const Value& data, std::string_view from) override;

    const Value& getLoungeUpgradeStatus() const { return _state.lounge_upgrade_status; }
    void collectLoungeUpgradeFreePrize();

    bool canHighRollerTimeShow() const;
    /// Config: {is_front, is_tail}; with neither it opens at once.
    void showHighRollerTimeDialog(const Value& config, const Value& data, Once<> callback);

private:
    void fillPublicity(PlainPage& page);
    void onCollectLoungeUpgradeFreePrize(const Value& data);

    struct State {
        Value lounge_upgrade_status;
    } _state;
};

}
