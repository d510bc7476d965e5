#pragma once
// Where the activities' cards and popups lead, and the store's shortcuts. ActivityConfigs puts the ways to the store,
// the dashboard and so on in the place of these, which lead nowhere.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Common/Hook.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"

#include <functional>
#include <string_view>

namespace ravo {

struct PlainPage;

/// What a tap on a lobby card does in place of opening the activity's popup.
struct DisplayAction {
    std::function<void()> func;
    std::string_view next_page;  ///< for the tap's record
};

class ActivityWays : public Hook<ActivityWays> {
public:
    virtual const DisplayAction* lobbyDisplayAction(int /*activity_type*/) const { return nullptr; }  ///< null: none
    /// Gives a popup that only announces something the button to it, and what can be said of it.
    virtual void leadTo(LeadsTo /*place*/, PlainPage& /*page*/) const {}
    virtual void openStore(const Value& /*options*/) const {}
    virtual void openMoneyBank(const Value& /*options*/) const {}
    virtual void openEmeraldsBank() const {}
    virtual void openDeal(const Value& /*options*/) const {}
    virtual void openDashboard(const Value& /*options*/) const {}
    /// The deal that follows the day's popups.
    virtual void showDayDeal(const Value& /*origin*/, Once<> closed) const { closed(); }
};

inline const ActivityWays& activityWays() { return ActivityWays::current(); }

}
