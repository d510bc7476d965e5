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
    bool dropClaim(std::string_view id) { return _claims.erase(std::string(id)) > 0; }
    bool isClaimed() const { return !_claims.empty(); }
    void updateIconNode();
    const std::string& iconId() const { return _iconId; }  ///< empty: it shows the default picture

    void updateIconProgress(IconProgressUpdate update);
    int64_t count() const { return _count; }
    double progress() const { return _progress.value_or(0); }

    void onEnterTheme();
    void retractTip();

    /// `direction` is 1 or -1 on each axis; (1, 1) opens the tip up and to the left.
    void showLockTip(Vec2 direction);
    void hideLockTip();

private:
    void clearFace();
    void stepRing();
    void finishRing();
    void showCount(int64_t count);
    void showProgress(double progress);

    NodeHandle _face, _defaultPicture, _lockTip;
    Handle<ProgressBar> _ring;
    Handle<ActivityThemeCommonCountNode> _badge;
    Handle<ActivityThemeBaseListTip> _tip;
    std::map<std::string, int> _claims;  // to their sort keys
    std::string _iconId;
    int64_t _count = 0;
    std::optional<double> _progress;  // none before the first update
    IconProgressUpdate _target;
    bool _entered = false, _lockTipShows = false;
};

}
