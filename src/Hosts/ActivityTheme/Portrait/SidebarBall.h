#pragma once
// The portrait sidebar when it is closed: a ball with the face of one claiming id, a count and a progress ring.

#include "engine/scene/Sprite.h"

#include <map>
#include <optional>

namespace ravo {

class ActivityThemeBaseListTip;
class ActivityThemeCommonCountNode;

struct IconProgressUpdate {
    int64_t count = 0;
    int64_t diffCount = 1;  ///< the count's rise each time the ring fills; 0: all of it at the first
    double progress = 0;    ///< 0 to 1
    bool isMax = false;     ///< the ring ends full
    bool quiet = false;
    std::function<void()> endFunc;  ///< not called when it is quiet, or replaced before its end

    static IconProgressUpdate from(const Value& payload);
};

class SidebarBall : public Node {
public:
    static constexpr float kRadius = 67;

    SidebarBall();

    // Of the ids that claim the ball, it shows the one of the smallest order at the next updateIconNode.
    bool claim(std::string_view id);  ///< false when it has already
    bool dropClaim(std::string_view id) { return icon_data.erase(std::string(id)) > 0; }
    bool isClaimed() const { return !icon_data.empty(); }
    void updateIconNode();
    const std::string& iconId() const { return icon_id; }  ///< empty: it shows the default picture

    void updateIconProgress(IconProgressUpdate update);
    int64_t count() const { return count_value; }
    double progress() const { return progress_value.value_or(0); }

    void onEnterTheme();
    void retractTip();

    /// `direction` is 1 or -1 on each axis; (1, 1) opens the tip up and to the left.
    void updateIconLockTipShow(bool show, Vec2 direction = {1, 1});

private:
    void clearFace();
    void checkIconTipFirstShow();
    void stepRing();
    void finishRing();
    void updateIconCountValue(int64_t count);
    void updateIconProgressValue(double progress);

    NodeHandle icon_node, default_sp, lock_tip_node;
    Handle<ProgressBar> progress_bar;
    Handle<ActivityThemeCommonCountNode> count_node;
    Handle<ActivityThemeBaseListTip> tip_node;
    std::map<std::string, int> icon_data;  // to their sort keys
    std::string icon_id;
    int64_t count_value = 0;
    std::optional<double> progress_value;  // none before the first update
    IconProgressUpdate _target;
    bool _enterThemeState = false, _lockTipShows = false;
};

}
