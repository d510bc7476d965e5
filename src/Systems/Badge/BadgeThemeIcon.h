#pragma once
// The sidebar's icon: the slot's picture in its badge frame, the badges earned, and a lock while the bet is too low.

#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

class Badge_Theme_Icon_Node : public ActivityThemeEntryNode {
public:
    explicit Badge_Theme_Icon_Node(bool is_portrait);
    void refreshUnlockNode(bool is_enter_theme = false);
    void updateNode() override { refreshUnlockNode(); }
    void onThemeListHide() override { refreshUnlockNode(); }
    void onTouchIcon() override;

private:
    void drawProgress();
    void showLockSpine(bool is_enter_theme = false);
    void showUnlockSpine(bool is_enter_theme = false);
    void checkEnterThemeShowTip();
    void takeTipTurn();

    const bool _portrait;
    bool _entered = false;  // the lock moves only from then on
};

}
