#pragma once
// Popup "zorlex_vault": a frame with two tabs, the player's profile and his badges.

#include "src/UI/CreatorNode.h"

namespace ravo {

class VaultDialog : public CreatorNode {
public:
    explicit VaultDialog(const Value& options);  ///< {show_tab, show_badge_lock}
    void loadControls() override;

private:
    void showProfile();
    void chooseBadges();  ///< below their level it shows the lock; a missing package is fetched first
    void showTab(bool isBadge);

    const Value _options;
};

}
