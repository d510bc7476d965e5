#pragma once
// The dashboard, and its tips beside the reels. This client has no daily missions and no dashboard boosters.

#include "engine/App.h"
#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <functional>
#include <string>

namespace ravo {

class Node;

class DashboardNewController : public Single<DashboardNewController>, public Tracked {
public:
    virtual ~DashboardNewController() = default;
    virtual void reset();  ///< the challenge too

    /// Options: {show_daily_mission, delay, from, msg, from_fm_c}.
    virtual void showDashboardDialog(const Value& options = {});
    virtual void showRazododUzederezu(const Value& options = {});  ///< options: {from, msg, index}
    virtual void showMissionPass(const Value& /*options*/ = {}) {}
    virtual void showLuckySmashCollectDialog() {}

    std::string_view getMissionShowKey() const;  ///< of the tab in front; empty while the dashboard is closed
    void showChipsSureDialog(double chips_count, std::function<void()> playFunc, Once<> callback = {});

    // --- In a slot
    void setThemeEntry(Node& entry, int themeId);
    Node* getThemeDashboardNode() const;  ///< nullptr outside a slot
    int getThemeId() const;               ///< 0 outside a slot
    /// Shows a bubble and returns it, or nullptr. Its turn ends when it goes, or when its type is deleted.
    using ShowTip = std::function<Node*()>;
    /// They take their turns with the sidebar's bubbles, and none shows under the dashboard.
    void addThemePopList(std::string_view type, ShowTip show);
    void deleteThemePopListByTyoe(std::string_view type);
    void clearThemePopList();  ///< a mission tip that shows is removed

    virtual Value getCurrentMission() const { return {}; }  ///< {index}, from 1
    virtual bool isDashChallengeCollected() const;          ///< enough of its missions were collected today
    virtual bool isActivedBooster(int /*booster*/) const { return false; }
    virtual Value getBoosterMultiData() const { return {}; }
    virtual bool needShowBooster() const { return false; }
    virtual bool activeMissionWeek() const { return false; }

private:
    Handle<Node> _themeEntry;
    int _themeId = 0;
};

}
