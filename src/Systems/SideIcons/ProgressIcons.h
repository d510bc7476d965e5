#pragma once
// The icons of the two activities that a slot's spins fill: mega 77 and the mission store.

#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

class ActivityThemeIconMegaSS : public ActivityThemeEntryNode {
public:
    ActivityThemeIconMegaSS();
    void updateNode() override { showProgress(false); }
    void onTouchIcon() override;

private:
    void showProgress(bool show_actions);  ///< true: the bar climbs
};

/// Shows the tokens, and a marker while they buy a prize. New tokens fly in from the middle of the screen.
class ActivityThemeIconMissionStore : public ActivityThemeEntryNode {
public:
    ActivityThemeIconMissionStore();
    void updateNode() override;
    void onTouchIcon() override;

private:
    static bool getRedeemAvailable();
    void showTokens();
    void playHitAnimation(int64_t count);
    void onHit();

    std::optional<int64_t> token;  // as last shown
    bool ban_touch_in_anim = false, _tokensFly = false;
};

}
