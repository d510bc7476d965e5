#pragma once
// The scene of a slot, from the tap on its card to the way back.

#include "src/Common/GameScene.h"
#include "src/Hosts/Theme/ThemeControl.h"

#include <memory>

namespace ravo {

class SidebarHost;

class ThemeScene : public GameScene {
public:
    explicit ThemeScene(int themeId);
    static void enter(int themeId);  ///< covers the lobby with the slot's loading view
    static void leave();             ///< the slot that shows, for the lobby; does nothing elsewhere

    /// What the slot is played as; set by the feature that opens it, and told to the server at a reconnect.
    Value is_quest, is_mansion, is_mansion_tournament, is_golden_theme;

private:
    void exited() override;
    static bool endGame();
    void load();
    void requestEntry();
    Handle<Theme> _theme;
    Handle<SidebarHost> _sidebar;
    std::unique_ptr<ThemeControl> _ctl;
    int64_t _answeredUpTo;  ///< time stamp of the last "enter_theme" that counts
    bool _left = false;
};

}
