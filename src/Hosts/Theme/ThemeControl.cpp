#include "src/Hosts/Theme/ThemeControl.h"

#include "src/Common/GameScene.h"

#include <algorithm>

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

ThemeControl::~ThemeControl() {
    endLife();
    _end.emplace();
}

Node* ThemeControl::curScene() { return _scene.get(); }
bool ThemeControl::isPaused() const { return _scene && _scene->isPaused(); }
int ThemeControl::getThemeId() const { return _theme ? _theme->themeid : 0; }
std::optional<double> ThemeControl::getJackpotResetData(std::string_view level) {
    return _theme ? _theme->getJackpotResetData(level) : std::nullopt;
}

bool ThemeControl::noFeatureLeft() const {
    constexpr std::string_view kGames[] = {"bonus_game",       "first_free_game", "spin_free_game", "free_pick_game",
                                           "collet_free_game", "bet_compensate",  "has_ad_feature"};
    return !_freeGames.isInFG() && !_result.hasFeature() &&
           std::ranges::none_of(kGames, [this](auto game) { return enterThemeDealList.has(game); }) &&
           (!_theme || _theme->noFeatureLeft());
}

}
