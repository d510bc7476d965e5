#pragma once
// The activities that are bound to one slot: ranking, mega 77, pre-sale, raffle, quest and mission store.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Theme : public ActivityComponent, public Single<ActivityComponent_Theme> {
public:
    void setThemeACData(const Value& data,
                        std::string_view from);  ///< a second data hook, with a place of its own in each order
    Value getPreUnlockThemeData() const;         ///< the slots bought before they opened, by id
    virtual bool getMissionStoreABTest() const;  ///< the store is locked, or has no record
    std::optional<int64_t> getMissionStoreProgressEndTs() const;
    bool isShowThemePreSaleMbType() const;
    virtual Value getThemeLimitRankData() const { return {}; }  ///< the ranking's record, with its "theme_id"
};

}
