#pragma once
// The sidebar's registry: where an id sorts, which bubble belongs to it, how it looks as the ball and as an item, and
// the list of side icons. An id that the registry lacks has order 0 and none of the rest.

#include "engine/App.h"
#include "engine/scene/Node.h"

#include <map>
#include <optional>

namespace ravo {

class ActivityThemeBaseListTip;
class SidebarBall;

int getBListOrder(std::string_view id);  ///< smaller stands higher; may change with time
int getBIconOrder(std::string_view id);  ///< the ball shows the claiming id of the smallest
int getTipPopOrder(std::string_view id);
int getFirstTipRank(std::string_view key);  ///< from 1; keys without a rank come after all others
bool hasFirstTipRank(std::string_view key);

/// Ascending keys give the order of rows; equal orders keep their order of arrival.
constexpr int sidebarSortKey(int order, int entriesBefore) { return order * 100 + entriesBefore; }
constexpr int reorderedSortKey(int order, int oldKey) { return sidebarSortKey(order, oldKey % 100); }

std::optional<Rect> getBItemRect(std::string_view id);  ///< the item's panel, in its own space
std::optional<Vec2> getBItemDiff(std::string_view id);

/// Makes a bubble of the portrait sidebar. `tag` is "activity_theme_list" or "activity_theme_icon".
using SidebarTipClass = std::function<Own<ActivityThemeBaseListTip>(std::string_view id, std::string_view tag)>;

/// Makes the content of the top bar's bubble. `color` is "purple" or "gold".
using SideIconTipClass = std::function<Own<Node>(std::string_view color)>;

/// How an id draws itself on the portrait sidebar's ball.
struct BallFace {
    std::function<void(SidebarBall& root, Node& parent)> create_func;
    std::function<void()> release_func;
};

/// A small activity icon: in the strip beside the reels, or in the sidebar's list under its name.
struct SideIconEntry {
    std::string name;
    std::function<bool()> enable;          ///< asked at every refresh
    std::function<Own<Node>()> iconClass;  ///< may return nullptr
    std::string tipClass;
    std::optional<float> tipNodeBgScale;
    Vec2 initScale{1, 1};
    std::optional<Vec2> initScale_v;  ///< in the portrait top bar
    int initZorder = 0;
    bool keep_side = false;
    std::function<std::optional<double>(bool enabled)> updateTime;  ///< seconds until `enable` may change
};

/// The part of the registry that is code. It is filled when the features load.
class ActivityThemeConfig : public Single<ActivityThemeConfig> {
public:
    void addTipClass(std::string_view name, SidebarTipClass make) { _tipClasses[std::string(name)] = std::move(make); }
    // Empty when the id names no class, or nobody added it.
    SidebarTipClass getBListTipClass(std::string_view id) const;
    SidebarTipClass getBIconTipClass(std::string_view id) const;

    void addBallFace(std::string_view id, BallFace face) { _faces[std::string(id)] = std::move(face); }
    BallFace getBallFace(std::string_view id) const;

    void addSideIcon(SideIconEntry entry) { _sideIcons.push_back(std::move(entry)); }  ///< in the order of priority
    const std::vector<SideIconEntry>& getCList() const { return _sideIcons; }
    const SideIconEntry* getCConfigByName(std::string_view name) const;
    void addCTipClass(std::string_view name, SideIconTipClass make) { _cTips[std::string(name)] = std::move(make); }
    SideIconTipClass getCTipClass(std::string_view iconName) const;  ///< empty when it has none
    float getCTipBgScale(std::string_view iconName) const;

private:
    SidebarTipClass findTipClass(std::string_view name) const;

    std::map<std::string, SidebarTipClass, std::less<>> _tipClasses;
    std::map<std::string, BallFace, std::less<>> _faces;
    std::vector<SideIconEntry> _sideIcons;
    std::map<std::string, SideIconTipClass, std::less<>> _cTips;
};

}
