#include "src/Hosts/Theme/ThemeControl.h"

#include "src/Common/GameScene.h"

namespace ravo {

namespace {
struct CurrentSlot : Single<CurrentSlot> {
    Handle<ThemeControl> control;
};
}

ThemeControl* themeCtl() { return CurrentSlot::getInstance().control.get(); }

ThemeControl::ThemeControl(Theme& theme, GameScene& scene) : _theme(&theme), _scene(&scene), _board(theme, _footer) {
    theme.ctl = this;
    theme.onInitConfig();
    _board.strips().setEnterBoard(theme.fixEnterBoard());
    CurrentSlot::getInstance().control = this;
    PausableGames::getInstance().curTheme = [] { return themeCtl(); };
}

ThemeControl::~ThemeControl() { endLife(); }  // before its members: nobody waits for their continuations any more

Node* ThemeControl::curScene() { return _scene.get(); }
bool ThemeControl::isPaused() const { return _scene && _scene->isPaused(); }
int ThemeControl::getThemeId() const { return _theme ? _theme->themeid : 0; }
std::optional<double> ThemeControl::getJackpotResetData(std::string_view level) {
    return _theme ? _theme->getJackpotResetData(level) : std::nullopt;
}
int ThemeControl::getThemeResourceId() const { return _theme ? _theme->themeResourceId : 0; }

}
